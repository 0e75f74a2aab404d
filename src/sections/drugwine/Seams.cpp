/*
 * Fills three static handlers of MainShell with functions of the workshop screens; it must run
 * before the shell calls them.
 */
#include "basic/MainShell.h"
#include "sections/Screens.h"
#include "sections/drugwine/DrugWineBox2.h"
#include "sections/drugwine/DrugWineEntry.h"

namespace game {

void fillWorkshopSeams()
{
    MainShell::canDrugOrWine = rt::handler(&DrugWineBox2::canDrugOrWine);
    MainShell::cfAniShowRed2Fun = rt::handler(&DrugWineEntry::cfAniShowRed2Fun);
    MainShell::cfAniShowRed3Fun = rt::handler(&DrugWineEntry::cfAniShowRed3Fun);
}

} // namespace game
