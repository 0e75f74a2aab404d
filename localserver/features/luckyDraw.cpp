// The lucky draw: a few prizes for the whole server, new each week, that are won in passing on the two boards. Its
// stock is hidden data of the realm: {week, remainList, nextRival}.
#include "localserver/features/luckyDraw.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

constexpr int secondsBetweenRivals = 25 * 60;

Value draws(const Realm& realm) { return realm.content().table("limitDecimation"); }

bool runs(const Player& player, const Value& draw) { return player.seenMain().runs(rules::keyOf(draw["missId"])); }

Value stockOf(Realm& realm, const Key& id)
{
    const Value stock = realm.hidden().ensure("luckyDraw").ensure(id);
    const std::int64_t week = Clock::calendar.weekOf(realm.clock().seconds());
    if (stock["week"] == week) return stock;

    stock.set("week", week);
    stock.set("remainList", rt::array());
    for (const Value prize : draws(realm)[id]["rwdList"].items())
        stock["remainList"].push(prize["total"]);
    return stock;
}

// False when none is left.
bool award(Player& winner, const Key& id, int index)
{
    Realm& realm = winner.realm();
    const Value left = stockOf(realm, id)["remainList"], draw = draws(realm)[id], prize = draw["rwdList"][index];
    if (rt::toInt(left[index]) <= 0) return false;
    left.set(index, rt::toInt(left[index]) - 1);

    const Value rewards = rolledPackage(realm, prize["rwdId"]);
    handOut(winner, rewards);
    const Value names = rt::record({{"winner", winner.name()}, {"draw", draw["title"]}, {"prize", prize["name"]}});
    for (Player& player : realm.players())
        if (!Realm::isResident(player.uid()))
            player.signal(NetCCmdType::WORLD_NOTICE, rt::record({{"msg", plainLine(player, "luckyDraw_news", names)}}));
    return true;
}

// Now and then, while somebody is there to hear of it, one of the other players wins one of the lesser prizes.
void letRivalsPlay(Player& player)
{
    Realm& realm = player.realm();
    const std::int64_t now = realm.clock().seconds();
    for (const auto& [id, draw] : draws(realm).entries()) {
        if (!runs(player, draw)) continue;
        const Value stock = stockOf(realm, id);
        const std::int64_t late = now - rt::toInt64(stock["nextRival"]);
        if (late < 0) continue;
        stock.set("nextRival", now + secondsBetweenRivals);

        std::vector<Player> rivals = realm.players();
        std::erase_if(rivals, [](const Player& one) { return !Realm::isResident(one.uid()); });
        if (late > rules::Calendar::minute || rivals.empty()) continue;
        const int prize = draw["rwdList"].size() - 1 - rt::randomIndex(2);
        award(rivals[std::size_t(rt::randomIndex(int(rivals.size())))], id, prize);
    }
}

// {missId, id} -> {finishTime, remainList}
void show(Player& player, const Value& ask)
{
    const Key id = rules::keyOf(ask["id"]), missId = rules::keyOf(ask["missId"]);
    if (!(draws(player.realm())[id]["missId"] == missId)) refuse("no such lucky draw");
    requireRunning(player, missId);
    const rules::Standing standing = player.standing();
    player.signal(NetCCmdType::DO_LIMITDEC,
                  rt::record({{"finishTime", rules::Missions(standing).searchTime(missId, {})},
                              {"remainList", rt::deepCopy(stockOf(player.realm(), id)["remainList"])}}));
}

// {uid, prize}: from now on he wins that one whenever he tries; with -1 nothing.
void fixLuck(Realm& realm, const Value& ask)
{
    realm.player(rt::toText(ask["uid"])).hidden().set("luck", ask["prize"]);
}

} // namespace

void tryLuck(Player& player)
{
    const Value fixed = player.hidden()["luck"];
    for (const auto& [id, draw] : draws(player.realm()).entries()) {
        for (int index = 0; runs(player, draw) && index < draw["rwdList"].size(); ++index) {
            const bool isLucky = fixed.isNothing() ? 100 * rt::random() < rt::toNumber(draw["rwdList"][index]["chance"])
                                                   : fixed == index;
            if (isLucky && award(player, id, index)) return;
        }
    }
}

extern const Feature luckyDraw;
const Feature luckyDraw{.name = "luckyDraw",
                        .second = &letRivalsPlay,
                        .commands = {{NetCCmdType::DO_LIMITDEC, &show}},
                        .verbs = {{"luck", &fixLuck}}};

} // namespace server
