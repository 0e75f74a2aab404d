// The shape of a mesh: points and triangles, shared by all that show it and unchanged once made. Triangles run
// clockwise as seen from their visible side.
#pragma once

#include "runtime/scene/Bounds.h"
#include "runtime/value/ClassInfo.h"

namespace rt::scene {

class GeometryBuffers;

class Geometry : public Object
{
public:
    struct Range // of indexes, drawn with a material of its own
    {
        std::uint32_t first = 0, count = 0;
        bool operator==(const Range&) const = default;
    };

    // Flat arrays; empty ones are not there. Indexes come in threes.
    struct Data
    {
        std::vector<float> positions, normals;     // 3 for each point
        std::vector<float> uvs, secondUvs;         // 2 for each point; 0, 0 is the texture's upper left corner
        std::vector<std::uint8_t> joints, weights; // 4 for each point, the heaviest joint first; weights sum up to 255
        std::vector<std::uint32_t> indexes;
        std::vector<Range> subMeshes;
        Bounds box;
        double reach = 0; // the greatest distance of a point from the bind place of its first joint

        std::size_t points() const { return positions.size() / 3; }
        void addPoint(const Vec3& position, const Vec3& normal, double u, double v);
        bool operator==(const Data&) const = default;
    };

    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    // Works out what is missing: the normals, the box, and one sub-mesh over all.
    explicit Geometry(Data data);
    Geometry() : Geometry(Data()) {}
    ~Geometry() override;

    const Data& data() const { return data_; }
    std::uint64_t version() const { return version_; } // another one for other data, of whichever shape
    const Bounds& box() const { return data_.box; }
    bool isSkinned() const { return !data_.joints.empty(); }
    int jointsPerPoint() const { return jointsPerPoint_; } // at most, of those that have any weight

    void dispose(); // frees it; meshes that still hold it show nothing
    bool isDisposed() const { return disposed_; }

    std::string name, id;

protected:
    void replace(Data data);

private:
    friend class Renderer;
    Data data_;
    std::unique_ptr<GeometryBuffers> buffers_; // none until it is drawn
    std::uint64_t version_ = 0;
    int jointsPerPoint_ = 0;
    bool disposed_ = false;
};

} // namespace rt::scene
