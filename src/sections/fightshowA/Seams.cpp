// What pushes, commands and the progress bar need to know of the fight that is shown.
#include "basic/GameShell.h"
#include "basic/fight/Fight.h"
#include "basic/fight/FightClassData.h"
#include "sections/Screens.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/progressBar/ProgressBar.h"
#include "world/game/LevelShell.h"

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
    world::LevelShell::getArpgClassData = rt::handler(&FightClassData::getArpgClassData);
    ProgressBar::fightTopTip = rt::handler(&FightData::fightTopTip);
}

} // namespace game
