/*
 * Copies what decides the look of an item into plain values, so that two items can be compared
 * without going back to their meshes and materials.
 */
#include "runtime/scene/Surface.h"

#include "runtime/display/Renderer2D.h"

namespace rt::scene {

Surface::Surface(const DrawList::Item& item)
    : shape(item.mesh->geometry()->version()),
      range(item.range),
      uvRect(item.mesh->uvRect),
      picture(item.material->picture() ? contentOf(item.material->picture()->glName()) : 0),
      color(item.material->plainColor()),
      blend(item.material->blend()),
      settings{item.material->alpha, item.material->alphaThreshold, item.material->alphaThreshold2,
               double(item.material->smooth + 2 * item.material->repeat), double(item.material->bothSides)}
{
    MethodSettings written(methods);
    // Class and variant go in before the settings: two kinds of method that write the same numbers
    // would otherwise count as equal. Those not ready are left out, as they are from the shader.
    for (const auto& method : item.material->methods()) {
        if (!method->isReady()) continue;
        const auto& kind = *method;
        written.write(typeid(kind).hash_code());
        written.write(std::hash<std::string>()(method->variant()));
        method->apply(written);
    }
}

} // namespace rt::scene
