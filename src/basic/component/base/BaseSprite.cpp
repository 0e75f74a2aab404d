/*
 * Keeps a red point up to date: a new judge restarts the clock and is asked at once, and sclear()
 * stops the clock before the base clears itself.
 */
#include "basic/component/base/BaseSprite.h"

namespace game {

namespace {
constexpr double judgeInterval = 60000; // ms
}

void BaseSprite::showRedPoint(const RedPointJudge& judge)
{
    judge_ = judge;
    clock_.reset();
    if (judge) clock_.emplace(judgeInterval, 0, rt::handler(this, &BaseSprite::judgeRedPoint)).start();
    judgeRedPoint();
}

void BaseSprite::resetRedPointPosition(double x, double y)
{
    redPointOffset_ = {x, y};
    judgeRedPoint();
}

void BaseSprite::sclear()
{
    clock_.reset();
    RedPointSprite::sclear();
}

} // namespace game
