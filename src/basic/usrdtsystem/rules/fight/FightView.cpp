#include "basic/usrdtsystem/rules/fight/FightView.h"

#include "runtime/value/Json.h"
#include "runtime/value/Random.h"

namespace game::rules {

using rt::Value;

namespace {

enum ReadyAction
{
    READY_TO_SHOOT = 2, // and the next for a scholar
    LOCKED = 4
};

// Those whose own chance is shown in the place of a blow's.
constexpr std::string_view feats[] = {ActionType::balance, ActionType::chaos, ActionType::dispel, ActionType::mirror,
                                      ActionType::shift};

// Both sides on one grid, as the acting side sees it: its own columns are 0 and 1.
struct Cell
{
    int row, column;
    static Cell own(int pos) { return {pos / 2, pos % 2}; }
    static Cell enemy(int pos) { return {3 - pos / 2, 3 - pos % 2}; }
    int distance(Cell to) const
    {
        return (row - to.row) * (row - to.row) + (column - to.column) * (column - to.column);
    }
};

// Of equals the first.
template <class Distance>
std::optional<Place> nearest(const Targets& places, Distance distance)
{
    if (places.empty()) return {};
    return *std::ranges::min_element(places, {}, [&](Place place) { return distance(place.pos); });
}

Targets listOf(std::optional<Place> place) { return place ? Targets{*place} : Targets{}; }

} // namespace

FightView::FightView(const Tables& tables, Value record, Complain complain)
    : FightRecord(std::move(record)),
      tables_(tables),
      complain_(std::move(complain)),
      skills_(tables.table("fightSkill"))
{}

// --- What may be chosen

FightView::Skill FightView::skillAt(Place place, int skillPos) const
{
    const Value entry = get_skill_at_pos(place, skillPos);
    return {entry, get_config(entry["id"]), rt::toInt(entry["level"]) - 1};
}

bool FightView::isUsable(Place place, int skillPos) const
{
    if (skillPos >= SKILL_A_MAX || role(place).isNothing()) return false;
    const auto [entry, cfg, level] = skillAt(place, skillPos);
    if (cfg.isNothing() || (isBowSkill(cfg) && !startRole(place).hasBow())) return false;
    const int uses = rt::toInt(cfg["useTimes"]);
    return uses <= 0 || rt::toInt(entry["useTimes"]) < uses + rt::toInt(entry["useTimesAdd"]);
}

bool FightView::check_input(int team, std::span<const Input> inputs) const
{
    int budget = nowTeam(team).points();
    for (const auto& [wuPos, jiPos] : inputs) {
        const Place place{team, wuPos};
        if (!isUsable(place, jiPos) || std::ranges::count(inputs, wuPos, &Input::wuPos) > 1) return false;
        budget -= costOf(skillAt(place, jiPos).cfg, role(place));
    }
    return budget >= 0;
}

bool FightView::filterSk11063(Place actor) const
{
    const Targets targets = get_attack_target(actor, "sk11063");
    return !targets.empty() && bufferOf(targets.front(), tauntBufferId).isNothing();
}

// A list of this fight's own may also only count the uses of the skills that he came with.
bool FightView::filterSk11058(Place actor) const
{
    if (!holds(actor)) return false;
    const Value present = skillList(actor), former = startRole(actor)["skillList"];
    if (present.size() != former.size()) return false;
    for (int i = 0; i < present.size(); ++i)
        if (!(present[i]["id"] == former[i]["id"])) return false;
    return true;
}

// --- Targets

Targets FightView::get_attack_target(Place actor, const Value& skillId) const
{
    const Value cfg = get_config(skillId);
    if (cfg.isNothing()) {
        complain("ERROR: 技能不存在");
        return {};
    }
    if (const auto challenger = is_single_attack(cfg) ? taunter(actor) : std::nullopt) return {*challenger};
    switch (targetKindOf(cfg)) {
    case TARGET_SELF: return {actor};
    case TARGET_SELF_ALL: return standing(actor.team);
    case TARGET_SELF_NEIGHOUR: return {nearestComrade(actor).value_or(actor)};
    case TARGET_ENEMY: return listOf(opposite(actor));
    case TARGET_ENEMY_ALL: return standing(otherTeam(actor.team));
    case TARGET_ENEMY_NEIGHOUR: return listOf(besideOpposite(actor));
    }
    complain(rt::textOf("ERROR: skill_id=", skillId, "target=", cfg["target"]));
    return {};
}

std::optional<Place> FightView::nearestComrade(Place actor) const
{
    Targets others = standing(actor.team);
    std::erase(others, actor);
    return nearest(others, [&](int pos) { return Cell::own(actor.pos).distance(Cell::own(pos)); });
}

std::optional<Place> FightView::opposite(Place actor) const
{
    const Cell from = Cell::own(actor.pos);
    const int enemy = otherTeam(actor.team), facing = (3 - from.row) * 2;
    for (const int pos : {facing, facing + 1})
        if (holds({enemy, pos})) return Place{enemy, pos};
    return nearest(standing(enemy), [&](int pos) { return from.distance(Cell::enemy(pos)); });
}

std::optional<Place> FightView::besideOpposite(Place actor) const
{
    constexpr int sameRow = 100, straightAhead = 1000; // both only when there is nobody else
    const Cell front{actor.pos / 2, 2};
    return nearest(standing(otherTeam(actor.team)), [&](int pos) {
        const int distance = front.distance(Cell::enemy(pos));
        return distance == 0 ? straightAhead : distance + (Cell::enemy(pos).row == front.row ? sameRow : 0);
    });
}

std::optional<Place> FightView::taunter(Place actor) const
{
    const Value taunt = bufferOf(actor, tauntBufferId);
    if (taunt.isNothing() || (taunt["time"] == 0 && !isTurnRunning_)) return {};
    const int enemy = otherTeam(actor.team), pos = get_role_pos(enemy, rt::toInt(taunt["attacker"]["index"]));
    return pos < 0 ? std::nullopt : std::optional(Place{enemy, pos});
}

// --- What a choice would do

Value FightView::withHisWeapon(Place actor, const Value& hit) const
{
    const Value weapon = hit["weaponElement"];
    const Value element = startRole(actor)[weapon == 2 ? "extWpnPropElement" : "mainWpnPropElement"];
    if (!weapon.truthy() || !element.truthy()) return hit;

    const Value enchanted = rt::deepCopy(hit);
    enchanted.set("element", element);
    return enchanted;
}

Value FightView::get_hit_rand(Place actor, int skillPos) const
{
    const Skill skill = skillAt(actor, skillPos);
    const Value all = rt::record();
    AttackInfo info;
    for (const Place target : get_attack_target(actor, skill.id())) {
        info.take(role(actor), role(target));
        all.set(rt::textOf(target.pos), rt::record({{"team", target.team}, {"rand", chanceAgainst(skill, info)}}));
    }
    return all.size() ? all : Value(nullptr);
}

double FightView::chanceAgainst(const Skill& skill, const AttackInfo& info) const
{
    double shown = 1;
    bool applies = true;
    for (const Value action : skill.cfg["repeat"][0]["action"].items()) {
        const Value type = action["type"];
        if (type == ActionType::hit) return hitChance(skill.cfg, info);
        if (action["rand"].truthy()) {
            const double chance = atLevel(action["rand"], skill.level).number();
            applies = rt::random() <= chance;
            if (std::ranges::count(feats, type.text()))
                shown = chance == followsTheHit ? hitChance(skill.cfg, info) : std::clamp(chance, 0.01, 1.0);
        }
        if (applies && type == ActionType::changeForThisTarget)
            update_attri(action, skill.level, info.attacker, info.defencer, complain_);
    }
    return shown;
}

// A stun whose time is up goes as his turn comes, so he is shown ready.
Value FightView::turnCommand(Place actor, int skillPos) const
{
    const Value own = role(actor);
    if (own["stateVertigo"] == 1 && (!own.has("buffer") || isStateVertigo(own)))
        return rt::record({{"type", "turnTo"}, {"team", actor.team}, {"role", actor.pos}, {"readyAction", LOCKED}});
    const Skill skill = skillAt(actor, skillPos);
    const Targets targets = get_attack_target(actor, skill.id());
    return targets.empty() ? Value() : turnCommand(actor, skill.cfg, targets);
}

Value FightView::turnCommand(Place actor, const Value& cfg, const Targets& targets) const
{
    const Value all = rt::array(), way = cfg["effectType"];
    for (const auto& [team, pos] : targets)
        all.push(rt::record({{"team", team}, {"pos", pos}}));
    const Value stance = isBowSkill(cfg)        ? Value(READY_TO_SHOOT + role(actor).hasWit())
                         : way == 0 || way == 1 ? way
                                                : Value();
    const Value command = rt::record({{"type", "turnTo"},
                                      {"team", actor.team},
                                      {"role", actor.pos},
                                      {"target_team", targets.front().team},
                                      {"target_role", targets.front().pos},
                                      {"targetArr", rt::json::write(all)}});
    command.set("readyAction", cfg["readyAction"].orFalsy(stance));
    return command;
}

void FightView::complain(const std::string& text) const
{
    if (complain_) complain_(text);
}

} // namespace game::rules
