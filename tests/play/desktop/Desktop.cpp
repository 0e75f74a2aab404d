#include "tests/play/desktop/Desktop.h"

#include "basic/ApplicationConfigure.h"
#include "basic/StartUp.h"
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/Now.h"
#include "core/Sections.h"
#include "runtime/app/Facts.h"
#include "runtime/app/Timer.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "sections/Screens.h"
#include "sections/worldmap/MapWar.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "utils/styles/UIStyle.h"
#include "utils/user/UserData.h"

#include <grp.h>
#include <pwd.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <thread>

namespace fs = std::filesystem;
using namespace game;
using namespace std::chrono_literals;
using rt::Value;

namespace {

using Words = std::vector<std::string>;

constexpr auto glance = 150ms; // two frames and a little more

int become(const Words& words)
{
    std::vector<char*> all;
    for (const std::string& word : words)
        all.push_back(const_cast<char*>(word.c_str()));
    all.push_back(nullptr);
    return ::execvp(all[0], all.data());
}

void xdotool(Words words)
{
    words.insert(words.begin(), "xdotool");
    Process hand([&] { return become(words); });
    if (!comes([&] { return hand.result().has_value(); }) || hand.result() != 0) throw rt::Error("xdotool fails");
}

std::string outputOf(const char* command)
{
    char line[256] = "";
    FILE* const output = ::popen(command, "r");
    const std::string first = std::fgets(line, sizeof line, output) ? line : "";
    ::pclose(output);
    return std::string(rt::trim(first));
}

void giveUpRoot(const fs::path& writable)
{
    if (::getuid() != 0) return;
    const passwd* nobody = ::getpwnam("nobody");
    if (!nobody || ::chown(writable.c_str(), nobody->pw_uid, nobody->pw_gid) || ::setgroups(0, nullptr) ||
        ::setgid(nobody->pw_gid) || ::setuid(nobody->pw_uid))
        throw rt::Error("root cannot become nobody");
    ::unsetenv("TMPDIR"); // root's own is closed to others
}

// --- In the game's process

int framesShown = 0;
void countFrame() { ++framesShown; }

std::optional<rt::Point> whereIs(const std::string& name)
{
    return name.starts_with("city ") ? SLGDraw::getInstance().getCitySprXY(name.substr(5)) : play::whereIs(name);
}

Value sightOf(const std::string& name)
{
    const auto current = Sections::nearActSection();
    const Value sight = rt::record(
        {{"screen", current ? current->name().text() : ""}, {"uid", UserData::uid()}, {"dpi", UIStyle::dpi()}});
    sight.set("frame", framesShown);
    std::string texts, touches;
    for (const play::Seen& one : play::look())
        if (one.isReadable()) texts += rt::replaceAll(one.text, " ", "") + " ";
    sight.set("texts", texts);
    if (name == "?") {
        for (const play::Target& one : play::targets())
            touches += one.name + " ";
        sight.set("touches", touches);
    } else if (name == "season") {
        sight.set("secondsLeft", mapWar::in(UserData::pvpKey()).season().end() - now());
    } else if (const auto place = name.empty() ? std::nullopt : whereIs(name)) {
        const auto& stage = rt::Stage::instance();
        const rt::Rect window = stage.window(), shown = stage.outputRect();
        const double scale = shown.width / stage.width();
        sight.set("place",
                  rt::array({int(window.x + shown.x + place->x * scale), int(window.y + shown.y + place->y * scale)}));
    }
    return sight;
}

int questions; // the game's end of the line

void answer()
{
    char name[256];
    const auto length = ::recv(questions, name, sizeof name, MSG_DONTWAIT);
    if (length <= 0) return;
    const std::string sight = rt::json::write(sightOf(std::string(name + 1, name + length)));
    ::send(questions, sight.data(), sight.size(), MSG_NOSIGNAL);
}

int runGame(const Play& realm, const std::string& data)
{
    rt::Facts::instance().language = "zh-CN";
    rt::Facts::instance().dpi = 144; // a laptop's; the virtual screen tells none
    rt::File::setRoots(Play::content() / "app", realm.path / data);
    ApplicationConfigure::readServices(realm.path / "realm/services.json");
    rt::FontBook::instance().setTypeface(Play::content() / "app/fonts/LXGWWenKai-Regular.ttf");
    rt::Stage::instance().open({.title = data});
    rt::GpuStage::instance();
    enterScreens();
    StartUp::begin();
    rt::Timer listening(20, 0, rt::handler(&answer));
    listening.start();
    rt::App::instance().addEventListener(rt::App::frame, rt::handler(&countFrame));
    return rt::App::instance().run() + rt::reportedErrors();
}

} // namespace

bool comes(const std::function<bool()>& holds, std::chrono::seconds patience)
{
    for (const auto end = std::chrono::steady_clock::now() + patience; !holds(); std::this_thread::sleep_for(glance))
        if (std::chrono::steady_clock::now() > end) return false;
    return true;
}

// --- A process

Process::Process(const std::function<int()>& run) : id_(::fork())
{
    if (id_) return;
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);
    ::_exit(rt::guarded("a process of the test", run, 1) != 0);
}

Process::~Process()
{
    if (result()) return;
    ::kill(id_, SIGTERM);
    if (!comes([&] { return result().has_value(); })) ::kill(id_, SIGKILL);
}

std::optional<int> Process::result()
{
    if (int status = 0; !result_ && ::waitpid(id_, &status, WNOHANG) == id_) result_ = status;
    return result_;
}

// --- The desktop

Desktop::Desktop(const fs::path& pictures) : pictures_(fs::absolute(pictures))
{
    if (std::system("bash -ec '. setup/common.sh; install_packages tests/play/desktop/packages'"))
        throw rt::Error("the packages are missing");
    fs::remove_all(pictures_);
    fs::create_directories(pictures_);
    giveUpRoot(pictures_);

    const fs::path folder = frames_.emplace().path;
    for (const auto& [name, value] : {std::pair{"HOME", folder.c_str()},
                                      {"LC_ALL", "C.UTF-8"},
                                      {"SDL_VIDEODRIVER", "x11"},
                                      {"SDL_AUDIODRIVER", "dummy"}})
        ::setenv(name, value, true);
    screen_.emplace([&] { // without GLX, as many are that are reached by ssh -X
        return become({"sh", "-c",
                       rt::textOf("exec Xvfb -displayfd 1 -nolisten tcp -noreset -extension GLX -fbdir ~ -screen 0 ",
                                  2 * seatWidth, "x", seatHeight, "x24 >~/display")});
    });
    if (!comes([] { return !outputOf("cat ~/display 2>&-").empty(); })) throw rt::Error("the screen does not come");
    ::setenv("DISPLAY", (":" + outputOf("cat ~/display")).c_str(), true);
    manager_.emplace([&] { return become({"openbox", "--startup", "touch " + (folder / "managed").string()}); });
    if (!comes([&] { return fs::exists(folder / "managed"); })) throw rt::Error("the window manager does not come");
}

// The screen keeps what it shows in a file, whose last bytes are the pixels.
void Desktop::shoot(const std::string& name) const
{
    const auto picture = rt::make<rt::Bitmap>(2 * seatWidth, seatHeight);
    std::vector<std::uint32_t> pixels(picture->pixels().size() / 4);
    std::ifstream frame(frames_->path / "Xvfb_screen0", std::ios::binary);
    frame.seekg(-std::ssize(picture->pixels()), std::ios::end);
    frame.read(reinterpret_cast<char*>(pixels.data()), std::ssize(picture->pixels()));
    for (int i = 0; const std::uint32_t pixel : pixels)
        picture->setPixel(i % picture->width(), i / picture->width(), pixel | 0xFF000000), ++i;
    std::ofstream(pictures_ / (name + ".png"), std::ios::binary)
        << rt::textIn(rt::encodePng(*picture, rt::Packing::quick));
}

// --- A seat

Seat::Seat(const Play& realm, const std::string& data, int column)
{
    ::socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, line_.data());
    game_.emplace([&] {
        questions = line_[1];
        return runGame(realm, data);
    });
    ::close(line_[1]);
    play("screen Login");
    window_ = outputOf(("xdotool search --sync --name '^" + data + "$'").c_str());
    xdotool({"windowmove", window_, rt::textOf(column * Desktop::seatWidth), "0"});
}

Seat::~Seat() { ::close(line_[0]); }

void Seat::play(std::string_view lines)
{
    for (const std::string& line : rt::split(lines, "\n")) {
        const auto blank = std::min(line.find(' '), line.size());
        try {
            playLine(line.substr(0, blank), std::string(rt::trim(line.substr(blank))));
        } catch (const rt::Error& error) {
            throw rt::Error(line + ": " + error.text());
        }
    }
}

void Seat::playLine(const std::string& verb, const std::string& rest)
{
    const Words words = rt::split(rest, " ");
    if (verb == "screen") return waitUntil([&](const Value& sight) { return sight["screen"] == rest; });
    if (verb == "text")
        return waitUntil([&](const Value& sight) { return sight["texts"].text().find(rest) != rest.npos; });
    if (verb == "type" || verb == "key") return playLine("restore", ""), xdotool({verb, "--delay", "40", rest});
    if (verb == "resize") return xdotool({"windowsize", "--sync", window_, words.at(0), words.at(1)});
    if (verb == "minimise") return xdotool({"windowminimize", "--sync", window_});
    if (verb == "restore") return xdotool({"windowactivate", "--sync", window_});
    if (verb == "tap") return point(rest), xdotool({"click", "1"});
    if (verb != "wheel") throw rt::Error("no such verb");
    point(words.at(0));
    xdotool({"click", "--repeat", rt::replaceAll(words.at(1), "-", ""), words[1].starts_with('-') ? "4" : "5"});
}

void Seat::point(const std::string& name)
{
    const rt::Point place = placeOf(name);
    xdotool({"mousemove", rt::toText(place.x), rt::toText(place.y)});
}

void Seat::tapIfThere(const std::string& name)
{
    if (const Value place = ask(name)["place"]; place.truthy())
        xdotool({"mousemove", rt::toText(place[0]), rt::toText(place[1]), "click", "1"});
}

// On a busy machine nothing may have moved because no frame has passed.
rt::Point Seat::placeOf(const std::string& name)
{
    constexpr int stillGlances = 3, framesBetween = 2;
    Value place, frame = 0;
    int still = 0;
    waitUntil(
        [&](const Value& sight) {
            if (sight["frame"].number() < frame.number() + framesBetween) return false;
            frame = sight["frame"];
            const Value before = std::exchange(place, sight["place"]);
            still = place.truthy() && rt::deepEquals(place, before) ? still + 1 : 0;
            return still == stillGlances;
        },
        name);
    return {place[0].number(), place[1].number()};
}

void Seat::waitUntil(const std::function<bool(const Value&)>& holds, const std::string& name)
{
    if (!comes([&] { return holds(ask(name)); })) throw rt::Error("it does not come: " + rt::json::write(ask("?")));
}

Value Seat::ask(const std::string& name)
{
    std::string sight(1 << 16, 0);
    ::send(line_[0], (" " + name).c_str(), name.size() + 1, MSG_NOSIGNAL); // an empty message would read as the end
    const auto length = ::recv(line_[0], sight.data(), sight.size(), 0);
    if (length <= 0) throw rt::Error("the game has ended");
    return rt::json::parse(sight.substr(0, std::size_t(length)));
}

bool Seat::hasEndedWell()
{
    return comes([&] { return game_->result().has_value(); }) && game_->result() == 0;
}
