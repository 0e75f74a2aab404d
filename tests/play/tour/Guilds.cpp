// The guilds: first as a stranger sees them, then as the master of one.
#include "tests/play/tour/Tour.h"

namespace {

std::string guildWith(const char* fields) { return rt::textOf(R"(control {"guild": {"uid": "@", )", fields, "}}\n"); }

const std::string hub = "tap KivBottomBar::back5\n", list = hub + "tap GangMainWindow::animationKeyClick3\n",
                  asMaster = guildWith(R"("id": "gang1_2", "position": 0)") + hub,
                  own = asMaster + "tap GangMainWindow::animationKeyClick1\n",
                  members = own + "tap TFTab::GangDetailWindow_tab1\n";

const Tour
    tour("Guilds", "",
         {
             {.screen = "GangMainWindow", .picture = "hub-outside", .way = hub},
             {.screen = "CreateWindow", .way = hub + "tap GangMainWindow::animationKeyClick0", .out = "tap 取消"},
             {.screen = "GangListWindow", .way = list + "tap 燕云铁骑"},
             {.screen = "GangDetailWindow", .picture = "another", .way = list + "tap 凌烟阁\ntap 详情"},
             {.screen = "GangMainWindow", .picture = "hub-member", .way = asMaster},
             {.screen = "GangDetailWindow", .picture = "info", .way = own},
             {.screen = "GangDetailWindow", .picture = "members", .way = members + "tap 小桥流水"},
             {.screen = "GangDetailWindow",
              .picture = "applicants",
              .way = own + "tap TFTab::GangDetailWindow_tab2\nuntil text 三更灯火"},
             {.screen = "AppointWindow", .way = members + "tap 小桥流水\ntap 任免"},
             {.screen = "EditNameWindow", .way = own + "tap GangInfoSp_rename"},
             {.screen = "EditIconWindow", .way = own + "tap GangInfoSp::icon"},
             {.screen = "WelfareWindow", .way = own + "tap 福利"},
             {.screen = "EmailWindow", .way = own + "tap 传书"},
             {.screen = "GangLogView", .way = own + "tap 帮志\nframes 30", .out = "tap 关闭"},
             {.screen = "DonateWindow", .way = own + "tap GangInfoSp_iconBtnBuild"},
             {.screen = "GangLvUpWindow",
              .way = own + guildWith(R"("with": {"score": 6000})") + "tap GangInfoSp_iconBtnLvUp"},
         });

} // namespace
