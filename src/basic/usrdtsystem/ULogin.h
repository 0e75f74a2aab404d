// The server's record of the player's visits. Times are stamps of the game's clock.
#pragma once

#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/rules/records/PlayRecord.h"
#include "runtime/value/Convert.h"

namespace game {

class ULogin final : public UDtBase
{
public:
    static constexpr auto NAME = "ULogin";
    static constexpr int curPyDtIndex = 4;
    static ULogin& instance() { return rt::singleton<ULogin>(); }

    // Null while the whole block is missing, whatever is given for a missing key.
    rt::Value getPlayKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        const rt::Value block = UsrDtSystem::instance().getIndexDt(curPyDtIndex);
        return block.isNothing() ? nullptr : block["play"][key].orElse(otherwise);
    }
    rt::Value getValueByKey(const rt::Key& key) const { return getPlayKeyVal(key); }

    rules::PlayRecord play() const { return rules::PlayRecord::of(UsrDtSystem::instance().getIndexDt(curPyDtIndex)); }
    std::int64_t getRegTimeStamp() const { return play().registered(); }
    std::int64_t getLastPlayTimeStamp() const { return rt::toInt64(getPlayKeyVal("lastPlayTimeStamp", now())); }
    std::int64_t getUsrLastLoginTimeStamp() const { return play().lastLogin(); }
    std::int64_t getUsrLastLogoutTimeStamp() const { return play().lastLogout(); }
    int getUsrPlayDuration() const { return number("playDuration"); } // seconds
    int getUsrPlayDays() const { return play().days(); }
    int getPlayDays() const { return getUsrPlayDays(); }
    int getContinuePlayDays() const { return number("contLoginDays"); }

    // --- What his client said of itself
    std::string getClientSystem() const { return rt::toText(getPlayKeyVal("clientSystem").orElse("")); }
    std::string getClientSource() const { return rt::toText(getPlayKeyVal("clientSource").orElse("")); }
    int getClientShareEnable() const { return number("clientShareEnable"); }
    int getClientType() const { return number("clientType"); }

private:
    friend ULogin& rt::singleton<ULogin>();
    ULogin() = default;

    int number(const rt::Key& key) const { return rt::toInt(getPlayKeyVal(key)); }
};

} // namespace game
