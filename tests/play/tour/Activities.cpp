// Stories, the list of activities, and the fights that it offers.
#include "tests/play/tour/Tour.h"

namespace {

const std::string boss = "event shanxiao\npick shanxiao\nuntil screen WorldBoss\n";
const std::string opening = "pick openGangBoss\nuntil screen OpenGangBoss\n";

const Tour tour(
    "Activities", R"(control {"guild": {"uid": "@"}})",
    {
        {.screen = "AtvStoryPlayer",
         .way = "tap GBtnList_juQing\nframes 90\ntap Chapter_go_m1001\ntap CirIconBase::GenCIconBtn_m1001\n"
                "rest\ntap MsgBox_0",
         .out = "hear\nfollow\nfollow\nfollow\nuntil screen MsgBoxV1\nrest\nback\nframes 160"}, // the guide gives up
        {.screen = "AtvListWindow",
         .picture = "welfare",
         .way = "event m2002\ntap GBtnList_newActList\ntap TFTab::AtvItemList_tab1"},
        {.screen = "AtvListWindow", .way = "event shanxiao\ntap GBtnList_newActList"},
        {.screen = "FightDetailUi", .way = "pick jiaochang"},
        {.screen = "FightEnemy", .way = "pick hubiao\ntap FightDetailUi_can", .out = "tap FightEnemy_can"},
        {.screen = "Training",
         .way = "pick jieliang\ntap FightDetailUi_ok\ntap MsgBox_1\nuntil screen GenReadyFightWindow"},
        {.screen = "WorldBoss", .way = boss},
        {.screen = "WorldBossRank", .way = boss + "tap WorldBoss_can\nframes 15"},
        {.screen = "OpenGangBoss", .way = opening},
        {.screen = "GangBoss", .way = opening + "tap OpenGangBoss_ok\ntap MsgBox_1\nframes 20\npick gangBoss"},
    });

} // namespace
