/*
 * Joins the day's counter and the VIP level with the shared rules for speed-ups. Nothing is stored
 * here, so each call asks anew.
 */
#include "basic/usrdtsystem/UCdTime.h"

#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Wealth.h"

namespace game {

int UCdTime::getCurCdTime() const { return int(uAny->getDayAny(rules::freeSpeedUpCounter)); }

int UCdTime::getMaxCdTime() const { return rules::freeSpeedUpsADay(clientTables(), uVipBase->getUsrVipLv()); }

int UCdTime::cdMinTime() const { return rules::secondsFinishedForFree; }

} // namespace game
