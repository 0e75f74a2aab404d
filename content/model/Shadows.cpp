#include "content/model/Shadows.h"

namespace content::model {

Caster::Caster(const Sculpture::Result& model, bool isCutOut) : isCutOut_(isCutOut)
{
    const auto& mesh = model.geometry;
    if (!isCutOut) {
        const auto at = [&](std::size_t i) {
            const float* point = &mesh.positions[3 * mesh.indexes[i]];
            return Point(point[0], point[1], point[2]);
        };
        for (std::size_t i = 0; i < mesh.indexes.size(); i += 3)
            triangles_.push_back({at(i), at(i + 1), at(i + 2)});
        return;
    }
    constexpr int step = 8;
    const art::Canvas& picture = *model.texture;
    const double unit = (mesh.box.max.y - mesh.box.min.y) / picture.height();
    const auto at = [&](int x, int y) { return Point(x - picture.width() / 2.0, picture.height() - y, 0) * unit; };
    for (int y = 0; y + step < picture.height(); y += step)
        for (int x = 0; x + step < picture.width(); x += step) {
            if (picture.coverAt(x + step / 2, y + step / 2) < 0.5) continue;
            triangles_.push_back({at(x, y), at(x + step, y), at(x, y + step)});
            triangles_.push_back({at(x + step, y + step), at(x + step, y), at(x, y + step)});
        }
}

std::vector<art::Line> Caster::shadow(double x, double z, double scale, double degrees) const
{
    // A cut-out has no depth, so its shadow has to begin behind it and fall further, to look like a round thing's.
    const double aside = 0.62, forward = isCutOut_ ? 0.8 : 0.45, beneath = isCutOut_ ? 36 : 0;
    const double sine = std::sin(glm::radians(degrees)), cosine = std::cos(glm::radians(degrees));
    std::vector<art::Line> patches;
    for (const auto& triangle : triangles_) {
        art::Line& patch = patches.emplace_back();
        for (const Point& point : triangle)
            patch.push_back({x + scale * (point.x * cosine + point.z * sine + aside * point.y),
                             -z + scale * (point.x * sine - point.z * cosine + forward * point.y - beneath)});
        const art::Spot a = patch[0], b = patch[1], c = patch[2];
        if ((b.x - a.x) * (c.y - a.y) < (b.y - a.y) * (c.x - a.x)) // all the same way round, or overlaps would cancel
            std::swap(patch[1], patch[2]);
    }
    return patches;
}

} // namespace content::model
