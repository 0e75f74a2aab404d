// The cards of a biography and of one of its battles. Each is drawn anew for what it is given.
#pragma once

#include "basic/usrdtsystem/biography/Biography.h"
#include "basic/usrdtsystem/general/General.h"
#include "sections/message/Sheet.h"

namespace game {

// Picture, name, battles won, and a lock while it is not open.
class BioCard final : public rt::Sprite
{
public:
    static constexpr auto NAME = "BioCard";
    static double getCardWidth();
    static double getCardHeight() { return getCardWidth() * 31 / 101; }

    void resetBioCard(const Biography& biography, double width, double height);

private:
    rt::Ref<Sheet> sheet_;
};

// Its name, who has to fight it, and seals for the victories. A tap on one of the chief's companions shows him.
class BioBatCard final : public rt::Sprite
{
public:
    static constexpr auto NAME = "BioBatCard";
    static double getItemWidth() { return BioCard::getCardWidth(); }
    static double getItemHeight() { return getItemWidth() / 3.75; }

    void resetBioCard(BiographyBattle& battle, double width, double height);

private:
    void drawGenerals(const std::vector<rt::Ref<General>>& generals, double height);

    rt::Ref<Sheet> sheet_;
};

// For the cells of a list, which keep their card.
template <class Card>
struct CardInCell
{
    explicit CardInCell(rt::Sprite& cell) { cell.addChild(card); }
    const rt::Ref<Card> card = rt::make<Card>();
};

} // namespace game
