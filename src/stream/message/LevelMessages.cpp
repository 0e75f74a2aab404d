/*
 * Holds the layouts of the server's level messages and shapes the records that a client sends from
 * a level. The compose functions run inside writeBody, before any field is written, and turn what
 * the caller filled in into what the outgoing table names. renameAttributes works the other way,
 * on roles that have arrived, and is shared with the fight messages.
 */
#include "stream/message/LevelMessages.h"

#include "runtime/value/Convert.h"
#include "stream/message/Registered.h"
#include "utils/data/CompactJson.h"

namespace game {

using enum Field::Kind;
using enum Field::Rule;
using enum Field::Place;

namespace {

// Relies on the record rule of obj, which is checked before any adapt function runs.
void renameOfEntered(const rt::Value& message) { renameAttributes(message["obj"]); }

// If scLockLevel ends after its result, copyID becomes 0 and onlineNum -1, while param is not set
// at all, since only whole numbers have a substitute.
constexpr MessageType types[] = {
    {605,
     "scLockLevel",
     {{"levelID", text, filled},
      {"result"},
      {"copyID", int32, present, ifMore},
      {"onlineNum", int32, present, ifMore, -1},
      {"param", text, untested, ifMore}}},
    {607, "scEnterLevel", {{"result"}}},
    {609, "scInitPlayer", {{"result"}, {"levelID", text}}},
    {613, "scLeaveLevel", {{"result"}}},
    {627, "scChangeGroup", {{"result"}}},
    {647, "scAddSocial", {{"result"}}},
    {649, "scDelSocial", {{"result"}}},
    {684, "scPVELevel", {{"info", text}}},
    {686, "scPVELevelReady", {{"playerID", text}, {"result", byte}, {"levelID", text, untested, ifMore}}},
    {689, "scPlayerInfo", {{"playerID", text}, {"info", text}}},
    {.type = 1211, .event = "wcEnterLevel", .fields = {{"obj", ownJson, record}}, .adapt = &renameOfEntered},
    {1214, "wcLeaveLevel", {{"playerID", text, filled}}},
    {1240, "wcChangeGroup"},
    {1265, "wcGameDriver", {{"result"}, {"info", text, present, ifMore}}},
    {1267, "wcGameParam", {{"info", text}}},
    {1296, "wcGameOver", {{"info", text}}},
};

// --- The player's role

constexpr std::string_view textsAndLists[] = {"url",   "roleID",  "headPic", "name",  "groupID",   "groupName", "props",
                                              "skill", "friends", "special", "enemy", "blacklist", "loser"};
// A missing value here goes straight through toInt, unlike the numbers below, which are given a 0
// first.
constexpr std::string_view integers[] = {"vip",         "showVIP",    "level",         "comboType",    "realLife",
                                         "realMaxLife", "fightPower", "showPlayerNum", "killPlayerNum"};
constexpr std::string_view numbers[] = {
    "attack",    "defence",      "maxSpeed",      "life",       "maxLife",       "crit",          "critHit",
    "frameRate", "attackFactor", "defenceFactor", "critFactor", "critHitFactor", "maxLifeFactor", "maxSpeedFactor"};

// No new name is also an old one, so the order of the pairs does not matter. A new pair must keep
// to that, or one value would be moved twice.
constexpr std::pair<std::string_view, std::string_view> attributeNames[] = {
    {"critFactor", "crit2Factor"},         {"critHit", "crit_factor"},      {"critHitFactor", "critFactor_factor"},
    {"attackFactor", "atk_factor"},        {"defenceFactor", "def_factor"}, {"maxLifeFactor", "maxLife_factor"},
    {"maxSpeedFactor", "maxSpeed_factor"},
};

} // namespace

std::span<const MessageType> levelMessages() { return types; }

// Meant to run once on each role: a second run finds nothing under the old names and would
// overwrite the new ones with that.
void renameAttributes(const rt::Value& role)
{
    for (const auto& [from, to] : attributeNames) {
        // The value is held before its old name is erased, as it could not be read afterwards.
        const rt::Value value = role[from];
        role.erase(from);
        role.set(to, value);
    }
}

// Builds a new record and leaves the sender's untouched. Only the listed names are taken over, so
// a new attribute must be added to one of the lists to reach the server.
rt::Value composePlayer(const rt::Value& fields)
{
    const rt::Value role = rt::record();
    for (const auto name : textsAndLists)
        role.set(name, fields[name].orElse(nullptr));
    for (const auto name : integers)
        role.set(name, rt::toInt(fields[name]));
    for (const auto name : numbers)
        role.set(name, rt::toNumber(fields[name].orElse(0)));
    // Without an extension the name stays out of the role altogether, unlike the lists above,
    // which give each name a value.
    if (const rt::Value extend = fields["roleExtend"]; !extend.isNothing())
        role.set("roleExtend", writeCompactRecord(extend, JsonStyle::web)); // a text within the text
    // Wrapped under player because that is the one field CSInitPlayer writes.
    return rt::record({{"player", role}});
}

// Stores the text in the sender's own record, which is why a second writing finds it. attackInfo
// itself is not a field of CWHit, so changing it after the first writing has no effect on what is
// sent.
rt::Value composeHit(const rt::Value& fields)
{
    static const rt::Key attackText{"attackText"};
    if (fields[attackText].isUndefined())
        fields.set(attackText, writeCompactRecord(fields["attackInfo"], JsonStyle::web));
    return fields;
}

// Nests the loose values under buffer, the name the table of CWBufferValue asks for. A missing
// npcID ends up as the empty text and so means the player's own role.
rt::Value composeBuffer(const rt::Value& fields)
{
    const rt::Value buffer = rt::record();
    for (const char* name : {"life", "killScore", "extEffect"})
        buffer.set(name, rt::toInt(fields[name]));
    for (const char* name : {"attackerID", "fightPos", "bufferHitParram"})
        buffer.set(name, fields[name].orElse(nullptr));
    // An empty record rather than null, so that the receiver finds a record either way.
    buffer.set("otherAttri", fields["otherAttri"].orElse(rt::record()));
    return rt::record({{"npcID", fields["npcID"]}, {"buffer", buffer}});
}

} // namespace game
