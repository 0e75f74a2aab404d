// How a skill looks in the list of commands. Its row says how he comes ("pre_cmds") and goes ("after_cmds"), the
// motion that he makes for each repeat ("motion"), and for how many frames what he sends is in the air ("flight").
#include "basic/usrdtsystem/rules/fight/FightRules.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

constexpr int FRAME_BEFORE_PRE_CMD = 5, FRAME_BEFORE_AFTER_CMD = 5;

// From the beginning of a motion to its blow, unless "blowFrame" of the table "fight" knows better.
constexpr int FRAME_ATK = 7, FRAME_ATS = 8;

constexpr std::string_view ignored = "忽略", bowMotion = "弓箭";
const Key type{"type"}, frame{"frame"}, teamKey{"team"}, roleKey{"role"}, targetTeam{"target_team"},
    targetRole{"target_role"}, skillId{"skillId"};

Value motionFor(const Value& name, const Value& role)
{
    return !(name == bowMotion) ? name : role["roleType"].truthy() ? "rAts" : "rAtk";
}

} // namespace

void FightRules::add_config_cmds(Place actor, Place target, const Value& templates)
{
    const auto named = [&](const Value& who) { return who == 0 ? actor : target; };
    for (const Value pattern : templates.items()) {
        if (pattern[type] == ignored) continue;
        const Value command = rt::deepCopy(pattern);
        for (const Key name : {"cmd_t", "target_t", "last_frame"})
            command.erase(name);
        const Place place = named(pattern["cmd_t"]), other = named(pattern["target_t"]);
        if (pattern.has("cmd_t")) {
            command.set(teamKey, place.team);
            command.set(roleKey, place.pos);
        }
        if (pattern.has("target_t")) {
            command.set(targetTeam, other.team);
            command.set(targetRole, other.pos);
        }
        if (pattern[type] == "animation") command.set("name", motionFor(pattern["name"], role(place)));
        if (pattern[type] == "bullet") command.set("style", role(place)["roleType"]);
        command.set(frame, pattern["last_frame"] == 1 ? rt::toInt(cmds_[cmds_.size() - 1][frame]) : frame_);
        command.set("frames", pattern[frame]);
        cmds_.push(command);
        frame_ += rt::toInt(pattern[frame]);
    }
}

Value FightRules::add(std::string_view kind, Place place, Fields more)
{
    const Value command = rt::record({{type, kind}, {frame, frame_}, {teamKey, place.team}, {roleKey, place.pos}});
    for (const auto& [name, value] : more)
        command.set(name, value);
    cmds_.push(command);
    return command;
}

void FightRules::add_skill_dot_cmd(int team) { add("skillDot", {team, 0}, {{"skillDot", nowTeam(team).points()}}); }

// He can run only to one of his targets: to the one in the middle.
void FightRules::add_pre_cmd(Place actor, const Skill& skill, const Targets& targets)
{
    if (skill.cfg["nameUrl"].truthy()) add("photo", actor, {{"url", skill.cfg["nameUrl"]}});
    if (!skill.cfg.has("pre_cmds")) return;
    frame_ += FRAME_BEFORE_PRE_CMD;
    add_config_cmds(actor, targets[targets.size() / 2], skill.cfg["pre_cmds"]);
}

void FightRules::add_after_cmd(Place actor, const Skill& skill, Place target)
{
    if (!skill.cfg.has("after_cmds")) return;
    frame_ += FRAME_BEFORE_AFTER_CMD;
    add_config_cmds(actor, target, skill.cfg["after_cmds"]);
}

// Leaves the cursor at the frame on which the blow falls.
void FightRules::addMotion(Place actor, const Skill& skill, const Targets& targets, int repeat)
{
    const bool byWit = skill.cfg["effectType"] == 1;
    const Value name = motionFor(skill.cfg["motion"].orElse(byWit ? "ats" : "atk"), role(actor));
    add("animation", actor,
        {{"name", name},
         {"start", 0},
         {"end", -1},
         {skillId, skill.id()},
         {"attackTeam", attackTeam_},
         {"repeat_index", repeat}});
    if (repeat == 0 && skill.cfg["nameUrl"].truthy()) add("addParticle", actor, {{"skill", skill.id()}});
    for (const auto& [team, pos] : targets)
        add("attackEffect", actor, {{targetTeam, team}, {targetRole, pos}, {skillId, skill.id()}});
    frame_ += rt::toInt(tables_.table("fight")["blowFrame"][name].orElse(byWit ? FRAME_ATS : FRAME_ATK));

    if (const int flight = rt::toInt(skill.cfg["flight"])) {
        for (const auto& [team, pos] : targets)
            add("bullet", actor,
                {{targetTeam, team},
                 {targetRole, pos},
                 {"style", role(actor)["roleType"]},
                 {"frames", flight},
                 {skillId, skill.id()}});
        frame_ += flight;
    }
}

// A blow is heard only if it has struck somebody. That is known when its commands are in the list, so the sound goes
// before them.
void FightRules::addSound(Place striker, const Skill& skill, int atFrame, int index)
{
    cmds_.insert(index, rt::record({{type, "sound"},
                                    {frame, atFrame},
                                    {teamKey, striker.team},
                                    {roleKey, striker.pos},
                                    {skillId, skill.id()}}));
}

void FightRules::addFlinch(const Blow& blow, Place taker, const Value& action)
{
    add("animation", taker,
        {{"name", "beaten"}, {"start", 0}, {"end", -1}, {skillId, blow.skill.id()}, {"attackTeam", attackTeam_}});
    add("hitEffect", taker,
        {{targetTeam, taker.team},
         {targetRole, taker.pos},
         {skillId, blow.skill.id()},
         {"element", rt::toInt(action["element"])}});
}

void FightRules::restore_turn_cmd(Place place)
{
    if (holds(place))
        add("turnTo", place, {{targetTeam, place.team}, {targetRole, place.pos}, {"readyAction", "ready"}});
}

} // namespace game::rules
