// One of the heads on offer, in a frame that tells whether it is the chosen one.
#pragma once

#include "component/Placing.h"
#include "component/base/PooledSprite.h"

namespace game {

class HeadCard final : public PooledSprite<HeadCard>
{
public:
    static constexpr auto NAME = "HeadCard";
    static rt::Ref<HeadCard> getHeadCard(double side) { return take(side); }
    static void disHeadCard(const rt::Ref<HeadCard>& card) { giveBack(card); }
    explicit HeadCard(double side) : side_(side) {}

    void resetCard(const rt::Key& path, bool selected)
    {
        const double rim = side_ * 0.04, inner = side_ - 2 * rim;
        removeAll();
        addChild(makeImage(path, NAME, {rim, rim, inner, inner}));
        addChild(makeImage(selected ? "head_frame_chosen" : "head_frame", NAME, {0, 0, side_, side_}));
    }

private:
    const double side_;
};

} // namespace game
