// Small levels from their entry to their release: loading, events, conditions and actions.
#include "tests/client/level/Yard.h"
#include "world/camera/Camera.h"
#include "world/game/FightMasterData.h"
#include "world/game/GameCopyBase.h"
#include "world/game/LevelShell.h"
#include "world/game/MainWorldFun.h"
#include "world/lib/DelayExec.h"

namespace game::world {
namespace {

struct Runner : Yard
{
    Runner()
    {
        world.scene.Stop();
        for (const auto& [name, bytes] : content::terrainFiles(yardGround()))
            world.putFile("fight/arpgScene/yard/" + name, rt::textIn(bytes));
        const auto data = tree("{'camera':{'class':'CameraFight'},'master':{'x':-700,'y':0,'z':200}}");
        data.set("terrian", content::terrianRecord(yardGround()));
        world.putFile("fight/arpgScene/yard/data", rt::json::write(data));
        world.putFile("fight/config/monsterChar/data", "{}");
        LevelShell::showProgress = rt::handler(&world, [this](int percent) { bar.push_back(percent); });
    }

    ~Runner() override { leave(); }

    static std::string entry(const std::string& id, const std::string& more)
    {
        return rt::textOf("{'id':'", id, "','className':{'mode':0,'idArr':['thug']},", more, "}");
    }

    void send(const std::string& monsters, const std::string& events, const std::string& more = {})
    {
        const auto record =
            tree(rt::textOf("{'userInput':'GameUserAiInput','gameLevel':{'scene':{'id':'yard'},'monster':[", monsters,
                            "],'event':[", events,
                            "]},'monsters':{'thug':{'id':'thugs','url':'role/"
                            "fighter','groupID':'monster','life':10,'atk':90,'def':100,",
                            "'isBeAttacked':1,'warnDis':400}}", more.empty() ? "" : ",", more, "}"));
        world.putFile("fight/gamelevel/one/data", rt::json::write(record));
        MainWorldFun::EnterGameLevel(
            master, "one", rt::handler(&world, [this](const std::string& state) { world.heard += state + " "; }),
            other);
    }

    void enter(const std::string& monsters = {}, const std::string& events = {}, const std::string& more = {})
    {
        send(monsters, events, more);
        ASSERT_LT(stepsUntil([] { return level() && level()->initOk(); }), 300);
    }

    void leave()
    {
        MainWorldFun::ExitGameLevel(world.say("left"));
        step();
    }

    static rt::Ref<GameCopyBase> level() { return rt::refCast<GameCopyBase>(SceneManager::instance().currentGame); }
    static void run(const std::string& actions) { level()->DoActionArr(tree("[" + actions + "]"), rt::record()); }
    rt::Ref<SceneObject> fighter(const std::string& id = "hero") const { return world.scene.GetFighter(id); }

    void slay(const std::string& id) const
    {
        fighter(id)->Hited({.attacker = fighter(), .blood = 1000});
        step(6);
    }

    const rt::Value master = tree("{'id':'hero','url':'role/fighter','life':100,'atk':130,'def':100,'speed':20}");
    const rt::Value other = tree("{'version':5}");
    std::vector<int> bar;
};

TEST_F(Runner, ALevelLoadsBehindARisingBarAndCanBeEnteredAgain)
{
    world.putEffect("spark", 1);
    other.set("proPct", 40);
    for (int round = 0; round < 2; ++round) {
        bar.clear();
        enter(entry("a", "'showType':'now','x':100.7,'z':-300,'xOnPlayer':true") + "," + entry("later", "'x':0"),
              "{'type':'timer','interval':100,'action':[{'type':'quit'}]}", "'perLoadParticleArr':['spark','none']");
        EXPECT_TRUE(std::ranges::is_sorted(bar));
        EXPECT_EQ(bar.front(), 40);
        EXPECT_EQ(bar.back(), 99);
        EXPECT_GT(std::set(bar.begin(), bar.end()).size(), 4);

        EXPECT_EQ(fighter()->position(), rt::scene::Vec3(-700, 49, 200));
        EXPECT_EQ(fighter("a")->position(), rt::scene::Vec3(-600, 50, -300));
        EXPECT_EQ(
            rt::textOf(fighter("a")->attributes.attack(), " ", fighter("a")->isAttack, " ", fighter("a")->mind.warnDis),
            "90 0 160000");
        EXPECT_FALSE(fighter("later"));
        step(2);
        EXPECT_FALSE(rt::scene::View::skipDrawing);

        run("{'type':'win'},{'type':'failed'}");
        step(110);
        MainWorldFun::ExitGameLevel(world.say("twice"));
        leave();
        EXPECT_EQ(world.news(), "hideBar enter wid quit left ");
        EXPECT_TRUE(world.scene.GetAllObject().empty());
        EXPECT_FALSE(world.scene.camera || level() || SceneObject::master.lock());
    }
}

TEST_F(Runner, WhatCannotBePlayedIsToldAndLeavesNothingSwitchedOn)
{
    send("", "", "'versionLimitMin':6");
    send("", "", "'versionLimitMax':4");
    MainWorldFun::EnterGameLevel(
        master, "missing", rt::handler(&world, [&](const std::string& state) { world.heard += state + " "; }), other);
    EXPECT_EQ(world.news(), "versionup versionup loadError ");

    send("", "", "'gameLevel':{'scene':{'id':'nowhere'}}");
    step(5);
    leave();
    master.set("url", "role/nobody");
    send("", "");
    step(9);
    EXPECT_TRUE(rt::scene::View::skipDrawing);
    leave();
    EXPECT_EQ(world.news(), "loadError left loadError left ");
    EXPECT_FALSE(rt::scene::View::skipDrawing);

    master.set("url", "role/fighter");
    enter(entry("a", "'showType':'now'"), "", "'diffuseTexture':'none.png','monsters':{'thug':{'url':'role/nobody'}}");
    EXPECT_EQ(world.news(), "hideBar enter ");
}

TEST_F(Runner, ALevelInScriptFormGivesItsRecordAndSteersItself)
{
    world.putFile("fight/gamelevel/script/data", R"(class Surrender {
        var level;
        function gameClass() { return "GameCopyBase"; }
        function GetGameInfo() { return {userInput: "GameUserAiInput", gameLevel: {scene: {id: "yard"}}}; }
        function Init(made) { level = made; }
        function Release() { level = null; }
        function surrender() { level.ActionGameFailed(null); }
    })");
    MainWorldFun::EnterGameLevel(
        master, "script", rt::handler(&world, [this](const std::string& state) { world.heard += state + " "; }), other);
    ASSERT_LT(stepsUntil([] { return level() && level()->initOk(); }), 300);
    MainWorldFun::GetNowAsGameLevel()->call("surrender", {});
    leave();
    EXPECT_EQ(world.news(), "hideBar enter faled left ");
    EXPECT_FALSE(MainWorldFun::GetNowAsGameLevel());
}

TEST_F(Runner, InTheBackgroundBothStepsOfTheStartWaitAndRunInOrder)
{
    send("", "", "'masterPostion':[{'x':100,'y':0,'z':0}]");
    level()->MenuBarHandler("deactivate");
    step(30);
    EXPECT_EQ(world.news(), "");
    level()->MenuBarHandler("activate");
    EXPECT_EQ(world.news(), "hideBar enter ");
    EXPECT_EQ(fighter()->x(), 100);
    EXPECT_FALSE(world.scene.pause());
}

TEST_F(Runner, ADeathAnAreaALineAZoneAndATimerLeadToTheWin)
{
    other.set("returnData",
              tree("{'end':[{'type':1,'key':'life'},{'type':2,'id':'a','key':'life'},{'type':0,'key':'paramLife'}]}"));
    enter(entry("a", "'showType':'now','areaID':'gang','z':-400,'event':[{'type':'die','action':[{'type':'showObject','"
                     "id':'b'},{'type':'removeObject','id':'self'}]}]") +
              "," + entry("b", "'areaID':'gang','clearArea':1,'z':-400,'x':100") + "," +
              entry("c", "'areaID':'gang','showType':'now','z':-400,'x':200") + "," + entry("d", "'areaID':'gang'") +
              "," + entry("wall", "'x':400"),
          "{'type':'die','action':[{'type':'failed'}]},"
          "{'type':'gameInit','action':[{'type':'addSceneLine','id':'gate'},{'type':'addSceneLine','id':'mark'}]},"
          "{'type':'areaClear','areaID':'gang','action':[{'type':'removeSceneLine','id':'gate'}]},"
          "{'type':'sceneStop','id':'once','sceneStopID':'mark','action':[{'type':'removeEvent','eventID':['once']},{'"
          "type':'addSceneArea','id':'goal'},"
          "  "
          "{'type':'lifechange','id':'uid','lifeType':2,'param':-0.25},{'type':'lifechange','id':'uid','lifeType':7,'"
          "param':-50}]},"
          "{'type':'sceneArea','sceneAreaID':'goal','in':1,'action':[{'type':'addEvent','event':[{'type':'timer','"
          "interval':15,'timeType':1,'repeat':3,"
          "  'condition':{'mode':0,'condition':['third']},'action':[{'type':'unknown'},{'type':'win','delay':2}]}]}]}",
          "'masterPostion':[{'x':-300,'y':0,'z':0}],'conditions':{'third':{'type':'timeCount','op':'>=','value':3}},"
          "'sceneStop':{'gate':{'type':'x','param':0,'stop':1,'object':'wall'},'mark':{'type':'x','param':100}},"
          "'sceneArea':{'goal':{'time':1,'minX':200,'maxX':450,'minY':-9,'maxY':99,'minZ':-99,'maxZ':99}}");
    const auto walk = [&] {
        fighter()->motion.MoveTo({300, 0, 0}, {.action = "run"});
        stepsUntil([&] { return fighter()->x() == 300; }, 40);
    };
    world.news();
    walk();
    EXPECT_LE(fighter()->x(), 0);
    EXPECT_TRUE(level()->isMasterDieFailed && fighter("wall"));

    slay("a");
    slay("b");
    EXPECT_FALSE(fighter("a") || fighter("c") || fighter("wall"));
    EXPECT_EQ(level()->ShowObject("d"), "");
    walk();
    EXPECT_NEAR(stepsUntil([] { return level()->gameOver; }), 45, 6);
    EXPECT_EQ(world.news(), "wid ");
    EXPECT_EQ(rt::textOf(other["returnData"]["end"][0]["value"], other["returnData"]["end"][1]["value"],
                         other["returnData"]["end"][2]["value"]),
              "750-25");
}

TEST_F(Runner, TheSameTimerAddedAgainKeepsItsPaceAndPausesDoNotCount)
{
    enter();
    const auto timers = tree("[{'id':'t','type':'timer','interval':10,'timeType':1,'action':[{'type':'lifechange','id':"
                             "'uid','lifeType':0,'param':-1}]}]");
    for (const int more : {0, 0, 5}) {
        level()->AddEvent(timers, "hero");
        level()->AddTime(tree("['t']"), more * 1000.0 / 15);
        world.scene.Hold("player");
        step(20);
        world.scene.Restore(); // as the end of a time stop does
        EXPECT_TRUE(world.scene.pause());
        world.scene.Unhold("player");
        EXPECT_NEAR(stepsUntil([&, life = fighter()->life()] { return fighter()->life() < life; }), 10 + more, 1);
    }
}

TEST_F(Runner, Conditions)
{
    enter("", "",
          "'conditions':{'T':{'type':'score','op':'==','value':'0'},'U':{'type':'dietimes','param':'x','op':'<','value'"
          ":1},"
          "'F':{'type':'dietimes','param':'x','op':'==','value':0},'V':{'type':'playerAttri','param':'uid','attri':'"
          "life','op':'>=',"
          "'value':{'type':'playerAttri','param':'hero','attri':'maxLife'}},'W':{'type':'playerAttri','param':'uid','"
          "attri':'life','op':'&','value':3}}");
    for (const auto& [condition, holds] : {std::pair{"'mode':0,'condition':[]", true},
                                           {"'mode':1,'condition':[]", false},
                                           {"'mode':0,'condition':['T','U','V']", true},
                                           {"'mode':0,'condition':['T','unknown']", false},
                                           {"'mode':1,'condition':['F','W']", false},
                                           {"'mode':'0','condition':['T']", false},
                                           {"'mode':2,'num':2,'condition':['T','F','U']", true},
                                           {"'mode':2,'num':1,'list':['F'],'condition':['T','U','F']", false},
                                           {"'mode':2,'num':1,'numType':1,'condition':['T','U']", false}})
        EXPECT_EQ(level()->CheckCondition(tree(rt::textOf("{", condition, "}")), rt::record()), holds) << condition;
}

TEST_F(Runner, CopiesDropsAndErrands)
{
    enter(entry("box", "'dynamic':1") + "," + entry("single", "'dynamic':0,'showType':'now','x':200"), "",
          "'masterPostion':[{'x':0,'y':0,'z':0}]");
    run("{'type':'showObject','id':'box','x':5,'z':200,'xOnPlayer':1},{'type':'addprop','id':'single','mode':0,'props':"
        "[{'id':'box','z':-90}]},"
        "{'type':'addprop','id':'uid','mode':0,'round':0,'props':[{'id':'box'}]},{'type':'removeObject','id':'single'},"
        "{'type':'showObject','id':'single'}");
    EXPECT_EQ(fighter("box_dynamic_0")->position(), rt::scene::Vec3(5, 0, 200));
    EXPECT_EQ(fighter("box_dynamic_1")->position(), rt::scene::Vec3(200, 0, -90));
    EXPECT_FALSE(fighter("box_dynamic_2") || fighter("single"));

    // The second errand breaks into the first, and he can be struck again after it.
    fighter()->motion.setSpeed(15);
    run("{'type':'setRoad','id':'uid','action':'run','speedScale':2,'road':[{'x':400,'y':0,'z':100}]}");
    step(3);
    EXPECT_EQ(rt::textOf(fighter()->motion.maxSpeed(), " ", fighter()->motion.speed(), " ", fighter()->isBeAttacked),
              "40 15 0");
    run("{'type':'jumpTo','id':'hero','destX':-200,'destZ':100,'time':10,'action':'run','overAction':[{'type':'win'}]"
        "}");
    EXPECT_NEAR(stepsUntil([] { return level()->gameOver; }), 11, 2);
    EXPECT_EQ(rt::textOf(fighter()->x(), " ", fighter()->motion.maxSpeed(), " ", fighter()->isBeAttacked), "-200 20 1");
    EXPECT_EQ(world.scene.camera->target(), fighter());
}

TEST(FightMasterData, TakesTheCallersNamesAndUnits)
{
    const auto record = FightMasterData::Init(
        tree("{'id':7,'life':800,'maxLife':0,'atk':12.9,'wushuangTime':20,'life_factor':0.5,'atk_factor':null,"
             "'skillBufferSpeed':0.1}"));
    std::string all;
    for (const auto* name : {"id", "maxLife", "attack", "maxSpeed", "wushuangTime", "hideTimeBase", "maxLife_factor",
                             "attack_factor", "groupID", "skillBufferSpeed"})
        all += rt::textOf(record[name], " ");
    EXPECT_EQ(all, "7 800 12 10 300 20 0.5 1 master 1.5 ");
}

} // namespace
} // namespace game::world
