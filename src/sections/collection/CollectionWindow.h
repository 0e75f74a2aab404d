// The bases of the screens of biographies and of the handbook.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "basic/component/processbar/CompPrcBar.h"
#include "component/FoldingScreens.h"
#include "component/scroll/KivScrollListBase.h"
#include "core/BotBarType.h"
#include "core/ModWinBase.h"
#include "core/ResumeMark.h"
#include "core/TopBarType.h"
#include "core/TopBars.h"

namespace game {

// It has a bar of progress in the top bar, and perhaps a list that keeps its position until the window is stopped.
class CollectionWindow : public ModWinBase
{
public:
    void stop(bool dispose) override;
    bool dormant(const rt::Key& nextSecName) override;
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH | TopBarType::SECOND_BAR; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

protected:
    using ModWinBase::ModWinBase;

    void showFun() override;
    void hideFun() override;
    void disposeUiFun() override;
    void doSecAutoStart() override;

    void showCounts(int done, int all, const std::string& title);
    void showShare(double share, const std::string& title); // any progress shows as one percent at least

    void makeList(double top, ListLayout layout); // down to the bottom bar, its cells in the middle
    void fillList(const rt::Value& items, const KivScrollListBase::CellHook& fill,
                  const KivScrollListBase::CellTouch& touch);
    const rt::Ref<ScrollItemList>& list() const { return list_; }

private:
    CompPrcBar& bar();
    void registerBar();

    ResumeMark mark_;
    rt::Ref<CompPrcBar> bar_;
    rt::Ref<ScrollItemList> list_;
};

// A folding screen between the bars, whose panels lead on.
class FoldingScreenEntry : public CollectionWindow
{
protected:
    FoldingScreenEntry(const rt::Key& name, const rt::Key& aniKey, const foldingScreens::Panels& panels)
        : CollectionWindow(name),
          aniKey_(aniKey),
          panels_(panels)
    {}

    virtual void onPanel(int mainType) = 0;
    void initUiFun() override;

private:
    const rt::Key aniKey_;
    const foldingScreens::Panels& panels_;
};

} // namespace game
