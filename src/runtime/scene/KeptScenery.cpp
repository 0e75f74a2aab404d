#include "runtime/scene/KeptScenery.h"

#include "runtime/display/GpuStage.h"

namespace rt::scene {

namespace {

bool canBeKept(const Material& material)
{
    const auto isAir = [](const Ref<Method>& method) {
        const auto fog = refCast<FogMethod>(method);
        return fog && fog->useGlobal;
    };
    return !material.lightPicker && !material.normalMap && std::ranges::all_of(material.methods(), isAir);
}

} // namespace

void KeptScenery::find(const View& view, DrawList& list)
{
    items.clear();
    const auto& gpu = GpuStage::instance();
    // What lies behind a see-through view has to be one colour.
    const bool canHide = list.backdrop.empty() && (!view.layeredView || gpu.plainColor());
    std::unordered_map<const Mesh*, Stand> now;
    double area = 0;
    if (canHide && GpuStage::instance().isSoftware())
        for (const DrawList::Item& item : list.ground) {
            const auto& place = list.places[item.place];
            if (item.mesh->animator() || !canBeKept(*item.material)) continue;
            const Stand& stand = now[item.mesh] = {item.mesh->sceneTransform(), item.mesh->uvRect};
            if (const auto before = last_.find(item.mesh); before == last_.end() || before->second != stand) continue;
            items.push_back(item);
            area += place.seen.width * place.seen.height;
        }
    last_ = std::move(now);
    if (area < view.width() * view.height()) items.clear();
    picture.follow(view, list, items);
    if (!picture.isSame()) return items.clear();
    std::erase_if(list.ground, [this](const DrawList::Item& item) {
        return std::ranges::any_of(
            items, [&](const DrawList::Item& one) { return one.place == item.place && one.range == item.range; });
    });
}

void KeptScenery::lose()
{
    picture.lose();
    last_.clear();
}

} // namespace rt::scene
