#include "runtime/scene/Geometry.h"

#include "runtime/scene/Fields.h"
#include "runtime/scene/GeometryBuffers.h"

namespace rt::scene {

namespace {

glm::vec3 pointAt(const std::vector<float>& list, std::size_t i)
{
    return {list[3 * i], list[3 * i + 1], list[3 * i + 2]};
}

// Of each point: the sum of its triangles' normals, larger triangles counting more.
std::vector<float> normalsOf(const Geometry::Data& data)
{
    std::vector<float> normals(data.positions.size());
    for (std::size_t i = 0; i + 2 < data.indexes.size(); i += 3) {
        const auto a = pointAt(data.positions, data.indexes[i]);
        const auto normal = glm::cross(pointAt(data.positions, data.indexes[i + 1]) - a,
                                       pointAt(data.positions, data.indexes[i + 2]) - a);
        for (std::size_t corner = i; corner < i + 3; ++corner)
            for (int axis = 0; axis < 3; ++axis)
                normals[3 * data.indexes[corner] + std::size_t(axis)] += normal[axis];
    }
    for (std::size_t i = 0; i < normals.size(); i += 3) {
        const float size = glm::length(pointAt(normals, i / 3));
        for (std::size_t axis = 0; axis < 3 && size > 0; ++axis)
            normals[i + axis] /= size;
    }
    return normals;
}

} // namespace

void Geometry::Data::addPoint(const Vec3& position, const Vec3& normal, double u, double v)
{
    positions.insert(positions.end(), {float(position.x), float(position.y), float(position.z)});
    normals.insert(normals.end(), {float(normal.x), float(normal.y), float(normal.z)});
    uvs.insert(uvs.end(), {float(u), float(v)});
}

const ClassInfo& Geometry::classInfo()
{
    static const auto info = describe<Geometry>("Geometry")
                                 .property("name", &Geometry::name, write<&Geometry::name>)
                                 .property("id", &Geometry::id, write<&Geometry::id>);
    return info;
}

Geometry::Geometry(Data data) { replace(std::move(data)); }
Geometry::~Geometry() = default;

void Geometry::replace(Data data)
{
    static std::uint64_t versions = 0;
    version_ = ++versions;
    if (data.normals.empty()) data.normals = normalsOf(data);
    if (data.subMeshes.empty()) data.subMeshes = {{0, std::uint32_t(data.indexes.size())}};
    if (data.box == Bounds()) {
        BoundsSum sum;
        for (std::size_t i = 0; i < data.points(); ++i)
            sum.add(Vec3(pointAt(data.positions, i)));
        data.box = sum.box();
    }
    jointsPerPoint_ = 0;
    for (std::size_t i = 0; i < data.weights.size(); ++i)
        if (data.weights[i]) jointsPerPoint_ = std::max(jointsPerPoint_, int(i % 4) + 1);
    data_ = std::move(data);
    buffers_.reset();
}

void Geometry::dispose()
{
    disposed_ = true;
    data_ = {};
    buffers_.reset();
}

} // namespace rt::scene
