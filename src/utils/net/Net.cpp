/*
 * Lines up web requests, hands them to a fixed set of loaders and passes the answers to the
 * requests' handlers. A request goes from addRequest into the waiting list, from there into an
 * idle loader, and returns through finish, which tells the answer or holds it back. Adding a
 * request and finishing one both try to start the next, so no timer or thread drives the queue.
 * Requests are refused until init has made the queue, but the domains and the relay can be set
 * before.
 */
#include "utils/net/Net.h"

#include "utils/net/NetLoader.h"

#include <deque>

namespace game {

namespace {

class Queue
{
public:
    explicit Queue(int loaderNum)
    {
        const auto finished = [this](const NetItem& item, NetAnswer answer) { finish(item, std::move(answer)); };
        // Runs once more than loaderNum says: 3 gives four loaders, the last of which also takes
        // the SINGLE requests.
        for (int i = 0; i <= loaderNum; ++i)
            loaders_.push_back(rt::make<NetLoader>(finished));
    }

    std::uint32_t add(NetItem item)
    {
        // 0 is the answer for a refused request, so the counter steps over it when it wraps
        // around.
        if (++lastId_ == 0) ++lastId_;
        const std::uint32_t id = item.id = lastId_;
        item.request.form = rt::deepCopy(item.request.form); // the caller may change it while the request waits
        if (item.has(NetItemStyle::MARK_DOMAIN)) item.domains = NetLoader::route().domains;
        waiting_.insert(item.has(NetItemStyle::UNSHIFT) ? waiting_.begin() : waiting_.end(), std::move(item));
        startNext();
        return id;
    }

    bool remove(std::uint32_t id)
    {
        // The stopped loader reports through finish, so the request's handler may run before this
        // returns.
        for (const auto& loader : loaders_)
            if (loader->item() && loader->item()->id == id) return loader->stop(cancelled), true;
        return std::erase_if(waiting_, [&](const NetItem& item) { return item.id == id; });
    }

    void clean()
    {
        const auto dies = [](const NetItem& item) { return !item.has(NetItemStyle::CLEAN_ALIVE); };
        for (NetItem& item : waiting_)
            item.isCleaned = dies(item); // so that no loader takes it up meanwhile
        for (const auto& loader : loaders_)
            if (loader->item() && dies(*loader->item())) loader->stop(cancelled);
        // Searches from the start each time, because finish starts requests and calls handlers
        // that may add or remove some, which makes iterators into the deque invalid.
        while (true) {
            const auto next = std::ranges::find_if(waiting_, &NetItem::isCleaned);
            if (next == waiting_.end()) return;
            const NetItem item = std::move(*next);
            waiting_.erase(next);
            finish(item, {.id = item.id, .text = cancelled});
        }
    }

    void setRespond(bool respond)
    {
        responds_ = respond;
        // A handler may hold the answers back again, so the flag is read anew before each one.
        while (responds_ && !held_.empty()) {
            // Moved out and popped before the handler runs, since that may come back into this
            // method.
            const auto [item, answer] = std::move(held_.front());
            held_.pop_front();
            tell(item, answer);
            startNext();
        }
    }

private:
    static constexpr const char* cancelled = "user cancle";

    // Strictly in order: a first request that has to wait holds up those behind it.
    void startNext()
    {
        const auto next = std::ranges::find_if_not(waiting_, &NetItem::isCleaned);
        if (next == waiting_.end()) return;
        // With loaders 0 to 3, a SINGLE request looks at 3 alone and waits while that is busy,
        // even if 0 is idle.
        const auto first = next->has(NetItemStyle::SINGLE) ? loaders_.end() - 1 : loaders_.begin();
        const auto loader = std::find_if(first, loaders_.end(), [](const auto& one) { return one->isIdle(); });
        if (loader == loaders_.end()) return;
        NetItem item = std::move(*next);
        waiting_.erase(next);
        (*loader)->load(std::move(item));
    }

    void finish(const NetItem& item, NetAnswer answer)
    {
        if (responds_)
            tell(item, answer);
        else
            held_.emplace_back(item, std::move(answer));
        // The loader has dropped its item before it reports, so it already counts as idle here.
        // Loading goes on even while answers are held back.
        startNext();
    }

    static void tell(const NetItem& item, const NetAnswer& answer)
    {
        rt::guarded("Net", [&] { item.progress(100); });
        rt::guarded("Net", [&] { item.handler(answer); });
    }

    std::vector<rt::Ref<NetLoader>> loaders_;
    std::deque<NetItem> waiting_;
    // In order of arrival, each with its request, because the loader no longer has it.
    std::deque<std::pair<NetItem, NetAnswer>> held_;
    std::uint32_t lastId_ = 0;
    bool responds_ = true;
};

std::unique_ptr<Queue>& queue()
{
    // The pointer is never destroyed, so code that runs while the program ends still finds it.
    static auto& one = *new std::unique_ptr<Queue>;
    return one;
}

} // namespace

void Net::init(int loaderNum)
{
    // A second call changes nothing, not even the number of loaders.
    if (!queue()) queue() = std::make_unique<Queue>(loaderNum);
}

std::uint32_t Net::addRequest(const rt::HttpRequest& request, NetDataType dataType, const Handler& handler, int style,
                              double timeOut, const rt::Handler<void(int percent)>& progress)
{
    if (!queue() || !handler) return 0;
    return queue()->add({.request = request,
                         .dataType = dataType,
                         .handler = handler,
                         .style = style,
                         .timeOut = timeOut,
                         .progress = progress});
}

bool Net::dltRequest(std::uint32_t id) { return queue() && queue()->remove(id); }

void Net::cleanQueue()
{
    if (queue()) queue()->clean();
}

void Net::setDomains(std::vector<std::string> domains) { NetLoader::route().domains = std::move(domains); }

void Net::setTransferUrl(std::string url) { NetLoader::route().transferUrl = std::move(url); }

void Net::setRespond(bool respond)
{
    if (queue()) queue()->setRespond(respond);
}

} // namespace game
