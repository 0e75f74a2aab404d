// The door of the ennoblement war. It shows only the sky: it asks how the season stands, and gives way to what fits.
#pragma once

#include "sections/yanwutai/SidePanel.h"

namespace game {

class FengHouSectionView final : public SidePanel
{
public:
    static constexpr auto NAME = "FengHouSectionView";
    static FengHouSectionView& instance() { return rt::singleton<FengHouSectionView>(); }
    static rt::Value createParam() { return rt::record(); }

private:
    friend FengHouSectionView& rt::singleton<FengHouSectionView>();
    FengHouSectionView() : SidePanel(NAME, WEALTH) {}

    void initUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void route(const std::string& notice);
};

} // namespace game
