#include "sections/fightshowA/over/FightOver.h"

#include "basic/fight/Fight.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/rules/fight/FightRules.h"
#include "core/Sections.h"
#include "sections/fightResult/FightVerdict.h"
#include "sections/fightResult/ResultShow.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

constexpr int resultAfterMs = 2000, framesOnTop = 3;
constexpr double sizeOfRider = 1.3;

struct Ending
{
    bool hasBegun = false;
    int overCheckFram = 0;
    Appointment delayCallFrame{FightOver::NAME}, frameIndex{FightOver::NAME};
};
Ending& ending() { return rt::singleton<Ending>(); }

void report(const char* step) { DoNewPlayerActAny::newPlayerActAny(FightData::tongJiId() + "_win" + step); }

void leaveWhenOnTop()
{
    const auto current = Sections::nearActSection();
    if (!current) return;
    ending().overCheckFram = current.get() == &FightShowA::instance() ? ending().overCheckFram + 1 : 0;
    if (ending().overCheckFram >= framesOnTop) FightOver::hide();
}

void showOver()
{
    if (ending().hasBegun) ending().frameIndex.eachFrame(rt::handler(&leaveWhenOnTop));
}

void showResult()
{
    FightData::end();
    ResultShow::show(FightData::fightData(), FightData::fightResult(), rt::handler(&showOver));
}

// Whoever has lost a siege in his own world is shown the way on as after any fight of the story.
std::string storyAfterwards()
{
    const rt::Value fight = FightData::fightData();
    const bool isLostSiege = !FightData::isWin() && fight["finishType"] != int(rules::FightRules::BY_RETREAT) &&
                             fight["fightType"] == "PVE" && FightData::nowArea() == UserData::pveKey();
    const auto storyId = FightData::showStoryId();
    return storyId.empty() && isLostSiege ? "siegeLost" : storyId;
}

void showWinners()
{
    const auto& stage = FightShowUi::instance();
    const bool isWin = FightData::isWin();
    FightShowAInterface::hideAllBottom();
    FightShowAInterface::endFrameRateScale();
    stage.setTeamWin(rt::toInt(FightData::fightData()["winner"]));
    stage.setSceneWin(isWin);
    if (const auto hero = stage.showSkillAni ? nullptr : stage.getExistZhanLiByTeam(FightData::myTeamIndex()))
        FightCamera::instance().playRoleOverCamera(isWin, hero->startVec, hero->horse() ? sizeOfRider : 1);
    else
        FightCamera::instance().playOverCamera(isWin);
    SoundManager::instance().StopBgm();
    ending().delayCallFrame.afterMs(resultAfterMs, rt::handler(&showResult));

    if (const auto storyId = storyAfterwards(); !storyId.empty())
        Fight::addBackMapDo(
            rt::record({{"type", "story_play"},
                        {"storyId", storyId},
                        {"words", FightVerdict::defeatOf(FightData::fightData(), FightData::myTeamIndex())}}));
    if (isWin && FightData::fightData()["fightType"] == "PVE") UMission::instance().doPveCityMissListRefreshCmd(true);
}

void afterFilm()
{
    if (!ending().hasBegun) return; // the fight was left meanwhile
    report("_overVideo");
    showWinners();
}

} // namespace

void FightOver::show()
{
    if (FightData::fightData().isNothing()) return Fight::over();
    if (std::exchange(ending().hasBegun, true)) return;
    const auto film = FightShowUi::instance().winVideoUrl();
    if (film.empty() || !FightData::isWin()) return showWinners();
    report("_startVideo");
    Fight::playVideo(film, rt::handler(&afterFilm));
}

void FightOver::hide(bool over)
{
    ending().delayCallFrame.cancel();
    ending().frameIndex.cancel();
    ending().overCheckFram = 0;
    ending().hasBegun = over;
    if (over) FightData::witness() ? FightShowAInterface::exitWitness() : Fight::over();
}

bool FightOver::hasBegun() { return ending().hasBegun; }

} // namespace game
