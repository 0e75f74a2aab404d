// The web side of the server. Requests arrive on threads of their own, which hand plain bytes to the one loop and wait
// for its answer; no Value exists here.
#pragma once

#include "runtime/prelude.h"

#include <future>
#include <mutex>
#include <thread>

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
    // On a free port of 127.0.0.1, behind a WebDoor. ring() is called on other threads whenever a request waits.
    explicit WebServer(std::function<void()> ring);
    ~WebServer();

    int port() const { return port_; }
    void take();                                                              // all that wait
    void answer(const std::function<WebAnswer(const WebRequest&)>& answerTo); // those that were taken

private:
    class Http;
    struct Waiting
    {
        WebRequest request;
        std::promise<WebAnswer> answer;
    };
    WebAnswer ask(WebRequest request);

    std::function<void()> ring_;
    std::mutex lock_;
    std::vector<Waiting> waiting_; // under the lock
    std::vector<Waiting> taken_;
    std::atomic<bool> isEnding_ = false;
    std::unique_ptr<Http> http_;
    int port_ = 0;
    std::thread thread_;
};

} // namespace server
