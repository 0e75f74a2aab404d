#include "localserver/WebServer.h"

#include "localserver/Doorkeeper.h"
#include "runtime/io/Address.h"
#include "runtime/value/Text.h"

#include <microhttpd.h>

namespace server {

namespace {

constexpr std::size_t longestBody = 2 << 20;
constexpr unsigned mostAtOnce = 600, patience = 3; // seconds without a byte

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

// "bytes=990-", "bytes=0-99" or "bytes=-10": from where to where, without the end. Nothing for another form.
std::optional<std::pair<std::size_t, std::size_t>> partOf(std::string_view range, std::size_t size)
{
    constexpr std::string_view unit = "bytes=";
    const auto dash = range.find('-');
    if (!range.starts_with(unit) || dash == range.npos || range.find(',') != range.npos) return {};
    const int from = rt::plainIndex(range.substr(unit.size(), dash - unit.size()));
    const int to = rt::plainIndex(range.substr(dash + 1));
    if (from < 0) return to < 0 ? std::nullopt : std::optional(std::pair(size - std::min(size, std::size_t(to)), size));
    return std::pair(std::size_t(from), to < 0 ? size : std::min(size, std::size_t(to) + 1));
}

} // namespace

struct WebServer::Call
{
    MHD_Connection* connection;
    WebRequest request = {};
    bool isTooLarge = false, isAsked = false;
    WebAnswer answer = {.status = 503};
    Fault fault = Fault::none;

    std::string header(const char* name) const
    {
        const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
        return value ? value : "";
    }
};

struct WebServer::Library
{
    static MHD_Result letIn(void* self, const sockaddr* client, socklen_t)
    {
        return isOfThisUser(*reinterpret_cast<const sockaddr_in*>(client), static_cast<WebServer*>(self)->door_)
                   ? MHD_YES
                   : MHD_NO;
    }

    static MHD_Result hear(void* self, MHD_Connection* connection, const char* path, const char* method, const char*,
                           const char* data, std::size_t* size, void** held)
    {
        auto& server = *static_cast<WebServer*>(self);
        auto* call = static_cast<Call*>(*held);
        if (!call) {
            if (!std::ranges::count(std::array{"GET", "HEAD", "POST"}, std::string_view(method))) return MHD_NO;
            if (MHD_lookup_connection_value(connection, MHD_HEADER_KIND, "Origin")) return MHD_NO; // a browser's page
            *held = call = &server.calls_.emplace_back(Call{connection, {.method = method, .path = path}});
            MHD_get_connection_values(connection, MHD_GET_ARGUMENT_KIND, &addArgument, &call->request.form);
            call->isTooLarge = !call->header("Content-Encoding").empty(); // who knows what it would unpack to
            return MHD_YES;
        }
        if (*size) {
            call->isTooLarge |= call->request.body.size() + *size > longestBody;
            if (!call->isTooLarge) call->request.body.append(data, *size);
            *size = 0;
            return MHD_YES;
        }
        if (call->isTooLarge) call->answer.status = 413;
        return call->isTooLarge || std::exchange(call->isAsked, true) || !ask(server, *call) ? reply(*call) : MHD_YES;
    }

    static void end(void* self, MHD_Connection*, void** held, MHD_RequestTerminationCode)
    {
        static_cast<WebServer*>(self)->calls_.remove_if([held](const Call& call) { return &call == *held; });
    }

private:
    static MHD_Result addArgument(void* form, MHD_ValueKind, const char* name, const char* value)
    {
        static_cast<std::map<std::string, std::string>*>(form)->emplace(name, value ? value : "");
        return MHD_YES;
    }

    // It rests until the loop has answered. False at the server's end, when nobody will.
    static bool ask(WebServer& server, Call& call)
    {
        if (call.header("Content-Type").starts_with("application/x-www-form-urlencoded"))
            call.request.form.merge(readForm(call.request.body));
        {
            const std::lock_guard guard(server.lock_);
            if (server.isEnding_) return false;
            MHD_suspend_connection(call.connection);
            server.waiting_.push_back(&call);
        }
        server.ring_();
        return true;
    }

    static MHD_Result reply(Call& call)
    {
        auto& [status, type, body] = call.answer;
        std::string range = call.fault == Fault::noRange || status != 200 ? "" : call.header("Range");
        const std::size_t size = body.size();
        if (const auto part = partOf(range, size)) {
            const auto [from, to] = *part;
            status = from < to ? 206 : 416;
            range = from < to ? rt::textOf("bytes ", from, "-", to - 1, "/", size) : rt::textOf("bytes */", size);
            body = from < to ? body.substr(from, to - from) : "";
        } else {
            range.clear();
        }
        if (!spoil(call)) return MHD_NO;

        MHD_Response* response =
            call.fault == Fault::cut
                ? MHD_create_response_from_callback(body.size(), body.size(), &half, &call, nullptr)
                : MHD_create_response_from_buffer(body.size(), body.data(), MHD_RESPMEM_MUST_COPY);
        MHD_add_response_header(response, "Content-Type", type.c_str());
        MHD_add_response_header(response, "Accept-Ranges", "bytes");
        MHD_add_response_header(response, "Connection", "close"); // or a client would repeat what has failed on purpose
        if (!range.empty()) MHD_add_response_header(response, "Content-Range", range.c_str());
        const MHD_Result result = MHD_queue_response(call.connection, unsigned(status), response);
        MHD_destroy_response(response);
        return result;
    }

    // False when the connection is to end without an answer.
    static bool spoil(Call& call)
    {
        std::string& body = call.answer.body;
        if (call.fault == Fault::status) call.answer.status = 500;
        if (call.fault == Fault::wrongLength) body.resize(body.size() / 2);
        if (call.fault == Fault::garble)
            for (std::size_t i = body.size() / 3; i < body.size(); i += 97)
                body[i] = char(body[i] ^ 0x55);
        return call.fault != Fault::refuse && call.fault != Fault::stall;
    }

    static ssize_t half(void* held, std::uint64_t from, char* to, std::size_t most)
    {
        const std::string& body = static_cast<const Call*>(held)->answer.body;
        if (from >= body.size() / 2) return MHD_CONTENT_READER_END_WITH_ERROR;
        return ssize_t(body.copy(to, std::min(most, body.size() / 2 - from), from));
    }
};

WebServer::WebServer(int socket, std::function<void()> ring, Faults* faults)
    : door_(socket),
      ring_(std::move(ring)),
      faults_(faults)
{
    daemon_ = MHD_start_daemon(MHD_USE_EPOLL_INTERNAL_THREAD | MHD_ALLOW_SUSPEND_RESUME, 0, &Library::letIn, this,
                               &Library::hear, this, MHD_OPTION_LISTEN_SOCKET, socket, MHD_OPTION_CONNECTION_LIMIT,
                               mostAtOnce, MHD_OPTION_CONNECTION_TIMEOUT, patience, MHD_OPTION_NOTIFY_COMPLETED,
                               &Library::end, this, MHD_OPTION_END);
    if (!daemon_) throw rt::Error("the web side cannot begin");
}

WebServer::~WebServer()
{
    {
        const std::lock_guard guard(lock_);
        isEnding_ = true;
    }
    take();
    for (Call* call : stalled_)
        MHD_resume_connection(call->connection);
    for (Call* call : taken_)
        MHD_resume_connection(call->connection);
    MHD_stop_daemon(daemon_); // which closes the socket too
}

void WebServer::take()
{
    const std::lock_guard guard(lock_);
    std::ranges::move(waiting_, std::back_inserter(taken_));
    waiting_.clear();
}

void WebServer::answer(const std::function<WebAnswer(const WebRequest&)>& answerTo)
{
    while (!taken_.empty()) {
        Call* call = taken_.front();
        if (faults_ && !call->request.path.starts_with("/control"))
            call->fault = faults_->ofAddress(call->request.path);
        call->answer = answerTo(call->request);
        taken_.erase(taken_.begin()); // not before: if that throws, all of them wait for the end
        if (call->fault == Fault::stall)
            stalled_.push_back(call);
        else
            MHD_resume_connection(call->connection);
    }
}

} // namespace server
