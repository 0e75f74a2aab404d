// The whole tour, three times over in one process: how long each screen takes to open, its frame at rest, and what the
// last round adds to the memory. `bench/run tour Items` walks one family and tells of every stop.
//
// Each family gets a new world and player, who is prepared as the tour says and then brought to the end of the
// campaign. Some stops are closed to him, as the attack on a city that he owns. Those are walked again by one who owns
// as much but has the campaign before him, and what is closed even to that one, by the tour's own player.
#include "bench/LateGame.h"

#include "basic/play/Pace.h"
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "component/scrollArea/ScrollArea.h"
#include "core/Sections.h"
#include "runtime/app/Input.h"
#include "tests/play/tour/Tour.h"
#include "utils/Cookie.h"
#include "utils/events/TouchObjects.h"

#include <csignal>
#include <deque>
#include <malloc.h>
#include <numeric>
#include <sys/prctl.h>
#include <sys/wait.h>

using namespace game;

namespace {

constexpr int rounds = 3, framesAtRest = 4, slowestTold = 5;
constexpr double openingLimit = 100, frameLimit = 33;
constexpr std::size_t framesToOpen = 3; // the tap's own, the one that brings the server's answer, the one that shows it

enum Player
{
    atTheEnd,
    wealthy,
    asOnTheTour,
    nobody
};

// The best of the rounds.
struct Figures
{
    std::string title;
    Player player = atTheEnd; // the first who gets there
    double opening = 1e9, frame = 1e9;
};

// A world in which nothing has happened yet, as every family of the tour expects, on the same ports as the one before.
// It is the program itself: a copy of this process would take the client along. Its time begins like that of the tests,
// since some stops are open on one day of the month only.
class NewWorld
{
public:
    explicit NewWorld(const std::filesystem::path& state)
    {
        const auto program = Play::built() / "localserver", content = Play::content();
        const std::string port = std::to_string(20'000 + getpid() % 1000 * 10),
                          ahead = std::to_string(server::ServerProcess::firstMorning() - std::time(nullptr));
        std::filesystem::remove(state / "services.json");
        if (!(process_ = fork())) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            execl(program.c_str(), program.c_str(), "--content", content.c_str(), "--state", state.c_str(), "--port",
                  port.c_str(), "--clock", ahead.c_str(), "--control", "--fresh", nullptr);
            _exit(1);
        }
        for (; !std::filesystem::exists(state / "services.json"); usleep(2000))
            if (waitpid(process_, nullptr, WNOHANG)) throw rt::Error("the server does not start");
    }
    ~NewWorld()
    {
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }

private:
    pid_t process_;
};

class Walker : public LateGame
{
public:
    void prepare();
    void walk(const Tour& tour);

    std::map<const Stop*, Figures> figures;

private:
    void beginAs(Player player, const Tour& tour);
    void visit(const Stop& stop, Player player);
    void arrive(const Stop& stop);
    void measure(Figures& best);
    void loadPictures();
    void go(const std::string& lines);
    void seek(const std::string& name);
    bool scrollUntil(const std::function<bool()>& isInReach);
    void onFrame();

    std::optional<NewWorld> world_;
    Stopwatch sinceLastFrame_;
    std::deque<double> lastFrames_;
    double longestRun_ = 0; // of so many frames as a screen may take to open
};

void Walker::prepare()
{
    server.stop();
    world_.emplace(path / "realm");
    open();
    rt::App::instance().setDrawing(rt::handler(this, &Walker::onFrame));
    rt::Input::instance().addEventListener(rt::Input::mouseDown, // two taps open two screens
                                           rt::handler(this, [this] { lastFrames_.clear(); }));
    driver.setDrawEvery(1);
    rt::GpuTexture::decodesLate = true;
}

void Walker::onFrame()
{
    lastFrames_.push_back(sinceLastFrame_.ms());
    if (lastFrames_.size() > framesToOpen) lastFrames_.pop_front();
    longestRun_ = std::max(longestRun_, std::accumulate(lastFrames_.begin(), lastFrames_.end(), 0.0));
    loadPictures();
    sinceLastFrame_ = Stopwatch();
}

void Walker::walk(const Tour& tour)
{
    for (const Stop& stop : tour.stops)
        figures.try_emplace(&stop, Figures{.title = rt::textOf(tour.family, ": ", stop.screen, " ", stop.picture),
                                           .player = tour.beginsOnTheMap() ? atTheEnd : asOnTheTour});
    for (const Player player : {atTheEnd, wealthy, asOnTheTour}) {
        const auto isHis = [&](const Stop& stop) { return figures[&stop].player == player; };
        const auto end = std::find_if(tour.stops.rbegin(), tour.stops.rend(), isHis).base();
        if (end == tour.stops.begin()) continue;
        beginAs(player, tour);
        for (const Stop& stop : std::span(tour.stops.begin(), end)) // a stop may need what those before it have done
            if (figures[&stop].player <= player) visit(stop, player);
    }
}

void Walker::visit(const Stop& stop, Player player)
{
    Figures& best = figures[&stop];
    try {
        arrive(stop);
        if (best.player == player) measure(best);
        if (!stop.goesOn) go(stop.out + "\nuntil closed " + stop.screen + "\nhome");
    } catch (const std::exception& error) {
        if (best.player == player) best.player = Player(player + 1);
        if (best.player == nobody || !Trial::portion.empty()) std::printf("%s: %s\n", best.title.c_str(), error.what());
        act("home");
    }
}

void Walker::beginAs(Player player, const Tour& tour)
{
    if (UsrDtSystem::instance().running()) {
        const rt::Value users = rt::deepCopy(Cookie::users());
        for (const rt::Value user : users.items()) // the new world will know none of them
            Cookie::deleteAccount(rt::toText(user["account"]));
        UserData::cleanUser();
        act("until screen Login");
        world_.emplace(path / "realm");
    }
    if (!tour.beginsOnTheMap()) return;
    act("enter");
    if (player != asOnTheTour) fillMailbox(); // first, so that the letters of the tour lie on top
    go(tour.preparing + "\nhome");
    if (player != asOnTheTour) fillHoldings();
    if (player == atTheEnd) endCampaign();
}

// The count begins with the deed that opens the screen. What lies before it has stops of its own.
void Walker::arrive(const Stop& stop)
{
    longestRun_ = 0;
    for (const std::string& line : rt::split(stop.way, "\n")) {
        const bool isDeed = line.starts_with("tap ") || line.starts_with("open ") || line == "back";
        if (isDeed && !Sections::getSectionFromSecList(stop.screen)) {
            longestRun_ = 0;
            lastFrames_.clear();
        }
        go(line);
    }
    go("until screen " + stop.screen + (stop.isFleeting ? "\nframes 15" : "\nrest"));
}

// Nothing is drawn on the way. An opening is the longest run of frames in it, and the drawing of what it has come to.
void Walker::measure(Figures& best)
{
    const Stopwatch first;
    drawFrame();
    best.opening = std::min(best.opening, longestRun_ + first.ms());

    const Stopwatch atRest;
    for (int i = 0; i < framesAtRest; ++i) {
        driver.step();
        drawFrame();
    }
    best.frame = std::min(best.frame, atRest.ms() / framesAtRest);
}

// They do not count, but would wait for the next drawing: here, or where a screen takes a picture of what it covers.
// This one shows none of the layers.
void Walker::loadPictures()
{
    auto& gpu = rt::GpuStage::instance();
    const bool wasVisible = std::exchange(gpu.visible, false);
    drawFrame();
    gpu.visible = wasVisible;
}

void Walker::go(const std::string& lines)
{
    for (const std::string& line : rt::split(lines, "\n")) {
        const auto words = rt::split(line, " ");
        const double before = longestRun_;
        if (words.size() == 2 && words[0] == "tap") seek(words[1]);
        sinceLastFrame_ = Stopwatch();
        act(line);
        if (line.starts_with("control ") || line.starts_with("event ")) longestRun_ = before; // the server's work
    }
}

// His lists are longer than those that the tour was written for, and a screen may remember its tab from the last round.
void Walker::seek(const std::string& name)
{
    constexpr int patience = 60; // frames
    const auto isInReach = [&] { return bool(play::whereIs(name)); };
    if (play::waitFor(driver, isInReach, patience) || scrollUntil(isInReach)) return;
    for (const play::Target& target : play::targets()) {
        if (!target.name.starts_with("TFTab::")) continue;
        act(target.line + "\nrest");
        if (isInReach() || scrollUntil(isInReach)) return;
    }
}

bool Walker::scrollUntil(const std::function<bool()>& isInReach)
{
    for (const auto& touched : TouchObjects::areas()) {
        const rt::Ref area(dynamic_cast<ScrollArea*>(touched->instance));
        if (!area || !TouchObjects::whereToTap(touched)) continue;
        const bool isVertical = area->type() == ScrollType::VERTICAL;
        const auto scrollTo = [&](double place) { isVertical ? area->setItemY(-place) : area->setItemX(-place); };
        const double length = isVertical ? area->itemHeight() : area->itemWidth();
        const double step = (isVertical ? area->showHeight() : area->showWidth()) / 2;
        for (double place = 0; place < length - step; place += step) {
            scrollTo(place);
            driver.step(2);
            if (isInReach()) return true;
        }
        scrollTo(0);
    }
    return false;
}

double megabytesInUse() // the software GPU's too
{
    const auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

void tellSlowest(std::vector<Figures> all, double Figures::* figure, const char* what, double limit)
{
    std::ranges::sort(all, std::greater(), figure);
    for (int told = 0; const Figures& one : all)
        if (told++ < slowestTold || one.*figure > limit || !Trial::portion.empty())
            Trial::tell(rt::textOf("tour: ", what, ", ", one.title), one.*figure, limit, "ms");
}

void walkThrice()
{
    const auto walker = rt::make<Walker>();
    walker->prepare();
    std::array<double, rounds> megabytes{};
    for (double& after : megabytes) {
        for (const Tour* tour : Tour::all())
            if (tour->family.starts_with(Trial::portion)) walker->walk(*tour);
        after = megabytesInUse();
    }

    if (walker->figures.empty()) throw rt::Error("no family's name begins with " + Trial::portion);
    std::vector<Figures> reached;
    std::array<int, nobody + 1> stopsOf{};
    for (const auto& [stop, figures] : walker->figures) {
        ++stopsOf[figures.player];
        if (figures.player != nobody) reached.push_back(figures);
    }
    Trial::tell(rt::textOf("tour: stops not reached (", stopsOf[atTheEnd], " at the end, ", stopsOf[wealthy],
                           " before it, ", stopsOf[asOnTheTour], " by a beginner)"),
                stopsOf[nobody], 0, "");
    tellSlowest(reached, &Figures::opening, "opening", openingLimit);
    tellSlowest(reached, &Figures::frame, "a frame at rest", frameLimit);
    Trial::tell(rt::textOf("tour: the third round adds to ", int(megabytes[1]), " MB"),
                100 * (megabytes[2] / megabytes[1] - 1), 2, "%");
}

const Trial tour("tour", &walkThrice);

} // namespace
