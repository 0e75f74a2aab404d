#include "localserver/ServerProcess.h"

#include "runtime/io/Replacement.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"

#include <chrono>
#include <csignal>
#include <fstream>
#include <iostream>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace server {

namespace {

int seed()
{
    const char* given = std::getenv("GTEST_RANDOM_SEED");
    return given ? std::atoi(given) : 0;
}

bool waitUntil(const std::function<bool()>& isDone)
{
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(2);
    while (!isDone()) {
        if (std::chrono::steady_clock::now() > deadline) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    return true;
}

[[noreturn]] void serve(const Options& options, const std::vector<const Feature*>& features, int start)
{
    constexpr int mostStarts = 100;
    rt::seedRandom(std::uint64_t(seed() * mostStarts + start));
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);
    rt::Replacement::waitsForDisk = false;
    static LocalServer* running;
    try {
        LocalServer server(options, features);
        running = &server;
        std::signal(SIGTERM, [](int) { running->end(); });
        server.run();
        std::signal(SIGTERM, SIG_IGN);
    } catch (const rt::Error& error) {
        std::cerr << "localserver: " << error.text() << std::endl;
        ::_exit(1);
    }
    ::_exit(0); // what the copied process would do at its end is not ours
}

} // namespace

std::int64_t ServerProcess::firstMorning()
{
    constexpr std::int64_t hour = 3600;
    return monday + seed() * 29 * hour; // a server's clock only goes forward
}

ServerProcess::ServerProcess(Options options, std::vector<const Feature*> features, std::int64_t begin)
    : options_(std::move(options)),
      features_(std::move(features))
{
    options_.ahead = begin - std::time(nullptr);
    start();
}

ServerProcess::~ServerProcess() { stop(); }

void ServerProcess::start()
{
    const std::string file = options_.state + "/services.json";
    ::unlink(file.c_str());
    ++starts_;
    process_ = ::fork();
    if (!process_) serve(options_, features_, starts_);

    std::ifstream services;
    bool hasEnded = false;
    waitUntil([&] {
        services.open(file);
        return services.is_open() || (hasEnded = ::waitpid(process_, nullptr, WNOHANG) != 0);
    });
    if (hasEnded) process_ = 0;
    if (!services.is_open()) throw rt::Error("the server does not start");
    services_ = rt::json::parse(std::string(std::istreambuf_iterator<char>(services), {}));
}

bool ServerProcess::stop()
{
    if (!process_) return true;
    const int process = std::exchange(process_, 0);
    int status = 0;
    ::kill(process, SIGTERM);
    const bool isOver = waitUntil([&] { return ::waitpid(process, &status, WNOHANG) != 0; });
    if (isOver) return status == 0;
    ::kill(process, SIGKILL);
    ::waitpid(process, &status, 0);
    return false;
}

void ServerProcess::kill()
{
    if (!process_) return;
    ::kill(process_, SIGKILL);
    ::waitpid(std::exchange(process_, 0), nullptr, 0);
}

} // namespace server
