/*
 * Gives cells to the items in view and passes them on as the view moves. New data goes through
 * refreshUi, which measures the list and forces all cells to be filled anew; a mere move goes
 * straight to passCells. Both end in recycle, which parks cells in spare_, and bind, which takes
 * them from there into live_. passedView_ holds the view that the cells were last chosen for, and
 * isPassing_ keeps passes from nesting.
 */
#include "component/scroll/KivScrollMltItemBase.h"

namespace game {

namespace {

constexpr int mostRounds =
    8; // of one pass: callbacks that move or refill the list without end must not freeze the game

// The cast holds because only takeCell installs the hooks that use it, and all it installs them on
// is KivChildItem.
KivChildItem& asCell(KivMltUiItem& node) { return static_cast<KivChildItem&>(node); }

} // namespace

// --- Setting it up

void KivScrollMltItemBase::setScrollMuliyItem(double scrollW, double scrollH, bool isZDir, double childW, double childH,
                                              const CellFactory& cells)
{
    if (running()) return;
    childSize_ = {childW, childH};
    makeCell_ = cells;
    // Last, since it shows the list, and that needs the cell size and the factory.
    setScrollBase(scrollW, scrollH, isZDir);
}

void KivScrollMltItemBase::setMuliyItem(double childW, double childH, const CellFactory& cells)
{
    if (running()) return;
    childSize_ = {childW, childH};
    makeCell_ = cells;
    setNoScrollBase();
}

void KivScrollMltItemBase::resetItemDtAndDyExtCallFun(const rt::Value& items, const CellHook& refresh,
                                                      const CellHook& dispose, const CellTouch& touch)
{
    items_ = items;
    refresh_ = refresh;
    dispose_ = dispose;
    touch_ = touch;
    // Both ways end in refreshUi, as showFun of the base calls it too.
    showing() ? refreshUi() : show();
}

void KivScrollMltItemBase::disposeUiFun()
{
    // Both containers are emptied before any cell is given back, so a dispose callback that asks
    // for an item finds none instead of a cell half gone.
    std::vector<Cell> cells = std::exchange(spare_, {});
    for (const auto& [index, cell] : std::exchange(live_, {}))
        cells.push_back(cell);
    for (auto cell = cells.rbegin(); cell != cells.rend(); ++cell)
        KivChildItem::disObject(*cell);
    // After the cells, because it drops the content they hang in.
    KivScrollUiBase::disposeUiFun();
}

void KivScrollMltItemBase::disposeFun()
{
    KivScrollUiBase::disposeFun();
    items_ = {};
    refresh_ = dispose_ = {};
    touch_ = {};
    makeCell_ = {};
    firstOnTop_ = false;
}

// --- Which items have a cell

void KivScrollMltItemBase::refreshUi()
{
    const bool wasPassing = std::exchange(isPassing_, true); // the new size moves the view, twice
    refreshItemSize(getItemListWidth(), getItemListHeight());
    isPassing_ = wasPassing;
    // An empty passedView_ makes the next pass recycle all cells, even if the view has not moved.
    // When a callback gets here during a pass, passCells returns at once and the pass under way
    // sees the empty value and starts over.
    passedView_.reset();
    passCells();
}

// In the frame of the move itself, so that no edge of the view is ever empty.
void KivScrollMltItemBase::onViewMoved() { passCells(); }

// A callback may move the list, refill it or give it back. The pass under way then starts over, or ends.
void KivScrollMltItemBase::passCells()
{
    if (std::exchange(isPassing_, true)) return;
    // Keeps the list in existence to the end of the pass, even if a callback lets go of the last
    // other reference.
    const rt::Ref<KivScrollMltItemBase> alive(this);
    const auto isSettled = [this] { return passedView_ == viewRect(); };
    for (int round = 0; round < mostRounds && showing() && !isSettled(); ++round) {
        // Must come before passedView_ is written, since its absence is what tells recycle to take
        // all cells.
        recycle(!passedView_);
        // Written before any cell is bound: if a callback then moves the view, isSettled turns
        // false, the inner loop stops and the next round works with the new view.
        passedView_ = viewRect();
        const auto [first, end] = isScrollExist() ? rangeNear(viewRect()) : Range{0, itemDtLen()};
        for (int index = std::max(first, 0); index < end && showing() && isSettled(); ++index)
            if (index < itemDtLen() && !live_.contains(index) && isChildItemShowing(index)) bind(index);
    }
    isPassing_ = false;
}

bool KivScrollMltItemBase::isChildItemShowing(int index) const
{
    return !isScrollExist() ||
           overlap(viewRect(), {getDtIndexItemX(index), getDtIndexItemY(index), childW(), childH()});
}

// The last first, so that a list that is filled anew gives each item the cell it had.
void KivScrollMltItemBase::recycle(bool all)
{
    std::vector<std::pair<int, Cell>> leaving;
    for (auto row = live_.rbegin(); row != live_.rend(); ++row)
        if (all || row->first >= itemDtLen() || !isChildItemShowing(row->first)) leaving.emplace_back(*row);
    for (const auto& [index, cell] : leaving) {
        // The cells were collected first because live_ shrinks here; one that has left it in the
        // meantime is skipped.
        if (!live_.erase(index)) continue;
        // takeCell pops from the back: for items 0 to 2 the cells are pushed in the order 2, 1, 0,
        // so item 0 is served first and with its own.
        spare_.push_back(cell);
        cell->removeFromParent();
        cell->resetChildItemDt();
    }
}

void KivScrollMltItemBase::bind(int index)
{
    const Cell cell = takeCell();
    // Entered before the cell is filled, so that the refresh callback can already find it with
    // getDtIndexItem.
    const auto own = live_.emplace(index, cell).first;
    // The neighbour that must lie over the new cell. If 3 and 5 are live and 4 comes in, that is
    // 5, or 3 with firstOnTop_; with no such neighbour the cell goes on top.
    const auto above = firstOnTop_ ? (own == live_.begin() ? live_.end() : std::prev(own)) : std::next(own);
    cell->moveTo(getDtIndexItemX(index), getDtIndexItemY(index));
    if (above == live_.end())
        itemMainSpr()->addChild(cell);
    else
        itemMainSpr()->insertBelow(cell, *above->second);
    // Guarded, so one item whose callback fails does not keep the others from getting their cells.
    rt::guarded(NAME, [&] { cell->resetChildItemDt(index, items_[index]); }); // a cell may draw itself
}

KivScrollMltItemBase::Cell KivScrollMltItemBase::takeCell()
{
    if (!spare_.empty()) {
        const Cell cell = spare_.back();
        spare_.pop_back();
        return cell;
    }
    const Cell cell = makeCell_ ? makeCell_() : KivChildItem::getObject();
    const auto touch = [this](const rt::Key& key, const rt::Key& type, int x, int y, KivMltUiItem& node) {
        touchOnChildListUi(key, type, x, y, asCell(node));
    };
    // Installed once for the life of a cell in this list. The hooks look up the callbacks and the
    // size when they run, so a later resetItemDtAndDyExtCallFun reaches old cells too.
    cell->resetChildItemType(
        {}, {.size = rt::handler(this, [this] { return childSize_; }),
             .refresh = rt::handler(this, [this](KivMltUiItem& node) { refreshChildListUi(asCell(node)); }),
             .dispose = rt::handler(this, [this](KivMltUiItem& node) { disposeChildListUi(asCell(node)); }),
             .touch = rt::handler(this, touch)});
    return cell;
}

// --- The owner's callbacks, which may replace themselves

void KivScrollMltItemBase::refreshChildListUi(KivChildItem& cell) { CellHook{refresh_}(cell); }

void KivScrollMltItemBase::disposeChildListUi(KivChildItem& cell) { CellHook{dispose_}(cell); }

void KivScrollMltItemBase::touchOnChildListUi(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell)
{
    // Runs a copy, because the callback may set new ones and so overwrite touch_ while it is still
    // running.
    CellTouch{touch_}(key, type, x, y, cell);
}

// --- One item

rt::Ref<KivChildItem> KivScrollMltItemBase::getDtIndexItem(int index) const
{
    const auto found = live_.find(index);
    return found == live_.end() ? nullptr : found->second;
}

void KivScrollMltItemBase::doDtIndexItemRefresh(int index, bool toFront)
{
    const Cell cell = getDtIndexItem(index);
    // An item out of view needs nothing: bind fills its cell from items_ when it comes in.
    if (!cell) return;
    if (toFront) itemMainSpr()->addChild(cell);
    cell->doShowFun();
}

void KivScrollMltItemBase::doDtIndexItemRefreshDt(int index, const rt::Value& data, bool toFront)
{
    if (index < 0 || index >= itemDtLen()) return;
    items_.set(index, data);
    // A live cell has its own itemDt_, which must change too before it is drawn again.
    if (const Cell cell = getDtIndexItem(index)) cell->itemDt_ = data;
    doDtIndexItemRefresh(index, toFront);
}

void KivScrollMltItemBase::moveToDtIndex(int index, bool forceToTop)
{
    if (!isScrollExist()) return;
    const double start = isZDir_ ? getDtIndexItemY(index) : getDtIndexItemX(index);
    // With a view of 300, a cell of 100 and the item at 500, this is 200 - 500 = -300. From 0 the
    // list moves to -300, the item at the far edge; from -700 to -500, the item at the start; at
    // -400 it is already whole and nothing moves.
    const double shownAtEnd = (isZDir_ ? scrollH() - childH() : scrollW() - childW()) - start;
    if (!forceToTop && itemVal() > shownAtEnd)
        setItemVal(shownAtEnd);
    else if (forceToTop || itemVal() < -start)
        setItemVal(-start);
}

} // namespace game
