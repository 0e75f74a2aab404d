// The one thread behind HTTP and sockets. Its tasks hold plain data only; what they find goes back as news.
#pragma once

#include "runtime/io/Curl.h"
#include "runtime/value/Counted.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace rt {

// A transfer or a connection. It is made on the main thread and lives on the network thread from its start on. There
// the functions below are called; each tells whether the task goes on.
class NetworkTask
{
public:
    NetworkTask();
    virtual ~NetworkTask();
    NetworkTask(const NetworkTask&) = delete;
    NetworkTask& operator=(const NetworkTask&) = delete;

    virtual bool finished(CURLcode result) = 0; // libcurl is done with it
    virtual bool work() { return true; }        // the socket may have something to read or room to write
    virtual bool leave() { return false; }      // its owner closed it and wants to hear nothing more
    virtual void late() {}                      // its deadline has passed, and with it the task

    std::uint32_t number = 0;
    CURL* easy;
    curl_waitfd socket{CURL_SOCKET_BAD, 0, 0}; // one of its own, beside libcurl's
    std::optional<std::chrono::steady_clock::time_point> deadline;
    std::optional<std::chrono::steady_clock::time_point> next; // at which it wants to work without any news
};

class Network
{
public:
    static Network& instance();

    // For tasks that are made from now on.
    struct Settings
    {
        int connectMs = 30'000; // HTTP, with the TLS handshake
        int silentMs = 120'000; // HTTP, without a byte in either direction
        std::size_t largestReply = 256 << 20;
        std::string authority; // a file of certificates that are trusted besides the system's
        int socketConnectMs = 5'000;
        int unheardMs = 30'000;   // sockets, for what was sent and never confirmed: an unplugged cable tells nobody
        int silentLineMs = 4'000; // sockets, likewise, before their owner hears of it
        int lingerMs = 2'000;     // for what was written before a close
    };
    Settings settings;

    std::uint32_t start(std::unique_ptr<NetworkTask> task);                 // gives its number, never 0
    void tell(std::uint32_t number, std::function<bool(NetworkTask&)> job); // nothing happens if it has ended
    void close(std::uint32_t number);
    std::uint64_t ordersGiven() const { return ordersGiven_; } // by these three

    // --- News for the main thread, from the network's. It comes in a later turn, in order, unless it is held back:
    // then only hear() brings it, and no answer comes sooner on a quick machine.
    void post(std::function<void()> news);
    void holdNews() { isNewsHeld_ = true; }
    bool hear(double ms); // waits for some, so many real milliseconds at most; false once the program exits

private:
    friend Network& singleton<Network>();
    Network();
    ~Network() = default;

    struct Order
    {
        std::uint32_t number;
        std::unique_ptr<NetworkTask> task; // a new one, or else
        std::function<bool(NetworkTask&)> job;
    };
    using Tasks = std::map<std::uint32_t, std::unique_ptr<NetworkTask>>;

    void give(Order order);
    void hearAll();
    void end(); // at the program's exit: transfers are dropped, connections closed

    // On the network thread
    void run();
    void takeOrders();
    void leaveAll();
    void finishTransfers();
    void workOnSockets();
    void dropLate();
    void wait();
    Tasks::iterator drop(Tasks::iterator task);

    std::uint32_t lastNumber_ = 0;
    std::uint64_t ordersGiven_ = 0;
    std::mutex lock_;
    std::vector<Order> orders_;               // under the lock
    std::vector<std::function<void()>> news_; // under the lock, too
    std::condition_variable newsPosted_;
    bool isNewsHeld_ = false;
    std::atomic<bool> isEnding_ = false;
    CURLM* multi_;
    Tasks tasks_; // the network thread's own
    std::thread thread_;
};

} // namespace rt
