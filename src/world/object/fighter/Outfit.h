// The props that a fighter wears or carries. They look as he does, and some of them add to his attributes.
#pragma once

#include "world/object/PropData.h"
#include "world/object/fighter/NamedField.h"

namespace game::world {

class SceneObject;

class Outfit
{
public:
    explicit Outfit(SceneObject& fighter) : fighter_(fighter) {}
    static NamedFields<Outfit> named();

    const std::vector<rt::Ref<PropData>>& props() const { return props_; }
    void AddProps(const rt::Value& records);
    void AddProp(const rt::Value& record, bool update = true, bool onebyone = false); // else in place of its like
    void DelProp(const std::string& type, bool updateAttri = true, bool updateURL = true);
    void DelAllProp(bool updateURL = true, bool delSelf = false);
    void dropOwn(); // what went with the body that he loses
    bool hasWeapon() const { return hasWeapon_; }

    void SetPropVisible(bool visible, bool keep = false); // kept: whatever becomes of the fighter's own visibility
    bool isVisibilityKept() const { return arePropsHeld_; }
    void SetPropPaticeVisible(bool visible) const;
    void HidePropBySkeleton(const std::string& joint) const;
    void ShowPropBySkeleton(const std::string& joint) const;

    void forModels(const std::function<void(DisplayObject&)>& visit) const;
    void shareLights() const; // and the kind of shadow
    void step() const;

private:
    void drop(rt::Ref<PropData> prop, bool updateURL);

    SceneObject& fighter_;
    std::vector<rt::Ref<PropData>> props_;
    bool arePropsHeld_ = false, arePropsHidden_ = false;
    int hasWeapon_ = 0;
    int propLightPicker_ = 0; // 1: never lit, 2: always
};

} // namespace game::world
