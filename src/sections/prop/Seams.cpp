#include "basic/GameShell.h"
#include "sections/Screens.h"
#include "sections/prop/ObjIconDetail.h"

namespace game {

void fillPropSeams() { GameShell::showObjDetail = rt::handler(&ObjIconDetail::open); }

} // namespace game
