// The messages that open a game session: client version, account, player, passwords. A result is "OK" or the reason,
// ready to be shown.
#pragma once

#include "stream/message/MessageType.h"

namespace game {

// --- From the client
constexpr MessageType CGLoginAccount{117,
                                     "CGLoginAccount",
                                     "cgLoginAccount",
                                     {{"account", Field::text},
                                      {"password", Field::text},
                                      {"loginType", Field::byte},
                                      {"language", Field::text},
                                      {"idfa", Field::text}},
                                     1};
constexpr MessageType CGLoginPlayer{119, "CGLoginPlayer", "cgLoginPlayer", {{"uid", Field::text}}};
constexpr MessageType CGRegister{121,
                                 "CGRegister",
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
constexpr MessageType CGSecurtiyCode{123,
                                     "CGSecurtiyCode",
                                     "cgSecurtiyCode",
                                     {{"phone", Field::text}, {"notExist", Field::int32}, {"language", Field::text}}};
constexpr MessageType CGResetPassword{
    125,
    "CGResetPassword",
    "cgResetPassword",
    {{"account", Field::text}, {"password", Field::text}, {"securityCode", Field::text}, {"language", Field::text}}};
constexpr MessageType CGVersion{128, "CGVersion", "cgVersion", {{"client", Field::ownJson}}};
constexpr MessageType CGModifyPassword{
    141, "CGModifyPassword", "cgModifyPassword", {{"oldPassword", Field::text}, {"password", Field::text}}};

// --- From the server
constexpr MessageType GCLoginAccount{118,
                                     "GCLoginAccount",
                                     "gcLoginAccount",
                                     {{"result", Field::text},
                                      {"uidInfo", Field::json},
                                      {"sidInfo", Field::json},
                                      {"lastUid", Field::text},
                                      {"newPlayer", Field::byte},
                                      {"slaveAccount", Field::text, Field::present, true},
                                      {"createSource", Field::text, Field::present, true},
                                      {"masterAccount", Field::text, Field::present, true},
                                      {"isCheck", Field::flag, Field::present, true}}};
constexpr MessageType GCLoginPlayer{120, "GCLoginPlayer", "gcLoginPlayer", {{"result", Field::text}}};
constexpr MessageType GCRegister{122, "GCRegister", "gcRegsiter", {{"result", Field::text}}};
constexpr MessageType GCSecurityCodeRespond{
    124, "GCSecurityCodeRespond", "gcSecurityCodeRespond", {{"result", Field::text, Field::filled}}};
constexpr MessageType GCResetPassword{126, "GCResetPassword", "gcResetPassword", {{"result", Field::text}}};
constexpr MessageType GCVersion{
    129, "GCVersion", "gcVersion", {{"result", Field::int32}, {"data", Field::json, Field::filled}}};
constexpr MessageType GCServerInfo{140, "GCServerInfo", "gcServerInfo", {{"obj", Field::json, Field::filled}}};
constexpr MessageType GCModifyPassword{142, "GCModifyPassword", "gcModifyPassword", {{"result", Field::text}}};
constexpr MessageType GCPlayerOnline{
    426, "GCPlayerOnline", "gcPlayerOnline", {{"info", Field::ownJson, Field::filled}}};

} // namespace game
