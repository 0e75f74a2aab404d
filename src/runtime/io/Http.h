// Requests over HTTP and HTTPS. No cookies, no cache, and nothing is decompressed.
//
//     rt::HttpRequest request{.address = "https://...", .method = "POST", .form = rt::record({{"uid", 5}})};
//     call_ = rt::http(request, rt::handler(this, &Window::onReply));
//
// The request is read at the call; the caller may change it at once. The reply comes exactly once, in a later turn.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace rt {

struct HttpRequest
{
    std::string address;
    std::string method = "GET"; // or "POST"
    std::vector<std::pair<std::string, std::string>> headers = {};

    // What is sent: the members of a record as form fields, in their order (GET puts them into the address), or else
    // the body as it is. A field that is null is sent without a value.
    Value form = {};
    Bytes body = {};
    std::string contentType = "application/octet-stream";

    bool confidential = false; // tokens and names: refused over plain HTTP, except to this machine
};

struct HttpReply
{
    bool ok = false;   // the whole answer is here, and its status is below 400
    int status = 0;    // 0 if no answer came
    Bytes bytes;       // the whole body, also of a status that is not ok; empty if it did not come whole
    std::string error; // why it is not ok; never holds the address, since it may be logged

    std::string text() const; // as UTF-8, without a byte-order mark
};

// Dropping it stops nothing: a request may be started and forgotten.
class HttpCall final : public Counted
{
public:
    explicit HttpCall(std::uint32_t number) : number_(number) {}
    void close(); // nothing is heard of it any more; harmless when it has ended

private:
    std::uint32_t number_;
};

// The first progress comes right after the headers and before any reply, so the announced size (0 if there is none) can
// be had by closing the call there. Later ones are merged to one a turn. An error page makes no progress.
Ref<HttpCall> http(const HttpRequest& request, const Handler<void(const HttpReply&)>& done,
                   const Handler<void(double loaded, double total)>& progress = {});

int httpCallsUnderWay();

} // namespace rt
