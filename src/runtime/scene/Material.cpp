#include "runtime/scene/Material.h"

#include "runtime/scene/Fields.h"

namespace rt::scene {

namespace {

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
            .property("alphaThreshold2", &Material::alphaThreshold2, write<&Material::alphaThreshold2>);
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

void Material::setBlendMode(const std::string& mode)
{
    const auto known = std::ranges::find(blendModes, mode, [](auto& row) { return row.first; });
    if (known == std::end(blendModes)) note("3D", "there is no blend mode \"" + mode + "\"; \"normal\" is taken");
    blendMode_ = mode;
    blend_ = known == std::end(blendModes) ? Blend::normal : known->second;
}

void Material::clear()
{
    alpha = 1;
    alphaBlending = bothSides = repeat = false;
    smooth = true;
    alphaThreshold = alphaThreshold2 = 0;
    blendMode_ = "normal";
    blend_ = Blend::normal;
}

TextureMaterial::TextureMaterial(const Ref<Texture>& texture, bool smooth, bool repeat) : texture(texture)
{
    this->smooth = smooth;
    this->repeat = repeat;
}

void TextureMaterial::clear()
{
    Material::clear();
    texture = nullptr;
}

void TextureMaterial::dispose()
{
    texture = nullptr;
    Material::dispose();
}

ColorMaterial::ColorMaterial(std::uint32_t color, double alpha) : color(color) { this->alpha = alpha; }

} // namespace rt::scene
