// Events and those who send them.
#pragma once

#include "runtime/value/Subscribers.h"
#include "runtime/value/Value.h"

namespace rt {

class EventDispatcher;

// Subclasses add typed fields. The same event may be sent again, also through another dispatcher while it is being
// sent.
class Event
{
public:
    explicit Event(Key type, Value data = {}) : type(std::move(type)), data(std::move(data)) {}
    virtual ~Event() = default;

    Key type;
    Value data;
    EventDispatcher* target = nullptr; // who is sending it

    void stop() { stopped_ = true; } // nobody else hears of it in this dispatch
    void cancel() { cancelled_ = true; }
    bool isCancelled() const { return cancelled_; } // for the sender: somebody asked to leave out what would follow

private:
    friend class EventDispatcher;
    bool stopped_ = false;
    bool cancelled_ = false;
};

using EventHandler = Handler<void(Event&)>;

// A mix-in: whoever counts references is the class that has it as a base.
class EventDispatcher
{
public:
    EventDispatcher() = default;
    EventDispatcher(const EventDispatcher&) = delete;
    EventDispatcher& operator=(const EventDispatcher&) = delete;
    virtual ~EventDispatcher() = default;

    void addEventListener(const Key& type, const EventHandler& handler, int priority = 0);
    void removeEventListener(const Key& type, const EventHandler& handler);
    void removeEventListeners();
    bool hasEventListener(const Key& type) const; // living listeners only
    void dispatchEvent(Event& event);
    void dispatchEvent(const Key& type, const Value& data = {});

private:
    using Listeners = Subscribers<Event&>;
    Listeners* find(const Key& type) const;

    std::unique_ptr<std::vector<std::pair<Key, std::unique_ptr<Listeners>>>> lists_; // none until somebody listens
};

} // namespace rt
