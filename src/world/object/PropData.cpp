/*
 * Turns a prop's record into numbers for the attributes and into models that hang on the owner's
 * joints. The constructor makes the models hidden, and each Update looks for the joints still
 * missing and shows a model once it hangs. What is seen depends on three flags together: the wish
 * for the whole prop, whether the model hangs, and whether its joint is hidden.
 */
#include "world/object/PropData.h"

#include "world/manager/SceneManager.h"

namespace game::world {

PropAttriData::PropAttriData(const rt::Value& record)
{
    for (std::size_t i = 0; i < count; ++i) {
        // What the record lacks, or gives as no finite number, adds 0.
        additions[i] = rt::finiteOr(record[names[i]], 0);
        factors[i] = rt::finiteOr(record[rt::textOf(names[i], "_factor")], 0);
    }
}

PropData::PropData(const rt::Value& record, DisplayObject& owner)
    : type(record["type"].text()),
      subType(rt::toText(record["subType"].orElse(""))),
      attri(rt::make<PropAttriData>(record))
{
    // Shared by all props, so two models of one owner never get the same id.
    static int modelsMade = 0;
    // Without a "display" list the record itself serves as the single entry; entries without a url
    // make no model.
    for (const auto& entry : record["display"].orElse(rt::array({record})).items()) {
        if (!entry["url"].truthy()) continue;
        const auto model = rt::make<DisplayObject>();
        model->id = rt::textOf(owner.id, "prop", modelsMade++);
        model->SetURL(entry["url"].text());
        display.push_back({model, rt::toText(entry["skeleton"].orFalsy("Bone_weapon_R"))});
    }
    setVisible(true);
    Update(owner);
}

void PropData::Update(DisplayObject& owner)
{
    for (auto& shown : display) {
        // A model that hangs is not looked up again.
        if (const auto joint = shown.isHung ? nullptr : owner.carried.GetSkeletonPoseSprite(shown.skeleton)) {
            shown.prop->SetParentContain(joint);
            shown.isHung = true;
            setVisible(visible_);
        }
        shown.prop->isUpdate = false;
        shown.prop->Update();
    }
}

void PropData::Release()
{
    // The list is emptied first, so a second call releases nothing.
    for (const auto& shown : std::exchange(display, {}))
        shown.prop->Release(SceneManager::keepForLevels);
}

void PropData::setVisible(bool visible)
{
    visible_ = visible;
    for (const auto& shown : display)
        shown.prop->setVisible(visible && shown.isHung && !shown.isHidden);
}

void PropData::SetPropPaticeVisible(bool visible) const
{
    for (const auto& shown : display)
        shown.prop->setParticleVisible(visible);
}

void PropData::hideAt(const std::string& joint, bool isHidden)
{
    for (auto& shown : display)
        if (shown.skeleton == joint) shown.isHidden = isHidden;
    // Applies the remembered wish, so showing a joint does not reveal a prop that is hidden as a
    // whole.
    setVisible(visible_);
}

} // namespace game::world
