#include "sections/fightshowA/FightShowPlay.h"

#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/preaction/MoveToFight.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "world/lib/FightShowFrame.h"

namespace game {

void FightShowPlay::init(const rt::Ref<rt::Sprite>& effectLayer, const rt::Ref<rt::scene::View>& view)
{
    SinglePlay::instance().init(effectLayer, view);
}

void FightShowPlay::start()
{
    world::FightShowFrame::instance().addFrameFun(rt::handler(this, &FightShowPlay::onFrame));
}

void FightShowPlay::stop()
{
    world::FightShowFrame::instance().remFrameFun(rt::handler(this, &FightShowPlay::onFrame));
}

void FightShowPlay::dipose()
{
    stop();
    SinglePlay::instance().clear();
    curentFrame_ = 0;
    hasSkipped_ = false;
    playList_ = waiting_ = {};
}

void FightShowPlay::updata(const rt::Value& commands)
{
    if (!commands.isArray() || commands.size() == 0) return;
    hasSkipped_ |= isWaiting();
    waiting_ = commands;
    beginNext();
}

// The opening moves the camera and the figures, too.
void FightShowPlay::beginNext()
{
    if (isWaiting() && !isPlay() && !MoveToFight::instance().isRun()) beginList();
}

void FightShowPlay::beginList()
{
    playList_ = std::exchange(waiting_, {});
    if (playList_[0]["type"] == "fightId" && keyOf(playList_[0]["id"]) != FightData::id())
        Log::pushLogToNet(
            rt::textOf("战斗播放动画战斗id不对，turn  ", FightData::turn(), "game_turn  ", FightData::game_turn()));
    FightData::play();
    curentFrame_ = extFrame_ = 0;

    auto& stage = FightShowUi::instance();
    stage.clearSwitch();
    for (const int team : {0, 1})
        if (hasSkipped_) stage.refreshTeam(team); // a wave may have come in the list that is not played
    hasSkipped_ = false;
    if (const auto mover = stage.teamAt(rt::toInt(playList_[0]["team"]))) mover->takePlaces(playList_[0]["places"]);
    FightButton::testBtn = true;
    FightCamera::instance().setCamera(FightCamera::REPLAY);
    if (!stage.showSkillAni) FightUI::instance().hideUI();
    Notice::dispatchEvent(EVENT, STARTSTATE);
}

void FightShowPlay::onFrame()
{
    static const rt::Key played("played"), frame("frame");
    if (!isPlay()) return;
    ++curentFrame_;
    const auto list = playList_;
    bool isPending = false;
    for (const auto& command : list.items()) {
        if (!command.isRecord() || command[played].truthy()) continue;
        isPending = true;
        if (curentFrame_ + extFrame_ <= rt::toInt(command[frame])) continue; // a command may have moved the rest
        command.set(played, true);
        rt::guarded(SinglePlay::NAME, [&] { SinglePlay::instance().play(command); });
        if (playList_ != list) return; // or ended the fight
    }
    if (!isPending) endList();
}

void FightShowPlay::endList()
{
    playList_ = {};
    FightCamera::instance().setCamera();
    Notice::dispatchEvent(EVENT, COMPELETSTATE);
    beginNext();
}

} // namespace game
