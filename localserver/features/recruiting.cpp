// The recruiting hall. Each kind has its pool in the settings "recruit": {num, odds by quality}.
#include "basic/usrdtsystem/rules/Recruiting.h"
#include "basic/net/NetCCmdType.h"
#include "localserver/Feature.h"
#include "localserver/features/generals.h"
#include "localserver/features/recruiting.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

int qualityBy(const Value& odds)
{
    int sum = 0;
    for (const Value weight : odds.items())
        sum += rt::toInt(weight);
    int quality = 0;
    for (int left = rt::randomIndex(sum); (left -= rt::toInt(odds[quality])) >= 0;)
        ++quality;
    return quality;
}

// Whoever has few cities may not compose a second one, so the pieces would be lost.
bool couldCompose(const Player& player, const Key& id, int quality)
{
    const Value needed = player.tables().settings("genPiece")["cmpQltCostPieceNumArr"][quality];
    return needed.truthy() && rt::toInt(player.block(3)["genPieces"][id]) >= rt::toInt(needed);
}

Key anybodyOf(const Player& player, int quality)
{
    std::vector<Key> ids;
    for (const auto& [id, row] : player.realm().content().table("genCon").entries())
        if (row["quality"] == quality && answersCalls(player, id) && !couldCompose(player, id, quality))
            ids.push_back(id);
    if (ids.empty()) refuse(rt::textOf("no general has the quality ", quality));
    return ids[std::size_t(rt::randomIndex(int(ids.size())))];
}

// {act, price} -> {gids}
void hire(Player& player, const Value& ask)
{
    const auto& kind = rules::recruitKinds[choiceAmong(ask["act"], std::size(rules::recruitKinds))];
    const auto& tables = player.tables();
    const auto now = player.now();
    const Value pool = tables.settings("recruit")[kind.key], main = player.main(), gids = rt::array();

    const int today = rules::recruitsToday(kind, main, Clock::calendar, now), count = rt::toInt(pool["num"]);
    const int most = rules::recruitsADay(kind, player.vipLevel(), tables.table("vipInfo"));
    if (today >= most) refuseAloud(most ? "refusal_recruitsToday" : "refusal_vip");
    if (count > freePlaces(player)) refuseAloud("refusal_rosterFull");
    player.pay(rules::recruitCost(kind, main, today));

    main.ensure("zhaoxianguan").set(kind.counter, rt::record({{"zhaoTimes", today + 1}, {"zhaoLastTime", now}}));
    for (int i = 0; i < count; ++i)
        gids.push(recruit(player, anybodyOf(player, qualityBy(pool["odds"]))));
    player.count("recruit");
    player.signal(NetCCmdType::DISPATCH_NEW_GENERALS, rt::record({{"gids", gids}}));
}

} // namespace

bool answersCalls(const Player& player, const Key& genId)
{
    const Value bringer = player.tables().settings("recruit")["after"][genId];
    if (player.tables().general(genId)["inNoPool"].truthy() ||
        (bringer.truthy() && !player.main().mission(rules::keyOf(bringer)).hasEverEnded()))
        return false;
    for (const auto& [side, generals] : player.world()["roles"].entries())
        if (generals[game::ConKingdomKey::getMasterId(side)]["id"] == genId.text())
            return false; // a lord goes by the name of his side
    return true;
}

extern const Feature recruiting;
const Feature recruiting{.name = "recruiting", .commands = {{NetCCmdType::ZHAOXIAN_COMMAND, &hire}}};

} // namespace server
