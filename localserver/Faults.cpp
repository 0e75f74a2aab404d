#include "localserver/Faults.h"

#include "runtime/value/Convert.h"

namespace server {

namespace {
constexpr std::pair<std::string_view, Fault> kinds[] = {
    {"none", Fault::none}, // so many answers are sound before the next fault
    {"refuse", Fault::refuse},
    {"status", Fault::status},
    {"cut", Fault::cut},
    {"stall", Fault::stall},
    {"wrongLength", Fault::wrongLength},
    {"garble", Fault::garble},
    {"noRange", Fault::noRange},
    {"silence", Fault::silence},
    {"drop", Fault::drop},
    {"lose", Fault::lose},
    {"twice", Fault::twice},
    {"unheard", Fault::unheard},
};
} // namespace

void Faults::add(const rt::Value& fault)
{
    const std::string where = rt::toText(fault["where"]), name = rt::toText(fault["kind"]);
    const auto* kind = std::ranges::find(kinds, name, &std::pair<std::string_view, Fault>::first);
    const bool isOfWeb = where.starts_with('/');
    if (kind == std::end(kinds) || isOfWeb != (kind->second < Fault::silence))
        throw rt::Error("there is no fault \"" + name + "\" of " + where);
    const std::lock_guard guard(lock_);
    rows_.push_back({where, kind->second, rt::toInt(fault["times"].orElse(1))});
}

void Faults::clear()
{
    const std::lock_guard guard(lock_);
    rows_.clear();
}

Fault Faults::take(const std::function<bool(const Row&)>& isMeant)
{
    const std::lock_guard guard(lock_);
    const auto row = std::ranges::find_if(rows_, isMeant);
    if (row == rows_.end()) return Fault::none;
    const Fault kind = row->kind;
    if (--row->times <= 0) rows_.erase(row);
    return kind;
}

Fault Faults::ofAddress(std::string_view path)
{
    return take([&](const Row& row) { return row.where.starts_with('/') && path.starts_with(row.where); });
}

Fault Faults::ofCommand(int number)
{
    const std::string text = std::to_string(number);
    return take([&](const Row& row) { return row.where == "socket" || row.where == text; });
}

Fault Faults::ofPayment()
{
    return take([](const Row& row) { return row.where == "payment"; });
}

Fault Faults::ofMessage()
{
    return take([](const Row& row) { return row.where == "socket" && row.kind <= Fault::drop; });
}

} // namespace server
