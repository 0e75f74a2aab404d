/*
 * Builds planes, boxes, spheres and open cylinders as points with normals, texture coordinates and
 * triangle indexes. Planes and boxes are put together from flat quads, whose visible side follows
 * from the order of their two edges; the round shapes lay out a grid of points and join
 * neighbours. A plane keeps its measures, so that it can build its points anew when one of them
 * changes.
 */
#include "runtime/scene/Shapes.h"

namespace rt::scene {

namespace {

// A quarter of a surface: corner, the way along u, the way along v.
void addQuad(Geometry::Data& data, const Vec3& corner, const Vec3& alongU, const Vec3& alongV)
{
    // Indexes count from the points already there: the second quad of a box uses 4, 5, 6 and 4, 6,
    // 7. Quads share no points, so each keeps its own flat normal.
    const auto first = std::uint32_t(data.points());
    Vec3 normal = alongU.cross(alongV);
    normal.normalize();
    for (const int i : {0, 1, 2, 3}) {
        const int u = i == 1 || i == 2, v = i >= 2; // upper left, upper right, lower right, lower left
        data.addPoint(corner + alongU * u + alongV * v, normal, u, v);
    }
    for (const std::uint32_t i : {0, 1, 2, 0, 2, 3})
        data.indexes.push_back(first + i);
}

Geometry::Data planeData(double width, double height, bool upright)
{
    Geometry::Data data;
    const Vec3 v = upright ? Vec3(0, -height, 0) : Vec3(0, 0, -height);
    // Half of v back from the middle centres the plane: a flat one of 10 by 10 starts at (-5, 0,
    // 5) and ends at (5, 0, -5).
    addQuad(data, Vec3(-width / 2, 0, 0) - v * 0.5, {width, 0, 0}, v);
    return data;
}

} // namespace

const ClassInfo& PlaneGeometry::classInfo()
{
    static const auto info = describe<PlaneGeometry>("PlaneGeometry", Geometry::classInfo())
                                 .property("width", &PlaneGeometry::width, &PlaneGeometry::setWidth)
                                 .property("height", &PlaneGeometry::height, &PlaneGeometry::setHeight);
    return info;
}

PlaneGeometry::PlaneGeometry(double width, double height, bool upright)
    : Geometry(planeData(width, height, upright)),
      width_(width),
      height_(height),
      upright_(upright)
{}

void PlaneGeometry::resize(double width, double height)
{
    // Both setters come through here, so a size that is not finite leaves the old shape whole, and
    // setting the same size again costs no rebuild.
    if (isDisposed() || !std::isfinite(width) || !std::isfinite(height)) return;
    if (width == width_ && height == height_) return;
    width_ = width;
    height_ = height;
    replace(planeData(width, height, upright_));
}

Ref<Geometry> makeBox(double width, double height, double depth)
{
    Geometry::Data data;
    const Vec3 half(width / 2, height / 2, depth / 2), x(width, 0, 0), y(0, height, 0), z(0, 0, depth);
    const Vec3 low = half * -1;
    // Swapping the two edges of a face, or turning one round, would flip its normal and its
    // winding.
    addQuad(data, low + y, x, y * -1);          // seen from -z
    addQuad(data, half, x * -1, y * -1);        // +z
    addQuad(data, low + y + z, z * -1, y * -1); // -x
    addQuad(data, half - z, z, y * -1);         // +x
    addQuad(data, low + y + z, x, z * -1);      // from above
    addQuad(data, low, x, z);                   // from below
    return make<Geometry>(std::move(data));
}

Ref<Geometry> makeSphere(double radius, int segments, int rings)
{
    Geometry::Data data;
    // One point more than there are segments: the first and last of a row share a place but have u
    // 0 and 1, so the picture does not run backwards across the seam. Both counts divide below and
    // must be above 0.
    const auto row = std::uint32_t(segments + 1);
    for (int ring = 0; ring <= rings; ++ring) {
        for (int segment = 0; segment <= segments; ++segment) {
            const double down = glm::radians(180.0) * ring / rings, round = glm::radians(360.0) * segment / segments;
            const Vec3 normal(-std::cos(round) * std::sin(down), std::cos(down), -std::sin(round) * std::sin(down));
            data.addPoint(normal * radius, normal, double(segment) / segments, double(ring) / rings);
            if (ring == rings || segment == segments) continue;
            const auto i = std::uint32_t(ring) * row + std::uint32_t(segment);
            // At the poles a whole row falls into one place, so the first and last ring get one
            // triangle for each segment, the others two. The default 16 by 12 gives 16 * 11 * 2 =
            // 352.
            if (ring > 0) data.indexes.insert(data.indexes.end(), {i, i + 1, i + row + 1});
            if (ring < rings - 1) data.indexes.insert(data.indexes.end(), {i, i + row + 1, i + row});
        }
    }
    return make<Geometry>(std::move(data));
}

Ref<Geometry> makeCylinder(double topRadius, double bottomRadius, double height, int segments)
{
    Geometry::Data data;
    for (int segment = 0; segment <= segments; ++segment) {
        const double u = double(segment) / segments, round = glm::radians(360.0) * u;
        const Vec3 outward(-std::cos(round), 0, -std::sin(round));
        data.addPoint(outward * topRadius + Vec3(0, height / 2, 0), outward, u, 0);
        data.addPoint(outward * bottomRadius - Vec3(0, height / 2, 0), outward, u, 1);
        // Points come in pairs, upper then lower: segment 1 joins 2 and 3 with 4 and 5, which the
        // next round adds.
        const auto i = 2 * std::uint32_t(segment);
        if (segment < segments) data.indexes.insert(data.indexes.end(), {i, i + 2, i + 3, i, i + 3, i + 1});
    }
    return make<Geometry>(std::move(data));
}

} // namespace rt::scene
