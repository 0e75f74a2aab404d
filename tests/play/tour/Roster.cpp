// The hall of generals, full, and what it opens.
#include "tests/play/tour/Tour.h"

namespace {

// Each stop enters the hall anew from the bottom bar, so none depends on where the one before it
// ended.
Stop at(const char* screen, const char* picture, const char* way, const char* out = "back")
{
    // A way that is given in full lines needs no newline of its own at the end; linesOf adds it.
    return {.screen = screen, .picture = picture, .way = rt::textOf("tap KivBottomBar::back1\n", way), .out = out};
}

// "card" goes back twice, first from the card and then from the hall. The pickers and the task
// window close by 取消 instead.
const Tour tour("Roster", R"(control {"muster": {"uid": "@", "num": 40}})",
                {
                    at("DianJiangTai", "all", "frames 5"),
                    at("DianJiangTai", "card", "tap KivMltUiItem::icon_g1001", "back\nback"),
                    at("DianJiangTai", "search", "tap TopBariconBtnSearch\ntap TopSearchBar::textBox\ntype 清\nkey 13"),
                    at("DJTSetting", "options", "tap TopBariconBtnSet"),
                    at("GenReadyFightWindow", "dismiss", "tap 遣散\ntap 全选", "tap 取消"),
                    at("GenReadyFightWindow", "move", "tap 调动\ntap 全选", "tap 取消"),
                    at("MultyTaskWin", "task", "tap 差事", "tap 取消"),
                    at("DianJiangTai", "favourites", "tap 常用"),
                });

} // namespace
