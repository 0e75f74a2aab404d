// The game's three levels, played from the map and back to it.
#include "finiteStateMachine/arcadeFight/map/WarGroundMap.h"
#include "tests/play/levels/InLevel.h"
#include "utils/textures/BasicTextures.h"
#include "utils/user/UserData.h"
#include "utils/view/View.h"
#include "world/camera/Camera.h"
#include "world/effect/BaseParticle.h"
#include "world/input/InputBase.h"
#include "world/manager/ResourceManager.h"
#include "world/map/Map.h"

namespace game::world {
namespace {

struct Run
{
    const char* level;
    int seed;
    bool isWide;
};

void PrintTo(const Run& run, std::ostream* out) { *out << run.level << run.seed; }

struct Levels : testing::TestWithParam<Run>
{
    const rt::Ref<InLevel> game = rt::make<InLevel>(GetParam().isWide);
};

TEST_P(Levels, AutoFightWinsAndEachSlainEnemyCountsOnce)
{
    const std::string name = GetParam().level;
    game->isTrained = name != LevelStart::RIDE;
    game->open(name, GetParam().seed);
    const auto level = game->level();
    const auto hero = game->hero();
    std::set<std::string> met, slain, pictured;
    const auto saveOnce = [&](const char* moment, bool isNow) {
        if (isNow && GetParam().seed < 3 && pictured.insert(moment).second) game->save(name + "-" + moment);
    };

    int steps = 0, most = 0, withBoss = 0, musicChanged = 0, briefLulls = 0;
    rt::Value music;
    for (std::vector<rt::Ref<SceneObject>> foes; !level->gameOver && steps < 9000; ++steps) {
        if (steps > 110 && !hero->autoFight() && !level->isInScript) game->driver.key('F');
        game->driver.step();
        for (const auto& foe : std::exchange(foes, game->foes()))
            if (!foe->isAlive()) slain.insert(foe->id);
        for (const auto& foe : foes) {
            withBoss += foe->isBoss;
            if (!met.insert(foe->id).second) continue;
            const auto& place = foe->position();
            EXPECT_TRUE(finiteStateMachine::WarGroundMap::isClear(place, place + rt::scene::Vec3(1, 0, 0)))
                << "walled in at " << place.x << ", " << place.z;
        }
        if (const auto now = Map::instance().backMusic(); now != music) {
            briefLulls += now == Map::instance().data()["fightMusic"] && steps > 200 && steps - musicChanged < 15;
            musicChanged = steps;
            music = now;
        }
        const int near = int(game->foes(900).size());
        most = std::max(most, int(game->foes(3000).size()));
        saveOnce("talk", steps == 20);
        saveOnce("start", steps == 95);
        saveOnce("crowd", near >= (name == LevelStart::RIDE ? 9 : 15) &&
                              (hero->horse() || hero->tally.comboHit() >= 5) &&
                              steps > (name == LevelStart::RIDE ? 2200 : 1200));
        saveOnce("bossTalk", withBoss == 30);
        saveOnce("boss", withBoss > 200 && hero->IsAttacking());
    }
    game->driver.step(45);
    saveOnce("result", true);

    ASSERT_EQ(game->results.size(), 1);
    EXPECT_EQ(game->results[0]["win"], 1);
    EXPECT_EQ(game->results[0]["killNum"].number(), slain.size());
    EXPECT_GT(game->results[0]["maxCombo"].number(), 5);
    EXPECT_GT(steps, 170 * 15);
    EXPECT_LE(briefLulls, 2) << "the quiet piece is heard for a while, or not at all, but for two slips";
    if (name != LevelStart::RIDE) {
        EXPECT_TRUE(met.size() >= 100 && met.size() <= 200 && most <= 30) << met.size() << " " << most;
        EXPECT_GT(withBoss, 150);
    }
    game->leave();
    EXPECT_EQ(rt::reportedErrors(), 0);
}

INSTANTIATE_TEST_SUITE_P(All, Levels,
                         testing::Values(Run{"village", 1, true}, Run{"village", 2, false}, Run{"village", 3, true},
                                         Run{"nightRaid", 1, true}, Run{"nightRaid", 2, false},
                                         Run{"nightRaid", 3, true}, Run{"ride", 1, true}, Run{"ride", 2, false},
                                         Run{"ride", 3, true}));

TEST(LevelVisits, AnUntrainedHeroFallsWhenHeIsLeftToHimself)
{
    const auto game = rt::make<InLevel>();
    for (const auto& [name, seed] : {std::pair{LevelStart::VILLAGE, 3}, {LevelStart::NIGHT_RAID, 4}})
    { // with others he may be lucky
        game->open(name, seed);
        for (int steps = 0; steps < 9000 && !game->level()->gameOver; ++steps) {
            if (steps > 110 && !game->hero()->autoFight() && !game->level()->isInScript) game->driver.key('F');
            game->driver.step();
        }
        game->leave();
        EXPECT_EQ(game->results.back()["win"], 0) << name;
        EXPECT_GT(game->results.back()["killNum"].number(), 60) << name;
    }
}

// Somebody at the keys who goes for a horse or the nearest enemy, strikes, and jumps aside at what is in his way.
class Player
{
public:
    explicit Player(InLevel& game, std::vector<int> blows = {'I', 'L', 'J'})
        : driver_(game.driver),
          blows_(std::move(blows))
    {}

    void takeTurn()
    {
        const auto hero = InLevel::hero();
        const auto at = hero->position();
        const auto foes = InLevel::foes();
        const auto nearest = std::ranges::min_element(
            foes, {}, [&](const auto& foe) { return MathFun::groundDistance2(at, foe->position()); });
        const auto horse = horseFor(*hero);
        const auto way = horse                   ? horse->position() - at
                         : nearest == foes.end() ? rt::scene::Vec3(500, 0, -60 - at.z)
                                                 : (*nearest)->position() - at;
        const bool isThere = !horse && way.length() < 190;
        if (!isThere && ++turns_ % 8 == 0) {
            if (MathFun::groundDistance(at, std::exchange(lastPlace_, at)) < 60) {
                detour_ = MathFun::ahead(rt::random() * 360, 500);
                detourUntil_ = turns_ + 7;
                if (!hero->horse()) driver_.key('K');
            }
        }
        steer(turns_ < detourUntil_ && !isThere ? detour_ : isThere && way.length() < 120 ? rt::scene::Vec3() : way);
        if (isThere)
            for (const int key : blows_)
                driver_.key(key);
        driver_.step(2);
    }

    void steer(const rt::scene::Vec3& way)
    {
        for (const auto& [key, share] : {std::pair{'D', way.x}, {'A', -way.x}, {'W', way.z}, {'S', -way.z}})
            share > std::min(60.0, way.length() * 0.4) ? driver_.keyDown(key) : driver_.keyUp(key);
    }

private:
    rt::Ref<SceneObject> horseFor(const SceneObject& hero) // one that is near, until he has had his ride
    {
        hasRidden_ |= bool(hero.horse());
        for (const auto& horse : SceneManager::instance().fighters())
            if (!hasRidden_ && horse->riding.canBeRide() &&
                MathFun::groundDistance(hero.position(), horse->position()) < 600)
                return horse;
        return {};
    }

    rt::Driver& driver_;
    const std::vector<int> blows_;
    bool hasRidden_ = false;
    rt::scene::Vec3 lastPlace_, detour_;
    int turns_ = 0, detourUntil_ = 0;
};

struct LevelsByHand : Levels
{};

TEST_P(LevelsByHand, ANewPlayersGeneralWins)
{
    const std::string name = GetParam().level;
    game->open(name, GetParam().seed);
    const auto level = game->level();
    const auto hero = game->hero();
    Player player(*game);
    bool hasRidden = false;
    while (!level->gameOver && game->hero()) {
        player.takeTurn();
        hasRidden |= bool(hero->horse());
    }
    player.steer({});
    EXPECT_EQ(level->win, 1);
    EXPECT_GT(level->GetFightResult()["maxCombo"].number(), 5);
    EXPECT_EQ(hasRidden, name != LevelStart::VILLAGE);
    game->leave();
    EXPECT_EQ(rt::reportedErrors(), 0);
}

INSTANTIATE_TEST_SUITE_P(All, LevelsByHand,
                         testing::Values(Run{"village", 1, true}, Run{"nightRaid", 1, true}, Run{"ride", 1, true}));

// How often a new player's general wins the first level when only J is pressed, and how often a strong one's does.
struct LevelOddsLong : testing::TestWithParam<double>
{};

TEST_P(LevelOddsLong, OfWhoOnlyPressesJ)
{
    const auto game = rt::make<InLevel>();
    int wins = 0;
    for (int seed = 1; seed <= 4; ++seed) {
        game->strength = GetParam();
        game->open(LevelStart::VILLAGE, seed);
        const auto level = game->level();
        Player player(*game, {'J'});
        int steps = 0;
        for (; !level->gameOver && game->hero(); steps += 2)
            player.takeTurn();
        player.steer({});
        wins += level->win;
        std::cout << GetParam() << " seed " << seed << ": " << (level->win ? "won" : "lost") << " after " << steps / 15
                  << " s with " << level->GetFightResult()["killNum"].number() << " kills and "
                  << (game->hero() ? game->hero()->life() / game->hero()->maxLife() : 0) << " of his life" << std::endl;
        game->leave();
    }
    EXPECT_TRUE(wins > 0 && (GetParam() > 1 || wins < 4)) << wins;
}

INSTANTIATE_TEST_SUITE_P(All, LevelOddsLong, testing::Values(1, 3, 10));

TEST(LevelVisits, OneThatIsCutOffByALostConnectionLeavesTheGamePlayable)
{
    const auto game = rt::make<InLevel>();
    for (const int frames : {6, 120}) { // while it loads, and in the fight
        game->send(LevelStart::RIDE);
        game->driver.step(frames);
        ASSERT_TRUE(game->level());
        game->act(R"(control {"kick": {"uid": "@"}})");
        game->act("until screen MsgBox\nframes 20\ntap MsgBox_0\nuntil screen worldMap\nframes 60");
        EXPECT_FALSE(game->level() || rt::scene::View::skipDrawing);
    }
    game->open(LevelStart::VILLAGE);
    EXPECT_EQ(rt::reportedErrors(), 0);
}

TEST(LevelVisits, WhoIsLoggedOutWhileItLoadsLeavesTheGame)
{
    const auto game = rt::make<InLevel>();
    for (const int frames : {1, 2, 3, 4, 6, 9}) {
        game->send(LevelStart::VILLAGE);
        game->driver.step(frames);
        UserData::cleanUser();
        game->act("until screen Login\nframes 60");
        EXPECT_FALSE(game->level()) << frames;
        game->act("enter");
    }
}

TEST(LevelVisits, PrizesThatComeOnItsThresholdAreSeenAndLeaveTheWayFree)
{
    const auto game = rt::make<InLevel>();
    const std::string prize = R"(control {"push": {"uid": "@", "number": 36, "values": {"": {"gid": "r1"}}}})",
                      see = "until screen RewardListBox\nuntil text 敏捷\nframes 40\nback\nuntil closed RewardListBox",
                      conquest =
                          R"(control {"push": {"uid": "@", "number": 1013, "values": {"": {"cityId": "cC4_6"}}}})";
    game->act(prize);
    game->send(LevelStart::VILLAGE);
    game->act(see);
    ASSERT_TRUE(game->driver.stepUntil([&] { return game->level() && game->level()->initOk(); }, 300));
    game->act(conquest + "\nback\ntap 放弃\nuntil text 收兵回营\nframes 14\ntap 收兵回营\n" + prize);
    game->act("until text 敏捷\nframes 40\nback\nuntil text 攻下樊城\nframes 40\nback\nuntil screen worldMap");
    EXPECT_FALSE(game->level());

    game->open(LevelStart::VILLAGE);
    game->act("back\ntap 放弃\nuntil text 收兵回营\nframes 14\ntap 收兵回营\n" + prize);
    game->act("until screen RewardListBox\ncontrol {\"kick\": {\"uid\": \"@\"}}\nframes 5\nuntil online\nuntil screen "
              "worldMap");
    game->act("frames 60\nuntil screen worldMap");
}

TEST(LevelVisits, WhoClosesTheWindowInOneKeepsHisKills)
{
    const auto game = rt::make<InLevel>();
    game->open(LevelStart::RIDE);
    rt::App::instance().dispatchEvent(rt::App::exiting);
    game->act("until text 斩敌0仍计入");
}

TEST(LevelVisits, AStrongGeneralFellsAsManyFromTheSaddleAsANewOne)
{
    const auto game = rt::make<InLevel>();
    std::vector<int> kills;
    for (const double strength : {1, 8}) {
        game->strength = strength;
        game->open(LevelStart::RIDE);
        game->driver.key('F');
        game->driver.step(60 * 15);
        kills.push_back(rt::toInt(game->level()->GetFightResult()["killNum"]));
        game->act("back\ntap 放弃");
        game->leave();
    }
    EXPECT_GE(kills[1], kills[0]);
}

TEST(LevelVisits, WhoStrikesButDoesNotRideOnIsHardPressed)
{
    const auto game = rt::make<InLevel>();
    game->open(LevelStart::RIDE);
    const auto hero = game->hero();
    for (; !game->level()->gameOver; game->driver.step(6))
        game->driver.key('J');
    EXPECT_GE(hero->tally.hitedTimes(), 30);
    game->leave();
}

TEST(LevelVisits, BeforeABarricadeAutoFightGoesBackForWhoeverIsLeft)
{
    const auto game = rt::make<InLevel>();
    game->open(LevelStart::VILLAGE, 1, R"({"combineObject": {"gameLevel": {"event": []}}})");
    game->hero()->SetPosition({5600, 0, -80}, true, true);
    game->level()->DoActionArr(rt::json::parse(R"([{"type": "addSceneLine", "id": "line5850"},
        {"type": "showObject", "id": "rebelSword", "x": 2973, "z": 76}])"), // who does not see so far
                               rt::record());
    game->hero()->setAutoFight(true);
    EXPECT_TRUE(game->driver.stepUntil([&] { return game->level()->GetFightResult()["killNum"] == 1; }, 600));
}

TEST(LevelVisits, ASwiftHeroInAutoFightFindsTheStairsToAnArcher)
{
    const auto game = rt::make<InLevel>();
    game->strength = 10;
    game->speed = 30;
    game->open(LevelStart::VILLAGE, 1, R"({"combineObject": {"gameLevel": {"event": []}}})");
    const auto archer = rt::json::parse(R"([{"type": "showObject", "id": "rebelBow", "x": 4818, "y": 120, "z": 916}])");
    for (int x = 4470, kills = 0; x < 4900; x += 9) {
        game->hero()->setAutoFight(false);
        game->driver.step(20);
        game->hero()->SetPosition({double(x), 0, 455}, true, true);
        game->level()->DoActionArr(archer, rt::record());
        game->driver.step(3);
        game->hero()->setAutoFight(true);
        ++kills;
        ASSERT_TRUE(game->driver.stepUntil([&] { return game->level()->GetFightResult()["killNum"] == kills; }, 450))
            << "he runs to and fro, from " << x;
    }
}

TEST(LevelVisits, AHeroWhoStandsStillLoses)
{
    const auto game = rt::make<InLevel>();
    for (const std::string name : {LevelStart::VILLAGE, LevelStart::NIGHT_RAID, LevelStart::RIDE}) {
        game->open(name);
        const auto hero = game->hero();
        game->driver.keyDown('D'); // to where they see him
        game->driver.stepUntil([&] { return hero->x() > 700; }, 400);
        game->driver.keyUp('D');
        for (int steps = 0; steps < 9000 && !game->level()->gameOver; ++steps)
            game->driver.step();
        game->leave();
        EXPECT_EQ(game->results.back()["win"], 0) << name;
        EXPECT_EQ(hero->life() > 0, name == LevelStart::NIGHT_RAID)
            << name << ": only an ally keeps him until his time is out";
    }
}

TEST(LevelVisits, WhatCannotBePlayedIsToldAndTheEarlierScreenReturns)
{
    const auto game = rt::make<InLevel>();
    rt::setReportSink({}); // one level is missing on purpose
    game->act("tap GBtnList_juQing\nframes 90");
    for (const auto& [id, more, told] :
         {std::tuple{"nowhere", "{}", "未能载入"}, {"village", R"({"version": 0})", "版本不符"}})
    {
        game->send(id, more);
        game->act(rt::textOf("until text ", told, "\nrest\ntap MsgBox_0\nuntil screen Chapter"));
        EXPECT_FALSE(game->level());
    }
    game->open(LevelStart::VILLAGE);
    game->act("frames 5\nback\ntap 放弃\nuntil text 收兵回营\nframes 14\ntap 收兵回营\nuntil screen Chapter");
}

TEST(LevelVisits, TenOfThemLeaveNothingBehind)
{
    const auto game = rt::make<InLevel>();
    const auto scene = View::getRenderByKey("bottom3D")->scene();
    std::optional<std::string> afterFirst;
    int resources = 0;
    for (int visit = 0; visit < 10; ++visit) {
        game->open(visit % 2 ? LevelStart::VILLAGE : LevelStart::RIDE);
        game->driver.stepUntil([&] { return !game->level()->isInScript; }, 300);
        game->driver.key('F');
        game->driver.step(100 + visit * 7);
        std::vector<std::function<bool()>> all;
        const auto watch = [&]<class T>(const rt::Ref<T>& one) {
            all.push_back([weak = rt::Weak<T>(one)] { return bool(weak.lock()); });
        };
        watch(game->level());
        watch(game->hero()->input());
        watch(SceneManager::instance().camera);
        for (const auto& fighter : SceneManager::instance().fighters())
            watch(fighter);
        game->driver.picture();
        game->act("back\ntap 放弃");
        game->leave();

        EXPECT_EQ(std::ranges::count_if(all, [](const auto& lives) { return lives(); }), 0) << visit;
        const int before = std::exchange(resources, ResourceManager::instance().size());
        EXPECT_TRUE(visit == 0 || resources == before) << before << " " << resources;
        if (visit % 2 == 0) continue;
        const auto left = rt::textOf(scene->childCount(), " ", BaseParticle::runningCount(), " ",
                                     GameCopyBase::bottomLayer->childCount(), " ", BasicTextures::costMemary());
        EXPECT_EQ(left, afterFirst.value_or(left)) << visit;
        afterFirst = left;
    }
    EXPECT_EQ(rt::reportedErrors(), 0);
}

} // namespace
} // namespace game::world
