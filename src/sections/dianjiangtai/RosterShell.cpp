#include "sections/dianjiangtai/RosterShell.h"

#include "basic/usrdtsystem/general/General.h"
#include "core/Sections.h"

namespace game {

void showGenXZWindow(const rt::Ref<General>& general, int tlLmt)
{
    const rt::Key restBox{"GeneralXiuZhengBox"};
    const int mostRests = rt::toInt(ConGenBase::instance().getGenBasicKeyVal("generalTLMAXTimes", 4));
    if (Sections::getSectionFromSecList(restBox)) return;
    if (general->tl() < tlLmt && general->genAct().xiuzhengTimes() < mostRests)
        Sections::actSection(restBox, RosterShell::createGeneralXiuZhengBoxParam(general, {}), "DianJiangTai");
}

} // namespace game
