// All players by their arena score. A tap on a row shows what its place earns.
#pragma once

#include "sections/yanwutai/SidePanel.h"

namespace game {

class YanWuTaiRankJFList final : public SidePanel
{
public:
    static constexpr auto NAME = "YanWuTaiRankJFList";
    static YanWuTaiRankJFList& instance() { return rt::singleton<YanWuTaiRankJFList>(); }
    static rt::Value createParam() { return rt::record(); }

private:
    friend YanWuTaiRankJFList& rt::singleton<YanWuTaiRankJFList>();
    YanWuTaiRankJFList() : SidePanel(NAME, MONEY, LADDERS_HELP) {}

    void initUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;

    rt::Value rows_;
};

} // namespace game
