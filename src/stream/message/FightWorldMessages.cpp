/*
 * Lays out what the server reports about figures, hits, bullets and group fights in a running
 * level. readBody takes an entry's fields strictly in table order and applies each field's rule to
 * decide whether the message is kept, dropped or cut short. A changed role also gets its
 * attributes renamed before the message is handed back, with the same function that serves a role
 * entering the level.
 */
#include "stream/message/Registered.h"

namespace game {

using enum Field::Kind;
using enum Field::Rule;

namespace {

// The record rule on obj has already dropped a message whose obj is anything else, so there is a
// record to rename here. The change is made in place, within the message.
void renameOfChanged(const rt::Value& message) { renameAttributes(message["obj"]); }

// In wcHit the first orEnd field that is missing or empty ends the reading, and what was read so
// far is still delivered: a body with two ids and blood but nothing more yields those three, with
// no positions or frames. Listeners must therefore expect gaps. Byte fields are signed, so a sent
// 200 arrives as -56. An unterminated text under untested takes no bytes, and the next field
// starts at the same place.
constexpr MessageType types[] = {
    {1216,
     "wcMoveTo",
     {{"playerID", text, filled},
      {"x", float32},
      {"y", float32},
      {"z", float32},
      {"destX", float32},
      {"destY", float32},
      {"destZ", float32},
      {"speed", float32},
      {"action", text, untested},
      {"playReady"},
      {"forceAction"},
      {"actionAngle", float32},
      {"forceFrame"}}},
    {1222, "wcStop", {{"playerID", text, filled}, {"x", float32}, {"y", float32}, {"z", float32}}},
    {1224,
     "wcPlayAction",
     {{"playerID", text, filled},
      {"x", float32},
      {"y", float32},
      {"z", float32},
      {"action", text, filled},
      {"angle", float32},
      {"beginFrame"},
      {"times"},
      {"endFrame"},
      {"angleOnce", float32},
      {"forcePlay", flag},
      {"isContinue", flag}}},
    {1228, "wcChangeProp", {{"playerID", text, filled}, {"props", ownJson, array}}},
    {1230, "wcChangeName", {{"playerID", text, filled}, {"name", text, filled}}},
    {1232, "wcLevelUp", {{"playerID", text, filled}, {"level"}}},
    {.type = 1234,
     .event = "wcChangeRole",
     .fields = {{"playerID", text, filled}, {"obj", ownJson, record}},
     .adapt = &renameOfChanged},
    {1236, "wcVIPShow", {{"playerID", text, filled}, {"show", byte}}},
    {1238, "wcVIPUp", {{"playerID", text, filled}, {"vip", byte}}},
    {1242, // arrives however little of it there is
     "wcHit",
     {{"sourceID", text, orEnd},
      {"targetID", text, orEnd},
      {"blood", int32, orEnd},
      {"attackInfo", ownJson, orEnd},
      {"sourceX", float32, orEnd},
      {"sourceY", float32, orEnd},
      {"sourceZ", float32, orEnd},
      {"sourceAction", text, untested},
      {"sourceFrame", int32, orEnd},
      {"sourceAngle", float32, orEnd},
      {"targetX", float32, orEnd},
      {"targetY", float32, orEnd},
      {"targetZ", float32, orEnd},
      {"targetAction", text, untested},
      {"targetFrame", int32, orEnd},
      {"targetAngle", float32, orEnd}}},
    {1252, "wcAddBullet", {{"uid", text, filled}, {"info", text, filled}}},
    {1254, "wcBuffer", {{"playerID", text}, {"obj", ownJson, tree}}},
    {1260, "wcNPCAdd", {{"obj", ownJson, tree}}},
    {1263, "wcNPCDel", {{"npcID", text, filled}}},
    {1269, "wcReborn", {{"playerID", text}, {"info", text}}},
    {1271, "wcRoleState", {{"playerID", text}, {"info", text}}},
    {1273, "wcAddBuffer", {{"playerID", text}, {"obj", ownJson, tree}}},
    {1275, "wcDelBuffer", {{"playerID", text}, {"bufferID", text}}},
    {1277, "wcHitBlood", {{"obj", ownJson, tree}}},
    {1282, "wcRoleDie", {{"playerID", text}}},
    {1283, "wcKillNum", {{"playerID", text}, {"killNum"}}},
    {1285, "wcDelBullet", {{"bulletID", text, filled}}},
    {1291,
     "wcGroupFightInfo",
     {{"groupID", text}, {"dh_attacker", byte}, {"dh_defence", byte}, {"ah_attacker", byte}, {"ah_defence", byte}}},
    {1292, "wcGroupFightLife", {{"groupID", text}, {"max_life"}, {"life"}}},
    {1294, "wcGroupFightAll", {{"info", text}}},
    {1298, "wcActivityInfo", {{"activityID", text}, {"info", text}}},
    {1299, "wcGroupFightDoubleScore", {{"groupID", text}}},
    {1301, "wcGroupScoreRank", {{"info", text}}},
};

} // namespace

// The table is static, so the span stays valid for the whole run.
std::span<const MessageType> fightWorldMessages() { return types; }

} // namespace game
