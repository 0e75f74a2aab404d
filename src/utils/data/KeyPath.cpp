#include "utils/data/KeyPath.h"

namespace game {

namespace {

std::span<const rt::Key> upToAbsent(std::span<const rt::Key> path)
{
    const auto end = std::ranges::find_if(path, [](const rt::Key& key) { return !key; });
    return path.first(std::size_t(end - path.begin()));
}

bool isNamed(const rt::Key& key) { return !key.text().empty(); }

} // namespace

rt::Value valueAt(const rt::Value& root, std::span<const rt::Key> path)
{
    if (!root.truthy()) return nullptr;
    rt::Value value = root;
    for (const rt::Key& key : upToAbsent(path)) {
        value = isNamed(key) ? value[key].orElse(nullptr) : nullptr;
        if (!value.truthy()) break;
    }
    return value;
}

void setValueAt(const rt::Value& root, const rt::Value& value, std::span<const rt::Key> path)
{
    path = upToAbsent(path);
    if (!root.truthy() || path.empty()) return;
    rt::Value place = root;
    for (const rt::Key& key : path.first(path.size() - 1)) {
        if (!isNamed(key)) return;
        place = place.ensure(key);
    }
    if (!isNamed(path.back())) return;
    if (value == "dltKey")
        place.erase(path.back());
    else
        place.set(path.back(), value);
}

} // namespace game
