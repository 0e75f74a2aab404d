// Models as scenes show them. The cases of the long suite write stills into build/pictures/, for somebody to look at.
#include "content/features/cast.h"
#include "content/model/Coats.h"
#include "content/model/Motions.h"
#include "content/model/Still.h"
#include "tests/content/Models.h"
#include "tests/content/Scenery.h"
#include "tests/runtime/scene/Figure.h"
#include "tests/runtime/scene/Studio.h"

namespace model = content::model;
using content::art::Scenery;
using namespace rt;
using namespace rt::scene;

namespace {

class ModelPictures : public testing::Test
{
protected:
    static constexpr int width = 1500, height = 860, fine = 2; // drawn larger, so that edges come out smooth
    static constexpr const char* packs[] = {"dao", "qiang", "jian", "ji", "shan"};
    int weapon = 0; // the kind that generals hold

    void look(const Vec3& from, const Vec3& at, double field)
    {
        const auto& camera = studio->view->camera();
        camera->setPosition(from);
        camera->lookAt(at);
        camera->lens()->setFieldOfView(field);
        camera->lens()->setFar(40000);
    }

    static void resize(Node& node, double scale)
    {
        node.setScaleX(scale);
        node.setScaleY(scale);
        node.setScaleZ(scale);
    }

    Ref<Mesh> add(const std::string& path, const std::string& picture, const Vec3& place = {}, double angle = 0)
    {
        auto& texture = textures[picture];
        if (!texture) texture = GpuTexture::fromBitmap(decodeNow(files.at(picture).bytes), picture, "bgra", true);
        const auto read = make<Assets>(files.at(path).bytes);
        const auto mesh = read->meshes[0];
        mesh->setMaterial(make<TextureMaterial>(texture));
        mesh->setPosition(place);
        mesh->setRotationY(angle);
        studio->view->scene()->addChild(mesh);
        return mesh;
    }

    Ref<SkeletonAnimator> play(const Ref<Mesh>& mesh, const std::string& body, const std::string& clips,
                               const std::string& action, double frame)
    {
        const auto set = make<SkeletonAnimationSet>(3);
        const auto pack = make<Assets>(files.at(clips).bytes), figure = make<Assets>(files.at(body).bytes);
        for (const auto& clip : pack->clips)
            set->add(clip);
        const auto animator = make<SkeletonAnimator>(set, figure->skeleton);
        animator->autoUpdate = false;
        animator->play(action);
        animator->update(frame * 66.6667);
        mesh->setAnimator(animator);
        return animator;
    }

    Ref<Mesh> general(const std::string& name, const std::string& action, double frame, const Vec3& place, double angle)
    {
        const std::string path = "fight/mesh/" + name + "/action.kv9", kind = packs[weapon];
        const auto mesh = add(path, "fight/texture/" + name + ".atf", place, angle);
        const auto timing = std::ranges::find_if(model::timings(), [&](const auto& row) {
            return action == row.name || action == std::string(row.name) + "_fightHorse";
        });
        const bool shoots = timing->pack == model::Timing::bow;
        const std::string pack = shoots ? "gongnu" : timing->pack == model::Timing::skill ? "skill" : kind;
        const auto animator =
            play(mesh, path, "fight/animation/b1000/" + pack + "/" + pack + ".kv9anim", action, frame);
        const std::string folder = textOf("fight/class/wpm500", shoots ? 8 + weapon % 2 : weapon, "/");
        const auto held = add(folder + "weapon.kv9", folder + "pic.atf");
        held->setTransform(animator->joint(animator->indexOf(shoots ? "Bone_weapon_L" : "Bone_weapon_R")));
        mesh->addChild(held);
        return mesh;
    }

    void ride(const std::string& action, double frame, const Vec3& place, double angle, const std::string& rider = "",
              const std::string& picture = "pic.png")
    {
        const std::string folder = "fight/role/hongma/", path = folder + "horse.kv9";
        const auto mesh = add(path, folder + picture, place, angle);
        const auto animator = play(mesh, path, path, action, frame);
        shadow(place, 330, 130);
        if (rider.empty()) return;
        const auto saddle = make<Container>();
        saddle->setTransform(animator->joint(animator->indexOf("Bone_Saddle")));
        mesh->addChild(saddle);
        saddle->addChild(general(rider, action + "_fightHorse", frame, {}, 0));
    }

    Ref<Mesh> city(const std::string& name, const Vec3& place)
    {
        const auto mesh = add("fight/map/city/" + name + "/city.kv9", "fight/map/city/" + name + "/pic.atf", place);
        mesh->material()->alphaBlending = true;
        return mesh;
    }

    // On the map it leans back, so that its cloth faces the player above.
    void flag(const std::string& silk, const std::string& action, double frame, const Vec3& place, double lean = 0,
              double scale = 1)
    {
        const std::string folder = "fight/map/city/flag/", path = folder + "flag.kv9";
        const auto mesh = add(path, folder + silk + ".atf", {}, 90);
        play(mesh, path, path, action, frame);
        const auto holder = make<Container>();
        holder->addChild(mesh);
        holder->setPosition(place);
        holder->setRotationX(lean);
        resize(*holder, scale);
        studio->view->scene()->addChild(holder);
    }

    Ref<Mesh> painted(const std::string& name, int pixelsWide, int pixelsHigh, const Ref<Geometry>& geometry,
                      const std::function<void(content::art::Canvas&)>& draw)
    {
        content::art::Canvas canvas(pixelsWide, pixelsHigh, name);
        draw(canvas);
        const auto bitmap = make<Bitmap>(pixelsWide, pixelsHigh);
        std::ranges::copy(canvas.pixels(), bitmap->pixels().begin());
        const auto texture = GpuTexture::fromBitmap(bitmap, name, "bgra", true);
        const auto mesh = make<Mesh>(geometry, make<TextureMaterial>(texture));
        studio->view->scene()->addChild(mesh);
        return mesh;
    }

    void shadow(const Vec3& place, double wide, double deep)
    {
        const auto mesh = painted("shadow", 64, 64, make<PlaneGeometry>(wide, deep), [](content::art::Canvas& canvas) {
            canvas.shade(canvas.box(), [](double x, double y) {
                const double away = std::hypot(x - 32, y - 32) / 32;
                return content::art::rgb(0x2A2030, 0.45 * (1 - content::art::smooth(0.1, 1, away)));
            });
        });
        mesh->material()->alphaBlending = true;
        mesh->setPosition({place.x + 8, 1.5, place.z});
        mesh->setZOffset(1000);
    }

    void stand(const std::string& name, const std::string& action, double frame, const Vec3& place, double angle)
    {
        shadow(place, 130, 90);
        general(name, action, frame, place, angle);
    }

    void land(int tufts, double size = 1)
    {
        Scenery scenery;
        const auto ground = painted("ground", 2000, 1600, make<PlaneGeometry>(7000, 5400),
                                    [&](content::art::Canvas& canvas) { scenery.paintGround(canvas); });
        ground->setPosition({0, -1, 1350 * size});
        resize(*ground, size);
        const auto tuft = painted("tuft", 104, 80, scenery.grass(tufts), &Scenery::paintTuft);
        tuft->material()->alphaThreshold = 0.4;
        tuft->material()->bothSides = true;
    }

    void sky()
    {
        painted("sky", 2400, 1000, make<PlaneGeometry>(9000, 3750, true), &Scenery::paintSky)
            ->setPosition({0, 700, 4200});
    }

    void save(const std::string& name)
    {
        const auto large = studio->shoot();
        const auto small = make<Bitmap>(width, height);
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                std::uint32_t mean = 0;
                for (int shift = 0; shift < 32; shift += 8) {
                    std::uint32_t sum = 0;
                    for (int i = 0; i < fine * fine; ++i)
                        sum += large->pixel(x * fine + i % fine, y * fine + i / fine) >> shift & 255;
                    mean |= sum / (fine * fine) << shift;
                }
                small->setPixel(x, y, mean);
            }
        }
        std::filesystem::create_directories("build/pictures");
        for (const bool jpeg : {false, true}) {
            const Bytes bytes = jpeg ? encodeJpeg(*small, 84) : encodePng(*small);
            std::ofstream("build/pictures/" + name + (jpeg ? ".jpg" : ".png"), std::ios::binary)
                .write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
        }
    }

    content::Files files = content::modelFiles();
    std::map<std::string, Ref<Texture>> textures;
    const Ref<Studio> studio = make<Studio>(width * fine, height* fine, 0xFFD9C7A0);
};
using ModelPicturesLong = ModelPictures;

} // namespace

// A red box before a blue one: turned, both are seen, the nearer on the left.
TEST(ModelStills, ShowWhatIsNearerAndStandWhereTheirAngleSays)
{
    namespace model = content::model;
    model::Sculpture boxes("boxes", 1, 256);
    for (const auto& [z, dye] : {std::pair{-60.0, 0xFF0000u}, {60.0, 0x0000FFu}}) {
        auto coat = model::plain(std::to_string(dye), content::art::rgb(dye));
        coat.shade = model::Shade::none;
        boxes.add(model::dressed(model::box({0, 0, z}, {60, 60, 60}), coat));
    }
    const auto made = boxes.finish();
    const auto redAt = [&](const model::Angle& angle, const model::Point& point) {
        const auto [picture, box] = stillOf(made, angle);
        const auto spot = angle.of(point);
        EXPECT_EQ(picture->coverAt(0, 0), 0);
        return int(
            picture->pixels()[4 * std::size_t(int(box.bottom() - spot.y) * picture->width() + int(spot.x - box.x))]);
    };
    EXPECT_EQ(redAt({.turned = 0, .above = 0}, {0, 30, 60}), 255);
    EXPECT_EQ(redAt({.turned = 180, .above = 0}, {0, 30, -60}), 0);
    EXPECT_EQ(redAt({.turned = 60, .above = 30}, {0, 30, 60}), 0);
}

// A row for each action, from its first frame to its last.
class ModelStripsLong : public ModelPictures
{
protected:
    void strips(const std::string& name, const std::vector<std::pair<int, std::string>>& rows, bool isMounted = false)
    {
        const double size = isMounted ? 1.55 : 1;
        land(0, 2);
        for (std::size_t row = 0; row < rows.size(); ++row) {
            const auto& [kind, action] = rows[row];
            const auto timing = *std::ranges::find(model::timings(), action, &model::Timing::name);
            const double blow = timing.blow ? timing.blow : timing.frames * 0.5;
            const double frames[] = {0,
                                     blow * 0.3,
                                     blow * 0.6,
                                     blow - 1.5,
                                     blow,
                                     blow + 3,
                                     (blow + timing.frames) / 2 + 1,
                                     timing.frames - 1.0};
            const std::string who = kind == 4 ? "gm1002" : row % 2 ? "gm1061" : "gm1000";
            weapon = kind;
            for (int i = 0; i < 8; ++i) {
                const Vec3 place{(i - 3.5) * 280 * size, 0, (double(rows.size() - 1) / 2 - double(row)) * 520 * size};
                isMounted ? ride(action, frames[i], place, 15, who) : stand(who, action, frames[i], place, 15);
            }
        }
        look({0, 6000 * size, -10000 * size}, {0, 100 * size, 0}, 7.4);
        save(name);
    }
};

TEST_F(ModelStripsLong, Attacks) { strips("attacks", {{0, "atk"}, {1, "atk"}, {2, "atk"}, {3, "atk"}, {4, "ats"}}); }
TEST_F(ModelStripsLong, Shots)
{
    strips("shots", {{0, "rAtk"}, {1, "rAts"}, {0, "volley"}, {1, "beaten"}, {3, "die"}});
}
TEST_F(ModelStripsLong, Skills)
{
    strips("skills", {{0, "leap"}, {3, "whirl"}, {1, "lunge"}, {4, "summon"}, {2, "brace"}});
}
TEST_F(ModelStripsLong, Mounted)
{
    strips("mounted", {{0, "atk"}, {1, "atk"}, {3, "whirl"}, {0, "rAtk"}, {2, "die"}}, true);
}

TEST_F(ModelPicturesLong, Cast)
{
    files = content::modelFiles("likenesses");
    land(0);
    for (int i = 0; const auto& one : content::cast()) {
        weapon = one.weaponTypes().front();
        stand(content::modelOf(one), "ready", 0, {(i % 16 - 7.5) * 115, 0, (1.5 - i / 16) * 600}, 70);
        ++i;
    }
    look({0, 4500, -10000}, {0, 100, 0}, 5.9);
    save("cast");
}

TEST_F(ModelPicturesLong, Close)
{
    sky();
    land(900);

    for (double x = -290; const char* name : {"gm1060", "gm1000", "gm1061", "gm1001", "gm1002"})
        stand(name, "ready", 4, {std::exchange(x, x + 145), 0, 0}, 80);
    look({0, 120, -680}, {0, 118, 0}, 35);
    save("close");
}

TEST_F(ModelPicturesLong, Horses)
{
    sky();
    land(1500);
    for (int i = 0; i < 9; ++i)
        ride("run", i, {(i % 5 - 2) * 350.0 + (i > 4) * 175, 0, i > 4 ? 0.0 : 480.0}, 0,
             i % 4 == 1 ? "gm1000"
             : i == 6   ? "gm1001"
                        : "",
             i == 7 ? "pic1.png" : "pic.png");
    look({0, 520, -1500}, {0, 150, 200}, 30);
    save("horses");
}

TEST_F(ModelPicturesLong, Cities)
{
    const double places[]{-620, -170, 400};
    const char* silks[]{"uG1003", "uG1001", "uG1005"};
    land(0, 0.5);
    for (int i = 0; i < 3; ++i) {
        for (const std::string name : {"city", "enemyCity"}) {
            const double z = name == "city" ? -260 : 290;
            city(name + std::to_string(i + 1), {places[i], 3, z});
            flag(name == "city" ? "pic" : silks[i], "ready", i * 4, {places[i] + 90 + i * 45, 60, z - 40}, 70, 0.8);
        }
    }
    look({0, 2000, -1060}, {-20, 0, 0}, 30);
    save("cities");
}

TEST_F(ModelPicturesLong, Party)
{
    sky();
    land(1500);
    flag("pic", "ready", 3, {-90, 0, 900});
    flag("pic", "ready2", 9, {640, 0, 900});
    ride("run", 2, {-200, 0, 0}, 28, "gm1000");
    ride("ready", 5, {-430, 0, 420}, 50, "gm1001", "pic1.png");
    stand("gm1001", "atk", 9, {105, 0, 0}, 35);
    stand("gm1000", "ready", 0, {390, 0, 230}, 118);
    stand("gm1001", "walk", 3, {60, 0, 470}, 60);
    look({-10, 160, -700}, {20, 146, 100}, 36);
    save("party");
}
