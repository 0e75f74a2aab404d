// The base of the bag, the shop and the store of pieces: tabs above a grid of cards. A shelf keeps its tab in its
// parameter and each tab's scroll place until it is closed, and builds nothing anew when its own pop-ups close.
#pragma once

#include "basic/component/card/CardGrid.h"
#include "basic/component/opt/TabTFOptions.h"
#include "core/ResumeMark.h"
#include "core/RunningWin.h"

namespace game {

class CardShelf : public RunningWin
{
public:
    bool reset(const rt::Value& actPar) override { return actPar.isRecord() && ModWinBase::reset(actPar); }
    void stop(bool /*dispose*/) override { release(); }
    bool dormant(const rt::Key&) override { return mark_.put(sectionSwitch()); }
    BotBarType::Word getBottomBarValue() const override
    {
        return BotBarType::SHOW_AND_NO_SELETECT | BotBarType::BOTTOM_MASK;
    }

    rt::Ref<CardGrid> cards() const { return grid_; } // none before the first are shown

protected:
    using RunningWin::RunningWin;

    virtual void onCard(const rt::Value& item) = 0;
    virtual void markCard(KivMltUiItem& /*cell*/) {}
    virtual void onTab(int index);

    int tabIndex() const { return rt::toInt(sectionSwitch()["tabIndex"]); }
    void stamp() { mark_.put(sectionSwitch()); } // before a screen of its own covers it
    void rebuild() { resetCurModule(); }

    // --- What runCurModFun puts up, in this order. Stopping takes all of it down.
    TabTFOptions& showTabs(std::vector<std::string> names, int selected, double y);
    template <class Grid>
    Grid& showGrid(double top) // down to the bottom bar
    {
        if (!grid_) adopt(keep(Grid::borrow()), top);
        place(top);
        return static_cast<Grid&>(*grid_);
    }
    void restoreScroll(int mode, int tab);
    void showPrompt(const rt::Key& textKey, const rt::Handler<void()>& click);
    void showEmptySign();
    void turnTabsBySwipe() const;

    void doSecAutoStart() override;
    void hideFun() override;
    void initUiFun() override { setBottom(); }
    void disposeUiFun() override;
    void stopCurModFun() override;

private:
    void adopt(const rt::Ref<CardGrid>& grid, double top);
    void place(double top);
    void onTouch(const rt::Key& key, const rt::Key& type, int x, int y, KivMltUiItem& cell);

    using Place = std::pair<int, int>; // mode and tab
    std::map<Place, double> scrolls_;
    std::optional<Place> shown_;
    ResumeMark mark_;
    rt::Ref<TabTFOptions> tabs_;
    rt::Ref<CardGrid> grid_;
};

} // namespace game
