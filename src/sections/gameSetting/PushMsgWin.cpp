#include "sections/gameSetting/PushMsgWin.h"

#include "basic/language/Say.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "component/UiBaseConfig.h"
#include "sections/gameSetting/Switch.h"
#include "utils/Cookie.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// Keys of the player's settings, and of their texts.
constexpr std::string_view notInReviews = "PushMsg_Jpsx";
constexpr std::string_view cookieNodeArr[]{"PushMsg_CityTax",   "PushMsg_DrugWine", "PushMsg_LiveTask", notInReviews,
                                           "PushMsg_MonthCard", "PushMsg_DianMao",  "PushMsg_GenTask"};

} // namespace

PushMsgWin::PushMsgWin() : SheetBox(NAME, {TopBars::WEALTH_AND_HEAD, BotBarType::NONE}) {}
PushMsgWin::~PushMsgWin() = default;

void PushMsgWin::initEvtFun()
{
    SheetBox::initEvtFun();
    atEnd(whenLeaving(rt::handler(this, &PushMsgWin::store)));
}

SheetBox::Look PushMsgWin::draw(Sheet& sheet)
{
    sheet.text(say("PushMsgBoxTip"));
    OptionButton::setGroupMulti(NAME, true);
    OptionButton::setGroupMaxSltNum(NAME, -1);
    for (const std::string_view key : cookieNodeArr) {
        if (key == notInReviews && BanHaoVerifying::gameSetHide()) continue;
        const auto box = sheet.add(makeOption(std::string(key), say(key), NAME));
        box->tag = boxes_.size();
        sheet.put(*box, sheet.left() + Ui::leftGap1(), boxes_.empty() ? Ui::verSpace2() : Ui::textVerSpace1());
        boxes_.emplace_back(key, box);
    }
    for (const auto& [key, box] : boxes_)
        box->setSelected(storedChoice(Cookie::user(), key, 1) != 0);
    return {.title = say("pushMsgTip"), .buttons = ownButtons(false)};
}

void PushMsgWin::stopCurModFun()
{
    store();
    boxes_.clear();
    SheetBox::stopCurModFun();
}

void PushMsgWin::store() const
{
    for (const auto& [key, box] : boxes_)
        Cookie::user().set(key, int(box->selected()));
    Cookie::flush();
}

} // namespace game
