// The two things that the player may change at any time: who chooses, and how fast it is shown.
#pragma once

#include "sections/fightshowA/ui/ControlParts.h"

namespace game {

class AutoFightUI final : public SinglePart<AutoFightUI>
{
public:
    void init(rt::Sprite& contain, double bottom, const rt::Handler<void()>& toggled);
    void show(bool isOn);
    void hide() { setVisible(false); }
    void standAlone(rt::Sprite& contain); // in the corner of the stage, while the other controls are gone
    void dispose() override;

private:
    rt::Ref<PictureButton> switch_;
};

class SpeedUpUI final : public SinglePart<SpeedUpUI> // each tap asks for the next level
{
public:
    static constexpr auto NAME = "SpeedUpUI";
    void show(rt::Sprite& contain, double barY, double barHeight);
    void dispose() override;

private:
    void next();
    void refresh() const;

    rt::Ref<PictureButton> button_;
};

} // namespace game
