// The base of images, buttons and clips. Its red point is judged once a minute.
#pragma once

#include "component/base/RedPointSprite.h"
#include "runtime/app/Timer.h"

namespace game {

class BaseSprite : public RedPointSprite
{
public:
    void showRedPoint(const RedPointJudge& judge); // judges at once, too; without a judge the point goes
    void resetRedPointPosition(double x = 0, double y = 0);

    void sclear() override;
    void dispose() override { sclear(); }

private:
    std::optional<rt::Timer> clock_;
};

} // namespace game
