#include "localserver/FaultyLine.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

namespace server {

namespace {

constexpr int atOnce = 16;

struct Connection
{
    explicit Connection(int opened) : socket(opened)
    {
        const int on = 1;
        ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        const timeval patience{5, 0}; // with a client that does not listen
        ::setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    }
    Connection(const Connection&) = delete;
    ~Connection() { ::close(socket); }

    const int socket;
};

int connectTo(int port)
{
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    ::connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address);
    return socket;
}

std::string receive(int socket)
{
    std::string piece(65536, '\0');
    piece.resize(std::size_t(std::max<ssize_t>(::recv(socket, piece.data(), piece.size(), 0), 0)));
    return piece;
}

void send(int socket, std::string_view text)
{
    while (!text.empty()) {
        const auto count = ::send(socket, text.data(), text.size(), MSG_NOSIGNAL);
        if (count <= 0) return;
        text.remove_prefix(std::size_t(count));
    }
}

std::string_view addressIn(std::string_view request) // "GET /res/a1 HTTP/1.1"
{
    request.remove_prefix(std::min(request.find(' ') + 1, request.size()));
    return request.substr(0, request.find(' '));
}

void leaveOut(std::string& request, std::string_view header)
{
    const auto line = request.find("\r\n" + std::string(header) + ": ");
    if (line < request.find("\r\n\r\n")) request.erase(line, request.find("\r\n", line + 2) - line);
}

void spoil(std::string& answer, Fault fault)
{
    const std::size_t body = std::min(answer.find("\r\n\r\n") + 4, answer.size()), length = answer.size() - body;
    if (answer.empty()) return;
    switch (fault) {
    case Fault::refuse:
    case Fault::stall: return answer.clear();
    case Fault::status: answer.replace(answer.find(' ') + 1, 3, "500"); return;
    case Fault::cut: return answer.resize(body + length / 2);
    case Fault::garble:
        for (std::size_t i = body + length / 3; i < answer.size(); i += 97)
            answer[i] = char(answer[i] ^ 0x55);
        return;
    case Fault::wrongLength:
        answer.resize(body + length / 2);
        leaveOut(answer, "Content-Length");
        answer.insert(answer.find("\r\n"), "\r\nContent-Length: " + std::to_string(length / 2));
        return;
    default: return;
    }
}

} // namespace

FaultyLine::FaultyLine(int socket, int port, Faults& faults) : socket_(socket), port_(port), faults_(faults)
{
    ::fcntl(socket_, F_SETFL, 0); // accept() waits
    for (int i = 0; i < atOnce; ++i)
        threads_.emplace_back([this] {
            while (!isEnding_)
                if (const int client = ::accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC); client >= 0) serve(client);
        });
}

FaultyLine::~FaultyLine()
{
    isEnding_ = true;
    ::shutdown(socket_, SHUT_RDWR); // no accept() waits any longer
    for (auto& thread : threads_)
        thread.join();
    ::close(socket_);
}

std::string FaultyLine::hear(int client) const
{
    pollfd wanted{client, POLLIN, 0};
    while (!isEnding_)
        if (::poll(&wanted, 1, 50) != 0) return receive(client);
    return "";
}

// Each connection brings one request.
void FaultyLine::serve(int socket)
{
    const Connection client(socket);
    std::string request;
    while (request.find("\r\n\r\n") == std::string::npos) {
        const std::string piece = hear(client.socket);
        if (piece.empty()) return;
        request += piece;
    }
    const auto address = addressIn(request);
    const Fault fault = address.starts_with("/control") ? Fault::none : faults_.ofAddress(address);
    if (fault == Fault::noRange) leaveOut(request, "Range");
    if (fault != Fault::none) leaveOut(request, "Accept-Encoding"); // half of what is packed would be nothing

    const Connection server(connectTo(port_));
    send(server.socket, request);
    std::string answer; // only one that has to be spoilt waits until it is whole
    for (std::array<pollfd, 2> ends{{{client.socket, POLLIN, 0}, {server.socket, POLLIN, 0}}};;) {
        ::poll(ends.data(), ends.size(), -1);
        if (ends[0].revents) {
            const std::string more = receive(client.socket);
            send(server.socket, more);
            if (more.empty()) {
                ::shutdown(server.socket, SHUT_WR);
                ends[0].fd = -1;
            }
        }
        if (ends[1].revents) {
            const std::string piece = receive(server.socket);
            if (piece.empty()) break;
            fault == Fault::none ? send(client.socket, piece) : void(answer += piece);
        }
    }
    if (fault == Fault::stall)
        while (!hear(client.socket).empty()) // until the client gives up
            continue;
    spoil(answer, fault);
    send(client.socket, answer);
}

} // namespace server
