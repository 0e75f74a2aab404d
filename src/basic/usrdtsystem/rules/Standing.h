// How one player stands at one moment: all that the terms of missions may ask about. The client fills it from its cache
// and the server from its realm, and from then on both judge by the same code.
#pragma once

#include "basic/usrdtsystem/rules/Deeds.h"
#include "basic/usrdtsystem/rules/records/AreaTree.h"
#include "basic/usrdtsystem/rules/records/MainBlock.h"

namespace game::rules {

enum class PhoneType // of his account
{
    IS_ACCOUNT = 1,
    LINKED,
    NONE
};
bool isPhoneNumber(std::string_view account);
PhoneType phoneTypeOf(std::string_view account, std::string_view masterAccount, std::string_view slaveAccount);

struct Standing
{
    const Tables& tables;
    Calendar calendar = {};
    std::int64_t now = 0;
    std::string uid;

    // --- The trees of his areas
    rt::Value blocks = {}; // his own, by number
    AreaTree pve = {}, pvp = {};
    rt::Value server = {};

    struct Server
    {
        int id = 0;                                                     // where he plays
        int firstId = 0;                                                // of those that share its entry in the list
        std::int64_t createTime = 0, realCreateTime = 0, closeTime = 0; // the real one counts an older world too
    } home = {};
    PhoneType phoneType = PhoneType::NONE;
    bool isRwdMailWaiting = false;
    Deeds::Noted noted = nullptr;

    rt::Value block(int number) const;
    MainBlock main() const { return block(9); }
    Deeds deeds() const { return {main(), tables, calendar, now, noted}; }
    bool isToday(std::int64_t ts) const { return calendar.isSameDay(ts, now); }
};

} // namespace game::rules
