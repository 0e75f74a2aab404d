// What a general says on the map or to a new player: a card of paper with his head, his name and his words.
//
//     card_ = GenWordCard::getWordCard(general, text, general->name());
//     card_->moveTo(x - card_->width() / 2, y - card_->height());
#pragma once

#include "component/base/PooledSprite.h"

namespace game {

class General;

class GenWordCard final : public PooledSprite<GenWordCard>
{
public:
    static constexpr auto NAME = "GenWordCard";

    struct Head
    {
        bool hR = false, hF = false; // it stands on the right; it is mirrored
        rt::Key iconUrl = {};        // for who is no general; without it the card has no head
    };
    static rt::Ref<GenWordCard> getWordCard() { return take(); }
    static rt::Ref<GenWordCard> getWordCard(const rt::Ref<General>& general, const std::string& text,
                                            const std::string& title, const Head& head = {false, false, {}});
    static void disWordCard(const rt::Ref<GenWordCard>& card) { giveBack(card); }

    // The foot is room below the words, for the owner's buttons.
    void resetGenWordCard(const rt::Ref<General>& general, const std::string& text, const std::string& title,
                          const Head& head = {false, false, {}}, double foot = 0);
};

// A general's head over a point of the map, when he has nothing to say.
class HeadTag final : public rt::Sprite
{
public:
    static constexpr auto NAME = "HeadTag";

    void setGeneral(const rt::Ref<General>& general);
};

} // namespace game
