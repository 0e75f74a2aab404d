// The sign of waiting, over the whole stage. Nothing beneath it can be touched, and it gives up by itself.
//
//     LoadingUI::instance().show(*View::getContainByKey("topSprite"));
#pragma once

#include "ani2d/Ani.h"
#include "utils/DelayCall.h"

namespace game {

class LoadingUI final : public rt::Counted
{
public:
    static constexpr auto NAME = "LoadingUI";
    static LoadingUI& instance() { return rt::singleton<LoadingUI>(); }

    void show(rt::Sprite& contain, int delayCount = 25); // seconds, counted from the last call
    void hide();
    bool isShown() const { return bool(ani_); }

private:
    friend LoadingUI& rt::singleton<LoadingUI>();
    LoadingUI() = default;

    void onSecond();

    rt::Ref<Ani> ani_;
    int secondsLeft_ = 0;
    DelayCall::Key timer_ = 0;
};

} // namespace game
