/*
 * Bakes copies of one shape into a single geometry, with each copy's own transform already applied
 * to its points, normals and texture coordinates. The copies follow one another with equal size
 * and order, so copy k begins at point k * pointsEach() and at index k * indexesEach().
 */
#include "runtime/scene/ParticleGeometry.h"

namespace rt::scene {

namespace {

Geometry::Data copied(const Geometry::Data& shape, int copies, std::span<const ParticleTransform> transforms)
{
    Geometry::Data all;
    for (int copy = 0; copy < copies; ++copy) {
        const auto place = std::size_t(copy);
        const ParticleTransform own = place < transforms.size() ? transforms[place] : ParticleTransform();
        // Indexes count within the shape, so they move on by the points already there: with 4
        // points each, index 3 of copy 2 becomes 11.
        const auto first = std::uint32_t(all.points());
        for (std::size_t i = 0; i < shape.points(); ++i) {
            const float *p = &shape.positions[3 * i], *n = &shape.normals[3 * i];
            Vec3 position(p[0], p[1], p[2]), normal(n[0], n[1], n[2]);
            double u = shape.uvs.empty() ? 0 : shape.uvs[2 * i], v = shape.uvs.empty() ? 0 : shape.uvs[2 * i + 1];
            if (own.vertex) {
                position = own.vertex->transform(position);
                normal = own.vertex->transformDirection(normal);
                // A matrix that scales can change the length of the normal.
                normal.normalize();
            }
            if (own.uv) own.uv->transform(u, v);
            all.addPoint(position, normal, u, v);
        }
        for (const auto index : shape.indexes)
            all.indexes.push_back(first + index);
    }
    return all;
}

} // namespace

const ClassInfo& ParticleGeometry::classInfo()
{
    static const auto info = describe<ParticleGeometry>("ParticleGeometry", Geometry::classInfo());
    return info;
}

// A negative count makes no copies, and copies_ is then 0 to agree.
ParticleGeometry::ParticleGeometry(const Geometry& shape, int copies, std::span<const ParticleTransform> transforms)
    : Geometry(copied(shape.data(), copies, transforms)),
      copies_(std::max(copies, 0)),
      pointsEach_(shape.data().points()),
      indexesEach_(shape.data().indexes.size())
{}

} // namespace rt::scene
