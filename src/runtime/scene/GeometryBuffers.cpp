#include "runtime/scene/GeometryBuffers.h"

#include "runtime/value/Bytes.h"

#include <GLES3/gl3.h>

namespace rt::scene {

namespace {

std::vector<GeometryBuffers*>& living()
{
    static auto& all = *new std::vector<GeometryBuffers*>;
    return all;
}

ByteView bytesIn(const auto& list)
{
    return {reinterpret_cast<const std::uint8_t*>(list.data()), list.size() * sizeof(list[0])};
}

} // namespace

// Each kind of data in a block of its own, one after the other.
GeometryBuffers::GeometryBuffers(const Geometry::Data& data)
{
    struct Block
    {
        Attribute place;
        ByteView bytes;
        int numbers;
        GLenum type;
        GLboolean isShare;
    };
    const Block blocks[] = {
        {position, bytesIn(data.positions), 3, GL_FLOAT, GL_FALSE},
        {normal, bytesIn(data.normals), 3, GL_FLOAT, GL_FALSE},
        {uv, bytesIn(data.uvs), 2, GL_FLOAT, GL_FALSE},
        {secondUv, bytesIn(data.secondUvs.empty() ? data.uvs : data.secondUvs), 2, GL_FLOAT, GL_FALSE},
        {joints, bytesIn(data.joints), 4, GL_UNSIGNED_BYTE, GL_FALSE},
        {weights, bytesIn(data.weights), 4, GL_UNSIGNED_BYTE, GL_TRUE}};
    std::size_t length = 0;
    for (const Block& block : blocks)
        length += block.bytes.size();

    glGenVertexArrays(1, &array_);
    glBindVertexArray(array_);
    glGenBuffers(1, &points_);
    glBindBuffer(GL_ARRAY_BUFFER, points_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(length), nullptr, GL_STATIC_DRAW);
    std::size_t offset = 0;
    for (const auto& [place, bytes, numbers, type, isShare] : blocks) {
        if (bytes.empty()) continue;
        glBufferSubData(GL_ARRAY_BUFFER, GLintptr(offset), GLsizeiptr(bytes.size()), bytes.data());
        glEnableVertexAttribArray(place);
        const auto* from = reinterpret_cast<const void*>(offset);
        if (place == joints)
            glVertexAttribIPointer(place, numbers, type, 0, from);
        else
            glVertexAttribPointer(place, numbers, type, isShare, 0, from);
        offset += bytes.size();
    }
    glGenBuffers(1, &indexes_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexes_);
    const auto indexes = bytesIn(data.indexes);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indexes.size()), indexes.data(), GL_STATIC_DRAW);
    living().push_back(this);

    std::map<int, BoundsSum> sums;
    for (std::size_t i = 0; i < data.joints.size(); ++i) {
        const float* at = &data.positions[i / 4 * 3];
        if (data.weights[i]) sums[data.joints[i]].add(Vec3(at[0], at[1], at[2]));
    }
    for (const auto& [joint, sum] : sums)
        ofJoints_[joint] = sum.box();
}

GeometryBuffers::~GeometryBuffers()
{
    std::erase(living(), this);
    free();
}

void GeometryBuffers::free()
{
    if (!array_) return;
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &points_);
    glDeleteBuffers(1, &indexes_);
    array_ = points_ = indexes_ = 0;
}

// Each point lies between the places that its joints would give it.
Bounds GeometryBuffers::posedBox(std::span<const glm::vec4> jointRows) const
{
    BoundsSum sum;
    for (const auto& [joint, box] : ofJoints_) {
        const auto rows = jointRows.subspan(std::size_t(joint) * 3, 3);
        const glm::dvec3 middle = box.center().xyz(), half = (box.max - box.min).xyz() * 0.5;
        glm::dvec3 center, reach;
        for (int i = 0; i < 3; ++i) {
            const glm::dvec3 row(rows[std::size_t(i)]);
            center[i] = glm::dot(row, middle) + double(rows[std::size_t(i)].w);
            reach[i] = glm::dot(glm::abs(row), half);
        }
        sum.add({Vec3(center - reach), Vec3(center + reach)});
    }
    return sum.box();
}

void GeometryBuffers::bind() const { glBindVertexArray(array_); }

void GeometryBuffers::bindIndexes() const { glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexes_); }

void GeometryBuffers::loseAll()
{
    for (auto* buffers : living())
        buffers->free();
}

} // namespace rt::scene
