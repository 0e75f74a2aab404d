#include "basic/usrdtsystem/UMail.h"

#include "basic/ApplicationConfigure.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/PeiConfig.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/verifying/Verifying.h"
#include "utils/Notice.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr int citiesForRedPoint = 6;

// A list in a mail's terms, and what of this client must stand in it.
constexpr std::pair<const char*, const char*> listedTerms[]{
    {"source", "source"}, {"sys", "plantform"}, {"gametype", "game"}};

} // namespace

// --- Life

void UMail::initFun()
{
    UDtBase::initFun();
    forceReqtRefreshMailList();
}

void UMail::initEvtFun()
{
    UDtBase::initEvtFun();
    listen(Logic107Editor::USR_MAIL_DATA_REFRESH, rt::handler(this, &UMail::onPush));
}

void UMail::disposeFun()
{
    serverMail_ = {};
    personalMail_ = {};
    usrMailRecord_ = {};
    litterMailPrize_.clear();
    refreshMailVec();
    UDtBase::disposeFun();
}

// --- The server

Value UMail::Group::request() const
{
    const Value held = rt::record();
    for (const auto& [id, mail] : mailList.entries())
        held.set(id, 1);
    return rt::record({{"timeStamp", rt::toInt64(timeStamp)}, {"mailList", held}});
}

void UMail::forceReqtRefreshMailList() const
{
    if (running()) DoMailAction::dispatchRfMailListCmd(serverMail_.request(), personalMail_.request());
}

bool UMail::Group::merge(const Value& pushed)
{
    bool isChanged = false;
    for (const auto& [id, mail] : pushed["mailList"].entries()) {
        if (mail.truthy() && !isMailMatchExtTerms(mail)) continue;
        mailList.set(id, mail.orFalsy({}));
        isChanged = true;
    }
    if (pushed["timeStamp"].truthy()) timeStamp = pushed["timeStamp"];
    return isChanged;
}

void UMail::onPush(const Key&, const Value& news)
{
    const int kind = rt::toInt(news["type"]);
    if (kind == WEB_MAIL_CHANGED) return forceReqtRefreshMailList();
    if (kind != REFRESH_TOTAL_MAIL_GROUP && kind != MAIL_RECORD_CHANGED) return;
    usrMailRecord_ = news["usrMailRecord"];
    if (kind == REFRESH_TOTAL_MAIL_GROUP) {
        const bool isServerChanged = serverMail_.merge(news["serverMail"]);
        if (personalMail_.merge(news["persionalMail"]) || isServerChanged) refreshMailVec();
    }
    Notice::dispatchEvent(MAIL_VEC_CHANGE);
}

// --- Which mails are his

bool UMail::isMailMatchExtTerms(const Value& mailObj)
{
    const Value terms = mailObj["extLmtObj"];
    if (terms["ver"].truthy() && terms["par"].truthy() &&
        !PeiConfig::compare(rt::array({ApplicationConfigure::CLIENT_VER, terms["par"], terms["ver"]})))
        return false;
    for (const auto& [list, fact] : listedTerms)
        if (terms[list].isArray() && terms[list].indexOf(PeiConfig::getValue(fact)) < 0) return false;
    return gTimerBase->getTimeStamp() >= rt::toInt64(terms["showTime"]);
}

bool UMail::isMailTimeStampLegal(const Value& mailObj)
{
    const std::int64_t registered = ULogin::instance().getRegTimeStamp();
    return rt::toInt64(mailObj["timeStamp"]) >= registered || rt::toInt64(mailObj["realTimeStamp"]) >= registered;
}

// --- The lists

void UMail::refreshMailVec()
{
    normal_.reset();
    guide_.reset();
    total_.clear();
    std::erase_if(views_, [&](const auto& row) {
        return !serverMail_.mailList.has(row.first) && !personalMail_.mailList.has(row.first);
    });

    const auto viewOf = [&](const Key& id, const Value& mailObj, int mainType) {
        rt::Borrowed<Mail>& view = views_[id];
        if (!view) view = Mail::borrow(NAME);
        view->resetMail(id, mailObj, mainType);
        return view.ref();
    };
    for (const auto& [id, mail] : serverMail_.mailList.entries())
        if (Verifying::isPubMailEnable() && !personalMail_.mailList.has(id) && isMailTimeStampLegal(mail))
            total_.push_back(viewOf(id, mail, Mail::OF_SERVER));
    for (const auto& [id, mail] : personalMail_.mailList.entries())
        total_.push_back(viewOf(id, mail, Mail::PERSONAL));
    sortMailVec();
}

void UMail::sortMailVec()
{
    for (const auto& mail : total_) {
        const double time = rt::toNumber(mail->mailObj()["extLmtObj"]["showTime"].orFalsy(mail->realTimeStamp()));
        mail->sortPow = time + (mail->r() ? 1e16 : 2e16) + mail->pow() * 1e10;
    }
    std::ranges::stable_sort(total_, std::greater(), [](const auto& mail) { return mail->sortPow; });
}

const UMail::MailVec& UMail::cut(std::optional<MailVec>& list, bool ofGuide)
{
    if (!list)
        std::ranges::copy_if(total_, std::back_inserter(list.emplace()),
                             [&](const auto& mail) { return bool(mail->isSpecialGuideMiss()) == ofGuide; });
    return *list;
}

rt::Ref<Mail> UMail::getMail(const Key& id) const
{
    const auto found = views_.find(id);
    return found == views_.end() ? nullptr : found->second.ref();
}

// --- What others ask

bool UMail::isMailBtnRedPoint() const
{
    if (!running() || uCityBase->getUsrCityNum() < citiesForRedPoint) return false;
    for (const Group* group : {&serverMail_, &personalMail_})
        for (const auto& [id, mail] : group->mailList.entries()) {
            const bool counts = group == &serverMail_ || !isSpecialGuideMiss(rt::toInt(mail["type"]));
            if (counts && !isRead(id) && isMailTimeStampLegal(mail)) return true;
        }
    return false;
}

rt::Ref<Mail> UMail::getFirstUnreadMail()
{
    const auto found = std::ranges::find_if(normalMailVec(), [](const auto& mail) { return !mail->r(); });
    return found == normalMailVec().end() ? nullptr : *found;
}

int UMail::isRwdMailWaitingGet()
{
    return std::ranges::any_of(normalMailVec(), [](const auto& mail) {
        return mail->mainType() == Mail::PERSONAL && mail->type() == TYPE_RWD;
    });
}

} // namespace game
