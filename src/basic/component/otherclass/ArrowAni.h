// An arrow that beckons: there is more that way. Its owner gives it a touch area.
//
//     const auto next = keep(ArrowAni::borrow(ArrowAni::RIGHT));
#pragma once

#include "ani2d/Ani.h"
#include "component/base/PooledSprite.h"

namespace game {

class ArrowAni final : public PooledSprite<ArrowAni>
{
public:
    static constexpr auto NAME = "ArrowAni";
    static constexpr int UP = 0, DOWN = 1, LEFT = 2, RIGHT = 3; // kinds
    static rt::Ref<ArrowAni> getArrowAni(int kind) { return take(kind); }
    static void disArrowAni(const rt::Ref<ArrowAni>& arrow) { giveBack(arrow); }

    explicit ArrowAni(int kind);
    rt::Rect contentBounds() const override { return {0, 0, side_, side_}; }
    void sclear() override;

protected:
    void addBounds(rt::Extent& extent, const rt::Transform2D& place) const override // its box, however it moves
    {
        extent.add(place, contentBounds());
    }

private:
    const rt::Ref<Ani> ani_;
    double side_ = 0;
};

} // namespace game
