// Who may log in, and which players are his. An account is {password, players, lastUid, createSource, masterAccount,
// slaveAccount}, and one that replaces another has that one's name in "replaces"; all servers share the list.
#pragma once

#include "localserver/Password.h"
#include "runtime/io/File.h"
#include "runtime/value/Value.h"

namespace server {

class Accounts
{
public:
    explicit Accounts(rt::File file);

    // Passwords come hashed, and those that were tried with the hash that they fit or not.
    std::string hashOf(const std::string& name) const; // none: there is no such account

    // Each gives the reason, ready to be shown, or nothing when it was done.
    using Reason = std::optional<std::string_view>;
    Reason add(const std::string& name, std::string_view hash, std::string_view source, std::string_view code);
    Reason resetPassword(const std::string& name, std::string_view hash, std::string_view code);
    Reason changePassword(const std::string& name, const Passwords& oldAndNew);
    Reason sendCode(const std::string& phone, bool mustBeNew); // prints it: this is the telephone of this world
    const std::string& sentCode(const std::string& phone) const { return codes_.at(phone); }

    // Both accounts lead to the players of the old one from then on. Nothing happens without that one's password.
    void takeOver(const std::string& name, const std::string& replaced, const Passwords& ofReplaced);

    rt::Value logIn(const std::string& name, const Passwords& tried) const; // undefined: wrong name or password
    void addPlayer(const std::string& name, const std::string& uid);
    bool owns(const std::string& name, std::string_view uid) const;
    std::vector<std::string> playersOf(const std::string& name) const;
    std::vector<std::string> allPlayers() const;
    void setLastPlayer(const std::string& name, const std::string& uid);

    bool isChanged() const { return changed_; }
    void save();

private:
    rt::Value find(const std::string& name) const;
    rt::Value holderFor(const std::string& name) const; // the account that has the players of this one
    void setPassword(const std::string& name, std::string_view hash);
    void load();
    bool useCode(const std::string& phone, std::string_view code);

    rt::File file_;
    rt::Value all_ = rt::record();
    std::map<std::string, std::string> codes_; // sent and not yet used
    bool changed_ = false;
};

constexpr std::string_view wrongLogin = "账号或密码错误";

} // namespace server
