// The web side of the server. One thread of the library hears requests, and hands plain bytes to the one loop, which
// answers them; no Value exists here. Whoever is silent or slow costs a socket until he has been so for some seconds.
//
// A server that tests control can spoil an answer, so that a client's own recovery can be tried.
#pragma once

#include "localserver/Faults.h"

#include <list>

struct MHD_Connection;
struct MHD_Daemon;

namespace server {

struct WebRequest
{
    std::string method, path, body;
    std::map<std::string, std::string> form; // of the address, and of the body when it is one
};

struct WebAnswer
{
    int status = 200;
    std::string type = "application/octet-stream", body = {};
};

class WebServer
{
public:
    // A listening socket, which becomes its own. ring() is called on another thread whenever a request waits.
    WebServer(int socket, std::function<void()> ring, Faults* faults = nullptr);
    ~WebServer();

    void take();                                                              // all that wait
    void answer(const std::function<WebAnswer(const WebRequest&)>& answerTo); // those that were taken

private:
    struct Call;
    struct Library; // its callbacks, on its thread
    friend Library;

    int door_;
    std::function<void()> ring_;
    Faults* faults_;
    std::list<Call> calls_; // only the library's thread adds and removes

    std::mutex lock_;
    std::vector<Call*> waiting_; // under the lock
    bool isEnding_ = false;      // under the lock
    std::vector<Call*> taken_, stalled_;
    MHD_Daemon* daemon_;
};

} // namespace server
