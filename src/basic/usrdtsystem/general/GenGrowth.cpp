/*
 * Works out a general's level, stamina, grade and period figures from his record, his
 * configuration and the client tables. Nothing is stored here, so each call follows the present
 * record.
 */
#include "basic/usrdtsystem/general/GenGrowth.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConGenGradeBase.h"
#include "basic/usrdtsystem/gcondt/ConGenLvBase.h"
#include "basic/usrdtsystem/gcondt/ConGenPeriodBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStarBase.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

// Experience is kept as a running total: with 1250 in all and 1000 needed for his level, 250 are
// shown.
int GenLv::curLvExp() const { return exp() - ConGenLvBase::instance().getGenTotalExp(lv()); }

// At least 1, so that a share of the level can be divided by it.
int GenLv::curLvMaxExp() const { return std::max(1, ConGenLvBase::instance().getGenToNextLvMaxExp(lv())); }

rules::Stamina GenTL::stamina() const
{
    // UVip knows the player's level only, so another owner's general is reckoned without one.
    const auto vipLevel = curGen().isUsrMaster() ? std::optional(UVip::instance().getUsrVipLv()) : std::nullopt;
    return rules::staminaOf(clientTables(), genObj(), genCfg(), vipLevel, now());
}

GenGrade::Result GenGrade::getCanGenObjUpGrade() const
{
    return rules::hasLevelForNextGrade(clientTables(), genObj()) ? GRADE_UP_LEGAL : GRADE_UP_GEN_LV_NOT_ENOUGH;
}

bool GenGrade::canGradeUp(bool checkCost) const
{
    if (getCanGenObjUpGrade() != GRADE_UP_LEGAL) return false;
    // Wealth is looked at only on request; otherwise true means no more than that his level
    // suffices.
    return !checkCost || GRwdCost::isUsrWealthEnough(
                             ConGenGradeBase::instance().getGenToNextGradeCost(curGen().id(), grade(), genCfg()));
}

std::string GenPeriod::name() const { return ConGenPeriodBase::instance().getGenPeriodName(periodIndex()); }

int GenPeriod::getPeriodStatusNeedToLmt(int periodIndex) const
{
    return rules::pointsToPeriod(clientTables(), genObj(), genCfg(), periodIndex);
}

int GenPeriod::getPeriodStatusLmt(int) const
{
    // Limits of 100, 90, 80 and 70 would give 340.
    int sum = 0;
    for (const rt::Value key : ConGenPeriodBase::instance().getPeriodCheckStKeyArr().items())
        sum += rules::realLimit(genObj(), genCfg(), keyOf(key));
    return sum;
}

std::string GenStar::getStarTypeName() const { return ConGenStarBase::instance().getGenStarName(curGen().id()); }

} // namespace game
