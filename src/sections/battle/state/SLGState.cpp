#include "sections/battle/state/SLGState.h"

#include "basic/fight/Fight.h"
#include "basic/usrdtsystem/rules/fight/FightRecord.h"
#include "core/Sections.h"
#include "runtime/app/App.h"
#include "sections/battle/SLGBattle.h"
#include "sections/battle/state/SLGMainMap.h"
#include "sections/battle/state/SLGMainMapPlayer.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

struct Gates
{
    std::string_view extState;
    bool touch, refresh, teamCtrl;
};
// clang-format off
constexpr Gates gates[]{
    {SLGState::EXT_NONE,        false, true,  false},
    {SLGState::EXT_IDLE,        true,  true,  false},
    {SLGState::EXT_TEAM_CTRL,   true,  true,  true},
    {SLGState::EXT_WAITING,     true,  true,  false},
    {SLGState::EXT_PLAYING,     false, false, false},
    {SLGState::EXT_OVER,        true,  true,  false},
    {SLGState::EXT_FIGHT_SHOWN, false, false, false},
};
// clang-format on

SLGBattle& window() { return SLGBattle::instance(); }

bool isOpen(bool Gates::* gate)
{
    const auto row = std::ranges::find(gates, window().extState, &Gates::extState);
    return window().battle() && row != std::end(gates) && row->*gate;
}

} // namespace

bool SLGState::isTouchEnable() { return isOpen(&Gates::touch); }
bool SLGState::isRfBatObjEnable() { return isOpen(&Gates::refresh); }
bool SLGState::isTeamCtrlEnable() { return isOpen(&Gates::teamCtrl); }

SLGState& SLGState::getSLGState(std::string_view name)
{
    if (name == FIGHTING) return SLGFighting::instance();
    return SLGMainMap::instance();
}

void SLGState::update()
{
    if (SLGState& state = getSLGState(window().mainState); state.running()) state.onFrame();
}

void SLGState::disposeStates()
{
    for (const auto name : {FIGHTING, MAIN_MAP})
        getSLGState(name).dispose();
    SLGMainMapPlayer::instance().dispose();
}

rules::Board SLGState::board() { return {clientTables(), window().batObj()}; }

// --- A fight

void SLGFighting::resetSLGState()
{
    SLGMainMap::instance().resetSLGState(); // the map is ready for his return
    showFight();
}

void SLGFighting::showFight()
{
    const rt::Value fight = UserData::getAreaData(UserData::pveKey(), RootKey::FIGHTDATAALL,
                                                  rules::keyOf(window().batObj()["fight"]["fightId"]));
    if (!fight.isRecord() || rules::FightRecord(fight).isOver()) return; // the map asks for what is missing
    running_ = true;
    window().mainState = FIGHTING;
    window().extState = EXT_FIGHT_SHOWN;
    Fight::start(UserData::pveKey(), {}, fight, SLGBattle::NAME);
    window().sleepToFighting();
}

// The window is current again only when the show is over; but it may have had to wait for its download.
void SLGFighting::onFrame()
{
    if (SLGMainMapPlayer::instance().isAsleep()) return;
    dispose();
    window().mainState = MAIN_MAP;
    window().extState = EXT_IDLE;
}

} // namespace game
