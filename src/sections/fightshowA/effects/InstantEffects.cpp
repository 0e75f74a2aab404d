/*
 * Carries out the commands that need no frames of their own: each begin() does its work and
 * returns ENDED. What lasts longer is handed on, to a fighter's action, a particle, a floating
 * text, the face of the fight or the sounds. The order of commands matters through two pieces of
 * state: life, which EOneDie sets to 0 and which EPlayAction and EAddBuffer check, and the blow in
 * SinglePlay, which EAttackEffect records and EOneMiss reads.
 */
#include "sections/fightshowA/effects/InstantEffects.h"
#include "runtime/value/Random.h"

#include "sections/fightshowA/FightShowPlay.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/effects/EParticle.h"
#include "sections/fightshowA/effects/FloatingEffects.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/over/FightOver.h"
#include "utils/sound/SoundManager.h"
#include "world/lib/FightShowFrame.h"

namespace game {

namespace {

using rt::Value;
using Face = FightShowAInterface;

constexpr int usualLength = 15, framesShownByScene = 8;
constexpr const char* strikes[] = {"hit", "fireStrike", "waterStrike", "lightningStrike", "earthStrike"}; // by element

} // namespace

void playFightSound(const std::string& name)
{
    const auto sounds = SinglePlay::instance().fightSoundEffect["yinxiao"];
    // Variants are counted from 0 up to the first gap, so a NAME3 without a NAME2 isn't found.
    int variants = 0;
    while (sounds.has(rt::textOf(name, variants)))
        ++variants;
    static std::map<std::string, int> played;
    int& variant = played[name]; // none follows itself
    // The step from the last variant is 1 to variants - 1, so it can't come round to the same one.
    // With three variants and 1 played last, it is 1 or 2, which gives 2 or 0.
    if (variants > 1) variant = (variant + 1 + rt::randomIndex(variants - 1)) % variants;
    const auto chosen = variants ? rt::textOf(name, variant) : name;
    if (sounds.has(chosen)) SoundManager::instance().PlaySound(chosen);
}

BaseEffect::Outcome EPlayAction::begin()
{
    if (!disObj || !disObj->life) return ENDED;
    auto& player = SinglePlay::instance();
    // A missing action is replaced in the command itself, so the name read below, and the length
    // looked up by it, are those of "ready".
    if (!disObj->isCity && !disObj->HasAction(parram["name"].text())) parram.set("name", "ready");
    const auto name = parram["name"].text();

    // playActionAnimation() must stay last in this chain: it starts the scene, and its result says
    // whether there is one. The tests before it keep it from being called for the other team or
    // for a repeated blow.
    const bool hasScene = Face::canPlaySkillAni() && parram["team"] == parram["attackTeam"] &&
                          !number("repeat_index") && player.canPlayRoleActionAni(*disObj, skillId()) &&
                          player.playActionAnimation(SinglePlay::ACTIONPLAYTYPE, disObj, skillId());
    const int first = hasScene ? framesShownByScene : 0;
    disObj->PlayAction(name, {.angle = double(disObj->angle()),
                              .beginFrame = first,
                              .forcePlay = true,
                              .times = 0,
                              .callback = rt::handler(disObj.get(), &Fighter::restoreReady),
                              .effect = true});
    // The length is read after PlayAction(), since it is that of the action he is now in. An
    // action of 30 frames, begun at 8 after a scene and reckoned at 15, adds 30 - 8 - 15 = 7. A
    // shorter one can give a negative number.
    if (!disObj->isCity)
        FightShowPlay::instance().addExtFrame(disObj->GetActionFrameLength(disObj->action()) - first -
                                              rt::toInt(player.actionLenCfg[name].orFalsy(usualLength)));
    return ENDED;
}

BaseEffect::Outcome EAttackEffect::begin()
{
    auto& player = SinglePlay::instance();
    const int now = world::FightShowFrame::instance().curFrame();
    // The command comes once for each target, so a second one for the same attacker in the same
    // frame is dropped, else his particle would be played several times over.
    if (!disObj || (player.blow.attacker.lock() == disObj && player.blow.frame == now)) return ENDED;
    player.blow = {disObj, now};
    EParticle::createParticle(rt::record({{"skill", skillId()}, {"team", parram["team"]}}), disObj, EParticle::ATTACK);
    if (player.skillCfg[skillId()]["dot"].truthy()) Face::showSkill(number("role"), number("team"), skillId());
    return ENDED;
}

BaseEffect::Outcome EHitEffect::begin()
{
    if (!disObj || !EParticle::isWanted()) return ENDED;
    // A particle of the skill itself comes first; only if none was made does the element decide.
    if (EParticle::createParticle(rt::record({{"skill", skillId()}, {"team", parram["team"]}}), disObj, EParticle::HIT))
        return ENDED;
    // A negative element becomes a huge number in the cast, fails the test of the size and ends as
    // "heal", like one beyond the table.
    const auto element = std::size_t(number("element"));
    const bool isWounded = disObj->realAction() == "beaten" && element < std::size(strikes);
    EParticle::playOne(rt::record({{"name", isWounded ? strikes[element] : "heal"}}), disObj);
    return ENDED;
}

BaseEffect::Outcome EOneDie::begin()
{
    if (!disObj || !disObj->life) return ENDED;
    // Life goes to 0 before anything is played, so a repeated command stops at the test above, and
    // later actions and buffers pass him by.
    disObj->life = 0;
    disObj->setBarState(FighterBar::PLAIN);
    disObj->hideAllState();
    Face::showDeathAni(number("role"), number("team"));
    playFightSound("sou_die");
    const world::ActionPlay once{
        .forcePlay = true, .times = 0, .callback = rt::handler(disObj.get(), &Fighter::setLieState), .effect = true};
    // He lies down by the callback when the action of dying ends. A city, or a fighter for whom
    // that action can't be played, lies down at once.
    if (disObj->isCity || !disObj->PlayAction(Fighter::ACTION_DIE, once)) disObj->setLieState();
    return ENDED;
}

BaseEffect::Outcome EAddBuffer::begin()
{
    if (!disObj || !disObj->life) return ENDED;
    const auto bufferId = keyOf(parram["bufferID"]);
    disObj->addBuffer(bufferId, parram["action"]);

    bool isTold = false;
    for (const auto& action : parram["action"].items()) {
        const auto attribute = action["name"].text();
        // Only these attributes are told as a percentage, and only for "+" and "-"; other entries
        // take effect through addBuffer() without a text of their own.
        const bool isShare =
            attribute.starts_with("bns") || attribute.starts_with("ant") || attribute == "dex" || attribute == "agl";
        if (!isShare || attribute == "bnsSkillDot" || (action["op"] != "+" && action["op"] != "-")) continue;
        const double value = action["value"].number();
        // The sign of the value turns the operator round: "-" with -0.2 is a rise, "+" with -0.2 a
        // fall. So the text gets a direction and a positive value.
        start<BufferTxt>(
            rt::record(
                {{"attri", attribute}, {"op", (action["op"] == "-") != (value < 0)}, {"value", std::abs(value)}}),
            disObj);
        isTold = true;
    }
    // The buffer's name is shown only if no attribute was, so that the two don't cover each other.
    if (const auto name = SinglePlay::instance().bufferCfg[bufferId]["name"]; !isTold && name.truthy())
        start<EText>(rt::record({{"text", name}}), disObj);
    return ENDED;
}

BaseEffect::Outcome EDelBuffer::begin()
{
    if (disObj) disObj->dltBuffer(keyOf(parram["bufferID"]));
    return ENDED;
}

BaseEffect::Outcome ESound::begin()
{
    playFightSound(rt::toText(SinglePlay::instance().skillCfg[skillId()]["sound"].orFalsy("sou_hit")));
    return ENDED;
}

BaseEffect::Outcome ESkillDot::begin()
{
    Face::setTeamSkillDot(number("team"), number("skillDot"));
    return ENDED;
}

BaseEffect::Outcome ELevelup::begin()
{
    if (disObj) disObj->lvUp(1);
    return ENDED;
}

BaseEffect::Outcome EAddExp::begin()
{
    if (!disObj || !Face::canNoLvUpExp()) return ENDED;
    if (number("exp") > 0) disObj->addExp(number("exp"));
    // Independent of "exp": a command may bring both, and he then gets both.
    if (parram["noLvUp"].truthy()) disObj->noLevelUp(1);
    return ENDED;
}

BaseEffect::Outcome EShowController::begin()
{
    if (!FightShowPlay::instance().isWaiting()) Face::showController(parram);
    return ENDED;
}

BaseEffect::Outcome EGameOver::begin()
{
    FightOver::show();
    return ENDED;
}

} // namespace game
