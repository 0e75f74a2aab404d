// The settings that outlive a run: of the device, of each player, and the accounts that were used here.
//
//     Cookie::basic().set("soundVolumeIndex", 1);
//     Cookie::flush();                                     // written within a second, and at the end in any case
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Cookie
{
public:
    // --- Sections, which are changed in place. Ask for them anew each time: a wipe begins new ones.
    static rt::Value basic(); // of the device
    static rt::Value user();  // of the logged-in player; before the first login of nobody
    static void clearUser(const std::string& uid);

    static void flush();
    static bool forceFlush(); // now; says whether it worked

    // A value by the keys that lead to it: null when something on the way is missing, and the value itself when that is
    // already false, 0 or "". Writing makes what is missing; the value "dltKey" deletes the last key.
    template <std::convertible_to<rt::Key>... Keys>
    static rt::Value getBasePathVal(const Keys&... path)
    {
        return get(basic(), {rt::Key(path)...});
    }
    template <std::convertible_to<rt::Key>... Keys>
    static void setBasePathVal(const rt::Value& value, const Keys&... path)
    {
        set(basic(), value, {rt::Key(path)...});
    }
    template <std::convertible_to<rt::Key>... Keys>
    static rt::Value getUsrPathVal(const Keys&... path)
    {
        return get(user(), {rt::Key(path)...});
    }
    template <std::convertible_to<rt::Key>... Keys>
    static void setUsrPathVal(const rt::Value& value, const Keys&... path)
    {
        set(user(), value, {rt::Key(path)...});
    }

    // --- Remembered accounts, the last used first: {uid, serverID, account, password, extObj}, the last three only
    // when known. These are copies: the store itself never holds a password or a token.
    static rt::Value users();
    static bool areAccountsLost();     // with damaged files, and nobody has logged in since
    static bool canRememberAccounts(); // tries it
    // The last used; with a server the last used there and then, if asked for, any that the player named himself.
    static rt::Value getLastLoginUser(const std::vector<int>& serverIds = {}, bool autoAccount = false);
    static void saveUser(const std::string& uid, int serverID, const std::string& account = {},
                         const std::string& password = {}, const rt::Value& extObj = {});
    static void addAccountToUser(const std::string& uid, const std::string& account, const std::string& password = {});
    static void deleteUser(const std::string& uid);
    static void deleteAccount(const std::string& account);

    // The server on which a player was last.
    static rt::Value getCookieUidSerId(const std::string& uid);
    static void setCookieUidSerId(const std::string& uid, const std::string& serverId);

    static void forceClearClientCookie(); // all but the remembered accounts

private:
    static rt::Value get(const rt::Value& section, std::initializer_list<rt::Key> path);
    static void set(const rt::Value& section, const rt::Value& value, std::initializer_list<rt::Key> path);
};

} // namespace game
