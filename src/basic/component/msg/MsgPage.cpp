/*
 * Stacks the blocks of a message box as children of one sprite, whose child order is the order on
 * the screen. Each refresh drops its block by key, makes the widgets anew and hands them to add,
 * which keeps them in blocks_, sets their x and lays out the whole page. The text goes in at index
 * 0 and the rest at the end, so a block that is refreshed moves below the others.
 */
#include "basic/component/msg/MsgPage.h"

#include "basic/component/cost/CostCmpt.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/splitComponent/SplitComponent.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

const rt::Key textBlock{"text"}, optionBlock{"options"}, rwdBlock{"rwd"}, costBlock{"cost"};

} // namespace

// --- Blocks

void MsgPage::refreshMsg(const std::string& text, const MsgText::Look& look)
{
    drop(textBlock);
    if (text.empty()) return;
    const auto words = rt::make<MsgText>(text, look);
    add(textBlock, words, Ui::leftGap1());
    // Only a weak hold, since blocks_ keeps the widget: once the text is dropped and gone,
    // scrolls() answers false.
    text_ = words;
}

void MsgPage::refreshOptions(const rt::Ref<MsgOptions>& options, const std::string& title)
{
    drop(optionBlock);
    if (!options) return;
    if (!title.empty()) addTitle(optionBlock, title);
    // The x is worked out from room(), because for options in full rows that is the row's width,
    // whatever the buttons themselves measure.
    add(optionBlock, options, (Ui::downPubWin_Width() - options->room()) / 2);
}

void MsgPage::refreshRwd(const std::string& title, const rt::Value& list)
{
    drop(rwdBlock);
    addTitle(rwdBlock, title);
    if (list.isNothing()) return;
    auto row = RwdCmpt::borrow();
    row->resetRwdCmpt(RwdCmpt::LINE, list);
    add(rwdBlock, std::move(row));
}

void MsgPage::refreshCost(const std::string& title, const rt::Value& list)
{
    drop(costBlock);
    if (list.isNothing()) return;
    auto row = CostCmpt::borrow();
    row->resetItems(list);
    row->setShowTitle(true);
    row->setCostTitle(title);
    add(costBlock, std::move(row), Ui::leftGap1());
}

bool MsgPage::scrolls() const
{
    const auto text = text_.lock();
    return text && text->scrolls();
}

bool MsgPage::hasGoods() const
{
    // It goes by the type of the children, so a reward title without its list does not count as
    // goods.
    return std::ranges::any_of(
        children(), [](const auto& part) { return rt::refCast<RwdCmpt>(part) || rt::refCast<CostCmpt>(part); });
}

// --- Places

void MsgPage::addTitle(const rt::Key& block, const std::string& text)
{
    auto title = SplitComponent::borrow(SplitStyle::TITLE1_STYLE);
    title->setText(text);
    add(block, std::move(title));
}

void MsgPage::add(const rt::Key& block, auto widget, std::optional<double> x)
{
    const rt::Ref<rt::Node2D> part = blocks_.keep(std::move(widget), block);
    part->setX(x.value_or((Ui::downPubWin_Width() - part->width()) / 2));
    insertChild(part, block == textBlock ? 0 : childCount());
    layOut();
}

void MsgPage::drop(const rt::Key& block)
{
    blocks_.giveBackAll(block);
    layOut();
}

void MsgPage::layOut()
{
    // The places are worked out from the current heights, so this has to run after each change.
    // With blocks 100 and 50 high, the second starts at the top gap + 100 + verSpace2.
    double y = Ui::topGap1();
    for (const auto& part : children()) {
        part->setY(y);
        y += part->height() + Ui::verSpace2();
    }
}

} // namespace game
