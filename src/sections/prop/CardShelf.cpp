/*
 * Runs a screen whose tab row and card grid are created on first need and then reused from one
 * build to the next. A stop takes the grid off its parent and hides the tabs but keeps both
 * references, and disposeUiFun is what lets them go. The scroll place goes round through shown_:
 * restoreScroll notes which mode and tab are up, and the next stop files the grid's position under
 * that pair. A tap on a card's icon reaches the subclass through onTouch and onCard.
 */
#include "sections/prop/CardShelf.h"

#include "basic/component/otherclass/WinPromptText.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr auto promptGroup = "prompt";

} // namespace

// --- Life

void CardShelf::hideFun()
{
    RunningWin::hideFun();
    // Cleared after the base call, so a place filed during that call goes too.
    scrolls_.clear();
}

void CardShelf::disposeUiFun()
{
    ModWinBase::disposeUiFun();
    tabs_ = nullptr;
    grid_ = nullptr;
}

void CardShelf::doSecAutoStart()
{
    if (!mark_.isOn(sectionSwitch())) rebuild();
}

void CardShelf::stopCurModFun()
{
    // The exchange empties shown_, so a stop that follows without a restoreScroll in between files
    // nothing.
    if (const auto place = std::exchange(shown_, {})) scrolls_[*place] = grid_->itemY();
    if (grid_) grid_->removeFromParent();
    if (tabs_) tabs_->setVisible(false);
    giveBackAll(promptGroup);
    unsetNullSign();
}

// --- Tabs

TabTFOptions& CardShelf::showTabs(std::vector<std::string> names, int selected, double y)
{
    if (!tabs_) {
        tabs_ = keep(TabTFOptions::borrow());
        tabs_->setTabSltChgCallBack(rt::handler(this, &CardShelf::onTab));
        // The names are taken only when the row is created; later calls change just the selection,
        // height and visibility.
        tabs_->resetTabItems(std::move(names), 0, name().text());
        bottomSprite()->addChild(tabs_);
    }
    tabs_->setSelectedIndex(selected);
    tabs_->setY(y);
    tabs_->setVisible(true);
    return *tabs_;
}

void CardShelf::onTab(int index)
{
    sectionSwitch().set("tabIndex", index);
    rebuild();
}

void CardShelf::turnTabsBySwipe() const
{
    tabs_->resetTabEvent(bottomSprite().get(), 0, grid_->y(), grid_->width(), grid_->height());
}

// --- Cards

void CardShelf::adopt(const rt::Ref<CardGrid>& grid, double top)
{
    grid_ = grid;
    grid_->setScrollBase(modStageW(), UiBaseConfig::bottomY1() - top);
    grid_->setIconDyExtCallFun(rt::handler(this, &CardShelf::markCard), {}, rt::handler(this, &CardShelf::onTouch));
}

void CardShelf::place(double top)
{
    // With bottomY1 at 900 and top at 200 the grid must be 700 high; it is resized only when its
    // present height differs.
    if (const double height = UiBaseConfig::bottomY1() - top; height != grid_->scrollH())
        grid_->resetScrollWH(modStageW(), height);
    grid_->setY(top);
    bottomSprite()->addChild(grid_);
}

void CardShelf::restoreScroll(int mode, int tab)
{
    shown_ = {mode, tab};
    // A pair met for the first time gets 0 from the map, so its grid starts at position 0.
    grid_->setItemY(scrolls_[*shown_]);
}

void CardShelf::onTouch(const rt::Key& key, const rt::Key& type, int, int, KivMltUiItem& cell)
{
    if (type != TouchType::CLICK || !key.text().starts_with("icon")) return;
    // The mark must be set before onCard, which may open a pop-up; doSecAutoStart then finds it on
    // and skips the rebuild.
    stamp();
    onCard(rt::Value(cell.itemDt()));
}

// --- In their place

void CardShelf::showPrompt(const rt::Key& textKey, const rt::Handler<void()>& click)
{
    const auto prompt = keep(WinPromptText::borrow(), promptGroup);
    prompt->resetPromptTF(say(textKey), click);
    centreIn(*prompt, boxOf(*grid_));
    bottomSprite()->addChild(prompt);
}

void CardShelf::showEmptySign() { setNullSign(0, boxOf(*grid_)); }

} // namespace game
