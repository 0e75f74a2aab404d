// A role's picture of its fighter: taken once in each step, and kept for the last sixty.
#pragma once

#include "finiteStateMachine/arcadeFight/acdCtrl/AcdFight.h"

#include <set>

namespace game::finiteStateMachine {

template <class T>
struct Watched
{
    void follow(const T& now, const Watched* before)
    {
        changed = before && !(before->value == now);
        past = !before ? now : changed ? before->value : before->past;
        start = !before ? longAgo : changed ? AcdFightTimer::gameRTime : before->start;
        value = now;
    }
    int lastTime() const { return AcdFightTimer::gameRTime - start; } // steps since it changed

    static constexpr int longAgo = -10000;
    T value{}, past{}; // the second one: before its last change
    int start = longAgo;
    bool changed = false;
};

struct RRecordClass
{
    bool caseAcitve = false; // it holds a step
    int curZoneIndex = 0;    // which one
    Watched<Vec3> curVector3d;
    Vec3 curSpeedV3d;
    int life = 0, maxLife = 0;
    double speed = 0, maxSpeed = 0;
    Watched<int> hitTimes, beatenTimes, curDirect;
    Watched<ActionKey> curActionKey;
    Watched<bool> caseInAtvArea, caseInCamara;
};

class BaseObject
{
public:
    static constexpr int MAX_RDCLASS_NUM = 60;
    static constexpr double DEFAULT_ROLE_RADIUS = 120, DEFAULT_ATT_RANGE = 110;

    explicit BaseObject(const rt::Ref<SceneObject>& fighter);
    virtual ~BaseObject() = default;
    const rt::Ref<SceneObject> roleClass;
    const std::string roleTag;

    // --- This step
    const RRecordClass& curRDClass() const { return ring_[current_]; }
    const Vec3& place() const { return curRDClass().curVector3d.value; }
    ActionKey curActionKey() const { return curRDClass().curActionKey.value; }
    bool caseAlive() const { return roleClass->isAlive(); }
    double roleRadius() const { return roleClass->boundRadius; }
    double atkRange() const { return bodyScale * 180; }
    double getDistance2FromRole(const BaseObject* role) const;
    double getDistanceFromRole(const BaseObject* role) const { return std::sqrt(getDistance2FromRole(role)); }
    std::string teamId;
    double bodyScale = 1;
    bool caseFirstRecord = true, acceptCtrl = false, canBeAtked = true, caseUMaster = false;
    bool nextV3dState = true; // where it will be in five steps can be reached
    int nextGuideCdIndex = 0;

    const RRecordClass* getOffsetTimeRecord(int offset = 0) const; // 1 is this step; 0 the same as 60
    Vec3 myInitV3d() const;                                        // its post
    bool caseInvadeDomain(const Vec3& place) const;                // in one of its areas; without any, near its post

    // --- Its fighter
    rt::Value getSceneObjectData(const std::string& path); // "horse.life"; one that has led nowhere always does
    void setCustomKey(const rt::Key& name, const rt::Value& value) { customKeys_.set(name, value); }
    rt::Value getCustomKey(const rt::Key& name) const { return customKeys_[name]; }
    void reportDoCCtrl(const rt::Value& mark) const;
    void setDirectArrow(int angle = 0, bool show = true) const;

protected:
    void runCFrameRBDClass();

private:
    std::array<RRecordClass, MAX_RDCLASS_NUM> ring_;
    std::size_t current_ = MAX_RDCLASS_NUM - 1;
    const Vec3 firstPlace_;
    bool roleInCamara_ = true;
    std::set<std::string> failedPaths_;
    const rt::Value customKeys_ = rt::record();
};

} // namespace game::finiteStateMachine
