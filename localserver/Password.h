// Passwords as they are kept: "scrypt$" and cost, salt and hash, so that nobody can read them back.
#pragma once

#include "runtime/prelude.h"

namespace server {

inline std::uint64_t passwordCost = 1 << 14; // of new hashes. Only tests lower it, whose passwords guard nothing.

std::string hashPassword(std::string_view password);
bool isPassword(std::string_view password, std::string_view hash);

} // namespace server
