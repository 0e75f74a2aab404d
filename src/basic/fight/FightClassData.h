// Makes the descriptors of figures from a model and a weapon, so that no file is needed for each pair of them.
//
// The table "genModel" gives a model its {model, skeleton, texture, lightmap}; "weaponData" of the table "fight" gives
// a type of weapon its {animation, wshow, modle}.
#pragma once

#include "world/object/DisplayObject.h"

namespace game {

class Prop;

class FightClassData
{
public:
    static constexpr auto NAME = "FightClassData";
    static constexpr auto GONGNU = "gongnu", SKILL = "skill"; // packs of clips that every figure has
    static constexpr auto extWeaponSkeleton = "Bone_weapon_L";

    static bool checkModel(const std::string& modelId);         // it has a row and a file
    static std::string getSkeleton(const std::string& modelId); // "" without a row

    // One record for all who ask alike. A model that is not there is replaced by the usual one; a type of weapon
    // without a row throws.
    static rt::Value getClassData(std::string modelId, const Prop& weapon);
    static rt::Value getArpgClassData(std::string modelId, const Prop& weapon); // of the hero of a level
    static rt::Value getCityerClassData(const std::string& cityModelId);        // a wall has no figure

    static rt::Ref<world::DisplayObject> getDisByProp(const Prop* prop); // none: the usual bow

    static std::string getTexturePath(std::string_view name);
};

} // namespace game
