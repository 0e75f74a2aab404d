// Timelines: the order of their entries, the pass in which each runs, and what happens when one is cut short.
#include "component/battlePlayer/BattlePlayer.h"
#include "runtime/app/Driver.h"
#include "runtime/display/Quad.h"
#include "runtime/scene/Node.h"

using namespace game;

namespace {

// Owns the driver and collects what the entries say, so the order and the pass of each entry can
// be read from one string.
struct Passes : rt::Counted
{
    void note(const std::string& word) { heard += word; }
    // Makes an entry that notes its word when it runs. The word travels as an argument of the
    // entry, behind the force flag.
    TimelineEntry say(int frame, const char* word, bool force = false)
    {
        return PAniPms::getPlayFunCall(frame, rt::function(this, &Passes::note), force, word);
    }
    std::string run(int passes) // what each of them did, and a bar
    {
        for (int i = 0; i < passes; ++i) {
            driver.step();
            heard += "|";
        }
        // Hands over the text and empties it, so each run reports only its own passes.
        return std::exchange(heard, {});
    }

    rt::Driver driver;
    std::string heard;
};

} // namespace

TEST(Timelines, RunTheirEntriesPassForPass)
{
    const auto world = rt::make<Passes>();
    const auto say = [&](int frame, const char* word) { return world->say(frame, word); };
    // In the second case A runs at frame 0, nothing at 1, B at 2, and the entry with -1 in the
    // pass after the last frame. Entries of frame 0 run in the order given, those of a later frame
    // and those with -1 in reverse, hence "bd|ca" and "ab|zyx". With nothing but -1 there is no
    // frame to wait for, so x runs in the first pass.
    const std::pair<Timeline, std::string> cases[]{
        {{}, "|"},
        {{say(0, "A"), say(2, "B"), say(-1, "C")}, "A||B|C||"},
        {{say(1, "a"), say(0, "b"), say(1, "c"), say(0, "d")}, "bd|ca||"},
        {{say(-1, "x"), say(0, "a"), say(-1, "y"), say(0, "b"), say(-1, "z")}, "ab|zyx||"},
        {{say(-1, "x")}, "x||"},
    };
    for (const auto& [timeline, passes] : cases) {
        const auto player = BattlePlayer::getBattlePlayer(timeline, "group");
        // The bars in the expected text say how many passes to run.
        EXPECT_EQ(world->run(int(std::ranges::count(passes, '|'))), passes);
        EXPECT_TRUE(player->running()) << passes;
        // A player counts as running through the last pass listed and stops in the one after it.
        world->run(1);
        EXPECT_FALSE(player->running()) << passes;
    }
}

TEST(Timelines, AreJoinedAndPassTheirArguments)
{
    const auto world = rt::make<Passes>();
    Timeline all{world->say(3, "a")};
    // Joining adds 10 to the frame of b, but -1 is a mark and not a frame, so c keeps it and does
    // not count for the maximum.
    PAniPms::insertPmsToTotalPms(all, {world->say(0, "b"), world->say(-1, "c")}, 10);
    EXPECT_EQ(PAniPms::getPlayPmsMaxFrame(all), 10);
    EXPECT_EQ(all.back().frame, -1);
    EXPECT_EQ(PAniPms::getPlayPmsMaxFrame({all.back()}), 0);
    // A null first argument means no arguments, even with a 5 behind it. Otherwise nulls at the
    // end are dropped and those in between kept, so that the places stay right.
    EXPECT_EQ(PAniPms::getFunCall(0, {}, nullptr, 5).args, rt::Arguments{});
    EXPECT_EQ(PAniPms::getFunCall(0, {}, 1, nullptr, 3, nullptr).args, (rt::Arguments{1, nullptr, 3}));
}

TEST(Timelines, MoveObjectsIn2DAnd3D)
{
    const auto world = rt::make<Passes>();
    const auto card = rt::make<rt::Quad>(10, 10);
    const auto figure = rt::make<rt::scene::Node>();
    auto turn = PAniPms::getSetAttVal(0, figure, "rotationY", 90);
    // Adds the coordinates to the entry that already turns the figure, so one entry sets both
    // rotationY and z.
    PAniPms::setObjCoord3D(turn, 1, 2, 3);
    // Nobody keeps the player here; it has to run to its end without an owner in the test.
    BattlePlayer::getBattlePlayer({turn, PAniPms::getSetAttVal(0, card, "alpha", 0.5)}, {});
    world->run(1);
    EXPECT_EQ(card->alpha(), 0.5);
    EXPECT_EQ(figure->get("rotationY"), 90);
    EXPECT_EQ(figure->get("z"), 3);
}

TEST(Timelines, ThatAreCutShortRunTheirForcedEntriesUnlessStopped)
{
    const auto world = rt::make<Passes>();
    const Timeline timeline{world->say(0, "a"), world->say(1, "b"), world->say(5, "c"), world->say(9, "F", true)};
    BattlePlayer::getBattlePlayer(timeline, "cards");
    BattlePlayer::getBattlePlayer({world->say(4, "o")}, "other");
    EXPECT_EQ(world->run(1), "a|");
    // A disabled group stands still while the others go on: cards waits before frame 1 for two
    // passes, and other moves on through frames 1 and 2.
    BattlePlayer::setGpPlayerEnable("cards", false);
    EXPECT_EQ(world->run(2), "||");
    BattlePlayer::setGpPlayerEnable("cards", true);
    EXPECT_EQ(world->run(1), "b|");
    BattlePlayer::setGpPlayerEnable("cards", false);
    // Clearing drops c, which is not forced, and runs F although the group is disabled and frame 9
    // is far off. F is heard before the o that the other group says at its frame 4.
    BattlePlayer::clearPlayers("cards");
    EXPECT_EQ(world->run(2), "Fo||");

    const auto stopped = BattlePlayer::getBattlePlayer(timeline, {});
    // After stop() a player has nothing left to run, so clearing it does not bring out F either.
    stopped->stop();
    BattlePlayer::clearPlayer(stopped);
    EXPECT_EQ(world->run(2), "||");
    EXPECT_FALSE(stopped->running());
}

TEST(Timelines, BearEntriesThatStartClearAndFail)
{
    const auto world = rt::make<Passes>();
    std::string reports;
    rt::setReportSink([&](const rt::Report& report) { reports += report.text; });
    const auto call = [&](int frame, auto work, bool force = false) {
        return PAniPms::getPlayFunCall(frame, rt::handler(world.get(), work), force);
    };
    // Gives work that starts a new player in the middle of a pass. Such a player runs its frame 0
    // in the next pass, not in the current one.
    const auto starts = [&](const char* word) {
        return [&world, word] { BattlePlayer::getBattlePlayer({world->say(0, word)}, {}); };
    };
    // The error in the first entry is reported and the second still runs. At frame 1 the order is
    // reversed, so a speaks before the group clears itself. Clearing runs the forced entry at
    // once, whose new player says F one pass later, and the entry of frame 2 is lost.
    BattlePlayer::getBattlePlayer({call(0, [] { throw rt::Error("broken"); }), call(0, starts("S")),
                                   call(1, [] { BattlePlayer::clearPlayers("own"); }), world->say(1, "a"),
                                   world->say(2, "never"), call(7, starts("F"), true)},
                                  "own");
    EXPECT_EQ(world->run(4), "|aS|F||");
    EXPECT_EQ(reports, "broken");

    const auto again = BattlePlayer::getBattlePlayer();
    const auto restart = [&] { again->playAnis({world->say(0, "new")}, {}); };
    // The player is given a new timeline by its own first entry. The rest of the old one, even at
    // the same frame, must not run, and the new one begins in the next pass.
    again->playAnis({call(0, restart), world->say(0, "old")}, {});
    EXPECT_EQ(world->run(2), "|new|");
    // The sink refers to a local string, so it has to be removed before the test returns.
    rt::setReportSink({});
}
