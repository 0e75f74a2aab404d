#include "utils/Missing.h"

#include "runtime/value/Convert.h"

namespace game {

namespace {

constexpr std::size_t most = 50; // while a player plays nobody takes them

std::vector<std::string>& noted()
{
    static auto& all = *new std::vector<std::string>;
    return all;
}

} // namespace

void Missing::note(std::string_view kind, std::string_view name)
{
    if (noted().size() >= most) return;
    const std::string what = rt::textOf(kind, " \"", name, "\"");
    if (!std::ranges::count(noted(), what)) noted().push_back(what);
}

std::vector<std::string> Missing::take() { return std::exchange(noted(), {}); }

} // namespace game
