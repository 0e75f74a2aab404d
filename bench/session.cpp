// From the start of the program to the map, the map when nobody plays, and the first touches.
#include "bench/LateGame.h"

#include <csignal>

namespace {

constexpr int tries = 5; // the best counts: the others have met a disturbance
constexpr double idleMs = 4000;
constexpr auto quoted = &Play::inQuotes;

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
    game.put("script", "until screen Login\ndraw\nsay drawn");
    const auto command = "exec" + quoted(Play::built() / "vermilion") + "--timings --content" +
                         quoted(Play::content() / "app") + "--data" + quoted(game.path / "player") + "--services" +
                         quoted(game.path / "realm/services.json") + "--script" + quoted(game.path / "script");
    double best = 1e9;
    for (int i = 0; i < tries; ++i)
        best = std::min(best, msToLoginScreen(command));
    Trial::tell("game: start to the login screen", best, 400, "ms");
}

// From the double click, on a screen of its own: the second in which the stage settles counts here.
void startInAWindow()
{
    const auto run = [](const std::string& command) { // its first line is the number of its process
        return std::unique_ptr<FILE, int (*)(FILE*)>(popen(("echo $$; exec " + command).c_str(), "r"), &pclose);
    };
    const auto numberIn = [](FILE* output) {
        std::array<char, 200> line{};
        return std::fgets(line.data(), int(line.size()), output) ? std::atoi(line.data()) : 0;
    };
    const auto screen = run("Xvfb -noreset -displayfd 1 -nolisten tcp -screen 0 1400x900x24 2>/dev/null");
    const int screenProcess = numberIn(screen.get());
    const std::string display = ":" + std::to_string(numberIn(screen.get()));

    const Play game;
    double best = 1e9;
    for (int i = 0; i < tries; ++i) {
        const auto client =
            run("env SDL_VIDEODRIVER=x11 DISPLAY=" + display + quoted(Play::built() / "vermilion") +
                "--timings --content" + quoted(Play::content() / "app") + "--data" + quoted(game.path / "player") +
                "--services" + quoted(game.path / "realm/services.json"));
        const int process = numberIn(client.get());
        for (std::array<char, 200> line; std::fgets(line.data(), int(line.size()), client.get());)
            if (std::strstr(line.data(), "in all")) {
                best = std::min(best, std::atof(line.data()));
                kill(process, SIGTERM);
            }
    }
    kill(screenProcess, SIGTERM);
    Trial::tell("game: double click to the login screen, by the clock on the wall", best, 1200, "ms");
}

void logInAndIdle()
{
    const auto game = rt::make<LateGame>();
    game->inAnEarlierRun([&] {
        game->open();
        game->act("enter");
        game->fillMailbox();
        game->fillHoldings();
        game->endCampaign();
    });
    game->open();
    game->act("rest");
    game->keepPace();
    game->act("frames 5"); // the player sees the screen that he taps on
    game->atWork = 0;
    const Stopwatch login;
    game->act("enter");
    const double way = login.ms() - game->sinceDrawn(); // the map is there; the loop has rested since
    Trial::tell("game: from the tap on the login screen to the map, by the clock on the wall", way, 2400, "ms");
    Trial::tell("game: the work in it", game->atWork, 2000, "ms");

    game->act("rest\nframes 30");
    const Stopwatch real, used(CLOCK_PROCESS_CPUTIME_ID); // all threads
    while (real.ms() < idleMs)
        game->driver.step();
    Trial::tell("game: the map, left alone, of one core", 100 * used.ms() / real.ms(), 12, "%");

    const auto longestOf = [&](const std::function<void()>& deed) {
        game->longestFrame = 0;
        deed();
        return game->longestFrame;
    };
    Trial::tell("game: the first frames of a dragged map",
                longestOf([&] { game->driver.drag({640, 400}, {400, 400}, 4); }), 33, "ms");
    game->act("rest");
    Trial::tell("game: a frame in which a list of new pictures opens",
                longestOf([&] { game->act("tap KivBottomBar::back4\nrest"); }), 30, "ms");
}

const Trial starting("game: start", &start), window("game: start in a window", &startInAWindow),
    loggingIn("game: login", &logInAndIdle);

} // namespace
