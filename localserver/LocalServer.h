// All network services of the game in one process: a port for the web and one for each game server, for this user of
// this machine only. One loop does everything; the threads of the web side hand it bytes.
#pragma once

#include "localserver/Endpoints.h"
#include "localserver/Reception.h"
#include "localserver/WebServer.h"

namespace server {

struct Options
{
    std::string content, state; // folders
    int port = 0;               // of the web, the game servers follow; 0 takes free ones
    bool isFresh = false;       // forgets all accounts and players
    bool isControlled = false;  // opens /control to tests
    std::int64_t ahead = 0;     // seconds
};

class Bell // rung by other threads to wake the loop
{
public:
    Bell();
    ~Bell();
    Bell(const Bell&) = delete;

    int socket() const { return socket_; }
    void ring() const;
    void hush() const;

private:
    int socket_;
};

class LocalServer
{
public:
    explicit LocalServer(const Options& options, const std::vector<const Feature*>& features = allFeatures());
    ~LocalServer();

    void run(); // until end(); throws when the state cannot be saved
    void end(); // from any thread, and from a signal handler

private:
    struct Door // where the clients of one game server come in
    {
        int socket;
        Realm* realm;
    };

    void open(int port, bool isControlled);
    void waitForWork();
    void hear();
    void settle();
    void saveAndSend();
    bool welcome(const Door& door);
    bool makeRoom();
    void sweep(); // sessions that are over

    static World makeWorld(const Options& options, const std::vector<const Feature*>& features);

    World world_;
    Bell bell_;
    Reception reception_{world_, [this] { bell_.ring(); }};
    std::atomic<bool> isEnding_ = false;
    std::vector<Door> doors_;
    std::unique_ptr<WebServer> web_;
    std::unique_ptr<Endpoints> endpoints_;
};

} // namespace server
