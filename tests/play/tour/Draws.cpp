// The board game, the gold-ingot draw and the lucky draw.
#include "tests/play/tour/Tour.h"

namespace {

const std::string board = "pick boardGame\nuntil screen Choujiang\nframes 10", march = board + "\ntap 行军",
                  table = "pick liubo\nuntil text 三牌各异\nframes 30";

const Tour tour(
    "Draws", R"(event limitDec_1
control {"luck": {"uid": "@", "prize": -1}}
control {"cards": {"uid": "@", "cards": [2, 1, 1]}})",
    {
        {.screen = "Choujiang", .way = board, .out = "tap Choujiang_returnBtn"},
        {.screen = "Choujiang", .picture = "turntable", .way = march},
        {.screen = "MsgBox", .picture = "chosen-move", .way = march + "\ntap 定步"},
        {.screen = "liubozhengxiong", .way = table},
        {.screen = "RewardListBox", .picture = "run", .way = table + "\ntap 开局"},
        {.screen = "liubozhengxiong", .picture = "held", .way = table + "\ntap YBCJZhuanPanView::card0\nframes 20"},
        {.screen = "LimitDecimation", .way = "pick limitDec_1\nuntil text 头彩"},
        {.screen = "StateYanShi",
         .way = "open StateYanShi {}\nuntil text 当前状态",
         .why = "it is an example for developers"},
    });

} // namespace
