// The sections that say what the particles of an entry look like: a shape, its copies, and their material.
#include "particle/parsers/AllSubParsers.h"
#include "runtime/scene/Shapes.h"

namespace game::particle {

namespace {

using namespace rt::scene;

// --- Shapes

rt::Ref<Geometry> planeShape(Section& s)
{
    return rt::make<PlaneGeometry>(s.number("width"), s.number("height"), true);
}

rt::Ref<Geometry> externalShape(Section& s) { return s.asset<Geometry>(rt::toText(s.need("url"))); }

rt::Ref<Geometry> cubeShape(Section& s) { return makeBox(s.number("width"), s.number("height"), s.number("depth")); }

rt::Ref<Geometry> sphereShape(Section& s) { return makeSphere(s.number("radius")); }

rt::Ref<Geometry> cylinderShape(Section& s)
{
    return makeCylinder(s.number("topRadius"), s.number("bottomRadius"), s.number("height"));
}

// The ids are what a description writes. A new shape needs a function and a row here;
// singleGeometry reaches it through ALL_SHAPES.
constexpr SectionKind<rt::Ref<Geometry>> shapeKinds[] = {
    {"PlaneShapeSubParser", &planeShape},       {"ExternalShapeSubParser", &externalShape},
    {"CubeShapeSubParser", &cubeShape},         {"SphereShapeSubParser", &sphereShape},
    {"CylinderShapeSubParser", &cylinderShape},
};

// --- Copies

rt::Ref<Geometry> singleGeometry(Section& s)
{
    // A negative count becomes 0.
    const int num = std::max(rt::toInt(s.number("num")), 0);
    // Without its flag a transform is not read, even where its key is present, and the setter
    // stays null.
    const auto vertex = s.flag("vertexTransform") ? s.section(ALL_MATRIX3DS, s["vertexTransform"]) : nullptr;
    const auto uv =
        s.flag("uvTransformValue") ? s.section(Matrix2DUVCompositeValueSubParser, s["uvTransformValue"]) : nullptr;
    const auto shape = s.section(ALL_SHAPES, s.need("shape"), {}, "Unknown shape");
    // An external shape whose file is missing ends the section with nothing, which later leaves
    // the entry without a mesh.
    if (!shape) return {};

    // The list stays empty when neither transform is in use, and otherwise has num elements. With
    // num 3 and uv alone, elements 0, 1 and 2 get their uv from generateOneValue(0, 3) to
    // generateOneValue(2, 3), and vertex keeps its default.
    std::vector<ParticleTransform> transforms;
    for (int i = 0; i < num && (vertex || uv); ++i) {
        auto& own = transforms.emplace_back();
        if (vertex) own.vertex = vertex->generateOneValue(i, num);
        if (uv) own.uv = uv->generateOneValue(i, num);
    }
    return rt::make<ParticleGeometry>(*shape, num, transforms);
}

constexpr SectionKind<rt::Ref<Geometry>> geometryKinds[] = {{"SingleGeometrySubParser", &singleGeometry}};

// --- Materials

rt::Ref<Material> withBlending(const Section& s, const rt::Ref<Material>& material)
{
    // Changes the material it was given and hands the same one back, so both kinds of material
    // read these keys alike. A falsy blend mode becomes "normal".
    material->bothSides = s.flag("bothSide");
    material->alphaBlending = s.flag("alphaBlending");
    material->setBlendMode(rt::toText(s["blendMode"].orFalsy("normal")));
    return material;
}

rt::Ref<Material> textureMaterial(Section& s)
{
    const auto texture = s.asset<rt::Texture>(rt::toText(s.need("url")));
    // The texture is looked up before the material is made, so a missing file gives no material
    // instead of one without a texture.
    if (!texture) return {};
    const auto material = rt::make<TextureMaterial>(texture, s.flag("smooth"), s.flag("repeat"));
    material->alphaThreshold = s.number("alphaThreshold", 0);
    return withBlending(s, material);
}

rt::Ref<Material> colorMaterial(Section& s)
{
    // Alpha may be left out and is then 1; the colour number has no default here.
    return withBlending(s, rt::make<ColorMaterial>(rt::toUint(s.number("color")), s.number("alpha", 1)));
}

constexpr SectionKind<rt::Ref<Material>> materialKinds[] = {
    {"TextureMaterialSubParser", &textureMaterial},
    {"ColorMaterialSubParser", &colorMaterial},
};

} // namespace

const SectionKinds<rt::Ref<rt::scene::Geometry>> ALL_GEOMETRIES = geometryKinds, ALL_SHAPES = shapeKinds;
const SectionKinds<rt::Ref<rt::scene::Material>> ALL_MATERIALS = materialKinds;

} // namespace game::particle
