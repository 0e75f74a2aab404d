// The courtyard from which every way to a guild leads. What stands in it depends on whether there are guilds, and
// whether the player is in one.
#pragma once

#include "ani2d/Ani.h"
#include "sections/gang/GangWindow.h"

namespace game {

class GangEntry final : public GangWindow
{
public:
    static constexpr auto NAME = "GangMainWindow";
    static GangEntry& instance() { return rt::singleton<GangEntry>(); }

    BotBarType::Word getBottomBarValue() const override { return BotBarType::GANG; }

private:
    friend GangEntry& rt::singleton<GangEntry>();
    GangEntry() : GangWindow(NAME) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void showFun() override;

    void gangDataRefreshEvt();
    void refAni();
    void dropButtons();
    void judgeRedPoint() const;
    void onAnimationClickFun(int index);

    enum State
    {
        NOT_BUILT = -1,
        NO_GUILDS,
        OUTSIDE,
        MEMBER
    };
    State aniType_ = NOT_BUILT;
    rt::Ref<Ani> background_;
    std::vector<rt::Ref<Ani>> buttons_;
};

} // namespace game
