// The one queue of the client's web requests. It knows the web addresses of the current game server, tries them in turn
// where a request allows that, and answers every request that it took exactly once.
//
//     Net::addRequest({.address = url, .method = "POST", .form = fields}, NetDataType::TEXT,
//                     rt::handler(this, &Servers::onReply));
#pragma once

#include "runtime/io/Http.h"
#include "runtime/media/Bitmap.h"

namespace game {

enum class NetDataType
{
    TEXT,
    BINARY,
    BITMAPDATA
};

struct NetItemStyle // bits
{
    enum : int
    {
        UNSHIFT = 1,      // before all that wait
        DOMAIN = 2,       // the address goes on behind the web address of the current server
        SINGLE = 4,       // on the last loader only, and so one at a time
        DIRECT = 8,       // the time-out covers the decoding of a picture too
        CLEAN_ALIVE = 16, // survives cleanQueue()
        MARK_DOMAIN = 32  // keeps to the web addresses of now when the server changes meanwhile
    };
};

struct NetAnswer
{
    std::uint32_t id = 0;
    bool ok = false;
    std::string text = {}; // TEXT: the reply. Not ok: the reason, "time out", "user cancle" or the transport's own
    rt::Bytes bytes = {};
    rt::Ref<rt::Bitmap> picture = {};
};

class Net
{
public:
    using Handler = rt::Handler<void(const NetAnswer&)>;

    static void init(int loaderNum = 3); // and one more; requests are taken from now on

    // The request's id, or 0 when it is refused: before init(), or without a handler. Addresses that hold ".php" are
    // tried on every web address of the server; the time-out in milliseconds counts for each of them, and ends the
    // request. Progress is told in percent, and at the end, also of a failure, as 100.
    static std::uint32_t addRequest(const rt::HttpRequest& request, NetDataType dataType, const Handler& handler,
                                    int style = 0, double timeOut = 8000,
                                    const rt::Handler<void(int percent)>& progress = {});

    // False when there is no such request. One that waits ends in silence; one under way answers "user cancle" at once.
    static bool dltRequest(std::uint32_t id);
    static void cleanQueue(); // all of them answer "user cancle"

    static void setDomains(std::vector<std::string> domains);
    static void setTransferUrl(std::string url); // a relay that is tried after the last domain; none unless set
    static void setRespond(bool respond);        // false holds back all answers until it is true again
};

} // namespace game
