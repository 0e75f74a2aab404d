// From the start of the program to the map, and the map when nobody plays. The game's clock is stepped, so what it
// waits for by rule takes no time here.
#include "bench/LateGame.h"

#include <thread>

namespace {

constexpr int tries = 5; // the best counts: the others have met a disturbance
constexpr double idleMs = 4000;

// From before the process is there until its first picture is drawn. On the real clock the stage settles for a second
// by rule, and the splash is decoded meanwhile: that stage is taken off.
double msToLoginScreen(const std::string& command)
{
    const Stopwatch watch;
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), &pclose);
    double settling = 0;
    for (std::array<char, 200> line; std::fgets(line.data(), int(line.size()), output.get());) {
        if (std::strstr(line.data(), "stage settled")) settling = std::atof(line.data());
        if (line.data() == std::string_view("drawn\n")) return watch.ms() - settling;
    }
    throw rt::Error("it does not reach the login screen");
}

void start()
{
    const Play game;
    const auto quoted = [](const std::filesystem::path& file) { return " '" + file.string() + "'"; };
    game.put("script", "until screen Login\ndraw\nsay drawn");
    const auto command = "exec" + quoted(Play::built() / "vermilion") + " --timings --content" +
                         quoted(Play::content() / "app") + " --data" + quoted(game.path / "player") + " --services" +
                         quoted(game.path / "realm/services.json") + " --script" + quoted(game.path / "script");
    double best = 1e9;
    for (int i = 0; i < tries; ++i)
        best = std::min(best, msToLoginScreen(command));
    Trial::tell("game: start to the login screen", best, 400, "ms");
}

// All threads, while the frames keep the pace of the real clock.
double shareOfACore(LateGame& game)
{
    const Stopwatch real, used(CLOCK_PROCESS_CPUTIME_ID);
    for (const auto begun = rt::App::instance().now(); real.ms() < idleMs;) {
        game.driver.step();
        const double ahead = double(rt::App::instance().now() - begun) - real.ms();
        std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(ahead));
    }
    return used.ms() / real.ms();
}

// Every frame on the way is drawn, also those that only pass the time.
void logInAndIdle()
{
    const auto game = rt::make<LateGame>();
    const auto draw = rt::handler(game.get(), &LateGame::drawFrame);
    game->inAnEarlierRun([&] {
        game->open();
        game->act("enter");
        game->fillMailbox();
        game->fillHoldings();
        game->endCampaign();
    });
    game->open();
    rt::App::instance().setDrawing(draw);
    game->act("rest");
    game->driver.setDrawEvery(1);
    const Stopwatch watch;
    game->act("enter");
    Trial::tell("game: from the tap on the login screen to the map", watch.ms(), 2000, "ms");

    game->act("rest");
    Trial::tell("game: the map, left alone, of one core", 100 * shareOfACore(*game), 50, "%");
}

const Trial starting("game: start", &start), loggingIn("game: login", &logInAndIdle);

} // namespace
