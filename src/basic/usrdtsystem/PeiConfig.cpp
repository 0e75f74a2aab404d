#include "basic/usrdtsystem/PeiConfig.h"

#include "basic/ApplicationConfigure.h"
#include "basic/Channel.h"
#include "runtime/value/Convert.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {

constexpr std::pair<std::string_view, Value (*)()> facts[]{
    {"game", [] { return Value(ApplicationConfigure::GAME_TYPE); }},
    {"source", [] { return Value(Channel::source()); }},
    {"ver", [] { return Value(ApplicationConfigure::CLIENT_VER); }},
    {"language", [] { return Value(ApplicationConfigure::LANGUAGE); }},
    {"server", [] { return Value(rt::textOf(UserData::serverId())); }},
    {"payType", [] { return Channel::sourceObj()["platFormType"]; }},
    {"plantform", [] { return Value(ApplicationConfigure::PLANT_FORM); }},
};

} // namespace

bool PeiConfig::compare(const Value& triple)
{
    if (triple.isNothing()) return true;
    const Value value = getValue(rt::toText(triple[0])), sign = triple[1], other = triple[2];
    const bool isEqual = rt::looseEquals(value, other);
    if (sign == "==" || sign == "!=") return isEqual == (sign == "==");
    if (sign == "<" || sign == "<=") return rt::lessThan(value, other) || (isEqual && sign == "<=");
    if (sign == ">" || sign == ">=") return rt::lessThan(other, value) || (isEqual && sign == ">=");
    return false;
}

Value PeiConfig::getValue(std::string_view key)
{
    for (const auto& [name, read] : facts)
        if (name == key) return read();
    return key;
}

} // namespace game
