// The packs that can be claimed day by day.
#include "basic/usrdtsystem/rules/DayPacks.h"
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/RewardPackage.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/PlayDays.h"

namespace server {

namespace {

namespace packs = game::rules::packs;
using rt::Value;

Value chosenPiece(const Player& player, const Value& entry, const Value& id)
{
    if (!id.isText() || game::rules::isCustomGeneral(id.text()) ||
        (entry["genIds"].indexOf(id) < 0 && !player.hasGeneral(id.text())))
        refuse(rt::textOf("no piece of ", id, " is offered"));
    return game::GRwdCost::addGenPieceToParam(id.text(), 1);
}

Value chosenThings(const Player& player, std::string_view key, const Value& entry, const Value& ask)
{
    const Value things = rt::array();
    for (const auto& [list, field] : packs::choicesOf(key, ask["roleType"] == 1)) {
        const Value offered =
            game::previewPackage(player.realm().content().table("consumeCon")[entry[list]]["package"]);
        const int before = things.size();
        for (const Value thing : offered.items())
            if (thing["id"] == ask[field])
                game::GRwdCost::addPropToParam(thing["id"].text(), rt::toInt(thing["num"]), {}, things);
        if (things.size() == before) refuse(rt::textOf(ask[field], " is not offered"));
    }
    return things;
}

// {type, subQuDao, and what he has chosen} -> {type}
void claim(Player& player, const Value& ask)
{
    const std::string key = ask["type"].text();
    const Value settings = player.tables().settings(packs::SETTINGS);
    const Value entry = packs::entry(settings, key, ask["subQuDao"].text());
    if (!entry.isRecord() || key.find('_') != key.npos) refuse("there is no pack " + key); // a variant is none
    if (player.today(key) >= packs::claimsADay(key, entry)) refuse("it was claimed today", "refusal_claimed");

    const int playDays = playOf(player).days();
    const Value goods = key == packs::PIECES                       ? chosenPiece(player, entry, ask["gid"])
                        : key == packs::GEAR || key == packs::ARMS ? chosenThings(player, key, entry, ask)
                        : key == packs::DAILY ? rolledPackage(player.realm(), packs::rewardOfDay(playDays))
                                              : rolledPackage(player.realm(), entry["rewardId"]);
    player.countToday(key);
    handOut(player, goods);
    player.signal(game::NetCCmdType::BA_TIAN_LE, rt::record({{"type", key}}));
}

} // namespace

extern const Feature dayPacks;
const Feature dayPacks{.name = "dayPacks", .commands = {{game::NetCCmdType::BA_TIAN_LE, &claim}}};

} // namespace server
