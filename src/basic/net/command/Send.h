// What all senders of commands share. They check nothing, remember nothing and wait for nothing: the answer comes as a
// push.
#pragma once

#include "basic/net/NetCCmdType.h"
#include "basic/net/NetworkBasic.h"
#include "utils/user/UserData.h"

namespace game {

// A member without a value does not travel.
using CommandMembers = std::initializer_list<std::pair<rt::Key, rt::Value>>;

inline void sendTo(const rt::Key& area, NetCCmdType::Number command, CommandMembers members)
{
    NetworkBasic::putCommand(area, command, rt::record(members));
}

// What is about no place goes to the player's own world.
inline void sendHome(NetCCmdType::Number command, CommandMembers members)
{
    sendTo(UserData::pveKey(), command, members);
}

inline rt::Value listOfTexts(const std::vector<std::string>& texts) { return rt::array({texts.begin(), texts.end()}); }

} // namespace game
