// Help and pages, mail and guide rewards, chat and friends.
#include "tests/play/tour/Tour.h"

namespace {

const Tour pages("Pages", "",
                 {
                     {.screen = "HelpView", .way = "tap GBtnList_help", .out = "tap 关闭"},
                     {.screen = "HelpView",
                      .picture = "entry",
                      .way = "tap KivBottomBar::back1\ntap TopBar_help",
                      .out = "tap 关闭"},
                     {.screen = "WebView",
                      .way = "tap GBtnList_atvlist\ntap GBtnList_libaoma\nuntil screen WebView\nframes 30",
                      .out = "tap 关闭"},
                     {.screen = "UsrDetail",
                      .way = R"(open UsrDetail {"uid": "AA1f90000001"})"
                             "\nuntil text 长风万里",
                      .why = "the chat is still to come"},
                 });

} // namespace
