// The state of one game server: a tree for each area, in exactly the layout of the client's cache, and what clients
// must not see. A handler only changes the trees; afterwards all of it travels and is saved, or nothing.
#pragma once

#include "basic/usrdtsystem/rules/records/AreaTree.h"
#include "localserver/Content.h"
#include "localserver/Ledger.h"
#include "localserver/Publisher.h"
#include "localserver/Refusal.h"

namespace server {

class Player;

class Realm
{
public:
    // The first id is the server's own, the others are those of servers merged into it.
    Realm(std::vector<int> ids, rt::File file, const Clock& clock, const Content& content);

    int id() const { return ids_.front(); }
    const std::vector<int>& ids() const { return ids_; }
    bool isNew() const { return isNew_; }                                // nothing was saved before
    std::int64_t begun() const { return begun_; }                        // seconds
    std::string serverKey() const { return rt::textOf("server", id()); } // of the area that all its players see
    // Of the world that its players share. Clients file it by this name alone, so it is no other realm's.
    std::string sharedKey() const { return rt::textOf("pvpAllUser_", id()); }
    const Clock& clock() const { return clock_; }
    const Content& content() const { return content_; }

    game::rules::AreaTree area(const std::string& key);       // made when missing
    game::rules::AreaTree peek(const std::string& key) const; // only to be read: it is not looked through for changes
    rt::Value hidden(const std::string& uid = "all");         // of a player, or of the whole server

    // --- Players
    bool has(std::string_view uid) const;
    static bool isResident(std::string_view uid);
    static int residentIndex(std::string_view uid); // below 0 for whoever is none
    Player addPlayer();                             // with his own world as the content begins it
    static int serverOf(std::string_view uid);
    Player addPlayerOn(int serverId); // as if he came from that one of the servers that were merged here
    Player addResident(int index);    // one whom nobody plays, so that no lord needs to hold a city against him
    Player player(const std::string& uid);
    Player resident(int index);
    std::vector<Player> players(); // all, the oldest first

    void bringUpToDate(); // what was saved at an earlier start, maybe by another program

    // --- Around a handler
    void add(Push push); // follows the changed data
    const std::vector<Push>& added() const { return added_; }
    std::vector<Push> publish();
    void revert();
    bool settle(const std::string& area, const rt::Key& root, double asked);
    std::vector<Push> everythingStamped(const std::string& area);

    rt::Value published() const { return ledger_.tree()["areas"]; } // by key, only to be read
    void save() { ledger_.save(); }                                 // all that was published; throws when it cannot
    void tidy() { ledger_.tidy(); }

    bool isForTests = false; // it begins with what only tests want

private:
    Player addPlayer(const std::string& uid, const rt::Value& lordsGenerals);
    Area& touch(const std::string& key);
    void load();
    void renameSharedWorld();
    void keep(const std::string& key, const Area& area);

    std::vector<int> ids_;
    Ledger ledger_;
    const Clock& clock_;
    const Content& content_;
    bool isNew_ = true;
    std::int64_t begun_;
    int players_ = 0;
    std::map<std::string, Area> areas_;
    std::map<std::string, Area*> touched_; // asked for since the last handler
    std::vector<Push> added_;
};

} // namespace server
