// The one slip of the main screen that nudges towards a main button.
//
//     AnimationBar::instance().show(text, button->parent(), button->x(), button->y() + button->height() / 2);
#pragma once

#include "basic/component/bar/AnimationBarBase.h"

namespace game {

class AnimationBar
{
public:
    static AnimationBar& instance() { return rt::singleton<AnimationBar>(); }

    void show(std::string_view text, rt::Sprite* container, double x, double y) // its point ends there
    {
        if (!slip_) slip_ = rt::make<AnimationBarBase>();
        const AniConfig& box = AniResource::getAniData("ts_tiao")->config;
        slip_->show(text, container, x - box.width, y - box.height / 2.0);
    }
    void hide()
    {
        if (slip_) std::exchange(slip_, nullptr)->dispose();
    }

private:
    friend AnimationBar& rt::singleton<AnimationBar>();
    AnimationBar() = default;

    rt::Ref<AnimationBarBase> slip_;
};

} // namespace game
