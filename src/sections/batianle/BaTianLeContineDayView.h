// A row of marks, one for each day: those that are past are stamped, today's glows, the coming ones are pale.
#pragma once

#include "basic/component/otherclass/AniMovie.h"

namespace game {

class BaTianLeContineDayView final : public rt::Sprite
{
public:
    static constexpr auto NAME = "BaTianLeContineDayView";

    explicit BaTianLeContineDayView(int days) : days_(days) {}
    void refreshDay(int index); // from 0; the number of days is past the last one

    double width() const override;
    double height() const override;

private:
    const int days_;
    const rt::Borrowed<AniMovie> glow_ = AniMovie::borrow();
};

} // namespace game
