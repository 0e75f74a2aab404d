// The bag, the shop and the details of things.
#include "runtime/value/Convert.h"
#include "tests/play/tour/Tour.h"

namespace {

// The way opens the bag, taps one entry of PropEntry and goes on with the caller's lines. With
// entry 1 and the tab line of "bag-empty" it ends "tap PropEntry::animationKeyClick1\ntap
// TFTab::UPropStore_tab2". The default "frames 1" leaves a harmless last line where the entry
// alone leads to the screen.
Stop within(int entry, const char* screen, const char* picture, const char* way = "frames 1")
{
    // Only the first three members are given, in the order of Stop, so out keeps its default
    // "back".
    return {screen, picture, rt::textOf("tap KivBottomBar::back4\ntap PropEntry::animationKeyClick", entry, "\n", way)};
}

// The rewards are given once, before the first stop, and the stops tap their icons by id, as
// icon_prop20114 and icon_g1006; an id changed here has to change there too. The expect line names
// the same 40 pieces of g1122 that the last reward gives.
const Tour tour(
    "Items",
    R"(control {"give": {"uid": "@", "rewards": [{"type": 3, "id": "prop20114", "num": 2}, {"type": 3, "id": "prop22113", "num": 1},)"
    R"( {"type": 3, "id": "prop1401", "num": 3}, {"type": 3, "id": "prop1402", "num": 1}, {"type": 3, "id": "prop1403", "num": 1},)"
    R"( {"type": 3, "id": "prop1080", "num": 5}, {"type": 300, "id": "g1006", "num": 7}, {"type": 300, "id": "g1001", "num": 12},)"
    R"( {"type": 300, "id": "g1115", "num": 25}, {"type": 300, "id": "g1122", "num": 40}]}}
expect personal@.3.genPieces.g1122 40)",
    {
        {.screen = "PropEntry", .way = "tap KivBottomBar::back4"},
        within(1, "UPropStore", "bag"),
        within(1, "UPropStore", "bag-empty", "tap TFTab::UPropStore_tab2"),
        within(1, "PropDetail", "timed", "tap KivMltUiItem::icon_prop1033"),
        within(1, "MsgBox", "sale", "tap TFTab::UPropStore_tab1\ntap KivMltUiItem::icon_prop20114\ntap 出售"),
        within(0, "UGenPieceStore", "pieces"),
        within(0, "GenPieceDetail", "piece", "tap KivMltUiItem::icon_g1006"),
        within(0, "GenPieceSltWindow", "batch", "tap 批量合成\ntap 全选"),
        {"Shop", "shop", "tap GBtnList_shop"},
        {"Shop", "shop-souls", "tap GBtnList_shop\ntap TFTab::Shop_tab2"},
        {"Shop", "shop-treasures", "tap GBtnList_tehui\ntap GBtnList_csShop"},
        {"GoodDetail", "good", "tap GBtnList_shop\ntap KivMltUiItem::icon_s3001"},
        {"GoodDetail", "good-equipment", "tap GBtnList_shop\ntap KivMltUiItem::icon_s20011"},
        {"PropMiniDetail", "equipment", "tap GBtnList_shouchong\nrest\ntap RwdCmpt::icon1"},
        {"PropMiniDetail", "general", "tap GBtnList_shouchong\nrest\ntap RwdCmpt::icon0"},
        {.screen = "MoneyFoodEtcDetail",
         .way = R"(open MoneyFoodEtcDetail {"id": "food", "num": 500})",
         .why = "nothing leads there"},
    });

} // namespace
