// The list of game servers, and the one that the player is on.
//
//     Servers::refreshServers(Channel::source(), CLIENT_VER, rt::handler(this, &Login::onServers));
//     Servers::setCurServer(Servers::getServerById(5), false);
#pragma once

#include "runtime/value/Handler.h"
#include "utils/server/ServerItem.h"

namespace game {

class Servers
{
public:
    using Item = rt::Ref<ServerItem>;

    // --- The list. Its addresses are tried in turn, the one that answered last first.
    static void setServerUrls(const std::vector<std::string>& urls); // nothing for an empty list
    using RefreshHandler = rt::Handler<void(bool ok, const std::string& reason)>;
    static void refreshServers(const std::string& source, std::string_view ver, const RefreshHandler& handler = {});
    static const std::vector<Item>& servers();
    static const rt::Value& serversObj(); // the last reply, with the notice that the login screen shows

    static Item getServerById(int id); // by any id that a server stands for; none when nobody does
    static int getNowServerId(int id); // the own id of that server, or -1
    static bool isServerOpen(const ServerItem& server);
    // Where the player was last, else a server that suits a newcomer. None only for an empty list.
    static Item getDefaultServer();

    // --- The current server. It stays the same object when the list is refreshed: compare first ids.
    static const Item& curServer();
    static void setCurServer(Item server, bool isAuto = true);
    static bool isAuto();          // it was not the player who chose it
    static bool isDefaultServer(); // it was chosen for a newcomer

    // Higher priorities first: what a server needs to be reached comes before those who show it.
    using ChangeHandler = rt::Handler<void(const Item& server)>;
    static void addServerChangeHandler(const ChangeHandler& handler, int priority = 0);
    static void dltServerChangeHandler(const ChangeHandler& handler);
};

} // namespace game
