#include "basic/GameShell.h"
#include "sections/Screens.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/yuanbaoChouJiang/YBCJServerManager.h"

namespace game {

void fillIngotDrawSeams()
{
    auto* manager = &YBCJServerManager::instance();
    GameShell::ybcjInit = rt::handler(manager, &YBCJServerManager::ybcjInit);
    GameShell::ybcjLockRefresh = rt::handler(manager, &YBCJServerManager::ybcjLockRefresh);
    GameShell::ybcjRewardRefresh = rt::handler(manager, &YBCJServerManager::ybcjRewardRefresh);
    MainBtn::add({.key = "liubozhengxiong"});
}

} // namespace game
