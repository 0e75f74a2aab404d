#include "basic/shells/IngotDrawShell.h"
#include "sections/Screens.h"
#include "sections/yuanbaoChouJiang/YBCJServerManager.h"

namespace game {

void fillIngotDrawSeams()
{
    auto* manager = &YBCJServerManager::instance();
    IngotDrawShell::ybcjInit = rt::handler(manager, &YBCJServerManager::ybcjInit);
    IngotDrawShell::ybcjLockRefresh = rt::handler(manager, &YBCJServerManager::ybcjLockRefresh);
    IngotDrawShell::ybcjRewardRefresh = rt::handler(manager, &YBCJServerManager::ybcjRewardRefresh);
}

} // namespace game
