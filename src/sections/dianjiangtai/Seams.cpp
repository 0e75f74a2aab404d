#include "basic/MainShell.h"
#include "basic/component/ftTeam/DragFtTeams.h"
#include "core/Sections.h"
#include "sections/Screens.h"
#include "sections/dianjiangtai/DJTMainWindow.h"

namespace game {

namespace {

rt::Ref<rt::Sprite> topContainer() { return Sections::getSecContian(SectionType::TOP).topSprite; }

rt::Value createNormalAreaGens(const rt::Key& area) { return DJTMainWindow::createNormalAreaGens(area); }
bool isRunningMainDJT() { return DJTMainWindow::instance().isRunningMainDJT(); }

} // namespace

void fillRosterSeams()
{
    DragFtTeams::topContainer = rt::handler(&topContainer);
    MainShell::createNormalAreaGens = rt::handler(&createNormalAreaGens);
    MainShell::isRunningMainDJT = rt::handler(&isRunningMainDJT);
}

} // namespace game
