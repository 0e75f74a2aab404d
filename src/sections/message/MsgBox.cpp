#include "sections/message/MsgBox.h"

#include "basic/Logout.h"
#include "basic/component/msg/MsgWindow.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "core/Sections.h"
#include "utils/Utils.h"

namespace game {

const rt::Key MsgBox::NAME{"MsgBox"};

// A question in MsgWindow, which tells its buttons by their places.
struct MsgBox::Plain final : MsgParam
{
    Plain(Question question, const rt::Value& btns, const Handler& handler)
        : MsgParam(std::move(question)),
          btns(btns.size() > 0 ? btns : placed(buttons)),
          handler(handler)
    {}
    static rt::Value placed(const rt::Value& row)
    {
        const rt::Value buttons = QmBtnPm::copyBtnArrPm(row)["btnPmObjVec"];
        for (const rt::Value& button : buttons.items())
            button.erase("tag");
        return buttons;
    }
    std::string tagOf(int button) const
    {
        return button < 0 ? BTN_CANCEL : rt::toText(buttons["btnPmObjVec"][button]["tag"]);
    }

    const rt::Value btns; // records, as addMsg takes them
    const Handler handler;
};

namespace {

enum ButtonKind
{
    SURE,
    CANCEL
};

// --- The adviser

rt::Ref<General> aide() { return General::ofId(textOrEmpty(ConBasicPubBase::instance().getBasicPubKeyVal("aide"))); }

std::string defaultHead(int showType)
{
    if (showType != MsgWindow::HEAD) return MsgPm::DEF_GEN_ID().text();
    return aide() ? aide()->iconUrl() : MsgWindow::DEFAULT_HEAD;
}

std::string defaultTitle() { return aide() ? aide()->name() : "军师"; }

// --- Plain arguments as parts

// A general, or else the adviser, or else nobody.
MsgPm::Gen speakerOf(const rt::Ref<General>& general, int showType, bool isAdviser, const std::string& picture = "")
{
    const auto speaker = MsgPm::getNoneGen();
    if (general || isAdviser)
        speaker->showType = showType == MsgWindow::HEAD ? MsgPm::GEN_FORCE_ICON : MsgPm::GEN_AUTO_CHOSE_BEST;
    speaker->general = general;
    speaker->iconUrl = picture;
    return speaker;
}

rt::Ref<General> playersGeneral(const rt::Key& genKey, const rt::Key& area, const std::string& masterId)
{
    if (genKey.text().empty() || area.text().empty() || masterId.empty()) return {};
    return UGenList::instance().getGeneral(MsgBox::NAME, area, masterId, genKey);
}

rt::Value recordsOf(const std::vector<std::string>& options)
{
    const rt::Value records = rt::array();
    for (const auto& option : options)
        records.push(rt::record({{"info", option}}));
    return records;
}

MsgPm::Option choiceOf(const rt::Value& options, int chosen)
{
    if (options.size() == 0) return {};
    MsgPm::Opts texts;
    for (const auto& option : options.items())
        texts.options.push_back(rt::toText(option["info"].orElse("")));
    return MsgPm::getSlgOpts(std::move(texts), {}, chosen);
}

MsgPm::Rwd rewardOf(const std::string& title, const rt::Key& id, const rt::Value& list)
{
    if (id.text().empty() && list.isNothing()) return {};
    const auto reward = id.text().empty() ? MsgPm::getCustRwd(list) : MsgPm::getIndexRwd(id);
    reward->title = title;
    return reward;
}

MsgPm::Cost costOf(const std::string& title, const rt::Key& id, const rt::Value& list)
{
    if (id.text().empty() && list.isNothing()) return {};
    return id.text().empty() ? MsgPm::getCustCost(list, title) : MsgPm::getIndexCost(id, title);
}

// Data open the box with a record {msg, title, btns, ops: {allOps, default}, showType, forceShowHead, headUrl; genId,
// or genKey, area and masterId; rwdTitle, rwdId, rwdList, and the same for the cost}.
Question questionOfRecord(const rt::Value& record)
{
    const auto text = [&](const char* field) { return textOrEmpty(record[field]); };
    const auto own = playersGeneral(text("genKey"), text("area"), text("masterId"));
    const int showType = rt::toInt(record["showType"].orElse(MsgWindow::HALF_BODY));
    const bool isAdviser = record["forceShowHead"].orElse(true).truthy();
    return {.text = text("msg"),
            .title = text("title"),
            .speaker = speakerOf(own ? own : General::ofId(text("genId")), showType, isAdviser, text("headUrl")),
            .options = choiceOf(record["ops"]["allOps"], rt::toInt(record["ops"]["default"])),
            .reward = rewardOf(text("rwdTitle"), text("rwdId"), record["rwdList"]),
            .cost = costOf(text("costTitle"), text("costId"), record["costList"])};
}

} // namespace

// --- Asking

void MsgBox::askPlain(Id requester, Question question, List btns, const Handler& handler, Id addParentName)
{
    if (requester.text().empty()) return;
    rt::make<Plain>(std::move(question), btns, handler)->ask(NAME, requester, addParentName);
}

void MsgBox::ask(Id requester, Question question)
{
    const bool isAboutGoods = question.reward || question.cost;
    if (!question.speaker) question.speaker = speakerOf({}, MsgWindow::HALF_BODY, !isAboutGoods);
    askPlain(requester, std::move(question));
}

void MsgBox::addMsg(Text msg, Id requester, Text title, List btns, List options, int defaultOption,
                    const Handler& handler, Text headUrl, bool forceShowHead, Id addParentName)
{
    const auto speaker = speakerOf({}, MsgWindow::HALF_BODY, forceShowHead, headUrl);
    askPlain(requester, {.text = msg, .title = title, .speaker = speaker, .options = choiceOf(options, defaultOption)},
             btns, handler, addParentName);
}

void MsgBox::addGenMsg(Text msg, Id requester, Text title, List btns, List options, int defaultOption,
                       const Handler& handler, const Speaker& inGenDt, int showType)
{
    const auto speaker = speakerOf(inGenDt.general, showType, true);
    askPlain(requester, {.text = msg, .title = title, .speaker = speaker, .options = choiceOf(options, defaultOption)},
             btns, handler);
}

void MsgBox::addConfirmMsg(Text msg, Id requester, Text title, const OptionHandler& confirmHandler,
                           const OptionHandler& cancelHandler, const rt::Ref<General>& general, List options,
                           int defaultOption, int showType)
{
    const auto answer = [=](int button, int option) {
        if (button == 0) cancelHandler(option);
        if (button == 1) confirmHandler(option);
    };
    const rt::Value buttons = rt::array({rt::record({{"bType", CANCEL}}), rt::record({{"bType", SURE}})});
    addGenMsg(msg, requester, title, buttons, options, defaultOption, rt::handler(&instance(), answer), general,
              showType);
}

void MsgBox::addGenRwdMsg(Text msg, Id requester, Text title, Id genId, Id area, Text masterId, Text rwdTitle, Id rwdId,
                          List rwdList, List btns, const Handler& handler, int showType, bool forceShowHead)
{
    const auto speaker = speakerOf(playersGeneral(genId, area, masterId), showType, forceShowHead);
    askPlain(requester, {.text = msg, .title = title, .speaker = speaker, .reward = rewardOf(rwdTitle, rwdId, rwdList)},
             btns, handler);
}

void MsgBox::addGenOptCostMsg(Text msg, Id requester, Text title, Id genId, Id area, Text masterId, List options,
                              int defaultOption, Text costTitle, Id costId, List costList, List btns,
                              const Handler& handler, int showType, bool forceShowHead)
{
    askPlain(requester,
             {.text = msg,
              .title = title,
              .speaker = speakerOf(playersGeneral(genId, area, masterId), showType, forceShowHead),
              .options = choiceOf(options, defaultOption),
              .cost = costOf(costTitle, costId, costList)},
             btns, handler);
}

void MsgBox::showMsg(Id modKeyName, Text msg, const MsgPm::Title& titlePm, const MsgPm::Gen& genPm,
                     const MsgPm::Option& optionPm, const MsgPm::Rwd& rwdPm, const MsgPm::Cost& costPm,
                     const MsgPm::BtnList& btnListPm)
{
    rt::make<MsgParam>(questionOf(msg, titlePm, genPm, optionPm, rwdPm, costPm, btnListPm))->ask(NAME, modKeyName);
}

void MsgBox::showConfirmMsg(Id modKeyName, Text msg, const MsgPm::BtnCall& sureCallPm,
                            const MsgPm::BtnCall& cancelCallPm, const MsgPm::Title& titlePm)
{
    Question question = questionOf(msg, titlePm, {}, {}, {}, {});
    rt::make<MsgParam>(confirmationOf(sureCallPm, cancelCallPm, std::move(question)))->ask(NAME, modKeyName);
}

// --- Look

rt::Ref<MsgParam> MsgBox::paramOf(const rt::Value& actPar) const
{
    if (actPar.isObject()) return actPar.as<MsgParam>();
    return rt::make<Plain>(questionOfRecord(actPar), actPar["btns"], Handler());
}

MsgBox::Plain* MsgBox::plain() const { return dynamic_cast<Plain*>(&param()); }

void MsgBox::refreshUi() { plain() ? refreshType0Ui(*plain()) : refreshDowPubUi(); }

void MsgBox::unsetUi() { MsgWindow::instance().release(true); }

void MsgBox::refreshType0Ui(const Plain& asked)
{
    const auto& speaker = *asked.speaker;
    const bool isHead = speaker.showType == MsgPm::GEN_FORCE_ICON || speaker.showType == MsgPm::GEN_FORCE_ICON_URL;
    const int showType = isHead ? MsgWindow::HEAD : MsgWindow::HALF_BODY;
    std::string head = speaker.iconUrl.text(), title = asked.headline();
    if (speaker.showType != MsgPm::GEN_NONE) {
        if (head.empty()) head = defaultHead(showType);
        if (title.empty()) title = showType ? defaultTitle() : say("MsgBox_DefTitle");
    }

    auto& window = MsgWindow::instance();
    atNextLogout(rt::handler(&window, &MsgWindow::sclear));
    window.setHandler(rt::handler(this, &MsgBox::clickBtnOptionCallBack));
    if (speaker.general)
        window.resetWinByGen(title, speaker.general, showType);
    else
        window.resetWin(title, head, -1, showType);
    window.refreshMsg(asked.text, !asked.options && !asked.reward && !asked.cost);
    if (asked.options) window.refreshOptions(recordsOf(asked.options->options), asked.options->selectIndex);
    if (const auto& cost = asked.cost) window.refreshCost({cost->title, cost->costId, cost->custCostArr});
    if (const auto& reward = asked.reward) window.refreshRwd({reward->title, reward->rwdId, reward->custRwdArr});
    window.refreshBtn(asked.btns);
    topSprite()->addChild(rt::Ref(&window));
    window.showAnim(WinFrame::OPEN); // which a frame does once
}

void MsgBox::refreshDowPubUi()
{
    if (!downPubWin_) {
        downPubWin_ = DownPubWin::borrow();
        atNextLogout(rt::handler(this, [this] { downPubWin_.reset(); }));
    }
    FrameContents contents = frameContents({.maxHeight = downPubWin_->getAutoSetMinHeight()});
    contents.close = rt::handler(this, [this] { clickKeyBtnEvent(BTN_CANCEL); });
    downPubWin_->open(*topSprite(), contents);
    if (hasFigure()) keep(rt::make<MsgFigure>(param().speaker->general))->standOn(*downPubWin_);
}

// --- The answer

bool MsgBox::tryDoEscapeEvtFun()
{
    plain() ? clickBtnOptionCallBack(-1, -1) : clickKeyBtnEvent(BTN_CANCEL);
    return true;
}

void MsgBox::clickBtnOptionCallBack(int button, int option)
{
    const rt::Ref<Plain> asked(plain());
    const rt::Value pressed = asked->btns[button];
    if (pressed["act"].truthy()) Utils::executeCall(pressed["act"]);
    Sections::clearSection(NAME);
    asked->handler(button, option);
    pressed["handler"].function()({option});
    asked->tell(asked->tagOf(button), option);
}

} // namespace game
