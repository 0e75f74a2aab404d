// Which kinds of section may stand in which slot of an effect's description. The rows are in ValueSections.cpp,
// NodeSections.cpp and MeshSections.cpp, and tell the keys of each kind.
#pragma once

#include "particle/parsers/Section.h"
#include "particle/parsers/Setters.h"

namespace game::particle {

// --- Values
template <class T>
using ValueKind = SectionKind<Setter<T>>;
extern const SectionKinds<Setter<double>> ALL_ONED_VALUES;
extern const SectionKinds<Setter<Vec3>> ALL_THREED_VALUES, ALL_FOURD_VALUES;
extern const SectionKinds<Setter<ColorTransform>> ALL_COLOR_VALUES;
extern const SectionKinds<Setter<Matrix3D>> ALL_MATRIX3DS;
extern const SectionKinds<rt::Ref<rt::scene::ParticleSetter>> ALL_GLOBAL_VALUES; // there are none

// For slots that take one kind only and read no id.
extern const ValueKind<Vec3> ThreeDConstValueSubParser, FourDCompositeWithThreeDValueSubParser;
extern const ValueKind<ColorTransform> ConstColorValueSubParser;
extern const ValueKind<Matrix2D> Matrix2DUVCompositeValueSubParser;
extern const ValueKind<ParticleInstanceProperty> InstancePropertySubParser;

// --- Nodes
struct ParticleTimes // what the first node of an entry says, in seconds
{
    bool usesDuration = false, usesLooping = false, usesDelay = false;
    double startMinTime = 0, startMaxTime = 0, durationTime = 0, delayTime = 0;
};
struct ParsedNode
{
    std::vector<rt::Ref<rt::scene::ParticleNode>> nodes = {};
    std::vector<rt::Ref<rt::scene::ParticleSetter>> setters = {}; // of what each particle has of its own
    std::optional<ParticleTimes> times = {};                      // of the time node only
};
extern const SectionKinds<ParsedNode> ALL_PARTICLE_NODES;
extern const SectionKind<ParsedNode> ParticleSegmentedColorNodeSubParser; // which is a colour value too

// --- Meshes. These make nothing when a file that they name is missing.
extern const SectionKinds<rt::Ref<rt::scene::Geometry>> ALL_GEOMETRIES, ALL_SHAPES;
extern const SectionKinds<rt::Ref<rt::scene::Material>> ALL_MATERIALS;

} // namespace game::particle
