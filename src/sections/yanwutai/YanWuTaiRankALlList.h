// All categories of ladders under the two flags of the arena. It is not registered: the entry screen does its work.
#pragma once

#include "sections/yanwutai/SidePanel.h"

namespace game {

class YanWuTaiRankALlList final : public SidePanel
{
public:
    static constexpr auto NAME = LADDERS_HELP;
    static YanWuTaiRankALlList& instance() { return rt::singleton<YanWuTaiRankALlList>(); }
    static rt::Value createParam(std::string_view cityId) { return rt::record({{"cityId", cityId}}); }

    void refreshView();

private:
    friend YanWuTaiRankALlList& rt::singleton<YanWuTaiRankALlList>();
    YanWuTaiRankALlList() : SidePanel(SectionRow{NAME, SectionType::MDIFORM, ScreenType::FULL, true}, MONEY) {}

    void initFun() override;
    void initUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override { refreshView(); }
    void onRow(KivChildItem& cell);

    rt::Weak<rt::Node2D> mark_;
};

} // namespace game
