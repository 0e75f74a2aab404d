/*
 * Moves fighters over the ground frame by frame, either running to a new place or leaping aside
 * from a blow. The running commands work out places and facings in begin() and pass them to
 * send(), which keeps a list of runs; step() advances these together, and the command ends when
 * the list is empty. EOneMiss keeps no run: it shifts the fighter around his standVec and brings
 * him back to it.
 */
#include "sections/fightshowA/effects/MovingEffects.h"

#include "sections/fightshowA/FightShowPlay.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/effects/FloatingEffects.h"
#include "sections/fightshowA/effects/InstantEffects.h"
#include "sections/fightshowA/face/FightShowAInterface.h"

namespace game {

namespace {

using field::Vec3;

constexpr int usualRunFrames = 12, swapFrames = 10, marchFrames = 26;
constexpr double reach = 170, marchLength = 480; // from where a blow strikes; from how far a wave comes

// Two hops: back, a moment's rest, and forward again.
constexpr int leapFrames = 4, restFrames = 6, returnFrames = 6;
constexpr double leapShare = 0.6, hopHeight = 22;

} // namespace

// --- Running

void RunningFighters::send(const rt::Ref<Fighter>& who, const Vec3& to, double facing, int frames)
{
    if (!who) return;
    // Those who can't run are put in place at once and leave no run behind: a city at its own
    // start, the dead and the unseen at the goal.
    if (who->isCity || !who->life || !who->visible()) return who->standAt(who->isCity ? who->startVec : to);
    const auto from = who->standVec;
    if ((to - from).length() < 1) return;
    who->PlayAction(Fighter::ACTION_RUN, {.angle = field::angleTo(from, to), .forcePlay = true, .effect = true});
    // One frame fewer than asked, but at least one, which also keeps the division in advance()
    // from being by zero.
    runs_.push_back({who, from, to, facing, std::max(frames - 1, 1)});
}

BaseEffect::Outcome RunningFighters::step()
{
    // Each step takes every run one frame further and drops those that are done.
    std::erase_if(runs_, &advance);
    return outcome();
}

bool RunningFighters::advance(Run& run)
{
    auto& who = *run.who;
    // A fighter who dies or is no longer valid on the way stays where he is.
    if (!who.valid() || !who.life) return true;
    const double share = double(++run.done) / run.frames;
    // Halfway between an even pace and a soft start and stop: at a quarter of the time he has gone
    // about 0.20 of the way. At share 1 both give 1, so he lands exactly on the goal.
    who.standAt(field::between(run.from, run.to, std::lerp(share, share * share * (3 - 2 * share), 0.5)));
    if (run.done < run.frames) return false;
    // If another action has replaced the run meanwhile, it is kept and only turned to the final
    // facing.
    if (who.realAction() == Fighter::ACTION_RUN) who.restoreReady();
    who.PlayAction(who.realAction(), {.angle = run.facing});
    return true;
}

BaseEffect::Outcome EMoveTo::begin()
{
    if (!disObj || !disObj->life) return ENDED;
    const int frames = rt::toInt(parram["frames"].orFalsy(usualRunFrames));
    if (number("move_type") == HOME) send(disObj, disObj->startVec, disObj->startAngle, frames);
    if (const auto foe = target(); number("move_type") == TO_TARGET && foe && foe != disObj) {
        // The distance grows with the mean size of both, taken as at least 0.5, and by 15 percent
        // for a rider. Scales of 1 and 1.4 give 1.2, so 170 becomes 204.
        const double size =
            std::max(std::lerp(disObj->extScale(), foe->extScale(), 0.5), 0.5) * (disObj->horse() ? 1.15 : 1);
        const auto before = foe->standVec + field::ahead(foe->startAngle) * (reach * size);
        send(disObj, before, field::angleTo(before, foe->standVec), frames);
    }
    return outcome();
}

BaseEffect::Outcome ESwapPos::begin()
{
    const auto& stage = FightShowUi::instance();
    // The places are swapped before the runs are set up, because each fighter is sent to his
    // startVec.
    stage.swapPos(number("team"), number("role"), number("target_role"));
    for (const char* field : {"role", "target_role"})
        if (const auto role = stage.getObjectByInt(number(field), number("team")))
            send(role, role->startVec, role->startAngle, swapFrames);
    return outcome();
}

BaseEffect::Outcome ERefreshSceneRole::begin()
{
    auto& stage = FightShowUi::instance();
    stage.refreshTeam(number("team"), true);
    // When walksIn() holds, the list is empty and the command ends at once. Otherwise each is
    // first set back behind his place, since send() starts from standVec.
    for (const auto& role : stage.walksIn() ? Fighters() : stage.getExistFigherByTeam(number("team"))) {
        if (!role->isCity) role->standAt(role->startVec - field::ahead(role->startAngle) * marchLength);
        send(role, role->startVec, role->startAngle, marchFrames);
    }
    return outcome();
}

// --- Evading

BaseEffect::Outcome EOneMiss::begin()
{
    if (!disObj || !disObj->life) return ENDED;
    start<EText>(rt::record({{"text", "闪避"}}), disObj);
    playFightSound("sou_miss");
    mock();
    away_ = (FightShowUi::getObjectMissPos(*disObj) - disObj->position()) * (leapShare * disObj->extScale());
    // A city gets the word and the sound but doesn't leap.
    return disObj->isCity ? ENDED : GOES_ON;
}

BaseEffect::Outcome EOneMiss::step()
{
    if (!disObj->valid()) return ENDED;
    // Frames 1 to 4 go out, 5 to 10 rest, 11 to 16 return. Each hop is a parabola that is highest
    // halfway: 22 units at frame 2, and 0.6 of that, 13.2, at frame 13. At frame 16 shift and
    // height are both 0, so he stands on standVec again.
    const double out = std::min(double(++frame_) / leapFrames, 1.0);
    const double back = std::clamp(double(frame_ - leapFrames - restFrames) / returnFrames, 0.0, 1.0);
    const double hop = 4 * hopHeight * (out * (1 - out) + 0.6 * back * (1 - back));
    disObj->moveTo(disObj->standVec + away_ * (out - back) + Vec3(0, hop, 0));
    return back < 1 ? GOES_ON : ENDED;
}

// A young lord whose general misses hears that a better horse would help.
void EOneMiss::mock() const
{
    // This is the blow that EAttackEffect recorded, so that command must have been played before;
    // without an attacker no tip is given.
    const auto attacker = SinglePlay::instance().blow.attacker.lock();
    if (!attacker || !attacker->isMyFighter() || !FightShowAInterface::canNoLvUpExp()) return;
    if (const auto tip = FightData::showGenMissTip(attacker->wuId); tip.truthy())
        FightShowUi::instance().showRoleTip(tip["self"].truthy() ? attacker : disObj, tip["tip"].text());
}

} // namespace game
