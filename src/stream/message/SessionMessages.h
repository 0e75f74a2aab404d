// The messages that open a game session: client version, account, player, passwords. A result is "OK" or the reason,
// ready to be shown.
#pragma once

#include "stream/message/MessageType.h"

namespace game {

// --- From the client
inline constexpr MessageType CGLoginAccount{117,
                                            "cgLoginAccount",
                                            {{"account", Field::text},
                                             {"password", Field::text},
                                             {"loginType", Field::byte},
                                             {"language", Field::text},
                                             {"idfa", Field::text}},
                                            1};
// A record without uid still makes a valid body, a single zero byte that reads back as the empty
// text.
inline constexpr MessageType CGLoginPlayer{119, "cgLoginPlayer", {{"uid", Field::text}}};
// All twelve fields go out every time. One that the sender leaves out still takes its place, as a
// lone zero byte for a text or four bytes for serverID, because the reader finds fields by
// position alone.
inline constexpr MessageType CGRegister{121,
                                        "cgRegsiter",
                                        {{"account", Field::text},
                                         {"password", Field::text},
                                         {"replaceAccount", Field::text},
                                         {"replacePassword", Field::text},
                                         {"serverID", Field::int32},
                                         {"source", Field::text},
                                         {"macCode", Field::text},
                                         {"idfa", Field::text},
                                         {"devType", Field::text},
                                         {"clientVersion", Field::text},
                                         {"language", Field::text},
                                         {"securityCode", Field::text}}};
// The number stands between two texts: phone "12" and language "en" make 3 + 4 + 3 = 10 bytes.
inline constexpr MessageType CGSecurtiyCode{
    123, "cgSecurtiyCode", {{"phone", Field::text}, {"notExist", Field::int32}, {"language", Field::text}}};
// Names the account and carries a security code, where CGModifyPassword carries the old password
// and no account.
inline constexpr MessageType CGResetPassword{
    125,
    "cgResetPassword",
    {{"account", Field::text}, {"password", Field::text}, {"securityCode", Field::text}, {"language", Field::text}}};
// The whole description travels as one text, so entries can be added to the record without
// changing this table.
inline constexpr MessageType CGVersion{128, "cgVersion", {{"client", Field::ownJson}}};
inline constexpr MessageType CGModifyPassword{
    141, "cgModifyPassword", {{"oldPassword", Field::text}, {"password", Field::text}}};

// --- From the server
inline constexpr MessageType GCLoginAccount{118,
                                            "gcLoginAccount",
                                            {{"result", Field::text},
                                             {"uidInfo", Field::json, Field::emptyTree},
                                             {"sidInfo", Field::json, Field::emptyTree},
                                             {"lastUid", Field::text},
                                             {"newPlayer", Field::byte},
                                             {"slaveAccount", Field::text, Field::untested, Field::ifMore},
                                             {"createSource", Field::text, Field::untested, Field::ifMore},
                                             {"masterAccount", Field::text, Field::untested, Field::ifMore},
                                             {"isCheck", Field::flag, Field::present, Field::ifMore}}};
// An empty result passes, as the field only has to be present. The message is dropped only if the
// closing zero byte is missing.
inline constexpr MessageType GCLoginPlayer{120, "gcLoginPlayer", {{"result", Field::text}}};
inline constexpr MessageType GCRegister{122, "gcRegsiter", {{"result", Field::text}}};
// Stricter than the other text results here: with an empty text the message is dropped, and no
// listener hears of an answer.
inline constexpr MessageType GCSecurityCodeRespond{
    124, "gcSecurityCodeRespond", {{"result", Field::text, Field::filled}}};
inline constexpr MessageType GCResetPassword{126, "gcResetPassword", {{"result", Field::text}}};
// This result is a number, not a text to show. data must hold readable JSON whatever the result
// is, since an empty or unreadable text drops the message and the result with it.
inline constexpr MessageType GCVersion{
    129, "gcVersion", {{"result", Field::int32}, {"data", Field::json, Field::tree}}};
// Uses plain JSON, while the info of GCPlayerOnline is in the client's own form; the two kinds go
// through different parsers.
inline constexpr MessageType GCServerInfo{140, "gcServerInfo", {{"obj", Field::json, Field::tree}}};
inline constexpr MessageType GCModifyPassword{142, "gcModifyPassword", {{"result", Field::text}}};
// The filled rule looks at the raw text only. A text that is not empty but cannot be parsed still
// arrives, with info undefined, so a listener has to check it before use.
inline constexpr MessageType GCPlayerOnline{426, "gcPlayerOnline", {{"info", Field::ownJson, Field::filled}}};

} // namespace game
