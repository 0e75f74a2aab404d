// The base of the arena's screens that stand between the two bars, most of them with one list. They run their module
// while they are shown, anew whenever they are uncovered, and keep no widget once they are closed.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "basic/component/opt/TabTFOptions.h"
#include "core/RunningWin.h"
#include "core/TopBars.h"

namespace game {

class SidePanel : public RunningWin
{
public:
    static constexpr TopBarType::Word MONEY = TopBarType::GAME_MONEY | TopBarType::USER_MONEY, WEALTH = TopBars::WEALTH;
    static constexpr auto LADDERS_HELP = "YanWuTaiRankALlList";

    TopBarType::Word getTopBarValue() const override { return top_; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }
    rt::Key getSecHelpId() const override { return helpId_; }
    bool dormant(const rt::Key& nextSecName) override;
    const rt::Ref<ScrollItemList>& list() const { return list_; }

protected:
    template <class NameOrRow>
    SidePanel(const NameOrRow& screen, TopBarType::Word top, const rt::Key& helpId = {})
        : RunningWin(screen),
          top_(top),
          helpId_(helpId)
    {}

    void doSecAutoStop() override { release(); }
    void disposeUiFun() override;

    template <class Store>
    void follow(Store& store, const typename Store::Listener& listener) // while its events are on
    {
        store.registFun(listener);
        atEnd([&store, listener] { store.unrigistFun(listener); });
    }

    // --- Parts
    rt::Rect below(double top) const { return {0, top, modStageW(), UiBaseConfig::bottomY1() - top}; }
    void addGround(const rt::Key& picture); // covers the panel, and keeps touches from what lies behind
    rt::Ref<TabTFOptions> addTabs(std::vector<std::string> titles, const rt::Handler<void(int)>& chosen);
    void addList(const rt::Rect& box, double rowHeight);

    using RowClick = rt::Handler<void(KivChildItem& cell)>;
    void showRows(const rt::Value& rows, const ScrollItemList::CellHook& fill, const RowClick& click = {});
    void signIfEmpty(); // in place of the list

    double keptItemY_ = 0; // where the list stood when a row was touched or another screen came; showRows puts it there

private:
    const TopBarType::Word top_;
    const rt::Key helpId_;
    rt::Ref<rt::Node2D> ground_;
    rt::Ref<ScrollItemList> list_;
    int visibleRows_ = 0;
};

} // namespace game
