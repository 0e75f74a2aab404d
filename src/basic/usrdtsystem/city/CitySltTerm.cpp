#include "basic/usrdtsystem/city/CitySltTerm.h"

#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/city/City.h"
#include "runtime/value/Charset.h"
#include "runtime/value/Sort.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

double nameKeyOf(const City& city)
{
    constexpr double perGeneral = 100'000, forSeat = 100'000'000;
    const bool isSeat = city.isPveCity() && city.cityKey() == Key("cC4_5");
    const bool isSimplified = ApplicationConfigure::LANGUAGE == ApplicationConfigure::LANGUAGE_SIMPLIFIED;
    rt::Bytes first = rt::encode(rt::cutToUnits(city.name(), 1), isSimplified ? rt::Charset::gbk : rt::Charset::big5);
    first.resize(2);
    double key = first[0] * 10000 + first[1] * 10, weight = 1;
    for (const char sign : city.id().text().substr(std::min<std::size_t>(city.id().text().size(), 1), 4))
        key += sign * (weight /= 10);
    return key + city.getGenNum() * perGeneral + (isSeat ? forSeat : 0);
}

} // namespace

CitySltTerm CitySltTerm::getPveUsrKingdom() { return getTermAreaKingdom(UserData::pveKey(), UserData::uid()); }
CitySltTerm CitySltTerm::getPvpUsrKingdom() { return getTermAreaKingdom(UserData::pvpKey(), UserData::uid()); }

void CitySltTerm::add(const CitySltTerm& later)
{
    for (const auto key : {&CitySltTerm::area, &CitySltTerm::cityId, &CitySltTerm::cityKey})
        if (!(later.*key).text().empty()) this->*key = later.*key;
    if (!later.masterId.empty()) masterId = later.masterId;
    if (later.cityKeyObj) cityKeyObj = later.cityKeyObj;
    if (later.sortType != SORT_TYPE_NORMAL) sortType = later.sortType;
}

bool CitySltTerm::isCityObjMatchSltTerm(const Key& cKey, const Value& cityObj, const Key& inAreaKey) const
{
    static const Key id{"id"}, owner{"masterId"};
    if ((area && area != inAreaKey) || cKey.text().empty() || !cityObj.truthy()) return false;
    if (!cityKey.text().empty() && cityKey != cKey) return false;
    if (cityKeyObj && !std::ranges::count(*cityKeyObj, cKey)) return false;
    if (cityId && !(cityObj[id] == cityId.text())) return false;
    return masterId.empty() || cityObj[owner] == masterId;
}

void CitySltTerm::getSortedCityVec(std::vector<rt::Ref<City>>& cityVec, int sortType)
{
    if (sortType != SORT_TYPE_NAME) return;
    rt::sortBy(cityVec, [](const auto& city) { return nameKeyOf(*city); }, rt::Order::falling);
}

} // namespace game
