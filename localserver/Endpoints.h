// The web addresses of the game: server list, configurations, downloads, and the errors that clients report. All stand
// twice, below "/" and below "/b/", so that one is left when a test breaks the other.
#pragma once

#include "localserver/WebServer.h"
#include "localserver/World.h"

namespace server {

class Endpoints
{
public:
    Endpoints(World& world, int port, std::map<int, int> gamePorts); // by server id

    WebAnswer answer(const WebRequest& request);
    rt::Value services() const; // what a client must know to find all this

private:
    struct Endpoint;
    static const Endpoint endpoints[];

    WebAnswer serverList(const WebRequest& request, std::string_view rest);
    WebAnswer quickLogin(const WebRequest& request, std::string_view rest);
    WebAnswer signIn(const WebRequest& request, std::string_view rest);
    WebAnswer channelCheck(const WebRequest& request, std::string_view rest);
    WebAnswer webCommand(const WebRequest& request, std::string_view rest);
    WebAnswer giftCodes(const WebRequest& request, std::string_view rest);
    WebAnswer idCheck(const WebRequest& request, std::string_view rest);
    WebAnswer resource(const WebRequest& request, std::string_view rest);
    WebAnswer package(const WebRequest& request, std::string_view rest);
    WebAnswer errorLog(const WebRequest& request, std::string_view rest);
    WebAnswer control(const WebRequest& request, std::string_view rest);
    WebAnswer controlLog(const WebRequest& request, std::string_view rest);
    WebAnswer download(std::string_view path) const;

    World& world_;
    std::string base_; // "http://127.0.0.1:8080"
    std::map<int, int> gamePorts_;
};

} // namespace server
