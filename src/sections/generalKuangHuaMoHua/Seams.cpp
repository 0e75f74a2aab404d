#include "basic/shells/GeneralShell.h"
#include "sections/Screens.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillTransformationSeams()
{
    GeneralShell::refreshTransformation =
        rt::handler(&KuangHuaMoHuaManager::instance(), &KuangHuaMoHuaManager::refresh);
    for (const char* key : {"mohuage", "kuanghuage", "nvguanxueyuan"})
        MainBtn::add({.key = key});
}

} // namespace game
