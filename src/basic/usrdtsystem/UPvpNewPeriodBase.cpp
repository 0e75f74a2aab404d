/*
 * Builds a rules::Season from the settings, the period record and a time stamp for each question,
 * so an answer never rests on an older season.
 */
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"

#include "basic/language/Languages.h"
#include "basic/usrdtsystem/AreaDt.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "runtime/value/Text.h"
#include "utils/user/RootKey.h"

namespace game {

rt::Value UPvpNewPeriodBase::getPvpPeriodData() const
{
    static const rt::Key pvpPeriodObj{"pvpPeriodObj"};
    return AreaDt::instance().getKeysVal(UserData::pvpKey(), RootKey::BASIC, pvpPeriodObj);
}

std::string UPvpNewPeriodBase::getPvpPeriodTip() const
{
    const auto now = season();
    std::string tip = Languages::getLanguage("pvpPeriodTip");
    int place = 0;
    // The three numbers fill [num0], [num1] and [num2] in this order, each at its first place
    // only, so a translation may arrange them freely.
    for (const int number : {now.periodNumber(), now.dayNumber(), now.seasonDayNumber()})
        tip = rt::replaceFirst(tip, rt::textOf("[num", place++, "]"), rt::textOf(number));
    return tip;
}

bool UPvpNewPeriodBase::isPvpPushTime() const
{
    const auto now = season();
    // Relies on the order of Season's states: those after NO_LIMIT_FIGHT give no reminder.
    return now.state() <= NPVP_STATE_NO_LIMIT_FIGHT && now.secondsToDeclareWar() > 0;
}

rules::Season UPvpNewPeriodBase::season(std::int64_t ts) const
{
    return {ConPvpBase::instance().getPvpConfig(), getPvpPeriodData(), ts ? ts : gTimerBase->getTimeStamp(),
            gTimerBase->calendar()};
}

} // namespace game
