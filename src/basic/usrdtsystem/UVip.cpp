/*
 * Works out the VIP level from the points in the main block and the table of rules, and changes
 * the client's copy of the points. The level is not stored here: each question about it starts
 * from the points again.
 */
#include "basic/usrdtsystem/UVip.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"

namespace game {

namespace {

constexpr int block = 9;
const rt::Key points{"vipIntegral"};

} // namespace

void UVip::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

bool UVip::doUsrChangeIfRelated(const DataChange& change)
{
    return changesMainBlock(change) && change.value.has(points);
}

int UVip::getUsrVipIntegral() const { return mainBlock().vipPoints(); }

int UVip::getUsrVipLv() const { return conVipBase->getVipLvFromVipIntergral(getUsrVipIntegral()); }

int UVip::getUsrVipTopLv() const { return conVipBase->getVipTopLv(); }

int UVip::getUsrCurVipLvExtVipIntegral() const
{
    // At the top the fill is the length of the bar itself, so that it shows full; below it, only
    // the points beyond the level's own threshold count.
    if (isUsrVipTopLv()) return getUsrCurVipLvToNextLvMaxIntegral();
    return getUsrVipIntegral() - conVipBase->getVipLvTotalVipIntergral(getUsrVipLv());
}

int UVip::getUsrCurVipLvToNextLvMaxIntegral() const { return conVipBase->getVipLvToNextLvMaxIntegral(getUsrVipLv()); }

rt::Value UVip::getUsrVipKeyIndexVal(const rt::Key& valKey) const
{
    return conVipBase->getKeyValDtIndexVal(valKey, getUsrVipLv());
}

int UVip::getGenNumLimit() const { return conVipBase->getGenNumLimtByVip(getUsrVipLv()); }

int UVip::changeUsrVipIntegral(int vipIntegralOffset)
{
    // Added as doubles, since the sum of two ints could overflow. With 30 points an offset of -50
    // leaves 0, and -30 is returned.
    const int before = getUsrVipIntegral(), after = std::max(0, rules::saturated(double(before) + vipIntegralOffset));
    uDtBase->setUsrPathData(after, block, points);
    uDtBase->setDtChanged(block, after, points);
    return after - before;
}

} // namespace game
