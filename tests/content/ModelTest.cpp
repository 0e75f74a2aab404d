// Every model that the game ships is read back as the client reads it, and each of its clips plays to its end.
#include "runtime/media/Picture.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "tests/content/Models.h"
#include "tests/runtime/scene/Figure.h"

#include <set>

using namespace rt;
using namespace rt::scene;

namespace {

const content::Files& files()
{
    static const auto all = content::modelFiles();
    return all;
}

constexpr std::string_view jian = "fight/animation/b1000/jian/jian.kv9anim";

struct Figure
{
    const char *body, *clips;
    std::size_t mostTriangles;
    std::vector<std::string_view> actions;
    std::vector<std::string_view> joints;
};
const Figure figures[]{
    {"fight/mesh/gm1000/action.kv9",
     jian.data(),
     3800,
     {"ready", "walk", "run", "atk", "beaten", "die", "win", "ready_fightHorse", "run_fightHorse"},
     {"Bone_weapon_R", "Bone_weapon_L"}},
    {"fight/mesh/gm1001/action.kv9", jian.data(), 3800, {"ready", "atk", "die"}, {"Bone_weapon_R", "Bone_weapon_L"}},
    {"fight/mesh/gm1002/action.kv9", jian.data(), 3800, {"ready", "atk", "die"}, {"Bone_weapon_R", "Bone_weapon_L"}},
    {"fight/mesh/gm1060/action.kv9", jian.data(), 3800, {"ready", "atk", "die"}, {"Bone_weapon_R", "Bone_weapon_L"}},
    {"fight/mesh/gm1061/action.kv9", jian.data(), 3800, {"ready", "atk", "die"}, {"Bone_weapon_R", "Bone_weapon_L"}},
    {"fight/role/hongma/horse.kv9", "fight/role/hongma/horse.kv9", 2600, {"ready", "walk", "run"}, {"Bone_Saddle"}},
    {"fight/map/city/flag/flag.kv9", "fight/map/city/flag/flag.kv9", 700, {"ready", "ready2", "ready3"}, {}},
};

// The skin as it is drawn in the animator's present pose.
std::vector<glm::vec3> skinOf(const Geometry::Data& data, const SkeletonAnimator& animator)
{
    const auto& rows = animator.skinningRows();
    std::vector<glm::vec3> points;
    for (std::size_t i = 0; i < data.points(); ++i) {
        const glm::vec4 bind(data.positions[3 * i], data.positions[3 * i + 1], data.positions[3 * i + 2], 1);
        glm::vec3 point(0);
        for (std::size_t k = 4 * i; k < 4 * i + 4; ++k)
            for (int row = 0; row < 3; ++row)
                point[row] +=
                    glm::dot(rows[data.joints[k] * 3u + std::size_t(row)], bind) * float(data.weights[k]) / 255;
        points.push_back(point);
    }
    return points;
}

} // namespace

TEST(Models, DescriptorsNameWhatIsThere)
{
    std::set<std::string> painted; // pictures that are no model's own
    for (const auto* feature : content::allFeatures())
        if (feature->pictures)
            for (const auto& picture : feature->pictures())
                painted.emplace(picture.name);

    int descriptors = 0;
    for (const auto& [path, file] : files()) {
        if (!path.ends_with("/data") || path.starts_with("fight/config/")) continue; // rules have no model
        const auto data = textIn(file.bytes).starts_with("GD") ? amf3::decode(ByteView(file.bytes).subspan(2))
                                                               : json::parse(textIn(file.bytes));
        if (!data.has("ver") && !data.has("mesh")) continue; // a level, a map or a scene, made of other models
        ++descriptors;
        const auto place = [&](const Value& name) {
            const auto text = toText(name);
            return text.find('/') == std::string::npos ? path.substr(0, path.size() - 4) + text : text;
        };
        EXPECT_EQ(data["ver"], Value("2.00"));
        if (toText(data["mesh"]).ends_with(".awp")) continue; // a bullet that is drawn as an effect
        ASSERT_TRUE(files().contains(place(data["mesh"]))) << path;
        const auto model = readModel(files().at(place(data["mesh"])).bytes);
        ASSERT_FALSE(model.parts.empty()) << path;
        for (const auto& [key, texture] : data["texture"].entries()) {
            if (painted.contains(place(texture["url"]))) continue;
            ASSERT_TRUE(files().contains(place(texture["url"]))) << path << " " << key.text();
            EXPECT_GT(pictureSize(files().at(place(texture["url"])).bytes).width, 0) << path;
        }
        for (const auto& part : model.parts) {
            if (!part.geometry.points()) continue; // a pack of clips
            EXPECT_TRUE(data["texture"].has(Key(toText(data["mesh_texture"][part.name][0])))) << path;
        }
    }
    EXPECT_GE(descriptors, 10);
}

TEST(Models, ClipsPlayToTheirEnd)
{
    for (const auto& figure : figures) {
        const auto body = make<Assets>(files().at(figure.body).bytes),
                   pack = make<Assets>(files().at(figure.clips).bytes);
        ASSERT_EQ(body->meshes.size(), 1u) << figure.body;
        EXPECT_EQ(body->meshes[0]->name, "body");
        const auto& data = body->meshes[0]->geometry()->data();
        EXPECT_LE(data.indexes.size() / 3, figure.mostTriangles) << figure.body;
        EXPECT_EQ(body->skeleton->indexOf("Bip001"), 1);
        for (const auto joint : figure.joints)
            EXPECT_GE(body->skeleton->indexOf(joint), 0) << joint;

        const auto set = make<SkeletonAnimationSet>(3);
        for (const auto& clip : pack->clips)
            set->add(clip);
        for (const auto action : figure.actions) {
            const auto clip = set->find(action);
            ASSERT_TRUE(clip) << figure.body << " " << action;
            const auto animator = make<SkeletonAnimator>(set, body->skeleton);
            animator->autoUpdate = false;
            animator->play(action);
            std::vector<std::vector<glm::vec3>> shown;
            for (int frame = 0; frame < clip->frames(); ++frame) {
                animator->update(frame * clip->frameMs());
                shown.push_back(skinOf(data, *animator));
            }
            const auto farthest = [&](std::size_t from, std::size_t to) {
                float most = 0;
                for (std::size_t i = 0; i < shown[from].size(); ++i)
                    most = std::max(most, glm::distance(shown[from][i], shown[to][i]));
                return most;
            };
            const auto name = std::string(figure.body) + " " + std::string(action);
            float low = 1e9f, step = 0;
            for (std::size_t frame = 0; frame < shown.size(); ++frame) {
                for (const auto& point : shown[frame]) {
                    ASSERT_LT(glm::length(point), 600) << name;
                    low = std::min(low, point.y);
                }
                if (frame > 0) step = std::max(step, farthest(frame - 1, frame));
            }
            EXPECT_GT(step, 0.25) << name << " stands still";
            const double sinks = name.ends_with("Horse") ? 99
                                 : action == "die"       ? 16
                                                         : 4; // cloth under a fallen body does
            EXPECT_GT(low, -sinks) << name;

            // What goes round has no jump at its seam; what ends has come to rest.
            const bool ends = action == "atk" || action == "beaten" || action == "die" || action == "win";
            const auto last = shown.size() - 1;
            if (ends)
                EXPECT_LT(farthest(last - 1, last), 10) << name;
            else
                EXPECT_LT(farthest(last, 0), step * 1.3 + 0.5) << name;
        }
    }
}
