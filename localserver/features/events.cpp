// The one command through which all events speak. Each feature names its own in Feature::events.
#include "basic/net/NetCCmdType.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"

namespace server {

namespace {

using rt::Value;

const Feature::Event& eventNamed(const Value& name)
{
    for (const Feature* feature : allFeatures())
        for (const Feature::Event& event : feature->events)
            if (name == event.name) return event;
    refuse("there is no event " + rt::toText(name));
}

// {name, missId, data}: {atvId, data}
void act(Player& player, const Value& ask)
{
    const Feature::Event& event = eventNamed(ask["name"]);
    const rt::Key missId = ask["missId"].truthy() ? game::rules::keyOf(ask["missId"]) : rt::Key();
    if (missId || event.needsMission) {
        const Value mission = player.realm().content().table("storyConfigMerge")[ask["missId"]];
        if (mission["actionData"] != (event.screen.empty() ? event.name : event.screen))
            refuse(rt::textOf(ask["missId"], " is no mission of ", event.name));
        if (!event.mayComeLate || !event.mayComeLate(ask["data"])) requireOpen(player, missId);
    }
    const Value answer = event.act(player, ask["data"], missId).orElse(rt::record());
    if (event.push)
        player.signal(event.push, answer);
    else
        player.signal(game::NetCCmdType::DISPATCH_ATV_ACTION, rt::record({{"atvId", event.name}, {"data", answer}}));
}

} // namespace

extern const Feature events;
const Feature events{.name = "events", .commands = {{game::NetCCmdType::DO_ATV_ACTION, &act}}};

} // namespace server
