/*
 * Looks up the missions a module requires and calls it closed at the first incomplete one,
 * counting from the end of the list.
 */
#include "basic/usrdtsystem/GModuleOpen.h"

#include "basic/GameShell.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/verifying/Verifying.h"

namespace game {

bool GModuleOpen::isModuleOpened(const rt::Key& module, bool msgIfNot) const
{
    if (Verifying::isModOpenForce()) return true;
    const rt::Value lock = ConPart{"moduleOpening"}(module), missions = lock["storyId"];
    // An empty list starts i at -1, so the loop is skipped and the module is open.
    for (int i = missions.size() - 1; i >= 0; --i) {
        if (UMission::instance().isMissComplete(rt::toText(missions[i]))) continue;
        if (msgIfNot && lock["tips"].truthy()) GameShell::showMsg(rt::toText(lock["tips"]), NAME, {});
        return false;
    }
    return true;
}

} // namespace game
