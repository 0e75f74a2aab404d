/*
 * Lets MainShell create the default king without opening the wizard.
 */
#include "basic/MainShell.h"
#include "sections/Screens.h"
#include "sections/createcustgeneral/CreateCustGeneral.h"

namespace game {

void fillKingSeams() { MainShell::createDefaultMaster = rt::handler(&CreateCustGeneral::createDefaultMaster); }

} // namespace game
