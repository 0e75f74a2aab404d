// The turn of one side: who acts, what he sets off in others, what he gains, and who is next.
#include "basic/usrdtsystem/rules/fight/FightRules.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

// Pauses of the replay, in frames
constexpr int FRAME_TEAM_TURN = 5, FRAME_ROLE_TURN = 5, FRAME_BEFORE_INPUT = 10, FRAME_BEFORE_GAMEOVER = 10,
              FRAME_AFTER_PRE_ATTACK = 10, FRAME_BEFORE_ATFER_ATTACK = 10;
constexpr int FRAME_STUNNED = 15, FRAME_LEVEL_UP = 30, FRAME_NEW_WAVE = 30;

enum TurnType
{
    OPENS = 2,
    CLOSES = 3
};
constexpr std::string_view turnSkillId = "sk12004";

void increase(const Value& record, const Key& name, double more = 1) { record.set(name, record[name].number() + more); }

} // namespace

bool FightRules::playTurn(std::vector<Input> inputs)
{
    const int team = turn();
    if (isOver() || !check_input(team, inputs)) return false;
    for (const Place place : standing(team)) // what lies on him must take its course
        if (!std::ranges::count(inputs, place.pos, &Input::wuPos) && isUsable(place, 0))
            inputs.push_back({place.pos, 0});

    cmds_.push(rt::record({{"type", "fightId"},
                           {"id", f_["id"]},
                           {"frame", 0},
                           {"team", team},
                           {"places", rt::deepCopy(nowTeam(team).placesWithFallen())}}));
    const TurnCode code = attack(team, inputs);
    if (code == REFUSED) return false;
    const int limit = rt::toInt(f_["maxTurn"]);
    if (code == DECIDED) {
        end_fight(is_team_die(team) ? otherTeam(team) : team);
    } else if (limit > 0 && f_["gameTurn"].number() >= limit) {
        const int attacker = rt::toInt(f_["attacker"]);
        const bool hasHeldOut = f_["maxTurnType"].truthy(); // that was all he had to do
        end_fight(hasHeldOut ? attacker : otherTeam(attacker), BY_TURN_LIMIT);
    } else {
        for (const int side : {0, 1}) {
            if (!is_scene_die(side)) continue;
            update_team(side);
            const Place first = standing(side).at(0);
            add("refreshSceneRole", first,
                {{"sceneNum", nowTeam(side).wave()}, {"hasCity", int(role(first).isCity())}});
            frame_ += FRAME_NEW_WAVE;
        }
        add("input", {turn(), 0});
    }
    f_.erase("refresSceneTeam");
    return true;
}

void FightRules::retreat(int team)
{
    cmds_.push(rt::record({{"type", "fightId"}, {"id", f_["id"]}, {"frame", 0}}));
    end_fight(otherTeam(team), BY_RETREAT);
}

FightRules::TurnCode FightRules::attack(int team, std::span<const Input> inputs)
{
    if (!check_input(team, inputs)) return REFUSED;
    isTurnRunning_ = true;
    attackTeam_ = team;
    frame_ = FRAME_TEAM_TURN;

    const Value own = nowTeam(team);
    if (own["skillDot"].number() < own["skillDotMax"].number()) increase(own, "skillDot");
    add_skill_dot_cmd(team);
    increase(own, "attackCount");
    increase(f_, "attackCount");
    increase(f_, "gameTurnTmp");
    f_.set("inputTime", now_);

    std::vector<int> members; // an earlier skill of the turn may move them
    for (const Input& input : inputs)
        members.push_back(memberAt({team, input.wuPos}));
    for (std::size_t i = 0; i < inputs.size(); ++i) {
        const int pos = get_role_pos(team, members[i]);
        const Code code = pos < 0 ? NOTHING : act({team, pos}, inputs[i].jiPos);
        while (!earned_.empty()) // by those who struck back, or laid a fire
            closeTurnOf(earned_.begin()->first.first, earned_.begin()->first.second);
        if (code >= WAVE_DIED) break;
    }
    isTurnRunning_ = false;
    f_.set("cmd_frame", frame_);
    if (is_team_die(0) || is_team_die(1)) return DECIDED;
    passTurn(team, is_scene_die(otherTeam(team)));
    f_.set("cmd_frame", frame_ += FRAME_BEFORE_INPUT);
    return PLAYED;
}

void FightRules::end_fight(int winner, FinishType how)
{
    if (how != BY_RETREAT) frame_ += FRAME_BEFORE_GAMEOVER;
    f_.set("status", "over");
    f_.set("winner", winner);
    f_.set("finishType", how);
    f_.set("endTime", now_);
    add("gameover", {winner, 0});
}

// Who has wiped out a wave moves again.
void FightRules::passTurn(int team, bool hasWaveDied)
{
    f_.set("turn", hasWaveDied ? team : otherTeam(team));
    if (hasWaveDied) f_.set("gameTurnTmp", 0);
    if (rt::toInt(f_["gameTurnTmp"]) % std::max(get_alive_team(), 1) == 0) increase(f_, "gameTurn");
}

// --- One general

// A wave that his own skill wipes out does not end the turn: those after him may still heal.
FightRules::Code FightRules::act(Place actor, int skillPos)
{
    if (const int own = has_skill_b(actor, turnSkillId); own >= 0 && execute(actor, own, {actor}, ACTION_MODE_TURN))
        return NOTHING;
    if (const Code code = update_buffer(actor)) return code;

    const Value own = role(actor);
    if (own["stateVertigo"] == 1) {
        add_text_cmd(actor, "眩晕");
        frame_ += FRAME_STUNNED;
        return NOTHING;
    }
    const bool isConfused = own["stateConfusion"] == 1;
    if (isConfused || own["stateSilence"] == 1) skillPos = plainSkillPos(actor);
    const Skill skill = skillAt(actor, skillPos);
    if (!skill.cfg["repeat"].size()) return NOTHING; // he waits

    const auto comrade = nearestComrade(actor);
    const Targets targets = !isConfused ? get_attack_target(actor, skill.id())
                            : comrade   ? Targets{*comrade}
                                        : Targets{};
    if (targets.empty()) return NOTHING;

    frame_ += FRAME_ROLE_TURN;
    const Value opening = turnCommand(actor, skill.cfg, targets);
    opening.set("frame", frame_);
    opening.set("turnType", OPENS);
    opening.set("skillId", skill.id());
    if (skill.cfg["partner"].truthy() && comrade) opening.set("heji_pos", comrade->pos);
    cmds_.push(opening);

    const int member = memberAt(actor);
    const Code code = strike(actor, skillPos, targets);
    closeTurnOf(actor.team, member);
    return code;
}

FightRules::Code FightRules::strike(Place& actor, int skillPos, const Targets& targets)
{
    const Skill skill = skillAt(actor, skillPos);
    if (const Code code = provoke(actor, skill, targets, ACTION_MODE_PRE)) return code;
    pay(actor, skillPos);
    Code code = execute(actor, skillPos, targets);
    if (code == NOTHING && holds(actor)) code = combo_attack(actor, skill, targets);
    if (code == NOTHING && holds(actor)) return provoke(actor, skill, targets, ACTION_MODE_AFTER);
    return code == TEAM_DIED ? code : NOTHING;
}

// Uses are counted in a list of this fight's own, since the one that he came with never changes.
void FightRules::pay(Place actor, int skillPos)
{
    const Value cfg = skillAt(actor, skillPos).cfg, own = role(actor);
    if (const int cost = costOf(cfg, own)) {
        increase(nowTeam(actor.team), "skillDot", -cost);
        add_skill_dot_cmd(actor.team);
    }
    if (cfg["useTimes"].number() <= 0) return;
    own.set("skillList", rt::deepCopy(skillList(actor)));
    increase(own["skillList"][skillPos], "useTimes");
}

// --- Passive skills

// His targets strike first, or strike back.
FightRules::Code FightRules::provoke(Place attacker, const Skill& skill, const Targets& targets, ActionMode mode)
{
    const bool isBefore = mode == ACTION_MODE_PRE;
    for (Place target : targets) {
        if (!holds(target) || target.team == attacker.team || role(target)["stateVertigo"] == 1) continue;
        for (const int skillPos : passivesSetOff(target, skill, isBefore ? "pre_skill" : "after_skill")) {
            if (!isBefore) frame_ += FRAME_BEFORE_ATFER_ATTACK;
            const Value turning = turnCommand(target, skillAt(target, skillPos).cfg, {attacker});
            turning.set("frame", frame_);
            cmds_.push(turning);
            const Code code = execute(target, skillPos, {attacker}, mode);
            restore_turn_cmd(target);
            if (code) return code;
            if (isBefore) frame_ += FRAME_AFTER_PRE_ATTACK;
        }
    }
    return NOTHING;
}

FightRules::Code FightRules::combo_attack(Place& actor, const Skill& skill, const Targets& targets)
{
    for (const int skillPos : passivesSetOff(actor, skill, "combo_skill"))
        if (const Code code = execute(actor, skillPos, targets, ACTION_MODE_COMBO)) return code;
    return NOTHING;
}

std::vector<int> FightRules::passivesSetOff(Place place, const Skill& skill, const Key& trigger) const
{
    std::vector<int> all;
    if (rt::toInt(skill.cfg["type"]) != 0) return all;
    for (int i = 0; i < startRole(place)["skillListB"].size(); ++i) {
        const Value cfg = skillAt(place, SKILL_A_MAX + i).cfg;
        if (!cfg[trigger].isArray() || cfg[trigger].indexOf(skill.id()) < 0) continue;
        if (!isBowSkill(cfg) || role(place).hasBow()) all.push_back(SKILL_A_MAX + i);
    }
    return all;
}

// --- Experience. It is handed out as his turn closes, for only then does the show fill his bar.

void FightRules::closeTurnOf(int team, int member)
{
    const auto earned = earned_.extract({team, member});
    const int pos = get_role_pos(team, member);
    const Place place{team, pos};
    if (earned && pos >= 0) gainExperience(place, earned.mapped());
    const bool hasRisen = cmds_[cmds_.size() - 1]["type"] == "levelup";
    if (pos < 0) return;
    add("turnTo", place, {{"turnType", CLOSES}, {"readyAction", "ready"}});
    if (hasRisen) frame_ += FRAME_LEVEL_UP;
}

void FightRules::gainExperience(Place place, double earned)
{
    const Value own = role(place), start = startRole(place), totals = tables_.settings("general")["genTotalExpArr"];
    const double before = start["exp"].number() + own["expAdd"].number();
    const double gain = std::clamp(std::floor(earned), 0.0, std::max(start["expMax"].number() - before, 0.0));
    increase(own, "expAdd", gain);
    add("addExp", place, {{"exp", gain}, {"noLvUp", int(gain < std::floor(earned))}});
    if (reachedLevel(totals, before + gain) == reachedLevel(totals, before)) return;
    own.set("hp", own["maxHp"]);
    add("levelup", place);
}

} // namespace game::rules
