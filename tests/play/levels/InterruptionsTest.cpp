// What breaks into the long-running states of a fighter, against each of these states. Afterwards the player steers his
// hero again, whoever struck him can do so again, and what the state was to lead to has happened once.
#include "runtime/value/Json.h"
#include "tests/play/levels/InLevel.h"
#include "world/input/InputBase.h"

namespace game::world {
namespace {

constexpr auto emptyLevel = R"({"combineObject": {
    "monsters": {"porter": {"id": "porter", "url": "fight/role/rebelSpear", "groupID": "monster", "life": 5000, "attack": 1,
                            "defence": 100, "speed": 14, "isBeAttacked": 1},
                 "mount": {"url": "fight/role/levelHorse", "groupID": "funny", "canBeRide": true, "life": 5000, "speed": 36}},
    "gameLevel": {"event": [{"type": "die", "action": [{"type": "failed"}]}],
        "monster": [{"id": "porter", "className": {"mode": 0, "idArr": ["porter"]}, "x": 300, "z": 100},
                    {"id": "mount", "className": {"mode": 0, "idArr": ["mount"]}, "x": 100, "z": -60}]}}})";

constexpr auto arrived = R"("overAction": [{"type": "showObject", "id": "wine", "x": 3000, "z": -60}])";

struct Interruptions : testing::Test
{
    enum State
    {
        ROAD,
        FALL,
        CAPTURE,
        RIDE,
        JUMP,
        SKILL
    };
    static constexpr const char* names[] = {"road", "fall", "capture", "ride", "jump", "skill"};

    Interruptions() { open(); }
    void open() const { game->open(LevelStart::VILLAGE, 1, emptyLevel); }
    void step(int count = 1) const { game->driver.step(count); }
    void run(const std::string& actions) const
    {
        game->level()->DoActionArr(rt::json::parse("[" + actions + "]"), rt::record());
    }
    static rt::Ref<SceneObject> fighter(const std::string& id) { return SceneManager::instance().GetFighter(id); }
    rt::Ref<SceneObject> show(const std::string& id) const
    {
        run(rt::textOf(R"({"type": "showObject", "id": ")", id, "\"}"));
        game->driver.stepUntil([&] { return fighter(id) && fighter(id)->body(); }, 60);
        return fighter(id);
    }
    static int arrivals()
    {
        return int(std::ranges::count_if(SceneManager::instance().fighters(),
                                         [](const auto& one) { return one->id.starts_with("wine"); }));
    }

    // The other one is whoever holds him, or carries him.
    rt::Ref<SceneObject> begin(State state, SceneObject& one) const
    {
        const auto place = rt::textOf("\"id\": \"", one.id, "\", ");
        const double x = one.x();
        const auto other = state == CAPTURE ? show("porter") : state == RIDE ? show("mount") : nullptr;
        switch (state) {
        case ROAD:
            run(rt::textOf(R"({"type": "setRoad", "action": "run", )", place, R"("road": [{"x": )", x + 250,
                           R"(, "z": -60}, {"x": )", x + 500, R"(, "z": -60}], )", arrived, "}"));
            break;
        case FALL: one.SetPosition(one.position() + rt::scene::Vec3(0, 600, 0), true); break;
        case CAPTURE:
            other->grip.hold(rt::Ref(&one));
            one.grip.BeCatch(other, {60, 0, 0});
            break;
        case RIDE: one.riding.setHorse(other); break;
        case JUMP:
            run(rt::textOf(R"({"type": "jumpTo", )", place, R"("destX": )", x + 400,
                           R"(, "destZ": -60, "time": 14, "acceleration": -4, )", arrived, "}"));
            break;
        case SKILL: one.PlayAction(one.HasAction("K_special") ? "K_special" : "attack0", {.times = 0}); break;
        }
        step(3);
        return other;
    }

    static int promised(State state) { return state == ROAD || state == JUMP; }

    void expectFree(State state, int before) const
    {
        const auto hero = game->hero();
        ASSERT_TRUE(hero) << names[state];
        if (state == RIDE && hero->horse()) game->driver.key('K');
        const auto isFree = [&] {
            return (hero->isStanding() || hero->isRunning()) && hero->isBeAttacked && hero->input()->isActive() &&
                   arrivals() == before + promised(state);
        };
        EXPECT_TRUE(game->driver.stepUntil(isFree, 250))
            << names[state] << ": " << hero->action() << " " << hero->isBeAttacked << hero->input()->isActive()
            << arrivals() - before;
        EXPECT_EQ(hero->aiValid, 1) << names[state];
        step(5);
        const double from = hero->x();
        game->driver.keyDown('D');
        step(8);
        game->driver.keyUp('D');
        step(3);
        EXPECT_GT(hero->x(), from + 60) << names[state];
        EXPECT_EQ(arrivals(), before + promised(state)) << names[state];
        EXPECT_FALSE(game->level()->gameOver) << names[state];
        for (const auto* id : {"porter", "mount"})
            game->level()->RemoveObject(id);
        hero->SetPosition({0, 0, -60}, true, true);
        step(5);
    }

    // The catcher lets go of him in the end, if he still holds him.
    void breakInto(const std::function<void(State, const rt::Ref<SceneObject>& other)>& interrupt) const
    {
        for (const auto state : {ROAD, FALL, CAPTURE, RIDE, JUMP, SKILL}) {
            const int before = arrivals();
            const auto other = begin(state, *game->hero());
            interrupt(state, other);
            step(2);
            if (other && other->valid()) other->grip.Drop();
            expectFree(state, before);
        }
        EXPECT_EQ(rt::reportedErrors(), 0);
    }

    const rt::Ref<InLevel> game = rt::make<InLevel>();
};

TEST_F(Interruptions, ABuffThatComesAndGoes)
{
    breakInto([&](State, const auto&) {
        game->hero()->buffs.AddBuffer(rt::json::parse(
            R"({"id": "slow", "mode": 1, "time": 4, "action": [{"attri": "maxSpeed", "op": "*", "value": -0.5}]})"));
        step(5);
    });
}

TEST_F(Interruptions, ATalk)
{
    breakInto([&](State, const auto&) {
        run(R"({"type": "script", "id": "talk", "lines": [{"who": "里正", "text": "将军留步！"}]})");
        step(10);
        game->driver.stepUntil([&] { return game->driver.key('J'), !game->level()->isInScript; }, 200);
    });
}

TEST_F(Interruptions, ADeathFromWhichHeGetsUp)
{
    breakInto([&](State, const auto&) {
        const auto hero = game->hero();
        hero->dieNowUpLife = 0.5;
        hero->Hited({.blood = rt::toInt(hero->life()), .isBuffer = true});
        EXPECT_TRUE(game->driver.stepUntil([&] { return hero->isAlive(); }, 60));
    });
}

TEST_F(Interruptions, LifeThatIsGivenToTheDying)
{
    breakInto([&](State state, const auto&) {
        const auto hero = game->hero();
        hero->Hited({.blood = rt::toInt(hero->life()), .isBuffer = true});
        step();
        hero->setLife(hero->life() + 10); // a blow of his that heals him
        EXPECT_FALSE(hero->isAlive()) << names[state];
        run(R"({"type": "lifechange", "id": "uid", "lifeType": 2, "param": 0.5})");
        EXPECT_TRUE(hero->isAlive()) << names[state];
    });
    run(R"({"type": "lifechange", "id": "uid", "lifeType": 1, "param": -1})");
    EXPECT_TRUE(game->driver.stepUntil([&] { return game->level()->gameOver; }, 60)) << "and who loses all of it dies";
}

TEST_F(Interruptions, TheDeathOrTheRemovalOfWhoeverHoldsOrCarriesHim)
{
    for (const bool isRemoval : {false, true})
        for (const auto state : {CAPTURE, RIDE}) {
            const auto other = begin(state, *game->hero());
            if (isRemoval)
                game->level()->RemoveObject(other->id);
            else
                other->Hited({.blood = 9999, .isBuffer = true}); // by poison
            expectFree(state, arrivals());
        }
}

TEST_F(Interruptions, TheRemovalOfHimWhoIsInThem)
{
    for (const auto state : {ROAD, FALL, JUMP, SKILL}) {
        const int before = arrivals();
        begin(state, *show("porter"));
        game->level()->RemoveObject("porter");
        const auto next = show("porter");
        run(R"({"type": "setRoad", "id": "porter", "action": "run", "road": [{"x": 350, "z": 100}]})");
        EXPECT_TRUE(game->driver.stepUntil([&] { return next->aiValid && next->isStanding(); }, 90)) << names[state];
        EXPECT_EQ(next->isBeAttacked, 1) << names[state];
        EXPECT_EQ(arrivals(), before) << names[state] << ": the errand was his who is gone";
        game->level()->RemoveObject("porter");
    }
}

TEST_F(Interruptions, APause)
{
    breakInto([&](State, const auto&) { game->act("back\nuntil text 继续作战\nframes 14\ntap 继续作战\nframes 3"); });
}

TEST_F(Interruptions, ATalkHoldsEachShownTimeAndItsEndIsForItsTimerToSay)
{
    const auto reinforcements = [&](int steps) {
        run(rt::textOf(
            R"({"type": "addEvent", "event": [{"type": "timer", "timeType": 1, "showTimer": true, "interval": )", steps,
            R"(, "action": [{"type": "showObject", "id": "wine", "x": 3000, "z": -60}]}]})"));
    };
    reinforcements(20);
    reinforcements(40);
    run(R"({"type": "script", "id": "talk", "lines": [{"who": "里正", "text": "援军将至！"}]})");
    step(30);
    EXPECT_EQ(arrivals(), 0);
    game->driver.stepUntil([&] { return game->driver.key('J'), !game->level()->isInScript; }, 200);
    step(25);
    EXPECT_EQ(arrivals(), 1);
    step(60);
    EXPECT_EQ(arrivals(), 2);
    EXPECT_FALSE(game->level()->gameOver);
}

TEST_F(Interruptions, TheLevelHearsWhenASkillHasBeenPlayedThatATipHadHimTry)
{
    const auto followTip = [&] {
        run(R"({"type": "buttonTip", "buttonID": "K0"})");
        game->hero()->skills.setSkillBufferNow(game->hero()->skills.skillBufferMax());
        game->driver.key('J');
        step(20);
        game->driver.key('L');
        step(4);
        EXPECT_EQ(game->hero()->action(), "K0");
        EXPECT_EQ(arrivals(), 0);
        step(20);
    };
    followTip();
    run(R"({"type": "addEvent", "event": [{"type": "guidePlaySkillOver",
        "action": [{"type": "showObject", "id": "wine", "x": 3000, "z": -60}]}]})");
    show("porter"); // with anybody who comes, the level listens again
    fighter("porter")->SetPosition({6000, 0, 100}, true);
    followTip();
    EXPECT_EQ(arrivals(), 1);
}

TEST_F(Interruptions, ALostConnection)
{
    for (const auto state : {ROAD, FALL, CAPTURE, RIDE, JUMP, SKILL}) {
        begin(state, *game->hero());
        game->act(R"(control {"kick": {"uid": "@"}})");
        game->act("until screen MsgBox\nframes 20\ntap MsgBox_0\nuntil screen worldMap\nframes 60");
        EXPECT_FALSE(game->level()) << names[state];
        open();
        expectFree(FALL, arrivals());
    }
}

} // namespace
} // namespace game::world
