#include "localserver/WebDoor.h"

#include "runtime/value/Text.h"

#include <arpa/inet.h>
#include <cerrno>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

namespace server {

namespace {

constexpr std::size_t mostCalls = 128, longestHead = 64 << 10, longestBody = 2 << 20, mostUnread = 1 << 20;
constexpr std::chrono::seconds patience{5}; // for a whole request, and for each piece of an answer
constexpr int tickMs = 100;

void prepare(int socket)
{
    const int on = 1;
    ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    ::fcntl(socket, F_SETFL, O_NONBLOCK);
}

// Appends what has arrived. False when the other side has ended the connection.
bool receive(int socket, std::string& text)
{
    std::array<char, 64 << 10> chunk;
    const auto got = ::recv(socket, chunk.data(), chunk.size(), 0);
    if (got > 0) text.append(chunk.data(), std::size_t(got));
    return got > 0 || (got < 0 && (errno == EAGAIN || errno == EINTR));
}

// Takes away what could be sent.
bool send(int socket, std::string& text)
{
    if (text.empty()) return true;
    const auto sent = ::send(socket, text.data(), text.size(), MSG_NOSIGNAL);
    if (sent > 0) text.erase(0, std::size_t(sent));
    return sent >= 0 || errno == EAGAIN || errno == EINTR;
}

// Of a request whose head is complete: with its body. Nothing for one that is not taken here, or whose end cannot be
// told from its head: the web side would wait for it.
std::optional<std::size_t> lengthOf(std::string_view request, std::size_t head)
{
    constexpr std::string_view field = "\r\ncontent-length:";
    const std::string lower = rt::lowerCase(request.substr(0, head));
    const bool isPost = lower.starts_with("post ");
    if (!isPost && !lower.starts_with("get ") && !lower.starts_with("head ")) return {};
    if (lower.find("\r\ntransfer-encoding") != lower.npos) return {};
    const auto found = lower.find(field);
    if (found == lower.npos) return isPost ? std::nullopt : std::optional(head);
    const auto begin = found + field.size();
    if (lower.find(field, begin) != lower.npos) return {};
    const int body = rt::plainIndex(rt::trim(lower.substr(begin, lower.find('\r', begin) - begin)));
    return body < 0 || std::size_t(body) > longestBody ? std::nullopt : std::optional(head + std::size_t(body));
}

} // namespace

struct WebDoor::Call
{
    explicit Call(int client) : client(client) { prepare(client); }
    Call(const Call&) = delete;
    ~Call()
    {
        ::close(client);
        if (server >= 0) ::close(server);
    }

    bool hasMore() const { return server >= 0 && !isAnswered && answer.size() < mostUnread; } // to say

    const int client;
    int server = -1; // once the request is whole
    std::string request, answer;
    bool isAnswered = false, isOver = false;
    Clock::time_point until = Clock::now() + patience;
};

WebDoor::WebDoor(int socket, int port) : socket_(socket), port_(port), thread_([this] { run(); }) {}

WebDoor::~WebDoor()
{
    isEnding_ = true;
    ::shutdown(socket_, SHUT_RDWR); // which ends the wait for a client
    thread_.join();
    ::close(socket_);
}

void WebDoor::run()
{
    while (!isEnding_) {
        wait();
        for (Call& call : calls_)
            call.server < 0 && !call.isAnswered ? hear(call) : carry(call);
        std::erase_if(calls_, [now = Clock::now()](const Call& call) { return call.isOver || call.until < now; });
        welcome();
    }
}

void WebDoor::wait()
{
    std::vector<pollfd> wanted = {{socket_, POLLIN, 0}};
    const auto add = [&](int socket, bool isToHear, bool isToSay) {
        wanted.push_back({socket, short((isToHear ? POLLIN : 0) | (isToSay ? POLLOUT : 0)), 0});
    };
    for (const Call& call : calls_) {
        add(call.client, true, !call.answer.empty());
        if (call.hasMore()) add(call.server, true, !call.request.empty());
    }
    ::poll(wanted.data(), nfds_t(wanted.size()), calls_.empty() ? -1 : tickMs);
}

// The first to make room is who has not said yet what he wants, and of those the oldest.
void WebDoor::welcome()
{
    const int client = ::accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
    if (client < 0) return;
    if (calls_.size() >= mostCalls) {
        const auto silent = std::ranges::find_if(calls_, [](const Call& call) { return call.server < 0; });
        calls_.erase(silent == calls_.end() ? calls_.begin() : silent);
    }
    calls_.emplace_back(client);
}

void WebDoor::hear(Call& call) const
{
    call.isOver = !receive(call.client, call.request);
    const auto end = call.request.find("\r\n\r\n");
    if (end == call.request.npos) {
        call.isOver |= call.request.size() > longestHead;
        return;
    }
    const std::size_t head = end + 4;
    const auto length = lengthOf(call.request, head);
    if (!length) {
        call.answer = "HTTP/1.1 413 Payload Too Large\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
        call.isAnswered = true;
    } else if (call.request.size() >= *length) {
        call.request.resize(*length);
        handOn(call);
    }
}

void WebDoor::handOn(Call& call) const
{
    call.server = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    prepare(call.server);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(port_));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    ::connect(call.server, reinterpret_cast<sockaddr*>(&address), sizeof address);
}

// The request to the web side, and its answer to the client.
void WebDoor::carry(Call& call)
{
    std::string ignored; // whatever else the client says
    const bool isHeard = receive(call.client, ignored);
    if (call.hasMore()) call.isAnswered = !send(call.server, call.request) || !receive(call.server, call.answer);
    const std::size_t unsent = call.answer.size();
    const bool isTaken = send(call.client, call.answer);
    const bool isWaiting = call.answer.empty() && !call.isAnswered; // the web side takes the time that it needs
    if (isWaiting)
        call.until = Clock::time_point::max();
    else if (call.answer.size() < unsent || call.until == Clock::time_point::max())
        call.until = Clock::now() + patience;
    call.isOver = !isHeard || !isTaken || (call.server >= 0 && call.isAnswered && call.answer.empty());
}

} // namespace server
