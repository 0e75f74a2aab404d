#include "world/game/GameWorld.h"

#include "finiteStateMachine/arcadeFight/ArcadeFightAiCtrl.h"
#include "finiteStateMachine/arcadeFight/acdCtrl/AcdRoleGroup.h"
#include "world/camera/Camera.h"
#include "world/game/GameBase.h"
#include "world/input/HandleInputBase.h"
#include "world/lib/Collision.h"
#include "world/map/Map.h"

namespace game::world {

namespace {

using finiteStateMachine::ArcadeFightAiCtrl;

rt::Value ofLevel(const char* key)
{
    const auto& level = SceneManager::instance().currentGame;
    return level ? level->config[key] : rt::Value();
}

rt::Value campAgainst(const char* enemy)
{
    return rt::record({{"enemy", rt::record({{enemy, rt::record({{"teamId", enemy}})}})}, {"friend", rt::record()}});
}

void switchOff(const std::string& id, const char* bufferId, const char* attribute, int steps)
{
    const auto change = rt::record({{"attri", attribute}, {"value", 0}, {"op", "="}});
    if (const auto fighter = SceneManager::instance().GetFighter(id))
        fighter->buffs.AddBuffer(rt::record({{"id", bufferId},
                                             {"mode", 1},
                                             {"time", steps},
                                             {"cover", rt::array({bufferId})},
                                             {"action", rt::array({change})}}));
}

// The minds steer all who have a character and an input that is running.
struct AIControl
{
    static void OnFrame()
    {
        std::vector<std::string> steered;
        for (const auto& fighter : SceneManager::instance().fighters())
            if (fighter->mind.charCfg.truthy() && fighter->handleInput() && fighter->input()->isActive())
                steered.push_back(fighter->id);
        for (const auto& [id, ctrl] : ArcadeFightAiCtrl::instance().getArcadeFightAiCtrl(steered))
            if (const auto fighter = SceneManager::instance().GetFighter(id); fighter && fighter->handleInput())
                fighter->handleInput()->ActiveOneAiCtrl(ctrl);
    }
};

} // namespace

// --- With each level

void GameWorld::Start()
{
    const auto camera = Map::instance().data()["camera"];
    auto& minds = ArcadeFightAiCtrl::instance();
    minds.setCamaraSize(2 * rt::toNumber(camera["lineOffsetX"].orElse(400)),
                        2 * rt::toNumber(camera["lineOffsetZ"].orElse(500)));
    minds.reset();
    Continue();
}

void GameWorld::Continue() { SceneManager::instance().eachStep(rt::handler(&AIControl::OnFrame)); }

void GameWorld::Stop()
{
    SceneManager::instance().removeEventListener(SceneManager::ENTER_FRAME, rt::handler(&AIControl::OnFrame));
}

void GameWorld::End()
{
    Stop();
    propVec_.clear();
    propVecIndex_ = 0;
    ArcadeFightAiCtrl::instance().clear();
}

// --- The level

rt::Value GameWorld::getCampArr()
{
    return ofLevel("campObj").orElse(
        rt::record({{"monster", campAgainst("master")}, {"master", campAgainst("monster")}}));
}

double GameWorld::getGameDifDegree()
{
    const auto& level = SceneManager::instance().currentGame;
    return level ? level->difDegree : 0;
}

rt::Value GameWorld::getTargetVectorArr()
{
    const auto& level = SceneManager::instance().currentGame;
    return level ? level->targetPointArr : rt::Value();
}

std::optional<GameWorld::Vec3> GameWorld::getEndFlagV3d()
{
    const auto flag = ofLevel("endFlagV3d");
    return flag.truthy() ? std::optional(Collision::pointOf(flag)) : std::nullopt;
}

rt::Value GameWorld::getStopMapObj() { return Map::instance().stopMapData; }

std::optional<double> GameWorld::getCameraMinXLine(double z)
{
    const auto& camera = SceneManager::instance().camera;
    return camera ? std::optional(camera->leftEdgeAt(z)) : std::nullopt;
}

std::optional<GameWorld::Vec3> GameWorld::getCamaraCenter()
{
    const auto& camera = SceneManager::instance().camera;
    return camera ? std::optional(camera->lookAt()) : std::nullopt;
}

// --- Its fighters

bool GameWorld::getIsArrived(const std::string& id, const Vec3& goal, const Vec3& start)
{
    const auto fighter = SceneManager::instance().GetFighter(id);
    return (fighter && fighter->motion.ignoreMapHeight) || Map::instance().IsArrived(goal, start, id).can;
}

void GameWorld::setIsBeAttacked(const std::string& id, int steps)
{
    switchOff(id, "ai.isBeAttacked", "isBeAttacked", steps);
}

void GameWorld::setBreakOffEnemy(const std::string& id, int steps)
{
    switchOff(id, "ai.BreakOffEnemy", "breakOffEnemy", steps);
}

void GameWorld::AttackBack(bool isAllowed) { ArcadeFightAiCtrl::instance().setCanAttackOnBack(isAllowed); }

int GameWorld::getSuperEnemyDistance(const std::string& id)
{
    const auto* role = finiteStateMachine::AcdRoleGroup::instance().find(id);
    const auto* enemy = role ? role->enemyLockOn() : nullptr;
    return rt::toInt(enemy ? MathFun::groundDistance2(role->place(), enemy->place()) : Mind::noDistance);
}

int GameWorld::AddOnePropVec(const rt::Value& place)
{
    propVec_.set(rt::textOf("vec", ++propVecIndex_), place);
    return propVecIndex_;
}

void GameWorld::DelOnePropVec(int index) { propVec_.erase(rt::textOf("vec", index)); }

} // namespace game::world
