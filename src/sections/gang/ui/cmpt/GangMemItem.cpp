#include "sections/gang/ui/cmpt/GangMemItem.h"

#include "basic/language/Say.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/rules/Guilds.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "runtime/display/TextMarkup.h"
#include "sections/gang/GangMainDetailWindow.h"
#include "sections/gang/ui/mod/AppointWindow.h"
#include "sections/message/MsgBox.h"
#include "sections/user/UsrDetail.h"
#include "utils/user/UserData.h"

namespace game {

namespace {
using Ui = UiBaseConfig;
constexpr int red = QmBtnPm::COLOR_RED;
} // namespace

void GangPersonRow::showPerson(const std::string& uid)
{
    if (std::exchange(uid_, uid) == uid) return;
    setOwn(uid == UserData::uid());
    head_ = PlayerHead::borrow(uid, CirIconBase::SIZE_TYPE1);
    head_->setShowCityNum(false);
    head_->setMouseEvtFun(rt::handler(
        this, [this] { Sections::show(UsrDetail::NAME, GangMemItem::NAME, UsrDetail::createNormalParam(uid_)); }));
    centreIn(*head_, {Ui::leftGap3(), 0, head_->width() + Ui::leftGap3(), folded().height});
    addChild(head_.ref());
    name_ = PName::borrow();
    name_->resetPlayerName(uid, PName::STYLE_GANG_LIST_BAR_NAME);
    putRightOf(*name_, *head_, Ui::leftGap2());
    addChild(name_.ref());
}

// --- A member

GangMemItem::GangMemItem()
    : post_(makeText(QmTFStyle::Gang_ListTF, "")),
      score_(makeText(QmTFStyle::Gang_ListTF, "", 2))
{
    addChild(post_);
    addChild(score_);
}

void GangMemItem::resetItem(const std::string& uid, const rt::Value& memObj, const rt::Key& gangId)
{
    showPerson(uid);
    gangId_ = gangId;
    position_ = rt::toInt(memObj["type"]);
    const rt::Rect row = folded();
    post_->setType(position_ == Gang::MEMBER ? 2 : 3);
    post_->setText(gang::positionName(position_));
    centreIn(*post_, {row.width * 0.56, 0, 0, row.height});
    score_->setText(sayNum("Gang_Contribution", rt::toInt(memObj["score"])));
    centreIn(*score_, {row.width - Ui::leftGap2() - score_->width(), 0, score_->width(), row.height});
}

std::vector<GangRow::Action> GangMemItem::actions()
{
    if (gangId_.text() != UGang::instance().gangId()) return {};
    const auto may = [&](const char* right) { return GGangList::instance().judgePow(right, gangId_); };
    const int mine = UGang::instance().myType();
    std::vector<Action> all;
    if (usrId() == UserData::uid()) {
        if (mine != Gang::MASTER && may(GGangList::EXITPOW))
            all.push_back(asking("exit", "Gang_btnExit", "Gang_AskExit", &DoGangAction::kickOrExitGang));
        if (may(GGangList::DISPOW))
            all.push_back(asking("dissolve", "Gang_btnDissolve", "Gang_AskDissolve",
                                 [](const std::string&) { DoGangAction::dissolveGang(); }));
        return all;
    }

    const auto appoint = [this] {
        Sections::show(AppointWindow::NAME, GangMainDetailWindow::NAME, AppointWindow::createParam(usrId()));
    };
    if (position_ != Gang::MASTER && may(GGangList::APPOINTPOW))
        all.push_back({"appoint", "Gang_btnAppoint", rt::handler(this, appoint)});
    if (position_ != Gang::MASTER && may(GGangList::TRANMASTERPOW))
        all.push_back(asking("handOver", "Gang_btnHandOver", "Gang_AskHandOver", &DoGangAction::tranMaster));
    if (position_ > mine && may(GGangList::KICKMEM))
        all.push_back(asking("kick", "Gang_btnKick", "Gang_AskKick", &DoGangAction::kickOrExitGang));
    if (position_ == Gang::MASTER && mine == Gang::DEPUTY &&
        rules::guilds::hasStayedAway(person().loginTs(), person().logoutTs(), now()))
        all.push_back(asking("retake", "Gang_btnRetake", "Gang_AskRetake", &DoGangAction::retakeMaster));
    return all;
}

// By the time of the answer a push may have given this row to somebody else, or ended it.
GangRow::Action GangMemItem::asking(const char* label, const char* text, const char* question,
                                    void (*send)(const std::string& uid))
{
    const auto ask = [this, text, question, send] {
        const rt::Value holes = rt::record({{"name", rt::plainText(person().nickName())}});
        MsgBox::ask(NAME, {.text = say(question, holes),
                           .title = say(text),
                           .confirm = {rt::handler(&UGang::instance(), [send, uid = usrId()] { send(uid); })}});
    };
    return {label, text, rt::handler(this, ask), red};
}

// --- An applicant

GangApplyItem::GangApplyItem()
{
    const auto answer = [this](int type) {
        return rt::handler(this, [this, type] { DoGangAction::dealApply(usrId(), type); });
    };
    addButtons(*this, {{"agree", "Gang_btnAgree", answer(0)}, {"deny", "Gang_btnDeny", answer(1), red}},
               (folded().height - Ui::ButtonE_H()) / 2);
}

} // namespace game
