// A role that acts: it runs its state, plays its attacks key by key, and passes on the orders that are news.
#pragma once

#include "finiteStateMachine/arcadeFight/map/WarGroundMap.h"
#include "finiteStateMachine/arcadeFight/object/RoleLDClass.h"

namespace game::finiteStateMachine {

// The keys of an attack that are still to be pressed. Each is let go of in the next step, since a key that stays down
// is pressed anew in every order.
class RDoAction
{
public:
    void setDelayCtrlList(const ActCmb& combo, int delay); // for so long it waits for the fighter to take orders
    void clear() { *this = {}; }
    void runFrameFun() { --wait_, --patience_; }
    bool caseAtvCListExist() const { return next_ < keys_.size() || !held_.empty(); }
    bool caseStateComplete() const { return !caseAtvCListExist(); }
    rt::Value nextCtrl(bool acceptsCtrl);

private:
    std::vector<std::pair<std::string, int>> keys_;
    std::size_t next_ = 0;
    std::string held_;
    int wait_ = 0, patience_ = 0;
};

class FSMAcdRole final : public RoleLDClass
{
public:
    static constexpr double ROLE_RECT_SIZE = 120;
    using RoleLDClass::RoleLDClass;

    void resetOtherData() override;
    rt::Value doCurStateOrGoNextState(); // nothing when the last order holds

    // --- Attacks
    const ActCmb* getCustomCtrlList() const; // one that it has the energy for; for its distance if there is such a one
    void doCustomCtrlList(const ActCmb& combo);
    bool caseCmbDelayComplete(const std::string& name) const { return countIn(coolDowns_, name) <= 0; }
    int getActCmbUseTimes(const std::string& name) const { return countIn(uses_, name); }
    void resetCmbTimer(const std::string& name) { timers_[name] = 0; }
    int getCmbTimer(const std::string& name) const { return countIn(timers_, name); }
    RDoAction nowDoAction;

    bool caseCanMove() const { return curRDClass().maxSpeed > 0; }
    bool caseSneakAttState() const; // it stands behind its enemy
    FSMAcdRole* getRoleInFloorArea();

    // --- What its states keep
    const ActCmb* intended = nullptr; // it has its turn, and goes to strike so
    int stateLength = 0, asideUntil = 0;
    double asideAngle = 0;
    Vec3 strollGoal;
    Route route;

private:
    using Counts = std::map<std::string, int>;
    static int countIn(const Counts& counts, const std::string& name)
    {
        return counts.contains(name) ? counts.at(name) : 0;
    }

    void charChangeFun() override;
    void breakOff();
    void shieldAfter(ActionKey blow);
    bool isNews(const rt::Value& signature);

    int shieldTimer_ = 0, floorAreaTime_ = -1;
    FSMAcdRole* inFloorArea_ = nullptr;
    Counts uses_, coolDowns_, timers_;
    const rt::Value ctrlMemory_ = rt::record();
};

} // namespace game::finiteStateMachine
