// The game's own models, effects and clips in the running client.
#include "tests/play/scenes/ShowRoom.h"

#include "ani2d/AniManager.h"
#include "ani3d/AniManager3D.h"
#include "ani3d/LayerAni3DResource.h"
#include "basic/fight/CameraBase.h"
#include "basic/fight/SceneBae.h"
#include "content/art/Places.h"
#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "tests/content/Scenery.h"
#include "utils/CacheClass.h"
#include "world/effect/SuperParticle.h"
#include "world/manager/ResourceManager.h"
#include "world/object/DisplayObject.h"

using namespace content;
using namespace game::world;
using art::Scenery;

namespace {

File general(const std::string& model, Form form, Fields more = {})
{
    const std::string pack = "fight/animation/b1000/jian", weapon = "fight/class/wpm5002";
    more.insert(more.end(), {{"createData", 1},
                             {"skeletonJoints", 3},
                             {"useShadow", 1},
                             {"dependList", rt::array({pack, weapon})},
                             {"animation", rt::array({pack})},
                             {"weapon", rt::record({{"Bone_weapon_R", weapon}})}});
    return descriptor({.mesh = "fight/mesh/" + model + "/action.kv9",
                       .textures = {{"pic", "fight/texture/" + model + ".atf"}},
                       .more = more,
                       .form = form});
}

void addPainted(Files& files, const Picture& painting, const rt::Ref<rt::scene::Geometry>& shape)
{
    const auto folder = "show/" + painting.name;
    const auto texture = rt::record({{"pic", rt::record({{"url", "pic.atf"}, {"alphaThreshold", 0.4}})}});
    files[folder + "/shape.kv9"] = {modelFile({shape->data(), {}})};
    files[folder + "/pic.atf"] = {picture(painting)};
    files[folder + "/data"] =
        descriptor({.mesh = "shape.kv9", .textures = {{"pic", ""}}, .more = {{"texture", texture}}});
}

Files parade()
{
    using rt::scene::PlaneGeometry;
    Files files;
    Scenery scenery;
    addPainted(files,
               {"ground", 2000, 1600, [&](art::Canvas& canvas) { scenery.paintGround(canvas); }, {.painting = true}},
               rt::make<PlaneGeometry>(7000, 5400));
    addPainted(files, {"sky", 2400, 1000, &Scenery::paintSky, {.painting = true}},
               rt::make<PlaneGeometry>(9000, 3750, true));
    addPainted(files, {"city", 3900, 460, [](art::Canvas& canvas) { art::city(canvas, canvas.box(), 0.2); }},
               rt::make<PlaneGeometry>(6340, 750, true)); // its wall ends where nobody looks
    addPainted(files, {"grass", 104, 80, &Scenery::paintTuft}, scenery.grass(1500));

    const auto flame = rt::record({{"className", "qmlz156"}, {"contain", "Bone_weapon_R"}, {"scale", 0.22}, {"y", 12}});
    files["show/rider/data"] = general("gm1000", Form::compact, {{"particle", rt::array({flame})}});
    files["show/guard/data"] = general("gm1001", Form::amf);
    files["show/broken/data"] = descriptor({.mesh = "lost.kv9"});
    files["show/data"] = sceneFile({.items = {{.role = "fight/role/hongma", .x = -420, .tweens = {{"x", 900, 14}}},
                                              {.role = "show/broken"},
                                              {.role = "show/rider"},
                                              {.role = "show/guard", .x = 330, .z = 380},
                                              {.role = "fight/map/city/flag", .x = -230, .z = 800, .scale = 1.2},
                                              {.role = "fight/map/city/flag1", .x = 640, .z = 800, .scale = 1.2},
                                              {.role = "show/city", .x = 230, .y = 372, .z = 2700},
                                              {.effect = "qmlz257", .x = 330, .z = 380},
                                              {.role = "show/ground", .y = -1, .z = 1350},
                                              {.role = "show/grass", .more = {{"bothside", true}}},
                                              {.role = "show/sky", .y = 700, .z = 4200, .more = {{"noMethod", true}}}},
                                    .fog = ShowScene::Fog{0xF0E3C8, 1800, 7000},
                                    .form = Form::compact});
    return files;
}

void act(ShowRoom& room, const std::vector<rt::Ref<DisplayObject>>& models, int frames)
{
    for (int i = 0; i < frames; ++i, room.driver.step()) {
        for (const auto& model : models) {
            model->isUpdate = false;
            model->Update();
        }
    }
}

double distance(const rt::scene::Node& one, const rt::scene::Node& other)
{
    return (one.sceneTransform().position() - other.sceneTransform().position()).length();
}

struct Shape
{
    const char* name;
    int width, height;
    double away;
    friend void PrintTo(const Shape& shape, std::ostream* out) { *out << shape.name; }
};
using ShowScenes = testing::TestWithParam<Shape>;

} // namespace

TEST_P(ShowScenes, AGeneralRidesPastACity)
{
    const auto& [shape, width, height, away] = GetParam();
    const auto room = rt::make<ShowRoom>(width, height);
    EXPECT_TRUE(game::CacheClass::createCache());
    room->add(parade());
    const auto camera = rt::make<game::CameraBase>();
    camera->init(World::defaultView);
    camera->setPosition({-10, 230, -away});
    camera->setLookAt({40, 150, 100});
    camera->setActive(1);

    const auto show = rt::make<game::SceneBae>();
    show->init("show/data", World::defaultView);
    const auto horse = show->showList[0], rider = show->showList[2], guard = show->showList[3];
    horse->setUseShadow(DisplayObject::SHADOW_PLANE);
    horse->shadowScale = 1.7;
    horse->PlayAction("run", {.angle = 8});
    rider->setUseShadow(DisplayObject::SHADOW_NONE);
    rider->PlayAction("run_fightHorse");
    guard->PlayAction("walk", {.angle = 125});
    for (const int flag : {4, 5})
        show->showList[std::size_t(flag)]->PlayAction("ready",
                                                      {.angle = 90, .beginFrame = flag * 3, .forceBeginFirst = 0});
    ASSERT_TRUE(room->driver.stepUntil([&] { return !show->showList.back()->loading(); }, 10));
    const auto saddle = horse->carried.GetSkeletonPoseSprite("Bone_Saddle");
    rider->SetParentContain(saddle);
    ASSERT_EQ(room->reports.size(), 1U);
    EXPECT_NE(room->reports[0].find("show/broken"), std::string::npos);

    act(*room, show->showList, 17);
    room->save(rt::textOf("riding-", shape));
    int strikes = 0;
    guard->PlayAction("atk", {.times = 0, .callback = rt::handler(room.get(), [&] { ++strikes; })});
    act(*room, show->showList, 8);
    room->save(rt::textOf("striking-", shape));
    EXPECT_GT(saddle->sceneTransform().position().y, 100);
    EXPECT_LT(distance(*rider->body(), *saddle), 1e-6);
    const auto hand = rider->carried.GetSkeletonPoseSprite("Bone_weapon_R", false);
    EXPECT_LT(distance(*rider->carried.weaponList().at(0)->body(), *hand), 1e-6);
    EXPECT_EQ(SuperParticle::runningCount(), 2);

    guard->setHighLightShadow(1);
    horse->setHighLightShadow(3);
    act(*room, show->showList, 14);
    camera->setPosition({0, 800, -away});
    camera->setLookAt({190, 60, 200});
    room->save(rt::textOf("rings-", shape));
    act(*room, show->showList, 30);
    EXPECT_EQ(strikes, 1);

    show->dispose();
    EXPECT_EQ(ResourceManager::instance().size(), 1) << "the clips of generals always stay";
    EXPECT_EQ(room->reports.size(), 1U);
}

INSTANTIATE_TEST_SUITE_P(, ShowScenes, testing::Values(Shape{"wide", 1280, 720, 820}, Shape{"tall", 720, 1280, 1750}),
                         [](const auto& shape) { return std::string(shape.param.name); });

TEST(SpriteSheets, EachFacingHasItsOwnPictures)
{
    const auto room = rt::make<ShowRoom>(640, 640);
    const auto flat = [](std::uint32_t color) {
        return [color](art::Canvas& canvas) {
            canvas.shade(canvas.box(), [&](double, double) { return art::rgb(color); });
        };
    };
    room->add(spriteSheetFiles(
        "show/lamp", {.width = 40,
                      .height = 80,
                      .movements = {{"ready", 0, {flat(0xFF0000), flat(0x00FF00)}}, {"ready", 45, {flat(0x0000FF)}}}}));
    const auto& view = World::defaultView;
    view->camera()->setPosition({0, 0, -500});
    const auto colorAt = [&](double x, double y) {
        const auto place = view->project({x, y, 0});
        return room->driver.picture()->pixel(int(place.x), int(place.y)) & 0xFFFFFF;
    };
    const auto lamp = rt::make<DisplayObject>();
    lamp->SetURL("show/lamp");
    EXPECT_EQ(colorAt(17, 77), 0xFF0000U);
    EXPECT_EQ(colorAt(-17, 3), 0xFF0000U);
    EXPECT_EQ(colorAt(0, -3) + colorAt(23, 40), 0U);
    act(*room, {lamp}, 1);
    EXPECT_EQ(colorAt(0, 40), 0x00FF00U);
    EXPECT_TRUE(lamp->PlayAction("ready", {.angle = 45}));
    EXPECT_EQ(colorAt(0, 40), 0x0000FFU);
    EXPECT_EQ(room->reports, std::vector<std::string>());
}

TEST(KeyedAnimations, SeenFromAboveAClipLooksAsIn2D)
{
    const auto room = rt::make<ShowRoom>(640, 640);
    using game::LayerAni3DResource;
    const auto resources = room->path / "app/res/public";
    for (const auto urlOf : {&LayerAni3DResource::getTextureUrl, &LayerAni3DResource::getObjUrl})
        std::filesystem::copy(resources / urlOf("clips"), resources / urlOf("nothing"));

    // So far above that one unit is one pixel, and the 2 units between layers do not show.
    const auto& view = World::defaultView;
    const double stageWidth = view->width(), stageHeight = view->height(), far = 5000;
    view->camera()->lens()->setNear(far / 2);
    view->camera()->lens()->setFieldOfView(2 * glm::degrees(std::atan(stageHeight / 2 / far)));
    view->camera()->setPosition({stageWidth / 2, far, 260 - stageHeight / 2});
    view->camera()->lookAt({stageWidth / 2, 0, 260 - stageHeight / 2});
    const auto deep = game::AniManager3D::playAni("nothing");
    view->scene()->addChild(deep);
    const auto flat = game::AniManager::playAni("nothing");
    game::View::getContainByKey("mapSprite")->addChild(flat);
    room->driver.step(5);
    EXPECT_EQ(deep->mFps(), 12);

    const auto differing = [](const rt::Bitmap& one, const rt::Bitmap& other) {
        int count = 0;
        for (int y = 30; y < 225; ++y) // inside the scroll, since 3D cuts soft edges
            for (int x = 30; x < 450; ++x)
                count += std::abs(int(one.pixel(x, y) >> 8 & 255) - int(other.pixel(x, y) >> 8 & 255)) > 60;
        return count;
    };
    rt::Ref<rt::Bitmap> before;
    for (const int frame : {3, 70, 150}) {
        deep->stopAt(frame);
        flat->gotoAndStop(frame);
        const auto shown = [&](bool isDeep) {
            deep->setVisible(isDeep);
            flat->setVisible(!isDeep);
            return room->driver.picture();
        };
        const auto in2D = shown(false), in3D = shown(true);
        EXPECT_LT(differing(*in2D, *in3D), 40) << frame;
        if (before) {
            EXPECT_GT(differing(*before, *in3D), 100) << frame;
        }
        before = in2D;
    }

    auto used = LayerAni3DResource::getAniData("nothing");
    const rt::Weak<game::LayerAni3DData> data = used;
    game::AniManager3D::disposeAni(deep);
    EXPECT_TRUE(data.lock()) << "it has another user";
    used = nullptr;
    LayerAni3DResource::returnAniData("nothing");
    room->driver.step(15 * 4);
    EXPECT_TRUE(data.lock());
    room->driver.step(15 * 5);
    EXPECT_FALSE(data.lock());
    EXPECT_FALSE(game::AniManager3D::playAni("no such clip"));
}

TEST(KeyedAnimations, OneWithAnEndCarriesItsItemAndEndsByItself)
{
    const auto room = rt::make<ShowRoom>(640, 640);
    const auto file = rt::json::parse(R"({"bascInfo":{"width":100,"height":100,"fps":7.5,"fpsNum":30},
        "layerInfo":[{"keys":[]},{"name":"move","keys":[[0,0,10],[30,60,10]]}]})");
    room->add({{"ani/data/slide.aniObj", {rt::amf3::encode(file)}}});
    const auto item = rt::make<game::AniTeam>();
    const auto ani = game::AniManager3D::aniShow("slide", item);
    int ends = 0;
    ani->addEventListener(game::LayerAni3D::COMPLETE, rt::handler(room.get(), [&] { ++ends; }));
    room->driver.step(59);
    EXPECT_EQ(item->sceneTransform().position(), rt::scene::Vec3(60, 2, 90));
    EXPECT_EQ(ends, 0);
    room->driver.step();
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(ani->isDisposed());
}
