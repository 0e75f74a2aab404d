#include "localserver/WebServer.h"

#include "runtime/io/Address.h"
#include "runtime/value/Text.h"

#include <httplib.h>

namespace server {

namespace {

constexpr std::size_t longestBody = 2 << 20; // unpacked

std::map<std::string, std::string> readForm(std::string_view text) // "name=value&name=value"
{
    std::map<std::string, std::string> form;
    for (const std::string& field : rt::split(rt::replaceAll(text, "+", " "), "&")) {
        const auto name = std::string_view(field).substr(0, field.find('='));
        const auto value = std::string_view(field).substr(std::min(name.size() + 1, field.size()));
        form.emplace(rt::percentDecoded(name), rt::percentDecoded(value));
    }
    return form;
}

} // namespace

class WebServer::Http : public httplib::Server
{
public:
    explicit Http(WebServer& server) : server_(server)
    {
        set_payload_max_length(longestBody);
        set_keep_alive_max_count(1); // a connection that waits for its next request would keep a thread
        set_tcp_nodelay(true);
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
        if (request.get_header_value("Content-Type").starts_with("application/x-www-form-urlencoded"))
            asked.form.merge(readForm(asked.body));
        auto answer = server_.ask(std::move(asked));
        if (answer.status != 200) response.status = answer.status; // else the library says whether it is all or a part
        response.set_content(std::move(answer.body), answer.type);
    }

    WebServer& server_;
};

WebServer::WebServer(std::function<void()> ring) : ring_(std::move(ring)), http_(std::make_unique<Http>(*this))
{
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
