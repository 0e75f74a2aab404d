// Who leads the shared world: players and guilds by the cities that they hold there.
#pragma once

#include "sections/yanwutai/SidePanel.h"
#include "sections/yanwutai/view/RankRow.h"

namespace game {

// Both rankings are worked out from the cities, the most first, and are at most "showRankLen" long.
struct SitRank
{
    static rt::Value all(); // {uid, cityNum} of everybody, however many
    static rt::Value ranking();
};
struct SitGangRank
{
    static rt::Value ranking(); // {name, icon, gangName, cityNum}
};

class RankIteam : public RankRow
{
public:
    using RankRow::RankRow;
    static double rowHeight() { return UiBaseConfig::px(95); }

    enum Kind
    {
        PLAYER,
        GUILD
    };
    void resetData(const rt::Value& entry, int place, int kind); // a place below 0 is none
};

class PvpSituation final : public SidePanel
{
public:
    static constexpr auto NAME = "PvpSituation";
    static PvpSituation& instance() { return rt::singleton<PvpSituation>(); }
    static rt::Value createParam() { return rt::record(); }

private:
    friend PvpSituation& rt::singleton<PvpSituation>();
    PvpSituation() : SidePanel(NAME, WEALTH) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override;
    void selectTab(int index);
    void showTab();
    void addOwnRow(const rt::Rect& box);

    rt::Weak<TabTFOptions> tabs_;
    rt::Ref<rt::Sprite> foot_; // below the players
    std::optional<RankIteam> ownRow_;
    int shownTab_ = -1;
};

} // namespace game
