// One game server of the list.
#pragma once

#include "runtime/value/Value.h"

namespace game {

enum class ServerIconState
{
    STOP = -1,
    NOMAL = 0,
    NEW = 1,
    HOT = 2,
    TEST = 3,
    MAINTENANCE = 999
};

enum class ServerDotState // its load
{
    FULL,
    BUSY,
    FLUENCY,
    MAINTENANCE
};

struct ServerItem final : rt::Counted
{
    std::string host;
    int port = 0;
    std::string name;
    ServerIconState iconState{};
    int subCutinto = 0; // among servers of the same state the higher is preferred
    ServerDotState dotState{};
    std::vector<int> ids; // its own first, then those of servers merged into it; never empty
    std::vector<std::string> domains;
    std::string msg;
    std::int64_t createTime = 0, closeTime = 0; // seconds since 1970
    int createTimeOffset = 0;                   // days by which it opened earlier
    int timeZone = 0;                           // whole hours east of UTC
    std::uint32_t nowTime = 0;                  // its clock when the list was made

    std::string curUid;                  // the role that the player chose here
    rt::Value usersObjArr = rt::array(); // the account's roles here
};

} // namespace game
