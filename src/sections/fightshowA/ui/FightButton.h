// The drum: the player beats it when his choices are made, or to take his side back from the computer.
#pragma once

#include "sections/fightshowA/ui/ControlParts.h"

namespace game {

class FightButton final : public PictureButton
{
public:
    static inline bool testBtn = false; // a turn has been played since it was made

    void init(const rt::Handler<void()>& pressed)
    {
        build("FightUI_fight", "fight_drum", fightWidth(), fightWidth(), pressed);
    }
    static double fightWidth() { return FightLayout::drumWidth(); }

    void setState(bool isEnabled, bool isJieguan)
    {
        setClickEnabled(isEnabled);
        setTint(isEnabled ? 0xFFFFFF : 0x8A8078);
        setClsName(isJieguan ? "fight_drum_jieguan" : "fight_drum");
    }

    void showCountDown(int seconds)
    {
        hideCountDown();
        addChild(countDown_ = makeText(QmTFStyle::HuiHe_TF, rt::toText(seconds)));
        countDown_->moveTo((fightWidth() - countDown_->width()) / 2, -countDown_->height());
    }
    void hideCountDown()
    {
        if (countDown_) std::exchange(countDown_, nullptr)->removeFromParent();
    }

private:
    rt::Ref<QmTextfield> countDown_;
};

} // namespace game
