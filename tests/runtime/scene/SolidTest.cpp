// Solid things in a view: where they stand, which way round they are, and what hides what.
#include "tests/runtime/scene/Studio.h"

using namespace rt;
using namespace rt::scene;

namespace {

constexpr std::uint32_t ground = 0xFF303848, red = 0xFFE04030, green = 0xFF40B050, blue = 0xFF3070E0,
                        yellow = 0xFFF0C030;

std::uint32_t pixelAt(const Bitmap& picture, const View& view, const Vec3& point)
{
    const Vec3 seen = view.project(point);
    return picture.pixel(int(seen.x), int(seen.y));
}

} // namespace

TEST(SceneSolid, AxesAndTurns)
{
    const auto studio = make<Studio>();
    const auto box = makeBox(40, 40, 40);
    const auto& view = *studio->view;
    studio->add(box, make<ColorMaterial>(red), {100, 0, 0});
    studio->add(box, make<ColorMaterial>(green), {0, 100, 0});
    studio->add(box, make<ColorMaterial>(blue), {0, 0, 100});

    // An F that reads the right way round only from -z.
    const auto letter = drawn({"........", ".####...", ".#......", ".###....", ".#......", ".#......", "........"},
                              {{'.', yellow}, {'#', 0xFF202020}}, 8);
    const auto sheet = make<TextureMaterial>(letter);
    const auto plane = make<PlaneGeometry>(64, 56, true);
    studio->add(plane, sheet, {-100, 0, 0});
    const auto turned = studio->add(plane, sheet, {-100, 100, 0});
    turned->setRotationY(45);
    const auto flat = make<PlaneGeometry>(64, 56);
    studio->add(flat, sheet, {-100, 0, -100});
    const auto mirrored = studio->add(flat, sheet, {100, 0, -100}); // as 2D layouts, whose y points down, are laid out
    mirrored->setScaleZ(-1);
    const auto behind = studio->add(plane, sheet, {100, -90, 0});
    behind->setRotationY(180);

    view.camera()->setPosition({0, 60, -480});
    view.camera()->lookAt({0, 0, 0});
    const auto front = studio->shoot("axes");
    EXPECT_EQ(pixelAt(*front, view, {100, 0, -20}), red);
    EXPECT_EQ(pixelAt(*front, view, {0, 100, -20}), green);
    EXPECT_EQ(pixelAt(*front, view, {0, 10, 80}), blue);
    EXPECT_EQ(pixelAt(*front, view, {-100 - 20, 0, 0}), 0xFF202020); // the F's stem is left
    EXPECT_EQ(pixelAt(*front, view, {-100 + 20, 0, 0}), yellow);
    EXPECT_EQ(pixelAt(*front, view, {100, -90, 0}), ground); // seen from behind
    EXPECT_LT(view.project({80, 0, 0}).x, view.project({120, 0, 0}).x);

    view.camera()->setPosition({0, 480, 0});
    view.camera()->lookAt({0, 0, 0});
    const auto above = studio->shoot("axes-from-above");
    EXPECT_EQ(pixelAt(*above, view, {100, 20, 0}), red);
    EXPECT_EQ(pixelAt(*above, view, {0, 20, 100}), blue);
    EXPECT_LT(view.project({0, 0, 100}).y, 150);                  // +z is up there
    EXPECT_EQ(pixelAt(*above, view, {-100, 0, -84}), 0xFF202020); // the F's upper bar, and that of the mirrored one
    EXPECT_EQ(pixelAt(*above, view, {100, 0, -116}), 0xFF202020);
}

TEST(SceneSolid, WhatHidesWhat)
{
    const auto studio = make<Studio>(200, 100);
    const auto& view = *studio->view;
    view.camera()->setPosition({0, 0, -300});
    const auto plane = make<PlaneGeometry>(200, 200, true);
    const auto near = make<ColorMaterial>(red), far = make<ColorMaterial>(green);
    const auto front = studio->add(plane, near, {0, 0, 0});
    const auto back = studio->add(plane, far, {0, 0, 50});
    const auto middle = [&] { return studio->shoot()->pixel(100, 50); };
    const auto mixed = [](std::uint32_t top, std::uint32_t below, double share) {
        std::uint32_t result = 0xFF000000;
        for (const int shift : {0, 8, 16})
            result |= std::uint32_t(std::lround((top >> shift & 255) * share + (below >> shift & 255) * (1 - share)))
                      << shift;
        return result;
    };
    const auto expectClose = [](std::uint32_t actual, std::uint32_t expected, const char* what) {
        for (const int shift : {0, 8, 16})
            EXPECT_NEAR(actual >> shift & 255, expected >> shift & 255, 2) << what << std::hex << actual;
    };

    EXPECT_EQ(middle(), red);
    near->alpha = 0.5;
    expectClose(middle(), mixed(red, green, 0.5), "seen through");
    far->alpha = 0.5;
    expectClose(middle(), mixed(red, mixed(green, ground, 0.5), 0.5), "both");
    back->setZOffset(100); // drawn later, but its depth is tested all the same: nothing see-through lies before it
    near->alphaBlending = far->alphaBlending = true;
    expectClose(middle(), mixed(green, mixed(red, ground, 0.5), 0.5), "a greater z offset is drawn later");
    front->setVisible(false);
    far->alpha = 2.8;
    EXPECT_EQ(middle(), green);
    far->alpha = 0;
    EXPECT_EQ(middle(), ground);
    far->alpha = 1;
    far->setBlendMode("add");
    EXPECT_EQ(middle(), 0xFF70E898);
    far->setBlendMode("multiply");
    expectClose(middle(), 0xFF0C2717, "multiply");
    view.scene()->removeAll();
    EXPECT_EQ(middle(), ground);
}
