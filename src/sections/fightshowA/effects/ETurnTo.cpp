#include "sections/fightshowA/effects/ETurnTo.h"

#include "ani2d/AniManager.h"
#include "basic/component/text/QmTFStyle.h"
#include "component/Placing.h"
#include "runtime/value/Json.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowPlay.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/effects/EParticle.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/ui/SkillAniUi.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using field::Vec3;
using rt::Value;
using Face = FightShowAInterface;

constexpr int opensAttack = 2, closesTurn = 3, firstBowStance = 2, lastBowStance = 3, framesBetweenGains = 10;

struct Gain
{
    std::string_view type;
    const char *sound, *picture; // none: the experience in figures
    double volume = 0.4;         // they come one after the other, for each general
};
constexpr Gain gains[] = {{"exp", "guangshu", nullptr},
                          {"noLvUp", "guangshu", "nolvup"},
                          {"lvUp", "sou_upgrade", "lvup", 1},
                          {"blood", "guangshu", "blood_full"},
                          {"attri", "guangshu", "generalpropertyup"},
                          {"power", "guangshu", "actionpowerlimitup"}};

Value targetsIn(const Value& text)
{
    try {
        return rt::json::parse(rt::replaceAll(text.text(), "'", "\""));
    } catch (const rt::Error&) {
        return {};
    }
}

} // namespace

BaseEffect::Outcome ETurnTo::begin()
{
    if (!disObj) return ENDED;
    if (disObj->life) turn();
    // Also when the fighter has fallen in his own turn, or the camera would stay with him.
    if (number("turnType") == closesTurn) closeTurn();
    if (number("turnType") == opensAttack && disObj->life) openAttack();
    return gains_.empty() ? ENDED : GOES_ON;
}

void ETurnTo::turn() const
{
    const auto ready = parram["readyAction"];
    const int stance = ready.isNumber() ? rt::toInt(ready) : -1;
    const std::string action =
        std::size_t(stance) < std::size(TURNACTION) ? TURNACTION[stance] : std::string(ready.text());
    Face::setRoleToward(*disObj, disObj->isCanAttack() ? action : "", target());
    Face::setRoleObjState(*disObj, stance == firstBowStance || stance == lastBowStance ? stance - 1 : 0);
}

// --- The attack

void ETurnTo::openAttack() const
{
    auto& stage = FightShowUi::instance();
    Face::showAttackAni(number("role"), number("team"));
    if (!parram["targetArr"].truthy()) return;
    disObj->setBarState(FighterBar::HIDDEN);
    const auto targets = targetsIn(parram["targetArr"]);
    if (!targets.isArray()) return;

    rt::Ref<Fighter> foe;
    for (const auto& one : targets.items())
        if ((foe = stage.getObjectByInt(rt::toInt(one["pos"]), rt::toInt(one["team"]))))
            foe->setBarState(FighterBar::NAMED);
    chooseCamera(foe);

    auto& player = SinglePlay::instance();
    if (!stage.showSkillAni)
        SkillAniUi::instance().show(*FightShowA::instance().controlSpContain, disObj->curGeneral(), skillId(),
                                    disObj->isMyFighter());
    if (Face::canPlaySkillAni() && player.canPlayRoleActionAni(*disObj, skillId()))
        player.playActionAnimation(SinglePlay::TURNTOPLAYTYPE, disObj, skillId(),
                                   stage.getObjectByInt(rt::toInt(parram["heji_pos"].orElse(-1)), number("team")));
}

void ETurnTo::chooseCamera(const rt::Ref<Fighter>& foe) const
{
    const auto& stage = FightShowUi::instance();
    const bool isRemote = SinglePlay::instance().isSkillRemote(skillId());
    auto shot = stage.getAttackCameraArr(*disObj);
    if (!shot && !isRemote) shot = stage.getAttackCameraByPos(*disObj, foe);
    if (!shot) {
        if (isRemote && !stage.showSkillAni && disObj->HasAction(skillId().text())) closeUp();
        return;
    }
    if (const auto first = stage.getMoveCameraByPos(*disObj, foe))
        FightCamera::instance().setPlayCameraPos(*first, FightCamera::JUMP);
    FightCamera::instance().setPlayCameraPos(*shot, FightCamera::EVEN);
}

// On battlefields without scenes for skills, the camera shows a fighter who strikes from afar from near, while he
// prepares.
void ETurnTo::closeUp() const
{
    const int frames = disObj->GetActionFrameLength(skillId().text()) - 2;
    const auto done = [&role = *disObj] {
        if (!role.valid()) return;
        role.restoreReady();
        FightCamera::instance().setPlayCameraDefault();
    };
    disObj->PlayAction(skillId().text(), {.beginFrame = 0,
                                          .forcePlay = true,
                                          .times = 0,
                                          .callback = rt::handler(disObj.get(), done),
                                          .endFrame = frames});
    FightShowPlay::instance().addExtFrame(frames);
    FightCamera::instance().setPlayCameraPos({disObj->startVec + Vec3(0, 51, -322), disObj->startVec + Vec3(0, 103, 5)},
                                             FightCamera::JUMP);
}

// --- The end of his turn

void ETurnTo::closeTurn()
{
    FightCamera::instance().setPlayCameraDefault();
    SkillAniUi::instance().hide();
    Face::hideAttackAni(number("role"), number("team"));
    FightShowUi::instance().setBarState(FighterBar::PLAIN);

    for (const auto& gain : std::exchange(disObj->upAction, {})) {
        if (!disObj->life) break;
        gains_.push_back(gain);
        if (gain.type != "lvUp") continue;
        if (disObj->shownHp() < disObj->maxHp()) gains_.push_back({0, "blood"}); // his record is full already
        gains_.insert(gains_.end(), {{0, "attri"}, {0, "power"}});
    }
}

BaseEffect::Outcome ETurnTo::step()
{
    if (!disObj->valid()) return ENDED;
    if (gains_.empty()) return !shown_.empty() && shown_.back()->aniKey() ? GOES_ON : ENDED;
    if (frame_++ % framesBetweenGains == 0) {
        show(gains_.front());
        gains_.pop_front();
    }
    return GOES_ON;
}

void ETurnTo::show(const Fighter::UpAction& gain)
{
    const auto* kind = std::ranges::find(gains, gain.type, &Gain::type);
    if (kind == std::end(gains)) return;
    SoundManager::instance().PlaySound(kind->sound, {.volume = kind->volume});
    if (gain.type == "lvUp") EParticle::playOne(rt::record({{"name", "qmlz87"}, {"offsetZ", -40}}), disObj);
    if (gain.type == "blood") disObj->setReBlood(-disObj->maxHp());

    const auto element = kind->picture ? rt::Ref<rt::Node2D>(QmImage::getQmImage(kind->picture, "ETurnTo"))
                                       : makeText(QmTFStyle::battleData_TF6, rt::textOf("EXP +", gain.value));
    setScale(*element, 1 / UiBaseConfig::standardScale()); // since the animation around it is scaled by as much
    const auto ani = shown_.emplace_back(AniManager::playAni("fight_gen_uparrti", element));
    setScale(*ani, UiBaseConfig::standardScale());
    const auto head = FightShowUi::instance().project(disObj->startVec + Vec3(0, 180, 0));
    ani->moveTo(head.x - ani->realWidth() / 2, head.y);
    SinglePlay::instance().contain().addChild(ani);
}

void ETurnTo::dispose()
{
    for (const auto& ani : std::exchange(shown_, {}))
        AniManager::disposeAni(ani);
    BaseEffect::dispose();
}

} // namespace game
