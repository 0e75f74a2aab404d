// What pushes and commands need to know of the fight that is shown.
#include "basic/GameShell.h"
#include "basic/fight/Fight.h"
#include "sections/Screens.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/data/FightData.h"

namespace game {

namespace {

GameShell::Fight currentFight()
{
    return {FightData::nowArea, FightData::nowCity, FightData::id, FightData::myTeamIndex};
}

bool isFightShown() { return FightShowA::instance().isShow; }

} // namespace

void fillFightSeams()
{
    GameShell::currentFight = rt::handler(&currentFight);
    GameShell::isFightShown = rt::handler(&isFightShown);
    GameShell::addBackMapDo = rt::handler(&Fight::addBackMapDo);
}

} // namespace game
