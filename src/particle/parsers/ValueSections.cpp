// The sections that give a value. Each makes a setter.
#include "particle/parsers/AllSubParsers.h"

namespace game::particle {

namespace {

// Factors first, then offsets, so 4 + i is the offset that belongs to factor i.
// CompositeColorSetter relies on the same order.
constexpr const char* colorKeys[] = {"mr", "mg", "mb", "ma", "or", "og", "ob", "oa"};

// Makes the setter, gives it the section's propName and returns it as its base type. T is taken
// from what generateOneValue returns, so a OneDRandomSetter comes back as Setter<double>.
template <class Made>
auto setterFor(const Section& s, auto&&... arguments)
{
    const auto setter = rt::make<Made>(std::forward<decltype(arguments)>(arguments)...);
    setter->propName = s.propName;
    return Setter<decltype(setter->generateOneValue(0, 1))>(setter);
}

// Throws both when the key is missing and when its id is in no row of the table.
Setter<double> oneD(Section& s, const char* key) { return s.section(ALL_ONED_VALUES, s.need(key)); }

// A missing key gives null, which only the setters that check for absent members can take. An
// entry that is there but has an unknown id still throws.
Setter<double> oneDIfThere(Section& s, const char* key) { return s[key].isNothing() ? nullptr : oneD(s, key); }

Vec3 centerOf(const Section& s) { return {s.number("centerX"), s.number("centerY"), s.number("centerZ")}; }

// --- Numbers

Setter<double> oneDConst(Section& s) { return setterFor<OneDConstSetter>(s, s.number("value")); }

Setter<double> oneDRandom(Section& s) { return setterFor<OneDRandomSetter>(s, s.number("min"), s.number("max")); }

// Each anchor must have both x and y, but their order in the data is free, as the setter sorts
// them.
Setter<double> oneDCurve(Section& s)
{
    std::vector<rt::Point> anchors;
    for (const auto& anchor : s.need("anchorDatas").items())
        anchors.push_back({rt::finiteOr(s.need(anchor, "x"), 0), rt::finiteOr(s.need(anchor, "y"), 0)});
    // OneDCurveSetter reads an anchor without checking that there is one, so an empty list has to
    // stop here.
    if (anchors.empty()) throw rt::Error("a curve has no anchors");
    return setterFor<OneDCurveSetter>(s, std::move(anchors));
}

// The ids must match those in the descriptions letter by letter, odd spellings included. The
// constant kind has to stay first: instanceProperty takes it by its index.
constexpr ValueKind<double> oneDKinds[] = {
    {"OneDConstValueSubParser", &oneDConst},
    {"OneDRandomVauleSubParser", &oneDRandom},
    {"OneDCurveValueSubParser", &oneDCurve},
};

// --- Vectors

Setter<Vec3> threeDConst(Section& s)
{
    return setterFor<ThreeDConstSetter>(s, Vec3{s.number("x"), s.number("y"), s.number("z")});
}

// All three members must be present and valid even when the flag makes the setter use x alone.
Setter<Vec3> threeDComposite(Section& s)
{
    const auto x = oneD(s, "x"), y = oneD(s, "y"), z = oneD(s, "z");
    return setterFor<ThreeDCompositeSetter>(s, x, y, z, s.flag("isometric"));
}

Setter<Vec3> threeDSphere(Section& s)
{
    return setterFor<ThreeDSphereSetter>(s, s.number("innerRadius"), s.number("outerRadius"), centerOf(s));
}

Setter<Vec3> threeDCylinder(Section& s)
{
    return setterFor<ThreeDCylinderSetter>(s, s.number("innerRadius"), s.number("outerRadius"), s.number("height"),
                                           centerOf(s), Vec3{s.number("dX"), s.number("dY"), s.number("dZ")});
}

// Row 0 is taken by index, in instanceProperty and for ThreeDConstValueSubParser below, so new
// rows belong after it.
constexpr ValueKind<Vec3> threeDKinds[] = {
    {"ThreeDConstValueSubParser", &threeDConst},
    {"ThreeDCompositeValueSubParser", &threeDComposite},
    {"ThreeDSphereValueSubParser", &threeDSphere},
    {"ThreeDCylinderValueSubParser", &threeDCylinder},
};

Setter<Vec3> fourDOfOneD(Section& s)
{
    return setterFor<FourDCompositeWithOneDSetter>(
        s, std::array{oneDIfThere(s, "x"), oneDIfThere(s, "y"), oneDIfThere(s, "z"), oneDIfThere(s, "w")});
}

// Its w is the time of a whole turn or swing.
Setter<Vec3> fourDOfThreeD(Section& s)
{
    // Here "x" holds a whole vector section, not one number as in fourDOfOneD.
    const auto vector = s.section(ALL_THREED_VALUES, s.need("x"));
    // Looks directly at data.value, the key under which a constant w keeps its number, before w
    // itself is parsed. Zero or less is refused.
    if (rt::toNumber(s["w"]["data"]["value"]) <= 0) throw rt::Error("数值不合法");
    return setterFor<FourDCompositeWithThreeDSetter>(s, vector, oneD(s, "w"));
}

// Row 1 is exported by index as FourDCompositeWithThreeDValueSubParser.
constexpr ValueKind<Vec3> fourDKinds[] = {
    {"FourDCompositeWithOneDValueSubParser", &fourDOfOneD},
    {"FourDCompositeWithThreeDValueSubParser", &fourDOfThreeD},
};

// --- Colours

Setter<ColorTransform> constColor(Section& s)
{
    // A missing factor counts as 1 and a missing offset as 0, so a section without keys leaves
    // colours unchanged.
    ColorTransform color;
    for (std::size_t i = 0; i < 4; ++i) {
        color.factors[i] = s.number(colorKeys[i], 1);
        color.offsets[i] = s.number(colorKeys[4 + i], 0);
    }
    return setterFor<ConstColorSetter>(s, color);
}

Setter<ColorTransform> compositeColor(Section& s)
{
    std::array<Setter<double>, 8> members;
    for (std::size_t i = 0; i < members.size(); ++i)
        members[i] = oneDIfThere(s, colorKeys[i]);
    return setterFor<CompositeColorSetter>(s, members);
}

// Parses this section's data as the colour node would, and draws from the first node that comes
// out.
Setter<ColorTransform> colorOfCourse(Section& s)
{
    return setterFor<SegmentedColorSetter>(s, ParticleSegmentedColorNodeSubParser.make(s).nodes.front());
}

constexpr ValueKind<ColorTransform> colorKinds[] = {
    {"CompositeColorValueSubParser", &compositeColor},
    {"ParticleSegmentedColorNodeSubParser", &colorOfCourse},
};

// --- Of a copy of the shape, and of a whole mesh

Setter<Matrix3D> matrix3D(Section& s)
{
    std::vector<Matrix3DCompositeSetter::Transform> transforms;
    // The list order is kept, and it decides the result. An entry's own "data" is a complete {id,
    // data} section of a vector.
    for (const auto& entry : s["transforms"].items())
        transforms.push_back(
            {rt::toInt(entry["type"]), s.section(ALL_THREED_VALUES, entry["data"], {}, "Unknown value parser")});
    return setterFor<Matrix3DCompositeSetter>(s, std::move(transforms));
}

constexpr ValueKind<Matrix3D> matrixKinds[] = {{"Matrix3DCompositeValueSubParser", &matrix3D}};

Setter<Matrix2D> uvMatrix(Section& s)
{
    return setterFor<Matrix2DUVCompositeSetter>(s, rt::toInt(s.number("numColumns")), rt::toInt(s.number("numRows")),
                                                oneD(s, "selectedValue"));
}

// Reads up to five constants and evaluates them once, during the parse. The fixed kind is passed
// instead of a table, so an entry's id isn't looked at; an absent key keeps the default of
// ParticleInstanceProperty.
Setter<ParticleInstanceProperty> instanceProperty(Section& s)
{
    ParticleInstanceProperty property;
    const auto read = [&](const char* key, const auto& kind, auto& part) {
        if (!s[key].isNothing()) part = s.section(kind, s[key])->generateOneValue();
    };
    read("position", threeDKinds[0], property.position);
    read("rotation", threeDKinds[0], property.rotation);
    read("scale", threeDKinds[0], property.scale);
    read("timeOffset", oneDKinds[0], property.timeOffset);
    read("playSpeed", oneDKinds[0], property.playSpeed);
    return setterFor<InstancePropertySubSetter>(s, property);
}

} // namespace

// These are views of the tables above, not copies, so the arrays must have static storage.
const SectionKinds<Setter<double>> ALL_ONED_VALUES = oneDKinds;
const SectionKinds<Setter<Vec3>> ALL_THREED_VALUES = threeDKinds, ALL_FOURD_VALUES = fourDKinds;
const SectionKinds<Setter<ColorTransform>> ALL_COLOR_VALUES = colorKinds;
const SectionKinds<Setter<Matrix3D>> ALL_MATRIX3DS = matrixKinds;
// Empty, so looking up any id in it fails with "Unknown value".
const SectionKinds<rt::Ref<rt::scene::ParticleSetter>> ALL_GLOBAL_VALUES;

// Single rows, for places where the kind is fixed and the id in the data doesn't count.
const ValueKind<Vec3> ThreeDConstValueSubParser = threeDKinds[0];
const ValueKind<Vec3> FourDCompositeWithThreeDValueSubParser = fourDKinds[1];
const ValueKind<ColorTransform> ConstColorValueSubParser{"ConstColorValueSubParser", &constColor};
const ValueKind<Matrix2D> Matrix2DUVCompositeValueSubParser{"Matrix2DUVCompositeValueSubParser", &uvMatrix};
const ValueKind<ParticleInstanceProperty> InstancePropertySubParser{"InstancePropertySubParser", &instanceProperty};

} // namespace game::particle
