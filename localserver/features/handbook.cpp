// The handbook of generals, into which he enters those whom he has raised far enough.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Biographies.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Feature.h"
#include "localserver/features/training.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

// Two of his generals of that id may have reached the grade and the period apart.
bool hasComeFarEnough(const Player& player, const Key& genId)
{
    const auto& tables = player.tables();
    int grade = 0, period = 0;
    for (const std::string& area : {player.worldKey(), player.pvpKey()}) {
        for (const rules::GeneralRecord general : player.realm().peek(area).generalsOf(player.uid()).items()) {
            if (!general.isA(genId.text())) continue;
            grade = std::max(grade, general.grade());
            period = std::max(period, rules::periodOf(tables, general, rules::configOf(tables, general)));
        }
    }
    return grade >= rules::handbookGrade && period >= rules::handbookPeriod;
}

// {genId}
void lightEntry(Player& player, const Value& ask)
{
    const auto& tables = player.tables();
    const Key genId = rules::keyOf(ask["genId"]);
    const Value settings = tables.settings("manual")["general"],
                entries = player.block(7).ensure("manual", "general", "rd");
    if (!tables.general(genId).isRecord() || settings["specialId"].orElse(rt::array()).indexOf(genId) >= 0)
        refuse("he has no entry");
    if (entries.has(genId)) refuse("it is lit");
    if (!hasComeFarEnough(player, genId)) refuse("he has not come far enough", "refusal_notEarned");
    if (player.today("tujian_activeNum") >= rt::toInt(rules::vipValue(tables, "tujianActiveNum", player.vipLevel())))
        refuseAloud("refusal_entriesToday");
    player.pay(packageOf(tables, rules::keyOf(settings["atvCostId"])));
    player.countToday("tujian_activeNum");
    entries.set(genId, rt::record({{"state", 1}}));
}

} // namespace

extern const Feature handbook;
const Feature handbook{.name = "handbook", .commands = {{NetCCmdType::DO_MANUAL_ACTION, &lightEntry}}};

} // namespace server
