// The port in front of the web side. It hands on whole requests only, so a client that is slow or silent costs a socket
// and never a thread, and none of them can hold up the others or the end of the server.
#pragma once

#include "runtime/prelude.h"

#include <atomic>
#include <list>
#include <thread>

namespace server {

class WebDoor
{
public:
    WebDoor(int socket, int port); // a listening socket, which becomes its own, and a port of this machine
    ~WebDoor();

private:
    using Clock = std::chrono::steady_clock;
    struct Call;

    void run();
    void wait();
    void welcome();
    void hear(Call& call) const;
    void handOn(Call& call) const;
    static void carry(Call& call);

    int socket_, port_;
    std::list<Call> calls_; // the oldest first
    std::atomic<bool> isEnding_ = false;
    std::thread thread_; // last, since it uses the others
};

} // namespace server
