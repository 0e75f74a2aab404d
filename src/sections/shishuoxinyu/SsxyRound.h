// One round of the quiz: a scroll unrolls, then the questions come one by one, each with its count-down.
#pragma once

#include "basic/usrdtsystem/rules/Quiz.h"
#include "component/text/KivCDText.h"
#include "sections/atvList/AtvPage.h"

namespace game {

class SsxyRound final : public AtvPage
{
public:
    using Answered = rt::Handler<void(const std::vector<int>& answers)>;
    SsxyRound(const rules::Quiz& quiz, Answered answered, Action overtime);

    void open();
    bool isOf(const rt::Value& record) const;

private:
    void compose() override;
    rt::Rect drawFrame();
    void begin();
    void answer(int choice);
    void onFrame();

    const rt::Value record_; // as it was when the round was opened
    const int roundsLeft_, answerTime_;
    const std::int64_t deadline_;
    const Answered answered_;
    const Action overtime_;

    std::vector<int> answers_;
    rt::Ref<KivCDText> countdown_; // while a question can be answered
    std::int64_t lastTick_ = 0;
};

} // namespace game
