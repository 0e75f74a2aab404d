/*
 * Shows an icon of a general's pieces on a card, with the count as the card's title and the
 * general's name below.
 */
#include "basic/component/genpiece/GenPieceCard.h"

#include "component/Placing.h"

namespace game {

void GenPieceCard::resetGenPieceCard(const rt::Ref<GenPiece>& piece)
{
    resetIconCard();
    icon_->resetGenPieceIcon(piece, getIconSizeType());
    // The reset has just written these on the icon; the card shows both itself, so they come off
    // afterwards.
    icon_->unsetName();
    icon_->unsetNum();
    addIconToCard(icon_.ref());
    if (!piece || !piece->general()) return;
    setTitle(rt::textOf(piece->num(), "/", piece->cmpMinNum()));
    setName(piece->general()->name());
}

void GenPieceCard::setTJSign()
{
    const auto sign = put("codex", TOP, QmImage::borrow("icon_word_jian", NAME));
    const double inset = 0.3 * sign->width();
    centreIn(*sign, {iconBox().x + inset, iconBox().bottom() - inset});
}

} // namespace game
