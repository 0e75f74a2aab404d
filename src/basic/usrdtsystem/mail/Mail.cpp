/*
 * Turns a stored mail record into display texts and buttons; resetMail() sets the record that the
 * getters read on each call, while the read mark comes from UMail.
 */
#include "basic/usrdtsystem/mail/Mail.h"

#include "basic/language/Languages.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UMail.h"
#include "runtime/display/TextMarkup.h"

namespace game {

void Mail::resetMail(const rt::Key& id, const rt::Value& mailObj, int mainType)
{
    id_ = id;
    mailObj_ = mailObj;
    mainType_ = mainType;
}

int Mail::isSpecialGuideMiss() const { return UMail::isSpecialGuideMiss(type()); }

bool Mail::r() const { return UMail::instance().isRead(id_); }

std::string Mail::shown(const rt::Key& field) const
{
    const std::string text = mailObj_[field].text();
    // Mail from a player loses its markup, so only a mail without a sender can style its text.
    return sender().empty() ? text : rt::plainText(text);
}

std::string Mail::dateText() const { return GDate::getTsDateName(realTimeStamp(), GDate::STYLE_MYuedRi_hhMhmm); }

std::string Mail::validityText() const
{
    const std::int64_t today = gTimerBase->getCustTimeStamp(GTimer::TSTYPE_DAY_START);
    // Whole days from midnight: 10:00 today plus 86400 seconds gives 122400 / 86400 = 1, and an
    // end later today gives 0.
    const std::int64_t days = (timeStamp() + dur() - today) / GTimer::TOTAL_DAY_SECONDS;
    return days ? Languages::getLanguage("Mail_ExpiredTime", rt::record({{"num", days}}))
                : Languages::getLanguage("Mail_ImmediateExpire");
}

rt::Value Mail::button() const
{
    // A mail without buttons of its own gets those of its type.
    return mailObj_["button"].size() ? mailObj_["button"] : rules::Mails::usualButtons(type());
}

} // namespace game
