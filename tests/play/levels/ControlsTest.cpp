// A short level in the player's hands: a weak giant who stands some way up the street.
#include "runtime/app/Device.h"
#include "sections/arpgFight/HeroInput.h"
#include "tests/play/levels/InLevel.h"
#include "utils/FrameRate.h"
#include "world/controls/Button.h"

#include <SDL.h>

namespace game::world {
namespace {

constexpr auto shortLevel = R"({"combineObject": {"monsters": {"rebelGiant": {"life": 1500, "attack": 1, "speed": 0}},
    "gameLevel": {"event": [{"type": "gameInit", "action": [{"type": "showObject", "id": "rebelGiant", "x": 1500, "z": -60}]}]}}})";

struct Hands
{
    std::function<void(int way)> steer;                   // -1 to the left, 1 to the right; 0 lets go
    std::function<void(const std::string& button)> press; // and takes a step or two
};

struct LevelControls : testing::Test
{
    void open(bool isWide = true, const char* more = shortLevel)
    {
        game = rt::make<InLevel>(isWide);
        game->open(LevelStart::VILLAGE, 1, more);
        step(3);
    }
    void step(int frames = 1) const { game->driver.step(frames); }

    static rt::Point placeOf(const std::string& id)
    {
        const auto area = rt::refCast<HeroInput>(InLevel::hero()->input())->GetButtonByName(id)->area();
        return {area.x + area.width / 2, area.y + area.height / 2};
    }

    void playToTheWin(const Hands& hands) const
    {
        const auto hero = game->hero();
        const double start = hero->x();
        hands.steer(1);
        step(20);
        hands.steer(0);
        step(3);
        EXPECT_GT(hero->x(), start + 300);
        EXPECT_TRUE(hero->isStanding()) << hero->action();

        for (const std::string button : {"attack", "jump", "K0", "K_special"}) {
            hands.press(button);
            EXPECT_TRUE(hero->action().starts_with(button)) << button << ", " << hero->action();
            game->driver.stepUntil([&] { return hero->isStanding(); }, 60);
        }

        std::set<std::string> blows;
        for (int turn = 0; turn < 400 && !game->level()->gameOver; ++turn) {
            const auto foes = game->foes();
            if (const double apart = foes.empty() ? 0 : foes[0]->x() - hero->x(); std::abs(apart) > 200) {
                hands.steer(apart > 0 ? 1 : -1);
                step(4);
                hands.steer(0);
            } else {
                hands.press("attack");
            }
            step();
            if (hero->action().starts_with("attack")) blows.insert(hero->action());
        }
        EXPECT_EQ(blows.size(), 4) << "the whole chain";
        game->act("until text 收兵回营\nframes 16");
        hands.press("attack");
        game->act("frames 20\nuntil text 收兵回营");
        hands.press("quit");
        game->act("until screen worldMap");
        ASSERT_EQ(game->results.size(), 1);
        EXPECT_EQ(game->results[0]["win"], 1);
        EXPECT_EQ(game->results[0]["killNum"], 1);
        EXPECT_EQ(rt::reportedErrors(), 0);
    }

    rt::Ref<InLevel> game;
};

TEST_F(LevelControls, ByKeys)
{
    open();
    const std::map<std::string, int> keys{
        {"attack", 'J'}, {"jump", 'K'}, {"K0", 'L'}, {"K_special", 'I'}, {"quit", 'J'}};
    playToTheWin({[&](int way) {
                      way > 0 ? game->driver.keyDown('D') : game->driver.keyUp('D');
                      way < 0 ? game->driver.keyDown('A') : game->driver.keyUp('A');
                  },
                  [&](const std::string& button) { game->driver.key(keys.at(button)), step(); }});
}

TEST_F(LevelControls, ByMouse)
{
    open();
    auto& driver = game->driver;
    int x = 0;
    playToTheWin({[&](int way) {
                      if (!way) return driver.release(x, 400);
                      driver.press(x = 400, 400);
                      for (int i = 0; i < 5; ++i)
                          driver.moveTo(x += 20 * way, 400), step();
                  },
                  [&](const std::string& button) {
                      if (button == "quit") return game->act("tap 收兵回营");
                      const auto place = button == "attack" ? rt::Point{500, 300} : placeOf(button);
                      driver.tap(place.x, place.y);
                      step();
                  }});
}

TEST_F(LevelControls, HeRunsOnWhileAThumbIsOffTheScreen)
{
    open();
    auto& driver = game->driver;
    const auto wayIn = [&](int steps) {
        const double from = game->hero()->x();
        step(steps);
        return std::lround(game->hero()->x() - from);
    };
    driver.tap(10, 400);
    EXPECT_LT(wayIn(30), 50) << "that was a blow";

    driver.press(25, 400);
    driver.moveTo(10, 400);
    step(2);
    driver.release(10, 400);
    EXPECT_LT(wayIn(3), -50);
    driver.press(600, 300);
    EXPECT_EQ(wayIn(5), 0) << "the stick is in the middle";
    driver.release(600, 300);
    step();
    EXPECT_EQ(game->hero()->action(), "attack0");
}

TEST_F(LevelControls, ByTwoFingers)
{
    open(false);
    auto& driver = game->driver;
    int x = 200;
    driver.touchBegin(1, x, 800); // it rests on the glass while the other one strikes
    playToTheWin({[&](int way) {
                      for (int i = 0; way && i < 5; ++i)
                          driver.touchMove(1, x += 20 * way, 800), step();
                      if (way) return;
                      driver.touchEnd(1, x, 800);
                      driver.touchBegin(1, x = 200, 800);
                  },
                  [&](const std::string& button) {
                      if (button == "quit") return driver.touchEnd(1, x, 800), step(), game->act("tap 收兵回营");
                      const auto place = button == "attack" ? rt::Point{500, 500} : placeOf(button);
                      driver.touchBegin(2, place.x, place.y);
                      driver.touchEnd(2, place.x, place.y);
                      step();
                  }});
}

TEST_F(LevelControls, ByAPadThatIsPluggedInLateAndPulledOutOnce)
{
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    open();
    SDL_Joystick* pad = nullptr;
    int index = -1;
    const auto plugIn = [&] {
        index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                          SDL_CONTROLLER_BUTTON_MAX, 0);
        pad = SDL_JoystickOpen(index);
        step(2);
    };
    const auto steer = [&](int way) {
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, Sint16(way * 20000));
    };
    plugIn();
    ASSERT_TRUE(pad) << SDL_GetError();
    steer(1);
    step(4);
    EXPECT_EQ(game->hero()->action(), "run");
    SDL_JoystickDetachVirtual(index);
    step(3);
    EXPECT_TRUE(game->hero()->isStanding());
    SDL_JoystickClose(pad);

    plugIn();
    const std::map<std::string, int> buttons{{"attack", SDL_CONTROLLER_BUTTON_X},
                                             {"jump", SDL_CONTROLLER_BUTTON_A},
                                             {"K0", SDL_CONTROLLER_BUTTON_B},
                                             {"K_special", SDL_CONTROLLER_BUTTON_Y},
                                             {"quit", SDL_CONTROLLER_BUTTON_A}};
    playToTheWin({steer, [&](const std::string& button) {
                      for (const Uint8 state : {SDL_PRESSED, SDL_RELEASED})
                          SDL_JoystickSetVirtualButton(pad, buttons.at(button), state), step();
                  }});
}

TEST_F(LevelControls, ByTheControllerOfAnIPhone)
{
    struct Controller : rt::Extension
    {
        rt::Value call(const rt::Key& function, const rt::Arguments& given) override
        {
            if (function.text() == "getValueByKey") return int(held.contains(rt::toInt(given.at(0))));
            diary += function.text();
            return {};
        }
        std::set<int> held;
        std::string diary;
    };
    const auto controller = rt::make<Controller>();
    game = rt::make<InLevel>();
    rt::Facts::instance().system = "iPhone OS 12";
    game->driver.device().extensions["GameInputAne"] = controller;
    game->open(LevelStart::VILLAGE, 1, shortLevel);
    controller->dispatchEvent(rt::Extension::status, rt::record({{"level", "connectStatus"}, {"code", "yes"}}));

    const std::map<std::string, int> buttons{{"attack", 7}, {"jump", 5}, {"K0", 6}, {"K_special", 8}, {"quit", 5}};
    playToTheWin({[&](int way) { controller->held = way ? std::set{way > 0 ? 4 : 3} : std::set<int>(); },
                  [&](const std::string& button) {
                      controller->held = {buttons.at(button)};
                      step();
                      controller->held = {};
                      step();
                  }});
    EXPECT_EQ(controller->diary, "InitRelease");
}

TEST_F(LevelControls, TheStagesRateDoesNotChangeHowFarHeComes)
{
    open();
    std::vector<double> ways;
    for (const int rate : {15, 30, 60}) {
        FrameRate::instance().setFrameRate("LevelControls", true, rate);
        step(rate);
        const double from = game->hero()->x();
        const int key = ways.size() % 2 ? 'A' : 'D';
        game->driver.keyDown(key);
        step(2 * rate);
        game->driver.keyUp(key);
        step(rate);
        ways.push_back(std::round(std::abs(game->hero()->x() - from)));
        EXPECT_EQ(rt::App::instance().frameRate(), rate);
    }
    EXPECT_GT(ways[0], 500);
    EXPECT_EQ(ways, std::vector(3, ways[0]));
}

TEST_F(LevelControls, HePausesInFourWaysAndGivesUpWithHisKills)
{
    open(true, "{}");
    auto& driver = game->driver;
    driver.stepUntil([&] { return !game->level()->isInScript; }, 300);
    const auto hero = game->hero();
    driver.key('F');
    driver.stepUntil([&] { return game->level()->GetFightResult()["killNum"].number() >= 2; }, 600);

    constexpr auto prizeBox = R"(control {"push": {"uid": "@", "number": 36, "values": {"": {"gid": "r1"}}}}
until screen RewardListBox
frames 30
back
until closed RewardListBox)";
    const std::function<void()> ways[] = {[&] { game->act("back"); },
                                          [&] { driver.tap(placeOf("pause").x, placeOf("pause").y); },
                                          [&] { driver.minimise(), step(2), driver.restore(); },
                                          [&] { game->act(prizeBox); }}; // under which he could not defend himself
    for (const auto& pause : ways) {
        pause();
        game->act("until text 继续作战");
        const auto seen = [&] {
            return rt::textOf(hero->x(), hero->action(), hero->life(), game->level()->GetFightResult()["time"]);
        };
        const auto before = seen();
        step(45);
        EXPECT_EQ(seen(), before);
        game->act("tap 继续作战\nframes 20");
        EXPECT_NE(seen(), before);
    }
    game->act(
        rt::textOf("back\nuntil text 继续作战\n", prizeBox, "\ntap 继续作战\nframes 20")); // the key closed that alone

    driver.tap(placeOf("auto").x, placeOf("auto").y);
    step(40);
    EXPECT_FALSE(hero->autoFight());
    const auto kills = game->level()->GetFightResult()["killNum"];
    game->act("back\ntap 放弃");
    game->leave();
    ASSERT_EQ(game->results.size(), 1);
    EXPECT_EQ(game->results[0]["win"], 0);
    EXPECT_EQ(game->results[0]["killNum"], kills);
    EXPECT_EQ(game->reportedKills(), std::vector{kills});
}

TEST_F(LevelControls, TalkKeepsItsPaceOnAFastStageAndItsLineThroughAPause)
{
    open(true, "{}");
    FrameRate::instance().setFrameRate("LevelControls", true, 60);
    step(2 * 60);
    EXPECT_TRUE(game->level()->isInScript) << "it takes longer to read";
    game->act("back\nframes 30\ntap 继续作战\nframes 10");
    EXPECT_TRUE(game->level()->isInScript) << "that tap was the panel's";
    game->driver.key('J');
    step(8);
    EXPECT_FALSE(game->level()->isInScript);
}

TEST_F(LevelControls, ANewInputKeepsTheStickWhenTheOldOneGoes)
{
    open();
    game->level()->SetMasterInput("GameUserInputDeviceFight2D");
    const double from = game->hero()->x();
    game->driver.press(400, 400);
    game->driver.moveTo(500, 400);
    step(10);
    EXPECT_GT(game->hero()->x(), from + 100);
    EXPECT_TRUE(Joystick::instence().onStage());
}

TEST_F(LevelControls, HeMountsByWalkingIntoAHorseUsesItsSkillsAndJumpsOff)
{
    game = rt::make<InLevel>();
    game->open(LevelStart::RIDE);
    auto& driver = game->driver;
    const auto hero = game->hero();
    step(3);
    const auto horse = hero->horse();
    ASSERT_TRUE(horse);
    EXPECT_TRUE(horse->HasMethod(hero->xrayMethod()));
    driver.key('K');
    step(20);
    EXPECT_FALSE(hero->horse()) << "and he does not slip back into the saddle";

    for (const int key : {'A', 'D'}) {
        driver.keyDown(key);
        step(12);
        driver.keyUp(key);
    }
    EXPECT_EQ(hero->horse(), horse);
    step(5);
    for (const auto& [key, action] : {std::pair{'L', "K0"}, {'I', "K_special"}, {'J', "attack0"}}) {
        driver.stepUntil([&] { return horse->isStanding(); }, 40);
        driver.key(key);
        step();
        EXPECT_EQ(horse->action(), action);
    }

    const double from = hero->x();
    driver.keyDown('D');
    for (int press = 0; press < 10; ++press, step(4)) {
        driver.key('J');
        step();
        EXPECT_EQ(horse->action(), "attack0") << press;
    }
    driver.keyUp('D');
    EXPECT_GT(hero->x(), from + 800) << "he strikes as he rides";
}

} // namespace
} // namespace game::world
