// The souls of slain monsters: each rises, hovers, hops twice and flies to the one who slew it, who lights up.
#pragma once

#include "world/object/SceneObject.h"

#include <deque>
#include <set>

namespace game::world {

class FlySoulManager final : public rt::Counted
{
public:
    static FlySoulManager& instance() { return rt::singleton<FlySoulManager>(); }

    struct Request
    {
        rt::scene::Vec3 place;
        rt::Ref<SceneObject> own; // else the player's fighter
    };
    void CreateOneFlySoul(const Request& request); // a few in each step; the others wait
    void SetCashFlySoul(const Request& request);
    void FrameCashFlySoul(); // the level calls it in each step
    void DelOneFlySoul(const std::string& id);
    void CreateOwnPa(SceneObject& own);
    void Release();

    std::set<std::string> ownParticleObj; // who is lit up

private:
    friend FlySoulManager& rt::singleton<FlySoulManager>();
    FlySoulManager();
    ~FlySoulManager() override;

    class FlySoul;
    std::map<std::string, rt::Ref<FlySoul>> souls_;
    std::deque<Request> waiting_;
    int madeInStep_ = 0, madeInAll_ = 0;
};

} // namespace game::world
