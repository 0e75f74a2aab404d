#include "sections/stateYanShi/ani/SYanShiAni.h"

#include "ani2d/AniManager.h"
#include "component/Placing.h"
#include "sections/stateYanShi/SMainMapUi.h"
#include "sections/stateYanShi/StateYanShi.h"

namespace game {

using Ui = UiBaseConfig;

Timeline SYanShiAni::getStartNewRndAniPms(int rndIndex, const StepList::Done& done)
{
    return showing([this, rndIndex] { showRoundMovie(rndIndex); }, done);
}

Timeline SYanShiAni::getCompleteAniPms(const StepList::Done& done)
{
    return showing([this] { showTeamCtrlMovie("xxxx", false); }, done);
}

Timeline SYanShiAni::getTeamCtrlCompletePms(int rndIndex, const std::string& teamId)
{
    if (rndIndex < 0) return {{.frame = 1}};
    return showing([this, teamId] { showTeamCtrlMovie(teamId, true); }, {});
}

Timeline SYanShiAni::showing(std::function<void()> show, const StepList::Done& done)
{
    StepList steps(this, done);
    steps.at(1, std::move(show));
    steps.lastUntil(int(rt::App::instance().frameRate() / 2));
    return steps.take();
}

void SYanShiAni::dispose()
{
    DelayCall::dlt(std::exchange(roundKey_, 0));
    round_.reset();
    for (const auto& movie : std::exchange(teamMovies_, {}))
        AniManager::disposeAni(movie);
}

void SYanShiAni::showRoundMovie(int rndIndex)
{
    const StateYanShi& screen = StateYanShi::instance();
    if (round_)
        round_->resetRndAniMovie(rndIndex + 1);
    else
        round_ = RndAniMovie::borrow(rndIndex + 1);
    round_->moveTo(-screen.modStageStartX(), Ui::roundNumY());
    screen.panel()->addChild(round_.ref());
    DelayCall::dlt(roundKey_);
    roundKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, [this] { round_.reset(); }), 1, 1000);
}

void SYanShiAni::showTeamCtrlMovie(const std::string& teamId, bool isComplete)
{
    constexpr const char* clips[2][2]{{"lz_dfxd", "lz_dfxd_complete"}, {"lz_wfxd", "lz_wfxd_complete"}};
    const StateYanShi& screen = StateYanShi::instance();
    std::erase_if(teamMovies_, [](const auto& movie) { return !movie->aniKey(); });
    const auto movie = teamMovies_.emplace_back(AniManager::playAni(clips[teamId == UserData::uid()][isComplete]));
    setScale(*movie, std::max(Ui::stageH() / movie->realHeight(), Ui::stageW() / movie->realWidth()));
    movie->moveTo(-screen.modStageStartX(), std::trunc((Ui::stageH() - movie->realHeight()) / 2));
    screen.panel()->addChild(movie);
}

} // namespace game
