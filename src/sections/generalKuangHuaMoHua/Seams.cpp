#include "basic/GameShell.h"
#include "sections/Screens.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillTransformationSeams()
{
    const auto tell = rt::handler(&KuangHuaMoHuaManager::instance(), &KuangHuaMoHuaManager::refresh);
    GameShell::refreshInit = tell;
    GameShell::refreshGidList = tell;
    GameShell::refreshHeChengIng = tell;
    GameShell::refreshStatus = tell;
    GameShell::refreshComplete = tell;
    for (const char* key : {"mohuage", "kuanghuage", "nvguanxueyuan"})
        MainBtn::add({.key = key});
}

} // namespace game
