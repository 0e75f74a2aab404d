/*
 * Lays groups of items out in rows of cells and draws a card when its cell is refreshed.
 * resetGroups gives each cell the hooks of this class, which do the grid's own work and pass the
 * event on to the hooks set with setIconDyExtCallFun. The card and its id hang on the cell as
 * Drawn: refreshCell fills it, releaseCell drops it, and cardOf reads it.
 */
#include "basic/component/card/CardGrid.h"

#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

rt::Point cardSize() { return {Ui::getCardWidth(), Ui::getCardHeight()}; }

} // namespace

void CardGrid::setIconDyExtCallFun(const MltUiHooks::Hook& refresh, const MltUiHooks::Hook& dispose,
                                   const MltUiHooks::Touch& touch)
{
    owner_ = {.refresh = refresh, .dispose = dispose, .touch = touch};
}

void CardGrid::resetGroups(const rt::Value& groups, double topGap)
{
    if (running()) disMultiUiAndHide();
    const MltUiHooks hooks{.size = rt::handler(&cardSize),
                           .refresh = rt::handler(this, &CardGrid::refreshCell),
                           .hide = rt::handler(this, &CardGrid::releaseCell),
                           .dispose = rt::handler(this, &CardGrid::releaseCell),
                           .touch = rt::handler(this, &CardGrid::touchCell)};
    // The lambda reads totalHeight_ when it is called, so the height worked out below counts for
    // later calls.
    resetVectorType({.size = rt::handler(this, [this] { return rt::Point{scrollW(), totalHeight_}; })});

    const double gap = Ui::getCardDis(), left = (scrollW() - Ui::bottomBarWid()) / 2 + Ui::getCardLeftGape() + gap;
    const rt::Point pitch{cardSize().x + gap, cardSize().y + gap};
    const int columns = Ui::getCardCol();
    int rows = 0;
    for (const auto& group : groups.items()) {
        for (int i = 0; i < group.size(); ++i)
            addToVecMulti(group[i], hooks)
                ->moveTo(left + i % columns * pitch.x, topGap + gap + (rows + i / columns) * pitch.y);
        // Rounds up, so that the next group begins a fresh row: 7 items in 3 columns take 3 rows,
        // and an empty group takes none.
        rows += (group.size() + columns - 1) / columns;
    }
    totalHeight_ = topGap + rows * pitch.y + Ui::verSpace1();
    if (rows > 0) doShowFun();
}

void CardGrid::refreshCell(KivMltUiItem& cell)
{
    // A cell that still has a card gives it up first, so the owner's dispose hook sees the old
    // card before a new one replaces it.
    releaseCell(cell);
    const Drawn& drawn = cell.extraUiObj<Drawn>() = drawCard(cell.itemDt());
    cell.addChild(drawn.card);
    const rt::Key key(rt::textOf("icon_", drawn.id ? drawn.id.text() : "null"));
    cell.addTouch(drawn.card.get(), key, 0, 0, drawn.card->width(), drawn.card->height());
    owner_.refresh(cell);
}

void CardGrid::releaseCell(KivMltUiItem& cell)
{
    const auto card = cardOf(cell);
    // Hide and dispose both lead here. Whichever comes second finds no card and ends, so the owner
    // is told once for each card.
    if (!card) return;
    // The hook runs while Drawn is still attached, so cardOf works in it. An error there must not
    // keep the card from being cleared.
    rt::guarded(NAME, [&] { owner_.dispose(cell); });
    cell.removeTouch(card.get());
    card->clear();
    cell.dropExtraUiObj<Drawn>();
}

void CardGrid::touchCell(const rt::Key& key, const rt::Key& type, int x, int y, KivMltUiItem& cell)
{
    const auto touch = owner_.touch; // it may set another
    touch(key, type, x, y, cell);
}

} // namespace game
