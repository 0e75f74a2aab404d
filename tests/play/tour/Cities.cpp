// The windows of cities, of the coffer and the barn, and of the story.
#include "tests/play/tour/Tour.h"

namespace {

Stop atHome(const char* screen, const char* picture, const char* then = "")
{
    return {.screen = screen, .picture = picture, .way = rt::textOf("city cC4_5\nuntil screen CityDetail\n", then)};
}

Stop inSharedWorld(const char* screen, const char* picture, const char* then = "")
{
    return {.screen = screen,
            .picture = picture,
            .way = rt::textOf("tap GBtnList_pvpArea\nuntil text 调兵\nrest\ncity cC0_0\ntap 详情\n", then),
            .out = "home\ntap GBtnList_pveArea"};
}

constexpr auto sharedCity =
    R"(control {"enfeoff": {"uid": "@", "cityKey": "cC0_0", "with": {"lv": 4, "plunderId": "AA1f90000001"}}})";

const Tour tour("Cities", sharedCity,
                {
                    atHome("CityDetail", "own"),
                    atHome("CityDetail", "level", "tap 升级"),
                    {.screen = "CityDetail", .picture = "spy", .way = "city cC3_5\ntap 谍报"},
                    atHome("CityMainDetailWindow", "page", "tap 详情"),
                    inSharedWorld("CityMainDetailWindow", "tribute"),
                    atHome("CityMainDetailWindow", "posts", "tap 详情\ntap 委任"),
                    inSharedWorld("CityMainDetailWindow", "shared-posts", "tap 委任"),
                    inSharedWorld("ModifyCityNameWin", "rename", "tap CityMainDetailWindow::cityName"),
                    atHome("DianJiangTai", "garrison", "tap 武将"),
                    {.screen = "CofferBarn", .way = "tap MoneyFoodEtcBar::TopBar_0_2back"},
                    {.screen = "Chapter", .way = "tap GBtnList_juQing\nframes 90", .out = "tap Chapter::topClose"},
                    {.screen = "OneGenShow", .way = "tap CirIconBase::GenCIconBtn_g*", .out = "tap 关闭"},
                });

} // namespace
