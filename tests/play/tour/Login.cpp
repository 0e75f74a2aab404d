// What a player sees before he is in the game.
#include "tests/play/tour/Tour.h"

namespace {

const std::string logOut = "home\nback\ntap GameSetting_ExitAccount\n";

const Tour tour("Login", "",
                {
                    {.screen = "Login", .way = logOut, .out = "enter"},
                    {.screen = "Login",
                     .picture = "ServersUI",
                     .way = logOut + "tap ButtonBase::buttonBkLogin_server",
                     .out = "back\nenter"},
                });

} // namespace
