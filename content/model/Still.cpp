#include "content/model/Still.h"

#include "content/art/Palette.h"

namespace content::model {

namespace {

constexpr int fine = 3; // samples along a pixel
constexpr int margin = 4;

Point seen(const Angle& angle, const Point& point) // z: how far away
{
    const double turned = glm::radians(angle.turned), above = glm::radians(angle.above);
    const double away = point.z * std::cos(turned) - point.x * std::sin(turned);
    return {point.x * std::cos(turned) + point.z * std::sin(turned), point.y * std::cos(above) + away * std::sin(above),
            away * std::cos(above) - point.y * std::sin(above)};
}

// Samples of colour, with its cover multiplied in.
class Film
{
public:
    Film(int width, int height, const art::Canvas& texture)
        : width_(width * fine),
          height_(height * fine),
          samples_(std::size_t(width_ * height_)),
          paint_(texture.pixels()),
          paintSize_(texture.width(), texture.height())
    {}

    void expose(const std::array<Point, 3>& at, const std::array<glm::dvec2, 3>& uv)
    {
        const auto area = [](const Point& a, const Point& b, const Point& c) {
            return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        };
        const double whole = area(at[0], at[1], at[2]);
        if (whole <= 0) return; // its back
        const Point low = glm::min(glm::min(at[0], at[1]), at[2]), high = glm::max(glm::max(at[0], at[1]), at[2]);
        for (int y = int(low.y); y <= int(high.y); ++y)
            for (int x = int(low.x); x <= int(high.x); ++x) {
                const Point here(x + 0.5, y + 0.5, 0);
                const Point share =
                    Point(area(here, at[1], at[2]), area(at[0], here, at[2]), area(at[0], at[1], here)) / whole;
                const double depth = glm::dot(share, Point(at[0].z, at[1].z, at[2].z));
                Sample& sample = samples_[std::size_t(y * width_ + x)];
                if (std::min({share.x, share.y, share.z}) < 0 || depth >= sample.depth) continue;
                sample = {colorAt(uv[0] * share.x + uv[1] * share.y + uv[2] * share.z), depth};
            }
    }

    // Of one pixel.
    art::Color mean(int column, int row) const
    {
        glm::dvec4 sum(0);
        for (int y = row * fine; y < (row + 1) * fine; ++y)
            for (int x = column * fine; x < (column + 1) * fine; ++x)
                sum += samples_[std::size_t(y * width_ + x)].color;
        const double cover = std::max(sum.a, 1e-9);
        return {sum.r / cover, sum.g / cover, sum.b / cover, sum.a / (fine * fine)};
    }

private:
    struct Sample
    {
        glm::dvec4 color{0};
        double depth = 1e9;
    };
    glm::dvec4 colorAt(const glm::dvec2& uv) const
    {
        const glm::ivec2 at = glm::clamp(glm::ivec2(uv * glm::dvec2(paintSize_)), glm::ivec2(0), paintSize_ - 1);
        const std::uint8_t* pixel = &paint_[4 * std::size_t(at.y * paintSize_.x + at.x)];
        return glm::dvec4(pixel[0], pixel[1], pixel[2], 255) * (pixel[3] / 255.0 / 255);
    }

    const int width_, height_;
    std::vector<Sample> samples_;
    const rt::Bytes paint_;
    const glm::ivec2 paintSize_;
};

} // namespace

art::Spot Angle::of(const Point& point) const { return {seen(*this, point).x, seen(*this, point).y}; }

Still stillOf(const Sculpture::Result& model, const Angle& angle)
{
    const auto& mesh = model.geometry;
    std::vector<Point> points;
    Point low(1e9), high(-1e9);
    for (std::size_t i = 0; i < mesh.positions.size(); i += 3) {
        const Point at =
            points.emplace_back(seen(angle, {mesh.positions[i], mesh.positions[i + 1], mesh.positions[i + 2]}));
        low = glm::min(low, at - margin / angle.density);
        high = glm::max(high, at + margin / angle.density);
    }
    const int width = int((high.x - low.x) * angle.density), height = int((high.y - low.y) * angle.density);

    Film lying(width, height, *model.texture), standing(width, height, *model.texture);
    for (std::size_t first = 0; first < mesh.indexes.size(); first += 3) {
        std::array<Point, 3> at;
        std::array<glm::dvec2, 3> uv;
        bool isLying = true;
        for (std::size_t corner = 0; corner < 3; ++corner) {
            const std::size_t i = mesh.indexes[first + corner];
            at[corner] = Point(points[i].x - low.x, high.y - points[i].y, points[i].z) * (angle.density * fine);
            uv[corner] = {mesh.uvs[2 * i], mesh.uvs[2 * i + 1]};
            isLying &= mesh.positions[3 * i + 1] == 0;
        }
        (isLying ? lying : standing).expose(at, uv);
    }

    art::Canvas figure(width, height, "figure");
    figure.shade(figure.box(), [&](double x, double y) { return standing.mean(int(x), int(y)); });
    Still still{std::make_unique<art::Canvas>(width, height, "still"),
                {low.x, high.y - height / angle.density, width / angle.density, height / angle.density}};
    art::Canvas& picture = *still.picture;
    picture.shade(picture.box(), [&](double x, double y) { return lying.mean(int(x), int(y)); });
    picture.shade(picture.box().inset(2), [&](double x, double y) {
        double cover = 0;
        for (const auto& [across, down] :
             {std::pair{-1, -1}, {1, -1}, {-1, 1}, {1, 1}, {-2, 0}, {2, 0}, {0, 2}, {0, -2}})
            cover += figure.coverAt(int(x) + across, int(y) + down);
        return art::palette::ink.faded(std::min(cover * 0.6, 0.95));
    });
    picture.put(figure);
    return still;
}

} // namespace content::model
