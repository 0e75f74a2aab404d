// Passwords as they are kept: "scrypt$" and cost, salt and hash, so that nobody can read them back.
#pragma once

#include "runtime/prelude.h"

namespace server {

inline std::uint64_t passwordCost = 1 << 14; // of new hashes. Only tests lower it, whose passwords guard nothing.

std::string hashPassword(std::string_view password);
bool isPassword(std::string_view password, std::string_view hash);
bool isHash(std::string_view text); // in its form

// What a message asks about passwords, and the answers, which take a while to find. Plain texts, for other threads.
struct Passwords
{
    std::string tried = {}, kept = {}; // does this password fit that hash?
    std::string fresh = {};            // this one is to be kept
    bool fits = false;
    std::string hash = {}; // of the fresh one

    bool isWork() const { return !fresh.empty() || (!kept.empty() && !fits); }
    void work();
};

} // namespace server
