#include "finiteStateMachine/arcadeFight/acdCtrl/AcdRoleGroup.h"

namespace game::finiteStateMachine {

void AcdRoleGroup::reset(const rt::Value& camps)
{
    camps_ = camps;
    all_.clear();
    enemies_.clear();
    roles_.clear();
    orders_.clear();
}

// All look first, so that every distance is one of this step.
void AcdRoleGroup::runFrameCtrlFun(const world::Fighters& fighters, const std::vector<std::string>& steered)
{
    mirror(fighters, steered);
    for (auto* role : all_)
        role->resetOtherData();
    for (const auto& roleTag : steered)
        if (auto* role = find(roleTag)) pushExtrasCtrl(roleTag, role->doCurStateOrGoNextState());
    std::erase_if(orders_, [&](const Order& order) { return !std::ranges::count(steered, order.roleTag); });
}

void AcdRoleGroup::mirror(const world::Fighters& fighters, const std::vector<std::string>& steered)
{
    const auto takesPart = [](const SceneObject& one) { return one.valid() && one.aiValid && !one.groupID().empty(); };
    std::erase_if(roles_, [&](const auto& entry) { return !takesPart(*entry.second->roleClass); });
    all_.clear();
    enemies_.clear();
    for (const auto& fighter : fighters) {
        if (!takesPart(*fighter)) continue;
        auto& role = roles_[fighter->id];
        if (!role) role = std::make_unique<FSMAcdRole>(fighter);
        role->underCtrl = fighter->isAlive() && std::ranges::count(steered, fighter->id); // also after a revival
        all_.push_back(role.get());
    }
    for (auto* role : all_)
        role->resetRole();
}

void AcdRoleGroup::pushExtrasCtrl(const std::string& roleTag, const rt::Value& ctrl)
{
    if (ctrl.truthy()) orders_.push_back({roleTag, ctrl});
}

FSMAcdRole* AcdRoleGroup::find(const std::string& roleTag) const
{
    const auto role = roles_.find(roleTag);
    return role == roles_.end() ? nullptr : role->second.get();
}

// Whoever is shielded only for a moment is still an enemy. A horse is none, with or without a rider.
const AcdRoleGroup::Roles& AcdRoleGroup::getTeamEnemyGroup(const std::string& teamId)
{
    const auto [known, isNew] = enemies_.try_emplace(teamId);
    for (const auto& side : (isNew ? camps_[teamId]["enemy"] : rt::Value()).items())
        for (auto* role : all_) {
            const auto& fighter = *role->roleClass;
            if (side["teamId"] == role->teamId && role->caseAlive() && fighter.isBeAttackedOrg && !fighter.human())
                known->second.push_back(role);
        }
    return known->second;
}

} // namespace game::finiteStateMachine
