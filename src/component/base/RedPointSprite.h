// A sprite that can carry the red point: the mark by which a widget tells the player that something new waits behind
// it. When it is judged differs between the two families of widgets, BaseSprite and DisplayBase.
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

class RedPointSprite : public rt::Sprite
{
public:
    using RedPointJudge = rt::Handler<bool()>; // whether something is new

    void sclear() override;

protected:
    void judgeRedPoint(); // shows it or takes it off
    void takeOffRedPoint();
    virtual bool canShowRedPoint() const { return true; }
    virtual double getShowWidth(); // at whose right end the point stands; the sprite's own, unscaled

    RedPointJudge judge_;
    rt::Point redPointOffset_; // from the upper right corner
    bool redPointVisible_ = true;
    rt::Ref<rt::Sprite> redPoint_; // while it shows

private:
    void putRedPoint();
};

} // namespace game
