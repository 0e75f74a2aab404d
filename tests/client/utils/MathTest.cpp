// Numbers as digit pictures, angles, and taps into a 3D scene.
#include "runtime/scene/Mesh.h"
#include "runtime/scene/Shapes.h"
#include "utils/math/MathEx.h"

using namespace game;
using rt::scene::Vec3;

TEST(MathEx, ANumberIsSplitIntoItsPictures)
{
    const struct
    {
        double number;
        std::vector<int> pictures;
        int interAlign = 0, pointAlign = 2;
        bool showSymbol = false, isBaiFen = false;
    } cases[] = {
        {0, {0}},
        {12.5, {1, 2, 10, 5, 0}},
        {-3, {12, 3}},
        {-0.5, {12, 0, 10, 5, 0}},
        {7, {11, 0, 0, 7}, 3, 2, true},
        {0.57, {0, 10, 5, 7}}, // binary fractions would show 56
        {12.29, {1, 2, 10, 2}, 0, 1},
        {3.999, {3}, 0, 0},
        {1.5, {1, 5, 0, 13}, 0, 1, false, true},
        {2, {2, 0, 0, 13}, 0, 2, false, true},
        {0.25, {0, 2, 5, 13}, 0, 2, false, true},
        {0.05, {0, 0, 5, 13}, 0, 2, false, true},
    };
    for (const auto& row : cases)
        EXPECT_EQ(MathEx::SplitDigit(row.number, row.interAlign, row.pointAlign, row.showSymbol, row.isBaiFen),
                  row.pictures)
            << row.number;
}

TEST(MathEx, AnglesAndWholeNumbers)
{
    constexpr double pi = std::numbers::pi;
    EXPECT_DOUBLE_EQ(MathEx::CalculateAngle(0, 0), pi * 3 / 2);
    EXPECT_DOUBLE_EQ(MathEx::CalculateAngle(-1, 0), pi);
    EXPECT_DOUBLE_EQ(MathEx::CalculateAngle(1, -1), pi * 7 / 4);
    EXPECT_NEAR(MathEx::Rotation(1, 0, 90).y, 1, 1e-12);
    EXPECT_EQ(MathEx::GetComponent(0, 3, 4, 10), Vec3(0, 6, 8));
    EXPECT_EQ(MathEx::GetComponent(0, 0, 0, 10, {1, 2, 3}), Vec3(1, 2, 3));
    EXPECT_EQ(MathEx::getround(-2.5), -2);
    EXPECT_EQ(MathEx::getround(2.5), 3);
    for (const auto& [value, power] : {std::pair{1024, 10}, {1000, 0}, {1, 0}, {0, 0}, {-8, 0}, {1 << 30, 30}})
        EXPECT_EQ(MathUtils::log2(value), power) << value;

    rt::Bytes header(24);
    header[18] = 1, header[19] = 44, header[23] = 200;
    EXPECT_EQ(MathUtils::getPngSize(header), (rt::Point{300, 200}));
    header.pop_back();
    EXPECT_FALSE(MathUtils::getPngSize(header));
}

TEST(MathEx, TapsFindPlacesAndObjectsOfAScene)
{
    rt::scene::View view;
    view.setWidth(400);
    view.setHeight(300);
    view.camera()->setPosition({0, 200, -400});
    view.camera()->lookAt({0, 0, 0});
    const auto& camera = *view.camera();

    // The ground under the pixel where a place is seen is that place.
    const Vec3 place(60, 0, 35), pixel = MathEx::CameraProject(place, camera, 400, 300);
    const Vec3 found = MathEx::GetMousePoint(pixel.x, pixel.y, 0, {}, 0, &view);
    EXPECT_NEAR((found - place).length(), 0, 1e-6);
    EXPECT_EQ(MathEx::GetLinePlanePoint({0, 1, 0}, {}, {1, 0, 0}, {0, 5, 0}, place), place) << "along the plane";

    const auto box = rt::make<rt::scene::Mesh>(rt::scene::makeBox(40, 40, 40));
    box->setPosition({0, 20, 0});
    const auto hits = [&](double x, double y, double yScale = 1) {
        return MathEx::ClickOneSce(*box, camera, x, y, 400, 300, yScale);
    };
    const rt::Rect seen = MathEx::getObject3DBounds(*box, camera, 400, 300);
    EXPECT_NEAR(seen.x + seen.width / 2, 200, 1e-6);
    EXPECT_TRUE(hits(200, 140));
    EXPECT_FALSE(hits(seen.right() + 2, 140));
    EXPECT_TRUE(hits(200, seen.bottom() - 2));
    EXPECT_FALSE(hits(200, seen.bottom() - 2, 0.5)) << "only its upper half counts";
    EXPECT_TRUE(hits(200, seen.bottom() + 5, 1.5));
    box->setPosition({0, 190, -360});
    EXPECT_FALSE(hits(200, 150)) << "it fills more than the view";
}
