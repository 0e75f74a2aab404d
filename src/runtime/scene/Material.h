// How a surface looks. Data set its properties by name.
#pragma once

#include "runtime/display/Texture.h"
#include "runtime/value/ClassInfo.h"

namespace rt::scene {

enum class Blend
{
    normal,
    add,
    multiply,
    screen
};

class Material : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    double alpha = 1; // kept as given, clamped when drawn; at 0 it is still drawn, which warms up what it needs
    bool alphaBlending = false;
    const std::string& blendMode() const { return blendMode_; }
    void setBlendMode(const std::string& mode); // "normal" or "layer", "add", "multiply", "screen"
    bool bothSides = false;
    bool smooth = true, repeat = false;

    // A texel is left out when the texture's own alpha, before any fading, is below the larger of the two.
    double alphaThreshold = 0, alphaThreshold2 = 0;

    // --- For drawing
    virtual const GpuTexture* picture() const { return nullptr; }
    virtual std::uint32_t plainColor() const { return 0xFFFFFF; }
    virtual bool canBeDrawn() const { return true; }
    Blend blend() const { return blend_; }
    bool isFading() const { return !alphaBlending && blend_ == Blend::normal && alpha > 0 && alpha < 1; }
    bool isSeeThrough() const { return alphaBlending || alpha < 1 || blend_ != Blend::normal; }

    virtual void clear(); // as new, for the pools
    virtual void dispose() { endLife(); }

private:
    std::string blendMode_ = "normal";
    Blend blend_ = Blend::normal;
};

class TextureMaterial final : public Material
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit TextureMaterial(const Ref<Texture>& texture = {}, bool smooth = true, bool repeat = false);

    Ref<Texture> texture; // the whole of it; without one nothing is drawn

    const GpuTexture* picture() const override { return texture ? texture->root() : nullptr; }
    bool canBeDrawn() const override { return picture() && picture()->glName(); }
    void clear() override;
    void dispose() override; // leaves the texture alone, which others may show
};

class ColorMaterial final : public Material
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit ColorMaterial(std::uint32_t color = 0xCCCCCC, double alpha = 1);

    std::uint32_t color; // 0xRRGGBB
    std::uint32_t plainColor() const override { return color; }
};

} // namespace rt::scene
