// A role for each fighter who has a side, and the order in which they think.
#pragma once

#include "finiteStateMachine/arcadeFight/ArcadeFightAiCtrl.h"
#include "finiteStateMachine/arcadeFight/object/FSMAcdRole.h"
#include "world/manager/SceneManager.h"

namespace game::finiteStateMachine {

class AcdRoleGroup
{
public:
    static AcdRoleGroup& instance() { return rt::singleton<AcdRoleGroup>(); }

    void reset(const rt::Value& camps); // by side: {enemy}, with a record {teamId} for each side that it fights
    void runFrameCtrlFun(const world::Fighters& fighters, const std::vector<std::string>& steered);
    void pushExtrasCtrl(const std::string& roleTag, const rt::Value& ctrl);
    std::vector<Order> getArcadeCtrl() { return std::exchange(orders_, {}); }

    // Roles go only at the start of a step, so they may point at each other.
    using Roles = std::vector<FSMAcdRole*>;
    const Roles& getArcadeRoleGroup() const { return all_; }
    FSMAcdRole* find(const std::string& roleTag) const;
    const Roles& getTeamEnemyGroup(const std::string& teamId);

private:
    friend AcdRoleGroup& rt::singleton<AcdRoleGroup>();
    AcdRoleGroup() = default;

    void mirror(const world::Fighters& fighters, const std::vector<std::string>& steered);

    rt::Value camps_;
    std::map<std::string, std::unique_ptr<FSMAcdRole>> roles_;
    Roles all_;
    std::map<std::string, Roles> enemies_; // by side, for this step
    std::vector<Order> orders_;
};

} // namespace game::finiteStateMachine
