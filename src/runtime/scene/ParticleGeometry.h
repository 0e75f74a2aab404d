// One shape, copied for every particle.
#pragma once

#include "runtime/scene/Geometry.h"
#include "runtime/scene/Matrix2D.h"

namespace rt::scene {

struct ParticleTransform // what one copy has of its own
{
    std::optional<Matrix3D> vertex;
    std::optional<Matrix2D> uv;
};

class ParticleGeometry final : public Geometry
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    // Copies without a transform are as the shape has them.
    ParticleGeometry(const Geometry& shape, int copies, std::span<const ParticleTransform> transforms = {});

    int copies() const { return copies_; }
    std::size_t pointsEach() const { return pointsEach_; }
    std::size_t indexesEach() const { return indexesEach_; }

private:
    int copies_;
    std::size_t pointsEach_, indexesEach_;
};

} // namespace rt::scene
