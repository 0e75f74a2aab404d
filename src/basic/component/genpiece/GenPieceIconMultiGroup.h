// Pieces of generals as a scrolling grid of cards. CardGrid.h shows the use.
#pragma once

#include "basic/component/card/CardGrid.h"
#include "basic/component/genpiece/GenPieceCard.h"

namespace game {

class GenPieceIconMultiGroup final : public PooledDisplay<GenPieceIconMultiGroup, CardGrid>
{
public:
    static constexpr auto NAME = "GenPieceIconMultiGroup";

    void resetGenPieceIconGroup(const std::vector<rt::Ref<GenPiece>>& pieces)
    {
        resetGroups(rt::array({listOf(pieces)}));
    }

private:
    Drawn drawCard(const rt::Value& item) const override
    {
        const auto genPieceCard = GenPieceCard::getGenPieceCard();
        genPieceCard->resetGenPieceCard(item.as<GenPiece>());
        return {genPieceCard, genPieceCard->genPiece() ? genPieceCard->genPiece()->genId() : rt::Key()};
    }
};

} // namespace game
