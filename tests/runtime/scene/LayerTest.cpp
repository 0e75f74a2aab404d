// 3D views between layers of 2D, in captures, and after the GPU has lost everything.
#include "tests/runtime/scene/Studio.h"

#include "runtime/display/Image.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/Quad.h"
#include "runtime/scene/KeptScenery.h"

using namespace rt;
using namespace rt::scene;

namespace {

struct Layers : Counted
{
    Layers()
    {
        Stage::instance().open({"", 300, 200, true});
        auto& stage = GpuStage::instance();
        stage.requestContext();
        driver.step();
        addQuad(*below, {20, 20, 260, 160}, 0xD0B070);
        addQuad(*above, {100, 120, 180, 40}, 0x404040);
        for (auto* layer : {below.get(), above.get()})
            layer->start();
        view->x = 30;
        view->y = 30;
        view->setWidth(150);
        view->setHeight(120);
        view->layeredView = true;
        view->camera()->setPosition({0, 150, -300});
        view->camera()->lookAt({0, 0, 0});
        const auto texture = drawn({"rrww", "rrww", "wwrr", "wwrr"}, {{'r', 0xFFC03030}, {'w', 0xFFF0F0E0}}, 4);
        box->setMaterial(make<TextureMaterial>(texture));
        box->setRotationY(30);
        box->showBounds = true;
        view->scene()->addChild(box);
        stage.addEventListener(GpuStage::frame, handler(this, &Layers::draw));
    }
    static void addQuad(Layer2D& layer, const Rect& where, std::uint32_t color)
    {
        const auto quad = make<Quad>(where.width, where.height, color);
        quad->moveTo(where.x, where.y);
        layer.root()->addChild(quad);
    }
    void draw()
    {
        below->render();
        view->render();
        above->render();
    }

    Driver driver;
    Ref<Layer2D> below = make<Layer2D>(make<Sprite>(), GpuStage::instance());
    Ref<Layer2D> above = make<Layer2D>(make<Sprite>(), GpuStage::instance());
    Ref<View> view = make<View>();
    Ref<Mesh> box = make<Mesh>(makeBox(100, 100, 100));
};

} // namespace

TEST(SceneLayers, BetweenTwoLayersOf2D)
{
    const auto layers = make<Layers>();
    auto& stage = GpuStage::instance();
    const auto whole = stage.capture();
    expectPicture(*whole, "tests/runtime/scene/pictures/layers.png");
    EXPECT_EQ(whole->pixel(35, 35), 0xFFD0B070); // the lower layer shows through
    EXPECT_EQ(whole->pixel(110, 130), 0xFF404040);
    const auto small = stage.capture(0.35, 0.35);
    EXPECT_EQ(small->width(), 105);
    EXPECT_EQ(small->pixel(12, 12), 0xFFD0B070);

    const auto frozen = make<Image>(stage.freeze(0.35, "frozen")); // shown over the stage, it looks like the stage
    frozen->setWidth(whole->width());
    frozen->setHeight(whole->height());
    stage.overlayRoot().addChild(frozen);
    stage.visible = false;
    const auto copy = stage.capture(1, 1, {}, true);
    EXPECT_EQ(copy->pixel(35, 35), 0xFFD0B070);
    EXPECT_NEAR(copy->pixel(110, 130) & 0xFF, 0x40, 1); // stretched, and drivers round differently
    frozen->removeFromParent();
    stage.visible = true;

    stage.lose();
    EXPECT_FALSE(stage.freeze(0.5, "lost"));
    stage.drawFrame();
    stage.restore();
    EXPECT_TRUE(std::ranges::equal(whole->pixels(), stage.capture()->pixels()));
    EXPECT_TRUE(std::ranges::equal(small->pixels(), stage.capture(0.35, 0.35)->pixels()));

    layers->view->visible = false; // as written just before a capture
    EXPECT_EQ(stage.capture()->pixel(105, 90), 0xFFD0B070);
    layers->view->visible = true;
    View::skipDrawing = true;
    EXPECT_EQ(stage.capture()->pixel(105, 90), 0xFFD0B070);
    View::skipDrawing = false;

    layers->view->layeredView = false; // wipes its own rectangle
    layers->view->backgroundColor = 0x2050A0;
    layers->view->backgroundAlpha = 1;
    EXPECT_EQ(stage.capture()->pixel(35, 35), 0xFF2050A0);
    EXPECT_EQ(stage.capture()->pixel(25, 25), 0xFFD0B070);

    layers->view->colorTransform = {{0.5, 1, 1, 1}, {0, 0, -30, 0}};
    EXPECT_EQ(stage.capture()->pixel(110, 130), 0xFF404040);
}

TEST(SceneLayers, TheWindowShowsWhatACaptureDoes)
{
    const auto layers = make<Layers>();
    auto& stage = GpuStage::instance();
    const auto highest = make<View>();
    highest->setWidth(120);
    highest->setHeight(120);
    highest->layeredView = true;
    highest->scene()->addChild(make<Mesh>(makeBox(400, 400, 400), make<ColorMaterial>(0x00FF00)));
    highest->camera()->setPosition({0, 0, -900});
    stage.addEventListener(GpuStage::frame, handler(highest.get(), &View::render));
    int paintings = 0;
    stage.addEventListener(GpuStage::frame, handler(highest.get(), [&] { ++paintings; }));

    const std::pair<const char*, std::function<void()>> changes[]{
        {"a view above all", [] {}},
        {"none above", [&] { highest->visible = false; }},
        {"the same", [] {}},
        {"one comes", [&] { highest->visible = true; }},
        {"the lower one goes", [&] { layers->view->visible = false; }},
        {"no view at all", [&] { highest->visible = false; }},
        {"both come", [&] { highest->visible = layers->view->visible = true; }},
        {"none is left", [&] { highest->visible = layers->view->visible = false; }},
        {"another screen brings both",
         [&] {
             highest->visible = layers->view->visible = true;
             stage.awaitPictures();
             paintings = 0;
         }},
    };
    for (const auto& [what, change] : changes) {
        change();
        stage.drawFrame();
        EXPECT_EQ(othersInWindow(*stage.capture()), 0) << what;
    }
    EXPECT_EQ(paintings, 2) << "a frame and a capture";
}

TEST(KeptPicture, ABackdropLiesBehindAllElseAndIsKeptOnlyUntilItChanges)
{
    const auto studio = make<Studio>();
    auto& gpu = GpuStage::instance();
    const auto checks = drawn({"rw", "ww"}, {{'r', 0xFFC03030}, {'w', 0xFFF0F0E0}}, 4);
    const auto material = make<TextureMaterial>(checks);
    const auto land = studio->add(make<PlaneGeometry>(3000, 3000, true), material);
    const auto fog = make<FogMethod>(0, 3000, 0x90B0D0, false);
    const auto wash = studio->add(make<PlaneGeometry>(400, 400, true), make<ColorMaterial>(0x2040C0, 0.5), {0, 0, -9});
    const auto figure = studio->add(makeBox(), make<ColorMaterial>(0x00FF00), {0, 0, 500});
    land->renderLayer = wash->renderLayer = DrawList::backdropLayer;
    studio->view->camera()->setPosition({0, 0, -1000});
    EXPECT_EQ(studio->shoot()->pixel(200, 150), 0xFF00FF00) << "though it stands further away";

    const std::function<void()> changes[] = {
        [&] { figure->setX(300); },
        [&] { studio->view->camera()->setX(40); },
        [&] { wash->setY(100); },
        [&] { wash->material()->alpha = 0.2; },
        [&] { wash->material()->setBlendMode("add"); },
        [&] { material->addMethod(fog); },
        [&] { fog->fogColor = 0x405060; },
        [&] { land->uvRect.x = 0.2; },
        [&] { material->texture = drawn({"gw"}, {{'g', 0xFF30C030}, {'w', 0xFF808080}}, 4); },
        [&] { studio->view->colorTransform.factors[0] = 0.5; },
        [&] { wash->removeFromParent(); },
    };
    auto before = studio->shoot();
    for (int i = 0; const auto& change : changes) {
        change();
        const auto fresh = studio->shoot();
        EXPECT_FALSE(std::ranges::equal(fresh->pixels(), before->pixels())) << i;
        if (i % 2) gpu.drawFrame(); // the window's rows and colours lie otherwise than a capture's
        for (int again = 0; again < 2; ++again)
            EXPECT_TRUE(std::ranges::equal(studio->shoot()->pixels(), fresh->pixels())) << i;
        before = fresh;
        ++i;
    }
}

// A ball rolls before and behind a tent, half sunk into the ground. Once the camera has moved, all is drawn again.
TEST(KeptPicture, SceneryHidesAndIsHiddenAsWhenItWasDrawn)
{
    const auto studio = make<Studio>();
    const auto sky = studio->add(make<PlaneGeometry>(9000, 9000, true), make<ColorMaterial>(0x90B0D0), {0, 0, 900});
    const auto checks = make<TextureMaterial>(drawn({"gw", "wg"}, {{'g', 0xFF70A050}, {'w', 0xFF90B070}}, 8));
    const auto plane = make<PlaneGeometry>(2000, 2000);
    const auto ground = studio->add(plane, checks, {0, -40, 0});
    const auto tent = studio->add(makeBox(), make<ColorMaterial>(0xC03030));
    tent->setRotationY(30);
    const auto ball = studio->add(makeBox(60, 60, 60), make<ColorMaterial>(0x3050C0));
    auto& camera = *studio->view->camera();
    camera.setPosition({0, 250, -700});
    camera.lookAt({0, 0, 0});

    const std::function<void()> changes[] = {
        [] {},
        [&] { ball->setY(10); },
        [&] { tent->setX(60); },
        [&] { tent->setGeometry(makeBox(100, 160, 100)); },
        [&] { plane->setWidth(900); },
        [&] { refCast<ColorMaterial>(tent->material())->color = 0xE0A020; },
        [&] { ground->uvRect.width = 3; },
        [&] { checks->texture->root()->clear(0xFF406020); },
        [&] { checks->addMethod(make<FogMethod>(0, 1, 0, true)); },
        [] { Globals::fogMaxDistance = 3000; },
        [&] { sky->setVisible(false); },
        [] { GpuStage::instance().color = 0xFF102030; },
        [] { GpuStage::instance().setSize(400, 340); },
        [&] { studio->view->colorTransform.factors[3] = 0.5; }, // what stands before the ground shows it if drawn later
        [&] {
            studio->view->colorTransform = {};
            camera.setX(50);
        },
    };
    for (int i = 0; const auto& change : changes) {
        Ref<Bitmap> picture;
        for (int step = 0; step < 6; ++step) {
            if (step == 3) change();
            ball->setPosition({step * 40.0 - 100, ball->y(), (step + i) % 2 ? 130.0 : -130.0});
            picture = studio->shoot();
        }
        camera.setX(camera.x() + 1);
        studio->shoot();
        camera.setX(camera.x() - 1);
        EXPECT_TRUE(std::ranges::equal(studio->shoot()->pixels(), picture->pixels())) << i;
        ++i;
    }
    Globals::fogMaxDistance = 1000;
}

// A general stands before the map in a view of his own.
TEST(KeptPicture, StaysWhileAnotherViewLiesAbove)
{
    const auto studio = make<Studio>();
    const auto land = studio->add(make<PlaneGeometry>(3000, 3000, true), make<ColorMaterial>(0x90B070));
    studio->view->layeredView = false;
    const auto above = make<View>();
    above->layeredView = true;
    above->scene()->addChild(make<Mesh>(makeBox(), make<ColorMaterial>(0xC03030)));
    for (const auto& view : {studio->view, above})
        view->camera()->setPosition({0, 0, -1000});
    studio->shoot(); // the land

    KeptPicture backdrop(KeptPicture::flat);
    KeptScenery scenery;
    const auto isKnown = [&](View& view) {
        DrawList list;
        list.collect(view);
        for (auto& place : list.places)
            place.seen = {0, 0, 400, 300};
        backdrop.follow(view, list, list.backdrop);
        scenery.find(view, list);
        return backdrop.isSame() || scenery.picture.isSame();
    };
    for (const char* layer : {"", DrawList::backdropLayer}) {
        land->renderLayer = layer;
        for (int frame = 0; frame < 3; ++frame) {
            isKnown(*studio->view);
            EXPECT_FALSE(isKnown(*above));
        }
        EXPECT_TRUE(isKnown(*studio->view)) << layer;
    }
}
