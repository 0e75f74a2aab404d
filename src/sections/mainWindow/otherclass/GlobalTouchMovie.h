// Each tap leaves a ring of ink, from the start of the program to its end.
#pragma once

#include "ani2d/AniPlayer.h"
#include "core/ModWinBase.h"
#include "utils/events/TouchObjects.h"

namespace game {

class GlobalTouchMovie final : public ModWinBase
{
public:
    static GlobalTouchMovie& instance() { return rt::singleton<GlobalTouchMovie>(); }

    void stop(bool) override {} // not even at a logout

    void draw(int x, int y)
    {
        const double scale = UiBaseConfig::px(1.2);
        AniPlayer::stop(pastIndex_);
        pastIndex_ = AniPlayer::playGlobe(AniPlayer::CLICKANYWHERE, x, y, scale, scale);
    }

protected:
    void initEvtFun() override
    {
        ModWinBase::initEvtFun();
        TouchObjects::registGlobalTouch(rt::handler(this, &GlobalTouchMovie::onTouch), name());
        atEnd([this] { TouchObjects::deleteGlobalTouch(rt::handler(this, &GlobalTouchMovie::onTouch), name()); });
        atEnd([this] { AniPlayer::stop(pastIndex_); });
    }

private:
    friend GlobalTouchMovie& rt::singleton<GlobalTouchMovie>();
    GlobalTouchMovie() : ModWinBase("GlobalTouchMovie") {}

    void onTouch(const rt::Key&, const rt::Key& type, int x, int y)
    {
        if (type == TouchType::CLICK) draw(x, y);
    }

    AniPlayer::Handle pastIndex_ = 0;
};

} // namespace game
