/*
 * Keeps, for each area, the views of its cities, a map from city id to key and the number of
 * generals in each city, all filled on demand from the user data. A change to a city resets or
 * removes its view and discards the area's general counts, which the next question rebuilds.
 * Searches test the plain records first, so that views are made only for cities that match. An
 * area is forgotten as a whole, when the shared world changes or on disposal.
 */
#include "basic/usrdtsystem/UCityList.h"

#include "basic/GameShell.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/gcondt/ConCityBase.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "runtime/value/Json.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const Key idKey{"id"};

Value citiesOf(const Key& area) { return UserData::allData()[area][RootKey::CITYS]; }

Value attackTarget() { return mainBlock()["attackCityObj"]; }

int freePvpCities()
{
    int free = 0;
    for (const rules::CityRecord city : citiesOf(UserData::pvpKey()).items()) {
        const Value type = ConCityBase::instance().getPvpCityCfgKeyVal(keyOf(city.id()), "type", 0);
        // Only ordinary cities without an owner count; each adds 1, any other 0.
        free += type == int(rules::CITY_ORDINARY) && city.isFree();
    }
    return free;
}

} // namespace

// --- Views

rt::Ref<City> UCityList::getCity(const Key& area, const Key& cityKey, bool createIfNull)
{
    // Outside a running session no view is made, and no entry for the area either.
    if (!running()) return {};
    auto& views = areas_[area].views;
    if (const auto found = views.find(cityKey); found != views.end()) return found->second;
    const Value record = getCityObj(area, cityKey);
    // With createIfNull false only a view that already exists is returned. The change handlers use
    // this to avoid building views nobody asked for.
    if (!createIfNull || record.isNull()) return {};
    // The view is in the map before it is reset, so a getCity for the same key during the reset
    // finds it and does not make a second one.
    const auto city = views[cityKey] = rt::make<City>();
    city->resetCity({}, record, cityKey, area);
    return city;
}

std::vector<rt::Ref<City>> UCityList::getCityVecMatchTerm(const CitySltTerm& term)
{
    std::vector<rt::Ref<City>> found;
    if (!running()) return found;
    for (const auto& [area, tree] : UserData::allData().entries()) {
        // A term without an area searches all of them.
        if (term.area && term.area != area) continue;
        for (const auto& [key, record] : tree[RootKey::CITYS].entries())
            if (term.isCityObjMatchSltTerm(key, record, area)) found.push_back(getCity(area, key));
    }
    CitySltTerm::getSortedCityVec(found, term.sortType);
    return found;
}

Value UCityList::getCityObj(const Key& area, const Key& cityKey) { return citiesOf(area)[cityKey].orFalsy(nullptr); }

bool UCityList::isCityObjLegal(const Value& cityObj)
{
    return cityObj[idKey].truthy() && conCityBase->isCityIdLegal(keyOf(cityObj[idKey]));
}

// --- Questions

int UCityList::getCityNum(const Key& area, const std::string& masterId) const
{
    if (!running()) return 0;
    // Counts on the records alone, without making views. An empty area counts across all areas.
    const auto term = CitySltTerm::getTermAreaKingdom(area, masterId);
    int count = 0;
    for (const auto& [areaKey, tree] : UserData::allData().entries()) {
        if (area && area != areaKey) continue;
        for (const auto& [key, record] : tree[RootKey::CITYS].entries())
            count += term.isCityObjMatchSltTerm(key, record, areaKey);
    }
    return count;
}

int UCityList::getUsrCityNum(const Key& area) const
{
    // Here an empty area means the player's own one, not all areas as in getCityNum.
    return getCityNum(area.text().empty() ? UserData::pveKey() : area, UserData::uid());
}

std::string UCityList::getCityName(const Key& area, const Key& cityKey)
{
    const auto city = getCity(area, cityKey);
    return city ? city->name() : "";
}

Key UCityList::getMainCityKey(const Key& area, const std::string& masterId) const
{
    const auto kingdom = UKingdomList::instance().getKingdom(area, masterId);
    return kingdom ? kingdom->mainCityKey() : Key();
}

Key UCityList::getCityKeyFromCityId(const Key& cityId) { return keyInArea(UserData::pveKey(), cityId); }
Key UCityList::getPvpCityKeyFromCityId(const Key& cityId) { return keyInArea(UserData::pvpKey(), cityId); }

// Cities may arrive at any time, so what is not known, or no longer true, is looked for again.
Key UCityList::keyInArea(const Key& area, const Key& cityId)
{
    if (!running()) return {};
    auto& keys = areas_[area].keysById;
    const auto known = keys.find(cityId);
    // A remembered key holds only while its record still carries the id. If "c5" was noted for
    // city 12 and now holds 13, the whole map is built again.
    if (known != keys.end() && getCityObj(area, known->second)[idKey] == cityId.text()) return known->second;
    keys.clear();
    for (const auto& [key, record] : citiesOf(area).entries())
        keys[record[idKey].text()] = key;
    // The contains test keeps an unknown id from being added to the map with an empty key.
    return keys.contains(cityId) ? keys[cityId] : Key();
}

bool UCityList::getAgricSecGenKey(const Key& area, const Key& cityKey, const Key& genKey)
{
    const auto city = getCity(area, cityKey);
    const auto isHe = [&](const rt::Ref<General>& secretary) { return secretary && secretary->genKey() == genKey; };
    // Either of the two posts will do. An empty post matches nobody.
    return city && (isHe(city->citySec().getAgricSec()) || isHe(city->citySec().getBizSec()));
}

// --- The way into the shared world

bool UCityList::hasPvpKongCity() const
{
    const Value tree = UserData::allData()[UserData::pvpKey()];
    // An area that is there but has no cities counts as having room; an area that is not there
    // does not.
    return tree.truthy() && (!tree[RootKey::CITYS].truthy() || freePvpCities() > 0);
}

bool UCityList::pvpCanFightIn() const
{
    if (!citiesOf(UserData::pvpKey()).truthy() || UPvpArea::instance().isHasPvpNow()) return false;
    const int free = freePvpCities();
    // No free city passes whatever the limit is. With a limit of 3, the counts 0, 1 and 2 pass and
    // 3 does not.
    return free == 0 || free < rt::toInt(ConPvpBase::instance().getPvpConfigByKey("canFightInCityNum"));
}

// --- The next target

Key UCityList::getAttackCityId() const { return rt::toText(attackTarget()["cityId"].orElse("")); }
std::int64_t UCityList::getAttackCityTs() const { return rt::toInt64(attackTarget()["attackTS"]); }

Key UCityList::getSureAttackCityId()
{
    // The targets lie in the player's own area, so there is none while he is elsewhere. The order
    // of the configured list decides which city comes first.
    if (UserData::getCurAreaKey() != UserData::pveKey()) return {};
    for (const Value key : conCityBase->getAttackCityList().items()) {
        const auto city = getCity(UserData::pveKey(), key.text());
        if (city && city->canBeFightByUser()) return city->cityKey();
    }
    return {};
}

bool UCityList::getCanFightState(const City& city)
{
    // One neighbouring city in the player's hands is enough.
    return std::ranges::any_of(city.cityPathTo().getPathToCityVec(),
                               [](const auto& near) { return near->isUsrMaster(); });
}

// --- Generals

int UCityList::getCacheAreaCityGenNum(const Key& areaKey, const Key& cityKey)
{
    if (!running()) return 0;
    auto& counts = areas_[areaKey].generals;
    // Counted once for the whole area and kept until dispatchAreaCityGenRefresh discards it.
    if (!counts) counts = countGenerals(areaKey);
    const auto found = counts->find(cityKey);
    return found == counts->end() ? 0 : found->second;
}

UCityList::Counts UCityList::countGenerals(const Key& areaKey)
{
    Counts counts;
    for (const auto& general : uGenBase->getGenVecMatchTerm(NAME, GenSltTerm::getTermAreaKingdom(areaKey))) {
        const Key cityKey = general->cityKey();
        const Value city = getCityObj(areaKey, cityKey);
        // A general whose city has no record is logged and left out. Others count only where the
        // city belongs to their own master: 3 of the owner's and 1 of another's give 3.
        if (city.isNull())
            Log::pushLogToNet(rt::textOf(areaKey, "_", cityKey, "_error", general->genKey(),
                                         " genObj = ", rt::json::write(general->genObj())));
        else
            counts[cityKey] += rules::CityRecord(city).isOf(general->masterId());
    }
    return counts;
}

void UCityList::dispatchAreaCityGenRefresh(const Key& areaKey)
{
    // Only discards the counts; the next question makes them again. An area not in use gets no
    // entry.
    if (const auto found = areas_.find(areaKey); found != areas_.end()) found->second.generals.reset();
}

// --- Changes

void UCityList::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
    listen(UserData::USER_DATA_PVP_AREA_NAME, rt::handler(this, &UCityList::onOtherPvpArea));
}

void UCityList::disposeFun()
{
    // The key is copied because forget takes out the entry that owns it.
    while (!areas_.empty())
        forget(Key(areas_.begin()->first));
    UDtBase::disposeFun();
}

bool UCityList::doUsrChangeIfRelated(const DataChange& change)
{
    if (change.rootKey != RootKey::CITYS) return false;
    GameShell::refreshBottomOnce();
    const Value record = getCityObj(change.area, change.childKey);
    const auto city = getCity(change.area, change.childKey, false);
    if (city && record.isNull()) {
        // The view leaves the map before it is cleared, so it cannot be handed out again
        // meanwhile; the local reference keeps it alive.
        areas_[change.area].views.erase(change.childKey);
        city->clear();
    } else if (city) {
        city->resetCity({}, record, change.childKey, change.area);
    }
    dispatchAreaCityGenRefresh(change.area); // also a record without an owner may have had one before
    // True for a city without a view as well, since subscribers of the list still need to hear of
    // it.
    return true;
}

void UCityList::dispatchDtChangedEvt(const DataChange& change)
{
    // The city's own listeners are told before those of the whole list.
    if (const auto city = getCity(change.area, change.childKey, false)) city->dispatchDtChangedEvt(change);
    UDtBase::dispatchDtChangedEvt(change);
}

// Everything kept for the former shared area goes; the new one is filled when it is asked for.
void UCityList::onOtherPvpArea(const Key&, const Value& keys) { forget(rt::toText(keys["oldKey"])); }

void UCityList::forget(const Key& areaKey)
{
    // Taken out of the map first, so a lookup made while the cities are cleared does not meet the
    // old views. The handle keeps them until the loop ends.
    const auto area = areas_.extract(areaKey);
    if (!area) return;
    for (const auto& [key, city] : area.mapped().views)
        city->clear();
}

} // namespace game
