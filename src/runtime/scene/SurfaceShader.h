// The GPU programs of surfaces, put together from what a material needs.
#pragma once

#include "runtime/scene/DrawList.h"

namespace rt::scene {

class SurfaceShader
{
public:
    enum class Look
    {
        full,
        silhouette, // one plain colour
        depth       // nothing but where it is
    };
    // Tinted: the view changes the colours of all that it shows.
    SurfaceShader(const DrawList::Item& item, const DrawList::Place& place, Look look, bool isTinted);

    const std::string& key() const { return key_; } // the same for all surfaces that one program can draw
    std::string vertex() const;
    std::string fragment() const;

    bool has(std::string_view part) const { return std::ranges::find(parts_, part) != parts_.end(); }
    const std::vector<const Method*>& methods() const { return methods_; }

    static constexpr int mostTextures = 16;
    static const char linesVertex[], linesFragment[];

private:
    void addPart(std::string_view part);
    void addLights(const Material& material);
    void addMethods(const Material& material);

    std::vector<std::string_view> parts_;
    std::vector<const Method*> methods_;
    std::string key_;
};

} // namespace rt::scene
