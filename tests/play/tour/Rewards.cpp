// The pop-up that tells the player what he has received or achieved.
#include "runtime/value/Convert.h"
#include "tests/play/tour/Tour.h"

namespace {

// The value is put into the command as it is, so it has to be a complete JSON object.
Stop pushed(const char* picture, int number, const char* value, const char* button)
{
    // The button's text serves twice: its appearance tells that the box has come, and a tap on it
    // closes the box. The 30 frames let the box go on before the picture is taken.
    return {.screen = "RewardListBox",
            .picture = picture,
            .way = rt::textOf(R"(control {"push": {"uid": "@", "number": )", number, R"(, "values": {"": )", value,
                              "}}}\nuntil text ", button, "\nframes 30"),
            .out = rt::textOf("tap ", button)};
}

// The last stop borrows only the way of a pushed box and opens the 生平 of its general over it. Its
// out therefore closes two things, first the MsgBox and then the box beneath.
const Tour tour("Rewards", "",
                {
                    pushed("post", 35, R"({"gid": "r1"})", "确定"),
                    pushed("grade", 36, R"({"gid": "r2", "cmdChange": 12, "frcChange": 9, "iqLmtChange": 30})", "确定"),
                    pushed("general", 13, R"({"gids": ["r1"]})", "关闭"),
                    {.screen = "MsgBox",
                     .picture = "general-introduction",
                     .way = pushed("general", 13, R"({"gids": ["r1"]})", "关闭").way + "\nuntil text 关闭\ntap 生平",
                     .out = "tap MsgBox_0\ntap 关闭"},
                });

} // namespace
