// How the hero answers the hand: a key is pressed in a fixed rhythm, and what follows is held against its figures.
#include "basic/play/Sight.h"
#include "tests/play/levels/InLevel.h"

namespace game::world {
namespace {

// Somebody who can be struck for long, and does nothing.
constexpr auto drill = R"({"combineObject": {
    "monsters": {"dummy": {"id": "dummy", "url": "fight/role/rebelSword", "groupID": "monster", "life": 900000, "attack": 1,
                           "defence": 100, "isBeAttacked": 1, "isBeAttackFly": 0, "beAimed": true},
                 "horse": {"url": "fight/role/levelHorse", "groupID": "funny", "canBeRide": true, "isAttack": 1, "attack": 100,
                           "life": 900000, "speed": 36}},
    "gameLevel": {"event": [], "monster": [
        {"id": "near", "className": {"mode": 0, "idArr": ["dummy"]}, "x": 0, "z": 0},
        {"id": "far", "className": {"mode": 0, "idArr": ["dummy"]}, "x": 0, "z": 0},
        {"id": "horse", "className": {"mode": 0, "idArr": ["horse"]}, "x": 0, "z": 0}]}}})";

struct LevelFeel : testing::Test
{
    LevelFeel()
    {
        game->open(LevelStart::VILLAGE, 1, drill);
        step(3);
        hero = game->hero();
        hero->set("crit", 0);
        start = {900, 0, -60};
        hero->SetPosition(start, true, true);
    }
    void step(int frames = 1) const { game->driver.step(frames); }
    rt::Ref<SceneObject> put(const std::string& id, double ahead, double aside = 0) const
    {
        game->level()->ShowObject(id);
        const auto fighter = SceneManager::instance().GetFighter(id);
        game->driver.stepUntil([&] { return bool(fighter->body()); }, 60);
        fighter->SetPosition(start + rt::scene::Vec3(ahead, 0, aside), true, true);
        return fighter;
    }

    const rt::Ref<InLevel> game = rt::make<InLevel>();
    rt::Ref<Master> hero;
    rt::scene::Vec3 start;
};

TEST_F(LevelFeel, FourPressesGiveFourBlowsOfWhichTheFirstLandsAtOnce)
{
    const auto near = put("near", 110);
    for (const double rhythm : {0.15, 0.25, 0.35}) { // seconds from press to press
        std::vector<std::string> blows;
        int landed = near->tally.hitedTimes(), firstAfter = 0;
        for (int frame = 0, presses = 0; frame < 45; ++frame) {
            if (presses < 4 && frame >= presses * rhythm * 15) game->driver.key('J'), ++presses;
            step();
            near->SetPosition(start + rt::scene::Vec3(110, 0, 0), true, true);
            hero->SetPosition(start, true, true);
            if (std::exchange(landed, near->tally.hitedTimes()) == near->tally.hitedTimes()) continue;
            if (blows.empty()) firstAfter = frame + 1;
            blows.push_back(hero->action());
        }
        EXPECT_EQ(blows, (std::vector<std::string>{"attack0", "attack1", "attack2", "attack3"})) << rhythm;
        EXPECT_LE(firstAfter / 15.0, 0.15) << rhythm;
        EXPECT_TRUE(hero->isStanding());
    }
}

TEST_F(LevelFeel, SixteenPressesInFourSecondsGiveAtLeastElevenBlowsOnFootAndEightFromTheSaddle)
{
    const auto near = put("near", 110);
    for (const bool rides : {false, true}) {
        if (rides) hero->riding.setHorse(put("horse", 0));
        step(30);
        const int before = near->tally.hitedTimes();
        for (int frame = 0, presses = 0; frame < 60; ++frame) {
            if (frame >= presses * 0.25 * 15) game->driver.key('J'), ++presses;
            step();
            near->SetPosition(start + rt::scene::Vec3(110, 0, 0), true, true);
        }
        EXPECT_GE(near->tally.hitedTimes() - before, rides ? 8 : 11);
        step(30);
    }
}

TEST_F(LevelFeel, ABlowGoesToWhoeverIsWithinReachAndElseWhereTheStickPoints)
{
    const auto near = put("near", -20, 130), far = put("far", 460);
    for (const bool rides : {false, true}) {
        if (rides) hero->riding.setHorse(put("horse", 0));
        for (const double facing : {0, 90, 180, 270}) {
            near->SetPosition(start + rt::scene::Vec3(-20, 0, 130), true, true);
            hero->SetPosition(start, true, true);
            hero->turnTo(facing);
            step(12);
            const int before = near->tally.hitedTimes();
            game->driver.key('J');
            step(8);
            EXPECT_GT(near->tally.hitedTimes(), before) << facing << rides;
            EXPECT_EQ(far->tally.hitedTimes(), 0);
            step(12);
        }
    }
}

TEST_F(LevelFeel, AWaveGoesToThoseAtHisBackWhenNobodyIsAhead)
{
    const auto far = put("far", -460);
    hero->turnTo(0);
    step(2);
    game->driver.key('L');
    step(25);
    EXPECT_GT(far->tally.hitedTimes(), 0);
}

TEST_F(LevelFeel, WhoIsThrownInAutoFightLetsGoOfTheKeyThatWasDown)
{
    put("near", 110);
    hero->setAutoFight(true);
    ASSERT_TRUE(game->driver.stepUntil([&] { return hero->action() == "attack0"; }, 200));
    hero->PlayAction("pickUp");
    game->level()->RemoveObject("near");
    step(60);
    EXPECT_FALSE(hero->IsAttacking()) << "he would strike at nobody until his time is out";
}

TEST_F(LevelFeel, ASkillIsHeardInAJumpAndHalfASecondAfterTheOtherWhoseBlowStillLands)
{
    const auto near = put("near", 110);
    for (const auto& [first, rides] : {std::pair{'K', false}, {'I', false}, {'I', true}}) {
        if (rides) hero->riding.setHorse(put("horse", 0));
        hero->skills.setSkillBufferNow(hero->skills.skillBufferMax());
        hero->skills.AddWuShuangValue(hero->skills.wushuangMax(), true);
        step(2); // the buttons fill
        const int before = near->tally.hitedTimes();
        game->driver.key(first);
        step(7);
        game->driver.key('L');
        const auto player = rides ? hero->horse() : hero;
        EXPECT_TRUE(game->driver.stepUntil([&] { return player->action() == "K0"; }, 6)) << first << rides;
        EXPECT_EQ(near->tally.hitedTimes() - before, first == 'I') << rides;
        game->driver.stepUntil([&] { return player->isStanding() && near->isStanding(); }, 90);
        near->SetPosition(start + rt::scene::Vec3(110, 0, 0), true, true);
        hero->SetPosition(start, true, true);
    }
}

TEST_F(LevelFeel, NoNumberCoversHisFace)
{
    const auto near = put("near", 0, -90); // between him and the camera
    step(60);                              // it follows him slowly
    game->driver.key('J');
    ASSERT_TRUE(game->driver.stepUntil([&] { return near->tally.hitedTimes() == 1; }, 10));
    int seen = 0;
    for (int frame = 0; frame < 10; ++frame, step())
        for (const auto& text : play::look()) {
            if (text.isButton || text.text.empty() || text.text.find_first_not_of("0123456789") != text.text.npos)
                continue;
            const auto face = hero->CameraProject(hero->position() + rt::scene::Vec3(0, 175, 0));
            ++seen;
            EXPECT_FALSE(text.box.contains(face.x, face.y)) << frame;
        }
    EXPECT_GT(seen, 5);
}

TEST_F(LevelFeel, TheArrowToAFoeBelowTheTerraceLeavesHimFree)
{
    start = {4400, 0, 900};
    hero->SetPosition(start, true, true);
    put("near", 0, -1300)->isAttack = true;
    step(200); // the camera follows him
    const auto word = play::whereIs("前进");
    ASSERT_TRUE(word);
    EXPECT_GT(word->y, hero->CameraProject(hero->position()).y);
}

} // namespace
} // namespace game::world
