#include "runtime/value/Event.h"

namespace rt {

EventDispatcher::Listeners* EventDispatcher::find(const Key& type) const
{
    if (!lists_) return nullptr;
    const auto list = std::ranges::find(*lists_, type, [](auto& row) { return row.first; });
    return list == lists_->end() ? nullptr : list->second.get();
}

void EventDispatcher::addEventListener(const Key& type, const EventHandler& handler, int priority)
{
    Listeners* list = find(type);
    if (!list) {
        if (!lists_) lists_ = std::make_unique<std::vector<std::pair<Key, std::unique_ptr<Listeners>>>>();
        list = lists_->emplace_back(type, std::make_unique<Listeners>(type.text())).second.get();
    }
    list->add(handler, priority);
}

void EventDispatcher::removeEventListener(const Key& type, const EventHandler& handler)
{
    if (Listeners* list = find(type)) list->remove(handler);
}

void EventDispatcher::removeEventListeners()
{
    if (!lists_) return;
    for (auto& [type, list] : *lists_)
        list->clear();
}

bool EventDispatcher::hasEventListener(const Key& type) const
{
    const Listeners* list = find(type);
    return list && list->size() > 0;
}

void EventDispatcher::dispatchEvent(Event& event)
{
    const Listeners* list = find(event.type);
    if (!list) return;
    // The same event may be on its way already: this dispatch has a target and a stop mark of its own.
    const auto outerTarget = std::exchange(event.target, this);
    const auto outerStopped = std::exchange(event.stopped_, false);
    list->callWhile([&] { return !event.stopped_; }, event);
    event.target = outerTarget;
    event.stopped_ = outerStopped;
}

void EventDispatcher::dispatchEvent(const Key& type, const Value& data)
{
    Event event(type, data);
    dispatchEvent(event);
}

} // namespace rt
