// A golden window in the middle of the stage: a strip with its title and a cross, an animation, and room below that for
// its owner. It is as wide as a screen at the side, unless the stage is too low for that.
#pragma once

#include "basic/component/otherclass/AniMovie.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class BannerWindow final : public rt::Sprite
{
public:
    struct Plan
    {
        rt::Key module, animation; // scripts tap "close" of the module
        double foot = 0;           // the room below the animation
        double spare = 0;          // of the stage's height
        rt::Handler<void()> close;
        bool isBehindStrip = false; // the animation begins at the very top
    };
    explicit BannerWindow(const Plan& plan);

    void setTitle(std::string_view text);
    const rt::Rect& banner() const { return banner_; } // where the animation is
    double bannerScale() const { return scale_; }
    rt::Rect below(double offset, double height) const
    {
        return {banner_.x, banner_.bottom() + offset, banner_.width, height};
    }

private:
    const rt::Borrowed<AniMovie> movie_ = AniMovie::borrow();
    rt::Ref<QmTextfield> title_;
    rt::Rect strip_, banner_;
    double scale_ = 1;
};

} // namespace game
