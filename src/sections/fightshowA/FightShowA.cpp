#include "sections/fightshowA/FightShowA.h"

#include "basic/ApplicationConfigure.h"
#include "basic/fight/Fight.h"
#include "basic/language/Say.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "sections/fightshowA/FightLoadProcess.h"
#include "sections/fightshowA/FightShowPlay.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/animation/PlayActionAnimation.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/error/FightErrorDo.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/guide/GuideManager.h"
#include "sections/fightshowA/over/FightOver.h"
#include "sections/fightshowA/preaction/MoveToFight.h"
#include "sections/fightshowA/talk/TalkManager.h"
#include "sections/fightshowA/ui/FightController.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "sections/fightshowA/ui/HeadListUI.h"
#include "sections/fightshowA/ui/SkillAniUi.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/progressBar/ProgressBar.h"
#include "sections/resource/CheckUpdataResource.h"
#include "stream/StreamManager.h"
#include "utils/resource/Resources.h"
#include "video/VideoPlayerLocal.h"
#include "world/lib/FightShowFrame.h"
#include "world/utils/Config.h"

namespace game {

namespace {

using rt::Value;

// In frames: from the start to the end of the other screens and to the stage; from that to the loading; from its end.
constexpr int clearAfter = 5, buildAfter = 6, loadAfter = 3, graceAfterFilm = 8, grace = 13;

void report(const char* step) { DoNewPlayerActAny::newPlayerActAny(FightData::tongJiId() + step); }

int backgroundFor(const Value& actPar, bool hasFilm)
{
    if (rt::toInt(actPar["bkType"].orElse(-1)) > -1) return rt::toInt(actPar["bkType"]);
    if (hasFilm) return ProgressBar::PROCESSBAR_NONE;
    return BanHaoVerifying::isVedioProgress() ? ProgressBar::PROCESSBAR_IMG5 : ProgressBar::PROCESSBAR_IMG2;
}

} // namespace

// --- Opening

void FightShowA::prepareCustResouce(const Value& actPar)
{
    const auto scene = FightData::wantedSceneKey(actPar["fightData"], keyOf(actPar["area"]), keyOf(actPar["city"]));
    if (scene.empty()) return;
    Resources::SetModuleCheckResource(NAME, Resources::GetModuleCheckResource(scene));
    CheckUpdataResource::clearOneCach(NAME);
}

bool FightShowA::reset(const Value& actPar)
{
    if (FightData::fightData().truthy()) return actPar.truthy();
    const auto fight = actPar["fightData"];
    if (fight.isNothing()) return false;

    isShow = true;
    canDoPreFight_ = isPlayVideoOk_ = false;
    for (const char* notice : {Logic25Editor::EVENT, Logic1012Editor::EVENT})
        Notice::addEventListener(NAME, notice, rt::handler(this, &FightShowA::onNotice));
    FightData::open(keyOf(actPar["area"]), keyOf(actPar["city"]), fight);
    if (FightData::witness()) FightShowAInterface::enterWitness();
    videoUrl_ = FightData::first() ? getFightVideoUrl() : "";

    const auto exceptsNames = rt::array({NAME});
    if (actPar["exceptModName"].truthy()) exceptsNames.push(actPar["exceptModName"]);
    const auto clearScreens = actPar["preClearSecCallBack"].function();
    actPar.erase("preClearSecCallBack");
    clearScreens({exceptsNames, backgroundFor(actPar, !videoUrl_.empty()), clearAfter});
    showVideo();
    initFrame_.afterFrames(buildAfter, rt::handler(this, &FightShowA::init));
    return true;
}

void FightShowA::onNotice(const rt::Key& notice, const Value& data)
{
    if (notice.text() == Logic25Editor::EVENT) return playData(data);
    FightData::takeResult(data);
}

void FightShowA::playData(const Value& commands)
{
    if (initOk) return FightShowPlay::instance().updata(commands);
    recordPlayData_ = commands;
}

void FightShowA::startPlay() const { world::FightShowFrame::instance().start(); }

void FightShowA::stopPlay() const { world::FightShowFrame::instance().stop(); }

// --- The film, and the loading beside it. Either may end first.

std::string FightShowA::getFightVideoUrl() const
{
    std::string path;
    if (FightData::fightData()["fightType"] == "PVE" && FightData::nowCity()) {
        path = rt::textOf(UiBaseConfig::isHorVersionClient() ? "h_city/" : "city/", FightData::nowCity(), "_fight.mp4");
    } else if (const auto url = FightData::fightSceneUrl(); Resources::hasData(url)) {
        rt::guarded(NAME, [&] {
            const auto bytes = Resources::readData(NAME, url, DataType::binary).as<rt::ByteBuffer>();
            path = world::Config::ParserStream(bytes, url)["video"].text();
        });
    }
    return !path.empty() && VideoPlayerLocal::getUrlNativePath(path).exists() ? path : "";
}

void FightShowA::showVideo()
{
    if (videoUrl_.empty()) return playFightVideoOk();
    report("_startVideo");
    Fight::playVideo(videoUrl_, rt::handler(this, [this] {
                         if (!isShow) return;
                         report("_overVideo");
                         playFightVideoOk();
                     }));
}

void FightShowA::playFightVideoOk()
{
    isPlayVideoOk_ = true;
    doPreFightAction();
}

void FightShowA::init()
{
    for (auto* layer : {&roleSpContain, &effectSpContain, &controlSpContain})
        bottomSprite()->addChild(*layer = rt::make<rt::Sprite>());
    FightShowUi::instance().init(FightData::fightData(), rt::handler(this, &FightShowA::initUiOk), roleSpContain,
                                 bottomView3D());
    FightShowPlay::instance().init(effectSpContain, bottomView3D());
    initFrame_.afterFrames(loadAfter, rt::handler(this, &FightShowA::startLoad));
}

void FightShowA::initUiOk()
{
    initOk = true;
    FightShowAInterface::setFrameRateScale(1); // figures walk in and talk at the pace at which they fight
    startPlay();
    FightShowPlay::instance().start();
    playData(std::exchange(recordPlayData_, {}));
}

void FightShowA::startLoad()
{
    FightLoadProcess::instance().showLoad(FightData::fightData(), rt::handler(this, &FightShowA::loadProcessOk));
}

void FightShowA::loadProcessOk()
{
    loadProcessInt_.afterFrames(videoUrl_.empty() ? grace : graceAfterFilm,
                                rt::handler(this, &FightShowA::canDoPreFightAction));
    if (ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::DESKTOP && !FightData::canClose())
        rt::App::instance().addEventListener(rt::App::closing, rt::handler(this, &FightShowA::onClosing));
}

void FightShowA::onClosing(rt::Event& event) const
{
    MsgBox::addMsg(say("fightShowA_noExitApp"), NAME);
    event.cancel();
}

void FightShowA::canDoPreFightAction()
{
    canDoPreFight_ = true;
    doPreFightAction();
}

// --- Before the first turn. Each step calls for the next.

void FightShowA::doPreFightAction()
{
    constexpr void (FightShowA::* preFightAction[])() = {&FightShowA::showMoveToFight, &FightShowA::showTalk,
                                                         &FightShowA::showChooseAutoFight, &FightShowA::showController};
    if (!canDoPreFight_ || !isPlayVideoOk_ || isPreFightOver()) return;
    FightShowPlay::instance().beginNext();
    // Somebody who comes to watch may find the first turn begun. Then these steps are skipped.
    if (!FightData::first() || FightData::state() != FightData::IN) preFightActionIndex_ = preFightSteps;
    std::invoke(preFightAction[preFightActionIndex_++], this);
}

void FightShowA::showMoveToFight()
{
    const auto script = FightShowUi::instance().moveToObj();
    if (!script.truthy()) return doPreFightAction();
    MoveToFight::instance().start(script, rt::handler(this, &FightShowA::doPreFightAction));
}

void FightShowA::showTalk()
{
    if (FightData::storyId().empty()) return doPreFightAction();
    TalkManager::instance().start(FightData::storyId(), rt::handler(this, &FightShowA::doPreFightAction));
}

void FightShowA::showChooseAutoFight()
{
    if (!FightData::chooseAotu() || BanHaoVerifying::autoFightHide()) return doPreFightAction();
    const auto choose = [this](int index) { FightUI::setAutoFight((aotuFightChooseIndex_ = index) != 0); };
    const auto confirm = [this] {
        if (!isShow) return;
        report(aotuFightChooseIndex_ ? "_chooseAotu" : "_chooseShou");
        doPreFightAction();
    };
    const auto text = [](const char* key) { return say(key); };
    choose(1);
    MsgBoxV1::ask(NAME, {.text = text("fight_auto_msg"),
                         .title = MsgPm::getTitle(text("fight_auto_title"), 0),
                         .options = MsgPm::getSlgOpts(MsgPm::getOpts(text("fight_auto_tip0"), text("fight_auto_tip1")),
                                                      rt::handler(this, choose), 1),
                         .buttons = QmBtnPm::getDefConfirmBtns(),
                         .answer = rt::handler(this, confirm),
                         .clickOut = ClickOut::NOTHING});
}

void FightShowA::showController()
{
    // A record that is over leaves nothing to control, unless its last turn is still playing: that ends the fight as
    // usual. Whoever has attacked still learns how it has ended.
    if (!FightData::isOver() || FightData::state() != FightData::IN) return FightShowAInterface::showController();
    if (!FightData::witness()) return FightOver::show();
    Log::pushLogToNet("战斗结束还进入战斗");
    FightOver::hide();
}

// --- While it shows

bool FightShowA::dormant(const rt::Key& nextSecName)
{
    // Without the server a fight never ends, so the question whether to connect again may open above it. But not before
    // the fight has closed all other screens, or it would close the question too.
    const bool isCutOff = controlSpContain && !StreamManager::instance().connected();
    if ((FightErrorDo::isTelling || isCutOff) && nextSecName == MsgBox::NAME) return true;
    const int state = FightData::state();
    if (state == FightData::IN || (state == FightData::PLAY && FightData::selfStation() != FightData::WITNESS))
        return false;
    return nextSecName.text() != "RewardListBox" || state == FightData::OVER;
}

// Once the result shows, the back key leads out of the fight as the result's own button does, since the map has
// conquests and gains to show afterwards. The record cannot tell when: it is over while the last turn still plays.
bool FightShowA::tryDoEscapeEvtFun()
{
    if (FightData::fightData().isNothing()) return false;
    if (FightData::state() == FightData::OVER) FightOver::hide();
    return true;
}

// --- The touch guide. A step names a head by "id", or a fighter by "gid" and "self".

Value FightShowA::getGuidePar(const rt::Key& key, const rt::Key& module, int x, int y)
{
    if (const auto parts = rt::split(key.text(), "_"); module.text() == FightGenIcon::SKILLS && parts.size() > 1)
        return rt::record({{"id", parts[1]}});
    const bool isOnStage = key.text() == FightShowUi::NAME && module == key;
    const auto role = isOnStage ? FightShowUi::instance().getMouseRole(x, y) : nullptr;
    return role ? rt::record({{"self", int(role->isMyFighter())}, {"gid", role->genId()}}) : nullptr;
}

std::optional<rt::Rect> FightShowA::getGuideRect(const Value& step)
{
    if (const auto head = HeadListUI::instance().getHeadRect(step["id"].text()))
        return {{head->x + head->width / 2, head->y + head->height / 2, 2, 2}};
    if (const auto role = FightShowUi::instance().getRoleGuidClickVec(step["self"].truthy(), keyOf(step["gid"])))
        return {{role->x, role->y, 2, 2}};
    return {};
}

bool FightShowA::isGuideTouch(int x, int y, const Value& step)
{
    if (const auto head = HeadListUI::instance().getHeadRect(step["id"].text()))
        return x > head->x && x < head->right() && y > head->y && y < head->bottom();
    if (!step["gid"].truthy()) return true;
    const auto role = FightShowUi::instance().getMouseRole(x, y);
    return role && step["gid"] == role->genId() && role->isMyFighter() == step["self"].truthy();
}

void FightShowA::moduleDoTimer(const Value& step)
{
    if (initOk && step["type"] == FightShowUi::changePosStep) FightShowUi::instance().addChangePosGuide(step);
}

// --- Closing

void FightShowA::stop(bool)
{
    if (!std::exchange(isShow, false)) return;
    rt::App::instance().removeEventListener(rt::App::closing, rt::handler(this, &FightShowA::onClosing));
    for (const char* notice : {Logic25Editor::EVENT, Logic1012Editor::EVENT})
        Notice::removeEventListener(NAME, notice, rt::handler(this, &FightShowA::onNotice));
    FightShowAInterface::endFrameRateScale();
    dispose();
    FightOver::hide(false);
    FightErrorDo::isTelling = false;
}

void FightShowA::dispose()
{
    initFrame_.cancel();
    loadProcessInt_.cancel();
    SkillAniUi::instance().hide();
    FightShowPlay::instance().dipose(); // first, so that the end of a skill's scene does not start the clock again
    PlayActionAnimation::instance().dispose();
    GuideManager::instance().stop();
    MoveToFight::instance().stop();
    TalkManager::instance().stop();
    FightShowUi::instance().dispose();
    FightLoadProcess::instance().dispose();
    world::FightShowFrame::instance().close();
    FightController::instance().dispose();
    FightData::clear();
    for (auto* layer : {&roleSpContain, &effectSpContain, &controlSpContain})
        if (*layer) std::exchange(*layer, nullptr)->removeFromParent();
    preFightActionIndex_ = 0;
    recordPlayData_ = {};
    initOk = false;
}

} // namespace game
