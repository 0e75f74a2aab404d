// The map, the bar above it, the settings and the boxes of messages.
#include "tests/play/tour/Tour.h"

namespace {

const Tour tour("MainWindow",
                R"(control {"give": {"uid": "@", "rewards": {"type": 9, "id": "gameMoney", "num": 1234567}}})",
                {
                    {.screen = "worldMap", .out = ""},
                    {.screen = "TopBar", .out = ""},
                    {.screen = "GameSetting", .way = "tap TopBar_set", .out = "tap GameSetting_GameSetting_back"},
                    {.screen = "MsgBox", .way = R"(control {"kick": {"uid": "@"}})", .out = "tap MsgBox_0"},
                });

} // namespace
