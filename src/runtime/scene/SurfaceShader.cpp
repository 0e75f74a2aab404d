/*
 * Puts together the GLSL for one item from fixed texts and a list of parts that become #define
 * lines. The constructor picks the parts from material, mesh, look and tint, and gathers a key
 * from them on the way; vertex and fragment then turn the same list into text, so both stages
 * agree on what they pass on. Methods of the material add their own code to the fragment stage.
 */
#include "runtime/scene/SurfaceShader.h"

#include "runtime/value/Text.h"

namespace rt::scene {

namespace {

// GLSL ES wants #version at the very start. Fragment shaders have no default precision for float
// or sampler2DShadow, so they would not compile without these lines.
constexpr char header[] = "#version 300 es\nprecision highp float;\nprecision highp int;\n"
                          "precision highp sampler2D;\nprecision highp sampler2DShadow;\n";

// Each joint takes three rows, so the block holds 128 joints. With fewer than four joints for a
// point, the weights left no longer add up to 1: 0.5 and 0.3 sum to 0.8, and dividing by that
// keeps the point from shrinking toward the origin. gl_Position is invariant so that programs with
// the same sums give the same depth. Places are relative to the eye, which is why -place points to
// it.
constexpr char vertexText[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 secondUv;
layout(location = 4) in uvec4 joints;
layout(location = 5) in vec4 weights;

uniform mat4 toPicture;
uniform vec4 uvPart;
invariant gl_Position;
out vec2 at, secondAt;

#ifdef PARTICLES
layout(location = 6) in vec4 particleFactors;
layout(location = 7) in vec4 particleOffsets;
out vec4 ownFactors, ownOffsets;
#endif

#ifdef SURFACE
uniform mat4 toWorld; // as seen from the eye
uniform mat3 normalsToWorld;
out vec3 place, direction;
#endif

#ifdef JOINTS
layout(std140) uniform Joints { vec4 rows[384]; };
#endif

void main()
{
    vec4 from = vec4(position, 1.0);
    vec3 facing = normal;
#ifdef JOINTS
    vec4 x = vec4(0), y = vec4(0), z = vec4(0);
    for (int i = 0; i < JOINTS; ++i) {
        int row = 3 * int(joints[i]);
        x += weights[i] * rows[row];
        y += weights[i] * rows[row + 1];
        z += weights[i] * rows[row + 2];
    }
#if JOINTS < 4
    float sum = weights[0]
#if JOINTS > 1
        + weights[1]
#endif
#if JOINTS > 2
        + weights[2]
#endif
        ;
    x /= sum;
    y /= sum;
    z /= sum;
#endif
    from = vec4(dot(x, from), dot(y, from), dot(z, from), 1.0);
    facing = vec3(dot(x.xyz, facing), dot(y.xyz, facing), dot(z.xyz, facing));
#endif
    gl_Position = toPicture * from;
    at = uvPart.xy + uv * uvPart.zw;
    secondAt = secondUv;
#ifdef PARTICLES
    ownFactors = particleFactors;
    ownOffsets = particleOffsets;
#endif
#ifdef SURFACE
    place = vec3(toWorld * from);
    direction = normalsToWorld * facing;
    if (dot(direction, direction) == 0.0) direction = -place; // without normals it faces the eye
#endif
}
)";

// Outside the shadow map a point counts as lit; inside, nine lookups soften the edge. A point
// light is whole up to its inner distance and fades evenly to nothing at the outer one: with 100
// and 300, half is left at 200. Highlights need a surface turned toward the light. In bumped, the
// sign evens out the handedness of the screen axes, and the floor of 1e-20 avoids a division by
// zero where the texture coordinates stand still.
constexpr char fragmentStart[] = R"(
uniform sampler2D picture;
uniform vec4 color, factors, offsets;
uniform float threshold;
in vec2 at, secondAt;
out vec4 result;

#ifdef PARTICLES
in vec4 ownFactors, ownOffsets;
#endif
#ifdef SURFACE
in vec3 place, direction;
#endif
#ifdef NORMAL_MAP
uniform sampler2D normalMap;
#endif

#ifdef LIT
const int mostLights = 8;
uniform vec4 lightPlaces[mostLights];     // the way to the light, or its place; w: 1 for a place
uniform vec4 lightColors[mostLights];     // w: nothing left of it at this distance
uniform vec4 lightHighlights[mostLights]; // w: all of it up to this distance
uniform vec3 ambient;
uniform float exponent;
#ifdef SPECULAR_MAP
uniform sampler2D specularMap;
#endif

#ifdef SHADOWS
uniform sampler2DShadow shadowMap;
uniform mat4 toShadow;
uniform int shadowLight;
uniform vec2 shadowTexel;
float lightLeft()
{
    vec3 there = vec3(toShadow * vec4(place, 1.0));
    if (any(lessThan(there, vec3(0.0))) || any(greaterThan(there, vec3(1.0)))) return 1.0;
    float sum = 0.0;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x)
            sum += texture(shadowMap, there + vec3(vec2(x, y) * shadowTexel, 0.0));
    return sum / 9.0;
}
#endif

void light(inout vec3 c, vec3 n, vec3 v)
{
    vec3 sum = ambient, highlights = vec3(0.0);
    for (int i = 0; i < LIGHTS; ++i) {
        vec3 way = lightPlaces[i].xyz;
        float part = 1.0;
#ifdef POINT_LIGHTS
        if (lightPlaces[i].w > 0.5) {
            way -= place;
            float nearest = lightHighlights[i].w;
            part = 1.0 - clamp((length(way) - nearest) / max(lightColors[i].w - nearest, 0.001), 0.0, 1.0);
            way = normalize(way);
        }
#endif
#ifdef SHADOWS
        if (i == shadowLight) part *= lightLeft();
#endif
        float slope = dot(n, way);
        sum += lightColors[i].rgb * part * max(slope, 0.0);
#ifdef SHINY
        if (slope > 0.0)
            highlights += lightHighlights[i].rgb * part * pow(max(dot(n, normalize(way + v)), 0.0), exponent);
#endif
    }
#ifdef SPECULAR_MAP
    highlights *= texture(specularMap, at).rgb;
#endif
    c = c * sum + highlights;
}
#endif

#ifdef NORMAL_MAP
// Files store no tangents: they follow from how place and texture change toward the neighbouring pixels.
vec3 bumped(vec3 n)
{
    vec3 alongX = dFdx(place), alongY = dFdy(place);
    vec2 uvX = dFdx(at), uvY = dFdy(at);
    vec3 besideY = cross(alongY, n), besideX = cross(n, alongX);
    float side = sign(dot(alongX, besideY));
    vec3 u = (besideY * uvX.x + besideX * uvY.x) * side, v = (besideY * uvX.y + besideX * uvY.y) * side;
    float size = inversesqrt(max(max(dot(u, u), dot(v, v)), 1e-20));
    vec3 bump = texture(normalMap, at).rgb * 2.0 - 1.0; // green points up the picture, v down
    return normalize(u * size * bump.x - v * size * bump.y + n * bump.z);
}
#endif
)";

// Texels come with alpha multiplied in, but light and methods need the bare color: 0.2 at alpha
// 0.5 is 0.4. The floor of 1/255 avoids dividing by zero, and the end multiplies alpha in again.
// Code of the methods goes in after the light and can change c and a. Tint offsets are multiplied
// by alpha too, so clear pixels stay clear.
constexpr char fragmentMain[] = R"(
vec3 colorOf(vec4 texel)
{
#ifdef ALPHA
    return texel.rgb / max(texel.a, 1.0 / 255.0);
#else
    return texel.rgb;
#endif
}

void main()
{
    vec4 texel = vec4(color.rgb, 1.0); // alpha is multiplied in
#ifdef PICTURE
    texel = texture(picture, at);
#endif
#ifdef CUT
    if (texel.a < threshold) discard;
#endif
#ifdef DEPTH
    result = vec4(1.0);
#else
#ifdef SILHOUETTE
    texel = vec4(color.rgb * color.a, color.a);
#else
#ifdef PLAIN
#ifdef SOLID
    texel = vec4(colorOf(texel), 1.0);
#else
    texel *= color.a;
#endif
#else
    vec3 c = colorOf(texel);
    float a = texel.a;
#ifdef PARTICLES
    c = c * ownFactors.rgb + ownOffsets.rgb;
    a = clamp(a * ownFactors.a + ownOffsets.a, 0.0, 1.0);
#endif
#ifdef SURFACE
    float far = length(place);
    vec3 v = -place / max(far, 1e-6);
    vec3 n = direction * inversesqrt(max(dot(direction, direction), 1e-20));
#ifdef BOTH_SIDES
    if (dot(n, v) < 0.0) n = -n;
#endif
#ifdef NORMAL_MAP
    n = bumped(n);
#endif
#endif
#ifdef LIT
    light(c, n, v);
#endif
//METHODS
#ifdef SOLID
    a = 1.0;
#else
    a = clamp(a, 0.0, 1.0) * color.a;
#endif
    texel = vec4(clamp(c, 0.0, 1.0) * a, a);
#endif
#endif
    result = texel;
#ifdef TINTED
    result = clamp(texel * vec4(factors.rgb, 1.0) + vec4(offsets.rgb, 0.0) * texel.a, 0.0, 1.0);
    result *= clamp(factors.a + offsets.a, 0.0, 1.0);
#endif
#endif
}
)";

constexpr std::string_view jointParts[] = {"", "JOINTS 1", "JOINTS 2", "JOINTS 3", "JOINTS 4"};
constexpr std::string_view lightParts[] = {"LIGHTS 0", "LIGHTS 1", "LIGHTS 2", "LIGHTS 3", "LIGHTS 4",
                                           "LIGHTS 5", "LIGHTS 6", "LIGHTS 7", "LIGHTS 8"};
// The number of lights is the index here. The shader text has its own mostLights, which must be
// changed along with this.
static_assert(std::size(lightParts) == LightPicker::mostLights + 1);

} // namespace

// Lines need no material: one matrix and one fixed color.
const char SurfaceShader::linesVertex[] = R"(#version 300 es
layout(location = 0) in vec3 position;
uniform mat4 toPicture;
void main() { gl_Position = toPicture * vec4(position, 1.0); }
)";
const char SurfaceShader::linesFragment[] = R"(#version 300 es
precision mediump float;
out vec4 result;
void main() { result = vec4(1.0, 0.8, 0.2, 1.0); }
)";

SurfaceShader::SurfaceShader(const DrawList::Item& item, const DrawList::Place& place, Look look, bool isTinted)
{
    const Material& material = *item.material;
    const bool isParticles = place.firstParticlePoint != DrawList::none;
    // The smaller number wins: a set that allows 4 with a geometry that stores 2 gives JOINTS 2.
    if (place.firstJointRow != DrawList::none)
        addPart(jointParts[std::min(item.mesh->skeletonAnimator()->animationSet()->jointsPerPoint(),
                                    item.mesh->geometry()->jointsPerPoint())]);
    if (const GpuTexture* picture = material.picture()) {
        addPart("PICTURE");
        if (picture->hasAlpha()) addPart("ALPHA");
        // Where nothing can be left out, the GPU looks first whether the pixel is hidden.
        if (picture->hasAlpha() && std::max(material.alphaThreshold, material.alphaThreshold2) > 0) addPart("CUT");
    }
    if (isTinted && look != Look::depth) addPart("TINTED");
    // Depth and silhouette need the outline alone, which joints and cut already settle, so light
    // and methods are left out.
    if (look != Look::full) {
        addPart(look == Look::depth ? "DEPTH" : "SILHOUETTE");
        return;
    }

    if (!material.isSeeThrough()) addPart("SOLID");
    if (isParticles) addPart("PARTICLES");
    addMethods(material);
    if (material.lightPicker) addLights(material);
    // Nothing here needs the surface's place or normal. Particles still take the longer way,
    // because PLAIN would skip their own factors and offsets.
    if (methods_.empty() && !material.lightPicker) {
        if (!isParticles) addPart("PLAIN");
        return;
    }
    addPart("SURFACE");
    if (material.bothSides) addPart("BOTH_SIDES");
    // A map without a texture on the GPU is left out until it has one; the parts, and with them
    // the key, differ from then on.
    const auto isLive = [](const Ref<Texture>& map) { return map && map->root() && map->root()->glName(); };
    if (isLive(material.normalMap)) addPart("NORMAL_MAP");
    // SHINY comes from addLights, so this has to follow it.
    if (has("SHINY") && isLive(material.specularMap)) addPart("SPECULAR_MAP");
    if (material.lightPicker && material.shadowMethod && material.shadowMethod->light) addPart("SHADOWS");
}

void SurfaceShader::addPart(std::string_view part)
{
    parts_.push_back(part);
    key_ += part;
    // The space keeps neighbouring parts from running together in the key.
    key_ += ' ';
}

// A software GPU works out every line for each pixel, also those that a condition leaves out.
void SurfaceShader::addLights(const Material& material)
{
    std::size_t count = 0;
    bool hasPoints = false;
    for (const auto& light : material.lightPicker->lights) {
        if (!light || !light->visible()) continue;
        const bool isPoint = dynamic_cast<const PointLight*>(light.get());
        if (isPoint || dynamic_cast<const DirectionalLight*>(light.get())) ++count;
        hasPoints |= isPoint;
    }
    addPart("LIT");
    // Hidden lights and empty entries do not count. Ten visible ones give LIGHTS 8, none gives
    // LIGHTS 0, which leaves the ambient light.
    addPart(lightParts[std::min(count, LightPicker::mostLights)]);
    if (hasPoints) addPart("POINT_LIGHTS");
    if (material.gloss > 0) addPart("SHINY");
}

void SurfaceShader::addMethods(const Material& material)
{
    int textures = 4; // the picture, two maps and the shadows
    for (const auto& method : material.methods()) {
        if (!method->isReady()) continue;
        // A method that does not fit is passed over, yet a later one with fewer textures may still
        // go in. The note comes once for the whole run, not for each material.
        if (textures + method->textures() > mostTextures) {
            static bool isNoted = false;
            if (!std::exchange(isNoted, true)) note("3D", "a material has more textures than the GPU takes");
            continue;
        }
        textures += method->textures();
        // A bare pointer: the material must keep its methods while this shader still has text to
        // make.
        methods_.push_back(method.get());
        key_ += method->info().name() + method->variant() + ' ';
    }
}

std::string SurfaceShader::vertex() const
{
    std::string text = header;
    for (const auto part : parts_)
        text += "#define " + std::string(part) + "\n";
    return text + vertexText;
}

std::string SurfaceShader::fragment() const
{
    std::string text = header, settings, code;
    for (const auto part : parts_)
        text += "#define " + std::string(part) + "\n";
    for (std::size_t i = 0; i < methods_.size(); ++i) {
        // Each method gets its own prefix, so two of the same class do not clash: $size in the
        // second becomes m1_size.
        const auto prefix = "m" + std::to_string(i) + "_";
        settings += replaceAll(methods_[i]->settings(), "$", prefix);
        code += replaceAll(methods_[i]->code(), "$", prefix);
    }
    // Settings follow fragmentStart, so functions in them can use what it declares, and they stand
    // before main, which uses them.
    return text + fragmentStart + settings + replaceFirst(fragmentMain, "//METHODS\n", code);
}

} // namespace rt::scene
