/*
 * Fills the card picker with pieces of generals and, if the style asks for it, adds a box that
 * selects them all. createParam packs the list, limits, titles and callbacks into one request,
 * which runCurModFun later reads through param_. The selection itself is held by the base:
 * fillCell only asks it whether a cell is ticked, and the box only tells it to select all or none.
 */
#include "sections/prop/GenPieceSltWindow.h"

#include "basic/component/genpiece/GenPieceCard.h"
#include "core/Sections.h"
#include "sections/general/slt/SltFrame.h"
#include "sections/prop/OwnedGenerals.h"

namespace game {

namespace {

// One card for a cell: the member is borrowed before the constructor body runs, so it exists when
// it is added as a child. fillCell then only resets it for new data.
struct Parts
{
    explicit Parts(rt::Sprite& cell) { cell.addChild(card.ref()); }
    const rt::Borrowed<GenPieceCard> card = GenPieceCard::borrow();
};

} // namespace

GenPieceSltWindow::GenPieceSltWindow() : CardPicker(NAME, IconCard::SIZE_TYPE0) {}

rt::Value GenPieceSltWindow::createParam(const std::optional<Pieces>& genPieceVec, int maxSltNum,
                                         const std::string& upTitle, const std::string& downTitle,
                                         const Call& sltChangeFun, const Call& sureClickFun, const Call& cancelClickFun,
                                         const Test& isSltGenPieceLegal, int custSltStyle)
{
    // A missing list is passed on as a null value, which keeps it distinct from an empty one.
    return rt::make<Param>(Request{genPieceVec ? listOf(*genPieceVec) : rt::Value(),
                                   maxSltNum,
                                   upTitle,
                                   downTitle,
                                   sltChangeFun,
                                   sureClickFun,
                                   cancelClickFun,
                                   testOf<GenPiece>(isSltGenPieceLegal),
                                   {},
                                   custSltStyle});
}

void GenPieceSltWindow::close() { Sections::clearSection(NAME); }

void GenPieceSltWindow::runCurModFun()
{
    CardPicker::runCurModFun();
    // The style is tested as a bit: 0 gives no box, while 4, or 4 combined with other bits, does.
    if (!(param_->custSltStyle & STYLE_CAN_SLT_ALL)) return;
    // One handler serves both directions: a group with a ticked option selects all, an empty one
    // clears the selection.
    const auto onBox = [this](const rt::Key& group) { selectAll(!OptionButton::getSltOpts(group).empty()); };
    bottomSprite()->addChild(
        keep(makeSelectAllBox("GP_ALL_SLT", "GenPieceSltWindowOpt", modStageW(), rt::handler(this, onBox)), "all"));
}

void GenPieceSltWindow::fillCell(KivChildItem& cell)
{
    GenPieceCard& card = *cell.extraUiObj<Parts>().card;
    card.resetGenPieceCard(cell.itemDt().as<GenPiece>());
    markOwned(card);
    if (isSelected(cell.itemDt())) card.setTick();
    // The touch area is the whole card, named by the general's id, as in "icon_" plus that id.
    cell.addTouch(&card, "icon_" + card.genPiece()->genId().text(), 0, 0, card.width(), card.height());
}

} // namespace game
