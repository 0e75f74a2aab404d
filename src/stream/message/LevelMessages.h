// What a client says in an online level: who it is, which level it enters, and how its role fights there.
//
// A field npcID names another figure of the level; empty, it stands for the player's own role.
#pragma once

#include "stream/message/MessageType.h"

namespace game {

// The whole role as one record, with everything that the sender leaves out at its default.
rt::Value composePlayer(const rt::Value& fields);
// The attack as it was when the message was first sent: sent again, it tells the same.
rt::Value composeHit(const rt::Value& fields);
rt::Value composeBuffer(const rt::Value& fields);

inline constexpr MessageType CSLockLevel{
    604, "csLockLevel", {{"levelID", Field::text}, {"param", Field::json, Field::emptyTree}}, 1};
inline constexpr MessageType CSEnterLevel{606,
                                          "scEnterLevel",
                                          {{"x", Field::float32},
                                           {"y", Field::float32},
                                           {"z", Field::float32},
                                           {"bloodPercent", Field::float32},
                                           {"killPlayerNum"},
                                           {"attriFactor", Field::ownJson}},
                                          2};
inline constexpr MessageType CSInitPlayer{608, "csInitPlayer", {{"player", Field::ownJson}}, 0, &composePlayer};
inline constexpr MessageType CSLeaveLevel{612, "csLeaveLevel"};

inline constexpr MessageType CWHit{1241,
                                   "cwHit",
                                   {{"npcID", Field::text},
                                    {"targetID", Field::text},
                                    {"blood"},
                                    {"attackText", Field::text},
                                    {"selfX", Field::float32},
                                    {"selfY", Field::float32},
                                    {"selfZ", Field::float32},
                                    {"selfAction", Field::text},
                                    {"selfFrame"},
                                    {"selfAngle", Field::float32},
                                    {"targetX", Field::float32},
                                    {"targetY", Field::float32},
                                    {"targetZ", Field::float32},
                                    {"targetAction", Field::text},
                                    {"targetFrame"},
                                    {"targetAngle", Field::float32}},
                                   0,
                                   &composeHit};
inline constexpr MessageType CWBufferValue{
    1253, "cwBuffer", {{"npcID", Field::text}, {"buffer", Field::ownJson}}, 0, &composeBuffer};
inline constexpr MessageType CWRoleState{1270, "cwRoleState", {{"npcID", Field::text}, {"str", Field::text}}};

} // namespace game
