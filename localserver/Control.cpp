#include "localserver/Control.h"

#include "runtime/value/Convert.h"

namespace server {

namespace {

using rt::Value;

void fault(World& world, const Value& ask) { world.faults.add(ask); }

void clock(World& world, const Value& ask)
{
    const auto span = readSpan(rt::toText(ask));
    if (!span) throw rt::Error("no span of time: " + rt::toText(ask));
    world.clock.advance(*span);
}

void give(World& world, const Value& ask)
{
    Realm& realm = world.realmFor(ask);
    world.act(realm, "give", [&] { realm.player(rt::toText(ask["uid"])).give(ask["rewards"], Caps::ignore); });
}

void take(World& world, const Value& ask)
{
    Realm& realm = world.realmFor(ask);
    world.act(realm, "take", [&] { realm.player(rt::toText(ask["uid"])).pay(ask["costs"]); });
}

void push(World& world, const Value& ask)
{
    Realm& realm = world.realmFor(ask);
    const std::string uid = rt::toText(ask["uid"]);
    Push push{.number = rt::toInt(ask["number"]), .area = rt::toText(ask["area"].orElse("qmPve" + uid)), .uid = uid};
    for (const auto& [key, value] : ask["values"].entries())
        push.add(key.text(), value);
    world.act(realm, "push", [&] { realm.add(push); });
}

void kick(World& world, const Value& ask)
{
    if (Session* session = world.sessionOf(rt::toText(ask["uid"]))) session->hangUp();
}

void edition(World& world, const Value& ask) { world.content.setEdition(rt::toInt(ask)); }

void role(World& world, const Value& ask)
{
    const int id = rt::toInt(ask["server"]);
    const auto isThere = [&](const GameServer& row) { return std::ranges::count(row.ids, id); };
    const auto row = std::ranges::find_if(gameServers(), isThere);
    if (row == gameServers().end()) throw rt::Error("no such server");
    world.addPlayer(world.realmFor(rt::record({{"server", row->ids.front()}})), rt::toText(ask["account"]), id);
}

void billboard(World& world, const Value& ask) { world.offers.billboard = ask; }
void update(World& world, const Value& ask) { world.offers.offerUpdate(ask, world.content.secretKey()); }
void expansion(World& world, const Value& ask) { world.offers.offerExpansion(rt::toText(ask)); }

constexpr std::pair<std::string_view, void (*)(World&, const Value&)> ownVerbs[] = {
    {"fault", &fault},         {"clock", &clock},   {"give", &give},          {"take", &take},
    {"push", &push},           {"kick", &kick},     {"edition", &edition},    {"role", &role},
    {"billboard", &billboard}, {"update", &update}, {"expansion", &expansion}};

void carryOut(World& world, std::string_view name, const Value& ask)
{
    for (const auto& [verb, handler] : ownVerbs)
        if (verb == name) return handler(world, ask);
    for (const auto* feature : world.features)
        for (const auto& [verb, handler] : feature->verbs) {
            if (verb != name) continue;
            Realm& realm = world.realmFor(ask);
            world.act(realm, name, [&] { handler(realm, ask); });
            return;
        }
    throw rt::Error("no such verb: " + std::string(name));
}

} // namespace

void control(World& world, const Value& verbs)
{
    for (const auto& [verb, ask] : verbs.entries())
        carryOut(world, verb.text(), ask);
}

} // namespace server
