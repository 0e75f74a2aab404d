// The row of tabs under a window's title. A tap chooses one, and a quick swipe over the page turns to its neighbour.
//
//     tabs_ = keep(TabTFOptions::borrow());
//     tabs_->setTabSltChgCallBack(rt::handler(this, &Mail::showPage));
//     tabs_->resetTabItems({inbox, sent, news}, 0, NAME);                scripts tap "TFTab" "Mail_tab1"
//     tabs_->resetTabEvent(tabs_->parent(), 0, pageY, width, pageHeight); once it and the page stand
//     tabs_->setTabRedPoint(0, rt::handler(this, &Mail::hasUnread));
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/list/ScrollUiDisplay.h"
#include "basic/component/opt/TFTab.h"

namespace game {

class TabTFOptions final : public PooledDisplay<TabTFOptions>
{
public:
    static constexpr auto NAME = "TabTFOptions";
    static double optionsHeight();

    // Size type 1 is as wide as the stage, any other as a screen at its side; tab size type 1 has narrower tabs.
    void resetTabItems(std::vector<std::string> names, int defIndex = 0, std::string_view extKey = {}, int sizeType = 0,
                       int tabSizeType = 0);
    int maxTabNum() const { return int(tabNames_.size()); }
    void setTabRedPoint(int index, const RedPointJudge& judge = {});
    double width() const override;
    double height() const override { return optionsHeight(); }

    // --- The choice. Only the player's is checked and told.
    int selectedIndex() const { return selectedIndex_; }
    void setSelectedIndex(int index); // which glides to the middle
    void setTabSltChgCallBack(const rt::Handler<void(int index)>& changed) { changed_ = changed; }
    void setCheckTabSltLegalCallBack(const rt::Handler<bool(int index)>& isLegal) { isLegal_ = isLegal; }
    void tryGotoPreTab();
    void tryGotoNextTab();

    // --- Swiping, over a rectangle of a container. What lies there now still gets its touches.
    void resetTabEvent(rt::Sprite* container = nullptr, double x = 0, double y = 0, double width = 0,
                       double height = 0);
    void setTabEvtRect(double x = 0, double y = 0, double width = 0, double height = 0);
    void clearTabEvent();

protected:
    void initUiFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;
    void disposeFun() override;

private:
    void layOut();
    void putCutLine(std::size_t index, double x);
    void tryGoto(int index);
    void onTab(TFTab& tab) { tryGoto(tab.tabIndex()); }
    void glide();
    void onSwipeTouch(const rt::Key& key, const rt::Key& type, int x, int y);
    void turnPage(bool isToTheLeft);

    std::vector<std::string> tabNames_;
    std::string extKey_;
    int sizeType_ = 0, tabSizeType_ = 0, selectedIndex_ = 0;
    rt::Handler<void(int)> changed_;
    rt::Handler<bool(int)> isLegal_;

    rt::Borrowed<QmImage> strip_;
    rt::Borrowed<ScrollUiDisplay> scrollUi_;
    std::vector<rt::Borrowed<TFTab>> tabVec_; // also those of a longer row before
    std::vector<rt::Borrowed<QmImage>> cutLineVec_;

    double sltTabTarItemVal_ = 0;
    DelayCall::Key glideKey_ = 0;

    rt::Ref<rt::Sprite> eventContain_;
    rt::Rect swipeRect_;
    rt::Point swipeFrom_, swipeTo_;
    std::int64_t downTime_ = 0;
    rt::Ref<Ani> fanyeAni_;
};

} // namespace game
