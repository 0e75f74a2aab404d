#include "sections/gang/ui/mod/AppointWindow.h"

#include "basic/component/splitComponent/SplitStyle.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/rules/Tables.h"
#include "utils/Log.h"

namespace game {

AppointWindow::AppointWindow()
    : GangPopup({NAME, "Title_Appoint", "btn_DownPov", SplitStyle::LINE_H2, true, false, "appoint"})
{}

bool AppointWindow::reset(const rt::Value& actPar)
{
    release(); // its words depend on the position
    targetUid_ = rules::textOrEmpty(actPar["targetUid"]);
    const auto own = gang::own();
    const rt::Value position = own ? own->memList()[targetUid_]["type"] : rt::Value();
    position_ = position.isInt() ? std::optional(rt::toInt(position)) : std::nullopt;
    if (!position_) Log::save(NAME, "获取对方职务异常");
    return GangPopup::reset(actPar);
}

void AppointWindow::addContent(AutoTypeSet& rows)
{
    addText(rows, say(position_ == Gang::MEMBER ? "Win_Appoint_Up" : "Win_Appoint_Down"));
}

std::string AppointWindow::confirmText() const
{
    return position_ == Gang::MEMBER ? say("btn_UpPov") : GangPopup::confirmText();
}

void AppointWindow::confirm()
{
    if (position_)
        DoGangAction::appointDeputyMaster(targetUid_, position_ == Gang::DEPUTY ? Gang::MEMBER : Gang::DEPUTY);
    close();
}

} // namespace game
