#include "basic/net/logic/Logic212Editor.h"

#include "basic/usrdtsystem/GSrvAny.h"
#include "runtime/value/Convert.h"

namespace game {

bool Logic212Editor::exeCom(const rt::Key&, const rt::Key&, const rt::Value& value)
{
    const bool isOfMission = value["type"] == 0 && value["anyType"] == 0;
    if (isOfMission) GSrvAny::instance().resetMissCmpTimes(rt::toText(value["missId"]), rt::toInt64(value["num"]));
    return true;
}

} // namespace game
