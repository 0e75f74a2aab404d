/*
 * Describes the materials for access by name and holds the parts of them that change state. Most
 * properties are plain fields, but the blend mode goes through a setter, because its name and the
 * value used for drawing must change together. Methods are kept in a list whose order counts, and
 * isOnTop looks through both that list and the separate x-ray slot. clear() brings a used material
 * back to its defaults, while dispose() ends its life.
 */
#include "runtime/scene/Material.h"

#include "runtime/scene/Fields.h"

namespace rt::scene {

namespace {

// Two names may share one value: "layer" draws just as "normal" does. The names are compared
// exactly, so "Add" is not found.
constexpr std::pair<std::string_view, Blend> blendModes[] = {{"normal", Blend::normal},
                                                             {"layer", Blend::normal},
                                                             {"add", Blend::add},
                                                             {"multiply", Blend::multiply},
                                                             {"screen", Blend::screen}};

} // namespace

const ClassInfo& Material::classInfo()
{
    static const auto info =
        describe<Material>("Material")
            .property("alpha", &Material::alpha, write<&Material::alpha>)
            .property("alphaBlending", &Material::alphaBlending, write<&Material::alphaBlending>)
            .property("blendMode", &Material::blendMode, &Material::setBlendMode)
            .property("bothSides", &Material::bothSides, write<&Material::bothSides>)
            .property("smooth", &Material::smooth, write<&Material::smooth>)
            .property("repeat", &Material::repeat, write<&Material::repeat>)
            .property("alphaThreshold", &Material::alphaThreshold, write<&Material::alphaThreshold>)
            .property("alphaThreshold2", &Material::alphaThreshold2, write<&Material::alphaThreshold2>)
            .property("lightPicker", &Material::lightPicker, write<&Material::lightPicker>)
            .property("specular", &Material::specular, write<&Material::specular>)
            .property("gloss", &Material::gloss, write<&Material::gloss>)
            .property("ambient", &Material::ambient, write<&Material::ambient>)
            .property("ambientColor", &Material::ambientColor, write<&Material::ambientColor>)
            .property("normalMap", &Material::normalMap, write<&Material::normalMap>)
            .property("specularMap", &Material::specularMap, write<&Material::specularMap>)
            .property("shadowMethod", &Material::shadowMethod, write<&Material::shadowMethod>)
            .property("xrayMethod", &Material::xrayMethod, write<&Material::xrayMethod>)
            .property("xrayType", &Material::xrayType, write<&Material::xrayType>);
    return info;
}

const ClassInfo& TextureMaterial::classInfo()
{
    static const auto info = describe<TextureMaterial>("TextureMaterial", Material::classInfo())
                                 .property("texture", &TextureMaterial::texture, write<&TextureMaterial::texture>);
    return info;
}

const ClassInfo& ColorMaterial::classInfo()
{
    static const auto info = describe<ColorMaterial>("ColorMaterial", Material::classInfo())
                                 .property("color", &ColorMaterial::color, write<&ColorMaterial::color>);
    return info;
}

// Keeps the name as given even when it is unknown. After setBlendMode("glow") blendMode() still
// returns "glow", while blend() is Blend::normal and a note has been written.
void Material::setBlendMode(const std::string& mode)
{
    const auto known = std::ranges::find(blendModes, mode, [](auto& row) { return row.first; });
    if (known == std::end(blendModes)) note("3D", "there is no blend mode \"" + mode + "\"; \"normal\" is taken");
    blendMode_ = mode;
    blend_ = known == std::end(blendModes) ? Blend::normal : known->second;
}

// A null is passed over, so the loops over the methods need not expect one. The same method may be
// added twice and then stands in the list twice.
void Material::addMethod(const Ref<Method>& method)
{
    if (method) methods_.push_back(method);
}

// Takes out the first place where this very object stands; a second entry of it stays. The others
// keep their order, and a method that is not in the list changes nothing.
void Material::removeMethod(const Ref<Method>& method)
{
    if (const auto place = std::ranges::find(methods_, method); place != methods_.end()) methods_.erase(place);
}

bool Material::isOnTop() const
{
    const auto isTop = [](const Ref<Method>& method) {
        // Other kinds of method give null here and do not count.
        const auto* xray = dynamic_cast<const XrayMethod*>(method.get());
        return xray && xray->onTop;
    };
    return (xrayMethod && xrayMethod->onTop) || std::ranges::any_of(methods_, isTop);
}

// Whatever is added to the class with a default needs a line here too, or a material taken from a
// pool would bring along the value of its last use.
void Material::clear()
{
    // Lets go of the references only; the methods themselves may sit on other materials and are
    // not disposed.
    methods_.clear();
    lightPicker = nullptr;
    shadowMethod = nullptr;
    xrayMethod = nullptr;
    normalMap = specularMap = nullptr;
    specular = Globals::specular;
    gloss = Globals::gloss;
    ambient = 1;
    ambientColor = 0xFFFFFF;
    xrayType = 0;
    alpha = 1;
    alphaBlending = bothSides = repeat = false;
    smooth = true;
    alphaThreshold = alphaThreshold2 = 0;
    // Both are set directly, in step with each other, without the search through the table.
    blendMode_ = "normal";
    blend_ = Blend::normal;
}

// smooth and repeat belong to the base class, so they can't stand in the initializer list; this->
// tells them from the parameters of the same name.
TextureMaterial::TextureMaterial(const Ref<Texture>& texture, bool smooth, bool repeat) : texture(texture)
{
    this->smooth = smooth;
    this->repeat = repeat;
}

void TextureMaterial::clear()
{
    Material::clear();
    // Without a texture picture() is null and canBeDrawn() false, so the cleared material is not
    // drawn until it gets a new one.
    texture = nullptr;
}

void TextureMaterial::dispose()
{
    texture = nullptr;
    Material::dispose();
}

ColorMaterial::ColorMaterial(std::uint32_t color, double alpha) : color(color) { this->alpha = alpha; }

} // namespace rt::scene
