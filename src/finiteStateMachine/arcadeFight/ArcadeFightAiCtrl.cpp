#include "finiteStateMachine/arcadeFight/ArcadeFightAiCtrl.h"

#include "finiteStateMachine/arcadeFight/acdCtrl/AcdRoleGroup.h"
#include "world/game/GameWorld.h"

namespace game::finiteStateMachine {

using world::GameWorld;

void ArcadeFightAiCtrl::reset()
{
    AcdFightTimer::gameRTime = 0;
    AcdRoleGroup::instance().reset(GameWorld::getCampArr());
    WarGroundMap::instance().clear();
    AcdFightCoef::resetAcdFightCoef(GameWorld::getGameDifDegree());
}

void ArcadeFightAiCtrl::clear()
{
    AcdFightTimer::gameRTime = 0;
    AcdRoleGroup::instance().reset({});
    WarGroundMap::instance().clear();
    AcdFightCoef::caseCanAttOnBack = true;
}

void ArcadeFightAiCtrl::setCamaraSize(double width, double height) { AcdCamara::size = {width, height}; }

void ArcadeFightAiCtrl::setCanAttackOnBack(bool isAllowed) { AcdFightCoef::caseCanAttOnBack = isAllowed; }

std::vector<Order> ArcadeFightAiCtrl::getArcadeFightAiCtrl(const std::vector<std::string>& steered)
{
    ++AcdFightTimer::gameRTime;
    WarGroundMap::instance().beginStep();
    auto& group = AcdRoleGroup::instance();
    group.runFrameCtrlFun(GameWorld::getAllFighterGroup(), steered);
    return group.getArcadeCtrl();
}

} // namespace game::finiteStateMachine
