#include "sections/dianjiangtai/RestOffer.h"

#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/general/GeneralXiuZhengBox.h"

namespace game {

void showGenXZWindow(const rt::Ref<General>& general, int tlLmt)
{
    using Box = GeneralXiuZhengBox;
    if (Sections::getSectionFromSecList(Box::NAME)) return;
    if (general->tl() < tlLmt && general->genAct().xiuzhengTimes() < rules::restsADay.in(clientTables()))
        Sections::actSection(Box::NAME, Box::createParam(general->area(), general->genKey(), general), "DianJiangTai");
}

} // namespace game
