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

// The record has {msg, title, btns, ops: {allOps, default}, showType, forceShowHead, headUrl; genId, or genKey, area
// and masterId; rwdTitle, rwdId, rwdList, and the same for the cost}. Data open the box with such a record alone.
struct MsgBox::Plain final : MsgParam
{
    Plain(const rt::Value& record, const Handler& handler, const rt::Ref<General>& general = {})
        : MsgParam({.msg = textOrEmpty(record["msg"]), .genPm = MsgPm::getNoneGen()}),
          record(record),
          handler(handler),
          general(general)
    {}
    std::string text(const rt::Key& field) const { return textOrEmpty(record[field]); }
    MsgWindow::Row row(const std::string& kind) const
    {
        return {text(kind + "Title"), text(kind + "Id"), record[kind + "List"]};
    }

    const rt::Value record;
    const Handler handler;
    const rt::Ref<General> general;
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

// --- Records

rt::Value recordOf(const std::string& msg, const std::string& title, const rt::Value& btns, const rt::Value& options,
                   int defaultOption)
{
    const rt::Value ops = rt::record({{"allOps", options}, {"default", defaultOption}});
    return rt::record({{"msg", msg}, {"title", title}, {"btns", btns}, {"ops", ops}});
}

void addRow(const rt::Value& record, const std::string& kind, const MsgWindow::Row& row, int showType,
            bool forceShowHead)
{
    record.set(kind + "Title", row.title);
    record.set(kind + "Id", row.id);
    record.set(kind + "List", row.list);
    record.set("showType", showType);
    record.set("forceShowHead", forceShowHead);
}

rt::Ref<General> playersGeneral(const rt::Key& genKey, const rt::Key& area, const std::string& masterId)
{
    if (genKey.text().empty() || area.text().empty() || masterId.empty()) return {};
    return UGenList::instance().getGeneral(MsgBox::NAME, area, masterId, genKey);
}

} // namespace

// --- Asking with plain arguments

void MsgBox::addMsg(Text msg, Id requester, Text title, List btns, List options, int defaultOption,
                    const Handler& handler, Text headUrl, bool forceShowHead, Id addParentName)
{
    if (requester.text().empty()) return;
    const rt::Value record = recordOf(msg, title, btns, options, defaultOption);
    record.set("headUrl", headUrl);
    record.set("forceShowHead", forceShowHead);
    rt::make<Plain>(record, handler)->ask(NAME, requester, addParentName);
}

void MsgBox::addGenMsg(Text msg, Id requester, Text title, List btns, List options, int defaultOption,
                       const Handler& handler, const Speaker& inGenDt, int showType)
{
    if (requester.text().empty()) return;
    const auto& general = inGenDt.general;
    const rt::Value record =
        recordOf(msg, title.empty() && general ? general->name() : title, btns, options, defaultOption);
    record.set("showType", showType);
    rt::make<Plain>(record, handler, general)->ask(NAME, requester);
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
    if (requester.text().empty()) return;
    const rt::Value record = recordOf(msg, title, btns, {}, 0);
    addRow(record, "rwd", {rwdTitle, rwdId, rwdList}, showType, forceShowHead);
    rt::make<Plain>(record, handler, playersGeneral(genId, area, masterId))->ask(NAME, requester);
}

void MsgBox::addGenOptCostMsg(Text msg, Id requester, Text title, Id genId, Id area, Text masterId, List options,
                              int defaultOption, Text costTitle, Id costId, List costList, List btns,
                              const Handler& handler, int showType, bool forceShowHead)
{
    if (requester.text().empty()) return;
    const rt::Value record = recordOf(msg, title, btns, options, defaultOption);
    addRow(record, "cost", {costTitle, costId, costList}, showType, forceShowHead);
    rt::make<Plain>(record, handler, playersGeneral(genId, area, masterId))->ask(NAME, requester);
}

// --- Asking with parts

void MsgBox::showMsg(Id modKeyName, Text msg, const MsgPm::Title& titlePm, const MsgPm::Gen& genPm,
                     const MsgPm::Option& optionPm, const MsgPm::Rwd& rwdPm, const MsgPm::Cost& costPm,
                     const MsgPm::BtnList& btnListPm)
{
    rt::make<MsgParam>(MsgRequest{msg, titlePm, genPm, optionPm, rwdPm, costPm, btnListPm})->ask(NAME, modKeyName);
}

void MsgBox::showConfirmMsg(Id modKeyName, Text msg, const MsgPm::BtnCall& sureCallPm,
                            const MsgPm::BtnCall& cancelCallPm, const MsgPm::Title& titlePm)
{
    MsgRequest request{.msg = msg,
                       .titlePm = titlePm,
                       .btnListPm = MsgParam::confirmButtons(sureCallPm, cancelCallPm, QmBtnPm::NOR_BTN_STYLE_C, 0),
                       .sureCallPm = sureCallPm,
                       .cancelCallPm = cancelCallPm};
    rt::make<MsgParam>(std::move(request))->ask(NAME, modKeyName);
}

// --- Look

rt::Ref<MsgParam> MsgBox::paramOf(const rt::Value& actPar) const
{
    if (actPar.isObject()) return actPar.as<MsgParam>();
    return rt::make<Plain>(actPar, Handler());
}

MsgBox::Plain* MsgBox::plain() const { return dynamic_cast<Plain*>(&param()); }

void MsgBox::refreshUi() { plain() ? refreshType0Ui(*plain()) : refreshDowPubUi(); }

void MsgBox::unsetUi() { MsgWindow::instance().release(true); }

void MsgBox::refreshType0Ui(const Plain& asked)
{
    const auto own = playersGeneral(asked.text("genKey"), asked.text("area"), asked.text("masterId"));
    const auto named = own ? own : General::ofId(asked.text("genId"));
    const int showType = rt::toInt(asked.record["showType"].orElse(MsgWindow::HALF_BODY));
    std::string head = asked.text("headUrl"), title = asked.text("title");
    if (title.empty() && named) title = named->name();
    if (asked.record["forceShowHead"].orElse(true).truthy()) {
        if (head.empty()) head = defaultHead(showType);
        if (title.empty()) title = showType ? defaultTitle() : say("MsgBox_DefTitle");
    }

    auto& window = MsgWindow::instance();
    atNextLogout(rt::handler(&window, &MsgWindow::sclear));
    window.setHandler(rt::handler(this, &MsgBox::clickBtnOptionCallBack));
    if (const auto general = named ? named : asked.general)
        window.resetWinByGen(title, general, showType);
    else
        window.resetWin(title, head, -1, showType);
    const rt::Value ops = asked.record["ops"];
    window.refreshMsg(asked.msg, ops["allOps"].isNothing() && !asked.row("rwd") && !asked.row("cost"));
    window.refreshOptions(ops["allOps"], rt::toInt(ops["default"]));
    window.refreshCost(asked.row("cost"));
    window.refreshRwd(asked.row("rwd"));
    window.refreshBtn(asked.record["btns"]);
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
    if (hasFigure()) keep(rt::make<MsgFigure>(param().genPm->general))->standOn(*downPubWin_);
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
    const rt::Value pressed = asked->record["btns"][button];
    if (pressed["act"].truthy()) Utils::executeCall(pressed["act"]);
    Sections::clearSection(NAME);
    asked->handler(button, option);
    pressed["handler"].function()({option});
}

} // namespace game
