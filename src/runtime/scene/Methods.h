// The methods that materials can have.
#pragma once

#include "runtime/scene/ColorTransform.h"
#include "runtime/scene/Globals.h"
#include "runtime/scene/Method.h"

namespace rt::scene {

// Red, green and blue from four factors and an offset each, which counts in 255ths. There is room for a row of alpha,
// but it is not read: callers fill it with what would pierce the figure.
class ColorMatrixMethod final : public Method
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit ColorMatrixMethod(const std::vector<double>& matrix = {});

    std::array<double, 20> matrix{1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0};

    Ref<Method> copy() const override;
    std::string_view settings() const override;
    std::string code() const override;
    void apply(MethodSettings& to) const override;
};

class ColorTransformMethod final : public Method
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit ColorTransformMethod(const ColorTransform& transform = {}) : colorTransform(transform) {}

    ColorTransform colorTransform;

    Ref<Method> copy() const override { return make<ColorTransformMethod>(colorTransform); }
    std::string_view settings() const override;
    std::string code() const override;
    void apply(MethodSettings& to) const override;
};

// Light that was painted beforehand, as a rule on a second set of texture coordinates.
class LightMapMethod final : public Method
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit LightMapMethod(const Ref<Texture>& texture = {}, std::string blend = "multiply2", bool secondUv = true);

    Ref<Texture> texture;
    std::string blendMode; // "multiply2", "multiply2Ext", "multiply2Ext2" or "softLight"
    bool secondUv;
    double overLayState = 1;     // its strength
    bool overLayRefresh = false; // follows the global strength, else keeps that of its making

    Ref<Method> copy() const override;
    std::string_view settings() const override;
    std::string code() const override;
    std::string variant() const override { return (secondUv ? "2" : "1") + blendMode; }
    int textures() const override { return 1; }
    bool isReady() const override;
    void apply(MethodSettings& to) const override;

private:
    double factor_ = Globals::lightMapFactor;
};

class FogMethod final : public Method
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    FogMethod(double minDistance = 0, double maxDistance = 1000, std::uint32_t color = 0x808080, bool useGlobal = false)
        : minDistance(minDistance),
          maxDistance(maxDistance),
          fogColor(color),
          useGlobal(useGlobal)
    {}

    double minDistance, maxDistance;
    std::uint32_t fogColor;
    bool useGlobal; // colour and distances that all scenes share

    Ref<Method> copy() const override;
    std::string_view settings() const override;
    std::string code() const override;
    void apply(MethodSettings& to) const override;
};

class RimLightMethod final : public Method
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit RimLightMethod(std::uint32_t color = 0xFFFFFF, double strength = 0.4, double power = 2,
                            std::string blend = "mix")
        : color(color),
          strength(strength),
          power(power),
          blendMode(std::move(blend))
    {}

    std::uint32_t color;
    double strength, power;
    std::string blendMode; // "mix", "add" or "multiply"

    Ref<Method> copy() const override { return make<RimLightMethod>(color, strength, power, blendMode); }
    std::string_view settings() const override;
    std::string code() const override;
    std::string variant() const override { return blendMode; }
    void apply(MethodSettings& to) const override;
};

// Mixes in what the surface mirrors, or lets through, of a world painted on a cube.
class EnvMapMethod : public Method
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit EnvMapMethod(const Ref<Texture>& cube = {}, double alpha = 1) : envMap(cube), alpha(alpha) {}

    Ref<Texture> envMap, mask;
    double alpha;

    Ref<Method> copy() const override;
    std::string_view settings() const override;
    std::string code() const override;
    std::string variant() const override { return mask ? "m" : ""; }
    int textures() const override { return mask ? 2 : 1; }
    bool isReady() const override;
    void apply(MethodSettings& to) const override;

protected:
    virtual Ref<EnvMapMethod> another() const { return make<EnvMapMethod>(); }
    virtual const char* direction() const { return "reflect(-v, n)"; }
    virtual const char* share() const { return "1.0"; }
};

class FresnelEnvMapMethod final : public EnvMapMethod // more at the edges
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    using EnvMapMethod::EnvMapMethod;

protected:
    Ref<EnvMapMethod> another() const override { return make<FresnelEnvMapMethod>(); }
    const char* share() const override { return "pow(1.0 - clamp(dot(n, v), 0.0, 1.0), 5.0)"; }
};

class RefractionEnvMapMethod final : public EnvMapMethod
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    using EnvMapMethod::EnvMapMethod;

protected:
    Ref<EnvMapMethod> another() const override { return make<RefractionEnvMapMethod>(); }
    const char* direction() const override { return "refract(-v, n, 0.9)"; }
};

// Shows a figure behind a wall as a silhouette. Stands in the material's own slot for it; among the methods of a
// particle it only has a say in "onTop".
class XrayMethod final : public Method
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit XrayMethod(std::uint32_t color = 0x0A48F5) : color(color) {}

    std::uint32_t color;
    bool shadow = false; // the whole figure is a silhouette, wherever it stands
    bool onTop = false;  // nothing hides the material

    Ref<Method> copy() const override;
    bool isReady() const override { return false; } // it has no code of its own
};

} // namespace rt::scene
