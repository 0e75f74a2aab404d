#include "basic/net/logic/CacheEditor.h"

#include "basic/net/command/DataRequests.h"
#include "basic/net/command/DoQmSLGFight.h"
#include "runtime/value/Convert.h"
#include "utils/Log.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Row = CacheRow;

namespace {

constexpr bool personal = true;
constexpr bool anyStamp = false;

// clang-format off
constexpr Row all[] = {
    {1, 1, "citys", Row::KEY, Row::REPLACE},
    {2, 2, "users", Row::KEY, Row::REPLACE, !personal, anyStamp},
    {3, 3, "basic", Row::ROOT, Row::MERGE},
    {120, 120, "fightDataAll", Row::KEY, Row::REPLACE},
    {121, 121, "fightDataAll", Row::KEY, Row::MERGE},
    {124, 124, "roles", Row::GENERAL, Row::REPLACE},
    {215, 215, "qmSLGFights", Row::FIGHT, Row::MERGE},
    {216, 216, "qmSLGFights", Row::FIGHT, Row::MERGE}, // it has ended: its value is null
    {218, 218, "", Row::ROOT, Row::LEVEL, !personal, anyStamp},
    {219, 219, "missionsDtIndex", Row::ROOT, Row::MERGE},
    {1000, 1000, "", Row::ROOT, Row::LEVEL, personal, anyStamp},
    {10003, 10003, "3", Row::ROOT, Row::MERGE, personal},
    {10004, 1004, "4", Row::ROOT, Row::MERGE, personal},
    {10007, 1007, "7", Row::ROOT, Row::MERGE, personal},
    {10009, 10009, "9", Row::ROOT, Row::MERGE, personal},
    {10011, 10011, "11", Row::ROOT, Row::MERGE, personal},
};
// clang-format on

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
                     .logic = row_.origin};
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

bool CacheEditor::exeCom(const Key& area, const Key& key, const Value& value)
{
    DataChange change = placeOf(area, key);
    change.value = value;
    if (!namesItsRecord(row_, change)) {
        Log::save("CacheEditor", rt::textOf("push ", row_.logic, " names no record: \"", key.text(), "\""));
        return true;
    }
    const bool isTaken = UserData::update(
        change, {.rewrite = row_.how == Row::REPLACE, .timeStamp = row_.isStamped, .whole = row_.how == Row::LEVEL});
    if (!isTaken && row_.how == Row::MERGE) askAgain(change);
    return true;
}

// A change that does not fit what is held: one before it was lost, or the client has changed its copy meanwhile.
void CacheEditor::askAgain(const DataChange& refused) const
{
    if (row_.isPersonal) GetUsrData::dispatchCommand(rt::toInt(rt::toNumber(row_.root)));
    if (row_.record == Row::FIGHT) DoQmSLGFight::getSLGFights(refused.area);
}

} // namespace game
