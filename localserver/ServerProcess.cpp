#include "localserver/ServerProcess.h"

#include "runtime/value/Json.h"

#include <chrono>
#include <csignal>
#include <fstream>
#include <iostream>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace server {

namespace {

constexpr auto patience = std::chrono::seconds(20);

[[noreturn]] void serve(const Options& options, const std::vector<const Feature*>& features)
{
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);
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

ServerProcess::ServerProcess(Options options, std::vector<const Feature*> features)
    : options_(std::move(options)),
      features_(std::move(features))
{
    start();
}

ServerProcess::~ServerProcess() { stop(); }

void ServerProcess::start()
{
    const std::string file = options_.state + "/services.json";
    ::unlink(file.c_str());
    process_ = ::fork();
    if (!process_) serve(options_, features_);

    const auto deadline = std::chrono::steady_clock::now() + patience;
    while (std::chrono::steady_clock::now() < deadline && !::waitpid(process_, nullptr, WNOHANG)) {
        if (std::ifstream services(file); services) {
            services_ = rt::json::parse(std::string(std::istreambuf_iterator<char>(services), {}));
            return;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    throw rt::Error("the server does not start");
}

bool ServerProcess::stop()
{
    if (!process_) return true;
    int status = 0;
    ::kill(process_, SIGTERM);
    return ::waitpid(std::exchange(process_, 0), &status, 0) > 0 && status == 0;
}

} // namespace server
