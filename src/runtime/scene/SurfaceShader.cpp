#include "runtime/scene/SurfaceShader.h"

namespace rt::scene {

namespace {

constexpr char header[] = "#version 300 es\nprecision highp float;\nprecision highp int;\n";

constexpr char vertexText[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 secondUv;
layout(location = 4) in uvec4 joints;
layout(location = 5) in vec4 weights;
#ifdef PARTICLES
layout(location = 6) in vec4 particleFactors;
layout(location = 7) in vec4 particleOffsets;
out vec4 ownFactors, ownOffsets;
#endif

uniform mat4 toPicture;
uniform vec4 uvPart;
invariant gl_Position;
out vec2 at;

#ifdef JOINTS
layout(std140) uniform Joints { vec4 rows[384]; };
void moveByJoints(inout vec3 place)
{
    vec4 x = vec4(0), y = vec4(0), z = vec4(0);
    float sum = 0.0;
    for (int i = 0; i < JOINTS; ++i) {
        int row = 3 * int(joints[i]);
        x += weights[i] * rows[row];
        y += weights[i] * rows[row + 1];
        z += weights[i] * rows[row + 2];
        sum += weights[i];
    }
    vec4 from = vec4(place, 1.0) / sum;
    place = vec3(dot(x, from), dot(y, from), dot(z, from));
}
#endif

void main()
{
    vec3 place = position;
#ifdef JOINTS
    moveByJoints(place);
#endif
    gl_Position = toPicture * vec4(place, 1.0);
    at = uvPart.xy + uv * uvPart.zw;
#ifdef PARTICLES
    ownFactors = particleFactors;
    ownOffsets = particleOffsets;
#endif
}
)";

constexpr char fragmentText[] = R"(
uniform sampler2D picture;
uniform vec4 color, factors, offsets;
uniform float threshold;
in vec2 at;
#ifdef PARTICLES
in vec4 ownFactors, ownOffsets;
#endif
out vec4 result;

void main()
{
    vec4 c = vec4(color.rgb, 1.0); // alpha is multiplied in
#ifdef PICTURE
    c = texture(picture, at);
#endif
#ifdef CUT
    if (c.a < threshold) discard;
#endif
#ifdef PARTICLES
    float alpha = clamp(c.a * ownFactors.a + ownOffsets.a, 0.0, 1.0);
    vec3 plain = c.rgb / max(c.a, 1.0 / 255.0);
    c = vec4(clamp(plain * ownFactors.rgb + ownOffsets.rgb, 0.0, 1.0) * alpha, alpha);
#endif
#ifdef SOLID
    c = vec4(c.rgb / max(c.a, 1.0 / 255.0), 1.0);
#else
    c *= color.a;
#endif
    result = clamp(c * vec4(factors.rgb, 1.0) + vec4(offsets.rgb, 0.0) * c.a, 0.0, 1.0);
    result *= clamp(factors.a + offsets.a, 0.0, 1.0);
}
)";

} // namespace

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

SurfaceShader::SurfaceShader(const DrawList::Item& item, const DrawList::Place& place)
{
    const Material& material = *item.material;
    isParticles_ = place.firstParticlePoint != DrawList::none;
    if (place.firstJointRow != DrawList::none)
        joints_ = item.mesh->skeletonAnimator()->animationSet()->jointsPerPoint();
    hasPicture_ = material.picture();
    isCut_ = hasPicture_ && std::max(material.alphaThreshold, material.alphaThreshold2) > 0;
    isSolid_ = !material.isSeeThrough();
}

std::string SurfaceShader::key() const
{
    return {char('0' + joints_), isParticles_ ? 'x' : '-', hasPicture_ ? 'p' : '-', isCut_ ? 'c' : '-',
            isSolid_ ? 's' : '-'};
}

std::string SurfaceShader::vertex() const
{
    std::string text = header;
    if (joints_) text += "#define JOINTS " + std::to_string(joints_) + "\n";
    if (isParticles_) text += "#define PARTICLES\n";
    return text + vertexText;
}

std::string SurfaceShader::fragment() const
{
    std::string text = header;
    if (isParticles_) text += "#define PARTICLES\n";
    if (hasPicture_) text += "#define PICTURE\n";
    if (isCut_) text += "#define CUT\n";
    if (isSolid_) text += "#define SOLID\n";
    return text + fragmentText;
}

} // namespace rt::scene
