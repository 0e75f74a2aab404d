#include "basic/play/Wanderer.h"

#include "basic/language/Languages.h"
#include "basic/play/PlayScript.h"
#include "basic/play/Sight.h"
#include "core/Sections.h"
#include "runtime/value/Text.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/text/InputText.h"

#include <csignal>
#include <deque>
#include <iostream>
#include <random>
#include <set>
#include <unistd.h>

namespace game::play {

namespace {

// Keys of what buttons say that lead out of the game, and of questions whether he wants to go.
constexpr const char* waysOut[] = {"ExitAccount", "ExitGame", "btn_Exit"};
constexpr const char* farewells[] = {"login_quit", "game_confirmToChangeGameLanguageMsg"};
constexpr std::string_view wayToLogin = "UsrMainDetail_serviceChangeText"; // a button without a word

constexpr const char* typed[] = {"赵云",
                                 "7",
                                 "0",
                                 "999999",
                                 "天下大势 分久必合",
                                 "<#ff0000>红",
                                 "a%s\\'\"",
                                 "长长长长长长长长长长长长长长长长长长长长"};
constexpr std::size_t stepsKept = 60;
constexpr int deadEndMs = 30'000, toldOfDeadEndMs = 5000; // else his waiting would crowd out the way there
constexpr double haste = 0.25;                            // how often he goes on before the screen has come to rest

// --- His last words. In a crash nothing can be put together any more, so they are always ready.

constexpr std::array crashes{SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGTRAP};

class LastSteps
{
public:
    LastSteps()
    {
        for (std::size_t i = 0; i < crashes.size(); ++i) {
            struct sigaction action = {};
            action.sa_handler = &onCrash;
            sigaction(crashes[i], &action, &before[i]);
        }
    }
    ~LastSteps() { restore(); }

    void add(const std::string& line)
    {
        lines_.push_back(line);
        if (lines_.size() > stepsKept) lines_.pop_front();
        text = "# the wanderer's last steps\n";
        for (const auto& each : lines_)
            text += each + '\n';
    }
    static void print() { [[maybe_unused]] const auto written = ::write(STDOUT_FILENO, text.data(), text.size()); }

private:
    static void restore()
    {
        for (std::size_t i = 0; i < crashes.size(); ++i)
            sigaction(crashes[i], &before[i], nullptr);
    }
    static void onCrash(int signal)
    {
        print();
        restore();
        std::raise(signal);
    }

    static inline std::array<struct sigaction, crashes.size()> before;
    static inline std::string text;
    std::deque<std::string> lines_;
};

bool isOneOf(std::span<const char* const> keys, const std::string& text)
{
    const auto plain = [](std::string_view words) { return rt::replaceAll(words, " ", ""); };
    return std::ranges::any_of(keys, [&](const char* key) {
        return Languages::isLanguageExist(key) && plain(Languages::getLanguage(key)) == plain(text);
    });
}

std::string currentScreen()
{
    const auto section = Sections::nearActSection();
    return section ? section->name().text() : "none";
}

class Wanderer
{
public:
    Wanderer(rt::Driver& driver, int seed) : driver_(driver), dice_(unsigned(seed)) {}

    void walk(int frames)
    {
        for (const auto end = driver_.frames() + frames; driver_.frames() < end;) {
            auto reachable = targets();
            if (reachable.empty()) {
                lookForAWayOn();
                continue;
            }
            stuckSince_.reset();
            std::erase_if(reachable,
                          [](const Target& one) { return isOneOf(waysOut, one.label) || one.name == wayToLogin; });
            act(choose(reachable));
            if (chance(haste)) continue;
            act("rest");
            act("check");
        }
    }

    std::set<std::string> screens;

private:
    // The standard's distributions differ between libraries, and a seed shall be the same walk everywhere.
    double share() { return double(dice_()) / (double(dice_.max()) + 1); }
    bool chance(double odds) { return share() < odds; }
    int below(double limit) { return int(share() * limit); }

    std::string choose(const std::vector<Target>& reachable)
    {
        const bool isAskedToGo =
            std::ranges::any_of(look(), [](const Seen& one) { return isOneOf(farewells, one.text); });
        if (TouchGuideManager::pointsAt && chance(0.7)) return "follow";
        if (currentScreen() == "CreateCustGeneral" && chance(0.2))
            return "tap CreateCustGeneral_next"; // the only way out
        if (isAskedToGo || chance(0.07)) return "back";
        if (InputText::activate() && chance(0.6))
            return chance(0.7) ? rt::textOf("type ", typed[below(std::size(typed))]) : "key 13";
        if (reachable.empty() || chance(0.05)) return rt::textOf("frames ", 1 + below(60));
        if (chance(0.12)) return drag(reachable[std::size_t(below(double(reachable.size())))]);
        return tap(reachable);
    }

    std::string drag(const Target& target)
    {
        const auto& stage = rt::Stage::instance();
        const bool isSideways = chance(0.4);
        const double x = isSideways ? below(stage.width()) : target.place.x;
        const double y = isSideways ? target.place.y : below(stage.height());
        return rt::textOf("drag ", target.place.x, " ", target.place.y, " ", x, " ", y, " ", 2 + below(8));
    }

    std::string tap(const std::vector<Target>& reachable)
    {
        const auto tries = [&](const Target& one) -> int& { return tries_[currentScreen() + " " + one.name]; };
        const auto weight = [&](const Target& one) { return 1 / std::pow(1.0 + tries(one), 2); };
        double left = 0;
        for (const Target& one : reachable)
            left += weight(one);
        left *= share();
        auto chosen = reachable.begin();
        while (chosen + 1 != reachable.end() && (left -= weight(*chosen)) > 0)
            ++chosen;
        ++tries(*chosen);
        return chosen->line;
    }

    void lookForAWayOn()
    {
        const auto stack = Sections::curSecVec();
        const auto now = rt::App::instance().now();
        if (!stuckSince_) stuckSince_ = now;
        if (now - *stuckSince_ >= deadEndMs)
            throw rt::Error("a dead end: for half a minute nothing can be tapped, and the back key does nothing");
        act("frames 15");
        if (targets().empty()) act("back");
        if (Sections::curSecVec() != stack) stuckSince_.reset();
    }

    void act(const std::string& line)
    {
        const bool isInVain = stuckSince_ && rt::App::instance().now() - *stuckSince_ > toldOfDeadEndMs;
        if (line != "check" && !isInVain)
            steps_.add(line.starts_with("tap") ? line + " # on " + currentScreen() : line);
        PlayScript(driver_).playLine(line);
        screens.insert(currentScreen());
        if (rt::reportedErrors() > errorsBefore_) throw rt::Error("an error was reported");
        if (rt::App::instance().isExiting()) throw rt::Error("the game has ended");
    }

    rt::Driver& driver_;
    std::mt19937 dice_;
    LastSteps steps_;
    std::map<std::string, int> tries_; // by screen and name
    std::optional<std::int64_t> stuckSince_;
    const int errorsBefore_ = rt::reportedErrors();
};

} // namespace

void wander(rt::Driver& driver, int frames, int seed)
{
    constexpr int drawEvery = 150; // drawing can crash, too
    const int before = driver.setDrawEvery(drawEvery);
    Wanderer wanderer(driver, seed);
    try {
        wanderer.walk(frames);
    } catch (...) {
        driver.setDrawEvery(before);
        LastSteps::print();
        throw;
    }
    driver.setDrawEvery(before);
    wanderer.screens.erase("none");
    std::cout << "seen";
    for (const auto& name : wanderer.screens)
        std::cout << ' ' << name;
    std::cout << std::endl;
}

} // namespace game::play
