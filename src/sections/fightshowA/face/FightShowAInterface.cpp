/*
 * Gives the effects one place from which to reach the controls, the heads, the fighters and the
 * player's settings. Most calls look up a fighter by place and team and pass the request on, doing
 * nothing if nobody stands there. The heads are those of the player's own team, so calls for the
 * other team are dropped. The frame rate is the one lasting change made here: setFrameRateScale()
 * needs endFrameRateScale() after it.
 */
#include "sections/fightshowA/face/FightShowAInterface.h"

#include "basic/fight/Fight.h"
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/effects/ETurnTo.h"
#include "sections/fightshowA/ui/FightController.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "sections/fightshowA/ui/HeadListUI.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/FrameRate.h"

namespace game {

namespace {

using Face = FightShowAInterface;

// May be empty, so callers test it. The order is place, then team, while showSelected() and
// hideSelected() take the team first; two swapped numbers would still compile.
rt::Ref<Fighter> roleAt(int pos, int team) { return FightShowUi::instance().getObjectByInt(pos, team); }

} // namespace

// --- The controls

void Face::showController(const rt::Value& data)
{
    // The hit chances and the list of heads are cleared away before the controller is set up anew
    // from the command.
    hideTeamChance();
    HeadListUI::instance().close();
    FightController::instance().reset(data, FightShowA::instance().controlSpContain);
}

void Face::hideAllBottom() { FightController::instance().hideAllBottom(); }

void Face::setTeamSkillDot(int team, int skillDot) { FightController::instance().refreshDot(team, skillDot); }

void Face::showSkill(int pos, int team, const rt::Key& skillId)
{
    if (const auto role = roleAt(pos, team)) FightController::instance().showSkill(role->genName(), team, skillId);
}

void Face::pushMoveText(const std::string& text) { FightUI::instance().pushMoveText(text); }

void Face::hideRoundNumber() { FightUI::instance().hideTurn(); }

// --- The heads

void Face::showAttackAni(int pos, int team)
{
    if (!FightData::isMyTeam(team)) return;
    HeadListUI::instance().showAttackAni(pos);
    // In the player's own turn the fighter isn't marked from here, though his head is still
    // animated.
    if (!FightData::isMyTurn()) showSelected(team, pos);
}

void Face::hideAttackAni(int pos, int team)
{
    if (!FightData::isMyTeam(team)) return;
    HeadListUI::instance().hideAttackAni(pos);
    hideSelected(team, pos);
}

void Face::showLifeAni(int life, int pos, int team)
{
    // The life is a change, so a loss arrives below 0, as ELifeChange sends it.
    if (FightData::isMyTeam(team)) HeadListUI::instance().showDefendAni(life, pos);
}

void Face::showDeathAni(int pos, int team)
{
    if (!FightData::isMyTeam(team)) return;
    HeadListUI::instance().showDeathAni(pos);
    hideSelected(team, pos);
}

// --- Fighters

void Face::showSelected(int team, int pos, bool isShowName)
{
    const auto role = roleAt(pos, team);
    if (!role) return;
    role->showSelected();
    if (isShowName) role->setBarState(FighterBar::NAMED);
}

void Face::hideSelected(int team, int pos, bool isShowName)
{
    const auto role = roleAt(pos, team);
    if (!role) return;
    role->hideSelected();
    if (isShowName) role->setBarState(FighterBar::PLAIN);
}

void Face::hideTeamChance()
{
    for (const int team : {0, 1})
        FightShowUi::instance().hideTeamChance(team);
}

void Face::setRoleHitChance(int pos, int team, double chance)
{
    if (const auto role = roleAt(pos, team)) role->setChance(chance);
}

void Face::setRolePlayState(int pos, int team, const rt::Value& turnTo)
{
    // An empty value starts nothing; otherwise the turning runs on as an effect of its own.
    if (const auto role = roleAt(pos, team); role && turnTo.truthy()) BaseEffect::start<ETurnTo>(turnTo, role);
}

void Face::playRoleActionEffect(int pos, int team)
{
    if (const auto role = roleAt(pos, team)) role->playChangeActionEffect();
}

void Face::setRoleToward(Fighter& role, const std::string& action, const rt::Ref<Fighter>& target)
{
    // Without a target, or with himself as target, he looks the way he did at the start, since
    // there is no direction from a point to itself.
    const double angle =
        target && target.get() != &role ? field::angleTo(role.position(), target->position()) : role.startAngle;
    // An action that he lacks leaves him in his present one, and only the angle changes.
    role.PlayAction(role.HasAction(action) ? action : role.realAction(), {.angle = angle});
}

void Face::setRoleObjState(Fighter& role, int state)
{
    // 0 puts the bow away, 1 and 2 both take it up, and other states change nothing.
    if (state >= 0 && state <= 2) role.takeBow(state > 0);
}

// --- What the player wants to see

bool Face::canNoLvUpExp() { return Cookie::user()["genTip"].orElse(true).truthy(); }

bool Face::canPlayParticle()
{
    // The player's own choice comes first; only without one does the channel decide, and there a
    // set "fightMovieClose" means no.
    return Cookie::user()["showFightTexiao"].orElse(!Channel::sourceObj()["fightMovieClose"].truthy()).truthy();
}

// Scenes need particles too, so switching those off also stops the scenes.
bool Face::canPlaySkillAni() { return canPlayParticle() && FightShowUi::instance().showSkillAni; }

// Figures move by frames and particles by the clock, so these are hurried by as much as the frames are.
void Face::setFrameRateScale(int level)
{
    const auto& settings = ConFightBase::instance();
    const double rate = settings.getFightFrameRate(level);
    FrameRate::instance().setFrameRate(FightShowA::NAME, true, rate);
    // The speed is relative to level 1: if that has 30 frames and this level 60, particles run at
    // 2. The lower bound of 1 prevents a division by zero, and a rate of 0 or less leaves the
    // speed as it was.
    if (rate > 0) world::PlacedParticle::setParticleAnimationSpeed(rate / std::max(settings.getFightFrameRate(1), 1));
    SinglePlay::instance().setFrameRateScale(level);
}

void Face::endFrameRateScale()
{
    // Both settings reach beyond this fight's own objects, so they are given back together;
    // otherwise particles elsewhere would stay hurried.
    FrameRate::instance().setFrameRate(FightShowA::NAME, false);
    world::PlacedParticle::setParticleAnimationSpeed(1);
}

// --- Watching

void Face::enterWitness()
{
    FightCmd::enterWitness(FightData::nowArea(), rt::record({{"city", FightData::nowCity()}, {"id", FightData::id()}}));
}

void Face::exitWitness()
{
    // The server is told while the area can still be read from the fight's data, and only then is
    // the fight closed.
    FightCmd::exitWitness(FightData::nowArea());
    Fight::over();
}

} // namespace game
