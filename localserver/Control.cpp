#include "localserver/Control.h"

#include "basic/usrdtsystem/rules/Arena.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Fights.h"
#include "localserver/Missions.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

using rt::Value;

void fault(World& world, const Value& ask) { world.faults.add(ask); }

void calm(World& world, const Value&) { world.faults.clear(); }

// For tests of what a client notices before the server has reckoned with the new time.
void clockAlone(World& world, const Value& ask)
{
    const auto span = readSpan(rt::toText(ask));
    if (!span) throw rt::Error("no span of time: " + rt::toText(ask));
    world.clock.advance(*span);
}

void clock(World& world, const Value& ask)
{
    clockAlone(world, ask);
    world.everySecond(); // or what the time has ended would wait for the next real second
}

// From this seed on chance repeats itself, and only "clock" moves the time.
void dice(World& world, const Value& ask)
{
    rt::seedRandom(std::uint64_t(rt::toInt(ask)));
    for (const auto& realm : world.realms)
        world.act(*realm, "dice", [&] { seedFights(*realm, rt::toInt(ask)); });
    world.clock.stop();
}

// To the next half hour in which the mission can start and stays open, unless that is now.
void opening(World& world, const Value& ask)
{
    constexpr std::int64_t span = 1800, step = 300, farthest = 400 * game::rules::Calendar::day;
    Realm& realm = world.realmFor(ask);
    Player player = realm.player(rt::toText(ask["uid"]));
    const auto standing = player.standing();
    const game::rules::Missions missions(standing);
    const rt::Key id = rt::toText(ask["missId"]);
    const auto isOpen = [&](std::int64_t time) {
        const auto starts = [&](std::int64_t at) { return missions.can(game::rules::TermKind::START, id, at); };
        return starts(time) && starts(time + span) && Clock::calendar.isSameDay(time, time + span) &&
               !(standing.isToday(time) && missions.isComplete(id));
    };
    std::int64_t time = standing.now;
    for (; !isOpen(time); time += step - time % step)
        if (time > standing.now + farthest) throw rt::Error(id.text() + " never opens");
    world.clock.advance(time - standing.now);
    world.act(realm, "opening", [&] {
        settleMissions(player);
        settleSharedMissions(player);
    });
}

void war(World& world, const Value& ask)
{
    const auto& tables = world.realmFor(ask).content().tables();
    for (int passed = 0;; ++passed) {
        const auto now = world.clock.seconds();
        const auto period = game::rules::WarPeriod::at(tables, Clock::calendar, now);
        if (ask["state"] == period.state && (passed || period.end - now > game::rules::Calendar::hour)) return;
        if (passed > 7) throw rt::Error("the war has no such state");
        world.clock.advance(period.end - now);
    }
}

void give(World& world, const Value& ask)
{
    Realm& realm = world.realmFor(ask);
    world.act(realm, "give", [&] { realm.player(rt::toText(ask["uid"])).give(ask["rewards"]); });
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
void ticket(World& world, const Value& ask) { world.offers.tickets[rt::toText(ask["token"])] = rt::toText(ask["uin"]); }

constexpr std::pair<std::string_view, void (*)(World&, const Value&)> ownVerbs[] = {{"fault", &fault},
                                                                                    {"clock", &clock},
                                                                                    {"clockAlone", &clockAlone},
                                                                                    {"dice", &dice},
                                                                                    {"give", &give},
                                                                                    {"take", &take},
                                                                                    {"push", &push},
                                                                                    {"kick", &kick},
                                                                                    {"edition", &edition},
                                                                                    {"role", &role},
                                                                                    {"billboard", &billboard},
                                                                                    {"update", &update},
                                                                                    {"expansion", &expansion},
                                                                                    {"opening", &opening},
                                                                                    {"ticket", &ticket},
                                                                                    {"war", &war},
                                                                                    {"calm", &calm}};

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
