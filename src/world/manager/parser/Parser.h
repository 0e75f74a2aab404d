// Makes a record for the cache out of a role's descriptor and the files that it names.
#pragma once

#include "world/events/WorldEvent.h"
#include "world/manager/data/CacheDataBase.h"
#include "world/utils/Config.h"

namespace game::world {

// It sends one event, maybe inside Parse(), and may be released by whoever hears that: "complete" with {data: the
// record}, or "error" with a text.
class Parser : public rt::Counted, public rt::EventDispatcher
{
public:
    static constexpr auto ERROR = "error";

    explicit Parser(const rt::Ref<Config>& config) : config_(config), descriptor_(config->data()) {}

    virtual void Parse() = 0;
    virtual void Release() // stops it; a record that was sent stays whole
    {
        removeEventListeners();
        endLife();
    }

protected:
    void complete(const rt::Ref<CacheDataBase>& record)
    {
        dispatchEvent(WorldEvent::COMPLETE, rt::record({{"data", record}}));
    }
    void fail(const std::string& error) { dispatchEvent(ERROR, error); }

    const rt::Ref<Config> config_;
    const rt::Value descriptor_;
};

} // namespace game::world
