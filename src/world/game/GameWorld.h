// Where the minds of the fighters meet the running level: it steps them, and answers what they ask.
#pragma once

#include "runtime/scene/Vec3.h"
#include "world/manager/SceneManager.h"

namespace game::world {

class GameWorld final : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    static GameWorld& instance() { return rt::singleton<GameWorld>(); }

    // --- With each level, once its map is ready. In between the minds may be stopped for a while.
    void Start();
    void Stop();
    void Continue();
    void End();

    // --- The level
    static Fighters getAllFighterGroup() { return SceneManager::instance().fighters(); }
    static rt::Value getCampArr(); // by side: {enemy, friend}, each with a record {teamId} by side
    static double getGameDifDegree();
    static rt::Value getTargetVectorArr();
    static std::optional<Vec3> getEndFlagV3d();
    static std::optional<Vec3> GetNextTargetVec() { return getEndFlagV3d(); }
    static rt::Value getStopMapObj();
    static bool caseRoleEnemyExist(const std::string& /*id*/) { return true; }
    static int GetNowGameLastTime() { return 10000; }

    // --- Its camera; none without one
    static std::optional<double> getCameraMinXLine(double z);
    static std::optional<Vec3> getCamaraCenter();

    // --- Its fighters
    static bool getIsArrived(const std::string& id, const Vec3& goal, const Vec3& start);
    static void setIsBeAttacked(const std::string& id, int steps);  // for so long nobody can strike him,
    static void setBreakOffEnemy(const std::string& id, int steps); // or his blows shake nobody
    static void AttackBack(bool isAllowed);
    static int getSuperEnemyDistance(const std::string& id); // squared, to the one whom his mind is after

    // --- Where things lie that can be picked up
    int AddOnePropVec(const rt::Value& place);
    void DelOnePropVec(int index);
    const rt::Value& GetPropVecObj() const { return propVec_; }

private:
    friend GameWorld& rt::singleton<GameWorld>();
    GameWorld() = default;

    rt::Value propVec_ = rt::record();
    int propVecIndex_ = 0;
};

} // namespace game::world
