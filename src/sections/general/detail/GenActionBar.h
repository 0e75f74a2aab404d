// The strip above the tabs: paging at its ends, and between them the general's power and his stamina.
#pragma once

#include "ani2d/Ani.h"
#include "component/text/KivCDText.h"
#include "sections/message/Sheet.h"

namespace game {

class GenActionBar final : public Sheet
{
public:
    explicit GenActionBar(double width);

    void refresh(const rt::Ref<General>& general, bool canPage); // a rise of the same general's power flashes
    void showTipXingDongLi() const;                              // to a beginner whose general is worn out
    void stop();

    // To the next point; a wait of a few seconds is shown a period longer while more than one point is missing.
    static int countDownOf(int secondsToFull, int secondsPerPoint);

private:
    void layOut(bool isRecovering);
    void turn(int step, rt::Rect button);
    void play(rt::Ref<Ani>& ani, const rt::Key& aniKey, const rt::Rect& over, bool isMirrored = false);
    void tick();

    rt::Ref<General> general_;
    int power_ = 0;
    std::int64_t refreshedAt_ = 0; // the second that the count-down showed
    DelayCall::Key tickKey_ = 0;
    rt::Ref<QmImage> previous_, next_, rest_;
    rt::Ref<Sheet> powerGroup_, staminaGroup_;
    rt::Ref<KivCDText> countDown_;
    rt::Ref<Ani> flash_, click_;
};

} // namespace game
