// What materials do to their colours: methods, silhouettes, lights and shadows.
#include "tests/runtime/scene/Figure.h"
#include "tests/runtime/scene/Studio.h"

#include "runtime/display/Quad.h"

using namespace rt;
using namespace rt::scene;

namespace {

void expectColor(std::uint32_t actual, std::uint32_t expected, const char* what)
{
    bool isClose = true;
    for (const int shift : {0, 8, 16})
        isClose = isClose && std::abs(int(actual >> shift & 255) - int(expected >> shift & 255)) <= 3;
    EXPECT_TRUE(isClose) << what << std::hex << ": " << actual << " instead of " << expected;
}

Ref<Texture> plain(std::uint32_t color) { return drawn({"x"}, {{'x', color}}); }

Ref<GpuTexture> sky() // a colour for each side: +x -x +y -y +z -z
{
    const auto faces = make<Bitmap>(2, 12);
    const std::uint32_t colors[] = {0xFFFF0000, 0xFF00FF00, 0xFF0000FF, 0xFFFFFF00, 0xFFFF00FF, 0xFF00FFFF};
    for (int y = 0; y < 12; ++y)
        for (int x = 0; x < 2; ++x)
            faces->setPixel(x, y, colors[y / 2]);
    return GpuTexture::fromBitmap(faces, "sky", "bgra", true, GpuTexture::Use::cube);
}

} // namespace

TEST(SceneLooks, Methods)
{
    const auto studio = make<Studio>(60, 60);
    studio->view->camera()->setPosition({0, 0, -100});
    const auto material = make<TextureMaterial>(plain(0xFF804020));
    studio->add(make<PlaneGeometry>(200, 200, true), material);
    const std::vector<double> grey{0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 51, 0, 1, 0, 0, 0};
    const auto fog = make<FogMethod>(0, 1, 0xFF0000, true);
    Globals::fogColor = 0x0000FF;
    Globals::fogMinDistance = 50;
    Globals::fogMaxDistance = 150;
    const auto xray = make<XrayMethod>();
    const auto masked = make<EnvMapMethod>(sky());
    masked->mask = plain(0xFF000000);

    const struct
    {
        const char* what;
        std::vector<Ref<Method>> methods;
        std::uint32_t expected;
    } cases[] = {
        {"none", {}, 0x804020},
        {"matrix", {make<ColorMatrixMethod>(grey)}, 0x404073},
        {"transform", {make<ColorTransformMethod>(ColorTransform{{0.5, 2, 1, 1}, {0, 0, 64, 0}})}, 0x408060},
        {"in order",
         {make<ColorMatrixMethod>(grey), make<ColorTransformMethod>(ColorTransform{{2, 1, 1, 1}, {}})},
         0x804073},
        {"light map", {make<LightMapMethod>(plain(0xFFC0C0C0))}, 0xC06030},
        {"dark light map", {make<LightMapMethod>(plain(0xFF404040), "multiply2Ext")}, 0x402010},
        {"soft light", {make<LightMapMethod>(plain(0xFF808080), "softLight")}, 0x804020},
        {"light map without a texture", {make<LightMapMethod>()}, 0x804020},
        {"fog", {fog}, 0x402090},
        {"rim, seen from the front", {make<RimLightMethod>(0xFFFFFF, 4, 2, "mix")}, 0x804020},
        {"rim everywhere", {make<RimLightMethod>(0x00FF00, 0.5, 0, "add")}, 0x80C020},
        {"mirror", {make<EnvMapMethod>(sky())}, 0x00FFFF},
        {"half a mirror", {make<EnvMapMethod>(sky(), 0.5)}, 0x40A090},
        {"masked mirror", {masked}, 0x804020},
        {"fresnel", {make<FresnelEnvMapMethod>(sky())}, 0x804020},
        {"see-through", {make<RefractionEnvMapMethod>(sky())}, 0xFF00FF},
        {"x-ray in the list", {xray}, 0x804020},
    };
    for (const auto& [what, methods, expected] : cases) {
        for (const auto& method : methods)
            material->addMethod(method);
        expectColor(studio->shoot()->pixel(30, 30), expected, what);
        for (const auto& method : methods) {
            EXPECT_TRUE(material->hasMethod(method));
            material->removeMethod(method);
        }
    }
    Globals::lightMapFactor = 2; // later maps only, and those that look again
    const auto old = refCast<LightMapMethod>(cases[4].methods[0]->copy());
    material->addMethod(old);
    expectColor(studio->shoot()->pixel(30, 30), 0xC06030, "strength of its making");
    EXPECT_EQ(material->firstMethod<LightMapMethod>(), old);
    old->overLayRefresh = true;
    expectColor(studio->shoot()->pixel(30, 30), 0xFFC060, "strength of now");

    material->set("alphaThreshold2", 0.5);
    material->set("texture", plain(0x7FFFFFFF));
    EXPECT_EQ(studio->shoot()->pixel(30, 30), 0xFF303848); // both thresholds are one test
}

TEST(SceneLooks, FiguresBehindAWall)
{
    const auto studio = make<Studio>(400, 200);
    studio->view->camera()->setPosition({0, 130, -600});
    studio->view->camera()->lookAt({0, 110, 0});
    const auto wall = studio->add(makeBox(120, 200, 10), make<ColorMaterial>(0x907050), {0, 100, 0});
    const auto assets = make<Assets>(writeModel(figure()));
    const auto xray = make<XrayMethod>();
    std::vector<Ref<Mesh>> figures;
    for (const Vec3 place : {Vec3(-20, 0, 100), Vec3(-150, 0, -50), Vec3(150, 0, 0)}) {
        const auto mesh = refCast<Mesh>(assets->meshes[0]->clone());
        const std::uint32_t colors[] = {0xC04030, 0x406080, 0x507090, 0xE0E0F0};
        for (std::size_t i = 0; i < 4; ++i) {
            mesh->subMeshes()[i]->material = make<ColorMaterial>(colors[i]);
            mesh->subMeshes()[i]->material->xrayMethod = xray;
        }
        mesh->renderLayer = "avatar_layer";
        mesh->setPosition(place);
        mesh->setRotationY(90);
        studio->view->scene()->addChild(mesh);
        figures.push_back(mesh);
    }
    for (const auto& part : figures[2]->subMeshes())
        part->material->alpha = 0.5;
    const auto& view = *studio->view;
    const auto at = [&](const Ref<Bitmap>& picture, const Vec3& point) {
        const Vec3 seen = view.project(point);
        return picture->pixel(int(seen.x), int(seen.y));
    };

    const auto picture = studio->shoot("xray");
    const auto blues = [&](const Ref<Bitmap>& seen) { // of the wall at the height of his chest
        int count = 0;
        const Vec3 from = view.project({-58, 150, -5}), to = view.project({58, 150, -5});
        for (int x = int(std::min(from.x, to.x)); x < int(std::max(from.x, to.x)); ++x)
            count += int(seen->pixel(x, int(from.y)) & 0xFF) > 0x90;
        return count;
    };
    expectColor(at(picture, {-20, 150, 85}), 0x907050, "behind the wall");
    EXPECT_TRUE(blues(picture) >= 2 && blues(picture) <= 12) << "with a line around him: " << blues(picture);
    expectColor(at(picture, {-150, 150, -65}), 0xC04030, "before it");
    expectColor(at(picture, {150, 150, -15}), 0x783C3C, "fading, without its inside");

    for (const auto& part : figures[0]->subMeshes())
        part->material->alpha = 0;
    EXPECT_EQ(blues(studio->shoot()), 0) << "a faded one has no line";
    for (const auto& part : figures[0]->subMeshes())
        part->material->alpha = 1;

    wall->material()->xrayType = 1;
    EXPECT_EQ(blues(studio->shoot()), 0) << "a wall that calls up nothing";
    xray->shadow = true;
    const auto hidden = studio->shoot();
    expectColor(at(hidden, {-150, 150, -65}), 0x0A48F5, "all a silhouette");
    expectColor(at(hidden, {150, 150, -15}), 0x1D409E, "fading as one");
    xray->shadow = false;
    xray->onTop = true;
    expectColor(at(studio->shoot(), {-20, 150, 85}), 0xC04030, "nothing hides it");
}

// The first of its parts is see-through at any time, as a lantern's glass is.
TEST(SceneLooks, NobodySeesTheInsideOfWhatFades)
{
    const auto studio = make<Studio>(60, 60, 0xFF000000);
    studio->view->camera()->setPosition({0, 0, -300});
    auto box = makeBox()->data();
    box.subMeshes = {{30, 6}, {0, 30}};
    const auto mesh = studio->add(make<Geometry>(box), make<ColorMaterial>(0x0000FF));
    mesh->material()->alphaBlending = true;
    const auto walls = make<ColorMaterial>(0xFF0000, 0.5);
    walls->bothSides = true;
    mesh->subMeshes()[1]->material = walls;
    expectColor(studio->shoot()->pixel(30, 30), 0x800000, "the front alone");
}

TEST(SceneLooks, StairsAreSmoothedOnFiguresAndNowhereElse)
{
    const auto studio = make<Studio>(200, 150);
    studio->view->camera()->setPosition({0, 300, -300});
    studio->view->camera()->lookAt({0, 0, 0});
    const auto checks = drawn({"rw", "wr"}, {{'r', 0xFFC03030}, {'w', 0xFFF0F0E0}});
    const auto ground = studio->add(make<PlaneGeometry>(900, 900), make<TextureMaterial>(checks, false, true));
    ground->uvRect = {0, 0, 40, 40};
    const auto empty = studio->shoot();
    const auto pole = studio->add(makeBox(40, 200, 40), make<ColorMaterial>(0x000000));
    pole->setRotationZ(20);
    const auto picture = studio->shoot();
    int black = 0, mixed = 0;
    for (int y = 0; y < 150; ++y)
        for (int x = 0; x < 200; ++x)
            if (const auto color = picture->pixel(x, y); color == 0xFF000000)
                ++black;
            else if (color != empty->pixel(x, y))
                ++mixed;
    EXPECT_GT(black, 500);
    EXPECT_GT(mixed, 60) << "of both";
    EXPECT_LT(mixed, black / 4) << "more than its edges";
}

TEST(SceneLooks, AThinLineBeforeAPictureHasNoGaps)
{
    const auto studio = make<Studio>(200, 150, 0xFFFFFFFF);
    GpuStage::instance().antiAlias = 4;
    GpuStage::instance().underlayRoot().addChild(make<Quad>(10, 10, 0xFFFFFF));
    studio->view->camera()->setPosition({0, 0, -300});
    const auto line = studio->add(makeBox(1, 200, 1), make<ColorMaterial>(0x000000));
    line->setRotationZ(20);
    const auto picture = studio->shoot();
    for (int y = 50; y < 100; ++y) {
        int changed = 0;
        for (int x = 0; x < 200; ++x)
            changed += picture->pixel(x, y) != 0xFFFFFFFF;
        EXPECT_TRUE(changed > 0 && changed < 4) << changed << " in row " << y;
    }
}

TEST(SceneLooks, LightsAndShadows)
{
    const auto studio = make<Studio>(480, 300, 0xFF90A8C0);
    auto& view = *studio->view;
    view.camera()->setPosition({-150, 320, -650});
    view.camera()->lookAt({0, 70, 0});
    const auto sun = make<DirectionalLight>(Vec3(1, -1.2, 0.6));
    sun->ambient = 0.45;
    sun->ambientColor = 0xC0D0FF;
    sun->color = 0xFFF0D0;
    sun->diffuse = 0.75;
    sun->castsShadows = true;
    const auto lamp = make<PointLight>();
    lamp->setPosition({160, 60, -120});
    lamp->color = 0xFF8030;
    lamp->radius = 20;
    lamp->fallOff = 200;
    const auto picker = make<LightPicker>(std::vector<Ref<Light>>{sun});
    const auto shadows = make<NearShadowMethod>(sun);
    const auto lit = [&](const Ref<Material>& material) {
        material->lightPicker = picker;
        material->shadowMethod = shadows;
        return material;
    };
    const auto stones =
        drawn({"aaab", "aacb", "bbbb", "abaa"}, {{'a', 0xFFB0A890}, {'b', 0xFF887E68}, {'c', 0xFFA89C80}}, 8);
    const auto floor = lit(make<TextureMaterial>(stones, true, true));
    const auto ground = studio->add(make<PlaneGeometry>(900, 900), floor);
    ground->uvRect = {0, 0, 12, 12};
    const auto bumps =
        drawn({"uuuu", "l..r", "l..r", "dddd"},
              {{'.', 0xFF8080FF}, {'u', 0xFF80E0B0}, {'d', 0xFF8020B0}, {'l', 0xFF2080B0}, {'r', 0xFFE080B0}}, 4);
    const auto crate = lit(make<TextureMaterial>(plain(0xFF9C6838), true, true));
    crate->normalMap = bumps;
    studio->add(makeBox(110, 110, 110), crate, {-130, 55, 20})->setRotationY(25);
    const auto ball = lit(make<ColorMaterial>(0xB03028));
    ball->gloss = 1;
    ball->addMethod(make<RimLightMethod>(0xFFE0C0, 0.8, 3, "mix"));
    studio->add(makeSphere(60, 32, 20), ball, {60, 60, -20});

    const auto at = [&](const Ref<Bitmap>& picture, const Vec3& point) {
        const Vec3 seen = view.project(point);
        const auto color = picture->pixel(int(seen.x), int(seen.y));
        return (color >> 16 & 255) + (color >> 8 & 255) + (color & 255);
    };
    const auto day = studio->shoot("lights");
    EXPECT_LT(at(day, {130, 0, 30}), 0.7 * at(day, {-30, 0, -150})); // in the shadow of the ball, and beside it
    picker->lights = {sun, lamp};                                    // reaches all materials
    const auto evening = studio->shoot();
    EXPECT_GT(at(evening, {160, 0, -120}), 1.1 * at(day, {160, 0, -120}));
    EXPECT_EQ(at(evening, {-200, 0, -150}), at(day, {-200, 0, -150}));

    GpuStage::instance().lose();
    GpuStage::instance().restore();
    EXPECT_TRUE(std::ranges::equal(evening->pixels(), studio->shoot()->pixels()));
}
