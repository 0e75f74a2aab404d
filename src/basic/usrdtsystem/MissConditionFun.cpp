#include "basic/usrdtsystem/MissConditionFun.h"

#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConSrvCoreBase.h"
#include "basic/usrdtsystem/rules/Holdings.h"
#include "basic/usrdtsystem/rules/records/AreaTree.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rules::Holdings;

namespace {

// For the time of one question.
struct Present
{
    const rules::Standing player = MissCondition::standing();
    const Holdings holdings{player};
    const Holdings* operator->() const { return &holdings; }
};

} // namespace

const MissConditionFun& MissConditionFun::instance()
{
    static const MissConditionFun one;
    return one;
}

// --- Cities

int MissConditionFun::ownCityNumFun() const { return Present()->cities(); }

int MissConditionFun::ownPvpCityNumFun() const { return Present()->pvpCities(); }

int MissConditionFun::ownCityLevel10NumFun() const { return Present()->cities(Holdings::TENTH_LEVEL); }

int MissConditionFun::ownCityNumFullLevel() const
{
    return Present()->cities(ConSrvCoreBase::instance().getCityTopLv());
}

bool MissConditionFun::hasOwnCityIdArrFun(const Key& cityKey) const { return Present()->ownsCity(cityKey.text()); }

bool MissConditionFun::IsDeTiaXia() const { return Present()->hasWonTheLand(); }

// --- Generals

int MissConditionFun::getGenTypeNumFun(int quality) const { return Present()->ofQuality(quality); }

int MissConditionFun::getGenMatureNum() const { return Present()->mature(); }

int MissConditionFun::getGenLevel20Num() const { return Present()->ofLevel(Holdings::TWENTIETH_LEVEL); }

int MissConditionFun::getGenLevel10Num() const { return Present()->ofLevel(Holdings::TENTH_LEVEL); }

int MissConditionFun::ownGenNum() const { return Present()->records(); }

int MissConditionFun::getPveMinPowGenNum(int leastPower) const { return Present()->ofPower(leastPower); }

int MissConditionFun::getPveCustHpGenNum(int leastHp) const { return Present()->ofHp(leastHp); }

bool MissConditionFun::isHasGenFun(const Key& genId) const { return Present()->general(genId.text()).isRecord(); }

bool MissConditionFun::cityHasGeneral(std::string_view cityAndGenId) const
{
    return Present()->isStationed(rules::pieceOf(cityAndGenId, 1), rules::pieceOf(cityAndGenId, 0));
}

bool MissConditionFun::isGeneralHasEquip(std::string_view genAndPropId) const
{
    return Present()->wears(rules::pieceOf(genAndPropId, 0), rules::pieceOf(genAndPropId, 1));
}

bool MissConditionFun::isHasEquip(const Key& propId) const { return Present()->hasEquipment(propId.text()); }

int MissConditionFun::genHasSkillLvCmpFun(const Key& genId, const Key& skillId) const
{
    return Present()->skillLevel(genId.text(), skillId.text());
}

int MissConditionFun::genHasEquipLvCmpFun(const Key& genId, const Key& cell) const
{
    return Present()->equipmentLevel(genId.text(), cell.text());
}

int MissConditionFun::getGenNumFromKeyGenCity(const Key& area, std::string_view masterId, const Key& genId) const
{
    return Present()->generalsBeside(UserData::allData()[area], std::string(masterId), genId.text());
}

rt::Ref<General> MissConditionFun::getPveKeyIdGeneral(const Key& genId) const
{
    const rt::Value record = Present()->keyGeneral(genId.text());
    for (const Key& area : {UserData::pveKey(), UserData::pvpKey()})
        for (const auto& [key, general] :
             rules::AreaTree(UserData::allData()[area]).generalsOf(UserData::uid()).entries())
            if (general == record) return UGenList::instance().getGeneral(NAME, area, UserData::uid(), key);
    return {};
}

// --- Things

int MissConditionFun::getYueKaRemainDays(std::int64_t ts) const
{
    return Present()->cardDays(Holdings::MONTH_CARD, ts);
}

int MissConditionFun::getJiKaRemainDays(std::int64_t ts) const
{
    return Present()->cardDays(Holdings::QUARTER_CARD, ts);
}

int MissConditionFun::getNianKaRemainDays(std::int64_t ts) const
{
    return Present()->cardDays(Holdings::YEAR_CARD, ts);
}

int MissConditionFun::userMoneyNumFun() const { return Present()->gold(); }

int MissConditionFun::getAppClientVesion(std::string_view version) const { return rules::versionCode(version); }

} // namespace game
