// What a skill does: its actions, one after the other, to each of its targets.
#include "basic/usrdtsystem/rules/fight/FightRules.h"
#include "runtime/value/Random.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

constexpr int FRAME_MISS = 20, FRAME_SHIFT = 15;
const Key hp{"hp"};

void addTo(const Value& record, const Key& list, int size, int index, int amount)
{
    if (!record.has(list)) record.set(list, rt::array(std::vector<Value>(std::size_t(size), 0)));
    record[list].set(index, record[list][index].number() + amount);
}

} // namespace

FightRules::Code FightRules::execute(Place& actor, int skillPos, Targets targets, ActionMode mode)
{
    const Skill skill = skillAt(actor, skillPos);
    if (targets.empty()) return NOTHING;
    const Place first = targets.front();
    Code result = NOTHING;
    int repeat = 0;
    for (const Value entry : skill.cfg["repeat"].items()) {
        if (rt::toInt(entry["mode"]) != mode) continue;
        if (mode != ACTION_MODE_TURN) {
            if (repeat == 0) add_pre_cmd(actor, skill, targets);
            addMotion(actor, skill, targets, repeat++);
        }
        const Place striker = actor; // who may change places meanwhile
        const int begin = frame_, next = int(cmds_.size());
        result = std::max(result, execute_once(actor, skill, entry["action"], targets));
        if (mode != ACTION_MODE_TURN && !hasMissed(next, targets)) addSound(striker, skill, begin, next);
        std::erase_if(targets, [&](Place target) { return !holds(target); });
        if (result >= WAVE_DIED || targets.empty() || !holds(actor)) break;
    }
    if (repeat && holds(actor)) add_after_cmd(actor, skill, first);
    return result;
}

bool FightRules::hasMissed(int firstCommand, const Targets& targets) const
{
    std::size_t misses = 0;
    for (int i = firstCommand; i < int(cmds_.size()); ++i) {
        if (cmds_[i]["type"] == "hitEffect") return false;
        misses += cmds_[i]["type"] == "miss";
    }
    return misses >= targets.size();
}

// The targets are struck side by side, so it lasts as long as it takes for the slowest.
FightRules::Code FightRules::execute_once(Place& actor, const Skill& skill, const Value& actions,
                                          const Targets& targets)
{
    const int begin = frame_;
    int end = begin;
    Code result = NOTHING;
    for (const Place target : targets) {
        if (result >= WAVE_DIED || !holds(target) || !holds(actor)) continue; // he may have died guarding another
        frame_ = begin;
        info_.take(role(actor), role(target));
        Blow blow{actor, skill, target, true, {}};
        result = std::max(result, runActions(blow, actions));
        end = std::max(end, frame_);
    }
    frame_ = end;
    return result;
}

FightRules::Code FightRules::runActions(Blow& blow, const Value& actions)
{
    Code result = NOTHING;
    for (const Value action : actions.items()) {
        if (result >= WAVE_DIED || !holds(blow.target) || !holds(blow.actor)) break;
        const Value type = action["type"];
        if (type == ActionType::hit) {
            if (const Code code = hit(blow, withHisWeapon(blow.actor, action))) return code;
        } else if (!applies(blow, action)) {
            continue;
        } else if (type == ActionType::changeForThisTarget) {
            update_attri(action, blow.skill.level, info_.attacker, info_.defencer, complain_);
        } else if (type == ActionType::change) {
            result = std::max(result, changeAttribute(blow, action));
        } else if (type == ActionType::balance) {
            evenOut(blow.actor, {blow.actor, blow.target});
        } else if (type == ActionType::chaos) {
            evenOut(blow.actor, standing(blow.target.team));
        } else if (g_hpOnly) {
            continue;
        } else if (type == ActionType::buffer) {
            add_buffer(blow.actor, action["target"] == 0 ? blow.actor : blow.target, blow.skill.level, action);
        } else if (type == ActionType::dispel) {
            dispel(blow.target);
        } else if (type == ActionType::mirror) {
            mirror(blow.actor, blow.target);
        } else if (type == ActionType::shift) {
            shift(blow);
        }
    }
    return result;
}

// An action without a chance of its own shares the fate of the one before it.
bool FightRules::applies(Blow& blow, const Value& action)
{
    if (!action["rand"].truthy()) return blow.rand_hit;
    const double chance = atLevel(action["rand"], blow.skill.level).number();
    if (chance == followsTheHit && blow.hasLanded) return blow.rand_hit = *blow.hasLanded;

    blow.rand_hit = rt::random() < (chance == followsTheHit ? hitChance(blow.skill.cfg, info_) : chance);
    if (blow.hasLanded || action["type"] == ActionType::changeForThisTarget) return blow.rand_hit;
    if (chance == followsTheHit) blow.hasLanded = blow.rand_hit;
    if (!blow.rand_hit && blow.target.team != blow.actor.team) { // nothing else would show that it has failed
        add("miss", blow.target);
        frame_ += FRAME_MISS;
    }
    return blow.rand_hit;
}

// --- Hits

FightRules::Code FightRules::hit(Blow& blow, const Value& action)
{
    blow.hasLanded = false;
    if (rt::random() > hitChance(blow.skill.cfg, info_)) {
        add("miss", blow.target);
        frame_ += FRAME_MISS;
        return NOTHING;
    }
    if (const Value& own = info_.attacker; own[hp].number() < 0.1 * own["maxHp"].number())
        own.set("bnsHit", own["bnsHit"].number() + std::max(own["bdChenzhou"].number(), 0.0));
    const int damage = action_fight(blow.skill.cfg, action, info_);
    const Place taker = takerOf(blow.target);
    const int dealt = std::min(damage, rt::toInt(role(taker)[hp]));
    noteHit(blow, action, dealt);
    if (damage == 0) {
        add_text_cmd(blow.target, "免疫");
        return NOTHING;
    }
    blow.hasLanded = true;
    if (taker != blow.target) add_text_cmd(blow.target, tables_.table("language")["fight_yishang"].orElse("移伤"));
    if (action.has("addSelfHp"))
        change_hp(blow.actor, blow.actor,
                  -std::max(dealt * atLevel(action["addSelfHp"], blow.skill.level).number(), 1.0));
    addFlinch(blow, taker, action);
    return change_hp(blow.actor, taker, damage);
}

Place FightRules::takerOf(Place target) const
{
    const Value guard = nowTeam(target.team)[guardBufferId];
    const int pos = guard.isNumber() ? get_role_pos(target.team, rt::toInt(guard)) : -1;
    return pos < 0 ? target : Place{target.team, pos};
}

// For the advice after a defeat: how often each of his elements was resisted, and by what the other side was hurt.
void FightRules::noteHit(const Blow& blow, const Value& action, int dealt) const
{
    if (blow.target.team == blow.actor.team) return;
    const Value own = nowTeam(blow.actor.team).ensure("record"), other = nowTeam(blow.target.team).ensure("record");
    const Element& element = elementOf(action);
    for (const Key& name : {element.resistance, element.immunity})
        if (name && info_.defencer[name].number() > 0)
            own.set(name, own[name].number() + info_.defencer[name].number());

    enum Kind
    {
        plain,
        bow,
        skill,
        kinds
    };
    const Kind kind = isBowSkill(blow.skill.cfg) ? bow : blow.skill.cfg["dot"].truthy() ? skill : plain;
    addTo(other, "skill", kinds, kind, dealt);
    if (kind == skill)
        addTo(other, "element", ELEMENT_EARTH + 1, element.bonus ? rt::toInt(action["element"]) : 0, dealt);
}

// --- All other actions

FightRules::Code FightRules::changeAttribute(const Blow& blow, const Value& action)
{
    const Place place = action["target"] == 0 ? blow.actor : blow.target;
    const Value changed = role(place);
    const double before = changed[hp].number();
    update_attri(action, blow.skill.level, role(blow.actor), role(blow.target), complain_);
    const double loss = before - changed[hp].number();
    if (loss == 0) return NOTHING;
    changed.set(hp, before);
    if (loss < 0 && before < changed["maxHp"].number())
        add("hitEffect", place,
            {{"target_team", place.team}, {"target_role", place.pos}, {"skillId", blow.skill.id()}});
    return change_hp(blow.actor, place, loss);
}

// Each comes to the mean. What somebody cannot hold is shared among the others.
void FightRules::evenOut(Place actor, const Targets& places)
{
    double sum = 0;
    std::vector<double> most;
    for (const Place place : places) {
        sum += role(place)[hp].number();
        most.push_back(role(place).mostTroops());
    }
    std::ranges::sort(most);
    auto sharing = double(places.size());
    for (const double full : most)
        if (full < sum / sharing) sum -= full, --sharing;
    const int mean = rt::toInt(sum / sharing);
    for (const Place place : places)
        change_hp(actor, place, role(place)[hp].number() - mean);
}

void FightRules::dispel(Place target)
{
    add_text_cmd(target, tables_.table("language")["fight_qusan"].orElse("buff移除"));
    for (const Value laid : role(target)["buffer"].items())
        if (laid["effect"] == 0) del_buffer(target, laid["id"]);
}

void FightRules::mirror(Place actor, Place target)
{
    if (role(target).isCity()) return;
    const Value skills = rt::array(), plain = plainSkillId(rt::toInt(role(actor)["roleType"]));
    for (const Value skill : startRole(target)["skillList"].items()) {
        const bool isPlain = skill["id"] == plainSkillId(0) || skill["id"] == plainSkillId(1);
        skills.push(rt::record({{"id", isPlain ? plain : skill["id"]}, {"level", skill["level"]}, {"useTimes", 0}}));
    }
    role(actor).set("skillList", skills);
}

void FightRules::shift(Blow& blow)
{
    if (blow.target == blow.actor || blow.target.team != blow.actor.team) return;
    add("swapPos", blow.actor, {{"target_team", blow.target.team}, {"target_role", blow.target.pos}});
    frame_ += FRAME_SHIFT;
    swapPositions(blow.actor.team, blow.actor.pos, blow.target.pos);
    std::swap(blow.actor, blow.target);
}

} // namespace game::rules
