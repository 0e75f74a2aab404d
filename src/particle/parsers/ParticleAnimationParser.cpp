/*
 * Turns the description of one entry into a mesh with its animator. Material, nodes and geometry
 * are read in one go, and the times of the first node are kept for the group, which works out its
 * length from them. When material or geometry yields nothing, no mesh is made and no error is
 * raised here; the group parser refuses the entry when it builds.
 */
#include "particle/parsers/ParticleAnimationParser.h"

#include "particle/entities/ParticleGroup.h"

namespace game::particle {

namespace {

// Bounds of 2 give a bounding sphere with a radius of 2000.
constexpr double boundsUnit = 1000;

rt::Ref<rt::scene::Geometry> assembled(Section& s)
{
    return s.section(ALL_GEOMETRIES, s.need("assembler"), {}, "Unknown geometry assembler");
}
constexpr SectionKind<rt::Ref<rt::scene::Geometry>> ParticleGeometryParser{"ParticleGeometryParser", &assembled};

} // namespace

void ParticleAnimationParser::read()
{
    using namespace rt::scene;
    const double bounds = number("bounds");
    const auto material = section(ALL_MATERIALS, need("material"), {}, "Unknown matierla parser");
    // The nodes are read before the check for missing files, so the times are set even when no
    // mesh is made.
    const auto set = readAnimation();
    const auto geometry = readGeometry();
    if (!material || !geometry) return;

    // The group parser copies isShowAll into this data before the entry is read; the number 1
    // picks the special name.
    mesh_ = rt::make<Mesh>(geometry, material, rt::toInt(data_["isShowAll"]) == 1 ? ParticleGroup::alwaysInView : "");
    mesh_->boundingSphere = rt::make<BoundingSphere>(Vec3(), bounds * boundsUnit);
    mesh_->shareAnimationGeometry = data_["shareAnimationGeometry"].orElse(true).truthy();
    mesh_->id = mesh_->name = rt::toText(data_["name"].orElse(""));
    mesh_->setAnimator(rt::make<ParticleAnimator>(set));
}

rt::Ref<rt::scene::ParticleAnimationSet> ParticleAnimationParser::readAnimation()
{
    std::vector<ParsedNode> parsed;
    for (const auto& node : need("nodes").items())
        parsed.push_back(section(ALL_PARTICLE_NODES, node, {}, "Unknown node parser"));
    // The test for an empty list has to come first, as front() needs an element.
    if (parsed.empty() || !parsed.front().times) throw rt::Error("the first node is not the time node");
    times_ = *parsed.front().times;

    const auto set =
        rt::make<rt::scene::ParticleAnimationSet>(times_.usesDuration, times_.usesLooping, times_.usesDelay);
    for (const auto& value : data_["globalValues"].items())
        set->setters.push_back(section(ALL_GLOBAL_VALUES, value, {}, "Unknown node parser"));
    // Setters keep the order of the nodes, so those of the time node come before those of the
    // other nodes.
    for (const auto& each : parsed) {
        std::ranges::copy(each.setters, std::back_inserter(set->setters));
        for (const auto& node : each.nodes)
            set->addNode(node);
    }
    return set;
}

rt::Ref<rt::scene::Geometry> ParticleAnimationParser::readGeometry()
{
    const rt::Value geometry = need("geometry");
    if (geometry["embed"].truthy()) return section(ParticleGeometryParser, geometry);
    // The file is asked for, but nothing is returned, so the entry ends without a mesh.
    addDependency("geometry", rt::toText(geometry["url"]), true);
    return {};
}

} // namespace game::particle
