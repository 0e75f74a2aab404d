// Who may log in, and which players are his. An account is {password, players, lastUid, createSource, masterAccount,
// slaveAccount}; all servers share the list.
#pragma once

#include "runtime/io/File.h"
#include "runtime/value/Value.h"

#include <set>

namespace server {

class Accounts
{
public:
    explicit Accounts(rt::File file);

    // Each gives the reason, ready to be shown, or nothing when it was done.
    using Reason = std::optional<std::string_view>;
    Reason add(const std::string& name, std::string_view password, std::string_view source, std::string_view code);
    Reason resetPassword(const std::string& name, std::string_view password, std::string_view code);
    Reason changePassword(const std::string& name, std::string_view old, std::string_view password);
    Reason sendCode(const std::string& phone, bool mustBeNew); // prints it: this is the telephone of this world
    const std::string& sentCode(const std::string& phone) const { return codes_.at(phone); }

    // The players go over to the new account. Nothing happens without the old one's password.
    void takeOver(const std::string& name, const std::string& replaced, std::string_view replacedPassword);

    rt::Value logIn(const std::string& name, std::string_view password) const; // undefined: wrong name or password
    void addPlayer(const std::string& name, const std::string& uid);
    bool owns(const std::string& name, std::string_view uid) const;
    std::vector<std::string> playersOf(const std::string& name) const;
    std::vector<std::string> allPlayers() const;
    void setLastPlayer(const std::string& name, const std::string& uid);

    bool isChanged() const { return changed_; }
    void save();

private:
    bool useCode(const std::string& phone, std::string_view code);
    bool isRight(const rt::Value& account, std::string_view password) const;

    rt::File file_;
    rt::Value all_ = rt::record();
    std::map<std::string, std::string> codes_; // sent and not yet used
    bool changed_ = false;

    // Hashing takes a tenth of a second, and clients that lost their connection come back again and again: what was
    // right once is known by a quick digest, in this process only.
    rt::Bytes secret_;
    mutable std::set<std::string> proven_;
};

constexpr std::string_view wrongLogin = "账号或密码错误";

} // namespace server
