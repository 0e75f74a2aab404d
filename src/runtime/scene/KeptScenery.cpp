#include "runtime/scene/KeptScenery.h"

#include "runtime/display/GpuStage.h"

namespace rt::scene {

namespace {

bool isUnlit(const Material& material) { return !material.lightPicker && !material.normalMap && !material.xrayMethod; }

// The picture begins with one colour. Through the things of a view that fades shows what was drawn before them, so
// their order must stay.
bool canBeKept(const View& view, const DrawList& list)
{
    auto& gpu = GpuStage::instance();
    return gpu.isSoftware() && list.backdrop.empty() && (!view.layeredView || gpu.plainColor()) &&
           view.colorTransform.factors[3] >= 1;
}

} // namespace

void KeptScenery::find(const View& view, DrawList& list)
{
    items.clear();
    if (!canBeKept(view, list)) return picture.follow(view, list, items);
    std::vector<DrawList::Item> others;
    Stands now;
    double area = 0;
    for (const DrawList::Item& item : list.ground) {
        const bool isStill = !item.mesh->animator() && isUnlit(*item.material) && standsAsBefore(*item.mesh, now);
        (isStill ? items : others).push_back(item);
        const Rect& seen = list.places[item.place].seen;
        if (isStill) area += seen.width * seen.height;
    }
    last_ = std::move(now);
    if (area < view.width() * view.height()) items.clear();
    picture.follow(view, list, items);
    if (picture.isSame())
        list.ground = std::move(others);
    else
        items.clear();
}

bool KeptScenery::standsAsBefore(const Mesh& mesh, Stands& now) const
{
    const Stand& stand = now[&mesh] = {mesh.sceneTransform(), mesh.uvRect};
    const auto before = last_.find(&mesh);
    return before != last_.end() && before->second == stand;
}

void KeptScenery::lose()
{
    picture.lose();
    last_.clear();
}

} // namespace rt::scene
