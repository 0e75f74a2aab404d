// What pushes and commands need to know of the fight that is shown.
#include "basic/fight/Fight.h"
#include "basic/play/PlayScript.h"
#include "basic/shells/FightShell.h"
#include "sections/Screens.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/data/FightData.h"

namespace game {

namespace {

FightShell::Fight currentFight()
{
    return {FightData::nowArea(), FightData::nowCity(), FightData::id(), FightData::myTeamIndex()};
}

bool isFightShown() { return FightShowA::instance().isShow; }

// For scripts, since a fighter's place on the stage depends on the battlefield and on the window's shape.
void tapFighter(rt::Driver& driver, const PlayScript::Words& words)
{
    const FightShowUi& stage = FightShowUi::instance();
    const auto side = stage.getExistFigherByTeam(PlayScript::whole(words[0]));
    if (side.empty()) throw rt::Error("nobody stands on that side");
    const auto chest = stage.project(side[0]->position() + rt::scene::Vec3(0, side[0]->lifeBarExtY() / 2, 0));
    PlayScript(driver).playLine(rt::textOf("tap ", int(chest.x), " ", int(chest.y)));
}

} // namespace

void fillFightSeams()
{
    FightShell::currentFight = rt::handler(&currentFight);
    FightShell::isFightShown = rt::handler(&isFightShown);
    FightShell::addBackMapDo = rt::handler(&Fight::addBackMapDo);
    PlayScript::add("fighter", 1, &tapFighter);
}

} // namespace game
