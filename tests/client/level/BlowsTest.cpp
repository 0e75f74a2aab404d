// Attributes, blows, buffs and bullets, and what hero and monsters make of them.
#include "tests/client/level/Yard.h"

#include "world/core/Buffer.h"
#include "world/core/Condition.h"
#include "world/effect/FlySoulManager.h"
#include "world/effect/HongXueManager.h"
#include "world/lib/Arithmetic.h"
#include "world/object/PropObject.h"

namespace game::world {
namespace {

using LevelBlows = Yard;
using LevelFighters = Yard;

TEST(LevelFormulas, AreArithmeticAndNothingElse)
{
    const std::pair<std::string, double> cases[] = {
        {"1 + 2 * -3", -5}, {"(1+2)*3/4", 2.25},        {"2--1e2", 102}, {"1+", 0}, {"(1", 0},
        {"f(1)", 0},        {std::string(9999, '('), 0}};
    for (const auto& [formula, result] : cases)
        EXPECT_EQ(Arithmetic::getStrResult(formula), result) << formula.substr(0, 20);
}

TEST_F(LevelBlows, AttributesAreWorkedOutAnewFromBasesPropsAndBuffs)
{
    const auto fighter =
        put("fighter", {}, "'life':50,'attack':100,'props':[{'type':'ring','life':100,'attack_factor':0.5}]");
    EXPECT_EQ(fighter->life(), 100);
    fighter->motion.MoveTo({300, 0, 0});
    fighter->buffs.AddBuffer(
        tree("{'id':'rage','mode':1,'time':3,'action':[{'attri':'attack','op':'*','value':0.2}]}"));
    EXPECT_EQ(fighter->attributes.attack(), 170);
    EXPECT_EQ(fighter->action(), "ready");
    step(3);
    fighter->outfit.DelProp("ring");
    EXPECT_EQ(fighter->attributes.attack(), 100);
    EXPECT_EQ(put("brute", {}, "'critFactor':3")->attributes.critFactor(), 3);
    EXPECT_EQ(put("odd", {}, "'maxLife':0,'props':[{'type':'ring','maxLife':40}]")->life(), 40);
}

TEST_F(LevelBlows, AHeroKillsAMonsterOnceWithExactDamage)
{
    const auto hero = put<Master>("hero", {0, 0, 0});
    const auto foe = put<Monster>("foe", {100, 0, 0}, "'maxLife':60"), behind = put<Monster>("behind", {-100, 0, 0});
    std::vector<int> blows;
    foe->addEventListener(WorldEvent::HITED,
                          rt::handler(&world, [&](rt::Event& hit) { blows.push_back(rt::toInt(hit.data["life"])); }));
    for (const auto* type : {WorldEvent::SETDIE, WorldEvent::DIE})
        world.listen(*foe, type);

    press(*hero, "attack");
    step(3);
    EXPECT_EQ(foe->action(), "hit");
    hero->set("doubleAttack", 1);
    step(5);
    rules.skillConfig = tree("{'default_attack':{'formula':'attack.attack*2'}}");
    press(*hero, "attack");
    step(12);

    ASSERT_EQ(blows.size(), 2u);
    EXPECT_TRUE(blows[0] >= 20 && blows[0] <= 22) << blows[0]; // 20.8, and up to 2 by chance
    EXPECT_TRUE(blows[1] > 234 && blows[1] <= 260) << blows[1];
    EXPECT_EQ(world.news(), "setdie die ");
    EXPECT_EQ(hero->tally.score(), 30);
    EXPECT_EQ(hero->hitTimes(), 2);
    EXPECT_EQ(foe->killer, hero);
    EXPECT_EQ(behind->life(), 100);
}

TEST_F(LevelBlows, RulesAndGiftsChangeWhatABlowDoes)
{
    struct Case
    {
        const char *ruleSet, *ofHero, *ofFoe;
        double heroLife, leastTaken, mostTaken;
    };
    const Case cases[] = {
        {"'formula':'attack.critFactor*10+attack.crit'", "{}", "{}", 50, 12, 14},
        {"'formula':'10'", "{}", "{'nDmgRdc':0.5}", 50, 5, 6},
        {"'formula':'10'", "{'isHit':0}", "{}", 50, 0, 0},
        {"'formula':'10','selfFormula':'0-500'", "{}", "{}", 1, 10, 12},
        {"'formula':'10','selfFormula':'5'", "{'suckBlood':1}", "{'unDmg':1,'unDmgFactor':99}", 0, 10, 12},
        {"'formula':'defence.defence','rules':[{'condition':[{'left':'attack.attack','op':'>','right':100}],"
         "'action':{'attri':'defence','value':'30'}},{'condition':[{'left':'1','op':'&','right':1}],"
         "'action':{'attri':'defence','value':'1'}}]",
         "{}", "{}", 50, 30, 32}};
    rules.fightConfig.set("allAttri", rt::array({"attack", "defence", "crit", "critFactor"}));
    for (const auto& [ruleSet, ofHero, ofFoe, heroLife, leastTaken, mostTaken] : cases) {
        rules.skillConfig = tree(rt::textOf("{'default_attack':{", ruleSet, "}}"));
        const rt::Ref<SceneObject> hero = put<Master>("hero", {}, "'life':50"), foe = put("foe", {100, 0, 0});
        for (const auto& [fighter, gifts] : {std::pair{hero, ofHero}, {foe, ofFoe}})
            for (const auto& [name, value] : tree(gifts).entries())
                fighter->set(name, value);
        press(*hero, "attack");
        step(4);
        EXPECT_EQ(hero->life(), heroLife) << ruleSet;
        EXPECT_TRUE(100 - foe->life() >= leastTaken && 100 - foe->life() <= mostTaken) << ruleSet << foe->life();
    }
}

TEST_F(LevelBlows, APassGoesOnWhenItsListenersReleaseFighters)
{
    const auto hero = put<Master>("hero", {});
    const auto first = put("p", {60, 0, 0}), second = put("q", {90, 0, 0}), third = put("r", {120, 0, 0});
    first->addEventListener(WorldEvent::HITED, rt::handler(&world, [&] {
                                world.scene.RemoveObject("p");
                                world.scene.RemoveObject("q");
                            }));
    press(*hero, "attack");
    step(4);
    EXPECT_EQ(second->life(), 100);
    EXPECT_LT(third->life(), 100);
    EXPECT_EQ(rt::reportedErrors(), 0);
}

TEST_F(LevelBlows, AnArrowHitsEachOneOnceForItsShooterAndGoes)
{
    const auto hero = put<Master>("hero", {});
    const auto near = put("near", {300, 0, 0}), far = put("far", {450, 0, 0});
    hero->skills.ResetSkillBuffer();
    press(*hero, "K0");
    step(20);
    EXPECT_EQ(near->tally.hitedTimes() + 10 * far->tally.hitedTimes(), 11);
    EXPECT_EQ(hero->hitTimes(), 2);
    EXPECT_EQ(world.scene.GetAllObject().size(), 4u);
    step(15);
    EXPECT_EQ(world.scene.GetAllObject().size(), 3u);
}

TEST_F(LevelBlows, APoisonTicksAt15And30And45AndOnlyThatBuffEnds)
{
    Tally::clearComboHitTime = 30;
    const auto hero = put<Master>("hero", {});
    const auto foe = put("foe", {100, 0, 0}, "'maxLife':500");
    const auto poison =
        tree("{'id':'poison','mode':2,'time':15,'num':3,'action':[{'attri':'life','op':'+','value':-40}]}");
    foe->buffs.AddBuffer(tree("{'id':'poison','times':2}"));
    foe->buffs.AddBuffer(Fight::CreateOneBuff(poison, hero, poison["action"]));
    for (const double life : {460, 420, 380})
        EXPECT_EQ(stepsUntil([&] { return foe->life() == life; }), 15);
    EXPECT_EQ(hero->tally.comboHit(), 3);
    ASSERT_EQ(foe->buffs.buffers().size(), 1u);

    foe->buffs.AddBuffer(tree("{'id':'poison','times':1,'cover':['poison']}"));
    EXPECT_EQ(foe->buffs.buffers().at(0)->times, 3);
}

TEST_F(LevelBlows, RulesHandOutBuffsToTheWeakestAndNotToTheImmune)
{
    rules.skillConfig = tree("{'default_attack':{'formula':'1','rules':[{'buffer':[{'id':'aid'},{'id':'frost'}]}]}}");
    rules.bufferConfig = tree("{'aid':{'id':'aid','target':'attack','group':'self','groupNum':'2-1','time':50},"
                              "'frost':{'id':'frost','element':2,'time':50}}");
    const auto hero = put<Master>("hero", {}), weak = put<Master>("weak", {0, 0, 200}, "'life':40");
    const auto foe = put("foe", {100, 0, 0}), immune = put("immune", {110, 0, 0});
    immune->elementImmune = 8;
    press(*hero, "attack");
    step(4);
    EXPECT_TRUE(weak->buffs.HasBuffer("aid") && foe->buffs.HasBuffer("frost"));
    EXPECT_FALSE(hero->buffs.HasBuffer("aid") || immune->buffs.HasBuffer("frost"));
}

TEST_F(LevelFighters, OneWhoRisesIsProtectedAndDiesForGoodTheNextTime)
{
    rules.bufferConfig = tree("{'self.isBeAttacked':{'id':'guard','mode':1,'time':5,"
                              "'action':[{'attri':'isBeAttacked','op':'=','value':0}]}}");
    const auto foe = put<Monster>("foe", {});
    foe->dieNowUpLife = 0.3;
    for (const auto* type : {WorldEvent::RELIFE, WorldEvent::DIE})
        world.listen(*foe, type);
    foe->Hited({.blood = 999});
    stepsUntil([&] { return foe->isAlive(); });
    EXPECT_EQ(foe->life(), 30);
    EXPECT_FALSE(foe->isBeAttacked);
    foe->Hited({.blood = 999});
    step(10);
    EXPECT_EQ(world.news(), "relife die ");
}

TEST_F(LevelFighters, WhoFallsIsGoneWhateverHeIsToldOnHisWayDown)
{
    for (const char* order : {"jump", "ready", "hit"}) {
        const auto foe = put<Monster>("foe", {});
        world.listen(*foe, WorldEvent::DIE);
        foe->Hited({.blood = 999});
        step(1);
        foe->PlayAction(order);
        step(10);
        EXPECT_EQ(world.news(), "die ") << order;
        world.scene.RemoveObject("foe");
    }
}

TEST_F(LevelFighters, ActsWhenNoReasonIsLeftToHoldHim)
{
    const auto hero = put<Master>("hero", {});
    const auto catcher = put("catcher", {});
    hero->setInput(rt::make<GameUserAiInput>());
    const auto acts = [&] { return hero->input()->isActive(); };
    EXPECT_TRUE(acts());
    world.scene.Pause(true);
    catcher->grip.hold(hero);
    hero->grip.BeCatch(catcher, {40, 0, 0});
    world.scene.Restore(true);
    EXPECT_FALSE(acts()) << "the end of a pause frees nobody from a grip";
    hero->setInputEnabled(true);
    EXPECT_FALSE(acts()) << "nor does a script";
    catcher->grip.letGo();
    EXPECT_TRUE(acts());

    hero->setInputEnabled(false);
    hero->setInput(rt::make<GameUserAiInput>());
    EXPECT_FALSE(acts()) << "whoever steers him";
    hero->setInputEnabled(true);
    hero->input()->setVisible(false);
    hero->hold(SceneObject::ON_ROAD);
    hero->hold(SceneObject::ON_ROAD, false);
    EXPECT_FALSE(acts()) << "hidden, it stands still";
    hero->input()->setVisible(true);
    EXPECT_TRUE(acts());
}

TEST_F(LevelFighters, WhoIsCaughtByAnotherLeavesTheFirst)
{
    const auto first = put("first", {}), second = put("second", {}), caught = put("caught", {});
    for (const auto& catcher : {first, second}) {
        catcher->grip.hold(caught);
        caught->grip.BeCatch(catcher, {40, 0, 0});
    }
    EXPECT_FALSE(first->grip.catchSlave());
    EXPECT_EQ(Condition::Check(*second, nullptr, tree("[{'attri':'catchSlave','op':'!=','value':null}]")),
              Condition::HOLDS);
    second->Hited({.blood = 1});
    EXPECT_FALSE(second->grip.catchSlave() || caught->grip.catchMaster());
}

// Whoever hears of something may take anybody away, even the one whom it is about.
TEST_F(LevelFighters, AnyOrdersLeavePairsSoundAndNobodyBehind)
{
    using Orders = void (*)(const rt::Ref<SceneObject>& one, const rt::Ref<SceneObject>& other);
    constexpr Orders orders[] = {
        [](const auto& one, const auto&) { one->motion.MoveTo({rt::random() * 900 - 450, 0, rt::random() * 400}); },
        [](const auto& one, const auto&) { one->motion.JumpVec({30}); },
        [](const auto& one, const auto& other) {
            if (one != other && !one->human() && !other->horse()) one->riding.setHorse(other);
        },
        [](const auto& one, const auto&) { one->riding.setHorse(nullptr); },
        [](const auto& one, const auto& other) {
            if (one == other || one->grip.catchSlave() || other->grip.catchSlave()) return;
            one->grip.hold(other);
            other->grip.BeCatch(one, {20, 0, 0});
        },
        [](const auto& one, const auto& other) { one->Hited({.attacker = other, .blood = rt::randomIndex(70)}); },
        [](const auto& one, const auto& other) { one->SetDie(other); },
        [](const auto& one, const auto&) { one->Relife(); },
        [](const auto& one, const auto& other) {
            const auto poison =
                tree("{'id':'p','mode':2,'time':2,'num':5,'action':[{'attri':'life','op':'+','value':-9}]}");
            one->buffs.AddBuffer(Fight::CreateOneBuff(poison, other, poison["action"]));
        },
        [](const auto& one, const auto&) { one->PlayAction("attack0"); },
        [](const auto& one, const auto&) { one->setInput(rt::make<GameUserAiInput>()); },
        [](const auto& one, const auto&) { one->PlayAction("K0"); },
        [](const auto& one, const auto&) { one->SetURL("role/fighter"); },
        [](const auto& one, const auto& other) {
            Master::ChangeMaster(rt::refCast<Master>(one), rt::refCast<Master>(other));
        }};
    std::vector<rt::Weak<SceneObject>> all;
    const auto anybody = [&] {
        const auto present = world.scene.fighters();
        return present.begin()[rt::randomIndex(int(present.end() - present.begin()))];
    };
    const auto takeSomebody = [&] {
        if (rt::random() < 0.01 && world.scene.GetAllObject().size() > 1) world.scene.RemoveObject(anybody()->id);
    };
    for (int round = 0; round < 1000; ++round) {
        if (world.scene.GetAllObject().size() < 6) {
            const auto id = rt::textOf("fighter", round);
            all.push_back(round % 3 ? rt::Ref<SceneObject>(put<Monster>(id, {})) : put<Master>(id, {}));
            for (const auto* type : {WorldEvent::HITED, WorldEvent::SETDIE, WorldEvent::DIE, WorldEvent::RELIFE,
                                     WorldEvent::CHANGE_LIFE, WorldEvent::CHANGE_ACTION, WorldEvent::RIDE})
                all.back().lock()->addEventListener(type, rt::handler(&world, takeSomebody));
        }
        orders[rt::randomIndex(int(std::size(orders)))](anybody(), anybody());
        step();
        for (const auto& one : world.scene.fighters()) {
            const auto caught = one->grip.catchSlave();
            ASSERT_TRUE(!one->horse() || one->horse()->human() == one) << round;
            ASSERT_TRUE(!caught || caught->grip.catchMaster() == one) << round;
            ASSERT_TRUE(std::isfinite(one->position().length()) && !(one->life() < 0)) << round;
        }
    }
    world.scene.Clear();
    step(50);
    EXPECT_EQ(std::ranges::count_if(all, [](const auto& one) { return bool(one.lock()); }), 0);
    EXPECT_EQ(rt::reportedErrors(), 0);
}

TEST_F(LevelFighters, ABossesArmourBreaksAndGrowsBack)
{
    const auto boss = put<Monster>("boss", {}, "'maxLife':1000");
    boss->Hited({.blood = 100});
    EXPECT_EQ(boss->armorVal(), 150);
    EXPECT_FALSE(boss->CanReel());
    boss->Hited({.blood = 200});
    EXPECT_TRUE(boss->CanReel());
    EXPECT_EQ(boss->attributes.defence(), 75);
    EXPECT_EQ(stepsUntil([&] { return boss->realUpArmorState; }), 45);
    EXPECT_EQ(stepsUntil([&] { return !boss->upArmorState; }), 91);
    boss->Hited({.blood = 100});
    EXPECT_EQ(boss->armorVal(), 250);
    EXPECT_EQ(boss->attributes.defence(), 100);
    EXPECT_EQ(stepsUntil([&] { return !boss->realUpArmorState; }), 30);
}

TEST_F(LevelFighters, TheMusicChangesWhenAMonsterWakesAndReturnsWhenItDies)
{
    setMap("{'music':'calm','fightMusic':'drums'}");
    const auto hero = put<Master>("hero", {-400, 0, 0});
    const auto guard = put<Monster>("guard", {300, 0, 0}), comrade = put<Monster>("comrade", {900, 0, 0});
    guard->signs.setShowLifeMode(SHOW_LIFE_MODE_CUSTOM);
    guard->mind.comGangArr = rt::array({comrade->mind.sGangId = "gate"});
    step(3);
    EXPECT_EQ(map.backMusic(), "calm");
    hero->SetPosition({0, 0, 0});
    step(3);
    EXPECT_EQ(map.backMusic(), "drums");
    EXPECT_TRUE(guard->signs.showLife() && comrade->mind.isWoken());
    guard->SetDie(hero);
    EXPECT_EQ(map.backMusic(), "calm");

    guard->Relife();
    step(3);
    map.PlayMusic("flutes");
    comrade->signs.setShowLifeMode(SHOW_LIFE_MODE_CUSTOM);
    comrade->SetPosition({200, 0, 0});
    step(3);
    EXPECT_EQ(map.backMusic(), "flutes") << "what the level has chosen plays on";

    setMap("{'music':'wind','fightMusic':'gongs'}");
    const auto sentry = put<Monster>("sentry", {300, 0, 0});
    sentry->signs.setShowLifeMode(SHOW_LIFE_MODE_CUSTOM);
    step(3);
    world.scene.RemoveObject("guard");
    EXPECT_EQ(map.backMusic(), "gongs");
    setMap();
    world.scene.RemoveObject("sentry");
    EXPECT_FALSE(map.backMusic().truthy());
}

TEST_F(LevelFighters, ZonesAndTimersTellOfTheHero)
{
    const auto hero = put<Master>("hero", {});
    for (const auto* type : {WorldEvent::SCENE_AREA, WorldEvent::STATIC})
        world.listen(*hero, type);
    hero->addEventListener(WorldEvent::SCENE_AREA, rt::handler(&world, [] { Master::DelSceneArea("doomed"); }));
    Master::AddSceneArea("turned", 2,
                         tree("{'minX':0,'maxX':20,'minZ':0,'maxZ':200,'centerX':50,'centerZ':0,'rotationY':90}"));
    Master::AddSceneArea("doomed", 2, tree("{'minX':50}"));
    hero->AddStaticTime("rest", 3);
    step(5);
    hero->SetPosition({200, 0, 5});
    step(2);
    hero->SetPosition({200, 0, 15});
    step(1);
    EXPECT_EQ(world.news(), "static{id:rest,static:1} static{id:rest,static:0} sceneArea{id:turned,sid:hero,in:1} "
                            "sceneArea{id:turned,sid:hero,in:0} ");
}

TEST_F(LevelFighters, ThePlayerTakesOverAnotherFighterAndPicksThingsUp)
{
    const auto first = put<Master>("first", {}), second = put<Master>("second", {200, 0, 0}, "'life':10");
    press(*first, "help");
    const auto input = first->input();
    Master::ChangeMaster(first, second);
    EXPECT_EQ(SceneObject::master.lock(), second);
    EXPECT_EQ(input->target(), second);
    EXPECT_EQ(HongXueManager::instance().danger(), 2);
    Master::ChangeMaster(second, first);
    EXPECT_EQ(HongXueManager::instance().danger(), 0) << "the wounded one is out of control";
    Master::ChangeMaster(first, second);

    world.putRole("role/bun", "'gives':{'life':0.5}");
    put<PropObject>("bun", {200, 0, 0})->SetURL("role/bun");
    step(3);
    EXPECT_EQ(second->life(), 60);
    EXPECT_EQ(HongXueManager::instance().danger(), 0);
    EXPECT_FALSE(world.scene.GetObject("bun"));

    second->name = "<b>level";
    EXPECT_EQ(second->signs.TitleOf("name, level"), rt::escapeMarkup("<b>level") + ", 1");
}

TEST_F(LevelFighters, TheWushuangEmptiesItsGaugeLastsItsTimeAndTheGaugeFillsAgain)
{
    const auto hero = put<Master>("hero", {});
    hero->set("wushuangTime", 20);
    hero->set("wushuangValueAttackFactor", 2);
    press(*hero, "K_special");
    EXPECT_EQ(hero->action(), "ready");
    hero->skills.ResetSkillBuffer();
    press(*hero, "K_special");
    step(10);
    EXPECT_EQ(hero->attributes.attack(), 260);
    EXPECT_EQ(hero->skills.wushuangValue(), 0);
    EXPECT_EQ(hero->x(), 30);
    step(20);
    EXPECT_EQ(hero->attributes.attack(), 130);
    EXPECT_EQ(hero->skills.wushuangValue(), 10);
}

TEST_F(LevelFighters, SoulsFlyToTheSlayerFourAtATime)
{
    world.putRole("world/prop/flysoul", rt::textOf("'baseAct':{'ready':", action({""}, steered), "}"));
    world.putEffect("show-openHulu", 0.2);
    const auto hero = put<Master>("hero", {});
    auto& souls = FlySoulManager::instance();
    for (int i = 0; i < 6; ++i)
        souls.CreateOneFlySoul({{300, 100, 100}, hero});
    EXPECT_EQ(world.scene.GetAllObject().size(), 5u);
    souls.FrameCashFlySoul();
    EXPECT_EQ(world.scene.GetAllObject().size(), 7u);
    EXPECT_GT(stepsUntil([&] { return souls.ownParticleObj.contains("hero"); }), 45);
    EXPECT_LT(stepsUntil([&] { return world.scene.GetAllObject().size() == 1; }), 30);
}

} // namespace
} // namespace game::world
