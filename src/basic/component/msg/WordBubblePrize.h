// The bubble left of a main button that names the next mission. With a prize to be had, it shows a chest and nudges.
//
//     word_ = rt::make<WordBubblePrize>();
//     word_->showWorldBubble(text, hasPrize, button->x(), button->y() + button->height() / 2);
//     word_->start();
#pragma once

#include "basic/component/msg/WordBubble.h"
#include "utils/DelayCall.h"

namespace game {

class WordBubblePrize final : public WordBubble
{
public:
    ~WordBubblePrize() override { stop(); }

    void showWorldBubble(const std::string& text, bool prize, double x, double y); // in its parent
    void start();
    void stop();
    void startHideMove(); // it fades into the button; the next text shows it again, or it comes back by itself

private:
    void onFrame();

    double restX_ = 0;
    bool hasPrize_ = false;
    int age_ = 0, hiding_ = 0; // in frames: how long it has nudged, and will stay away
    DelayCall::Key frameKey_ = 0;
};

} // namespace game
