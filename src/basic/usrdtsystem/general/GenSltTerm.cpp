/*
 * Merges terms, tests records against them and sorts the generals that were found. A neutral value
 * (empty, none or -1, but 0 for checkHidingCityGen) marks a condition as open, both when merging
 * and when matching. Matching reads raw records and ignores sortType, which the term merely
 * carries for whoever calls getSortedGenVec. Sorting packs several criteria into one double for
 * each general and puts the highest first; the favoured city is shared by all sorts.
 */
#include "basic/usrdtsystem/general/GenSltTerm.h"

#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "runtime/value/Charset.h"
#include "runtime/value/Text.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Term = GenSltTerm;

namespace {

// A new condition of these kinds must be entered here, or add drops it when merging.
// checkHidingCityGen stays out because its neutral value is 0.
constexpr std::array numberFields{&Term::sex,       &Term::roleType,       &Term::minQlt,
                                  &Term::maxQlt,    &Term::minPeriodIndex, &Term::maxPeriodIndex,
                                  &Term::isStar,    &Term::isTongxing,     &Term::genStarOpen,
                                  &Term::isClearFM, &Term::genStarLv,      &Term::sortType};
constexpr std::array listFields{&Term::cityKeyObj, &Term::genIdObj, &Term::genKeyObj, &Term::inLegalGenKeyObj};

const Key idKey{"id"}, cityId{"cityId"}, chiefKey{"chiefKey"}, starSkill{"starSkill"};

bool isSet(const Key& key) { return !key.text().empty(); }
bool admits(int wanted, const Value& field) { return wanted == -1 || wanted == rt::toInt(field); }
// No list admits everybody, but a list that is set and empty admits nobody.
bool admits(const std::optional<Term::Keys>& list, const Key& key) { return !list || std::ranges::count(*list, key); }

} // namespace

Term Term::getPveUsrKingdom() { return getTermAreaKingdom(UserData::pveKey(), UserData::uid()); }

Term Term::getPvpUsrKingdom() { return getTermAreaKingdom(UserData::pvpKey(), UserData::uid()); }

void Term::add(const Term& other)
{
    if (isSet(other.area)) area = other.area;
    if (!other.masterId.empty()) masterId = other.masterId;
    if (isSet(other.cityKey)) cityKey = other.cityKey;
    // A later term can override a condition but not open it again: after minQlt 3, a term with -1
    // leaves the 3.
    for (const auto field : numberFields)
        if (other.*field != -1) this->*field = other.*field;
    for (const auto field : listFields)
        if (other.*field) this->*field = other.*field;
    if (other.checkHidingCityGen) checkHidingCityGen = other.checkHidingCityGen;
    if (other.extSltCallFun) extSltCallFun = other.extSltCallFun;
}

// --- Matching

bool Term::isGenObjMatchSltTerm(const Key& inGenKey, const Value& genObj, const Key& inAreaKey,
                                const std::string& inMasterId) const
{
    if (!isSet(inGenKey) || genObj.isNothing()) return false;
    if ((isSet(area) && area != inAreaKey) || (!masterId.empty() && masterId != inMasterId)) return false;
    // A chief hides him only if that chief is found in the same area under the same owner; a key
    // that leads to nobody does not.
    const Value chief = genObj[chiefKey];
    if (chief.truthy() && !UGenList::instance().getGenObj(inAreaKey, inMasterId, keyOf(chief)).isNull()) return false;
    return isWhereAsked(inGenKey, genObj, inAreaKey) && isAsAsked(genObj) && hasStarAsAsked(genObj[starSkill]) &&
           (!extSltCallFun || extSltCallFun(inAreaKey, inMasterId, inGenKey, genObj));
}

bool Term::isWhereAsked(const Key& genKey, const Value& genObj, const Key& inArea) const
{
    const Key city = keyOf(genObj[cityId]);
    // The list of exclusions must be checked for presence first: admits says yes to a missing
    // list, which would shut everybody out.
    if (!admits(genKeyObj, genKey) || (inLegalGenKeyObj && admits(inLegalGenKeyObj, genKey))) return false;
    if (!admits(cityKeyObj, city) || (isSet(cityKey) && cityKey != city)) return false;
    return checkHidingCityGen || inArea != UserData::pveKey() ||
           city.text() != ConMissionBase::instance().getMissAtvDefCityKey();
}

bool Term::isAsAsked(const Value& genObj) const
{
    static const Key sexKey{"sex"}, kingSign{"kingSign"}, roleTypeKey{"roleType"}, quality{"quality"};
    // Sex, role, king sign and quality come from the configuration, not from the record itself.
    const Value cfg = rules::configOf(clientTables(), genObj);
    if (!admits(genIdObj, keyOf(genObj[idKey])) || !admits(sex, cfg[sexKey]) || !admits(isStar, cfg[kingSign]) ||
        !admits(roleType, cfg[roleTypeKey]) || !rules::isWithin(rt::toInt(cfg[quality]), minQlt, maxQlt))
        return false;
    if (isTongxing != -1 && rt::toInt(genObj["isPvpTongXing"]) == 1) return false;
    return (minPeriodIndex == -1 && maxPeriodIndex == -1) ||
           rules::isWithin(UGenList::getGenObjPeriodIndex(genObj), minPeriodIndex, maxPeriodIndex);
}

bool Term::hasStarAsAsked(const Value& star) const
{
    const int level = rt::toInt(star["lv"]);
    // isClearFM reads the mark alone and does not ask that the star be lit.
    return admits(genStarOpen, level > 0) && admits(isClearFM, rt::toInt(star["isClearSkill"]) == 0) &&
           rules::isWithin(level, genStarLv, -1);
}

// --- Sorting

namespace {

// Every comparison with it is false, so the sort never exchanges such a row.
constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();
Key favouredCity;

double rank(const General& general)
{
    // Quality outweighs level and level outweighs id, as long as levels stay below 1000 and ids
    // are digits, whose weights differ by at most 9999. Quality 3, level 45 and id "10123" give
    // 30000000 + 450000 + 53451 = 30503451.
    return general.quality() * 1e7 + general.lv() * 1e4 + Term::idWeight(general.id());
}

// The old character sets list their characters by sound or by strokes, as dictionaries do.
double nameKey(const General& general)
{
    // Only the first character counts. If it has a one-byte code, as a Latin letter does, or the
    // name is empty, there is no key and he keeps his place.
    const bool isSimplified = ApplicationConfigure::LANGUAGE == ApplicationConfigure::LANGUAGE_SIMPLIFIED;
    const std::string first = rt::fromUnits(rt::toUnits(general.name()).substr(0, 1));
    const rt::Bytes code = rt::encode(first, isSimplified ? rt::Charset::gbk : rt::Charset::big5);
    return code.size() < 2 ? notANumber : code[0] * 1e8 + code[1] * 1e5 + Term::idWeight(general.id());
}

// How many of a list stand in each city, by area.
Value crowdsOf(const Term::Generals& all)
{
    // Counted by area first, since a city key may occur in both worlds.
    const Value crowds = rt::record();
    for (const auto& general : all) {
        const Value area = crowds.ensure(general->area().text());
        const std::string city = general->cityKey().text();
        area.set(city, rt::toInt(area[city]) + 1);
    }
    return crowds;
}

double cityKey(const General& general, const Value& crowds)
{
    const Key city = general.cityKey();
    const double favour = isSet(city) && city == favouredCity ? 1e9 : 0;
    const double crowd = crowds[general.area().text()][city.text()].number();
    const std::u16string name = rt::toUnits(UCityList::instance().getCityName(general.area(), city));
    // Within one city the terms before quality are equal, so quality decides, then level, then id:
    // quality 3 and level 45 add 3.45.
    return favour + crowd * 1e6 + (name.empty() ? 0 : name[0]) * 100 + general.quality() + general.lv() * 0.01 +
           Term::idWeight(general.id()) * 1e-6;
}

double sortKey(const General& general, int sortType, const Value& crowds)
{
    const GenStatus& status = general.genStatus();
    switch (sortType) {
    case Term::SORT_TYPE_CITY: return cityKey(general, crowds);
    // temFtPower must have been filled beforehand, as getSortedGenVec does.
    case Term::SORT_TYPE_POWER: return general.temFtPower * 1e8 + rank(general);
    case Term::SORT_TYPE_TOP_POWER:
        return (status.frcRealLmt() + status.iqRealLmt() + status.agiRealLmt() + status.cmdRealLmt()) * 1e8 +
               rank(general);
    case Term::SORT_TYPE_XDL: return general.tl() * 1e8 + rank(general);
    // Negated, because the sort puts the highest first and names are to rise.
    case Term::SORT_TYPE_NAME: return -nameKey(general);
    case Term::SORT_TYPE_QUALITY: return rank(general);
    case Term::SORT_TYPE_LAST_CHG_TIME: return general.timeStamp();
    default: return notANumber;
    }
}

} // namespace

void Term::setSortSuperCitys(const Key& city0) { favouredCity = city0; }

double Term::idWeight(const Key& genId)
{
    const std::string& id = genId.text();
    // Uses character codes, not digits, and skips the first character: "10123" gives 48000 + 4900
    // + 500 + 51 = 53451. Characters after the fifth do not count.
    return id.size() < 5 ? notANumber : id[1] * 1000 + id[2] * 100 + id[3] * 10 + id[4];
}

// By exchanges, since keys that are not numbers have no order that a library's sort could rely on.
Term::Generals& Term::getSortedGenVec(Generals& genVec, int sortType)
{
    if (sortType == SORT_TYPE_NONE) return genVec;
    struct Row
    {
        double key;
        std::size_t place;
    };
    const Value crowds = sortType == SORT_TYPE_CITY ? crowdsOf(genVec) : Value();
    std::vector<Row> rows;
    for (const auto& general : genVec) {
        // Set on the general himself, whatever the sort type, and before sortKey reads it.
        general->temFtPower = general->getFightPower();
        rows.push_back({sortKey(*general, sortType, crowds), rows.size()});
    }
    // Each pass brings the highest remaining key to place i. Keys 1, NaN, 3 become 3, NaN, 1: the
    // middle one is never exchanged. With no rows the outer loop does not start, so size() - 1
    // cannot wrap around.
    for (std::size_t i = 0; i < rows.size(); ++i)
        for (std::size_t j = rows.size() - 1; j > i; --j)
            if (rows[j].key > rows[i].key) std::swap(rows[i], rows[j]);

    Generals sorted;
    // Each place occurs once among the rows, so no reference is moved out twice.
    for (const Row& row : rows)
        sorted.push_back(std::move(genVec[row.place]));
    return genVec = std::move(sorted);
}

} // namespace game
