// The vermilion shape on the ground that warns of a heavy blow. It covers the attack areas of the action, and fills up
// until the blow falls.
#pragma once

#include "runtime/scene/Mesh.h"

namespace game::world {

class SceneObject;

class AttackRange final : public rt::Counted
{
public:
    explicit AttackRange(SceneObject& owner) : owner_(owner) {} // who hides it before he goes

    enum Mode
    {
        UNTIL_BLOW, // or until that action is broken off
        UNTIL_HIDDEN
    };
    void show(int mode, const std::string& action, const std::string& type); // "circle", else a strip
    void update(int frame);
    void hide();

private:
    std::optional<rt::scene::Bounds> measure();

    SceneObject& owner_;
    int mode_ = UNTIL_BLOW, strikeFrame_ = 0;
    std::string action_;
    bool isRound_ = false, hasBegun_ = false;
    rt::scene::Bounds reach_;
    rt::Ref<rt::scene::Container> turned_;
    rt::Ref<rt::scene::Mesh> filling_;
};

} // namespace game::world
