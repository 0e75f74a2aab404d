// The thin gold line at the edge of a scroll area that tells where in the content the player is. It shows while the
// content moves, and then fades.
#pragma once

#include "runtime/display/Quad.h"
#include "runtime/display/Sprite.h"
#include "utils/DelayCall.h"

namespace game {

class ScrollThumb final : public rt::Sprite
{
public:
    ScrollThumb();

    void reset(int showWidth, int showHeight, int itemWidth, int itemHeight, int type);
    void refresh(double position); // also one beyond an end, which squeezes the line

private:
    void fade();

    const rt::Ref<rt::Quad> line_;
    bool isVertical_ = true;
    double view_ = 0, length_ = 0, edge_ = 0; // along the axis, and where the view ends across it
    std::optional<double> position_;          // none after a reset: putting content in its place is no move
    std::int64_t movedAt_ = 0;
    DelayCall::Key fadeKey_ = 0;
};

} // namespace game
