// The pop-up that tells the player what he has received or achieved.
#include "runtime/value/Convert.h"
#include "tests/play/tour/Tour.h"

namespace {

Stop pushed(const char* picture, int number, const char* value, const char* button)
{
    return {.screen = "RewardListBox",
            .picture = picture,
            .way = rt::textOf(R"(control {"push": {"uid": "@", "number": )", number, R"(, "values": {"": )", value,
                              "}}}\nuntil text ", button, "\nframes 30"),
            .out = rt::textOf("tap ", button)};
}

Stop opened(const char* picture, const std::string& param)
{
    return {.screen = "RewardListBox",
            .picture = picture,
            .way = "open RewardListBox " + param + "\nframes 30",
            .out = "tap 确定",
            .why = "the screens that hand out these rewards are not built yet"};
}

std::string list(int items, int winIndex)
{
    std::string rewards = R"({"type": 9, "id": "gameMoney", "num": 250000}, {"type": 300, "id": "g1080", "num": 5})";
    for (int i = 0; i < items; ++i)
        rewards += rt::textOf(R"(, {"type": 3, "id": "prop)", 1008 + i, R"(", "num": )", i + 1, "}");
    return rt::textOf(R"({"showType": "reward_prop", "rwdInfo": "主公，此番所得如下：", "winIndex": )", winIndex,
                      R"(, "propArr": [)", rewards, "]}");
}

const Tour
    tour("Rewards", "",
         {
             opened("list", list(1, -1)),
             opened("long-list", list(9, 2)),
             opened("city", R"({"showType": "reward_levelUp", "type": "upLevel_chengchi_new", "extPar": {"lv": 4}})"),
             pushed("post", 35, R"({"gid": "r1"})", "确定"),
             pushed("grade", 36, R"({"gid": "r2", "cmdChange": 12, "frcChange": 9, "iqLmtChange": 30})", "确定"),
             pushed("general", 13, R"({"gids": ["r1"]})", "关闭"),
             {.screen = "MsgBox",
              .picture = "general-introduction",
              .way = pushed("general", 13, R"({"gids": ["r1"]})", "关闭").way + "\nuntil text 关闭\ntap 生平",
              .out = "tap MsgBox_0\ntap 关闭"},
         });

} // namespace
