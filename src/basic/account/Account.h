// Logs accounts and their players in over the game socket, makes accounts and changes passwords.
//
//     Account::loginWithAccount(rt::handler(this, &Login::loginHandler), "lu@example.org", password);
//
// One request at a time. It is forgotten after ten seconds without an end, and then calls nobody. On its second
// connection, and once a player chooses his role, it goes on, and only lets others pass when it has not got on for ten
// seconds.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct ServerItem;

class Account
{
public:
    static constexpr auto NAME = "Account";

    // With the reason when it failed, ready to be shown. None when the client itself has ended the connection.
    using Handler = rt::Handler<void(bool result, const std::string& text, const std::string& account,
                                     const std::string& password)>;

    // --- Into the game
    struct Login
    {
        bool recordPassword = true; // the remembered account keeps it
        bool play = true;           // false: only asks which roles there are, for the login screens, and calls nobody
        rt::Value extObj = {};      // kept with the remembered account
        bool isCreate = true;       // a role may be made at the first attempt, not only at the second
    };
    static void loginWithAccount(const Handler& handler, const std::string& account, const std::string& password,
                                 const Login& how);
    static void loginWithAccount(const Handler& handler, const std::string& account, const std::string& password)
    {
        loginWithAccount(handler, account, password, {});
    }
    static void directLogin(const Handler& handler); // the account is in already; the player may choose a role
    static void setAccount(const std::string& uid, const Handler& handler = {}); // plays this one
    static void clear();                                                         // after a logout

    // --- New accounts
    struct Registration
    {
        std::string securityCode = {}; // that came by telephone
        bool play = true;              // logs in as well
        rt::Value extObj = {};
        bool isBind = false;        // takes over the account of this device, and answers even if it is not to play
        bool recordPassword = true; // a guest has never seen his
    };
    static void registerAccount(const Handler& handler, const std::string& account, const std::string& password,
                                const Registration& how);
    static void registerAccount(const Handler& handler, const std::string& account, const std::string& password)
    {
        registerAccount(handler, account, password, {});
    }

    struct Credentials
    {
        std::string account, password;
        bool operator==(const Credentials&) const = default;
    };
    static Credentials CreateAutoAccount(); // for a player who names none

    // --- Passwords. A connection that is lost meanwhile calls nobody.
    using ResetHandler = rt::Handler<void(int code, const std::string& text)>; // 0: done
    static void resetPassword(const ResetHandler& handler, const std::string& account, const std::string& password,
                              const std::string& securityCode);
    using ModifyHandler = rt::Handler<void(bool ok, const std::string& text)>;
    static void modifyPassword(const ModifyHandler& handler, const std::string& oldPassword,
                               const std::string& newPassword); // of who is logged in

    // --- What is known
    static bool isBusy();            // with a request, so that another login would be refused
    static const std::string& uid(); // the role that plays
    static const std::string& account();
    static const std::string& password(); // both only while a request runs
    static const rt::Value& extObj();

    // The last answer to an account login: {result, uidInfo, uids, lastUid, newPlayer, masterAccount, ...}, or null.
    // `uids` are the roles on the current server, the one to play first.
    static rt::Value gcLoginAccount();
    static void setGcLoginAccount(const rt::Value& answer);
    static const rt::Key gcLoginAccountChangeEvent;                     // notice
    static const rt::Key silenceEvent;                                  // notice: those ten seconds are over
    static void listRoles(ServerItem& server, const rt::Value& answer); // those on any of its ids, the chosen one first

    // --- Kinds of accounts, told by their names
    static bool isAccountAutoCreate(std::string_view account);
    static bool isKivAccount(std::string_view account); // made for a player of a channel, WeChat's included
    static bool isWxAccount(std::string_view account);
    static bool isMobile(std::string_view account); // a telephone number

    static bool isMobileAccount();
    static bool isShowBind(); // the player has no telephone number yet
    static bool isWxBind();
    static std::string createSource();

    static void saveUserInfo(const std::string& uid, const std::string& account = {}); // as a picture, to the album
};

} // namespace game
