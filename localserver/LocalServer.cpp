#include "localserver/LocalServer.h"

#include "localserver/Doorkeeper.h"
#include "localserver/JsonFile.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

#include <arpa/inet.h>
#include <chrono>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/stat.h>
#include <unistd.h>

namespace server {

using rt::File;

namespace {

constexpr std::size_t mostSessions = 256; // a process may mostly open 1,024 files
constexpr int mostAtOnce = 64;            // of those who wait at a door
constexpr auto servicesFile = "services.json", portsFile = "ports.json";

// Listens on this machine only. Port 0 takes a free one.
std::pair<int, int> listenOn(int port)
{
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0), on = 1;
    ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    if (::bind(socket, plain, length) || ::listen(socket, SOMAXCONN) || ::getsockname(socket, plain, &length)) {
        ::close(socket);
        throw rt::Error("port " + std::to_string(port) + " cannot be opened");
    }
    return {socket, ntohs(address.sin_port)};
}

// A data folder gets the zone in which it begins. Those from before there was a choice keep the game's own, as do
// tests.
void keepTimeZone(bool isOld)
{
    const File file = File::beside("zone.json");
    const rt::Value kept = rt::attempt([&] { return readJson(file); }, {});
    const int hours = kept["hours"].isInt() ? rt::toInt(kept["hours"]) : isOld ? 8 : Clock::machineTimeZone();
    Clock::setTimeZone(hours);
    if (!kept["hours"].isInt()) writeJson(file, rt::record({{"hours", hours}}));
}

std::int64_t secondsSinceStart()
{
    return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

} // namespace

Bell::Bell() : socket_(::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {}
Bell::~Bell() { ::close(socket_); }

void Bell::ring() const
{
    const std::uint64_t one = 1;
    [[maybe_unused]] const auto written = ::write(socket_, &one, sizeof one);
}

void Bell::hush() const
{
    std::uint64_t rings;
    [[maybe_unused]] const auto cleared = ::read(socket_, &rings, sizeof rings);
}

// The folders have to be known before anything is read.
World LocalServer::makeWorld(const Options& options, const std::vector<const Feature*>& features)
{
    File::setRoots(options.content, options.state);
    File::beside(servicesFile).remove(); // whoever waits for it waits for the new one
    std::vector<File> kept = {File::beside("accounts.json")};
    for (const auto& row : gameServers())
        kept.push_back(File::beside("server" + std::to_string(row.ids.front()) + ".json"));
    for (const File& file : kept)
        options.isFresh ? void(file.remove()) : void(::chmod(file.path().c_str(), S_IRUSR | S_IWUSR));
    ::umask(S_IRWXG | S_IRWXO); // nobody else reads what the server keeps
    keepTimeZone(options.isControlled || kept[1].exists());
    return World(features, options.isControlled, options.ahead);
}

LocalServer::LocalServer(const Options& options, const std::vector<const Feature*>& features)
    : world_(makeWorld(options, features))
{
    world_.save(); // who cannot save has to say so before anybody comes
    open(options.port, options.isControlled);
}

LocalServer::~LocalServer()
{
    web_.reset();
    for (const Door& door : doors_)
        ::close(door.socket);
}

// Without a port it takes those that it had the last time, as far as they are free: so a client that is still running
// finds a server that has been started again.
void LocalServer::open(int port, bool isControlled)
{
    const File file = File::beside(portsFile);
    const rt::Value former = rt::attempt([&] { return readJson(file); }, {}), taken = rt::record();
    const auto take = [&](const rt::Key& door, const std::function<int(int)>& listenAt) {
        const int wanted = port ? port++ : rt::toInt(former[door]);
        try {
            taken.set(door, listenAt(wanted));
        } catch (const rt::Error&) {
            if (port) throw;
            taken.set(door, listenAt(0));
        }
        return rt::toInt(taken[door]);
    };
    take("web", [&](int at) {
        const auto [socket, opened] = listenOn(at);
        web_ = std::make_unique<WebServer>(socket, [this] { bell_.ring(); }, isControlled ? &world_.faults : nullptr);
        return opened;
    });
    std::map<int, int> ports;
    for (const auto& realm : world_.realms)
        ports[realm->id()] = take(rt::textOf("server", realm->id()), [&](int at) {
            const auto [socket, opened] = listenOn(at);
            doors_.push_back({socket, realm.get()});
            return opened;
        });
    if (!rt::deepEquals(former, taken)) writeJson(file, taken);
    const int web = rt::toInt(taken["web"]);
    endpoints_ = std::make_unique<Endpoints>(world_, web, ports);
    reception_.downloads = "http://127.0.0.1:" + std::to_string(web) + "/package/";
    writeJson(File::beside(servicesFile), endpoints_->services());
}

void LocalServer::end()
{
    isEnding_ = true;
    bell_.ring();
}

// No answer leaves before its change is saved. When that fails the server ends, and nobody has heard of the change.
// What came before a request of the tests is heard and answered before it: once that one has its answer, nothing is
// under way.
void LocalServer::run()
{
    auto second = secondsSinceStart();
    while (!isEnding_) {
        waitForWork();
        web_->take();
        reception_.hashing.tell();
        hear();
        saveAndSend();
        web_->answer([&](const WebRequest& request) {
            if (request.path.starts_with("/control")) settle();
            auto answer = endpoints_->answer(request);
            world_.save();
            return answer;
        });
        if (const auto now = secondsSinceStart(); std::exchange(second, now) != now && !world_.clock.isStopped())
            rt::guarded("localserver", [&] { world_.everySecond(); });
        sweep();
        saveAndSend();
    }
    for (Session& session : world_.sessions)
        reception_.leave(session);
    world_.save();
    for (const auto& realm : world_.realms)
        realm->tidy();
}

void LocalServer::waitForWork()
{
    std::vector<pollfd> wanted = {{bell_.socket(), POLLIN, 0}};
    for (const Door& door : doors_)
        wanted.push_back({door.socket, POLLIN, 0});
    for (const Session& session : world_.sessions)
        if (!session.isHeld)
            wanted.push_back({session.socket(), short(session.hasOutput() ? POLLIN | POLLOUT : POLLIN), 0});
    ::poll(wanted.data(), nfds_t(wanted.size()), 1000);
    bell_.hush();
}

void LocalServer::hear()
{
    for (Session& session : world_.sessions)
        session.read([&](const game::Block& block) { reception_.take(session, block); });
    for (const Door& door : doors_)
        for (int i = 0; i < mostAtOnce && welcome(door); ++i)
            continue;
}

void LocalServer::settle()
{
    while (!reception_.hashing.isIdle()) {
        reception_.hashing.finish();
        hear(); // what those had to wait with
    }
    saveAndSend();
}

void LocalServer::saveAndSend()
{
    world_.save();
    for (Session& session : world_.sessions)
        if (session.hasOutput() && !session.isOver()) session.write();
}

// False when nobody waits there.
bool LocalServer::welcome(const Door& door)
{
    sockaddr_in client{};
    socklen_t length = sizeof client;
    const int socket =
                  ::accept4(door.socket, reinterpret_cast<sockaddr*>(&client), &length, SOCK_NONBLOCK | SOCK_CLOEXEC),
              on = 1;
    if (socket < 0) return false;
    if (!isOfThisUser(client, door.socket)) return ::close(socket) == 0;
    if (world_.sessions.size() >= mostSessions && !makeRoom()) return ::close(socket) == 0;
    ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    world_.sessions.emplace_back(socket, *door.realm);
    return true;
}

// The first to go is who has come least far, and of those the oldest. A player stays.
bool LocalServer::makeRoom()
{
    const auto rank = [](const Session& session) { return std::pair(session.isOver(), session.stage); };
    Session& least = *std::ranges::min_element(world_.sessions, {}, rank);
    if (least.isOver() || least.stage == Session::player) return false;
    least.hangUp();
    return true;
}

void LocalServer::sweep()
{
    for (auto session = world_.sessions.begin(); session != world_.sessions.end();) {
        if (session->isOver() && !session->isHeld) {
            reception_.leave(*session);
            session = world_.sessions.erase(session);
        } else {
            ++session;
        }
    }
}

} // namespace server
