// The one bubble in which a general points the player to something. It slides in from below, and fades out.
//
//     GuideBar::instance().show(text, {}, layer.get(), button.x, button.y);
//     GuideBar::instance().hide();
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "utils/DelayCall.h"

namespace game {

class GuideBar final : public rt::Sprite
{
public:
    static constexpr auto NAME = "GuideBar";
    static GuideBar& instance() { return rt::singleton<GuideBar>(); }

    // Its tip points down at the place, as far as the stage has room for it. Without a general the adviser speaks.
    // Nothing happens without a text or a container.
    void show(std::string_view text, const rt::Key& generalId, rt::Sprite* container, double x, double y);
    void hide();
    bool showing() const { return !isHidden_; }
    void dispose() override; // at once; it can be shown again

    double width() const override { return back_ ? back_->width() : 0; }
    double height() const override { return back_ ? back_->height() : 0; }

private:
    friend GuideBar& rt::singleton<GuideBar>();
    GuideBar() = default;

    void build();
    void showHead(const rt::Key& generalId);
    void layOut(bool isMirrored);
    void eachFrame(void (GuideBar::*step)());
    void slideIn();
    void fadeOut();

    rt::Borrowed<QmImage> back_, headGround_, head_;
    rt::Borrowed<QmTextfield> text_;
    bool isHidden_ = true;
    double targetY_ = 0;
    DelayCall::Key frameKey_ = 0; // while it comes or goes
};

} // namespace game
