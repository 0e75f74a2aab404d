// Guilds: their list, and who belongs to which.
#include "localserver/features/guilds.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/DoGangAction.h"
#include "localserver/Feature.h"

namespace server {

namespace {

using rt::Key;
using rt::Value;

const Key timeStamp{"timeStamp"};

// A client keeps the fields that an entry lacks, so what can end is sent as null when it has. The log travels apart.
Value entryOf(const Value& guild)
{
    const Value entry = rt::deepCopy(guild);
    entry.erase("log");
    for (const Key passing : {"bossOpen", "joinGang"})
        if (!entry.has(passing)) entry.set(passing, nullptr);
    return entry;
}

// {gangList: {id: stamp}}: the guilds that are new or changed, and for one that is gone the very stamp that he holds.
void list(Player& player, const Value& ask)
{
    const Value held = ask["gangList"], all = guildsOf(player.realm()), news = rt::record();
    for (const auto& [id, guild] : all.entries())
        if (!(held[id] == guild[timeStamp])) news.set(id, entryOf(guild));
    for (const auto& [id, stamp] : held.entries())
        if (!all.has(id) && stamp.isNumber()) news.set(id, stamp);
    player.signal(game::NetCCmdType::DISPATCH_GANG_ACTION, rt::record({{"data", news}}));
}

constexpr std::pair<int, Feature::Command> acts[] = {
    {game::DoGangAction::GET_LIST, &list},
};

// {act, data}
void act(Player& player, const Value& ask)
{
    for (const auto& [number, handler] : acts)
        if (ask["act"] == number) return handler(player, ask["data"]);
    player.refuse(rt::textOf("no such request about guilds: ", ask["act"]));
}

} // namespace

Value guildsOf(Realm& realm) { return realm.area(realm.serverKey()).ensure("gang"); }

Key foundGuild(Player& master, const std::string& name, const std::string& icon)
{
    Realm& realm = master.realm();
    const int serial = rt::toInt(realm.hidden()["guildsFounded"]) + 1;
    realm.hidden().set("guildsFounded", serial);
    const Key id = rt::textOf("gang", realm.id(), "_", serial);
    const Value lists = rt::record({{"pendingList", rt::array()}, {"blackList", rt::array()}});
    guildsOf(realm).set(id, rt::record({{"gangName", name},
                                        {"icon", icon},
                                        {"notice", ""},
                                        {"creator", master.uid()},
                                        {"createTime", realm.clock().seconds()},
                                        {"level", 0},
                                        {"score", 0},
                                        {"server", lists}}));
    joinGuild(master, id, 0);
    return id;
}

void joinGuild(Player& player, const Key& guildId, int position)
{
    const Value guild = guildsOf(player.realm())[guildId];
    guild.ensure("memList").set(player.uid(), rt::record({{"type", position}, {"score", 0}}));
    player.block(9).ensure("gang").set("id", guildId);
    stampGuild(player.realm(), guild);
}

void stampGuild(Realm& realm, const Value& guild)
{
    guild.set(timeStamp, std::max(realm.clock().seconds(), rt::toInt64(guild[timeStamp]) + 1));
}

extern const Feature guilds;
const Feature guilds{.name = "guilds", .commands = {{game::NetCCmdType::GANG_ACTION, &act}}};

} // namespace server
