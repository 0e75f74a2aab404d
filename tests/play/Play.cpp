#include "tests/play/Play.h"

#include "localserver/Password.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"

#include <fcntl.h>
#include <httplib.h>
#include <sys/file.h>

namespace fs = std::filesystem;

namespace {

constexpr std::int64_t longestWay = 600; // seconds, to a kept realm: its clock must not go back

std::int64_t morning() { return server::ServerProcess::firstMorning(); }

void copyGame(const fs::path& from, const fs::path& to)
{
    fs::create_directories(to);
    for (const char* folder : {"realm", "player"})
        fs::copy(from / folder, to / folder, fs::copy_options::recursive);
}

bool isFresh(const fs::path& stamp)
{
    if (!fs::exists(stamp)) return false;
    const auto made = fs::last_write_time(stamp);
    for (const fs::path& source :
         {Play::built() / "vermilion", Play::built() / "test_play", Play::content() / "made-by-content"})
        if (fs::last_write_time(source) > made) return false;
    return true;
}

struct Lock // tests run side by side
{
    explicit Lock(const fs::path& file) : handle(::open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600))
    {
        ::flock(handle, LOCK_EX);
    }
    ~Lock() { ::close(handle); }
    const int handle;
};

// Below those that the system hands out by itself, and others than the tests beside this one take.
int portOfThisProcess()
{
    constexpr int lowest = 10'000, portsEach = 4, places = 5000;
    return lowest + ::getpid() % places * portsEach;
}

server::Options optionsIn(const fs::path& folder, const fs::path& served, int port = 0)
{
    server::passwordCost = 16; // or a third of a short test would go into hashing
    return {.content = served, .state = folder / "realm", .port = port, .isControlled = true};
}

const fs::path& filledAfter(const std::string& lines, const fs::path& folder)
{
    const auto kept = Play::built() / "realms" / rt::textOf(rt::digest::crc32(rt::bytesOf(lines)), "-", morning());
    fs::create_directories(kept.parent_path());
    const Lock lock(kept.string() + ".lock");
    if (!isFresh(kept / "lines")) {
        fs::remove_all(kept);
        Play first;
        if (first.play(lines) != 0 || !first.server.stop()) throw rt::Error("the way there fails: " + first.output());
        copyGame(first.path, kept);
        std::ofstream(kept / "lines") << lines;
    }
    copyGame(kept, folder);
    rt::File::setRoots(folder / "app", folder / "data");
    return folder;
}

} // namespace

Play::Play(const fs::path& served) : server(optionsIn(path, served)) {}

Play::Play(const After& past)
    : server(optionsIn(filledAfter(past.lines, path), content()), server::allFeatures(), morning() + longestWay)
{}

Play::Play(OnFixedPorts) : server(optionsIn(path, content(), portOfThisProcess())) {}

std::string Play::inQuotes(const fs::path& file)
{
    std::string quoted = " '";
    for (const char sign : file.string())
        quoted += sign == '\'' ? "'\\''" : std::string(1, sign);
    return quoted + "' ";
}

int Play::play(std::string_view lines, const std::string& options) const
{
    put("script", lines);
    const int result =
        std::system((command(path / "script", options) + " >" + inQuotes(path / "output") + "2>&1").c_str());
    return result ? result : int(output().find(unloadable) != std::string::npos);
}

std::string Play::command(const std::string& script, const std::string& options) const
{
    // Pictures get their memory in large pages, and the software GPU draws without threads of its own: both save
    // processor time.
    constexpr auto thrift = "env GLIBC_TUNABLES=glibc.malloc.hugetlb=1 LP_NUM_THREADS=0";
    return thrift + inQuotes(built() / "vermilion") + "--content" + inQuotes(content() / "app") + "--data" +
           inQuotes(path / "player") + "--services" + inQuotes(path / "realm/services.json") + "--script" +
           inQuotes(script) + options;
}

fs::path Play::appWith(const rt::Value& channel) const
{
    fs::create_directories(path / "app");
    for (const auto& part : fs::directory_iterator(content() / "app"))
        fs::create_symlink(part, path / "app" / part.path().filename());
    std::ifstream file(path / "app/config.obj");
    const rt::Value configuration = rt::json::parse(std::string(std::istreambuf_iterator<char>(file), {}));
    for (const auto& [key, value] : channel.entries())
        configuration.set(key, value);
    fs::remove(path / "app/config.obj");
    put("app/config.obj", rt::json::write(configuration));
    return path / "app";
}

std::string Play::web() const { return rt::replaceFirst(server.services()["RESOURCE_SERVERS"][0].text(), "/res", ""); }

std::string Play::ask(const std::string& path, std::optional<std::string> sent) const
{
    httplib::Client client(web());
    client.set_read_timeout(std::chrono::minutes(1));
    const auto answer = sent ? client.Post(path, *sent, "text/plain") : client.Get(path);
    if (!answer) throw rt::Error("the server does not answer " + path);
    if (answer->status != 200) throw rt::Error(path + " " + sent.value_or("") + ": " + answer->body);
    return answer->body;
}

rt::Value Play::log() const { return rt::json::parse(ask("/control/log")); }

std::string Play::output() const
{
    std::ifstream file(path / "output");
    return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<std::string> Play::told(std::string_view begin) const
{
    auto lines = rt::split(output(), "\n");
    std::erase_if(lines, [&](const std::string& line) { return !line.starts_with(begin); });
    return lines;
}
