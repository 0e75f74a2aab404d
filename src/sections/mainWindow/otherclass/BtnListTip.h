// The grid of buttons in the panels of welfare and of special offers, and what the buttons of those panels show of it.
#pragma once

#include "sections/mainWindow/GBtnList.h"

namespace game {

class BtnListTip final : public MainBtnList
{
public:
    static constexpr auto NAME = "BtnListTip";
    static constexpr int maxCol = 4;
    static BtnListTip& instance() { return rt::singleton<BtnListTip>(); }

    static Keys totalTipBtns_tehui();
    static Keys totalTipBtns_fuli();
    static bool isAnyShowing(const Keys& keys);
    static bool isTeHuiRedPoint() { return wantsRedPoint(totalTipBtns_tehui()); }
    static bool isFuLiRedPoint() { return wantsRedPoint(totalTipBtns_fuli()); }
    static int getFuLiCdSeconds(); // the shortest that runs, or 0

    // Those that can be used come first, and nearest to the corner.
    void resetTipBtnList(const Keys& keys, bool isLeft, const Click& click);
    int maxRow() const { return int(cacheAtvBtns_.size()); }

protected:
    Rows atvBtns() const override { return cacheAtvBtns_; }
    void disposeUiFun() override;

private:
    friend BtnListTip& rt::singleton<BtnListTip>();
    BtnListTip() = default;

    static bool wantsRedPoint(const Keys& keys);

    Rows cacheAtvBtns_;
};

} // namespace game
