/*
 * Holds the parts of the limits that need not be inline: the price of text and the errors thrown.
 */
#include "script/Limits.h"

namespace game::script {

void Limits::spendOnText(std::size_t length, std::size_t added)
{
    constexpr std::size_t longest = 1 << 24, perTurn = 256;
    if (length > longest) throw rt::Error("a script made a text that is too long");
    // Adding 1000 costs 1 + 3 = 4 turns; adding nothing still costs one.
    spend(std::int64_t(1 + added / perTurn));
}

void Limits::throwSpent()
{
    left_ = -1; // however much was asked for
    throw rt::Error("the script ran for too long");
}

void Limits::throwTooDeep() { throw rt::Error("too many calls inside each other"); }

} // namespace game::script
