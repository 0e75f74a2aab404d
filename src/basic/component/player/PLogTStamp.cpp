/*
 * Draws one line from the online state and the matching timestamp each time the base calls for a
 * refresh.
 */
#include "basic/component/player/PLogTStamp.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "component/UiBaseConfig.h"

namespace game {

// The base asks for this before each drawing; while not showing, the height stands in.
double PLogTStamp::width() const { return showing() ? 0.25 * UiBaseConfig::stageW() : height(); }

void PLogTStamp::refreshUi()
{
    const bool isOnline = usrInfo()->getOnLineState() > 0;
    // Online picks the login time, otherwise the logout time; the sentence below must follow the
    // same choice.
    const auto since =
        rt::record({{"durName", GDate::getTimeOffsetPtName(isOnline ? usrInfo()->loginTs() : usrInfo()->logoutTs())}});
    showText(QmTFStyle::Intro_TF, 4,
             isOnline ? say("usrDetail_lastLoginTime", since) : say("usrDetail_lastLogoutTime", since));
}

} // namespace game
