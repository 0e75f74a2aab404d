#include "world/object/fighter/Mind.h"

#include "world/game/GameWorld.h"
#include "world/input/GameUserAiInput.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

NamedFields<Mind> Mind::named()
{
    static constexpr NamedField<Mind> fields[] = {{"charCfg", &Mind::charCfg},
                                                  {"activeAreas", &Mind::activeAreas},
                                                  {"markV3d", &Mind::markV3d},
                                                  {"guardDis", &Mind::guardDis},
                                                  {"warnDis", &Mind::warnDis},
                                                  {"attackDis", &Mind::attackDis},
                                                  {"showradius", &Mind::showradius},
                                                  {"sGangId", &Mind::sGangId},
                                                  {"comGangArr", &Mind::comGangArr},
                                                  {"isGangAttack", &Mind::isGangAttack_},
                                                  {"minSuperEnemyDis", &Mind::minSuperEnemyDis_},
                                                  {"minMasterDis", &Mind::minMasterDis_},
                                                  {"ignoMonsterWarn", &Mind::ignoMonsterWarn_}};
    return fields;
}

void Mind::lookAround(int frame)
{
    constexpr int framesBetween = 3, framesBetweenWithoutAlarm = 30;
    if (frame % framesBetween != 0) return;
    if (fighter_.isHeld(SceneObject::ON_ROAD) || fighter_.isReleasing() || !fighter_.isAlive() || !fighter_.body() ||
        fighter_.groupID().empty())
        return;
    if (!SceneObject::master.lock() || fighter_.isOnMastersSide()) return;

    const bool givesAlarm = !measuresOnly() && fighter_.signs.showLifeMode() == SHOW_LIFE_MODE_CUSTOM;
    const bool isSteered = fighter_.input() && !rt::refCast<GameUserAiInput>(fighter_.input());
    if (!measuresOnly() && !givesAlarm && (frame % framesBetweenWithoutAlarm != 0 || !isSteered)) return;
    const double distance = getDistance();
    getSuperEnemyDistance();
    if (measuresOnly()) return;
    fighter_.hold(SceneObject::FAR_AWAY, distance > showradius);
    fighter_.signs.warn(distance);
}

double Mind::getDistance()
{
    if (masterObjTmpArr_.empty())
        for (const auto& other : SceneManager::instance().fighters())
            if (other->isOnMastersSide() && other->isAlive()) masterObjTmpArr_.emplace_back(other);

    minMasterDis_ = noDistance;
    for (const auto& known : masterObjTmpArr_)
        if (const auto other = known.lock(); other && other->valid() && other->aiValid && other->isAlive())
            minMasterDis_ = std::min(minMasterDis_, MathFun::groundDistance2(fighter_.position(), other->position()));
    if (minMasterDis_ == noDistance) masterObjTmpArr_.clear();
    return minMasterDis_;
}

double Mind::getSuperEnemyDistance() { return minSuperEnemyDis_ = GameWorld::getSuperEnemyDistance(fighter_.id); }

} // namespace game::world
