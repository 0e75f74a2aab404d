// The arena's ladders, the ennoblement war, and the news of the shared world.
#include "tests/play/tour/Tour.h"

namespace {

const std::string arena = "city cC6_6\ntap 演武\nuntil screen YanWuTaiRankFirstList\n",
                  singles = arena + "tap 名将榜\ntap 上将\n", group = arena + "tap 群英榜\nuntil text 长风万里\n",
                  scores = arena + "tap YanWuTaiRankFirstList::ywtBtn_phb\nuntil text 长风万里\n",
                  single = singles + "tap 陆衡榜\nuntil text 战力\n";

const Tour
    ladders("Ladders", R"(control {"finish": {"uid": "@", "missIds": ["m1005"]}})",
            {
                {.screen = "YanWuTaiRankFirstList", .way = arena},
                {.screen = "YanWuTaiRankSecondList", .way = arena + "tap 组合榜\nframes 15"},
                {.screen = "YanWuTaiRankSecondList2", .way = singles + "frames 15"},
                {.screen = "YanWuTaiRankListBox", .way = group},
                {.screen = "YanWuTaiTeamBox", .way = group + "tap 长风万里", .out = "tap YanWuTaiTeamBox_close"},
                {.screen = "GenReadyFightWindow", .picture = "ladder", .way = group + "tap 登台\nrest\ntap 一键出战"},
                {.screen = "YanWuTaiRankListBox", .picture = "single", .way = single},
                {.screen = "YanWuTaiTopFiveBox", .way = single + "tap 五强", .out = "tap YanWuTaiTopFiveBox_close"},
                {.screen = "UsrDetail",
                 .picture = "guild",
                 .way = single + "tap 五强\nrest\ntap CirIconBase::touchBk*\nframes 15"},
                {.screen = "YanWuTaiAddBox", .way = singles + "tap 周平榜", .out = "tap YanWuTaiAddBox_closeWindow"},
                {.screen = "YanWuTaiRankJFList", .way = scores},
                {.screen = "YanWuTaiRankIndexRewardShow", .way = scores + "tap 长风万里", .out = "tap 知道了"},
            });

const std::string war = "city cC6_6\ntap 封侯\n", rounds = war + "until text 60%\nframes 20\n";

const Tour ennoblement(
    "Ennoblement", R"(control {"war": {"uid": "@", "state": 0}})",
    {
        {.screen = "FengHouSectionView",
         .way = R"(control {"fault": {"where": 126, "kind": "silence", "times": 1}})"
                "\n" +
                war},
        {.screen = "FengHouMainView", .way = war + "until text 1/"},
        {.screen = "ModifyGFengHouKouHaoWin",
         .way = war + "tap FengHouMainView_baoming\nrest\ntap 一键出战\ntap 确定\nuntil text 主公已报名\ntap "
                      "FengHouMainView::pencil",
         .out = "tap 取消"},
        {.screen = "FengHouMain2View",
         .way = R"(control {"war": {"uid": "@", "state": 1}})"
                "\n" +
                rounds},
        {.screen = "FengHouTeamBox", .way = rounds + "tap FengHouPanel::sideRight", .out = "tap FengHouTeamBox_close"},
        {.screen = "FengHouMain2View",
         .picture = "standings",
         .way = R"(control {"war": {"uid": "@", "state": 2}})"
                "\n" +
                rounds + "tap 榜单\nuntil text 重整"},
        {.screen = "FengHouRewardShowView", .way = rounds + "tap 榜单\ntap 长风万里", .out = "tap 知道了"},
    });

const std::string shared = "tap GBtnList_pvpArea\nuntil text 调兵\n", homeward = "back\ntap GBtnList_pveArea";

const std::string shut = "tap 关闭\ntap GBtnList_pveArea";

// A neighbour attacks him, and the fight is played out while he is not there.
std::string besieged()
{
    std::string lines = R"(control {"besiege": {"uid": "@", "cityKey": "cC1_0"}})"
                        "\n";
    for (int turn = 0; turn < 64; ++turn) // of thirty rounds at most; no turn takes two minutes to show
        lines += R"(control {"clock": "2m"})"
                 "\nframes 2\n";
    return lines + "expect pvpAllUser_1.citys.cC1_0.inFightType 0\n";
}

const Tour news(
    "WarNews", R"(control {"enfeoff": {"uid": "@", "cityKey": "cC1_0"}})",
    {
        {.screen = "worldMap", .picture = "tips", .way = shared + "until text 本季第", .out = "tap GBtnList_pveArea"},
        {.screen = "PvpSituation", .way = shared + "tap GBtnList_zhanju\nuntil text 长风万里", .out = homeward},
        {.screen = "PvpSituation",
         .picture = "guilds",
         .way = shared + "tap GBtnList_zhanju\ntap TFTab::PvpSituation_tab1\nframes 20",
         .out = homeward},
        {.screen = "PvpLog", .picture = "no-wars", .way = shared + "tap GBtnList_shiji\nframes 20", .out = shut},
        {.screen = "PvpLog", .way = besieged() + shared + "tap GBtnList_shiji\nframes 20", .out = shut},
    });

} // namespace
