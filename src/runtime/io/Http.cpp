/*
 * Runs HTTP requests as curl transfers on the network thread and brings the results back to the
 * main thread. http() builds a Transfer, gives it to Network and files the handlers under its
 * number in calls(), the main thread's table. The Transfer checks the address before the start and
 * again before a request goes out, gathers the body, and posts progress and the reply as jobs that
 * look the number up. Closing a call removes its entry, so whatever is still on its way finds
 * nobody to tell.
 */
#include "runtime/io/Http.h"

#include "runtime/app/App.h"
#include "runtime/io/Address.h"
#include "runtime/io/Network.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

#include <arpa/inet.h>

namespace rt {

namespace {

// The main thread's half of a call.
struct Waiting
{
    Handler<void(const HttpReply&)> done;
    Handler<void(double, double)> progress;
};

// Made with new and not deleted, so the table is still there for calls closed while the program
// ends.
std::unordered_map<std::uint32_t, Waiting>& calls()
{
    static auto& all = *new std::unordered_map<std::uint32_t, Waiting>;
    return all;
}

void deliver(std::uint32_t number, const HttpReply& reply)
{
    // Taken out before done() runs, so a handler may close this call without effect or start
    // another one.
    const auto call = calls().extract(number);
    if (call) guarded("Http", [&] { call.mapped().done(reply); });
}

void deliverProgress(std::uint32_t number, double loaded, double total)
{
    const auto call = calls().find(number);
    if (call == calls().end()) return;
    const auto progress = call->second.progress; // it may close the call
    guarded("Http", [&] { progress(loaded, total); });
}

using Url = std::unique_ptr<CURLU, void (*)(CURLU*)>;

Url parsed(const std::string& address)
{
    Url url(curl().url(), curl().url_cleanup);
    // c_str() would end at a null character, and a shorter address than the given one would be
    // checked and called.
    const bool isWhole = address.find('\0') == std::string::npos;
    if (!isWhole || curl().url_set(url.get(), CURLUPART_URL, address.c_str(), CURLU_URLENCODE)) url.reset();
    return url;
}

std::string partOf(const Url& url, CURLUPart part)
{
    char* text = nullptr;
    // A part that is missing gives an empty text, like one that is empty. A text that did come
    // belongs to the caller and goes back through curl's own free().
    if (curl().url_get(url.get(), part, &text, 0)) return {};
    const std::unique_ptr<char, void (*)(void*)> owned(text, curl().free);
    return text;
}

bool isThisMachine(const std::string& host)
{
    in_addr ip{};
    // The first byte decides, so the whole 127 block counts. An IPv6 host comes from curl with its
    // brackets on, hence the form below.
    if (inet_pton(AF_INET, host.c_str(), &ip) == 1) return ntohl(ip.s_addr) >> 24 == 127;
    return host == "[::1]" || lowerCase(host) == "localhost";
}

// A proxy from the environment must not come between the program and its own machine.
const std::string& withoutProxy()
{
    static const std::string hosts = [] {
        const char* lower = std::getenv("no_proxy");
        const char* upper = std::getenv("NO_PROXY");
        const std::string given = lower ? lower : upper ? upper : "";
        return given == "*" ? given : "localhost,127.0.0.0/8,::1," + given;
    }();
    return hosts;
}

// A record with uid 5 and a null q becomes "uid=5&q=".
std::string encodedForm(const Value& form)
{
    std::string all;
    for (const auto& [name, value] : form.entries()) {
        if (!all.empty()) all += '&';
        all += percentEncoded(name.text()) + '=';
        if (!value.isNothing()) all += percentEncoded(toText(value));
    }
    return all;
}

bool fitsInLine(std::string_view text)
{
    // A line break would end the header and begin another one. Without the cast, bytes of UTF-8
    // above 0x7F would be negative where char is signed, and would be refused as well.
    return std::ranges::none_of(text, [](char sign) { return std::uint8_t(sign) < ' ' || sign == 0x7F; });
}

// How much of a reply has come. At most one report is on its way to the main thread.
struct Progress
{
    std::atomic<std::size_t> loaded = 0;
    std::atomic<bool> isPosted = false;
    double total = 0; // settled before the first report
};

class Transfer final : public NetworkTask
{
public:
    Transfer(const HttpRequest& request, bool reportsProgress);
    ~Transfer() override { curl().slist_free_all(headers_); }

    bool finished(CURLcode result) override;
    // Network drops the task right after this, so the reply has to be posted here.
    void late() override { finished(CURLE_OPERATION_TIMEDOUT); }

private:
    template <class Setting>
    void set(CURLoption option, Setting setting)
    {
        curl().easy_setopt(easy, option, setting);
    }
    void limit();
    void listen();

    // These give the reason why it cannot be done, or nothing.
    std::string prepare(const HttpRequest& request);
    std::string refusal(const Url& address);

    static int onRequest(void* self, char*, char*, int, int);
    static std::size_t onHeader(char* line, std::size_t, std::size_t size, void* self);
    static int onMoved(void* self, curl_off_t, curl_off_t loaded, curl_off_t, curl_off_t sent);
    static std::size_t onBody(char* data, std::size_t, std::size_t size, void* self);

    void alive() { deadline = std::chrono::steady_clock::now() + patience_; }
    std::string header(const char* name) const;
    void headersEnded();
    bool take(const char* data, std::size_t size);
    void report();

    std::size_t largestReply_ = 0;
    std::chrono::milliseconds patience_{};
    // It begins at -1, so that the first call of onMoved() counts as movement even with 0 bytes
    // and starts the deadline.
    curl_off_t moved_ = -1; // bytes in both directions
    bool isConfidential_ = false;
    bool isSecure_ = false; // an address on the way was HTTPS
    // curl copies neither this text nor the list of headers, so both must stay unchanged until the
    // transfer is over.
    std::string sent_;
    curl_slist* headers_ = nullptr;

    HttpReply reply_;
    std::shared_ptr<Progress> progress_; // none if nobody asked for it
};

Transfer::Transfer(const HttpRequest& request, bool reportsProgress) : isConfidential_(request.confidential)
{
    if (reportsProgress) progress_ = std::make_shared<Progress>();
    limit();
    listen();
    // finished() keeps a reason found here and does not replace it with curl's own words.
    reply_.error = prepare(request); // without an address, the transfer fails at once
}

void Transfer::limit()
{
    const auto& settings = Network::instance().settings;
    largestReply_ = settings.largestReply;
    set(CURLOPT_CONNECTTIMEOUT_MS, long(settings.connectMs));
    // This limits silence, not the whole duration: a long download may go on for as long as bytes
    // keep moving.
    patience_ = std::chrono::milliseconds(settings.silentMs);
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOPROXY, withoutProxy().c_str());
    // The system's folder of certificates stays in force beside this file.
    if (!settings.authority.empty()) set(CURLOPT_CAINFO, settings.authority.c_str());
}

// onMoved() is called only while CURLOPT_NOPROGRESS is off. The headers of a proxy's CONNECT are
// held back, or onHeader() would take their blank line for the end of the server's headers.
void Transfer::listen()
{
    for (const auto data : {CURLOPT_PREREQDATA, CURLOPT_HEADERDATA, CURLOPT_WRITEDATA, CURLOPT_XFERINFODATA})
        set(data, this);
    set(CURLOPT_PREREQFUNCTION, &Transfer::onRequest);
    set(CURLOPT_HEADERFUNCTION, &Transfer::onHeader);
    set(CURLOPT_WRITEFUNCTION, &Transfer::onBody);
    set(CURLOPT_XFERINFOFUNCTION, &Transfer::onMoved);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
}

// The address is set last, so an early return leaves the transfer without one and nothing is sent.
std::string Transfer::prepare(const HttpRequest& request)
{
    const bool isPost = request.method == "POST";
    if (!isPost && request.method != "GET") return "the method is neither GET nor POST";

    const Url url = parsed(request.address);
    const std::string form = encodedForm(request.form);
    // The form is encoded already, so it is added without CURLU_URLENCODE, which would encode its
    // percent signs again. A query "a=1" and the form "uid=5" give "a=1&uid=5". If the address
    // could not be parsed, curl declines the empty handle, and refusal() names the reason.
    if (!isPost && !form.empty()) curl().url_set(url.get(), CURLUPART_QUERY, form.c_str(), CURLU_APPENDQUERY);
    if (const auto reason = refusal(url); !reason.empty()) return reason;

    auto headers = request.headers;
    if (isPost) {
        const bool isForm = request.form.isRecord();
        sent_ = isForm ? form : std::string(textIn(request.body));
        headers.emplace_back("Content-Type", isForm ? "application/x-www-form-urlencoded" : request.contentType);
        headers.emplace_back("Expect", ""); // large bodies go out without asking first
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(sent_.size()));
        set(CURLOPT_POSTFIELDS, sent_.data());
    }
    for (const auto& [name, value] : headers) {
        const std::string line = name + ": " + value;
        if (!fitsInLine(line)) return "a header holds control characters";
        headers_ = curl().slist_append(headers_, line.c_str());
    }
    set(CURLOPT_HTTPHEADER, headers_);
    set(CURLOPT_URL, partOf(url, CURLUPART_URL).c_str());
    return {};
}

// Not a pure check: it remembers in isSecure_ that HTTPS was met, and the addresses have to come
// in the order they are visited. HTTP followed by HTTPS passes, but a plain HTTP address after
// that is refused.
std::string Transfer::refusal(const Url& address)
{
    if (!address) return "the address cannot be read";
    const std::string scheme = partOf(address, CURLUPART_SCHEME);
    if (scheme == "https") {
        isSecure_ = true;
        return {};
    }
    if (scheme != "http") return "the address is neither HTTP nor HTTPS";
    if (isSecure_) return "sent on from HTTPS to plain HTTP";
    if (isConfidential_ && !isThisMachine(partOf(address, CURLUPART_HOST))) return "too confidential for plain HTTP";
    return {};
}

// Connected, and about to ask: for the first address or one that the server sends us on to.
int Transfer::onRequest(void* data, char*, char*, int, int)
{
    auto* const self = static_cast<Transfer*>(data);
    const char* address = nullptr;
    curl().easy_getinfo(self->easy, CURLINFO_EFFECTIVE_URL, &address);
    // An abort at this point comes before the request's headers and body have left. A check that
    // passes leaves the error empty, as finished() needs it for a good reply.
    self->reply_.error = self->refusal(parsed(address ? address : ""));
    return self->reply_.error.empty() ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

std::size_t Transfer::onHeader(char* line, std::size_t, std::size_t size, void* data)
{
    auto* const self = static_cast<Transfer*>(data);
    self->alive();
    // A blank line ends a block of headers. Interim answers and redirects have such blocks too,
    // which headersEnded() sorts out.
    const bool isLast = *line == '\r' || *line == '\n';
    if (isLast && self->progress_) self->headersEnded();
    return size;
}

int Transfer::onMoved(void* data, curl_off_t, curl_off_t loaded, curl_off_t, curl_off_t sent)
{
    auto* const self = static_cast<Transfer*>(data);
    // curl calls this at intervals even when nothing moves, so only a changed sum renews the
    // deadline: 100 loaded and 20 sent make 120, and another 120 does not count.
    if (std::exchange(self->moved_, loaded + sent) != loaded + sent) self->alive();
    return 0;
}

void Transfer::headersEnded()
{
    long status = 0;
    curl().easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    // A 302 with a Location is followed, so its length says nothing about the body to come. A 304
    // without one is the final answer and is reported.
    const bool goesOn = status < 200 || (status / 100 == 3 && !header("Location").empty());
    if (goesOn) return;
    // Without progress_, neither this nor the body of the error page is reported.
    if (status >= 400) return progress_.reset();
    progress_->total = std::max(0.0, finiteOr(header("Content-Length"), 0));
    report();
}

std::string Transfer::header(const char* name) const
{
    curl_header* found = nullptr;
    // The -1 asks for the last request, so headers of the addresses before a redirect are not
    // found.
    return curl().easy_header(easy, name, 0, CURLH_HEADER, -1, &found) ? "" : found->value;
}

std::size_t Transfer::onBody(char* data, std::size_t, std::size_t size, void* self)
{
    // Taking fewer bytes than were given makes curl end the transfer with a write error.
    return static_cast<Transfer*>(self)->take(data, size) ? size : 0;
}

bool Transfer::take(const char* data, std::size_t size)
{
    curl_off_t announced = 0;
    curl().easy_getinfo(easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &announced);
    const auto length = reply_.bytes.size() + size;
    // A reply announced as too large is refused at its first piece. Without an announcement curl
    // gives -1, and the count of what has come decides.
    if (length > largestReply_ || announced > curl_off_t(largestReply_)) {
        reply_.error = "the reply is too large";
        return false;
    }
    // An exception must not pass through curl's C code, so a lack of memory becomes false, and the
    // transfer ends.
    const bool hasRoom =
        attempt([&] { return reply_.bytes.insert(reply_.bytes.end(), data, data + size), true; }, false);
    if (hasRoom && progress_) report();
    return hasRoom;
}

void Transfer::report()
{
    // Stored before the flag is looked at: if a report is still on its way, it will read this
    // newer count. Pieces of 10, 20 and 30 bytes that come within one turn make one report of 60.
    // The job shares ownership of the Progress, since the Transfer may be gone when it runs.
    progress_->loaded = reply_.bytes.size();
    if (progress_->isPosted.exchange(true)) return;
    Network::instance().post([number = number, progress = progress_] {
        progress->isPosted = false; // before reading, so that nothing that comes now is left out
        deliverProgress(number, double(progress->loaded), progress->total);
    });
}

bool Transfer::finished(CURLcode result)
{
    long status = 0;
    curl().easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    reply_.status = int(status);
    if (result != CURLE_OK) {
        // A reason noted on the way, such as a reply that is too large, says more than curl's
        // general text. The part of the body that did come is dropped, whereas a 404 that came
        // whole keeps its page.
        if (reply_.error.empty()) reply_.error = curl().easy_strerror(result);
        reply_.bytes = {};
    } else if (status >= 400) {
        reply_.error = "the server answered " + std::to_string(status);
    }
    reply_.ok = reply_.error.empty();
    // The reply is moved away, so this may run only once for a transfer. Returning false makes
    // Network drop the task.
    Network::instance().post([number = number, reply = std::move(reply_)] { deliver(number, reply); });
    return false;
}

} // namespace

// The rule that refusal() applies to a confidential request, for asking beforehand. An address
// that cannot be parsed gives false.
bool keepsSecrets(const std::string& address)
{
    const Url url = parsed(address);
    const std::string scheme = url ? partOf(url, CURLUPART_SCHEME) : "";
    return scheme == "https" || (scheme == "http" && isThisMachine(partOf(url, CURLUPART_HOST)));
}

std::string HttpReply::text() const
{
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    const auto all = textIn(bytes);
    return toUtf8(all.starts_with(mark) ? all.substr(mark.size()) : all);
}

void HttpCall::close()
{
    // Only the first close() of a call that is still open finds an entry, so Network is not
    // bothered for one that has ended.
    if (calls().erase(number_)) Network::instance().close(number_);
}

Ref<HttpCall> http(const HttpRequest& request, const Handler<void(const HttpReply&)>& done,
                   const Handler<void(double loaded, double total)>& progress)
{
    // The transfer may be over before its handlers are filed below, but its news is heard in a
    // later turn of this thread, so they are there in time.
    const auto number = Network::instance().start(std::make_unique<Transfer>(request, bool(progress)));
    calls().emplace(number, Waiting{done, progress});
    return make<HttpCall>(number);
}

int httpCallsUnderWay() { return int(calls().size()); }

} // namespace rt
