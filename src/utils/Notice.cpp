#include "utils/Notice.h"

#include "runtime/value/Subscribers.h"
#include "utils/Census.h"

namespace game {

namespace {

using Listeners = rt::Subscribers<const rt::Key&, const rt::Value&>;

std::unordered_map<rt::Key, Listeners>& notices()
{
    static auto& all = *new std::unordered_map<rt::Key, Listeners>;
    return all;
}

Listeners* find(const rt::Key& notice)
{
    const auto found = notices().find(notice);
    return found == notices().end() ? nullptr : &found->second;
}

bool isNamed(const rt::Key& key) { return !key.text().empty(); }

} // namespace

bool Notice::addEventListener(const rt::Key& module, const rt::Key& notice, const Listener& listener, int pow)
{
    if (!isNamed(module) || !isNamed(notice) || !listener) return false;
    notices().try_emplace(notice, notice.text()).first->second.add(listener, pow);
    return true;
}

bool Notice::removeEventListener(const rt::Key&, const rt::Key& notice, const Listener& listener)
{
    const bool isThere = hasEventListener(notice, listener);
    if (isThere) find(notice)->remove(listener);
    return isThere;
}

bool Notice::hasEventListener(const rt::Key& notice, const Listener& listener)
{
    const Listeners* listeners = find(notice);
    return listeners && listeners->has(listener);
}

bool Notice::dispatchEvent(const rt::Key& notice, const rt::Value& data)
{
    const Listeners* listeners = find(notice);
    if (!listeners || !listeners->size()) return false;
    listeners->call(notice, data);
    return true;
}

census::Counts census::listenersByNotice()
{
    Counts counts;
    for (const auto& [notice, listeners] : notices())
        if (listeners.size()) counts[notice.text()] = listeners.size();
    return counts;
}

} // namespace game
