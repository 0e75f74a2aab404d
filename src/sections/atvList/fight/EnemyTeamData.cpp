#include "sections/atvList/fight/EnemyTeamData.h"

#include "basic/usrdtsystem/gcondt/ConFtAttr.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"

namespace game {

using rt::Value;

namespace {

Value recordOf(const Value& member, const Value& source)
{
    if (!member.isRecord()) return {};
    const double basic = rt::toNumber(member["basicRatio"].orElse(1)), hp = rt::toNumber(member["hpRatio"].orElse(1));
    const Value sent = source[member["id"]];
    if (!sent.isRecord()) return ConFtAttr::instance().createOneObj(rules::keyOf(member["id"]), basic, hp);
    if (!sent["maxHp"].truthy()) sent.set("maxHp", sent["hp"]);
    return ConFtAttr::instance().createOneObjFromObjCfg(sent, basic, hp);
}

rt::Ref<General> viewOf(const Value& record)
{
    if (!record["id"].truthy()) return {};
    const auto general = General::getObject(EnemyTeamData::NAME);
    general->resetGeneral(rules::keyOf(record["id"]), record);
    return general;
}

// Who sits in each seat, by his index among the members; -1 for nobody. Without a scene only the first wave has gaps.
std::vector<int> seatsOf(const Value& group)
{
    std::vector<int> seats;
    for (const Value wave : group["scene"].items())
        for (const int cell : rules::seatCells)
            seats.push_back(wave[cell].isNumber() ? rt::toInt(wave[cell]) : -1);
    if (group["scene"].isArray()) return seats;

    const int count = group["member"].size(), inFirst = count ? (count - 1) % rules::seatsInTeam + 1 : 0;
    for (int seat = 0; seat < rules::seatsInTeam; ++seat)
        seats.push_back(seat < inFirst ? seat : -1);
    for (int index = inFirst; index < count; ++index)
        seats.push_back(index);
    return seats;
}

} // namespace

EnemyTeamData EnemyTeamData::getFightTeam(const Value& entry, const Value& source)
{
    EnemyTeamData team;
    const Value group = entry["enemy0"];
    if (!group.isRecord()) return team;
    team.list.push_back(viewOf(recordOf(group["master"], source)));
    for (const int index : seatsOf(group)) {
        const Value member = index >= 0 ? group["member"][index] : Value(), record = recordOf(member, source);
        if (team.list.emplace_back(viewOf(record))) team.map.set(rules::enemyKey(member, index), record);
    }
    return team;
}

} // namespace game
