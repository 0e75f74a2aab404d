#include "world/object/fighter/Outfit.h"

#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr std::string_view weaponMark = "_weapon_", rolesWithWeapons = "fighterg140"; // which have a model for each

} // namespace

NamedFields<Outfit> Outfit::named()
{
    static constexpr NamedField<Outfit> fields[] = {{"hasWeapon", &Outfit::hasWeapon_},
                                                    {"propLightPicker", &Outfit::propLightPicker_}};
    return fields;
}

// --- What he has

// The weapon comes first, since it may change the model on which the others hang.
void Outfit::AddProps(const rt::Value& records)
{
    int weapon = 0;
    while (weapon < records.size() && records[weapon]["type"] != PropData::weaponType)
        ++weapon;
    if (weapon < records.size()) records.swap(0, weapon);
    for (const auto& record : records.items()) {
        if (record["life"].truthy() && record["maxLife"].isNothing()) record.set("maxLife", record["life"]);
        AddProp(record, false);
    }
}

void Outfit::AddProp(const rt::Value& record, bool update, bool onebyone)
{
    if (fighter_.isReleased()) return;
    if (!onebyone) DelProp(record["type"].text(), false);
    const auto prop = props_.emplace_back(rt::make<PropData>(record, fighter_));
    if (update) fighter_.attributes.UpdateAttri();
    if (arePropsHeld_ ? arePropsHidden_ : !fighter_.visible()) prop->setVisible(false);
    shareLights();

    const auto& url = fighter_.url();
    const bool changesModel = url.find(rolesWithWeapons) != std::string::npos && prop->type == PropData::weaponType;
    if (changesModel && url.find(weaponMark) == std::string::npos)
        fighter_.SetURL(rt::textOf(url, weaponMark, prop->subType));
    hasWeapon_ = fighter_.url().find(weaponMark) != std::string::npos;
}

void Outfit::DelProp(const std::string& type, bool updateAttri, bool updateURL)
{
    const auto prop = std::ranges::find_if(props_, [&](const auto& one) { return one->type == type; });
    if (prop == props_.end()) return;
    drop(*prop, updateURL);
    if (updateAttri) fighter_.attributes.UpdateAttri();
}

void Outfit::DelAllProp(bool updateURL, bool delSelf)
{
    if (props_.empty()) return;
    for (const auto& prop : std::vector(props_))
        if (delSelf || prop->type != PropData::ownType) drop(prop, updateURL);
    fighter_.attributes.UpdateAttri();
}

void Outfit::dropOwn()
{
    for (const auto& prop : std::vector(props_))
        if (prop->type == PropData::ownType) drop(prop, false);
}

void Outfit::drop(rt::Ref<PropData> prop, bool updateURL)
{
    prop->Release();
    std::erase(props_, prop);
    const auto mark = fighter_.url().find(weaponMark);
    if (updateURL && prop->type == PropData::weaponType && mark != std::string::npos)
        fighter_.SetURL(fighter_.url().substr(0, mark));
    hasWeapon_ = fighter_.url().find(weaponMark) != std::string::npos;
}

// --- How it looks

void Outfit::SetPropVisible(bool visible, bool keep)
{
    arePropsHeld_ = keep;
    arePropsHidden_ = !visible;
    for (const auto& prop : props_)
        prop->setVisible(visible);
}

void Outfit::SetPropPaticeVisible(bool visible) const
{
    for (const auto& prop : props_)
        prop->SetPropPaticeVisible(visible);
}

void Outfit::HidePropBySkeleton(const std::string& joint) const
{
    for (const auto& prop : props_)
        prop->HidePropBySkeleton(joint);
}

void Outfit::ShowPropBySkeleton(const std::string& joint) const
{
    for (const auto& prop : props_)
        prop->ShowPropBySkeleton(joint);
}

void Outfit::forModels(const std::function<void(DisplayObject&)>& visit) const
{
    for (const auto& prop : props_)
        for (const auto& shown : prop->display)
            visit(*shown.prop);
}

void Outfit::shareLights() const
{
    forModels([&](DisplayObject& model) {
        model.setUseShadow(fighter_.useShadow() == DisplayObject::SHADOW_CAST ? DisplayObject::SHADOW_CAST
                                                                              : DisplayObject::SHADOW_NONE);
        model.SetLightShadows(fighter_.GetLightShadows());
        model.SetLightPicker(propLightPicker_ == 0 ? fighter_.GetLightPicker() : propLightPicker_ == 2);
    });
}

void Outfit::step() const
{
    for (const auto& prop : props_)
        prop->Update(fighter_);
}

} // namespace game::world
