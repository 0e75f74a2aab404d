// Fights on a grid: so far only demonstrations, in which a player's generals meet strangers who are nearly as strong.
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/DoQmSLGFight.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "localserver/Feature.h"
#include "localserver/GridOpponent.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

using game::DoQmSLGFight;
using game::NetCCmdType;
using game::rules::GridFight;
using rt::Key;
using rt::Value;
using Grid = game::SLGFtObj;

constexpr auto fightsOfArea = "qmSLGFights", demonstration = "demo";
constexpr const char* strangers[]{"g1017", "g1016", "g1011", "g1012"};
constexpr double strangersStrength = 0.9;
constexpr int startRows[]{3, 6, 1, 8};

// As they come: who they are, for those who draw them, and what they are worth.
Value ownTeam(const Player& player)
{
    const Value team = rt::record({{"masterId", player.uid()}});
    int count = 0;
    for (const auto& [key, general] : player.generals().entries()) {
        if (count == std::ssize(startRows) || game::rules::GeneralRecord(general).isAssistant()) continue;
        const Value role = game::rules::roleOfGeneral(player.tables(), player.generals(), key, player.now());
        const Value member = team.ensure(Grid::getMKey(count));
        for (const char* field : {"id", "gid", "name", "cfg", "roleType", "periodIndex", "mainWpnPropId", "hp", "cmd",
                                  "frc", "iq", "agi", "str", "dfs", "ats", "adf"})
            if (role.has(field)) member.set(field, role[field]);
        member.set("cell", startRows[count++] * Grid::maxCol + 1);
    }
    team.set("memNum", count);
    return team;
}

Value foesOf(const Value& own)
{
    const Value team = rt::deepCopy(own);
    team.erase("masterId");
    for (int i = 0; i < rt::toInt(team["memNum"]); ++i) {
        const Value member = team[Grid::getMKey(i)];
        for (const char* field : {"gid", "name", "cfg", "periodIndex", "mainWpnPropId"})
            member.erase(field);
        member.set("id", strangers[i]);
        for (const char* field : {"str", "dfs", "ats", "adf"})
            member.set(field, rt::toInt(member[field].number() * strangersStrength));
        member.set("cell", GridFight::cells - 1 - rt::toInt(member["cell"]));
    }
    return team;
}

// Of a team as it came, what changes in a fight.
Value fieldedTeam(const Value& team)
{
    const Value fielded = rt::record({{"memNum", team["memNum"]}});
    for (int i = 0; i < rt::toInt(team["memNum"]); ++i)
        for (const char* field : {"cell", "hp", "cmd", "frc", "iq", "agi", "str", "dfs", "ats", "adf"})
            fielded.ensure(Grid::getMKey(i)).set(field, rt::toInt(team[Grid::getMKey(i)][field]));
    return fielded;
}

Value newFight(const Player& player, const Value& skills)
{
    const Value own = ownTeam(player), foes = foesOf(own);
    if (!rt::toInt(own["memNum"])) refuse("he has no generals");
    return rt::record(
        {{"ftStageId", demonstration},
         {"seed", rt::randomIndex(1 << 30)},
         {"skills", skills},
         {"rndIndex", 0},
         {"atvTeamIndex", 0},
         {"teamOrders", rt::array({0, 1})},
         {"startTeamNum", 2},
         {"startTeams", rt::record({{Grid::getTKey(0), own}, {Grid::getTKey(1), foes}})},
         {"nowTeamNum", 2},
         {"nowTeams", rt::record({{Grid::getTKey(0), fieldedTeam(own)}, {Grid::getTKey(1), fieldedTeam(foes)}})},
         {"fires", rt::array()},
         {"orders", rt::record()}});
}

// None when all are over. In one that an older server has begun it may be the other side's turn for ever.
Key unfinished(const Player& player)
{
    for (const auto& [id, fight] : player.world()[fightsOfArea].entries()) {
        const GridFight held(fight);
        if (held.winner() < 0 && fight["startTeams"][Grid::getTKey(held.turnOf())]["masterId"] == player.uid())
            return id;
    }
    return {};
}

// {type: DEMONSTRATION, skills}: {type 0, area, fightId}. One that is not over goes on.
void demonstrate(Player& player, const Value& ask)
{
    if (player.area != player.worldKey()) refuse("demonstrations are held in his own world");
    Key id = unfinished(player);
    if (!id) {
        const Value skills = rt::array();
        for (const auto skill : {GridFight::FIRE, GridFight::GUARD})
            for (const Value asked : ask["skills"].items())
                if (asked == GridFight::nameOf(skill) && !(skills[skills.size() - 1] == asked)) skills.push(asked);
        // Each has an id of its own: a client that missed the beginning would mix it with the one that it still holds.
        id = rt::textOf(demonstration, player.now());
        player.world().set(fightsOfArea, rt::record({{id, newFight(player, skills)}}));
    }
    player.signal(NetCCmdType::DO_QM_SLG_FIGHT, rt::record({{"type", 0}, {"area", player.area}, {"fightId", id}}));
}

// {type: ORDER, fightId, number: how many orders he has seen, order}. When his team is done, the other side follows.
void takeOrder(const Player& player, const Value& ask)
{
    const Value record = player.realm().area(player.area)[fightsOfArea][game::rules::keyOf(ask["fightId"])];
    if (!record.isRecord()) refuse("there is no such fight");
    GridFight fight(record);
    const auto isHis = [&] { return record["startTeams"][Grid::getTKey(fight.turnOf())]["masterId"] == player.uid(); };
    if (fight.winner() >= 0 || !isHis() || !(ask["number"] == fight.orders())) refuse("it is not his turn");
    for (const char* field : {"member", "cell", "deed", "target"})
        wholeNumber(ask["order"][field]);
    const auto order = GridFight::orderOf(ask["order"]);
    if (!fight.allows(order)) refuse("this is against the rules");
    fight.play(order);
    while (fight.winner() < 0 && !isHis())
        fight.play(bestOrder(fight));
}

// {type: LIST}: the area's fights on a grid. They come whole, so they follow whatever the client holds.
void list(const Player& player)
{
    Push answer{.number = NetCCmdType::DISPATCH_AREA_SLG_FIGHT_CHANGE, .area = player.area, .uid = player.uid()};
    for (const auto& [id, fight] : player.realm().area(player.area)[fightsOfArea].entries()) {
        const Value whole = rt::deepCopy(fight);
        whole.erase("lastTimeStamp");
        answer.add(rt::textOf(fightsOfArea, ".", id), whole);
    }
    player.realm().add(std::move(answer));
}

void act(Player& player, const Value& ask)
{
    switch (choiceAmong(ask["type"], DoQmSLGFight::TYPES)) {
    case DoQmSLGFight::LIST: return list(player);
    case DoQmSLGFight::DEMONSTRATION: return demonstrate(player, ask);
    default: return takeOrder(player, ask);
    }
}

} // namespace

extern const Feature gridFights;
const Feature gridFights{.name = "gridFights", .commands = {{NetCCmdType::DO_QM_SLG_FIGHT, &act}}};

} // namespace server
