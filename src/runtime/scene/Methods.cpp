/*
 * Turns the effects a material can carry into GLSL text and values for it. settings() declares
 * uniforms, code() rewrites the running colour c, and apply() fills the uniforms, whose names
 * stand with a $ in the text and without it here. Numbers travel as uniforms, while the blend, the
 * choice of coordinates and the presence of a mask are written into the text and so reappear in
 * variant(). Methods with textures need isReady() to hold before apply(), which dereferences what
 * live() returns.
 */
#include "runtime/scene/Methods.h"

#include "runtime/display/Renderer2D.h"
#include "runtime/scene/Fields.h"

#include <GLES3/gl3.h>

namespace rt::scene {

namespace {

glm::vec4 four(const double* v, double scale = 1)
{
    return {float(v[0] * scale), float(v[1] * scale), float(v[2] * scale), float(v[3] * scale)};
}

// Null when there is no texture, no root or no GL name. isReady() tests for that, and apply()
// relies on the test.
const GpuTexture* live(const Ref<Texture>& texture)
{
    const auto* root = texture ? texture->root() : nullptr;
    return root && root->glName() ? root : nullptr;
}

} // namespace

// Reads 0xRRGGBB and ignores the top byte: 0x808080 gives 128 / 255, about 0.502, in all three
// channels.
glm::vec3 rgbOf(std::uint32_t color)
{
    return glm::vec3(float(color >> 16 & 255), float(color >> 8 & 255), float(color & 255)) / 255.0f;
}

void MethodSettings::set(const char* name, const GpuTexture& texture)
{
    // With no program to feed, nothing is bound and no unit is used up.
    if (!program_) return write(contentOf(texture.glName()));
    // The counter sits behind a pointer, so the next texture set through it gets a unit of its own
    // instead of replacing this one.
    const int unit = (*nextUnit_)++;
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(texture.isCube() ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D, texture.glName());
    glBindSampler(GLuint(unit), sampler_);
    program_->set(prefix_ + name, unit);
}

const ClassInfo& Method::classInfo()
{
    static const auto info = describe<Method>("Method");
    return info;
}

// --- Colours

const ClassInfo& ColorMatrixMethod::classInfo()
{
    static const auto info = describe<ColorMatrixMethod>("ColorMatrixMethod", Method::classInfo());
    return info;
}

// Lays the values over the header's identity matrix: a short list keeps the identity in the
// remaining places, and values past the twentieth are ignored.
ColorMatrixMethod::ColorMatrixMethod(const std::vector<double>& given)
{
    for (std::size_t i = 0; i < std::min(given.size(), matrix.size()); ++i)
        matrix[i] = finiteOr(given[i], 0);
}

Ref<Method> ColorMatrixMethod::copy() const
{
    const auto copy = make<ColorMatrixMethod>();
    copy->matrix = matrix;
    return copy;
}

std::string_view ColorMatrixMethod::settings() const { return "uniform vec4 $red, $green, $blue, $offset;\n"; }
std::string ColorMatrixMethod::code() const
{
    // Alpha counts as the fourth factor of a row but is itself left unchanged.
    return "{ vec4 from = vec4(c, a); c = vec3(dot($red, from), dot($green, from), dot($blue, from)) + $offset.rgb; "
           "}\n";
}
void ColorMatrixMethod::apply(MethodSettings& to) const
{
    // A row is five values long, four factors and then the offset, so rows start at 0, 5 and 10
    // and offsets lie at 4, 9 and 14. An offset of 51 reaches the shader as 0.2.
    to.set("red", four(&matrix[0]));
    to.set("green", four(&matrix[5]));
    to.set("blue", four(&matrix[10]));
    to.set("offset", glm::vec4(float(matrix[4]), float(matrix[9]), float(matrix[14]), 0) / 255.0f);
}

const ClassInfo& ColorTransformMethod::classInfo()
{
    static const auto info = describe<ColorTransformMethod>("ColorTransformMethod", Method::classInfo());
    return info;
}

std::string_view ColorTransformMethod::settings() const { return "uniform vec4 $factors, $offsets;\n"; }
std::string ColorTransformMethod::code() const
{
    // Unlike the matrix, this changes the alpha too.
    return "c = c * $factors.rgb + $offsets.rgb;\na = a * $factors.a + $offsets.a;\n";
}
void ColorTransformMethod::apply(MethodSettings& to) const
{
    to.set("factors", four(colorTransform.factors.data()));
    to.set("offsets", four(colorTransform.offsets.data(), 1.0 / 255));
}

// --- Light maps

const ClassInfo& LightMapMethod::classInfo()
{
    static const auto info =
        describe<LightMapMethod>("LightMapMethod", Method::classInfo())
            .property("texture", &LightMapMethod::texture, write<&LightMapMethod::texture>)
            .property("overLayState", &LightMapMethod::overLayState, write<&LightMapMethod::overLayState>)
            .property("overLayRefresh", &LightMapMethod::overLayRefresh, write<&LightMapMethod::overLayRefresh>);
    return info;
}

LightMapMethod::LightMapMethod(const Ref<Texture>& texture, std::string blend, bool secondUv)
    : texture(texture),
      blendMode(std::move(blend)),
      secondUv(secondUv)
{}

Ref<Method> LightMapMethod::copy() const
{
    const auto copy = make<LightMapMethod>(texture, blendMode, secondUv);
    copy->overLayState = overLayState;
    copy->overLayRefresh = overLayRefresh;
    // The constructor takes the global factor of the moment, so the one kept by the original has
    // to be carried over by hand.
    copy->factor_ = factor_;
    return copy;
}

bool LightMapMethod::isReady() const { return live(texture); }
std::string_view LightMapMethod::settings() const
{
    return "uniform sampler2D $map;\nuniform float $strength, $threshold;\n";
}
std::string LightMapMethod::code() const
{
    const std::string read = std::string("{ vec3 m = texture($map, ") + (secondUv ? "secondAt" : "at") + ").rgb; ";
    // A map value of 0.5 leaves c as it is, since (1 - 1) * c * c + 1 * c = c; the strength then
    // scales the result.
    if (blendMode == "softLight") return read + "c = ((1.0 - 2.0 * m) * c * c + 2.0 * m * c) * $strength; }\n";
    const bool isPartial = blendMode == "multiply2Ext" || blendMode == "multiply2Ext2";
    // The dot product is the map's brightness. With a threshold of 0.5, a grey of 0.6 gets the
    // strength, while a grey of 0.4 gets 1.0 and ignores it.
    const char* strength =
        isPartial ? "(dot(m, vec3(0.299, 0.587, 0.114)) >= $threshold ? $strength : 1.0)" : "$strength";
    // Unknown blend names end up here as well. Doubling makes 0.5 the neutral value: at strength
    // 1, a map value of 0.75 multiplies by 1.5.
    return read + "c *= 2.0 * m * " + strength + "; }\n";
}
void LightMapMethod::apply(MethodSettings& to) const
{
    to.set("map", *live(texture));
    // A state of 0.5 on a factor of 2 gives 1. With overLayRefresh, a change of the global factor
    // shows at the next apply().
    to.set("strength", overLayState * (overLayRefresh ? Globals::lightMapFactor : factor_));
    to.set("threshold", Globals::lightMapThreshold);
}

// --- Fog and rims

const ClassInfo& FogMethod::classInfo()
{
    static const auto info = describe<FogMethod>("FogMethod", Method::classInfo())
                                 .property("minDistance", &FogMethod::minDistance, write<&FogMethod::minDistance>)
                                 .property("maxDistance", &FogMethod::maxDistance, write<&FogMethod::maxDistance>)
                                 .property("fogColor", &FogMethod::fogColor, write<&FogMethod::fogColor>)
                                 .property("useGlobal", &FogMethod::useGlobal, write<&FogMethod::useGlobal>);
    return info;
}

Ref<Method> FogMethod::copy() const { return make<FogMethod>(minDistance, maxDistance, fogColor, useGlobal); }
std::string_view FogMethod::settings() const { return "uniform vec3 $color;\nuniform vec2 $range;\n"; }
std::string FogMethod::code() const
{
    // For a range of 100 to 500, a far of 300 gives 200 / 400, an even mix. The floor of 0.001
    // avoids a division by zero when both ends are equal, and makes a reversed range a sharp edge
    // at its minimum.
    return "c = mix(c, $color, clamp((far - $range.x) / max($range.y - $range.x, 0.001), 0.0, 1.0));\n";
}
void FogMethod::apply(MethodSettings& to) const
{
    to.set("color", rgbOf(useGlobal ? Globals::fogColor : fogColor));
    to.set("range", useGlobal ? glm::vec2(Globals::fogMinDistance, Globals::fogMaxDistance)
                              : glm::vec2(minDistance, maxDistance));
}

const ClassInfo& RimLightMethod::classInfo()
{
    static const auto info = describe<RimLightMethod>("RimLightMethod", Method::classInfo())
                                 .property("color", &RimLightMethod::color, write<&RimLightMethod::color>)
                                 .property("strength", &RimLightMethod::strength, write<&RimLightMethod::strength>)
                                 .property("power", &RimLightMethod::power, write<&RimLightMethod::power>);
    return info;
}

std::string_view RimLightMethod::settings() const { return "uniform vec3 $color;\nuniform vec2 $rim;\n"; }
std::string RimLightMethod::code() const
{
    // Zero where n and v point the same way, the full strength where they are at right angles.
    // Strength 0.4, power 2 and a dot of 0.5 give 0.4 * 0.25 = 0.1.
    const std::string rim = "{ float rim = $rim.x * pow(1.0 - clamp(dot(n, v), 0.0, 1.0), $rim.y); ";
    if (blendMode == "add") return rim + "c += $color * rim; }\n";
    if (blendMode == "multiply") return rim + "c *= mix(vec3(1.0), $color, clamp(rim, 0.0, 1.0)); }\n";
    // The default, which also catches unknown blend names.
    return rim + "c = mix(c, $color, clamp(rim, 0.0, 1.0)); }\n";
}
void RimLightMethod::apply(MethodSettings& to) const
{
    to.set("color", rgbOf(color));
    to.set("rim", glm::vec2(strength, power));
}

// --- The world around

const ClassInfo& EnvMapMethod::classInfo()
{
    static const auto info = describe<EnvMapMethod>("EnvMapMethod", Method::classInfo())
                                 .property("envMap", &EnvMapMethod::envMap, write<&EnvMapMethod::envMap>)
                                 .property("mask", &EnvMapMethod::mask, write<&EnvMapMethod::mask>)
                                 .property("alpha", &EnvMapMethod::alpha, write<&EnvMapMethod::alpha>);
    return info;
}
const ClassInfo& FresnelEnvMapMethod::classInfo()
{
    static const auto info = describe<FresnelEnvMapMethod>("FresnelEnvMapMethod", EnvMapMethod::classInfo());
    return info;
}
const ClassInfo& RefractionEnvMapMethod::classInfo()
{
    static const auto info = describe<RefractionEnvMapMethod>("RefractionEnvMapMethod", EnvMapMethod::classInfo());
    return info;
}

Ref<Method> EnvMapMethod::copy() const
{
    // another() is virtual, so the subclasses copy to their own class without a copy() of their
    // own. A new subclass must override it, or its copies become plain EnvMapMethods.
    const auto copy = another();
    copy->envMap = envMap;
    copy->mask = mask;
    copy->alpha = alpha;
    return copy;
}

bool EnvMapMethod::isReady() const
{
    const auto* world = live(envMap);
    // The shader reads the world through a samplerCube, so a flat texture will not do. A mask may
    // be absent, but one that is set and not live holds the whole method back.
    return world && world->isCube() && (!mask || live(mask));
}
std::string_view EnvMapMethod::settings() const
{
    // The same test of mask decides the text, variant(), textures() and apply(); they must change
    // together.
    return mask ? "uniform samplerCube $world;\nuniform float $alpha;\nuniform sampler2D $mask;\n"
                : "uniform samplerCube $world;\nuniform float $alpha;\n";
}
std::string EnvMapMethod::code() const
{
    // share() and direction() are GLSL expressions that a subclass can replace. A Fresnel share at
    // a dot of 0.5 is 0.5 to the fifth, about 0.03, so at alpha 1 the cube hardly shows there.
    return std::string("{ float part = $alpha * ") + share() + (mask ? " * texture($mask, at).r" : "") +
           "; c = mix(c, texture($world, " + direction() + ").rgb, clamp(part, 0.0, 1.0)); }\n";
}
void EnvMapMethod::apply(MethodSettings& to) const
{
    to.set("world", *live(envMap));
    to.set("alpha", alpha);
    if (mask) to.set("mask", *live(mask));
}

const ClassInfo& XrayMethod::classInfo()
{
    static const auto info = describe<XrayMethod>("XrayMethod", Method::classInfo())
                                 .property("color", &XrayMethod::color, write<&XrayMethod::color>)
                                 .property("shadow", &XrayMethod::shadow, write<&XrayMethod::shadow>)
                                 .property("onTop", &XrayMethod::onTop, write<&XrayMethod::onTop>);
    return info;
}

Ref<Method> XrayMethod::copy() const
{
    // The constructor takes just the colour; the two flags have to follow by hand.
    const auto copy = make<XrayMethod>(color);
    copy->shadow = shadow;
    copy->onTop = onTop;
    return copy;
}

} // namespace rt::scene
