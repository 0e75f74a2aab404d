// Something that a fighter wears or carries. Its record says:
//
//     type, subType    of each type he has one, unless they are added one by one
//     attack, ...      what it adds to his attributes, and as "attack_factor" to their factors
//     url, skeleton    its model, and the joint on which that hangs; or "display", a list of such pairs
#pragma once

#include "world/object/DisplayObject.h"

namespace game::world {

struct PropAttriData final : rt::Counted
{
    enum Attribute
    {
        attack,
        defence,
        crit,
        critFactor,
        sDmgRdc,
        maxLife,
        maxSpeed,
        count
    };
    static constexpr const char* names[count] = {"attack",  "defence", "crit",    "critFactor",
                                                 "sDmgRdc", "maxLife", "maxSpeed"};
    explicit PropAttriData(const rt::Value& record);

    std::array<double, count> additions, factors;
};

class PropData final : public rt::Counted
{
public:
    static constexpr auto weaponType = "weapon", ownType = "self"; // the second one goes with the body
    PropData(const rt::Value& record, DisplayObject& owner);
    void Update(DisplayObject& owner); // its models find their joints once the owner's body is there
    void Release();

    void setVisible(bool visible);
    void SetPropPaticeVisible(bool visible) const;
    void HidePropBySkeleton(const std::string& joint) { hideAt(joint, true); }
    void ShowPropBySkeleton(const std::string& joint) { hideAt(joint, false); }

    const std::string type, subType;
    const rt::Ref<PropAttriData> attri;
    struct Shown
    {
        rt::Ref<DisplayObject> prop;
        std::string skeleton;
        bool isHung = false, isHidden = false;
    };
    std::vector<Shown> display;

private:
    void hideAt(const std::string& joint, bool isHidden);

    bool visible_ = true;
};

} // namespace game::world
