// Music and effects by name: what fades, what goes on later, and what of it outlives the run.
#include "utils/sound/SoundManager.h"

#include "deviceInformation/DeviceInformation.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "tests/client/resource/Assets.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "tests/runtime/media/Tone.h"
#include "utils/Cookie.h"
#include "utils/Notice.h"
#include "utils/Session.h"
#include "utils/sound/ModuleSoundManager.h"

using namespace game;

namespace {

// Plays music and effects through the sound manager against a small table of sounds and checks
// volumes, positions and the music it names as current. The fixture writes that table and the
// sound files first; each test then starts the assets, calls the manager or sends screen notices,
// and steps the driver so that loading and fades can happen. Volumes are read from the channel of
// the running play, found by its key, and are products of the player's setting, the table and the
// share the open screens leave.
const std::string music(rt::textIn(tone(8000)));
constexpr auto opened = "SECTION_ACTIVE", closed = "SECTION_UNACTIVE";

struct SoundManagerTest : testing::Test
{
    SoundManagerTest()
    {
        const auto row = [](const char* sound, double volume) {
            return rt::record({{"sound", sound}, {"volume", volume}});
        };
        const auto battle = row("bell", 1);
        // Battle names the share of the music that stays while it is open; Shop has no such entry
        // and gets the usual 0.15.
        battle.set("moduleVolume", 0.5);
        assets.configuration("app", "fightSoundEffect",
                             rt::record({{"ver", 1},
                                         {"bgm", rt::record({{"sec_login", row("fight/bgm/login.mp3", 0.5)},
                                                             {"sec_City", row("fight/bgm/war.mp3", 1)}})},
                                         {"yinxiao", rt::record({{"tongyong", row("click", 0.4)},
                                                                 {"sec_Shop", row("bell", 1)},
                                                                 {"sec_Battle", battle}})}}));
        assets.put("app/sounds/click.mp3", rt::textIn(tone(500)));
        assets.put("app/sounds/bell.mp3", rt::textIn(tone(5000)));
        rt::App::instance().setFrameRate(10);
    }
    static SoundManager& manager() { return SoundManager::instance(); }
    // Only for keys whose play is still there: its channel is used without a check.
    static rt::SoundChannel& heard(SoundBase::Key key) { return *SoundBase::instance().getPlayItem(key)->channel(); }
    static double musicVolume() { return heard(manager().bgmKey()).volume(); }

    Assets assets{{{"fight/bgm/login.mp3", music}, {"fight/bgm/war.mp3", music}, {"fight/bgm/bad.mp3", "no music"}}};
    rt::Driver driver;
};

} // namespace

TEST_F(SoundManagerTest, MusicFadesInGivesWayToScreensAndGoesOnWhereItStopped)
{
    assets.start();
    manager().PlayBgm("sec_login", "", 1000);
    driver.step(5); // in the first frame it is loaded
    EXPECT_NEAR(musicVolume(), 0.175, 1e-9);
    driver.step(5);
    EXPECT_NEAR(musicVolume(), 0.35, 1e-9); // 0.7 of the player, 0.5 of the table

    // Shop lowers the music to 0.35 * 0.15 = 0.0525. Silent has no entry in the table, so it
    // changes nothing on opening or closing. Battle, opened later, decides with its 0.5, also
    // after Shop has closed, and the full volume returns only once both are gone.
    const struct
    {
        const char *notice, *screen;
        double share;
    } rows[]{
        {opened, "Shop", 0.15},  {opened, "Silent", 0.15}, {closed, "Silent", 0.15},
        {opened, "Battle", 0.5}, {closed, "Shop", 0.5},    {closed, "Battle", 1},
    };
    for (const auto& row : rows) {
        Notice::dispatchEvent(row.notice, row.screen);
        driver.step(10);
        EXPECT_NEAR(musicVolume(), 0.35 * row.share, 1e-9) << row.notice << row.screen;
    }
    EXPECT_EQ(SoundBase::instance().sNum(), 1); // the screens' sounds were stopped

    const auto first = manager().bgmKey();
    manager().PlayBgm("sec_login");
    // Asking for the music that is already running keeps its play, and with it the key and the
    // place.
    EXPECT_EQ(manager().bgmKey(), first);
    const int place = heard(first).position();
    // The key is given up at once though the sound fades for another 500 ms; the answer is the
    // place where that fade ends. At most 7 seconds have been played, so this still lies within
    // the 8000 ms of the tone and does not wrap.
    EXPECT_EQ(manager().StopBgm(false, 500), place + 500);
    EXPECT_EQ(manager().bgmKey(), 0u);
    driver.step(20);
    // Without a name the last music goes on, from the place StopBgm returned.
    manager().PlayBgm();
    driver.step();
    EXPECT_EQ(heard(manager().bgmKey()).position(), place + 500);

    manager().PlayBgm("res/public/fight/bgm/war.mp3", "", 0);
    driver.step(2);
    EXPECT_EQ(heard(manager().bgmKey()).position(), 100); // from its beginning, while the other one still fades
    EXPECT_EQ(musicVolume(), 0.7);
    EXPECT_EQ(SoundBase::instance().sNum(), 2);
    // With true the music is not only stopped but forgotten: no place is returned and no resource
    // is left.
    EXPECT_EQ(manager().StopBgm(true), 0);
    EXPECT_TRUE(manager().bgmResource().isUndefined());
}

TEST_F(SoundManagerTest, MusicFollowsTheOpenScreensAndWhoPlaysHisOwnIsLeftInPeace)
{
    assets.start();
    std::vector<rt::Key> open;
    ModuleSoundManager::openScreens = [&] { return open; };
    // The list of open screens is changed before the notice goes out, so whoever asks openScreens
    // on hearing it gets the new state.
    const auto tell = [&](const char* notice, const rt::Key& screen) {
        // Compares pointers, not text, so callers must pass opened or closed themselves. The cast
        // to void gives both branches the same type.
        notice == closed ? void(std::erase(open, screen)) : open.push_back(screen);
        Notice::dispatchEvent(notice, screen);
        driver.step(5);
    };
    auto& screens = ModuleSoundManager::instance();
    const std::string fight = "res/public/fight/bgm/war.mp3";

    screens.playGround("sec_login");
    driver.step(10);
    const int place = heard(manager().bgmKey()).position();
    tell(opened, "City");
    EXPECT_EQ(manager().bgmResource(), "sec_City");
    tell(opened, "Silent");          // above it
    screens.playGround("sec_login"); // entered anew, far below
    // Silent brings no music, so that of City beneath it goes on, and music started for a place
    // below an open screen must wait.
    EXPECT_EQ(manager().bgmResource(), "sec_City");

    manager().PlayBgm(fight);
    tell(closed, "Silent");
    tell(closed, "City");
    // Music started directly on the manager is not replaced when screens close. Only after it is
    // stopped does goOn return to sec_login, at or after the place it had reached.
    EXPECT_EQ(manager().bgmResource(), fight);
    manager().StopBgm(true);
    screens.goOn();
    driver.step();
    EXPECT_EQ(manager().bgmResource(), "sec_login");
    EXPECT_GE(heard(manager().bgmKey()).position(), place);
}

TEST_F(SoundManagerTest, MusicThatCannotBeReadMayBeAskedForAgainAndReviewsHearNone)
{
    assets.start();
    manager().PlayBgm("fight/bgm/bad.mp3");
    EXPECT_NE(manager().bgmKey(), 0u);
    driver.step(2);
    // A file that cannot be decoded has a key until loading fails; then the key falls back to 0.
    // Otherwise the second request would count as music already running and be ignored.
    EXPECT_EQ(manager().bgmKey(), 0u);
    manager().PlayBgm("fight/bgm/bad.mp3");
    EXPECT_NE(manager().bgmKey(), 0u);

    Session::serverId = "5";
    manager().PlayBgm("sec_login");
    // With this serverId the request for music is dropped and the former resource stays, while
    // effects are still played.
    EXPECT_EQ(manager().bgmResource(), "fight/bgm/bad.mp3");
    EXPECT_NE(manager().PlaySound("tongyong"), 0u);
}

TEST_F(SoundManagerTest, VolumesOutliveTheRun)
{
    assets.earlierRun([] {
        rt::Driver driver;
        EXPECT_EQ(manager().GetSoundVolume(SoundManager::Type_Sound), 0.7);
        manager().PlayBgm("fight/bgm/war.mp3", "", 0, 0.5);
        driver.step(2);
        manager().setBackSoundVolume(1.5, 0);
        // The setting of 1.5 is cut to 1, which leaves the 0.5 given to PlayBgm.
        EXPECT_EQ(musicVolume(), 0.5);
        manager().setEffectSoundVolume(0.25);
        driver.step(15);
    });
    assets.start();
    EXPECT_EQ(manager().getBackSoundVolume(), 1);
    EXPECT_EQ(manager().getEffectSoundVolume(), 0.25);
    // The table's 0.4 times the saved 0.25 is 0.1, and the 5 asked for does not raise it. With
    // true as the last argument the given 0.5 stands alone, without the saved setting.
    EXPECT_EQ(heard(manager().PlaySound("tongyong", {.volume = 5})).volume(), 0.1);
    EXPECT_EQ(heard(manager().PlaySound("bell", {.volume = 0.5}, true)).volume(), 0.5);
}

TEST_F(SoundManagerTest, IsSilentWhileAnybodyHasAReason)
{
    assets.start();
    const auto key = manager().PlaySound("bell", {.loops = 0});
    manager().Mute();
    driver.minimise();
    driver.step();
    manager().Mute(false);
    // Mute and the minimised window are separate reasons; lifting one keeps the silence while the
    // other lasts. After the restore the volume needs 3 seconds to return to 0.7, hence the 31
    // frames.
    EXPECT_TRUE(manager().pauseState());
    EXPECT_EQ(heard(key).volume(), 0);
    driver.restore();
    driver.step(31);
    EXPECT_FALSE(manager().pauseState());
    EXPECT_NEAR(heard(key).volume(), 0.7, 1e-9);
}

TEST_F(SoundManagerTest, FollowsAPhonesSwitchForSilenceFromTheStart)
{
    assets.start();
    rt::Facts::instance().becomeLike("ios");
    // Platform and library are in place before this test first calls manager(), so the question
    // about the switch reaches the scripted library.
    const auto library = ScriptedBinding::put(driver, DeviceInformation::EXTENSION_ID);
    EXPECT_FALSE(manager().pauseState());
    EXPECT_TRUE(library->asked.contains("initSilentSwitch"));
}
