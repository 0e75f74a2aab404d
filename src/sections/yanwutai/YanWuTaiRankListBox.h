// One ladder: its places, and the button by which the player fights there. A tap on a place asks for its holder's team.
#pragma once

#include "basic/usrdtsystem/rules/Arena.h"
#include "sections/yanwutai/SidePanel.h"

namespace game {

class YanWuTaiRankListBox final : public SidePanel
{
public:
    static constexpr auto NAME = "YanWuTaiRankListBox";
    static YanWuTaiRankListBox& instance() { return rt::singleton<YanWuTaiRankListBox>(); }
    static rt::Value createParam(std::string_view cityId, const rules::Ladder& ladder)
    {
        return ladder.into(rt::record({{"cityId", cityId}}));
    }

    int curUidIndex() const { return curUidIndex_; } // his own place; -1 without one

private:
    friend YanWuTaiRankListBox& rt::singleton<YanWuTaiRankListBox>();
    YanWuTaiRankListBox() : SidePanel(NAME, WEALTH, LADDERS_HELP) {}

    rules::Ladder ladder() const { return rules::Ladder::of(sectionSwitch()); }
    std::string cityId() const { return rules::textOrEmpty(sectionSwitch()["cityId"]); }

    void initUiFun() override;
    void initEvtFun() override;
    void refreshHeader();
    void onStore(const std::string& kind);
    void onRow(KivChildItem& cell);
    void showTopFive();

    int curUidIndex_ = -1;
};

} // namespace game
