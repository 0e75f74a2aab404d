// When a player has been in the game: "play" of his block 4.
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class PlayRecord : public Record
{
public:
    using Record::Record;
    static PlayRecord of(const rt::Value& block4) { return block4["play"]; }

    std::int64_t registered() const { return time("regTimeStamp"); }
    int days() const { return number("playDays"); } // on which he was there

    // --- His last visit. Who is there now has come later than he left.
    std::int64_t lastLogin() const { return time(LOGIN); }
    std::int64_t lastLogout() const { return time(LOGOUT); }
    bool isThere() const { return lastLogin() > lastLogout(); }
    void setLastLogin(std::int64_t ts) const { set(LOGIN, ts); }
    void setLastLogout(std::int64_t ts) const { set(LOGOUT, ts); }

private:
    static inline const rt::Key LOGIN{"lastLoginTimeStamp"}, LOGOUT{"lastLogoutTimeStamp"};
};

} // namespace game::rules
