// The half body of who speaks in a box. He stands on the top edge of its frame, behind the frame's back, and is smaller
// where a high frame leaves him little room.
//
//     figure_ = rt::make<MsgFigure>(general);
//     figure_->standOn(*frame_);
#pragma once

#include "basic/component/sani/HalfBody.h"
#include "basic/component/window/WinFrame.h"

namespace game {

class General;

class MsgFigure final : public rt::Sprite
{
public:
    static bool exists(const General& general); // he has a half body, still or moving

    explicit MsgFigure(const rt::Ref<General>& general);
    HalfBody& halfBody() const { return *halfBody_; }

    struct Stand
    {
        double lift = 0; // of his head: he grows by it, since his picture is cut off below
        bool isRight = false, isMirrored = false;
    };
    void standOn(WinFrame& winFrame, const Stand& stand);
    void standOn(WinFrame& winFrame) { standOn(winFrame, {}); }

private:
    void fit();

    const rt::Borrowed<HalfBody> halfBody_ = HalfBody::borrow();
    Stand stand_;
};

} // namespace game
