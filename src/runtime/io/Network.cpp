#include "runtime/io/Network.h"

#include "runtime/app/App.h"

#include <csignal>

namespace rt {

using Clock = std::chrono::steady_clock;

NetworkTask::NetworkTask() : easy(curl().easy_init())
{
    if (!easy) throw Error("no network transfer can be made");
    curl().easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl().easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl().easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // else ending a task waits for a name that is being looked up
}

NetworkTask::~NetworkTask() { curl().easy_cleanup(easy); }

Network& Network::instance() { return singleton<Network>(); }

Network::Network()
{
    curl().global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl().multi_init();
    // Registered after OpenSSL's own clean-up, so it runs before it: the thread must not use what is gone.
    std::atexit([] { instance().end(); });

    // No signal is for this thread. Above all, writing to a peer that has gone must not end the program.
    sigset_t all, before;
    sigfillset(&all);
    pthread_sigmask(SIG_SETMASK, &all, &before);
    thread_ = std::thread([this] { run(); });
    pthread_sigmask(SIG_SETMASK, &before, nullptr);
}

// --- The main thread's side

std::uint32_t Network::start(std::unique_ptr<NetworkTask> task)
{
    if (++lastNumber_ == 0) ++lastNumber_;
    task->number = lastNumber_;
    give({lastNumber_, std::move(task), {}});
    return lastNumber_;
}

void Network::tell(std::uint32_t number, std::function<bool(NetworkTask&)> job)
{
    give({number, nullptr, std::move(job)});
}

void Network::close(std::uint32_t number)
{
    tell(number, [](NetworkTask& task) { return task.leave(); });
}

void Network::give(Order order)
{
    ++ordersGiven_;
    {
        const std::lock_guard held(lock_);
        orders_.push_back(std::move(order));
    }
    curl().multi_wakeup(multi_);
}

bool Network::hear(double ms)
{
    if (App::instance().isExiting()) return false;
    {
        std::unique_lock held(lock_);
        newsPosted_.wait_for(held, std::chrono::duration<double, std::milli>(ms), [this] { return !news_.empty(); });
    }
    hearAll();
    return true;
}

void Network::hearAll()
{
    std::vector<std::function<void()>> all;
    {
        const std::lock_guard held(lock_);
        all.swap(news_);
    }
    for (auto& news : all) {
        if (App::instance().isExiting()) return;
        guarded("Network", news);
        news = nullptr; // what it holds ends with it
    }
}

void Network::end()
{
    isEnding_ = true;
    curl().multi_wakeup(multi_);
    thread_.join();
}

// --- The network thread's side

void Network::post(std::function<void()> news)
{
    {
        const std::lock_guard held(lock_);
        news_.push_back(std::move(news));
    }
    newsPosted_.notify_one();
    App::instance().post([] {
        auto& network = instance();
        if (!network.isNewsHeld_) network.hearAll();
    });
}

void Network::run()
{
    while (true) {
        const bool isEnding = isEnding_;
        takeOrders();
        if (isEnding) leaveAll();
        int running = 0;
        curl().multi_perform(multi_, &running);
        workOnSockets(); // first: what a server said on a socket before it answered a request is heard before that
        finishTransfers();
        dropLate();
        if (isEnding && tasks_.empty()) return;
        wait();
    }
}

void Network::takeOrders()
{
    std::vector<Order> orders;
    {
        const std::lock_guard held(lock_);
        orders.swap(orders_);
    }
    for (Order& order : orders) {
        if (order.task) {
            curl().multi_add_handle(multi_, order.task->easy);
            tasks_.emplace(order.number, std::move(order.task));
        } else if (const auto task = tasks_.find(order.number); task != tasks_.end() && !order.job(*task->second)) {
            drop(task);
        }
    }
}

void Network::leaveAll()
{
    for (auto task = tasks_.begin(); task != tasks_.end();)
        task = task->second->leave() ? std::next(task) : drop(task);
}

void Network::finishTransfers()
{
    int left = 0;
    while (const CURLMsg* message = curl().multi_info_read(multi_, &left)) {
        NetworkTask* task = nullptr;
        const CURLcode result = message->data.result; // the message goes with its handle
        curl().easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &task);
        if (task->finished(result))
            curl().multi_remove_handle(multi_, task->easy);
        else
            drop(tasks_.find(task->number));
    }
}

void Network::workOnSockets()
{
    for (auto next = tasks_.begin(); next != tasks_.end();) {
        NetworkTask& task = *next->second;
        const bool hasSocket = task.socket.fd != CURL_SOCKET_BAD;
        next = hasSocket && !task.work() ? drop(next) : std::next(next);
    }
}

void Network::dropLate()
{
    const auto now = Clock::now();
    for (auto next = tasks_.begin(); next != tasks_.end();) {
        NetworkTask& task = *next->second;
        const bool isLate = task.deadline && *task.deadline <= now;
        if (isLate) task.late();
        next = isLate ? drop(next) : std::next(next);
    }
}

// Until a socket is ready, an order comes or a time is up.
void Network::wait()
{
    std::vector<curl_waitfd> sockets;
    auto until = Clock::now() + std::chrono::minutes(1);
    for (const auto& [number, task] : tasks_) {
        if (task->socket.fd != CURL_SOCKET_BAD) sockets.push_back(task->socket);
        for (const auto& time : {task->deadline, task->next})
            if (time) until = std::min(until, *time);
    }
    const auto patience = std::chrono::ceil<std::chrono::milliseconds>(until - Clock::now());
    curl().multi_poll(multi_, sockets.data(), unsigned(sockets.size()),
                      int(std::max<std::int64_t>(0, patience.count())), nullptr);
}

Network::Tasks::iterator Network::drop(Tasks::iterator task)
{
    curl().multi_remove_handle(multi_, task->second->easy); // harmless for one that is out already
    return tasks_.erase(task);
}

} // namespace rt
