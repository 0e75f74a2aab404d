/*
 * Plays the game at random from a seed and stops at the first error, dead end or crash. At each
 * turn walk gathers the targets, choose turns one of them or some other deed into a script line,
 * act has PlayScript play it, and lookAround checks how the game stands. Since every deed is a
 * script line, the steps that are kept can be read as a script. Curiosity and the happenings
 * outlive a walk, so a later one in the same process starts with what was learnt before;
 * happenings must be added before the walk that is to use them.
 */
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
#include <numeric>
#include <random>
#include <set>
#include <unistd.h>

namespace game::play {

namespace {

// Keys of what buttons say that lead out of the game, and of questions whether he wants to go.
constexpr const char* waysOut[] = {"ExitAccount", "ExitGame", "btn_Exit"};
constexpr const char* farewells[] = {"login_quit", "game_confirmToChangeGameLanguageMsg"};
constexpr std::string_view wayToLogin = "UsrMainDetail_serviceChangeText"; // a button without a word

// Beyond plain names and numbers these hold a blank, a colour mark, a percent sign with quotes and
// a backslash, and one long run without a break.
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
constexpr double haste = 0.15;                            // how often he goes on at once
constexpr double thoroughness = 0.15;                     // how often he checks again what he knows
constexpr int glanceFrames = 8, framesBetweenHappenings = 400;
// The first makes the back key more likely in choose, the second ends the walk in lookAround.
constexpr int homesickAfter = 2500, lostAfter = 20'000; // frames away from the map
constexpr std::string_view map = "worldMap";

// --- His last words. In a crash nothing can be put together any more, so they are always ready.

constexpr std::array crashes{SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGTRAP};

// Holds the signal handlers for as long as it lives. Only one may exist at a time: the saved
// actions and the text are static, because a signal handler has no object, and a second one would
// save the handler of the first as the old action.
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

    // The whole text is built anew with each step, so that the handler has nothing left to do but
    // write it.
    void add(const std::string& line)
    {
        lines_.push_back(line);
        if (lines_.size() > stepsKept) lines_.pop_front();
        text = "# the wanderer's last steps\n";
        for (const auto& each : lines_)
            text += each + '\n';
    }
    // Uses write and no stream, since a signal handler may call only a few functions, and write is
    // among them. wander calls it too, after an exception.
    static void print() { [[maybe_unused]] const auto written = ::write(STDOUT_FILENO, text.data(), text.size()); }

private:
    static void restore()
    {
        for (std::size_t i = 0; i < crashes.size(); ++i)
            sigaction(crashes[i], &before[i], nullptr);
    }
    // The old actions must be back before the signal is raised again, or this handler would be
    // called once more. The signal is blocked while the handler runs, so it strikes after the
    // return, and the process ends as it would have without the handler.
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

// Compares with the words of the current language, blanks aside. The whole text must match, and
// keys that the language lacks are passed over.
bool isOneOf(std::span<const char* const> keys, const std::string& text)
{
    const auto plain = [](std::string_view words) { return rt::replaceAll(words, " ", ""); };
    return std::ranges::any_of(keys, [&](const char* key) {
        return Languages::isLanguageExist(key) && plain(Languages::getLanguage(key)) == plain(text);
    });
}

bool leadsOut(const Target& target) { return isOneOf(waysOut, target.label) || target.name == wayToLogin; }

// --- What draws him. He keeps it from one walk to the next.

// Numbers of three digits and more tell generals, items and cities apart, or they count down: such are all of a kind.
std::string kindOf(const Target& target)
{
    // Runs of one or two digits stay, longer ones go together with the sign that follows:
    // item_1024_3 becomes item_3, while cC4_6 stays as it is.
    std::string name;
    for (std::size_t at = 0; at < target.name.size();) {
        const auto end = std::min(target.name.find_first_not_of("0123456789", at), target.name.size());
        if (end - at < 3) name += target.name.substr(at, end - at + 1);
        at = end + 1;
    }
    // A target that is tapped by its name needs no label. Those tapped by coordinates may share a
    // name, so the label tells them apart, without digits, lest each new count make a new kind.
    const bool isItsOwnName = target.line.ends_with(target.name);
    std::string label = isItsOwnName ? "" : target.label;
    std::erase_if(label, [](unsigned char sign) { return std::isdigit(sign); });
    return currentScreen() + " " + name + " " + label;
}

// Scores kinds of targets by how little they were tried and by what they led to. The calls go in
// turn: pullsOf for a view, noteTap for the tap, then pullsOf for the view that follows, which
// ties the two together. Pointers lead into both maps, so nothing may be erased from them, and a
// container that moves its elements would leave the pointers dangling.
class Curiosity
{
public:
    // Of each target: he has seldom tried its kind, or it has led to where something is left to try.
    std::vector<double> pullsOf(const std::vector<Target>& reachable)
    {
        std::vector<std::string> kinds;
        std::map<std::string, int> counts;
        for (const Target& one : reachable)
            ++counts[kinds.emplace_back(kindOf(one))];
        // The kinds come sorted from the map, so the same set gives the same view in whatever
        // order the targets stood.
        std::string view;
        double strongest = 0;
        for (const auto& [kind, count] : counts) {
            view += kind;
            strongest = std::max(strongest, pullOf(known_[kind]));
        }
        double& promise = promises_[std::hash<std::string>()(view)] = strongest;
        // Only the first view after a tap is credited to it. As the pointer leads to the stored
        // promise, the pull of that kind sinks later on, when the view has been tried out.
        if (last_) std::exchange(last_, nullptr)->promise = &promise;

        std::vector<double> pulls;
        // Targets of one kind share its pull: ten untried cards get 0.1 each and together weigh as
        // much as a single untried button.
        for (const std::string& kind : kinds)
            pulls.push_back(pullOf(known_[kind]) / counts[kind]);
        return pulls;
    }

    void noteTap(const Target& target)
    {
        last_ = &known_[kindOf(target)];
        // Adds one only if the kind had no tries yet; walk compares the sum before and after to
        // learn whether something new was tapped.
        firstTaps += !last_->tries++;
    }
    void loseTrack() { last_ = nullptr; } // what he sees next has not come of his tap

    int firstTaps = 0;

private:
    struct Kind
    {
        int tries = 0;
        const double* promise = nullptr; // of the view that followed
    };
    // Untried gives 1, one try 0.25, two about 0.11. If the tap led to a view with something
    // untried, 0.4 takes the place of the 0.25; one view further away it is 0.16. As the factor is
    // below 1, two views that lead to each other cannot keep each other attractive.
    static double pullOf(const Kind& kind)
    {
        constexpr double fading = 0.4; // with each tap on the way
        return std::max(1 / std::pow(1.0 + kind.tries, 2), kind.promise ? fading * *kind.promise : 0);
    }

    std::map<std::string, Kind> known_;
    std::map<std::size_t, double> promises_;
    Kind* last_ = nullptr;
};

Curiosity curiosity;
std::vector<std::string> happenings;

class Wanderer
{
public:
    Wanderer(rt::Driver& driver, int seed) : driver_(driver), dice_(unsigned(seed)) {}

    // The length is counted in frames, not in turns, and the last deed may run beyond it.
    void walk(int frames)
    {
        for (const auto end = driver_.frames() + frames; driver_.frames() < end;) {
            auto reachable = targets();
            if (reachable.empty()) {
                lookForAWayOn();
                continue;
            }
            // Stands before the ways out are removed: a screen that offers nothing else is no dead
            // end, for choose can still wait or go back there.
            stuckSince_.reset();
            if (!happenings.empty() && driver_.frames() - lastHappening_ > framesBetweenHappenings) {
                letHappen();
                continue;
            }
            std::erase_if(reachable, leadsOut);
            const int tapsBefore = curiosity.firstTaps;
            act(choose(reachable));
            if (chance(haste)) continue;
            // What was tapped for the first time is always inspected, unless haste has cut the
            // turn short; what he knows already only now and then.
            if (curiosity.firstTaps > tapsBefore || chance(thoroughness))
                inspect();
            else
                act(rt::textOf("frames ", glanceFrames));
        }
    }

    std::set<std::string> screens;

private:
    // The standard's distributions differ between libraries, and a seed shall be the same walk everywhere.
    double share() { return double(dice_()) / (double(dice_.max()) + 1); }
    bool chance(double odds) { return share() < odds; }
    // Whole numbers from 0 up to but not including the limit, as share never reaches 1: below(9) -
    // 4 lies between -4 and 4.
    int below(double limit) { return int(share() * limit); }

    // The first roll that succeeds decides, so the order sets the real odds. Each roll uses up a
    // number of the dice: one more, one less or a different order changes the walk of every seed.
    std::string choose(const std::vector<Target>& reachable)
    {
        // Needed even if no tap follows, since it ties the last tap to the view that is here now.
        const auto pulls = curiosity.pullsOf(reachable);
        const bool isHomesick = driver_.frames() - lastOnTheMap_ > homesickAfter;
        const bool isAskedToGo =
            std::ranges::any_of(look(), [](const Seen& one) { return isOneOf(farewells, one.text); });
        if (TouchGuideManager::pointsAt && chance(0.7)) return "follow";
        if (currentScreen() == "CreateCustGeneral" && chance(0.2))
            return "tap CreateCustGeneral_next"; // the only way out
        if (isAskedToGo || chance(isHomesick ? 0.4 : 0.05)) return "back";
        if (InputText::activate() && chance(0.6))
            return chance(0.7) ? rt::textOf("type ", typed[below(std::size(typed))]) : "key 13";
        // The test for an empty list must come before the drag and the tap, which both pick from
        // it.
        if (reachable.empty() || chance(0.05)) return rt::textOf("frames ", 1 + below(60));
        if (chance(0.1)) return drag(reachable[std::size_t(below(double(reachable.size())))]);
        if (chance(0.01)) return rt::textOf("wheel ", below(9) - 4);
        return chance(currentScreen() == map ? 0.1 : 0.03) ? tapAnywhere() : tap(reachable, pulls);
    }

    // Moves along one axis only: the other coordinate stays that of the target.
    std::string drag(const Target& target)
    {
        const auto& stage = rt::Stage::instance();
        const bool isSideways = chance(0.4);
        const double x = isSideways ? below(stage.width()) : target.place.x;
        const double y = isSideways ? target.place.y : below(stage.height());
        return rt::textOf("drag ", target.place.x, " ", target.place.y, " ", x, " ", y, " ", 2 + below(8));
    }

    std::string tapAnywhere()
    {
        const auto& stage = rt::Stage::instance();
        const int x = below(stage.width()), y = below(stage.height());
        const auto isWayOut = [&](const Target& one) { return leadsOut(one) && one.box.contains(x, y); };
        // Asks for the targets anew, because the list that choose works with has lost its ways
        // out. If the point hits one of them, he waits for a frame instead.
        return std::ranges::any_of(targets(), isWayOut) ? "frames 1" : rt::textOf("tap ", x, " ", y);
    }

    // Draws in proportion to the pulls. With 1, 0.25 and 0.25 and a share of 0.8, left starts at
    // 1.2, falls to 0.2 and then below zero, so the second is taken. The bound keeps a rounding
    // error from running past the last one. The list must not be empty, and both must be in the
    // same order.
    std::string tap(const std::vector<Target>& reachable, const std::vector<double>& pulls)
    {
        double left = share() * std::accumulate(pulls.begin(), pulls.end(), 0.0);
        std::size_t chosen = 0;
        while (chosen + 1 < pulls.size() && (left -= pulls[chosen]) > 0)
            ++chosen;
        curiosity.noteTap(reachable[chosen]);
        return reachable[chosen].line;
    }

    // Rests first, so that the check does not judge a screen while it is still moving.
    void inspect()
    {
        act("rest");
        act("check");
    }

    void letHappen()
    {
        curiosity.loseTrack();
        // They take turns: of a, b and c this one plays a and leaves b, c, a for the next time.
        std::ranges::rotate(happenings, happenings.begin() + 1);
        for (const std::string& line : rt::split(happenings.back(), ";")) {
            steps_.add(rt::textOf(rt::trim(line), " # meanwhile"));
            // A line that fails ends this happening but not the walk. What lookAround throws does
            // end it.
            const bool holds =
                rt::attempt([&] { return PlayScript(driver_).playLine(std::string(rt::trim(line))), true; }, false);
            lookAround();
            if (!holds) break;
        }
        lastHappening_ = driver_.frames();
    }

    // Called again and again while nothing can be tapped. He waits a little first, as the game may
    // just be busy, and presses back only if that did not help. A change in the open screens
    // counts as progress and starts the half minute anew.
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

    // The step is noted before it is played, so that a crash within it finds it in the last words.
    // The check is left out, as it does nothing to the game.
    void act(const std::string& line)
    {
        const bool isInVain = stuckSince_ && rt::App::instance().now() - *stuckSince_ > toldOfDeadEndMs;
        if (line != "check" && !isInVain)
            steps_.add(line.starts_with("tap") ? line + " # on " + currentScreen() : line);
        const std::string screen = currentScreen();
        try {
            PlayScript(driver_).playLine(line);
        } catch (const rt::Error&) { // another screen may open while he waits for a button
            // An error counts only if the same screen is still the current one; otherwise the line
            // has lost its ground, and the walk goes on.
            if (currentScreen() == screen) throw;
        }
        lookAround();
    }

    // Runs after each deed and each line of a happening, and turns a bad state into an exception
    // that ends the walk. Errors reported before this walk do not count.
    void lookAround()
    {
        screens.insert(currentScreen());
        if (currentScreen() == map) lastOnTheMap_ = driver_.frames();
        if (driver_.frames() - lastOnTheMap_ > lostAfter) throw rt::Error("a dead end: no way leads back to the map");
        if (rt::reportedErrors() > errorsBefore_) throw rt::Error("an error was reported");
        if (rt::App::instance().isExiting()) throw rt::Error("the game has ended");
    }

    rt::Driver& driver_;
    std::mt19937 dice_;
    LastSteps steps_;
    // Members are initialised in the order in which they are declared: driver_ must stay above
    // these, and lastHappening_ before lastOnTheMap_. Both spans thus start with the walk.
    std::int64_t lastHappening_ = driver_.frames(), lastOnTheMap_ = lastHappening_;
    std::optional<std::int64_t> stuckSince_;
    const int errorsBefore_ = rt::reportedErrors();
};

} // namespace

// One happening may be several script lines, parted by semicolons. It stays for all later walks of
// the process.
void addHappening(const std::string& lines) { happenings.push_back(lines); }

// Puts the former drawing interval back on both ways out. After an exception the last steps are
// printed and the exception goes on to the caller; only a walk that ends well lists the screens it
// saw.
void wander(rt::Driver& driver, int frames, int seed)
{
    constexpr int drawEvery = 1400; // drawing can crash too, but it costs as much as 300 frames without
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
