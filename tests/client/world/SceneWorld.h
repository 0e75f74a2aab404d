// A view with roles and effects that lie in plain files. All roles wear the smallest figure that walks.
#pragma once

#include "tests/client/particle/Effects.h"
#include "tests/runtime/scene/Figure.h"
#include "world/World.h"
#include "world/manager/ResourceManager.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

inline rt::Value tree(const std::string& json) { return rt::json::parse(rt::replaceAll(json, "'", "\"")); }

inline std::string framesOf(int count) // of an action
{
    std::string frames = "{'fight':{}}";
    for (int i = 1; i < count; ++i)
        frames += ",{'fight':{}}";
    return "{'show':[" + frames + "]}";
}

// Without the motion and the logic of a fighter.
struct TestFighter : SceneObject
{
    TestFighter() { attributes.InitFightAttri(rt::record({{"maxLife", 1}})); }
    int Update() override { return DisplayObject::Update(); }
    int FrameJump(const rt::Value& jump, const ActionPlay::Callback& callback = {}, double angle = notGiven,
                  bool syn = false) override
    {
        return DisplayObject::FrameJump(jump, callback, angle, syn);
    }
    int ProcessFrame(int frame) override
    {
        handed += rt::textOf(frame, " ");
        return frame == stopsAt;
    }

    std::string handed; // to its logic
    int stopsAt = -1;
};

struct SceneWorld : particle::EffectWorld
{
    SceneWorld()
    {
        World::init(view, 80, 120);
        view->camera()->setPosition({0, 110, -350});
        auto model = rt::scene::figure();
        model.clips.push_back(model.clips[0]);
        model.clips.back().name = "ready";
        putModel("shared/figure.kv9", model);
        for (const auto& [name, color] : {std::pair{"shared/red", red},
                                          {"shared/green", green},
                                          {"fight/atf/shadow", blue},
                                          {"fight/atf/highlight", blue}})
            putPicture(name + std::string(".atf"), 4, 4, {{"", {0, 0, 4, 4}, color}});
        putRole("role/man", "'baseAct':{'ready':" + framesOf(4) + ",'walk':" + framesOf(8) + "}");
    }

    void putModel(const std::string& path, const rt::scene::Model& model) const
    {
        putFile(path, rt::textIn(rt::scene::writeModel(model)));
    }

    // Later members take the place of the usual ones.
    void putRole(const std::string& folder, const std::string& more = {}) const
    {
        const auto role =
            tree("{'ver':'2.00','mesh':'shared/figure.kv9','skeletonJoints':3,'mesh_texture':{'body':['pic']},"
                 "'texture':{'pic':{'url':'shared/red.atf'}}}");
        const auto own = tree("{" + more + "}");
        for (const auto& [key, value] : own.entries())
            role.set(key, value);
        putFile(folder + "/data", rt::json::write(role));
    }

    void putEffect(const std::string& name, double seconds) const // below 0: it loops
    {
        const particle::Entry entry{.time = rt::textOf("'usesDuration':true,'usesLooping':", seconds < 0,
                                                       ",'startTime':<1 0>,'duration':<1 ", std::abs(seconds), ">")};
        put(name, particle::effectOf({entry}));
    }

    rt::Ref<TestFighter> model(const std::string& url = "role/man", const ModelLoad& how = {})
    {
        const auto made = rt::make<TestFighter>();
        made->id = rt::textOf("model", models++);
        if (!url.empty()) made->SetURL(url, how);
        return made;
    }

    static void update(DisplayObject& object, int times = 1)
    {
        while (times-- > 0) {
            object.isUpdate = false;
            object.Update();
        }
    }

    void listen(rt::EventDispatcher& sender, const char* type)
    {
        sender.addEventListener(type, rt::handler(this, [this](rt::Event& event) {
                                    heard +=
                                        event.type.text() + (event.data.isNothing() ? "" : rt::json::write(event.data));
                                    heard = rt::replaceAll(heard, "\"", "") + " ";
                                }));
    }
    auto say(const std::string& word)
    {
        return rt::handler(this, [this, word] { heard += word + " "; });
    }
    std::string news() { return std::exchange(heard, {}); }

    static std::uint32_t figureColor() { return colorAt(60, 28); } // of a figure at the origin

    ResourceManager& models3D = ResourceManager::instance();
    SceneManager& scene = SceneManager::instance();
    std::string heard;
    int models = 0;
};

struct InScene : testing::Test
{
    const rt::Ref<SceneWorld> held = rt::make<SceneWorld>();
    SceneWorld& world = *held;
};

} // namespace game::world
