#include "basic/shells/RewardShell.h"
#include "sections/Screens.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/prop/ObjIconDetail.h"
#include "sections/prop/Shop.h"

namespace game {

void fillPropSeams()
{
    RewardShell::showObjDetail = rt::handler(&ObjIconDetail::open);
    MainBtn::add({.key = "shop", .param = [] { return Shop::createParam(); }});
    MainBtn::add({.key = "csShop", .param = &Shop::createCZShop});
}

} // namespace game
