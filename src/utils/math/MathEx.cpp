#include "utils/math/MathEx.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"

namespace game {

// --- Angles

double MathEx::CalculateAngle(double dx, double dy)
{
    constexpr double pi = std::numbers::pi;
    if (dx == 0) return dy > 0 ? pi / 2 : pi * 3 / 2;
    const double angle = std::atan(dy / dx) + (dx < 0 ? pi : 0);
    return angle < 0 ? angle + 2 * pi : angle;
}

rt::Point MathEx::RotationRadians(double x, double y, double radians)
{
    const double sine = std::sin(radians), cosine = std::cos(radians);
    return {x * cosine - y * sine, x * sine + y * cosine};
}

MathEx::Vec3 MathEx::getDirVec(int elevation, int azimuth)
{
    const double up = -elevation * ANGLE_TO_RADIAN, around = azimuth * ANGLE_TO_RADIAN;
    return {std::cos(up) * std::cos(around), std::sin(up), std::cos(up) * std::sin(around)};
}

MathEx::Vec3 MathEx::GetComponent(double dx, double dy, double dz, double length, const Vec3& otherwise)
{
    const Vec3 direction(dx, dy, dz);
    const double size = direction.length();
    return size > 0 ? direction * (length / size) : otherwise;
}

// --- Whole numbers

int MathEx::getrandom(double limit) { return rt::toInt(rt::random() * limit); }

int MathEx::getfloor(double number) { return rt::toInt(std::floor(number)); }

int MathEx::getceil(double number) { return rt::toInt(std::ceil(number)); }

int MathEx::getround(double number) { return rt::toInt(std::floor(number + 0.5)); }

std::vector<int> MathEx::SplitDigit(double number, int interAlign, int pointAlign, bool showSymbol, bool isBaiFen)
{
    std::vector<int> signs;
    const auto addDigits = [&](std::string_view digits) {
        for (const char digit : digits)
            signs.push_back(digit - '0');
    };
    if (showSymbol || number < 0) signs.push_back(number < 0 ? minus : plus);
    addDigits(rt::padded(std::abs(std::int64_t(rt::toInt(number))), std::max(interAlign, 1)));

    const int decimals = isBaiFen ? 2 : pointAlign;
    const bool isWhole = number == std::trunc(number) || !std::isfinite(number);
    if (decimals > 0 && (isBaiFen || !isWhole)) {
        if (!isBaiFen) signs.push_back(point);
        const std::string all = rt::padded(rt::toInt64(rt::scaledCut(std::abs(number), decimals)), decimals);
        addDigits(std::string_view(all).substr(all.size() - std::size_t(decimals)));
    }
    if (isBaiFen) signs.push_back(percent);
    return signs;
}

// --- From the view into the scene

MathEx::Vec3 MathEx::GetLinePlanePoint(const Vec3& planeNormal, const Vec3& planePoint, const Vec3& lineDirection,
                                       const Vec3& linePoint, const Vec3& otherwise)
{
    const double slope = lineDirection.dot(planeNormal);
    if (slope == 0) return otherwise;
    return linePoint + lineDirection * ((planePoint - linePoint).dot(planeNormal) / slope);
}

MathEx::Vec3 MathEx::GetMousePoint(double x, double y, double masterZ, const Vec3& otherwise, double masterY,
                                   const rt::scene::View* view, const Vec3& normal)
{
    const rt::scene::View& seen = view ? *view : *defaultView;
    const Vec3 eye = seen.unproject(x, y, 0), ahead = seen.unproject(x, y, 1);
    return GetLinePlanePoint(normal, {0, masterY, masterZ}, ahead - eye, eye, otherwise);
}

// --- From the scene to the view

MathEx::Vec3 MathEx::CameraProject(const Vec3& place, const rt::scene::Camera& camera, double width, double height)
{
    Vec3 seen = camera.project(place);
    seen.x = (seen.x + 1) * width * 0.5;
    seen.y = (seen.y + 1) * height * 0.5;
    return seen;
}

rt::Rect MathEx::getObject3DBounds(const rt::scene::Node& object, const rt::scene::Camera& camera, double width,
                                   double height, double yScale)
{
    const auto [min, max] = object.bounds();
    const double bottom = min.y + (1 - yScale) * (max.y - min.y);
    const auto toPicture = camera.viewProjection() * object.sceneTransform();

    constexpr double far = std::numeric_limits<double>::infinity();
    double left = far, top = far, right = -far, below = -far;
    for (const double x : {min.x, max.x})
        for (const double y : {bottom, max.y})
            for (const double z : {min.z, max.z}) {
                const Vec3 corner = toPicture.project({x, y, z});
                const double across = (corner.x + 1) * 0.5 * width, down = (1 - corner.y) * 0.5 * height;
                left = std::min(left, across);
                right = std::max(right, across);
                top = std::min(top, down);
                below = std::max(below, down);
            }
    return {left, top, right - left, below - top};
}

bool MathEx::ClickOneSce(const rt::scene::Node& object, const rt::scene::Camera& camera, double x, double y,
                         double width, double height, double yScale)
{
    const rt::Rect box = getObject3DBounds(object, camera, width, height, yScale);
    if (std::abs(box.x) > width || std::abs(box.y) > height || box.width > width || box.height > height) return false;
    return IsInArea(rt::toInt(x), rt::toInt(y), rt::toInt(box.x), rt::toInt(box.y), rt::toInt(box.width),
                    rt::toInt(box.height));
}

} // namespace game
