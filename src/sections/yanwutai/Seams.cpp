#include "basic/GameShell.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"
#include "sections/Screens.h"
#include "sections/fenghou/model/FengHouDataMananger.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"

namespace game {

namespace {

bool isRoundOver() { return UPvpNewPeriodBase::instance().getNewPvpPeriodState() == rules::Season::REWARD; }

} // namespace

void fillArenaSeams()
{
    GameShell::netForRanAllList = rt::handler(&YanWuTaiRanListManager::instance(), &YanWuTaiRanListManager::start);

    using War = FengHouDataMananger;
    War* const war = &War::instance();
    GameShell::setupFengHou = rt::handler(war, &War::setup);
    GameShell::setupFengHouShiQi = rt::handler(&War::setupFengHouShiQi);
    GameShell::disposeFengHou = rt::handler(war, &War::dispose);
    GameShell::parseFengHouShiQi = rt::handler(war, &War::parseFengHouShiQi);
    GameShell::refreshEnterList = rt::handler(war, &War::refreshEnterList);
    GameShell::refreshSelctToAttackList = rt::handler(war, &War::refreshSelctToAttackList);
    GameShell::refreshFengHouJF = rt::handler(war, &War::refreshFengHouJF);
    GameShell::startToFight = rt::handler(war, &War::startToFight);
    GameShell::refreshUserInfo = rt::handler(&War::refreshUserInfo);

    MainBtn::add({.key = "shiji", .redPoint = [] { return UPvpArea::instance().hasUnreadLog(); }});
    MainBtn::add({.key = "zhanju", .shown = [] { return !isRoundOver(); }}); // one window under two names
    MainBtn::add({.key = "jiesuan", .shown = &isRoundOver});
}

} // namespace game
