// The land: what a player should bring to take each of its cities.
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/DoQmSLGFight.h"
#include "localserver/Feature.h"

namespace server {

namespace {

using game::NetCCmdType;
using rt::Value;

// {type 0, area}: the fights on a grid, of which the client hears each as it hears a change.
void gridFights(Player& player, const Value& ask)
{
    if (!(ask["type"] == int(game::DoQmSLGFight::LIST))) player.refuse("no such request about fights on a grid");
    Push answer{.number = NetCCmdType::DISPATCH_AREA_SLG_FIGHT_CHANGE, .area = player.area, .uid = player.uid()};
    for (const auto& [id, fight] : player.realm().area(player.area)["qmSLGFights"].entries())
        answer.add("qmSLGFights." + id.text(), fight);
    player.realm().add(std::move(answer));
}

} // namespace

extern const Feature cities;
const Feature cities{.name = "cities", .commands = {{NetCCmdType::DO_QM_SLG_FIGHT, &gridFights}}};

} // namespace server
