#include "sections/arpgFight/ARPGFight.h"

#include "basic/fight/Fight.h"
#include "basic/language/Say.h"
#include "sections/Screens.h"
#include "sections/arpgFight/GameCopyFightUI.h"
#include "sections/horsewushuang/HorseWuShuang.h"
#include "sections/huangjinwushuang/HuangJinWuShuang.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/progressBar/ProgressBar.h"
#include "stream/StreamManager.h"
#include "utils/DelayCall.h"
#include "utils/Notice.h"
#include "world/game/LevelShell.h"
#include "world/game/MainWorldFun.h"
#include "world/manager/SceneManager.h"

namespace game {

namespace {

using world::MainWorldFun;

constexpr auto barModule = "game";
constexpr int barHideFrames = 3, framesUntilBack = 12;

// What the player reads while a level loads. Names of files mean nothing to him.
constexpr std::pair<std::string_view, const char*> steps[] = {{"InitMap", "level_loadMap"},
                                                              {"InitMaster", "level_loadHero"},
                                                              {"cache", "level_loadFoes"},
                                                              {"monster", "level_loadEffects"}};

void showProgress(int percent, const std::string& text, int frames)
{
    const auto step = std::ranges::find_if(steps, [&](const auto& row) { return row.first == text; });
    ProgressBar::showProgress(barModule, percent, step == std::end(steps) ? "" : say(step->second), frames,
                              ProgressBar::PROCESSBAR_IMG1);
}

bool hideProgress(const rt::Handler<void()>& hidden)
{
    if (!ProgressBar::instance().show()) return false;
    ProgressBar::hideProgress(barModule, true, barHideFrames, hidden);
    return true;
}

bool isInGame()
{
    const auto status = StreamManager::instance().status();
    return status >= StreamManager::STATUS_LOGIN_PLAYER && status != StreamManager::STATUS_CHECK;
}

rt::Ref<world::GameBase> makeFightUI(const rt::Ref<world::Config>& reader, const rt::Value& other)
{
    return rt::make<GameCopyFightUI>(reader, other);
}

} // namespace

void fillLevelSeams()
{
    world::LevelShell::makeFightUI = rt::handler(&makeFightUI);
    world::LevelShell::showProgress = rt::handler(&showProgress);
    world::LevelShell::hideProgress = rt::handler(&hideProgress);
}

void ARPGNetAction::doOverAction(const std::string& type)
{
    const auto result = MainWorldFun::getFightResult();
    if (type == "huangjinwushuang") HuangJinWuShuang::instance().overFight(result);
    if (type == "horsewushuang") HorseWuShuang::instance().overFight(result);
}

// --- The screen

ARPGFight::ARPGFight() : RunningWin(NAME)
{
    rt::App::instance().addEventListener(rt::App::exiting, rt::handler(this, &ARPGFight::onExiting));
}

void ARPGFight::runCurModFun()
{
    if (std::exchange(isEntered_, true)) return;
    // The bar that has brought the player here is bound for its end, and never goes back.
    ProgressBar::hideProgress(barModule, true, 0);
    showProgress(0, "InitMap", 0);

    const auto other = sectionSwitch()["other"];
    MainWorldFun::EnterGameLevel(sectionSwitch()["master"], rt::toText(other["url"]),
                                 rt::handler(this, &ARPGFight::onState), other);
}

// A box waits until the level can pause for it, or has been left.
bool ARPGFight::dormant(const rt::Key& nextSecName)
{
    const auto& level = world::SceneManager::instance().currentGame;
    const bool isCutOff = nextSecName == MsgBox::NAME && !StreamManager::instance().connected();
    return isCutOff || (level && level->initOk());
}

bool ARPGFight::tryDoEscapeEvtFun()
{
    Notice::dispatchEvent(EVENT_BACK_KEY);
    return true;
}

void ARPGFight::onState(const std::string& state)
{
    if (state == MainWorldFun::WIN || state == MainWorldFun::FALED)
        return ARPGNetAction::doOverAction(sectionSwitch()["resouce"].text());
    if (state == MainWorldFun::VERSIONUP) excuse_ = say("level_wrongVersion");
    if (state == MainWorldFun::LOADERROR) excuse_ = say("level_loadError");
    if (state == MainWorldFun::QUIT || !excuse_.empty()) exitArpg();
}

void ARPGFight::exitArpg()
{
    if (!world::SceneManager::instance().currentGame) return onExited();
    MainWorldFun::ExitGameLevel(rt::handler(this, &ARPGFight::onExited));
}

void ARPGFight::onExited()
{
    Fight::overArpg();
    if (excuse_.empty()) return;
    const auto tell = [text = std::exchange(excuse_, {})] { MsgBox::addMsg(text, NAME); };
    DelayCall::addFrameEvtFun(NAME, rt::handler(this, tell), 1, framesUntilBack);
}

// On the way back from a level all screens are started anew, this one too. So it counts as entered until it is stopped,
// or it would enter the level again. A player whom a lost connection takes out of a level keeps his kills.
void ARPGFight::stop(bool dispose)
{
    if (std::exchange(isEntered_, false)) {
        cutOff();
        MainWorldFun::ExitGameLevel();
    }
    ModWinBase::stop(dispose);
}

void ARPGFight::cutOff()
{
    const auto& level = world::SceneManager::instance().currentGame;
    if (!level || !level->initOk() || level->gameOver || !isInGame()) return;
    const auto kills = rt::record({{"num", level->GetFightResult()["killNum"]}});
    ARPGNetAction::doOverAction(sectionSwitch()["resouce"].text());
    FlyBox::addFlyMsg(say("level_cutOff", kills), NAME);
}

// A player who closes the window during a level keeps his kills too.
void ARPGFight::onExiting()
{
    if (std::exchange(isEntered_, false)) cutOff();
}

} // namespace game
