// Fights on a grid: so far only a demonstration.
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/DoQmSLGFight.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "localserver/Feature.h"
#include "slg/SLGFtObj.h"

namespace server {

namespace {

using game::NetCCmdType;
using rt::Value;

// His first generals, side by side in one row of the grid.
Value gridTeam(const Player& player, int row)
{
    using Grid = game::SLGFtObj;
    constexpr int most = 4, firstColumn = 3;
    const Value team = rt::record();
    int count = 0;
    for (const auto& [key, general] : player.generals().entries()) {
        if (count == most || general["chiefKey"].truthy()) continue;
        const Value role = game::rules::roleOfGeneral(player.tables(), player.generals(), key, player.now());
        const Value member = team.ensure(Grid::getMKey(count));
        member.set("cell", row * Grid::maxCol + firstColumn + count++);
        for (const char* field : {"hp", "cmd", "frc", "iq", "agi", "str", "dfs", "ats", "adf"})
            member.set(field, rt::toInt(role[field]));
    }
    team.set("memNum", count);
    return team;
}

// {type 1, skills}: {type 0, area, fightId}. His generals face their doubles, in the place of the last such fight.
void demonstrateGridFight(Player& player, const Value& ask)
{
    using Grid = game::SLGFtObj;
    constexpr auto id = "demo";
    if (player.area != player.worldKey()) refuse("demonstrations are held in his own world");
    const Value teams =
        rt::record({{Grid::getTKey(0), gridTeam(player, 0)}, {Grid::getTKey(1), gridTeam(player, Grid::maxRow - 1)}});
    player.world()
        .ensure("qmSLGFights")
        .set(id, rt::record({{"ftStageId", id},
                             {"skills", ask["skills"].orElse(rt::array())},
                             {"rndIndex", 0},
                             {"atvTeamIndex", 0},
                             {"teamOrders", rt::array({0, 1})},
                             {"startTeamNum", teams.size()},
                             {"startTeams", rt::deepCopy(teams)},
                             {"nowTeamNum", teams.size()},
                             {"nowTeams", teams}}));
    player.signal(NetCCmdType::DO_QM_SLG_FIGHT, rt::record({{"type", 0}, {"area", player.area}, {"fightId", id}}));
}

// {type 0}: the area's fights on a grid. They come whole, so they follow whatever the client holds.
void act(Player& player, const Value& ask)
{
    if (ask["type"] == int(game::DoQmSLGFight::DEMONSTRATION)) return demonstrateGridFight(player, ask);
    if (!(ask["type"] == int(game::DoQmSLGFight::LIST)))
        refuse(rt::textOf("no such request about fights: ", ask["type"]));
    Push answer{.number = NetCCmdType::DISPATCH_AREA_SLG_FIGHT_CHANGE, .area = player.area, .uid = player.uid()};
    for (const auto& [id, fight] : player.realm().area(player.area)["qmSLGFights"].entries()) {
        const Value whole = rt::deepCopy(fight);
        whole.erase("lastTimeStamp");
        answer.add("qmSLGFights." + id.text(), whole);
    }
    player.realm().add(std::move(answer));
}

} // namespace

extern const Feature gridFights;
const Feature gridFights{.name = "gridFights", .commands = {{NetCCmdType::DO_QM_SLG_FIGHT, &act}}};

} // namespace server
