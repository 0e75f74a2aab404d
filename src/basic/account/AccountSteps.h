// What login and registration share beside their request.
#pragma once

#include "basic/account/Account.h"

namespace game {

constexpr auto busy = "调用 loginWithAccount 接口时发现已经有事务在处理。",
               wrongArguments = "调用 loginWithAccount 接口时参数异常。", noServer = "无法获取当前服务器信息。";

std::string withoutBlanks(std::string typed); // which names and passwords never have

// For credentials with which the last request was made: whether their player is in the game already, or now on his way.
bool goOnPlaying(const Account::Credentials& wanted);

void logInAccount(); // with the credentials of the request, on a connection that is ready for it

} // namespace game
