// How a surface looks. Data set its properties by name.
#pragma once

#include "runtime/display/Texture.h"
#include "runtime/scene/Lights.h"
#include "runtime/scene/Methods.h"
#include "runtime/scene/NearShadowMethod.h"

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

    // --- Light. Without a picker the texture is shown as it is.
    Ref<LightPicker> lightPicker;
    double specular = Globals::specular, gloss = Globals::gloss; // no highlights at gloss 0
    double ambient = 1;
    std::uint32_t ambientColor = 0xFFFFFF;
    Ref<Texture> normalMap, specularMap;
    Ref<NearShadowMethod> shadowMethod;

    // --- Methods, in the order in which they change the colours
    void addMethod(const Ref<Method>& method);
    void removeMethod(const Ref<Method>& method);
    bool hasMethod(const Ref<Method>& method) const { return std::ranges::find(methods_, method) != methods_.end(); }
    const std::vector<Ref<Method>>& methods() const { return methods_; }
    template <class T>
    Ref<T> firstMethod() const // of this kind
    {
        for (const auto& method : methods_)
            if (const auto found = refCast<T>(method)) return found;
        return {};
    }
    Ref<XrayMethod> xrayMethod; // for figures: shows them where something hides them
    int xrayType = 0;           // 1: never calls up the silhouette of what it hides

    // --- For drawing
    bool isOnTop() const;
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
    std::vector<Ref<Method>> methods_;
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
