// A guild's emblem: a device on a hanging banner. An id that names none shows "2_2".
//
//     const auto emblem = keep(GangIcon::borrow());
//     emblem->resetGangIcon(gang->icon(), GangIcon::SMALL);
//     emblem->setSwaying(true);
#pragma once

#include "component/base/PooledSprite.h"
#include "utils/Subscriptions.h"

namespace game {

class GangIcon final : public PooledSprite<GangIcon>, private Subscriptions
{
public:
    static constexpr auto NAME = "GangIcon";
    enum SizeType
    {
        LARGE,
        MIDDLE,
        SMALL
    };

    void resetGangIcon(std::string_view iconId, SizeType sizeType = LARGE);
    void setSwaying(bool isOn);
    rt::Rect contentBounds() const override { return {0, 0, size_.x, size_.y}; } // at rest

    void sclear() override;

private:
    void sway();

    rt::Point size_;
    const rt::Ref<rt::Sprite> cloth_ = rt::make<rt::Sprite>(); // turns about the point by which it hangs
};
using GangIconAni = GangIcon;

} // namespace game
