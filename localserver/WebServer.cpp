#include "localserver/WebServer.h"

#include <httplib.h>
#include <poll.h>

namespace server {

namespace {

constexpr int patience = 5000;                // milliseconds without a byte from a client
constexpr std::size_t longestBody = 16 << 20; // unpacked

// What the answer in the making needs of its request, and the other way round. A request has its thread to itself.
thread_local httplib::Ranges askedRanges;
thread_local Fault fault;

// A connection that keeps the answer until it is whole, so that it can be spoilt.
class Line : public httplib::Stream
{
public:
    explicit Line(int socket) : socket_(socket) {}

    std::string answer;

    bool is_readable() const override { return waitFor(POLLIN, patience); }
    bool is_writable() const override { return true; }
    ssize_t read(char* to, std::size_t size) override { return is_readable() ? ::recv(socket_, to, size, 0) : -1; }
    ssize_t write(const char* from, std::size_t size) override
    {
        answer.append(from, size);
        return ssize_t(size);
    }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    int socket() const override { return socket_; }

    bool waitFor(short event, int milliseconds) const
    {
        pollfd wanted{socket_, event, 0};
        return ::poll(&wanted, 1, milliseconds) > 0;
    }

    void deliver() const
    {
        for (std::size_t sent = 0; sent < answer.size();) {
            if (!waitFor(POLLOUT, patience)) return;
            const auto count = ::send(socket_, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) return;
            sent += std::size_t(count);
        }
    }

private:
    int socket_;
};

void spoil(std::string& answer, Fault fault)
{
    const std::size_t body = std::min(answer.find("\r\n\r\n") + 4, answer.size()), length = answer.size() - body;
    if (fault == Fault::refuse) answer.clear();
    if (fault == Fault::cut) answer.resize(body + length / 2);
    if (fault == Fault::garble)
        for (std::size_t i = body + length / 3; i < answer.size(); i += 97)
            answer[i] = char(answer[i] ^ 0x55);
}

// A range that goes to the end has no second number.
void cutToRange(std::string& body, httplib::Response& response)
{
    if (askedRanges.size() != 1 || fault == Fault::noRange) return;
    const auto size = ssize_t(body.size());
    auto [first, last] = askedRanges[0];
    if (first < 0) first = std::max<ssize_t>(size - last, 0), last = -1;
    if (last < 0 || last >= size) last = size - 1;
    response.status = first <= last ? 206 : 416;
    response.set_header("Content-Range",
                        "bytes " +
                            (first <= last ? std::to_string(first) + "-" + std::to_string(last) : std::string("*")) +
                            "/" + std::to_string(size));
    body = first <= last ? body.substr(std::size_t(first), std::size_t(last - first + 1)) : "";
}

} // namespace

class WebServer::Http : public httplib::Server
{
public:
    explicit Http(WebServer& server) : server_(server)
    {
        set_payload_max_length(longestBody);
        // The library's own would let two servers listen on one port.
        set_socket_options([](int socket) {
            const int on = 1;
            ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        });
        new_task_queue = [] { return new httplib::ThreadPool(16); };
        Get(".*", [this](const auto& request, auto& response) { answer(request, "", response); });
        // Through a reader, since the library refuses forms above 8 KiB.
        Post(".*", [this](const auto& request, auto& response, const httplib::ContentReader& reader) {
            std::string body;
            bool fits = true;
            const bool isWhole = reader([&](const char* part, std::size_t size) {
                fits = body.size() + size <= longestBody;
                if (fits) body.append(part, size);
                return fits;
            });
            if (isWhole) return answer(request, std::move(body), response);
            response.status = !fits || response.status == 413 ? 413 : 400;
        });
    }

private:
    void answer(const httplib::Request& request, std::string body, httplib::Response& response)
    {
        WebRequest asked{.method = request.method, .path = request.path, .body = std::move(body), .form = {}};
        asked.form.insert(request.params.begin(), request.params.end());
        if (request.get_header_value("Content-Type").starts_with("application/x-www-form-urlencoded")) {
            httplib::Params form;
            httplib::detail::parse_query_text(asked.body, form);
            asked.form.insert(form.begin(), form.end());
        }
        auto answer = server_.ask(std::move(asked));
        fault = answer.fault;
        response.status = fault == Fault::status ? 500 : answer.status;
        if (fault == Fault::wrongLength) answer.body.resize(answer.body.size() / 2);
        if (response.status == 200) cutToRange(answer.body, response);
        response.set_content(std::move(answer.body), answer.type);
    }

    // In place of the library's own, for the sake of the faults. One request a connection.
    bool process_and_close_socket(int socket) override
    {
        Line line(socket);
        bool isClosed = false;
        fault = Fault::none;
        process_request(line, true, isClosed,
                        [](httplib::Request& request) { askedRanges = std::exchange(request.ranges, {}); });
        if (fault == Fault::stall) {
            while (!server_.isEnding_ && !line.waitFor(POLLIN, 50)) // readable: the client has closed
                continue;
        } else {
            spoil(line.answer, fault);
            line.deliver();
        }
        ::shutdown(socket, SHUT_RDWR);
        return httplib::detail::close_socket(socket) == 0;
    }

    WebServer& server_;
};

WebServer::WebServer(int port, std::function<void()> ring)
    : ring_(std::move(ring)),
      http_(std::make_unique<Http>(*this))
{
    if (port)
        port_ = http_->bind_to_port("127.0.0.1", port) ? port : 0;
    else
        port_ = http_->bind_to_any_port("127.0.0.1");
    if (port_ <= 0) throw rt::Error("no port for the web side");
    thread_ = std::thread([this] { http_->listen_after_bind(); });
}

WebServer::~WebServer()
{
    isEnding_ = true;
    take();
    answer([](const WebRequest&) { return WebAnswer{.status = 503}; });
    while (!http_->is_running())
        std::this_thread::yield(); // a server that has not begun to listen cannot be stopped
    http_->stop();
    thread_.join();
}

WebAnswer WebServer::ask(WebRequest request)
{
    std::future<WebAnswer> answer;
    {
        const std::lock_guard guard(lock_);
        if (isEnding_) return {.status = 503};
        waiting_.push_back({std::move(request), {}});
        answer = waiting_.back().answer.get_future();
    }
    ring_();
    return answer.get();
}

void WebServer::take()
{
    const std::lock_guard guard(lock_);
    std::ranges::move(waiting_, std::back_inserter(taken_));
    waiting_.clear();
}

void WebServer::answer(const std::function<WebAnswer(const WebRequest&)>& answerTo)
{
    for (auto& [request, answer] : std::exchange(taken_, {}))
        answer.set_value(answerTo(request));
}

} // namespace server
