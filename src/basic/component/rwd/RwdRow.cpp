/*
 * Builds a row of rewards from a list, as a grid or as one scrolling line. The public resets all
 * come to reset, which clears the old cells, checks the list and either shows the "none" text or
 * puts a cell for each record into a content sprite. size_ is worked out from the list and not
 * from the children, and width() and height() report it. What a cell looks like and measures comes
 * from the derived class.
 */
#include "basic/component/rwd/RwdRow.h"

#include "basic/component/card/ObjCard.h"
#include "basic/language/Say.h"
#include "basic/shells/RewardShell.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/Quad.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

rt::Ref<rt::Quad> extentOf(const rt::Point& size) // so that a frame around the row counts its margins too
{
    const auto quad = rt::make<rt::Quad>(size.x, size.y);
    quad->setAlpha(0);
    return quad;
}

} // namespace

// --- The list

template <class Cell>
void RwdRow<Cell>::resetItems(const rt::Value& rewards, double lackAlpha)
{
    // The cells must be rebuilt first, since the alpha is set on those in cells_.
    reset(showType_, rewards);
    setIconLackAlpha(lackAlpha);
}

template <class Cell>
void RwdRow<Cell>::resetItemsById(const rt::Key& rwdId, double lackAlpha)
{
    resetItems(ConRwdListBase::instance().getPreViewRwdList(rwdId), lackAlpha);
}

template <class Cell>
void RwdRow<Cell>::reset(int showType, const rt::Value& rewards)
{
    showType_ = showType;
    rewards_ = rewards;
    show();
    // Named with its class so that this version runs and not an override further down.
    RwdRow::disposeUiFun();
    if (!GRwdCost::isListLegal(rewards)) return sayNone();

    const auto [cell, gap, mostColumns] = measures();
    // A line has one column for each record; a grid has no more than it fills, so 3 rewards are
    // measured as 3 columns even where 5 would fit. The count must be at least 1, as columns
    // divides below.
    const int count = rewards.size(), columns = showType == LINE ? count : std::min(mostColumns, count);
    const rt::Point pitch{cell.x + gap, cell.y + gap};
    // Lines are rounded up, and one more gap closes each side. With cells of 60, a gap of 10 and 7
    // rewards in 5 columns this gives 5 * 70 + 10 = 360 by 2 * 70 + 10 = 150.
    size_ = {columns * pitch.x + gap, (count + columns - 1) / columns * pitch.y + gap};
    const auto content = rt::make<rt::Sprite>();
    content->addChild(extentOf(size_));
    for (int i = 0; i < count; ++i)
        addCell(*content, rewards[i], {gap + i % columns * pitch.x, gap + i / columns * pitch.y, cell.x, cell.y});
    showType == LINE ? scroll(content) : addChild(content);
}

template <class Cell>
void RwdRow<Cell>::sayNone()
{
    // As high as a grid of one line, so a window keeps its layout when there is nothing to show.
    size_ = {UiBaseConfig::standardWidth1(), measures().cell.y + 2 * measures().gap};
    addChild(extentOf(size_));
    addChild(makeText(QmTFStyle::Title_TF1, say("pinyin_wu"), 1));
}

template <class Cell>
void RwdRow<Cell>::addCell(rt::Sprite& content, const rt::Value& record, const rt::Rect& box)
{
    // Taken before the cell is added, so the keys count from "icon0" after each reset.
    const rt::Key key(rt::textOf("icon", cells_.size()));
    const auto& cell = cells_.emplace_back(Cell::borrow());
    fill(*cell, record);
    cell->moveTo(box.x, box.y);
    content.addChild(cell.ref());
    const auto onTouch = [this, record](const rt::Key&, const rt::Key& type) {
        // The flag is read at the tap, so setIconClickEnable also works on cells that exist
        // already.
        if (type == TouchType::CLICK && isClickable_) RewardShell::showObjDetail(record, module());
    };
    TouchObjects::add(cell.ref().get(), module(), key, box, rt::handler(this, onTouch));
}

template <class Cell>
void RwdRow<Cell>::scroll(const rt::Ref<rt::Sprite>& content)
{
    // size_.x shrinks to what is visible, while whole keeps the full length for the scroll area.
    const double whole = std::exchange(size_.x, std::min(size_.x, UiBaseConfig::standardWidth1()));
    scrollArea_ = ScrollArea::borrow();
    scrollArea_->setStyle(size_.x, size_.y, content, ScrollType::HORIZONTAL);
    scrollArea_->setItemSize(0, 0, whole, size_.y);
    scrollArea_->setNoOutside(true);
    scrollArea_->setThumbVisible(false);
    addChild(scrollArea_.ref());
}

template <class Cell>
void RwdRow<Cell>::disposeUiFun()
{
    cells_.clear();
    scrollArea_.reset();
    // Takes away what has no member of its own, such as the invisible quad and the "none" text.
    removeAll();
}

// --- Look

template <class Cell>
void RwdRow<Cell>::setIconLackAlpha(double alpha)
{
    for (const auto& cell : cells_)
        if (alpha < 1 && !GRwdCost::isEnough(cell->iconObj())) cell->setAlpha(alpha);
}

template <class Cell>
void RwdRow<Cell>::setShowIconsNum(bool isShown)
{
    if (std::exchange(showsNums_, isShown) == isShown) return;
    for (const auto& cell : cells_)
        cell->setNumVisible(isShown);
}

// The bodies of the template are in this source, so each cell type needs its instantiation here; a
// new one fails to link without it.
template class RwdRow<ObjIcon>;
template class RwdRow<ObjCard>;

} // namespace game
