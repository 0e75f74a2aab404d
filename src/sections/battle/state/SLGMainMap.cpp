#include "sections/battle/state/SLGMainMap.h"

#include "basic/language/Say.h"
#include "basic/net/command/DataRequests.h"
#include "basic/net/command/FightCmd.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "core/Sections.h"
#include "runtime/app/App.h"
#include "sections/battle/GensFtTeamDetail.h"
#include "sections/battle/SLGBatResult.h"
#include "sections/battle/SLGBattle.h"
#include "sections/battle/state/SLGMainMapPlayer.h"
#include "sections/battle/ui/SLGBatTitle.h"
#include "sections/message/FlyBox.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using rules::Board;
using Move = Board::Move;

namespace {

constexpr int block = 7, roundMs = 1000, afterFightMs = 500;

struct Ending
{
    SLGBatResult::Type type;
    const char* text;
};
constexpr Ending endings[]{{SLGBatResult::TYPE_WIN, "battle_won"}, // by Board::Outcome
                           {SLGBatResult::TYPE_FAIL, "battle_mainFell"},
                           {SLGBatResult::TYPE_FAIL, "battle_gaveUp"},
                           {SLGBatResult::TYPE_RND_OUT, "battle_outOfRounds"}};

SLGBattle& window() { return SLGBattle::instance(); }
SLGMainMapPlayer& player() { return SLGMainMapPlayer::instance(); }
SLGBatTitle& title() { return SLGBatTitle::instance(); }

Move moveOf(const Key& from, const Key& to)
{
    return SLGState::board().move(from, to, UBattle::instance().getMoveStepLmt(UserData::uid()));
}

void announceBonus(const Key& attribute)
{
    const Value status = rt::record({{"status", ConGenStatusBase::instance().getStatusName(attribute)}});
    FlyBox::addFlyMsg(say("battle_bonus", status), SLGMainMap::NAME);
    SoundManager::instance().PlaySound("map_gong");
}

} // namespace

// --- Coming and going

void SLGMainMap::resetSLGState()
{
    dispose();
    running_ = true;
    player().resetMap();
    if (window().batObj()["fight"].isRecord()) shownRound_ = rt::toInt(window().batObj()["rndIndex"]);
    settle();
}

void SLGMainMap::dispose()
{
    steps_.clear();
    roundMovie_.reset();
    sltCity_ = {};
    shownRound_ = -1;
    SLGState::dispose();
}

// --- Playing

void SLGMainMap::playAct(const Value& act)
{
    std::vector<Key> path;
    for (const Value place : act["path"].items())
        path.push_back(rules::keyOf(place));
    const bool isAttack = act["type"] == "attack";
    select({});
    steps_.clear(); // a map that opened in the midst of a fight still has its first ones
    if (act["type"] == "fought") pause(afterFightMs);

    if (path.size() > 1) {
        then([=] {
            title().setAtvCity(path.front());
            player().ride(path, isAttack);
            if (isAttack) SoundManager::instance().PlaySound("map_drum");
        });
        steps_.push_back([] { return !player().isRiding(); });
    }
    if (const Key bonus = rules::keyOf(act["bonus"])) then([=] { announceBonus(bonus); });
    if (!isAttack) return settle();

    window().extState = EXT_PLAYING;
    then([] {
        window().extState = EXT_IDLE;
        SLGFighting::instance().showFight();
    });
}

// After an action, or in its place: all is shown as the record has it.
void SLGMainMap::settle()
{
    const Value record = window().batObj();
    const int round = rt::toInt(record["rndIndex"]);
    const bool isRunning = window().battle()->isBatRunning();
    window().extState = EXT_PLAYING;
    then([this] { showStanding(); });

    if (isRunning && std::exchange(shownRound_, round) != round && round >= 0) {
        then([this, round] {
            roundMovie_ = RndAniMovie::borrow(round + 1);
            roundMovie_->moveTo(0, UiBaseConfig::roundNumY());
            window().topSprite()->addChild(roundMovie_.ref());
        });
        pause(roundMs);
    }
    then([this, isRunning] {
        roundMovie_.reset();
        patience_.begin();
        window().extState = SLGBattle::getExtStateFromBatObj(window().batObj());
        if (!isRunning) showResult();
    });
}

void SLGMainMap::showStanding()
{
    player().refreshRiders();
    title().refreshBatRndTF();
    title().showOrders(window().curCtrlMaster() == Board::enemy ? SLGBatTitle::ENEMY_ACTS : SLGBatTitle::NOBODY_ACTS);
}

void SLGMainMap::showResult() const
{
    const int outcome = rt::toInt(window().batObj()["extPm"]["outcome"]);
    const auto& [type, text] = endings[std::clamp<int>(outcome ? outcome : Board::GAVE_UP, 1, std::size(endings)) - 1];
    title().resetSLGTitle();
    Sections::show(SLGBatResult::NAME, window().asideName(),
                   SLGBatResult::createParam(type, rt::handler(&window(), &SLGBattle::showFinalWindow), say(text)));
}

void SLGMainMap::then(std::function<void()> work)
{
    steps_.push_back([work] { return work(), true; });
}

void SLGMainMap::pause(int ms)
{
    steps_.push_back([ms, end = std::optional<std::int64_t>()]() mutable {
        if (!end) end = rt::App::instance().now() + ms;
        return rt::App::instance().now() >= *end;
    });
}

void SLGMainMap::onFrame()
{
    while (!steps_.empty()) {
        Step step = std::move(steps_.front()); // taken out first: the step may clear the list
        steps_.pop_front();
        if (!step()) return steps_.push_front(std::move(step));
    }
    if (window().extState == EXT_IDLE && window().mainState == MAIN_MAP) SLGFighting::instance().showFight();
    const bool isWaiting = window().extState == EXT_WAITING || window().extState == EXT_IDLE;
    if (isWaiting && patience_.hasRunOut()) askAgain();
}

void SLGMainMap::askAgain()
{
    GetUsrData::dispatchCommand(block);
    if (const Key fightId = rules::keyOf(window().batObj()["fight"]["fightId"]))
        FightCmd::getFightData(UserData::pveKey(), {}, fightId);
    window().extState = SLGBattle::getExtStateFromBatObj(window().batObj());
}

// --- The player

void SLGMainMap::tryAutoSltTeamCtrlCity()
{
    if (!sltCity_) select(SLGBattle::getRndNextSltCity(window().batObj()));
}

void SLGMainMap::select(const Key& cityKey)
{
    sltCity_ = cityKey;
    SLGMainMapPlayer::Moves moves;
    for (const auto& [key, place] : (cityKey ? board().places : Value()).entries())
        moves.emplace_back(key, moveOf(cityKey, key).kind);
    player().showMoves(moves);
    if (window().curCtrlMaster() != Board::enemy)
        title().showOrders(cityKey ? SLGBatTitle::PLAYER_ACTS : SLGBatTitle::NOBODY_ACTS);
    if (!cityKey) return;
    title().setAtvCity(cityKey);
    player().lookAt(cityKey);
}

void SLGMainMap::touchCity(const Key& cityKey)
{
    if (!isTouchEnable() || !cityKey) return;
    const Board now = board();
    const bool mayOrder = sltCity_ && isTeamCtrlEnable();
    const Move move = mayOrder ? moveOf(sltCity_, cityKey) : Move();
    if (move.kind != Move::NONE) {
        DoMiniBattleAction::go(window().battle()->id(), now.battle["timeStamp"], cityKey, now.generalsAt(sltCity_));
        return awaitAnswer();
    }

    const std::string owner = now.ownerOf(cityKey);
    if (mayOrder && owner == UserData::uid() && !window().isCityRndComplete(now.battle, cityKey))
        return select(cityKey);
    if (!owner.empty()) return showTeam(cityKey);
    if (move.whyNot) FlyBox::addFlyMsg(say(move.whyNot), NAME);
}

void SLGMainMap::showTeam(const Key& cityKey) const
{
    const Board now = board();
    auto team = player().generalsAt(cityKey);
    if (team.size() < Board::mostInPlace) team.insert(team.begin(), nullptr); // the first is shown apart, as the leader
    team.resize(Board::mostInPlace);
    const auto name = say(now.ownerOf(cityKey) == Board::enemy ? "battle_enemyTeam" : "battle_ownTeam",
                          rt::record({{"name", now.places[cityKey]["name"]}}));
    Sections::show(GensFtTeamDetail::NAME, window().asideName(),
                   GensFtTeamDetail::createFtTeamJustShow(team[0], team[1], team[2], team[3], team[4], name));
}

void SLGMainMap::confirmWithDrawFromBattle()
{
    if (!running() || !window().battle()->isBatRunning()) return;
    DoMiniBattleAction::giveUp(window().battle()->id());
    awaitAnswer();
}

void SLGMainMap::awaitAnswer()
{
    select({});
    window().extState = EXT_WAITING;
    patience_.begin();
}

// --- The enemy

void SLGAiCtrl::ai()
{
    const Value stamp = window().batObj()["timeStamp"];
    if (std::exchange(askedAt_, stamp) == stamp && !patience_.hasRunOut()) return;
    patience_.begin();
    DoMiniBattleAction::letEnemyAct(window().battle()->id(), stamp);
}

} // namespace game
