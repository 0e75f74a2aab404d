// The opening of a fight: the camera flies in while the teams take their places, as the battlefield's script says.
#pragma once

#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/preaction/FrameScript.h"

namespace game {

class MoveToFight final : public FrameScript
{
public:
    static MoveToFight& instance() { return rt::singleton<MoveToFight>(); }

private:
    int begin() override
    {
        FightShowUi::instance().setBarState(FighterBar::HIDDEN);
        FightCamera::instance().setCamera(FightCamera::HELD);
        return 1;
    }
    void end() override
    {
        FightCamera::instance().setCamera();
        FightShowUi::instance().setBarState(FighterBar::PLAIN);
    }
    void finish(const rt::Handler<void()>& ended) override
    {
        stop();
        ended();
    }
    void moveTeam(const rt::Value& key, double offset, bool isReached) override
    {
        const int team = rt::toInt(key["team"]);
        if (isReached && key["action"].truthy()) FightShowUi::instance().playActionByTeam(team, key["action"].text());
        // The script has the first team near the camera. Whoever defends sees them the other way round.
        FightShowUi::instance().setRolePosByTeam(team, rt::toInt(FightData::isMyTeam(0) ? offset : -offset));
    }
};

} // namespace game
