// A port in front of the web side. What is said passes through it, and an answer that is to go wrong is spoilt on its
// way, so that a client's own recovery can be tried. Only a server that tests control has one.
#pragma once

#include "localserver/Faults.h"

#include <thread>

namespace server {

class FaultyLine
{
public:
    // From a listening socket, which becomes its own, to a port on this machine.
    FaultyLine(int socket, int port, Faults& faults);
    ~FaultyLine(); // after the web side has ended, since it waits for whatever is still to be answered

private:
    void serve(int client);
    std::string hear(int client) const; // "" at the end of the connection or of this line

    int socket_, port_;
    Faults& faults_;
    std::atomic<bool> isEnding_ = false;
    std::vector<std::thread> threads_;
};

} // namespace server
