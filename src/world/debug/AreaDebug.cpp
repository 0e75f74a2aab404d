/*
 * Draws boxes as twelve thin bars. UpdateArea matches a pool of them to the areas in a fighter's
 * current data, adding boxes when short and hiding the surplus, until ReleaseArea takes them off
 * the scene. The two static methods instead hang one box on a model itself and find it again among
 * the model's children.
 */
#include "world/debug/AreaDebug.h"

#include "runtime/scene/Shapes.h"
#include "world/World.h"
#include "world/core/Fight.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr std::uint32_t blue = 0x0000FF;
// The position in this table is also the index into boxes, so both need the same length and order.
constexpr std::pair<const char*, std::uint32_t> kinds[] = {
    {"attack_area", 0xFF0000}, {"defence_area", 0x00FF00}, {"none_area", blue}};
constexpr int edges = 12;
constexpr double wireWidth = 2;

// Gives the first Area3D among the direct children, or nothing.
rt::Ref<Area3D> boundBoxOf(const DisplayObject& model)
{
    for (const auto& child : model.pointer()->children())
        if (const auto box = rt::refCast<Area3D>(child)) return box;
    return {};
}

} // namespace

Area3D::Area3D(std::uint32_t color)
{
    // All twelve bars share this unit cube and one material; Init gives them their shape through
    // scale and place.
    const auto wire = rt::scene::makeBox(1, 1, 1);
    const auto paint = rt::make<rt::scene::ColorMaterial>(color);
    for (int i = 0; i < edges; ++i)
        addChild(rt::make<rt::scene::Mesh>(wire, paint));
}

// Four edges run along each axis.
void Area3D::Init(const Collision::Box& box)
{
    const auto axis = [&](std::size_t i) { return glm::dvec4(box.axes[i].xyz(), 0); };
    // The size stays out of the matrix and goes to the bars, or else it would stretch their
    // thickness too.
    setTransform(rt::scene::Matrix3D(glm::dmat4(axis(0), axis(1), axis(2), glm::dvec4(box.center.xyz(), 1))));
    for (int i = 0; i < edges; ++i) {
        // For i = 6 and a size of (10, 20, 30) the bar runs along y: corner is (0.5, 0, -0.5), so
        // it sits at (5, 0, -15) with scale (2, 20, 2).
        const int along = i / 4;
        glm::dvec3 corner(0), size(wireWidth);
        corner[(along + 1) % 3] = i & 1 ? 0.5 : -0.5;
        corner[(along + 2) % 3] = i & 2 ? 0.5 : -0.5;
        size[along] = box.size.xyz()[along];
        childAt(i)->setPosition(rt::scene::Vec3(corner * box.size.xyz()));
        childAt(i)->setScale(size.x, size.y, size.z);
    }
}

void AreaDebug::UpdateArea(const SceneObject& fighter)
{
    for (std::size_t kind = 0; kind < boxes.size(); ++kind) {
        const auto areas = fighter.currentData()[kinds[kind].first];
        // The pool only grows here, so a frame with fewer areas leaves boxes over for later ones.
        while (int(boxes[kind].size()) < areas.size())
            World::defaultView->scene()->addChild(boxes[kind].emplace_back(rt::make<Area3D>(kinds[kind].second)));
        for (int i = 0; const auto& wires : boxes[kind]) {
            const auto area = areas[i++];
            wires->setVisible(area.truthy());
            if (!area.truthy()) continue;
            auto box = Fight::GetArea(area, fighter.scaleX(), fighter);
            // The wires hang in the scene and not on the fighter, so his position must be added.
            box.center += fighter.position();
            wires->Init(box);
        }
    }
}

void AreaDebug::ReleaseArea()
{
    // Empties the pool as well, so that the next UpdateArea builds new boxes.
    for (const auto& ofKind : std::exchange(boxes, {}))
        for (const auto& wires : ofKind)
            wires->removeFromParent();
}

void AreaDebug::showboundbox(const DisplayObject& model)
{
    // A second call while the box is there changes nothing; its bounds are not measured again.
    if (!model.pointer() || boundBoxOf(model)) return;
    const auto bounds = model.bodyContainer()->bounds();
    const auto wires = rt::make<Area3D>(blue);
    wires->name = model.id;
    wires->Init({bounds.center(), bounds.max - bounds.min});
    model.pointer()->addChild(wires);
}

void AreaDebug::releasebox(const DisplayObject& model)
{
    if (const auto wires = model.pointer() ? boundBoxOf(model) : nullptr) wires->removeFromParent();
}

} // namespace game::world
