// What a player sees before he is in the game.
#include "tests/play/tour/Tour.h"

namespace {

// These pieces end in a newline, so that further lines can be put straight behind them.
const std::string logOut = "logout\n";
const std::string forget = "tap LoginMainUI_switch\n";
// Built from the two constants above, which have to stay above it: the constants of a file are
// initialised from top to bottom.
const std::string dialog =
    logOut + forget + "tap LoginMainUI_login_accountLogin\nuntil screen MsgBox\ntap 确定\nuntil closed MsgBox\n";

// Each way begins on the map and logs out first, so each out ends with "enter", which brings the
// player back for the "home" that follows and for the next stop. Where a panel lies over the login
// screen, "back" goes before it.
const Tour tour("Login", "",
                {
                    {.screen = "Login", .way = logOut + "frames 60", .out = "enter"},
                    {.screen = "Login", .picture = "Login-new", .way = logOut + forget + "frames 60", .out = "enter"},
                    {.screen = "Login",
                     .picture = "ServersUI",
                     .way = logOut + "tap ButtonBase::buttonBkLoginMainUI_server",
                     .out = "back\nenter"},
                    {.screen = "Login", .picture = "Account", .way = dialog, .out = "back\nenter"},
                    {.screen = "Login",
                     .picture = "Account-email",
                     .way = dialog + "tap LoginAccountUI_email",
                     .out = "back\nenter"},
                    {.screen = "Login",
                     .picture = "Account-reset",
                     .way = dialog + "tap LoginAccountUI_help",
                     .out = "back\nenter"},
                });

} // namespace
