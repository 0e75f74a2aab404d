// The windows of cities, of the coffer and the barn, and of the story.
#include "tests/play/tour/Tour.h"

namespace {

constexpr auto home = R"({"cityKey": "cC4_5"})", shared = R"({"area": "pvpAllUser1", "cityKey": "cC0_0"})";

Stop atCity(const char* screen, const char* picture, const char* city, const char* then = "")
{
    return {.screen = screen,
            .picture = picture,
            .way = rt::textOf("open CityDetail ", city, "\nframes 3", then),
            .why = "a tap on an own city may collect its tax instead"};
}

const Tour
    tour("Cities",
         R"(control {"enfeoff": {"uid": "@", "cityKey": "cC0_0", "with": {"lv": 4, "plunderId": "AA1f90000001"}}})",
         {
             atCity("CityDetail", "own", home),
             atCity("CityDetail", "level", home, "\ntap 升级"),
             {.screen = "CityDetail", .picture = "spy", .way = "city cC3_5\ntap 谍报"},
             atCity("CityMainDetailWindow", "page", home, "\ntap 详情"),
             atCity("CityMainDetailWindow", "tribute", shared, "\ntap 详情"),
             atCity("CityMainDetailWindow", "posts", home, "\ntap 详情\ntap 委任"),
             atCity("CityMainDetailWindow", "shared-posts", shared, "\ntap 详情"),
             atCity("ModifyCityNameWin", "rename", shared, "\ntap 详情\ntap CityMainDetailWindow::cityName"),
             {.screen = "CofferBarn", .way = "tap MoneyFoodEtcBar::TopBar_0_2back"},
             {.screen = "Chapter", .way = "tap GBtnList_juQing\nframes 90", .out = "tap Chapter::topClose"},
             {.screen = "SLGDemo", .way = "open SLGDemo {}", .why = "it is for developers, and draws nothing"},
             {.screen = "OneGenShow",
              .way = R"(open OneGenShow {"masterId": "uG1001", "genKey": "uG1001"})",
              .out = "tap 关闭",
              .why = "which lord the map shows depends on the campaign"},
         });

} // namespace
