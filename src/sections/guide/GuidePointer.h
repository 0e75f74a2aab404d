// What the player sees of a guide's step: the stage is dim except for a soft opening over the target, where a ring
// pulses and a hand points, and the adviser says his sentence where there is room. Only his words keep touches from
// what they cover.
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/img/QmImage.h"
#include "runtime/display/Quad.h"

namespace game {

class GuidePointer final : public rt::Sprite
{
public:
    static constexpr auto NAME = "GuidePointer";

    explicit GuidePointer(const std::string& sentence);
    void dispose() override;

    void pointAt(const rt::Rect& target); // on the stage; once a frame
    void flash() { flashing_ = flashFrames; }

private:
    static constexpr int flashFrames = 8, restMs = 300;

    void dimAround(const rt::Rect& opening);
    void placeCard(const rt::Rect& taken); // by the target, the ring and the hand

    std::array<rt::Ref<rt::Quad>, 4> shades_;
    rt::Ref<QmImage> opening_;
    rt::Ref<Ani> ring_, hand_;
    rt::Ref<rt::Sprite> card_;
    rt::Rect taken_{-1e6, 0, 0, 0};
    double restedMs_ = 0;
    int flashing_ = 0;
};

} // namespace game
