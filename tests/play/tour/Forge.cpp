// The forge and its benches. It opens on the page that it has shown last, so each stop turns that back.
#include "runtime/value/Convert.h"
#include "tests/play/tour/Tour.h"

namespace {

constexpr auto wayIn = "tap GBtnList_atvlist\ntap GBtnList_duanzaogongfang";

// "1,0" is the first recipe of the second tab.
std::string wayToTab(std::string_view recipe)
{
    return rt::textOf(wayIn, "\ntap 开炉\ntap TFTab::HechengUI_tab", recipe.substr(0, 1));
}

Stop bench(const char* screen, const char* picture, const char* recipe, const std::string& steps = "frames 1")
{
    return {screen, picture, rt::textOf(wayToTab(recipe), "\ntap HechengUI::", recipe, "\n", steps),
            "back\ntap Hecheng_close"};
}

std::string adding(const char* id)
{
    return rt::textOf("tap RwdCmptAdd::addIcon\ntap KivMltUiItem::icon_", id, "\ntap 确定");
}

const Tour tour(
    "Forge",
    R"(control {"give": {"uid": "@", "rewards": [{"type": 3, "id": "prop20014", "num": 1}, {"type": 3, "id": "prop20012", "num": 2},)"
    R"( {"type": 3, "id": "prop4001", "num": 25}, {"type": 301, "id": "g1115", "num": 1}, {"type": 300, "id": "g1003", "num": 1}]}}
expect personal@.3.genPieces.g1003 1)",
    {
        {"Hecheng", "introduction", wayIn},
        {"Hecheng", "recipes", wayToTab("0"), "tap Hecheng_close\nframes 10\ntap Hecheng_close"},
        {"Hecheng", "treatments", wayToTab("1"), "tap Hecheng_close\nframes 10\ntap Hecheng_close"},
        bench("EquipFenjieMod", "materials", "0,0"),
        bench("EquipFenjieMod", "taking-apart", "0,0", "tap 确定\n" + adding("prop20014")),
        bench("MaterialUpMod", "refining", "0,1", adding("prop4001")),
        bench("TuzhiHechengMod", "blueprints", "0,2", "tap TuzhiHechengMod::hechengIcon0"),
        bench("TuzhiHechengMod", "studying", "0,2",
              "tap TuzhiHechengMod::hechengIcon0\ntap 二品\ntap 下一步\ntap TuzhiHechengMod::hechengIcon0\n"
              "tap KivMltUiItem::icon_prop20012\ntap 确定"),
        bench("EquipHechengMod", "kinds", "0,3"),
        bench("EquipHechengMod", "forging", "0,3", "tap EquipHechengMod::hechengIcon0\ntap 四品\ntap 下一步"),
        bench("HjCfMod", "armouring", "1,0", adding("prop20014")),
        bench("HjCfMod", "unsealing", "1,2", adding("prop20014")),
        bench("EquipAndHechengPropMod", "piece-mark", "1,3"),
        bench("EquipAndHechengPropMod", "general-mark", "1,4", adding("g1115")),
        bench("WupinHechengMod", "things", "2,0"),
    });

} // namespace
