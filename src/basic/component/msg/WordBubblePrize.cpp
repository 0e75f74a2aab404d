#include "basic/component/msg/WordBubblePrize.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"

#include <numbers>

namespace game {

using Ui = UiBaseConfig;

void WordBubblePrize::showWorldBubble(const std::string& text, bool prize, double x, double y)
{
    const double side = Ui::px(52);
    fill(text, Ui::px(440), prize ? side - Ui::px(6) : 0);
    if (prize) addChild(makeImage("word_bubble_prize", NAME, {Ui::px(10), (height() - side) / 2, side, side}));
    addTip(width(), height() / 2, -std::numbers::pi / 2);
    restX_ = x - width() - tipLength();
    hasPrize_ = prize;
    hiding_ = 0;
    setAlpha(1);
    moveTo(restX_, y - height() / 2);
}

void WordBubblePrize::start()
{
    if (!frameKey_) frameKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, &WordBubblePrize::onFrame));
}

void WordBubblePrize::stop() { DelayCall::dlt(std::exchange(frameKey_, 0)); }

void WordBubblePrize::startHideMove()
{
    hiding_ = 45; // if no answer has come by then, the prize was refused or the request lost
    start();
}

void WordBubblePrize::onFrame()
{
    constexpr int beat = 16, nudges = 2, pause = 4; // two nudges, and as long a rest
    if (hiding_ > 0 && --hiding_ == 0) setAlpha(1);
    if (hiding_ > 0) {
        setAlpha(std::max(alpha() - 0.2, 0.0));
        return setX(restX_ + (1 - alpha()) * Ui::px(60));
    }
    const bool isNudging = hasPrize_ && ++age_ / beat % pause < nudges;
    setX(restX_ - (isNudging ? Ui::px(8) * std::sin(age_ % beat * std::numbers::pi / beat) : 0));
}

} // namespace game
