#include "content/make/Checks.h"

#include "runtime/value/Charset.h"

namespace content {

namespace {

constexpr std::size_t longestText = 65535; // bytes in the client's own store

void check(const std::string& place, const rt::Value& value)
{
    if (value.isText()) {
        const auto stored = rt::encode(value.text(), rt::Charset::gbk);
        if (stored.size() > longestText) throw rt::Error(place + " is too long a text");
        if (rt::decode(stored, rt::Charset::gbk) != value.text())
            throw rt::Error(place + " has signs that the client's store lacks");
    }
    if (value.isArray()) {
        for (int i = 0; i < value.size(); ++i) {
            // In a change list an empty place means "as before", so no array may hold one.
            if (value[i].isNothing()) throw rt::Error(place + " has an empty place at " + std::to_string(i));
            check(place + "." + std::to_string(i), value[i]);
        }
    }
    if (value.isRecord()) {
        for (const auto& [key, member] : value.entries())
            check(place + "." + key.text(), member);
    }
}

} // namespace

void checkTable(std::string_view name, const rt::Value& table) { check(std::string(name), table); }

} // namespace content
