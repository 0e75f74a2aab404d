#include "tests/play/Remains.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/scene/Mesh.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"
#include "utils/view/View.h"
#include "world/effect/TimeEffects.h"

using namespace game;

namespace {

void countTree(const rt::Node2D& node, const std::string& within, census::Counts& counts)
{
    ++counts[within + rt::typeName(typeid(node))];
    if (const auto* sprite = dynamic_cast<const rt::Sprite*>(&node))
        for (const auto& child : sprite->children())
            countTree(*child, within, counts);
}

int meshesIn(const rt::scene::Node& node)
{
    int count = dynamic_cast<const rt::scene::Mesh*>(&node) != nullptr;
    if (const auto* container = dynamic_cast<const rt::scene::Container*>(&node))
        for (const auto& child : container->children())
            count += meshesIn(*child);
    return count;
}

} // namespace

census::Counts whatIsThere()
{
    census::Counts counts;
    for (const auto& [module, count] : census::timersByModule())
        counts["timer of " + module] = count;
    for (const auto& [notice, count] : census::listenersByNotice())
        counts["listener for " + notice] = count;
    for (const auto& area : TouchObjects::areas())
        ++counts["touch area of " + area->module.text()];
    for (const LayerRow& layer : ApplicationConfigure::VIEWS)
        if (layer.is3D)
            counts[rt::textOf("meshes in ", layer.key)] = meshesIn(*View::getRenderByKey(layer.key)->scene());
        else
            countTree(*View::getContainByKey(layer.key), rt::textOf("in ", layer.key, ": "), counts);
    counts["slow or stopped time"] =
        world::TimeStop::runningCount() + world::TimeSlow::runningCount() + world::OtherTimeStop::runningCount();
    return counts;
}

std::string soundscape()
{
    const auto& sounds = SoundManager::instance();
    return rt::textOf(sounds.bgmKey() ? rt::toText(sounds.bgmResource()) : "no music",
                      sounds.pauseState() ? ", muted" : "", " at ", sounds.moduleVolume());
}
