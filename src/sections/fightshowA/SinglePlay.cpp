/*
 * Plays the commands of a fight one at a time and runs the full-screen scene of a skill. A
 * command's type picks an effect from a table, which is started with the fighter the command
 * names. For a skill scene, playActionAnimation notes the fighter in tmpRole_ and flashes a
 * particle at him; a few frames later the fight is halted and the animation plays over the stage,
 * and its end lets the fight go on. While tmpRole_ is set, no second scene can begin. The settings
 * that effects use are loaded by init, which must come before the first command; clear ends
 * whatever is still running.
 */
#include "sections/fightshowA/SinglePlay.h"

#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/animation/ActionAnimationData.h"
#include "sections/fightshowA/animation/PlayActionAnimation.h"
#include "sections/fightshowA/effects/EBullet.h"
#include "sections/fightshowA/effects/EParticle.h"
#include "sections/fightshowA/effects/ETurnTo.h"
#include "sections/fightshowA/effects/FloatingEffects.h"
#include "sections/fightshowA/effects/InstantEffects.h"
#include "sections/fightshowA/effects/MovingEffects.h"
#include "utils/configure/Configures.h"
#include "utils/view/View.h"

namespace game {

namespace {

using rt::Value;

struct Kind
{
    std::string_view type;
    void (*start)(const Value& command, const rt::Ref<Fighter>& fighter);
};
template <class Effect>
constexpr auto of = &BaseEffect::start<Effect>;
// A new command needs only a row here. A type that has no row is passed over by play without a
// word.
constexpr Kind kinds[] = {
    {"addParticle", of<EParticle>}, {"animation", of<EPlayAction>},
    {"move", of<EMoveTo>},          {"gameover", of<EGameOver>},
    {"die", of<EOneDie>},           {"miss", of<EOneMiss>},
    {"life", of<ELifeChange>},      {"attackEffect", of<EAttackEffect>},
    {"hitEffect", of<EHitEffect>},  {"addBuffer", of<EAddBuffer>},
    {"delBuffer", of<EDelBuffer>},  {"refreshSceneRole", of<ERefreshSceneRole>},
    {"sound", of<ESound>},          {"skillDot", of<ESkillDot>},
    {"turnTo", of<ETurnTo>},        {"text", of<EText>},
    {"bullet", of<EBullet>},        {"swapPos", of<ESwapPos>},
    {"photo", of<EPhoto>},          {"levelup", of<ELevelup>},
    {"addExp", of<EAddExp>},        {"input", of<EShowController>},
};

// 0, no element, gives -1; 2 gives 0. The order differs from that of the weapons, so the number
// can't be used directly.
constexpr int ELEMENTARR[] = {-1, 1, 0, 2, 3}; // by the element of a weapon
// Gives the flash time to be seen before the scene covers the stage.
constexpr int framesBeforeScene = 4;

} // namespace

void SinglePlay::init(const rt::Ref<rt::Sprite>& effectLayer, const rt::Ref<rt::scene::View>& view)
{
    contain_ = effectLayer;
    view->scene()->addChild(contain3D_);
    EBullet::initJian();

    playParticleCfg = Configures::getConfigure("playParticle", NAME);
    bufferCfg = Configures::getConfigure("buffer", NAME);
    fightSoundEffect = Configures::getConfigure("fightSoundEffect", NAME);
    skillCfg = Configures::getConfigure("fightSkill", NAME);
    actionLenCfg = ConFightBase::instance().getValByKey("actionFrameLen");
    ActionAnimationData::init();

    canRun = !ConBasicPubBase::instance().getBasicPubKeyVal("auditingOpen")["noFightskPic"].truthy();
    // Only ever switched off here; a later init does not switch it on again.
    if (!canRun || !BanHaoVerifying::isFightCanWomen()) GenBase::canWomen = false;
}

void SinglePlay::clear()
{
    // Must be cancelled, because runActionAnimation uses tmpRole_ without checking it, and the
    // next line empties it.
    pending_.cancel();
    tmpRole_ = nullptr;
    flash_ = {};
    blow = {};
    // Each effect is expected to leave the list as it is disposed of, or this would not end. The
    // extra reference keeps it alive until dispose returns, though the list lets go of it
    // meanwhile.
    while (!dictionary_.empty())
        rt::Ref(dictionary_.back())->dispose();
    contain3D_->removeFromParent();
    contain_ = nullptr;
}

void SinglePlay::play(const Value& command)
{
    const auto type = command["type"].text();
    // The fighter is passed on as found, without a check that anybody stands on that place.
    if (const auto* kind = std::ranges::find(kinds, type, &Kind::type); kind != std::end(kinds))
        kind->start(command,
                    FightShowUi::instance().getObjectByInt(rt::toInt(command["role"]), rt::toInt(command["team"])));
}

void SinglePlay::setFrameRateScale(int level) { playCfg = ConFightBase::instance().getFightParticleCfg(level); }

// --- The scene of a skill

bool SinglePlay::isSkillRemote(const rt::Key& skillId) const
{
    // A skill is remote if one of its opening moves tells the attacker to stay where he is.
    for (const auto& command : skillCfg[skillId]["pre_cmds"].items())
        if (command["type"] == "move" && command["move_type"] == EMoveTo::STAY) return true;
    return false;
}

bool SinglePlay::canPlayRoleActionAni(const Fighter& role, const rt::Key& skillId) const
{
    // A rider's action has its own name, the skill's with HORSEOVER added. Both the figure and the
    // animation data must know it.
    const auto action = skillId.text() + (role.fightingHorse() ? GenBase::HORSEOVER : "");
    return role.HasAction(action) && ActionAnimationData::getData(action, ActionAnimationData::DEFAULT).truthy();
}

bool SinglePlay::playActionAnimation(PlayType type, const rt::Ref<Fighter>& role, const rt::Key& skillId,
                                     const rt::Ref<Fighter>& extRole)
{
    // Remote skills play only for ACTIONPLAYTYPE, the others only for the other types. A caller
    // may thus ask at each moment and gets true at the one that fits.
    if (tmpRole_ || isSkillRemote(skillId) != (type == ACTIONPLAYTYPE)) return false;
    // Set before the flash, which is placed on this fighter.
    tmpRole_ = role;
    flash("qmlz233");
    // The skill and the second fighter are captured by value, as the arguments are gone when this
    // runs.
    pending_.afterFrames(framesBeforeScene, rt::handler(this, [=, this] { runActionAnimation(skillId, extRole); }));
    return true;
}

void SinglePlay::runActionAnimation(const rt::Key& skillId, const rt::Ref<Fighter>& extRole)
{
    // Stays halted until endActionAnimation, so the animation has to call it.
    FightShowA::instance().stopPlay();
    const auto view = View::getRenderByKey("top3D");
    view->x = view->y = 0;
    view->setWidth(UiBaseConfig::stageW());
    view->setHeight(UiBaseConfig::stageH());
    PlayActionAnimation::instance().play(
        view, skillId, tmpRole_->curGeneral(), rt::handler(this, &SinglePlay::endActionAnimation),
        getRoleSkillElement(skillId, tmpRole_->curStartData()), extRole ? extRole->curGeneral() : nullptr);
}

void SinglePlay::endActionAnimation()
{
    if (!tmpRole_) return; // the fight has been left
    FightShowA::instance().startPlay();
    // Before tmpRole_ is emptied, since flash still reads it.
    flash("qmlz239");
    tmpRole_ = nullptr;
}

void SinglePlay::flash(const char* particle)
{
    // A fighter who is no longer valid gets no flash, but the scene goes on.
    if (tmpRole_->valid())
        flash_ = {rt::record({{"name", particle}, {"scale", 15}, {"offsetY", 110}}), tmpRole_->pointer(),
                  tmpRole_.get()};
}

int SinglePlay::getRoleSkillElement(const rt::Key& skillId, const Value& startData) const
{
    const Value elements[] = {startData["mainWpnPropElement"], startData["extWpnPropElement"]};
    for (const auto& repeat : skillCfg[skillId]["repeat"].items()) {
        for (const auto& action : repeat["action"].items()) {
            // The first blow that names a weapon decides; later ones are not looked at.
            if (action["type"] != "fight" || !action["weaponElement"].truthy()) continue;
            // Weapons count from 1: 1 is the main one, 2 the second. With weaponElement 2 and
            // extWpnPropElement 3 the answer is ELEMENTARR[3], which is 2. A number outside either
            // list ends as -1.
            const auto weapon = std::size_t(rt::toInt(action["weaponElement"]) - 1);
            const auto element = weapon < std::size(elements) ? std::size_t(rt::toInt(elements[weapon])) : 0;
            return element < std::size(ELEMENTARR) ? ELEMENTARR[element] : -1;
        }
    }
    return -1;
}

} // namespace game
