// A geometry's copy on the GPU.
#pragma once

#include "runtime/scene/Geometry.h"

namespace rt::scene {

class GeometryBuffers
{
public:
    explicit GeometryBuffers(const Geometry::Data& data);
    ~GeometryBuffers();
    GeometryBuffers(const GeometryBuffers&) = delete;
    GeometryBuffers& operator=(const GeometryBuffers&) = delete;

    bool isLost() const { return !array_; } // with the GPU context
    void bind() const;
    void bindIndexes() const; // alone, to points that come from elsewhere
    static void loseAll();

    // The box around all points as their joints hold them now, by the rows of those joints' matrices.
    Bounds posedBox(std::span<const glm::vec4> jointRows) const;

    // Where the shaders find the data of a point.
    enum Attribute : std::uint32_t
    {
        position,
        normal,
        uv,
        secondUv,
        joints,
        weights,
        factors, // of a particle's colour
        offsets
    };

private:
    void free();
    std::map<int, Bounds> ofJoints_; // the points that hang on each
    std::uint32_t array_ = 0, points_ = 0, indexes_ = 0;
};

} // namespace rt::scene
