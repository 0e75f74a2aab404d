// Inputs, and the minds that use them.
#include "tests/client/level/Yard.h"

#include "finiteStateMachine/arcadeFight/acdCtrl/AcdRoleGroup.h"
#include "world/game/GameWorld.h"

namespace game::world {
namespace {

struct Pad : HandleInputBase
{
    using HandleInputBase::AddButton, HandleInputBase::IsButtonDown, HandleInputBase::UpdateButton,
        HandleInputBase::UpdateJoystick;
};

struct LevelMinds : Yard
{
    LevelMinds()
    {
        const auto blow = "'combos':[{'name':'blow','keys':[['a',2]],'maxDis':130,'coolDown':10}]";
        SceneObject::monsterCharCfg =
            tree(rt::textOf("{'rebel':{'reactionRate':0.8,'bravery':1,'nextChar':{'lifeBelow':0.5,'name':'coward'},",
                            blow, "},'coward':{'reactionRate':0.5},'charHLW1':{'ctrlMode':'hunt',", blow, "}}"));
        startLevel("{'targetPointArr':[{'x':-700,'y':50,'z':-200}]}");
        GameWorld::instance().Start();
    }
    ~LevelMinds() override { GameWorld::instance().End(); }

    rt::Ref<Monster> rebel(const std::string& id, const rt::scene::Vec3& place, double guardDis)
    {
        const auto monster = put<Monster>(id, place);
        monster->mind.guardDis = guardDis;
        monster->setCharacter("rebel");
        monster->setInput(rt::make<ArcadeInput>());
        return monster;
    }
};

TEST_F(LevelMinds, KeysMakeCombinations)
{
    const auto pad = rt::make<Pad>();
    const auto hero = put<Master>("hero", {});
    hero->setInput(pad);
    for (const auto* id : {"a", "b", "x"})
        pad->AddButton(id);
    pad->InitKeyTable(tree("[{'id':'s','keys':[{'key':'a','event':0},{'key':'a','event':1},{'key':'b','event':0}]},"
                           "{'id':'long','keys':[{'key':'x','event':2,'time':500}]}]"));
    world.listen(*pad, WorldEvent::COMBINE_KEY);
    const auto type = [&](std::string_view keys) { // capitals go down, small ones up, a dot is five steps
        for (const char key : keys)
            key == '.' ? step(5) : pad->UpdateButton({char(std::tolower(key))}, Pad::Status(bool(std::islower(key))));
        return world.news();
    };
    EXPECT_EQ(type("A.aBb"), "combineKeys ");
    EXPECT_EQ(type("AaXxBb"), "");
    EXPECT_EQ(type("X.x"), "");
    EXPECT_EQ(type("X......x"), "combineKeylong ");
    EXPECT_THROW(pad->AddKeyTable(rt::record()), rt::Error);

    hero->setAutoFight(true);
    type("A");
    hero->setAutoFight(false);
    EXPECT_FALSE(pad->IsButtonDown("a")) << "he would go on striking";
}

TEST_F(LevelMinds, TheStickWalksRunsAndKeepsToTheAxisOfASideView)
{
    const auto hero = put<Master>("hero", {});
    const auto pad = rt::make<Pad>();
    hero->setInput(pad);
    for (const auto& [power, action] : {std::pair{0.5, "walk"}, {0.99, "run"}, {0, "ready"}}) {
        pad->UpdateJoystick(90, power);
        EXPECT_EQ(hero->action(), action);
    }
    HandleInputBase::hengBanAngle = 0;
    for (const auto& [given, taken] : {std::pair{90, 0}, {91, 180}, {270, 180}, {271, 0}}) {
        pad->UpdateJoystick(given, 1);
        EXPECT_EQ(hero->angle(), taken) << given;
    }
}

TEST_F(LevelMinds, AMonsterFindsItsWayToTheDeckAndGoesHomeWhenItHasLostHim)
{
    const auto hero = put<Master>("hero", {850, 150, 200}, "'maxLife':1000");
    const auto monster = rebel("rebel", {800, 0, -400}, 2000), sleeper = rebel("sleeper", {-300, 0, 0}, 0);
    step(2);
    EXPECT_EQ(GameWorld::getSuperEnemyDistance("sleeper"), 1410065408);
    EXPECT_LT(stepsUntil([&] { return hero->tally.hitedTimes() >= 3; }, 500), 500);
    EXPECT_EQ(monster->y(), 150);
    EXPECT_LT(sleeper->x(), 0);

    monster->mind.guardDis = 0;
    monster->mind.attackDis = 900 * 900;
    hero->SetPosition({-900, 49, 400});
    EXPECT_LT(stepsUntil([&] { return monster->y() == 0 && monster->x() > 600 && monster->z() < -200; }, 400), 400);
}

TEST_F(LevelMinds, AMonsterChangesItsCharacterAndThinksAgainAfterARevival)
{
    const auto hero = put<Master>("hero", {}, "'maxLife':1000");
    const auto monster = rebel("rebel", {200, 0, 0}, 2000);
    step(2);
    monster->SetDie();
    step(10);
    monster->Relife();
    EXPECT_LT(stepsUntil([&] { return hero->tally.hitedTimes() > 0; }), 300);

    const auto& role = *finiteStateMachine::AcdRoleGroup::instance().find("rebel");
    monster->mind.activeAreas = tree("[{'x':-100,'z':-20,'width':200,'depth':40}]");
    EXPECT_TRUE(role.caseInvadeDomain({90, 0, 0}));
    EXPECT_FALSE(role.caseInvadeDomain({0, 0, 90}));
    monster->mind.activeAreas = {};
    EXPECT_EQ(role.charStnCtrlFps, 16);
    monster->setLife(40);
    step();
    EXPECT_EQ(role.charStnCtrlFps, 40);
}

TEST_F(LevelMinds, AHeroInAutoFightJumpsWhereHeMust)
{
    const auto hero = put<Master>("hero", {0, 0, -100});
    auto high = yardGround();
    high.floors[0].height = [](double x, double) { return x < -500 ? 90 : 0; };
    for (const auto& [name, bytes] : content::terrainFiles(high))
        world.putFile("yard/" + name, rt::textIn(bytes));
    setMap();
    hero->setInput(rt::make<GameUserAiInput>());
    hero->setAutoFight(true);
    EXPECT_LT(stepsUntil([&] { return hero->x() < -520 && hero->y() == 90; }), 100);
}

} // namespace
} // namespace game::world
