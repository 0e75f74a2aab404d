#include "sections/atvList/AtvStoryPlayer.h"

#include "ane/WnLoginAne.h"
#include "ani2d/AniResource.h"
#include "basic/fight/Fight.h"
#include "basic/language/Say.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/usrdtsystem/GSrvAny.h"
#include "basic/usrdtsystem/gcondt/ConStoryBase.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "runtime/app/Device.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/atvList/StoryWords.h"
#include "sections/atvList/WaitingSrvCmd.h"
#include "sections/message/MiniMsgBox.h"
#include "sections/message/MovingMsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/versionupdate/VersionUpdate.h"
#include "sections/worldmap/WorldMap.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

#include <set>

namespace game {

using rt::Key;
using rt::Value;

// One telling of one story: the parameter of the screen.
struct AtvStoryPlayer::Telling final : rt::Object
{
    const rt::ClassInfo& info() const override { return classInfo(); }

    rt::Borrowed<Mission> mission;
    rt::Borrowed<Story> story = Story::borrow(NAME);
    Callback mThreeFun, cancelFun;
    int startIndex = 0;
    Value words; // beside those of StoryWords.h
    bool isStart = false, isComplete = false;
    Value cmpExtPms = rt::array(); // the answers of which the server is told

    struct Shown // the last message
    {
        rt::Ref<StPart> part = {};
        Value gotoIndexs = {}, gotoPars = {};
        int slgOptIndex = -1; // none to choose from
        Value optionSet = {}; // of a multiple choice
        std::vector<int> multiOpts = {};
    } shown;
};

namespace {

constexpr auto NAME = AtvStoryPlayer::NAME;

enum GotoAction
{
    GOTO_NOWHERE,
    GOTO_CONFIREM = 99, // on with the story, which all others end
    GOTO_GUIDE,
    GOTO_BANDING_PHONE,
    GOTO_SHARE_TO_PYQ,
    GOTO_SHARE,
    GOTO_WEB,
    GOTO_LOCAL_WEB,
    GOTO_PAY,
    GOTO_UPDATA_CLIENT
};

struct Buttons
{
    int cancelBut;
    bool canCancel;
    const char *tag, *label; // without a label it is the usual one for confirming
    GotoAction action;
};
constexpr Buttons buttonModes[]{
    {0, false, "btn_confirm", nullptr, GOTO_CONFIREM},
    {1, true, "btn_confirm", nullptr, GOTO_CONFIREM},
    {2, true, "btn_goto", "btn_goto", GOTO_GUIDE},
    {3, true, "btn_banding", "btn_bandingPhone", GOTO_BANDING_PHONE},
    {4, true, "btn_share", "btn_share", GOTO_SHARE_TO_PYQ},
    {5, true, "btn_share", "btn_share", GOTO_SHARE},
    {6, true, "btn_goto", "btn_goto", GOTO_WEB},
    {7, true, "btn_goto", "btn_goto", GOTO_LOCAL_WEB},
    {8, true, "btn_goChongzhi", "btn_goChongzhi", GOTO_PAY},
    {9, true, "btn_updateClient", "btn_updateClient", GOTO_UPDATA_CLIENT},
    {12, false, "btn_goto", "btn_goto", GOTO_GUIDE},
};
constexpr Buttons otherMode{-1, false, "btn_confirm", nullptr, GOTO_NOWHERE};

constexpr std::string_view mapScales[]{"mScaleSmall", "mScaleMiddle", "mScaleBig"};

const Buttons& buttonsOf(const StPart& part)
{
    const auto* mode = std::ranges::find(buttonModes, part.cancelBut(), &Buttons::cancelBut);
    return mode == std::end(buttonModes) ? otherMode : *mode;
}

Value rowOf(const Buttons& mode)
{
    const auto like = [](const Value& usual, const char* tag, const char* label = nullptr) {
        return QmBtnPm::getSglBtn(rt::toInt(usual["type"]), label ? say(label) : usual["name"].text(), tag);
    };
    const Value go = like(QmBtnPm::BTN_CONFIRM(), mode.tag, mode.label);
    return mode.canCancel ? QmBtnPm::getAtsBtns(like(QmBtnPm::BTN_CANCEL(), "btn_cancel"), go)
                          : QmBtnPm::getAtsBtns(go);
}

MsgPm::Gen speakerOf(StPart& part)
{
    const bool hR = part.hR(), hF = part.hF();
    const auto& general = part.general();
    const std::string key = part.getGenIconUrl();
    if (key.empty() || (general && Verifying::isVerMsgDefGen() && general->id().text() == "g1340"))
        return MsgPm::getDefGen(MsgPm::GEN_AUTO_CHOSE_BEST, hR, hF);
    if (general) return MsgPm::getGen(general->id(), {}, MsgPm::GEN_AUTO_CHOSE_BEST, hR, hF);
    if (key == "NoneGen") return MsgPm::getNoneGen();
    if (std::ranges::count(mapScales, key)) return MsgPm::getMapScaleGen(key);
    const Key film = key.substr(key.starts_with('@'));
    return AniResource::hasAniKey(film) ? MsgPm::getForceAni(film) : MsgPm::getForceIconUrl(key, hR, hF);
}

void dub(StPart& part)
{
    if (part.dubbingID().empty()) return;
    const std::string sound =
        rt::replaceAll(part.dubbingID(), "[sex]", rt::textOf(part.general() ? part.general()->sex() : 0));
    const bool isCarried = ConPart{"fightSoundEffect", "yinxiao"}(sound).truthy();
    const std::string file = "fight/sound/" + sound + ".mp3";
    SoundManager::instance().PlaySound(isCarried ? sound : file);
}

bool isRecorded(const Value& gotoIndexs, const Value& gotoPars)
{
    const Value extra = gotoIndexs[1];
    return (extra == int(StPart::EXT_RECORD) || extra == int(StPart::EXT_RECORD1)) && gotoPars.size();
}

void share(bool isWithAFriend)
{
    if (Verifying::isShareEnable() && BanHaoVerifying::isShareEnable())
        return WnLoginAne::instance().share(isWithAFriend);
    MsgBoxV1::showMsg(NAME, "请把我们的游戏分享给好友吧！！！！");
}

// Where a button leads, once the story has closed.
void leaveFor(GotoAction action, const Key& guideId, const Value& gotoPars)
{
    std::string address;
    for (int i = 0; i < gotoPars.size(); ++i)
        address += (i ? "." : "") + rt::toText(gotoPars[i]);
    if (action == GOTO_GUIDE) {
        if (WorldMap::currentArea() != UserData::pveKey()) WorldMap::goArea(UserData::pveKey()); // guides speak of it
        TouchGuideManager::show(guideId);
    }
    if (action == GOTO_BANDING_PHONE) Sections::show("BindEmailWin", NAME, rt::record());
    if (action == GOTO_SHARE_TO_PYQ || action == GOTO_SHARE) share(action == GOTO_SHARE);
    if (action == GOTO_WEB) rt::Device::instance().openAddress(address);
    if (action == GOTO_LOCAL_WEB) Sections::show("WebView", NAME, rt::record({{"url", address}}));
    if (action == GOTO_UPDATA_CLIENT) VersionUpdate::cheakSer();
    if (action != GOTO_PAY) return;
    Sections::clearSectionList(false);
    Sections::show("PayList", NAME, rt::record());
}

} // namespace

// --- Life

AtvStoryPlayer::AtvStoryPlayer() : ModWinBase(NAME) {}
AtvStoryPlayer::~AtvStoryPlayer() = default;

Value AtvStoryPlayer::createParam(const Key& missId, const Key& storyId, const Callback& mThreeFun,
                                  const Callback& cancelFun, int startIndex)
{
    const auto telling = rt::make<Telling>();
    if (missId) telling->mission = Mission::ofId(missId);
    telling->story->resetStory(storyId);
    telling->mThreeFun = mThreeFun;
    telling->cancelFun = cancelFun;
    telling->startIndex = startIndex;
    return telling;
}

Value AtvStoryPlayer::createParamWith(const Key& storyId, const Value& words)
{
    const Value param = createParam({}, storyId);
    param.as<Telling>()->words = words;
    return param;
}

rt::Ref<Story> AtvStoryPlayer::story() const { return telling_ ? telling_->story.ref() : nullptr; }

// A story that has ended does not come back when the screens above it go.
bool AtvStoryPlayer::reset(const Value& actPar)
{
    const auto telling = actPar.as<Telling>();
    if (!telling || telling->isComplete) return false;
    telling_ = telling;
    return ModWinBase::reset(actPar);
}

// It comes again after each box, whose answer is what leads on.
void AtvStoryPlayer::initComplete()
{
    if (!std::exchange(telling_->isStart, true)) showStory(telling_->startIndex);
}

// A story of the map that was closed before its end, as when the connection comes back, is told again.
void AtvStoryPlayer::disActPar(const Value& actPar)
{
    const auto telling = actPar.as<Telling>();
    if (!telling || telling->mission || telling->isComplete) return;
    Fight::addBackMapDo(
        rt::record({{"type", "story_play"}, {"storyId", telling->story->id()}, {"words", telling->words}}));
}

void AtvStoryPlayer::disposeFun()
{
    telling_ = nullptr;
    ModWinBase::disposeFun();
}

// --- From part to part

void AtvStoryPlayer::showStory(int index)
{
    const Key storyId = telling_->story->id();
    for (std::set<int> passed; index >= 0;) { // branches that lead to each other would never end
        const auto part = passed.insert(index).second ? telling_->story->getPart(index) : nullptr;
        if (!part) return fail(rt::textOf("剧情 ", storyId.text(), " 缺少第", index, "号消息！！"));
        if (part->type() == StPart::MESSAGE) return showInfo(*part);
        if (part->type() != StPart::BRANCH)
            return fail(
                rt::textOf("不存在的剧情type啊，", storyId.text(), ".", part->partId().text(), ".", part->type()));
        index = holds(*part) ? part->getWinGotoIndex() : part->getLostGotoIndex();
    }
    if (index < StPart::END_ABANDON) return fail(rt::textOf("这个 ", index, " 索引不对啊！"));
    endStory(index);
}

bool AtvStoryPlayer::holds(const StPart& branch) const
{
    for (const Value term : branch.termList().items())
        if (!telling_->mission || !telling_->mission->isTermMatched(rules::keyOf(term))) return false;
    return true;
}

void AtvStoryPlayer::gotoNextStory()
{
    const Value list = telling_->shown.gotoIndexs;
    const int first = rt::toInt(list[0]);
    const int drawn = first < 0 ? first : rt::toInt(list[rt::randomIndex(list.size())]);
    showStory(drawn < 0 ? first : drawn);
}

void AtvStoryPlayer::endStory(int code)
{
    const auto telling = telling_; // which closing lets go of
    const bool isReported = telling->mission && (code == StPart::END_COMPLETE || code == StPart::END_ABANDON);
    if (isReported) {
        const auto send = code == StPart::END_COMPLETE ? &DoMissionAction::dispatchMissCompleteCmd
                                                       : &DoMissionAction::dispatchMissAbortCmd;
        send(telling->mission->id(), telling->cmpExtPms.size() ? telling->cmpExtPms : Value());
    }
    telling->isComplete = true;
    Sections::clearSection(NAME, true);
    if (isReported) WaitingSrvCmd::doSrvCmdUsrDtChgWaiting(9, {"mission"});

    if (code != StPart::END_COMPLETE)
        rt::guarded(NAME, [&] { (code == StPart::END_CONTINUE ? telling->mThreeFun : telling->cancelFun)(); });

    const int extra = rt::toInt(telling->shown.gotoIndexs[1]);
    const Value chained = telling->shown.gotoPars[0];
    if (extra == StPart::EXT_RUN_MISSION && StPart::canDoExtAct(code, extra) && !chained.isNothing())
        WaitingSrvCmd::instance().afterwards([id = rules::keyOf(chained)] { AtvRunning::runUsrMission(id); });
}

void AtvStoryPlayer::fail(const std::string& why)
{
    endStory(StPart::END_CANCEL);
    MsgBoxV1::showMsg(NAME, why);
}

// --- A message

void AtvStoryPlayer::showInfo(StPart& part)
{
    telling_->shown = {.part = rt::Ref(&part)};
    const MsgPm::Option choices = offerChoices(part);
    const std::string text = Languages::getReplaceStr(
        fillStoryWords(part.sText(), telling_->mission ? telling_->mission->id() : Key()), telling_->words);
    const Buttons& mode = buttonsOf(part);
    Question said{.text = text,
                  .title = part.sName(),
                  .speaker = speakerOf(part),
                  .buttons = rowOf(mode),
                  .answer = rt::handler(this, &AtvStoryPlayer::msgBoxBtnClickBtnEvt)};
    if (said.speaker->showType == MsgPm::GEN_FORCE_MAP_SCALE) {
        said.clickOut = ClickOut::CONFIRM;
        return MiniMsgBox::ask(NAME, said);
    }

    const std::vector<Key> cities = part.cityID();
    if (cities.empty()) {
        said.options = choices;
        said.clickOut = telling_->story->isClickOutCancelPlay() ? ClickOut::CANCEL : ClickOut::NOTHING;
        MsgBoxV1::ask(NAME, said);
        refreshCmpTimes();
    } else if (cities.size() == 1) {
        said.city = MsgPm::getCity(cities[0]);
        said.clickOut = mode.canCancel ? ClickOut::CANCEL : ClickOut::CONFIRM;
        MiniMsgBox::ask(NAME, said);
    } else {
        said.path = MsgPm::getMovePath(cities[0], cities[1]);
        MovingMsgBox::ask(NAME, said);
    }
    dub(part);
}

MsgPm::Option AtvStoryPlayer::offerChoices(const StPart& part)
{
    Telling::Shown& shown = telling_->shown;
    if (part.isGotoIndexExist(0) && part.isGotoIndexExist(1)) {
        MsgPm::Opts texts;
        for (int i = 0; part.isGotoIndexExist(i) && part.getSelTxt(i); ++i)
            texts.options.push_back(*part.getSelTxt(i));
        const int preferred = rt::toInt(part.partCfg()["defSel"]);
        shown.slgOptIndex = preferred > 0 && preferred < std::ssize(texts.options) ? preferred : 0;
        const auto choose = [&shown](int index) { shown.slgOptIndex = std::max(index, 0); };
        return MsgPm::getSlgOpts(texts, rt::handler(telling_.get(), choose), shown.slgOptIndex);
    }
    shown.gotoIndexs = part.getDefaultGotoIndexs();
    shown.gotoPars = part.getDefaultGotoPars();
    if (shown.gotoIndexs[1] != int(StPart::EXT_MULTI_CHOICE)) return {};
    const Value set = shown.optionSet = ConStoryBase::instance().getStOpts(rules::keyOf(shown.gotoPars[0]));
    if (!set.isRecord()) return {};
    const auto choose = [&shown](const std::vector<int>& indexes) { shown.multiOpts = indexes; };
    return MsgPm::getCustMultiOpts(set["selItem"], rt::handler(telling_.get(), choose), rt::toInt(set["minSelNum"]),
                                   rt::toInt(set["maxSelNum"]), "", set["autoWrap"].truthy());
}

// How many have completed the mission on this server. It is asked for once, and shown when it has come.
void AtvStoryPlayer::refreshCmpTimes()
{
    if (!telling_ || !telling_->mission) return;
    const auto cmpTimes = GSrvAny::instance().getMissCmpTimes(telling_->mission->id(),
                                                              rt::handler(this, &AtvStoryPlayer::refreshCmpTimes));
    const Value count = rt::record({{"cmpTimes", cmpTimes}});
    MsgBoxV1::instance().setRightUpTF(cmpTimes > 0 ? say("storyPlayer_missCmpNum", count) : "");
}

void AtvStoryPlayer::msgBoxBtnClickBtnEvt(const std::string& tag)
{
    if (!telling_) return;
    const Telling::Shown shown = telling_->shown;
    const Buttons& mode = buttonsOf(*shown.part);
    const GotoAction action = tag == mode.tag || tag == QmBtnPm::BTN_KEY_CONFIRM ? mode.action : GOTO_NOWHERE;
    if (action == GOTO_CONFIREM) {
        noteAnswer(*shown.part);
        return gotoNextStory();
    }
    const Key guideId = textOrEmpty(shown.part->partCfg()["selTxt0"]);
    endStory(StPart::END_CANCEL);
    leaveFor(action, guideId, shown.gotoPars);
}

void AtvStoryPlayer::noteAnswer(const StPart& part)
{
    Telling::Shown& shown = telling_->shown;
    const Value answer = rt::record({{"sId", part.partId()}});
    if (shown.slgOptIndex >= 0) {
        shown.gotoIndexs = part.getGotoIndexs(shown.slgOptIndex);
        shown.gotoPars = part.getGotoPars(shown.slgOptIndex);
        answer.set("optIndex", shown.slgOptIndex);
    } else if (shown.optionSet.isRecord()) {
        const Value chosen = rt::array();
        for (const int index : shown.multiOpts)
            chosen.push(shown.optionSet["selItemId"][index]);
        answer.set("optId", shown.gotoPars[0]);
        answer.set("optSltKeys", chosen);
    }
    if (shown.optionSet.isRecord() || isRecorded(shown.gotoIndexs, shown.gotoPars)) telling_->cmpExtPms.push(answer);
}

} // namespace game
