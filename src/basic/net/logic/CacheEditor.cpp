#include "basic/net/logic/CacheEditor.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/DataRequests.h"
#include "basic/shells/FightShell.h"
#include "basic/shells/MapShell.h"
#include "basic/usrdtsystem/AreaQmSLGFts.h"
#include "runtime/value/Convert.h"
#include "utils/Log.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Row = CacheRow;
using enum NetCCmdType::Number;

namespace {

constexpr bool personal = true;
constexpr bool anyStamp = false;

// clang-format off
constexpr Row all[] = {
    {AREA_CITYS, "citys", Row::KEY, Row::REPLACE},
    {DISPATCH_AREA_USERS, "users", Row::KEY, Row::REPLACE, !personal, anyStamp},
    {DISPATCH_AREA_BASIC, "basic", Row::ROOT, Row::MERGE},
    {DISPATCH_AREA_FIGHTDATA, "fightDataAll", Row::KEY, Row::LEVEL}, // the show holds on to the record
    {DISPATCH_AREA_FIGHTDATA_CHANGE, "fightDataAll", Row::KEY, Row::MERGE},
    {DISPATCH_AREA_CITY_CHANGE, "citys", Row::KEY, Row::MERGE},
    {DISPATCH_AREA_USER_CHANGE, "users", Row::KEY, Row::MERGE},
    {DISPATCH_AREA_GENERAL_CHANGE, "roles", Row::GENERAL, Row::REPLACE},
    {DISPATCH_AREA_SLG_FIGHT_CHANGE, "qmSLGFights", Row::FIGHT, Row::MERGE},
    {DISPATCH_AREA_SLG_FIGHT_DELETE, "qmSLGFights", Row::FIGHT, Row::MERGE}, // it has ended: its value is null
    {GET_AREA_PUB_DTS, "", Row::ROOT, Row::LEVEL, !personal, anyStamp},
    {DISPATCH_AREA_MISSION_INDEX_DT, "missionsDtIndex", Row::ROOT, Row::MERGE},
    {GET_USR_DATA, "", Row::ROOT, Row::LEVEL, personal, anyStamp},
    {DIAPATCH_DT3_CHANGE, "3", Row::ROOT, Row::MERGE, personal},
    {DIAPATCH_DT4_CHANGE, "4", Row::ROOT, Row::MERGE, personal, !anyStamp, 1004},
    {DIAPATCH_DT7_CHANGE, "7", Row::ROOT, Row::MERGE, personal, !anyStamp, 1007},
    {DIAPATCH_DT9_CHANGE, "9", Row::ROOT, Row::MERGE, personal},
    {DIAPATCH_DT11_CHANGE, "11", Row::ROOT, Row::MERGE, personal},
};
// clang-format on

const Key timeStamp{"timeStamp"}, lastTimeStamp{"lastTimeStamp"};

// One that is old, or the same as what is held, is no reason to ask.
bool skipsAVersion(const DataChange& change)
{
    const double held = rt::toNumber(UserData::getAreaData(change.area, change.rootKey, change.childKey)[timeStamp]);
    return rt::toNumber(change.value[lastTimeStamp]) > held;
}

// Without its key a change would be one of the whole root.
bool namesItsRecord(const Row& row, const DataChange& change)
{
    if (row.record == Row::ROOT) return true;
    return !change.childKey.text().empty() && (row.record != Row::GENERAL || !change.subKey.text().empty());
}

} // namespace

std::span<const Row> CacheEditor::rows() { return all; }

DataChange CacheEditor::placeOf(const Key& area, const Key& key) const
{
    DataChange place{.area = row_.isPersonal ? UserData::personalKey() : area,
                     .rootKey = row_.root.empty() ? key : root_,
                     .logic = row_.origin ? row_.origin : row_.logic};
    const std::string& name = key.text();
    if (row_.record == Row::KEY) place.childKey = key;
    if (row_.record == Row::FIGHT) place.childKey = name.substr(std::min(name.size(), row_.root.size() + 1));
    if (row_.record == Row::GENERAL) {
        const auto point = std::min(name.find('.'), name.size());
        place.childKey = name.substr(0, point);
        place.subKey = name.substr(std::min(name.size(), point + 1));
    }
    return place;
}

// Changes name the version that they follow; the whole list does not.
void CacheEditor::exeComPre(const Key& area, const std::vector<PushedPair>& pairs)
{
    if (row_.logic != DISPATCH_AREA_SLG_FIGHT_CHANGE) return;
    const bool isList = std::ranges::none_of(pairs, [](const auto& pair) { return pair.value.has(lastTimeStamp); });
    if (isList) AreaQmSLGFts::instance().onAnswered(area);
}

bool CacheEditor::exeCom(const Key& area, const Key& key, const Value& value)
{
    DataChange change = placeOf(area, key);
    change.value = value;
    if (!namesItsRecord(row_, change)) {
        Log::save("CacheEditor", rt::textOf("push ", row_.logic, " names no record: \"", key.text(), "\""));
        return true;
    }
    const UserData::How how{
        .rewrite = row_.how == Row::REPLACE, .timeStamp = row_.isStamped, .whole = row_.how == Row::LEVEL};
    const bool isNoBlock = row_.isPersonal && !value.isRecord(); // it would take the place of all that he has
    const bool isTaken = !isNoBlock && UserData::update(change, how);
    if (!isTaken && row_.how == Row::MERGE) askAgain(change);
    if (row_.logic == AREA_CITYS && !FightShell::isFightShown()) MapShell::cheakFight(value, key, area);
    return true;
}

// A change that does not fit what is held: one before it was lost, or the client has changed its copy meanwhile.
void CacheEditor::askAgain(const DataChange& refused) const
{
    if (row_.isPersonal) GetUsrData::dispatchCommand(rt::toInt(rt::toNumber(row_.root)));
    if (row_.record == Row::FIGHT && skipsAVersion(refused)) AreaQmSLGFts::instance().requestUnlessOpen(refused.area);
}

void GridFightsDropper::exeComPre(const Key& area, const std::vector<PushedPair>&)
{
    auto& fights = AreaQmSLGFts::instance();
    for (const auto& [id, fight] : fights.getFightObjs(area).entries())
        UserData::update({.area = area,
                          .rootKey = RootKey::ROOT_KEY_QM_SLG_FIGHTS,
                          .childKey = id,
                          .logic = DISPATCH_FORCE_REFRESH_LOCAL_SLG_FIGHTS});
    fights.requestAreaFtObjs(area);
}

} // namespace game
