// The card of a general's pieces: how many the player has of how many it takes, and whom they make.
//
//     const auto card = keep(GenPieceCard::borrow());
//     card->resetGenPieceCard(piece);
//     card->setBackState(IconCard::FOLDED);        he has the general already
#pragma once

#include "basic/component/card/IconCard.h"
#include "basic/component/genpiece/GenPieceIcon.h"

namespace game {

class GenPieceCard final : public PooledDisplay<GenPieceCard, IconCard>
{
public:
    static constexpr auto NAME = "GenPieceCard";
    static rt::Ref<GenPieceCard> getGenPieceCard() { return getObject(); }
    static void disGenPieceCard(const rt::Ref<GenPieceCard>& card) { disObject(card); }

    void resetGenPieceCard(const rt::Ref<GenPiece>& piece);
    const rt::Ref<GenPiece>& genPiece() const { return icon_->genPiece(); }

    void setTJSign(); // his entry in the codex is lit
    void unsetTJSign() { drop("codex"); }

private:
    const rt::Borrowed<GenPieceIcon> icon_ = GenPieceIcon::borrow();
};

} // namespace game
