#include "sections/Screens.h"
#include "sections/help/HelpView.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillHelpSeams()
{
    MainBtn::add({.key = "help", .param = [] { return HelpView::createParam("worldMap"); }});
    MainBtn::add({.key = "libaoma"});
}

} // namespace game
