// Signing up for the ennoblement war: who has done so already, and the button that picks the player's team.
#pragma once

#include "sections/fenghou/view/FengHouViews.h"
#include "sections/yanwutai/SidePanel.h"

namespace game {

class FengHouMainView final : public SidePanel
{
public:
    static constexpr auto NAME = "FengHouMainView";
    static FengHouMainView& instance() { return rt::singleton<FengHouMainView>(); }
    static rt::Value createParam() { return rt::record(); }

private:
    friend FengHouMainView& rt::singleton<FengHouMainView>();
    FengHouMainView() : SidePanel(NAME, WEALTH) {}

    void initUiFun() override;
    void initEvtFun() override;

    rt::Weak<FengHouContentView> entrants_;
};

} // namespace game
