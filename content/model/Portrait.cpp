#include "content/model/Portrait.h"

#include "content/art/Noise.h"
#include "content/art/Palette.h"

#include <glm/gtc/matrix_transform.hpp>

namespace content::model {

namespace {

constexpr int fine = 3;          // pixels that become one, each way
constexpr int parts = 5;         // into which each edge of a triangle is cut
constexpr double rounding = 0.7; // 0 leaves triangles flat

struct Corner
{
    Point at, normal;
    double u, v;
};

struct Picture // a model's texture
{
    explicit Picture(const art::Canvas& canvas) : width(canvas.width()), height(canvas.height()), bytes(canvas.pixels())
    {}
    glm::dvec3 at(double u, double v) const
    {
        const double x = std::clamp(u * width - 0.5, 0.0, width - 1.001),
                     y = std::clamp(v * height - 0.5, 0.0, height - 1.001);
        const int left = int(x), top = int(y);
        const auto pixel = [&](int i, int j) {
            const auto* from = &bytes[std::size_t((top + j) * width + left + i) * 4];
            return glm::dvec3(from[0], from[1], from[2]) / 255.0;
        };
        return glm::mix(glm::mix(pixel(0, 0), pixel(1, 0), x - left), glm::mix(pixel(0, 1), pixel(1, 1), x - left),
                        y - top);
    }
    int width, height;
    rt::Bytes bytes;
};

class Studio
{
public:
    Studio(int width, int height, const Sight& sight)
        : width_(width * fine),
          height_(height * fine),
          colors_(std::size_t(width_) * std::size_t(height_)),
          depths_(colors_.size(), 1e9)
    {
        // A figure looks along +x, and scenes are left-handed: hence the turned sign of x in drawFlat.
        const double left = glm::radians(sight.left), above = glm::radians(sight.above);
        const Point way(std::cos(left) * std::cos(above), std::sin(above), std::sin(left) * std::cos(above));
        camera_ = glm::lookAt(sight.at + way * sight.distance, sight.at, Point(0, 1, 0));
        scale_ = height_ / sight.height * sight.distance;
        light_ = glm::normalize(way + Point(0, 0.9, -0.7));
    }

    void draw(const Sitter& sitter)
    {
        const auto& data = sitter.model->geometry;
        const Picture picture(*sitter.model->texture);
        std::vector<rt::scene::JointPose> moves; // from bind pose
        if (sitter.rig) {
            moves = inFigure(sitter.rig->joints());
            std::ranges::transform(sitter.joints, moves, moves.begin(),
                                   [](const auto& now, const auto& bind) { return now * bind.inverse(); });
        }
        std::vector<Corner> corners;
        for (std::size_t i = 0; i < data.points(); ++i)
            corners.push_back(posed(sitter, moves, i));
        for (std::size_t i = 0; i + 2 < data.indexes.size(); i += 3)
            drawRounded(picture,
                        {corners[data.indexes[i]], corners[data.indexes[i + 1]], corners[data.indexes[i + 2]]});
    }

    void finish(art::Canvas& canvas) const
    {
        canvas.shade(canvas.box(), [&](double x, double y) {
            glm::dvec4 sum(0);
            for (int j = 0; j < fine; ++j)
                for (int i = 0; i < fine; ++i)
                    sum +=
                        colors_[std::size_t(int(y) * fine + j) * std::size_t(width_) + std::size_t(int(x) * fine + i)];
            if (sum.a == 0) return art::Color{0, 0, 0, 0};
            return art::Color{sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / (fine * fine)};
        });
    }

private:
    static Corner posed(const Sitter& sitter, const std::vector<rt::scene::JointPose>& moves, std::size_t i)
    {
        const auto& data = sitter.model->geometry;
        const glm::vec3 at(data.positions[3 * i], data.positions[3 * i + 1], data.positions[3 * i + 2]);
        const glm::vec3 normal(data.normals[3 * i], data.normals[3 * i + 1], data.normals[3 * i + 2]);
        glm::vec3 moved = at, turned = normal;
        if (!moves.empty()) {
            moved = turned = {};
            for (std::size_t k = 4 * i; k < 4 * i + 4; ++k) {
                const float share = float(data.weights[k]) / 255;
                const auto& by = moves[data.joints[k]];
                moved += (by.turn * at + by.place) * share;
                turned += by.turn * normal * share;
            }
        }
        return {Point(sitter.place.turn * moved + sitter.place.place),
                glm::normalize(Point(sitter.place.turn * turned)), data.uvs[2 * i], data.uvs[2 * i + 1]};
    }

    // Each point moves toward the surface that the normals at the corners ask for.
    void drawRounded(const Picture& picture, const std::array<Corner, 3>& corners)
    {
        const auto cut = [&](int a, int b) {
            const double shares[]{double(a) / parts, double(b) / parts, double(parts - a - b) / parts};
            Corner mixed{};
            for (int k = 0; k < 3; ++k) {
                mixed.at += corners[std::size_t(k)].at * shares[k];
                mixed.normal += corners[std::size_t(k)].normal * shares[k];
                mixed.u += corners[std::size_t(k)].u * shares[k];
                mixed.v += corners[std::size_t(k)].v * shares[k];
            }
            Point round{};
            for (int k = 0; k < 3; ++k) {
                const auto& [at, normal, u, v] = corners[std::size_t(k)];
                round += (mixed.at - normal * glm::dot(mixed.at - at, normal)) * shares[k];
            }
            mixed.at = glm::mix(mixed.at, round, rounding);
            return mixed;
        };
        for (int a = 0; a < parts; ++a) {
            for (int b = 0; a + b < parts; ++b) {
                drawFlat(picture, {cut(a, b), cut(a + 1, b), cut(a, b + 1)});
                if (a + b + 1 < parts) drawFlat(picture, {cut(a + 1, b), cut(a + 1, b + 1), cut(a, b + 1)});
            }
        }
    }

    void drawFlat(const Picture& picture, const std::array<Corner, 3>& corners)
    {
        std::array<Point, 3> seen; // x, y and depth in pixels
        for (std::size_t k = 0; k < 3; ++k) {
            const Point view = camera_ * glm::dvec4(corners[k].at, 1);
            seen[k] = {width_ / 2.0 - view.x * scale_ / -view.z, height_ / 2.0 - view.y * scale_ / -view.z, -view.z};
        }
        const auto& [a, b, c] = seen;
        const double area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (area <= 0) return; // seen from behind
        const int left = std::max(int(std::floor(std::min({a.x, b.x, c.x}))), 0),
                  right = std::min(int(std::ceil(std::max({a.x, b.x, c.x}))), width_),
                  top = std::max(int(std::floor(std::min({a.y, b.y, c.y}))), 0),
                  bottom = std::min(int(std::ceil(std::max({a.y, b.y, c.y}))), height_);
        for (int y = top; y < bottom; ++y) {
            for (int x = left; x < right; ++x) {
                const double px = x + 0.5, py = y + 0.5;
                const double toB = ((px - a.x) * (c.y - a.y) - (py - a.y) * (c.x - a.x)) / area,
                             toC = ((b.x - a.x) * (py - a.y) - (b.y - a.y) * (px - a.x)) / area, toA = 1 - toB - toC;
                if (toA < -1e-9 || toB < -1e-9 || toC < -1e-9) continue;
                const double depth = toA * a.z + toB * b.z + toC * c.z;
                const auto pixel = std::size_t(y) * std::size_t(width_) + std::size_t(x);
                if (depth >= depths_[pixel]) continue;
                depths_[pixel] = depth;
                const auto& [first, second, third] = corners;
                const Point normal = first.normal * toA + second.normal * toB + third.normal * toC;
                const auto paint = picture.at(first.u * toA + second.u * toB + third.u * toC,
                                              first.v * toA + second.v * toB + third.v * toC);
                colors_[pixel] = glm::dvec4(lit(paint, glm::dot(glm::normalize(normal), light_)), 1);
            }
        }
    }

    // The paint holds most of the light. What turns away from the lamp cools off.
    static glm::dvec3 lit(const glm::dvec3& paint, double light)
    {
        const double dark = 0.34 * (1 - art::smooth(-0.25, 0.35, light)),
                     bright = 0.13 * art::smooth(0.55, 0.95, light);
        return glm::mix(glm::mix(paint, paint * glm::dvec3(0.42, 0.4, 0.55), dark), glm::dvec3(1, 0.95, 0.82), bright);
    }

    int width_, height_;
    glm::dmat4 camera_;
    double scale_ = 1;
    Point light_;
    std::vector<glm::dvec4> colors_;
    std::vector<double> depths_;
};

} // namespace

void portray(art::Canvas& canvas, const std::vector<Sitter>& sitters, const Sight& sight)
{
    Studio studio(canvas.width(), canvas.height(), sight);
    for (const auto& sitter : sitters)
        studio.draw(sitter);
    studio.finish(canvas);
}

} // namespace content::model
