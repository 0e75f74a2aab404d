// One slot of the academy: a card, the time that is left, and a button.
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/component/general/GenCard.h"
#include "basic/usrdtsystem/general/General.h"
#include "component/text/KivCDText.h"

namespace game {

class FemaleLearnSkillItem final : public rt::Sprite
{
public:
    static constexpr auto NAME = "FemaleLearnSkillItem";
    enum State
    {
        NO_USE,
        USING,
        COMPELTE,
        LOCK
    };
    using Call = rt::Handler<void(int index)>;

    void init(double width, double height, int index, const Call& onButton, const Call& onCard);
    void refresh();
    void refreshGen(const rt::Key& genKey, bool isChosen); // chosen in the picker, and not studying yet

    int index() const { return index_; }
    State state() const { return state_; }
    const rt::Ref<General>& curGen() const { return curGen_; }

private:
    void setTime(std::int64_t seconds);

    int index_ = 0;
    State state_ = NO_USE;
    rt::Ref<General> curGen_;
    rt::Key chosenKey_;
    rt::Rect band_;
    rt::Ref<rt::Quad> cardArea_;
    const rt::Borrowed<GenCard> card_ = GenCard::borrow();
    const rt::Borrowed<CDTimeTF> countdown_ = CDTimeTF::borrow();
    rt::Borrowed<QmButton> button_;
};

} // namespace game
