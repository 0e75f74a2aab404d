// Angles, numbers made of digit pictures, and the way between the pixels of a 3D view and the places in it.
//
// Where there is no answer, functions give back what they got as "otherwise":
//
//     place = MathEx::GetMousePoint(x, y, 0, place);   // stays where it is when the ray misses the ground
#pragma once

#include "runtime/scene/View.h"
#include "utils/math/MathUtils.h"

#include <numbers>

namespace game {

class MathEx
{
public:
    using Vec3 = rt::scene::Vec3;

    // --- Angles
    static constexpr double RADIAN_TO_ANGLE = 180 / std::numbers::pi, ANGLE_TO_RADIAN = std::numbers::pi / 180;
    static double CalculateAngle(double dx, double dy); // radians from 0 to 2 pi; without a direction 3 pi / 2
    static rt::Point Rotation(double x, double y, double degrees)
    {
        return RotationRadians(x, y, degrees * ANGLE_TO_RADIAN);
    }
    static rt::Point RotationRadians(double x, double y, double radians);
    static Vec3 getDirVec(int elevation, int azimuth); // degrees
    static Vec3 GetComponent(double dx, double dy, double dz, double length, const Vec3& otherwise = {});

    // --- Whole numbers
    static int getrandom(double limit); // from 0 to below the limit
    static int getfloor(double number);
    static int getceil(double number);
    static int getround(double number); // halves go up: -2.5 is -2
    static constexpr bool IsInArea(int px, int py, int x, int y, int w, int h)
    {
        return MathUtils::IsInArea(px, py, x, y, w, h);
    }

    // The pictures that show a number: the digits, and these signs. Decimals are cut, never rounded. In percent the
    // number has no point and two decimals: 0.25 shows 025%.
    enum Sign
    {
        point = 10,
        plus = 11,
        minus = 12,
        percent = 13
    };
    static std::vector<int> SplitDigit(double number, int interAlign = 0, int pointAlign = 2, bool showSymbol = false,
                                       bool isBaiFen = false);

    // --- From the view into the scene
    static inline rt::Ref<rt::scene::View> defaultView; // the scene engine's, set when it starts

    static Vec3 GetLinePlanePoint(const Vec3& planeNormal, const Vec3& planePoint, const Vec3& lineDirection,
                                  const Vec3& linePoint, const Vec3& otherwise = {});
    // What lies under a place of the view, on the plane through (0, masterY, masterZ): the ground, unless another
    // normal is given.
    static Vec3 GetMousePoint(double x, double y, double masterZ, const Vec3& otherwise = {}, double masterY = 0,
                              const rt::scene::View* view = nullptr, const Vec3& normal = {0, -1, 0});

    // --- From the scene to pixels of a view of that size, y down
    static Vec3 CameraProject(const Vec3& place, const rt::scene::Camera& camera, double width, double height);
    // The box around an object. A scale above 1 draws it out downwards, one below 1 cuts it there.
    static rt::Rect getObject3DBounds(const rt::scene::Node& object, const rt::scene::Camera& camera, double width,
                                      double height, double yScale = 1);
    // Whether a tap hits that box. Never one that is larger than the view, as of something right before the eye.
    static bool ClickOneSce(const rt::scene::Node& object, const rt::scene::Camera& camera, double x, double y,
                            double width, double height, double yScale = 1);
};

} // namespace game
