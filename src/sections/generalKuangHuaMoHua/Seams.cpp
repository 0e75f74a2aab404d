#include "basic/shells/GeneralShell.h"
#include "sections/Screens.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"

namespace game {

void fillTransformationSeams()
{
    GeneralShell::refreshTransformation =
        rt::handler(&KuangHuaMoHuaManager::instance(), &KuangHuaMoHuaManager::refresh);
}

} // namespace game
