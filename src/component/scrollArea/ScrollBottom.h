// The mark at that end of a scroll area against which its content is pulled. It grows with the pull, and its colour is
// clear.
#pragma once

#include "component/scrollArea/ScrollType.h"
#include "runtime/display/Image.h"
#include "runtime/display/Sprite.h"

namespace game {

class ScrollBottom final : public rt::Sprite
{
public:
    ScrollBottom();

    void resetScrollBottom(int showWidth, int showHeight, int itemWidth, int itemHeight,
                           int type = ScrollType::VERTICAL, int limit = 100); // the pull at which it is whole
    void refresh(double position);

private:
    struct Side
    {
        double rotation = 0, x = 0, y = 0;
    };

    const rt::Ref<rt::Image> image_;
    const double fullHeight_;
    Side start_, end_;
    double minPos_ = 0, limit_ = 100, shown_ = 0;
};

} // namespace game
