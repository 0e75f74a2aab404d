#include "basic/shells/ArenaShell.h"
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
    ArenaShell::netForRanAllList = rt::handler(&YanWuTaiRanListManager::instance(), &YanWuTaiRanListManager::start);

    using War = FengHouDataMananger;
    War* const war = &War::instance();
    ArenaShell::setupFengHou = rt::handler(war, &War::setup);
    ArenaShell::setupFengHouShiQi = rt::handler(&War::setupFengHouShiQi);
    ArenaShell::disposeFengHou = rt::handler(war, &War::dispose);
    ArenaShell::parseFengHouShiQi = rt::handler(war, &War::parseFengHouShiQi);
    ArenaShell::refreshEnterList = rt::handler(war, &War::refreshEnterList);
    ArenaShell::refreshSelctToAttackList = rt::handler(war, &War::refreshSelctToAttackList);
    ArenaShell::refreshFengHouJF = rt::handler(war, &War::refreshFengHouJF);
    ArenaShell::startToFight = rt::handler(war, &War::startToFight);
    ArenaShell::refreshUserInfo = rt::handler(&War::refreshUserInfo);

    MainBtn::add({.key = "shiji", .redPoint = [] { return UPvpArea::instance().hasUnreadLog(); }});
    MainBtn::add({.key = "zhanju", .shown = [] { return !isRoundOver(); }}); // one window under two names
    MainBtn::add({.key = "jiesuan", .shown = &isRoundOver});
}

} // namespace game
