#include "basic/usrdtsystem/rules/fight/FightRecord.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key nowTeamKey{"nowTeam"}, startTeamKey{"startTeam"}, roles{"roles"}, buffer{"buffer"}, skillListKey{"skillList"},
    skillListB{"skillListB"}, id{"id"}, die{"die"};

int indexOfSkill(const Value& list, std::string_view skillId)
{
    for (int i = 0; i < list.size(); ++i)
        if (list[i][id] == skillId) return i;
    return -1;
}

} // namespace

// clang-format off
const std::array<Key, 55> g_role_attri{
    "cmd", "frc", "iq", "agi", "hp", "maxHp", "str", "dfs", "ats", "adf", "dex", "agl", "moraleCoef",
    "bnsStr", "bnsDfs", "bnsAts", "bnsAdf", "bnsMaxHp", "bnsDex", "bnsAgl",
    "bnsFire", "bnsWater", "bnsLightning", "bnsEarth", "bnsHit", "bnsStrHit", "bnsAtsHit",
    "bnsExp", "bnsArrowAgl", "bnsSkillDot", "bnsArrowHit",
    "antFire", "antWater", "antLightning", "antEarth", "antHit", "antStrHit", "antAtsHit", "antArrowHit",
    "stateVertigo", "stateBurning", "stateSilence", "stateConfusion", "stateAbsorbMateDmg",
    "stateImmuneVertigo", "stateImmuneWater", "stateImmuneFire", "stateImmuneEarth", "stateImmuneLightning",
    "bdLifeStealing", "bdVertigo", "bdKill", "bdChenzhou", "bdBiLei", "bdHit"};
// clang-format on

bool areNeighbours(int pos, int other)
{
    const auto one = std::ranges::find(openPositions, pos), two = std::ranges::find(openPositions, other);
    return one != openPositions.end() && two != openPositions.end() && std::abs(one - two) == 1;
}

double hasState(const Value& role, const Key& state)
{
    if (!role[state].truthy() || !role[buffer].truthy()) return 0;
    bool isNamed = false;
    for (const Value laid : role[buffer].items()) {
        for (const Value action : laid["action"].items()) {
            if (!(action["name"] == state.text())) continue;
            if (!(laid["time"] == 0)) return 1;
            isNamed = true;
        }
    }
    return isNamed ? 0 : rt::toNumber(role[state]);
}

SideRecord FightRecord::nowTeam(int team) const { return f_[nowTeamKey][team]; }

SideRecord FightRecord::startTeam(int team) const { return f_[startTeamKey][team]; }

// --- Roles

int FightRecord::memberAt(Place place) const
{
    return rt::toInt(nowTeam(place.team)[roles][place.pos].orElse(closedPosition));
}

FighterRecord FightRecord::role(Place place) const { return nowTeam(place.team).member(memberAt(place)); }

FighterRecord FightRecord::startRole(Place place) const { return startTeam(place.team).member(memberAt(place)); }

int FightRecord::get_role_pos(int team, int index) const { return nowTeam(team)[roles].indexOf(index); }

Targets FightRecord::standing(int team) const
{
    Targets all;
    for (int pos = 0; pos < positionCount; ++pos)
        if (holds({team, pos})) all.push_back({team, pos});
    return all;
}

bool FightRecord::is_scene_die(int team) const
{
    return std::ranges::all_of(standing(team), [&](Place place) { return role(place)[die] == 1; });
}

bool FightRecord::is_team_die(int team) const
{
    for (const Value one : nowTeam(team).members().items())
        if (!(one[die] == 1)) return false;
    return true;
}

// --- Their skills

Value FightRecord::skillList(Place place) const
{
    return role(place)[skillListKey].orElse(startRole(place)[skillListKey]);
}

Value FightRecord::get_skill_at_pos(Place place, int skillPos) const
{
    return skillPos < SKILL_A_MAX ? skillList(place)[skillPos] : startRole(place)[skillListB][skillPos - SKILL_A_MAX];
}

int FightRecord::plainSkillPos(Place place) const
{
    return std::max(indexOfSkill(skillList(place), plainSkillId(rt::toInt(role(place)["roleType"]))), 0);
}

int FightRecord::has_skill_b(Place place, std::string_view skillId) const
{
    const int index = indexOfSkill(startRole(place)[skillListB], skillId);
    return index < 0 ? index : SKILL_A_MAX + index;
}

Value FightRecord::bufferOf(Place place, std::string_view bufferId) const
{
    for (const Value laid : role(place)[buffer].items())
        if (laid[id] == bufferId) return laid;
    return {};
}

} // namespace game::rules
