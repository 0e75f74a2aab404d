/*
 * Leads the player into fights and levels and out again, with progress bars across the changes.
 * Starts and exits wait as appointments in the shared Gate and are tried again frame by frame:
 * openUnlessMapIsBusy() for a fight, and the work given to cross() for levels and the ways out.
 * The work itself cancels its appointment once it can go ahead; without that it would run again in
 * the next frame. At logout forgetPlayer() drops whatever is still pending.
 */
#include "basic/fight/Fight.h"

#include "basic/Application.h"
#include "basic/Logout.h"
#include "basic/fight/GenBase.h"
#include "basic/language/Languages.h"
#include "basic/net/command/FightCmd.h"
#include "basic/shells/FightShell.h"
#include "core/Sections.h"
#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/mainWindow/MainWindow.h"
#include "sections/progressBar/ProgressBar.h"
#include "sections/worldmap/slg/state/EffectState.h"
#include "stream/StreamManager.h"
#include "utils/buffer/BufferManager.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"
#include "utils/view/View.h"
#include "video/VideoPlayerLocal.h"

namespace game {

namespace {

using rt::Value;

constexpr auto screen = "FightShowA", waiting = "WittingFight";
constexpr int nearlyFull = 99; // a full bar would leave by itself, before the battlefield is loaded

struct Gate final : rt::Counted
{
    static Gate& instance() { return rt::singleton<Gate>(); }

    // startFightData is filled only between start() and the opening of the screen, and doubles as
    // the sign that a start is pending.
    Value startFightData, backMapDo = rt::array();
    Appointment startDelay{Fight::NAME}, crossing{Fight::NAME}; // into a level, or out of it or a fight
};

template <class Work>
void afterFrames(int frames, Work work)
{
    DelayCall::addFrameEvtFun(Fight::NAME, rt::handler(&Gate::instance(), [work] { work(); }), 1, frames);
}

void showProgress(double percent, const char* text, int frames, int background)
{
    ProgressBar::showProgress(Fight::NAME, percent, Languages::getLanguage(text), frames, background);
}

void hideProgressAfter(int frames)
{
    afterFrames(frames, [] { ProgressBar::hideProgress(Fight::NAME); });
}

// Runs in each frame until the map is at rest and the waiting screen, if there is one, lets itself
// be closed.
void openUnlessMapIsBusy()
{
    auto& gate = Gate::instance();
    if (EffectState::state() != EffectState::NORMAL) return; // a fight waits for the end of what the map plays
    if (Sections::getSectionFromSecList(waiting) && !Sections::clearSection(waiting)) return; // it lets nobody pass
    gate.startDelay.cancel();
    // The data is taken out before the screen is shown. From then on only Sections::isWaiting()
    // makes start() turn a second fight away.
    Sections::show(screen, Fight::NAME, std::exchange(gate.startFightData, {}));
}

void clearScreens(const Value& keptNames, int background, int frames)
{
    std::vector<rt::Key> names;
    for (const auto& name : keptNames.items())
        names.emplace_back(name.text());
    Fight::clearListForFight(names, background, frames);
}

// What opens at the threshold of a fight or level is looked at first: it would lie there unseen, or be closed in its
// place. Who loses the connection meanwhile begins on the map.
bool waitsForBox()
{
    if (UserData::state() == UserDataState::LOGOUT) return true; // he crosses no more, and forgetPlayer() follows
    const auto screens = Sections::curSecVec();
    const bool isBoxOpen = !screens.empty() && screens.back()->type() >= SectionType::POPUP;
    // The crossing is dropped only while a box is open; without one it goes ahead even if the
    // connection is gone.
    if (isBoxOpen && !StreamManager::instance().connected()) Gate::instance().crossing.cancel();
    return isBoxOpen;
}

void cross(const rt::Function& work) // which cancels the crossing once it has come about
{
    // The wait of two frames and the tries after it use the same appointment, so one cancel() ends
    // either.
    const auto begin = [work] { Gate::instance().crossing.eachFrame(work); };
    Gate::instance().crossing.afterFrames(2, rt::handler(&Gate::instance(), begin));
}

// Both appointments are cancelled, or a fight or level that this player had asked for could still
// open after the logout.
void forgetPlayer()
{
    auto& gate = Gate::instance();
    gate.startDelay.cancel();
    gate.crossing.cancel();
    gate.startFightData = {};
    gate.backMapDo = rt::array();
}

} // namespace

void Fight::init()
{
    GenBase::actionConfig = Configures::getConfigure("roleAction", NAME);
    GenBase::soundConfig = Configures::getConfigure("fightSoundEffect", NAME);
    atNextLogout(rt::handler(&forgetPlayer));
}

// --- In

void Fight::start(const rt::Key& area, const rt::Key& city, const Value& fight, const rt::Key& exceptModName,
                  int bkType)
{
    auto& gate = Gate::instance();
    // A second request is dropped, not queued.
    if (gate.startFightData.truthy() || Sections::isWaiting(screen)) return;

    // The arguments are the names to keep, the background and the frames, in this order; at()
    // throws if one is missing.
    const auto clear = [](const std::vector<Value>& given) {
        clearScreens(given.at(0), rt::toInt(given.at(1)), rt::toInt(given.at(2)));
    };
    gate.startFightData = rt::record({{"area", area},
                                      {"city", city},
                                      {"fightData", fight},
                                      {"preClearSecCallBack", rt::Function(rt::handler(&gate, clear))},
                                      {"bkType", bkType},
                                      {"exceptModName", exceptModName ? Value(exceptModName) : Value()}});
    // The repeated try is set up before the first one, because a try that succeeds cancels it. The
    // other way round it would stay on and show the screen again with empty data.
    gate.startDelay.eachFrame(rt::handler(&openUnlessMapIsBusy));
    openUnlessMapIsBusy();
}

void Fight::clearListForFight(const std::vector<rt::Key>& keptNames, int background, int frames)
{
    MainWindow::hideEnterGameMove();
    showProgress(30, "fightBase_start", 15, background >= 0 ? background : ProgressBar::PROCESSBAR_IMG2);
    afterFrames(frames, [keptNames] {
        if (FightData::fightData().isNothing()) return ProgressBar::hideProgress(NAME); // it was closed meanwhile
        showProgress(nearlyFull, "fightBase_start", 5, ProgressBar::PROCESSBAR_IMG2);
        Sections::disposeSectionList(false, keptNames);
    });
}

void Fight::giveUpFight(const rt::Key& area, const rt::Key& cityKey, const rt::Key& fightId, int team, bool inFight)
{
    // From inside, a fight that is over sends nothing more; a request from outside is sent in any
    // case.
    if (inFight && FightData::isOver()) return;
    FightCmd::giveUpFight(area, rt::record({{"city", cityKey}, {"id", fightId}, {"team", team}}));
}

// --- Out

void Fight::over()
{
    if (Gate::instance().crossing) return; // a second way out would close the screen below too
    Sections::backToCustSection(screen);
    showProgress(100, "fightBase_enterMap", 6, ProgressBar::PROCESSBAR_IMG3);
    cross(rt::handler(&overFight));
}

void Fight::overFight()
{
    if (waitsForBox()) return;
    // From here on the exit counts as done; without this the next frame would leave once more.
    Gate::instance().crossing.cancel();
    BufferManager::instance().saveBuff();
    if (Sections::isJumpBackExist()) {
        Sections::backToCustSection(screen); // whatever had waited for the end may have opened meanwhile
        Sections::backSection();
    } else {
        Sections::clearSectionList(true);
        Application::showMap();
    }
    hideProgressAfter(3);
}

void Fight::addBackMapDo(const Value& action) { Gate::instance().backMapDo.push(action); }

const Value& Fight::backMapDo() { return Gate::instance().backMapDo; }

// --- Levels

void Fight::startArpg(const Value& other, const Value& master, const std::string& resource)
{
    showProgress(100, "fightBase_start", 10, ProgressBar::PROCESSBAR_MOVIE);
    // The handler keeps the parameters, as the level opens some frames after startArpg() has
    // returned.
    const auto open = [arpgParam = rt::record({{"other", other}, {"master", master}, {"resouce", resource}})] {
        if (waitsForBox()) return;
        Gate::instance().crossing.cancel();
        Sections::disposeSectionList(false);
        Sections::show("ARPGFight", NAME, arpgParam);
    };
    cross(rt::handler(&Gate::instance(), open));
}

void Fight::overArpg()
{
    showProgress(100, "fightBase_enterMap", 5, ProgressBar::PROCESSBAR_MOVIE);
    cross(rt::handler(&overArpgFight));
}

void Fight::overArpgFight()
{
    if (waitsForBox()) return;
    Gate::instance().crossing.cancel();
    BufferManager::instance().saveBuff();
    Sections::renewList();
    // Unlike overFight(), this steps back without asking whether a jump back exists.
    Sections::backSection();
    hideProgressAfter(2);
}

// --- Films

void Fight::playVideo(const std::string& path, const rt::Handler<void()>& ended)
{
    // The player is released and the interface is back before ended() runs, so that it can open a
    // screen or start the next film.
    const auto onEnd = [ended] {
        VideoPlayerLocal::getInstance()->release();
        View::showUI();
        ended();
    };
    VideoPlayerLocal::getInstance()->playVideo(path, rt::handler(&Gate::instance(), onEnd));
    View::hideUI();
}

} // namespace game
