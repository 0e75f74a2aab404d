// How a fight is set up: its roles, their waves and positions, and their attributes as buffers leave them.
#include "basic/usrdtsystem/rules/fight/FightRules.h"
#include "runtime/value/Random.h"

#include <deque>

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

constexpr std::array defaultOrder{3, 5, 0, 6, 1, 7, 2, 4};

// What a role brings besides his attributes and skills. "expMax" is the most experience that he can reach; without it
// he gains none.
// clang-format off
const Key carried[] = {"id", "gid", "masterId", "exp", "expMax", "roleType", "arrow", "isCity",
                       "mainWpnPropId", "extWpnPropId", "mainWpnPropElement", "extWpnPropElement",
                       "name", "zhanli", "grade", "mhTimes", "periodIndex", "fightingHorse", "cfg"};
// clang-format on
const std::pair<Key, Key> withBonus[] = {
    {"str", "bnsStr"}, {"dfs", "bnsDfs"}, {"ats", "bnsAts"}, {"adf", "bnsAdf"}, {"maxHp", "bnsMaxHp"}};
const Key hp{"hp"}, maxHp{"maxHp"}, member{"member"}, roles{"roles"}, buffer{"buffer"};

Value skillEntry(const Value& id, const Value& level) { return rt::record({{"id", id}, {"level", level}}); }

Value create_role_pos(const Value& player)
{
    if (player.has("v")) return rt::deepCopy(player["rolePos"]);
    const Value table = rt::array(std::vector<Value>(positionCount, closedPosition));
    for (const int pos : openPositions)
        table.set(pos, emptyPosition);
    return table;
}

Value create_pos_order(const Value& player)
{
    return rt::deepCopy(player["posOrder"])
        .orElse(rt::array(std::vector<Value>(defaultOrder.begin(), defaultOrder.end())));
}

// Filled from the back, so that the first wave is the small one. A wall stands alone.
Value create_scene(const Value& team)
{
    int open = 0;
    for (const Value cell : team[roles].items())
        open += cell == emptyPosition;
    const auto isWall = [&](int index) { return team[member][index]["isCity"] == 1; };
    const Value waves = rt::array();
    for (int last = team[member].size() - 1; last >= 0;) {
        const Value wave = rt::array({last});
        if (!isWall(last--))
            while (last >= 0 && wave.size() < open && !isWall(last))
                wave.insert(0, last--);
        waves.insert(0, wave);
    }
    return waves;
}

Value wavesOf(const Value& formations)
{
    const Value waves = rt::array();
    for (const Value cells : formations.items()) {
        std::vector<Value> wave;
        for (const Value cell : cells.items())
            if (cell.number() >= 0) wave.push_back(cell);
        std::ranges::sort(wave, {}, &Value::number);
        waves.push(rt::array(std::move(wave)));
    }
    return waves;
}

void update_role_pos(const Value& team)
{
    const Value table = team[roles], formation = team["formations"][team["sceneNum"]];
    std::deque<Value> waiting;
    for (const Value index : team["scene"][team["sceneNum"]].items())
        if (!(team[member][index]["die"] == 1)) waiting.push_back(index);
    for (const Value pos : team["posOrder"].items()) {
        if (table[pos] == closedPosition) continue;
        Value index = emptyPosition;
        if (formation.isArray()) {
            if (std::ranges::count(waiting, formation[pos])) index = formation[pos];
        } else if (!waiting.empty()) {
            index = waiting.front();
            waiting.pop_front();
        }
        table.set(rt::toInt(pos), index);
    }
    team.set("roles_backup", rt::deepCopy(table));
}

} // namespace

FightRules::FightRules(const Tables& tables, Value record, std::int64_t now, Complain complain)
    : FightView(tables, std::move(record), std::move(complain)),
      now_(now)
{}

Value FightRules::create_fight(const Tables& tables, const Value& attacker, const Value& defender,
                               const std::string& id, std::int64_t now, std::string_view type)
{
    FightRules rules(tables,
                     rt::record({{"id", id},
                                 {"status", "start"},
                                 {"startTime", now},
                                 {"attacker", 0},
                                 {"show", 1},
                                 {"serverType", 0},
                                 {"attackCount", 0},
                                 {"type", type},
                                 {"startTeam", rt::array()},
                                 {"nowTeam", rt::array()}}),
                     now);
    rules.init_team(attacker, 0);
    rules.init_team(defender, 1);
    rules.set_create_turn();
    return rules.record();
}

void FightRules::init_team(const Value& player, int index)
{
    const Value start = rt::record({{"id", player["id"]},
                                    {"flag", index},
                                    {"skillDot", player["skillDot"]},
                                    {"skillDotMax", player["skillDotMax"]},
                                    {member, rt::array()},
                                    {"teamAdd", rt::deepCopy(player["teamAdd"]).orElse(rt::record())}});
    for (const Value given : player["roleArr"].items())
        start[member].push(create_role(start, given));
    if (player["master"].truthy()) start.set("master", create_role(start, player["master"]));
    if (const double more = start["tmpSkillDotAdd"].number())
        start.set("skillDot", std::min(start["skillDot"].number() + more, start["skillDotMax"].number()));
    start.erase("tmpSkillDotAdd");

    const Value team = rt::deepCopy(start);
    for (const Value role : team[member].items()) {
        role.erase("skillList");
        role.erase("skillListB");
        role.set(buffer, rt::array()); // or his bonuses would never be worked in
    }
    team.set("attackCount", 0);
    team.set(roles, create_role_pos(player));
    team.set("posOrder", create_pos_order(player));
    team.set("formations", rt::deepCopy(player["scene"]));
    team.set("scene", player["scene"].isArray() ? wavesOf(player["scene"]) : create_scene(team));
    team.set("sceneNum", -1);
    f_["startTeam"].set(index, start);
    f_["nowTeam"].set(index, team);
    update_team(index);
}

Value FightRules::create_role(const Value& team, const Value& given) const
{
    const Value role = rt::record(), active = rt::array(), passive = rt::array();
    for (const Key& name : carried)
        role.set(name, rt::deepCopy(given[name]));
    for (const Key& name : g_role_attri)
        role.set(name, given[name].orElse(0));
    role.set(maxHp, role[hp]);

    if (!given["isCity"].truthy()) {
        active.push(skillEntry(waitSkillId, 1));
        active.push(skillEntry(plainSkillId(rt::toInt(given["roleType"])), 1));
    }
    for (const Value skill : given["skillList"].items())
        active.push(rt::record({{"id", skill["id"]}, {"level", skill["level"]}, {"useTimes", 0}}));
    for (const Value skill : given["skillListB"].items()) {
        passive.push(skillEntry(skill["id"], skill["level"]));
        applyFromBirth(team, role, skill);
    }
    role.set("skillList", active);
    role.set("skillListB", passive);
    return role;
}

void FightRules::applyFromBirth(const Value& team, const Value& role, const Value& skill) const
{
    const Value cfg = get_config(skill["id"]);
    const int level = rt::toInt(skill["level"]) - 1;
    if (!(cfg["flag"].orElse(team["flag"]) == team["flag"])) return;
    for (const Value entry : cfg["repeat"].items()) {
        if (rt::toInt(entry["mode"]) != ACTION_MODE_CREATE) continue;
        for (const Value action : entry["action"].items()) {
            if (action["type"] == ActionType::change) update_attri(action, level, role, role, complain_);
            if (action["type"] == ActionType::points) // only the best of a team counts
                team.set("tmpSkillDotAdd",
                         std::max(team["tmpSkillDotAdd"].number(), atLevel(action["value"], level).number()));
        }
    }
}

// The side with the stronger leader moves first.
void FightRules::set_create_turn() const
{
    const int one = rt::toInt(startTeam(0)["master"]["frc"]), other = rt::toInt(startTeam(1)["master"]["frc"]);
    const int first = one == other ? rt::randomIndex(2) : other > one;
    f_.set("turn", first);
    f_.set("createTurn", first);
    f_.set("gameTurn", 0);
    f_.set("gameTurnTmp", 0);
}

void FightRules::update_team(int index)
{
    const Value team = nowTeam(index);
    team.set("sceneNum", team["sceneNum"].number() + 1);
    update_role_pos(team);
    for (const Place place : standing(index)) {
        const Value entering = role(place);
        update_role(place);
        entering.set(hp, entering[maxHp]); // which his bonus may have raised
    }
}

FightRules::Code FightRules::update_role(Place place)
{
    const Value now = role(place), start = startRole(place);
    now.set("stateVertigo", start["stateVertigo"]);
    if (!now.has(buffer)) return NOTHING;
    for (const Key& name : g_role_attri)
        if (name != hp) now.set(name, start[name]);
    for (const Value laid : now[buffer].items())
        if (laid["mode"] == int(BUFFER_MODE_STATUS))
            if (const Code code = update_buffer_action(place, laid)) return code;
    for (const auto& [name, bonus] : withBonus)
        now.set(name, now[name].number() * (1 + now[bonus].number()));
    now.set(maxHp, std::round(now[maxHp].number())); // troops are whole, or the numbers shown would not add up
    now.set(hp, std::min(now[hp].number(), now[maxHp].number()));
    return NOTHING;
}

void FightRules::swapPositions(int team, int pos, int other)
{
    const Value table = nowTeam(team)[roles], backup = nowTeam(team)["roles_backup"];
    table.swap(pos, other);
    backup.swap(pos, other);
}

} // namespace game::rules
