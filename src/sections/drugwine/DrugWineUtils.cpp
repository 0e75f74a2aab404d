/*
 * Applies the workshop rules to the player. Its methods gather what a rule needs, such as the
 * workshop's record, the VIP values, the client table or the clock, and leave the calculation to
 * the functions in rules. Nothing is stored here, so a result holds only for the moment of the
 * call. The names of the grades are the exception: they come from two fixed lists.
 */
#include "sections/drugwine/DrugWineUtils.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

namespace {

using Names = std::array<const char*, rules::workshopGrades>;
constexpr Names pillNames{"一品丹", "二品丹", "三品丹", "四品丹"}, wineNames{"一品酒", "二品酒", "三品酒", "四品酒"};

std::string nameIn(const Names& names, int grade)
{
    // The cast turns a negative grade into a huge number, so one comparison rejects both ends: 0
    // gives the first name, -1 gives "".
    return std::size_t(grade) < names.size() ? names[std::size_t(grade)] : "";
}

} // namespace

DrugWineUtils::Level DrugWineUtils::levelOf(int type, int addExp, bool staysWhenFull)
{
    const rt::Value record = recordOf(type);
    // Without a record addExp is dropped as well: with 50 more experience the level is still that
    // of 0.
    const int exp = record.isRecord() ? rt::toInt(record["exp"]) + addExp : 0;
    return rules::workshopLevel(clientTables().table("jfdlCon"), workshop(type), exp, staysWhenFull);
}

bool DrugWineUtils::isCanUseForJiuFangDanLv(int type, const Level& levelCfg, Table jfdlCof, int propLevel)
{
    return rules::allowsGrade(jfdlCof, workshop(type), levelCfg.level, propLevel);
}

bool DrugWineUtils::isCanUseForJiuFangDanLvNum(int type, const Level& levelCfg, Table jfdlCof, int propLevel,
                                               int propNumType, int vip, Table vipConfig)
{
    // The VIP level matters only for whether the large batch is on offer; the rest depends on the
    // workshop's level.
    return rules::allowsBatch(jfdlCof, workshop(type), levelCfg.level, propLevel, propNumType,
                              rules::offersLargeBatch(vipConfig, workshop(type), vip));
}

std::vector<int> DrugWineUtils::getDanJiuNumArr(int type, int vip, Table vipConfig, Table jfdlCof)
{
    // workshop() takes any type but the furnace for the brewery, so without this check a type of 2
    // would get the brewery's batches.
    if (type != rules::FURNACE && type != rules::BREWERY) return {};
    return rules::batchSizes(jfdlCof, workshop(type), rules::offersLargeBatch(vipConfig, workshop(type), vip));
}

std::string DrugWineUtils::getDanName(int type) { return nameIn(pillNames, type); }

std::string DrugWineUtils::getJiuName(int type) { return nameIn(wineNames, type); }

rules::DayMakes DrugWineUtils::dayMakes(int type)
{
    const GTimer& clock = GTimer::instance();
    // The day's limit is a VIP value, looked up under the key that the workshop names in
    // makesADay.
    return rules::dayMakes(recordOf(type), rt::toInt(UVip::instance().getUsrVipKeyIndexVal(workshop(type).makesADay)),
                           clock.calendar(), clock.getTimeStamp());
}

int DrugWineUtils::accelerations(int type)
{
    const GTimer& clock = GTimer::instance();
    return rules::accelerations(recordOf(type), clock.calendar(), clock.getTimeStamp());
}

std::string DrugWineUtils::timeLeftOf(const rt::Key& missId)
{
    return GDate::getDurName(UMission::instance().getTaskStOrEdTime(missId) - now());
}

} // namespace game
