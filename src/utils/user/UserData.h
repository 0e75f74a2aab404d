// What the client knows of its player, of his server and of the worlds that he sees: a tree for each area, kept up to
// date by the server's pushes and kept between runs.
//
//     allData()["qmPve" + uid]["citys"]["cC4_5"]["lv"]
//
//     UserData::getAreaData(area, RootKey::CITYS, "cC4_5");       // the record itself, never a copy
//     UserData::addDataChangeHandler(rt::handler(this, &TopBar::onData));
//
// Only update() tells others of a change. The trees of the player's own areas are written when the program leaves the
// foreground, and the next login asks the server only for what is newer.
#pragma once

#include "runtime/value/Handler.h"
#include "utils/user/DataChange.h"

namespace game {

enum class UserDataState
{
    LOGOUT,
    REFRESH_CONFIG, // the areas are open
    REFRESH_RESOURCES,
    REFRESH_RESOURCES_ING, // once for each file
    LOGINING,
    LOGINED
};

// What a login also needs, from a service that stands above the player's data. It enters itself at the start; until
// then there is nothing to do.
struct LoginHelp
{
    using Progress = rt::Handler<void(int filesDone, int filesInAll, const std::string& path)>;
    static inline rt::Handler<void(const rt::Handler<void()>& done, const Progress& progress)> updateResources;
};

class UserData
{
public:
    static constexpr auto NAME = "UserData";
    static const rt::Key USER_DATA_EVT_AREA_CHANGED; // notice: the map shows another area
    static const rt::Key USER_DATA_PVP_AREA_NAME;    // notice {oldKey, newKey}: the player is in another shared world

    // --- The login. It opens the player's areas, refreshes configurations and resources, and reports how far it is;
    // the last states may be reached before setUser() returns. False without a server or a uid.
    static bool setUser(const std::string& serverId, const std::string& uid, const std::string& account,
                        const std::string& password);
    static void refreshUser(const std::string& serverId, const std::string& uid, const std::string& account,
                            const std::string& password); // after a change of account or password
    static void cleanUser();                              // logout: nothing can be read or written any more

    static UserDataState state(); // while its handlers are called still the one before
    using StateHandler =
        rt::Handler<void(UserDataState state, const std::string& message, const std::string& progress)>;
    static void addStateChangeHandler(const StateHandler& handler);
    static void dltStateChangeHandler(const StateHandler& handler);

    static const std::string& uid();
    static const std::string& serverId();
    static const std::string& account();
    static const std::string& password(); // in memory only, to log in again after a lost connection
    static bool isNewPlayer();            // his role was made by this login
    // A server that has begun anew gives its uids out again, and would not correct what is stored of the old world.
    static void forgetFormerOwnerOf(const std::string& uid);

    // --- Areas
    static const rt::Key& personalKey();
    static const rt::Key& pveKey();
    static const rt::Key& serverKey();
    static const rt::Key& pvpKey();
    static const rt::Key& getCurAreaKey(); // the one that the map shows
    static void changeUserArea(const rt::Key& areaKey);

    // --- Reading: null when it is not there, and after a logout. Asking for another shared world opens that one in
    // place of the present one.
    static rt::Value getAreaData(const rt::Key& area, const rt::Key& rootKey, const rt::Key& key = {});
    static rt::Value getPersonalData(const rt::Key& rootKey) { return getAreaData(personalKey(), rootKey); }
    static const rt::Value& allData(); // by area. What is changed here directly nobody hears of

    // --- Writing one record of the server's; an empty value deletes it. False when nothing changed: the record is
    // refused as older than what is held, or as one that follows a version that never came, or it is the same.
    struct How
    {
        bool rewrite = false; // replaces what is there; otherwise it is merged
        bool timeStamp = true;
        bool whole = false; // the value is all of the record: what differs is merged and told, so views of it live on
    };
    static bool update(const DataChange& change, How how);
    static bool update(const DataChange& change) { return update(change, {}); }

    using ChangeHandler = rt::Handler<void(const DataChange& change)>;
    static void addDataChangeHandler(const ChangeHandler& handler);
    static void dltDataChangeHandler(const ChangeHandler& handler);
};

} // namespace game
