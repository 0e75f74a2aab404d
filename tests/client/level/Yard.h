// A level without a window: a yard with a wall, two ledges and a deck, and fighters with the fewest frames that fight.
#pragma once

#include "content/make/Terrain.h"
#include "runtime/value/Random.h"
#include "tests/client/world/SceneWorld.h"
#include "world/core/Fight.h"
#include "world/game/GameBase.h"
#include "world/input/GameUserAiInput.h"
#include "world/map/Map.h"
#include "world/object/Master.h"
#include "world/object/Monster.h"

namespace game::world {

// The wall stands from x 500 to 600 up to z 0. Beyond x -500 lie ledges: 49 high at z above 0, 50 high below. A ramp
// rises along z above 300 from x 0 to the deck, which is 150 high and spans x 600 to 1000.
inline content::Ground yardGround()
{
    // The comparisons are strict, so z 0 itself belongs to the 50 high ledge. The ramp is a
    // quarter of x: 75 at x 300 and 149.75 at x 599, so it meets the deck at 150 without a step.
    // From x 600 on the ground is back at 0 and runs on under the deck.
    const auto height = [](double x, double z) {
        if (x < -500) return z > 0 ? 49.0 : 50.0;
        return z > 300 && x > 0 && x < 600 ? x / 4 : 0;
    };
    // The wall is a gap in the first floor: at x 550 the ground exists only where z is above 0.
    // The second floor lies over the first, so a place such as x 700, z 200 has two heights, 0 and
    // 150.
    return {
        .range = {-1000, -500, 2000, 1000},
        .floors = {{[](double x, double z) { return x < 500 || x > 600 || z > 0; }, height, {{-300, -400, 100, 100}}},
                   {[](double x, double z) { return x > 600 && z > 100; }, [](double, double) { return 150; }}}};
}

struct Yard : InScene
{
    static constexpr auto body = "'defence_area':[{'x':-20,'y':0,'z':-20,'width':40,'height':180,'depth':40}]";
    // The blade spans y 50 to 110, which lies within the 0 to 180 of a body on the same ground.
    static constexpr auto blade = "'attack_area':[{'x':0,'y':50,'z':-30,'width':150,'height':60,'depth':60}]";
    static constexpr auto steered = "'playerMove':1,'playerControlMove':1";
    static constexpr auto toReady = "'frame_goto':{'action':'ready'}";

    Yard()
    {
        // A fixed seed gives each test the same random numbers on every run.
        rt::seedRandom(7);
        const auto flinch = "'attack_trigger':[{'id':'playAction','action':'hit'}]";
        // Of the five frames only the third carries the blade, so a blow lands after a delay; the
        // last one goes back to ready. `more` must not be empty, since a comma stands before it.
        const auto strike = [&](const std::string& more) {
            return action({"", "", rt::textOf(blade, ",", more), "", toReady}, "'breakoff_action_self':0");
        };
        const auto arrow = "'frame_trigger':[{'id':'shoot','url':'role/arrow','y':80,'speed':30,'survivalTime':30,"
                           "'hitRemove':0,'oneAttacked':1}]";
        world.putRole("role/fighter",
                      rt::textOf("'baseAct':{'ready':", action({""}, steered), ",'run':", action({"", ""}, steered),
                                 ",'fastRun':", action({"", ""}, steered), ",'walk':", action({"", ""}, steered),
                                 ",'jump':",
                                 action({"'frame_trigger':[{'id':'throwUp','speed':36}]", "", "", "", "", "", "", "",
                                         "", "", "", "", "", "", "", "", "", ""},
                                        steered),
                                 ",'attack0':", strike(flinch), ",'K_special':", strike("'distance':30"),
                                 ",'K0':", action({"", arrow, toReady}),
                                 ",'hit':", action({"", "", "", toReady}, "'playerMove':1,'breakoff_action_self':0"),
                                 ",'die':", action({"", "", ""}), "}"));
        world.putRole("role/arrow", rt::textOf("'baseAct':{'ready':", action({blade}, "'playerMove':1"), "}"));

        // The files and the record must come from the same ground, and both must be in place
        // before setMap() asks for the folder.
        for (const auto& [name, bytes] : content::terrainFiles(yardGround()))
            world.putFile("yard/" + name, rt::textIn(bytes));
        const auto data = tree("{'camera':{'class':'none'}}");
        data.set("terrian", content::terrianRecord(yardGround()));
        world.putFile("yard/data", rt::json::write(data));
        EXPECT_EQ(setMap(), "");
        world.scene.Start();
    }

    // The map is a single instance that outlives the fixture, so what this level loaded has to be
    // given back here.
    ~Yard() override
    {
        map.Release();
        world.scene.Clear();
    }

    // Makes one frame of each string, and every frame gets the body, so a fighter can be hit in
    // any of them. An empty string gives a frame with the body alone. `more` follows a comma too
    // and needs at least one pair.
    static std::string action(const std::vector<std::string>& frames, const std::string& more = "'playerMove':0")
    {
        std::string all;
        for (const auto& logic : frames)
            all += rt::textOf(all.empty() ? "" : ",", "{'fight':{", body, logic.empty() ? "" : ",", logic, "}}");
        return rt::textOf("{'extendAction':1,'url':'ready','show':[", all, "],", more, "}");
    }

    // Returns the error that the map reports, "" on success, or "none" if no answer came within 20
    // frames.
    std::string setMap(const std::string& additions = "{}", const std::string& folder = "yard")
    {
        std::string answer = "none";
        map.Init(folder, rt::handler(&world, [&](const std::string& error) { answer = error; }), tree(additions));
        for (int i = 0; i < 20 && answer == "none"; ++i)
            world.driver.step(1);
        return answer;
    }

    template <class Kind = SceneObject>
    rt::Ref<Kind> put(const std::string& id, const rt::scene::Vec3& place, const std::string& attributes = {})
    {
        const auto fighter = rt::make<Kind>();
        fighter->id = id;
        fighter->isBoss = id == "boss";
        fighter->setGroupID(std::same_as<Kind, Master> ? "master" : "monster");
        // The first Master becomes the global one; a later one does not replace it while it lives.
        if (std::same_as<Kind, Master> && !SceneObject::master.lock()) SceneObject::master = fighter.get();
        fighter->SetURL("role/fighter");
        world.scene.AddObject(fighter);
        const auto record = tree("{'maxLife':100,'attack':130,'defence':100,'crit':0,'speed':13}");
        // The given attributes replace the defaults one by one: "'maxLife':50" leaves attack at
        // 130.
        for (const auto& [key, value] : tree("{" + attributes + "}").entries())
            record.set(key, value);
        fighter->attributes.InitFightAttri(record);
        fighter->SetPosition(place, true);
        return fighter;
    }

    void startLevel(const std::string& record = "{}", const std::string& other = "{}") const
    {
        const auto reader = rt::make<Config>();
        reader->Init("level", {.data = tree(record)});
        world.scene.currentGame = rt::make<GameBase>(reader, tree(other));
    }

    void step(int count = 1) const { world.driver.step(count); }
    // Tests the condition before each step, so it returns 0 if it holds already. A result equal to
    // `most` does not tell whether the last step fulfilled it.
    int stepsUntil(const std::function<bool()>& holds, int most = 300) const
    {
        int count = 0;
        for (; count < most && !holds(); ++count)
            step();
        return count;
    }

    static void press(SceneObject& fighter, const std::string& key)
    {
        // Pressing and releasing both arrive before the next frame; the input is made on the first
        // press.
        if (!fighter.input()) fighter.setInput(rt::make<GameUserAiInput>());
        for (const bool isPressed : {true, false})
            fighter.handleInput()->ActiveOneAiCtrl(rt::record({{key, rt::record({{"isPressed", isPressed}})}}));
    }

    Map& map = Map::instance();
    Fight& rules = Fight::instance();
};

} // namespace game::world
