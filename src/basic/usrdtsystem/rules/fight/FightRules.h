// The rules by which a fight is played. They change its record in place and write down what happens as a list of
// commands, each with the frame of the replay at which it is to be shown. They keep nothing of their own:
//
//     const rt::Value fight = FightRules::create_fight(tables, attacker, defender, id, now);
//
//     FightRules rules(tables, fight, now);
//     rules.playTurn(chooseInputs(rules, rules.turn()));
//     send(rules.commands());
#pragma once

#include "basic/usrdtsystem/rules/fight/FightView.h"

namespace game::rules {

class FightRules : public FightView
{
public:
    FightRules(const Tables& tables, rt::Value record, std::int64_t now, Complain complain = {});

    const rt::Value& commands() const { return cmds_; }
    int cmd_frame() const { return frame_; } // how long they take

    // What came of a step. From a wiped-out wave on, the skill that did it ends.
    enum Code
    {
        NOTHING,
        ROLE_DIED,
        WAVE_DIED,
        TEAM_DIED
    };
    enum FinishType
    {
        BY_DEFEAT,
        BY_RETREAT,
        BY_TURN_LIMIT
    };

    // --- The beginning (Teams.cpp). A side is {id, skillDot, skillDotMax, roleArr, master, teamAdd}. With "scene", a
    // table of positions for each wave, it stands as that says; else its roles fill the open positions wave by wave.
    static rt::Value create_fight(const Tables& tables, const rt::Value& attacker, const rt::Value& defender,
                                  const std::string& id, std::int64_t now, std::string_view type = "pve");
    void update_team(int team); // its next wave enters
    Code update_role(Place place);
    void swapPositions(int team, int pos, int other);

    // --- Turns (Turns.cpp)
    // That of the side that is to move, with all that follows from it: the next wave, the end, or the next input.
    // False when the inputs are refused. Who has been given none waits.
    bool playTurn(std::vector<Input> inputs);
    void retreat(int team);

    enum TurnCode
    {
        DECIDED = 0,
        REFUSED = 1,
        PLAYED = 4
    };
    TurnCode attack(int team, std::span<const Input> inputs);
    void end_fight(int winner, FinishType how = BY_DEFEAT);

    // --- Skills (Skills.cpp)
    Code execute(Place& actor, int skillPos, Targets targets, ActionMode mode = ACTION_MODE_ATTACK);
    bool g_hpOnly = false; // skills change nothing but troops

    // --- Troops and buffers (Changes.cpp)
    Code change_hp(std::optional<Place> by, Place target, double loss);
    void add_buffer(Place actor, Place target, int level, const rt::Value& action);
    void del_buffer(Place place, const rt::Value& bufferId, bool recompute = true, const rt::Value& realId = {});
    Code update_buffer_action(Place place, const rt::Value& buffer);
    Code update_buffer(Place place);

    // --- Commands (Layout.cpp)
    // Templates have "cmd_t" and "target_t" (0 the actor, 1 the target) in the place of teams and roles. Their "frame"
    // is how long they last, and with "last_frame" they begin together with the command before.
    void add_config_cmds(Place actor, Place target, const rt::Value& templates);

private:
    using Fields = std::initializer_list<std::pair<rt::Key, rt::Value>>;
    struct Blow;

    void init_team(const rt::Value& player, int team);
    rt::Value create_role(const rt::Value& team, const rt::Value& given) const;
    void applyFromBirth(const rt::Value& team, const rt::Value& role, const rt::Value& skill) const;
    void set_create_turn() const;

    Code act(Place actor, int skillPos);
    Code strike(Place& actor, int skillPos, const Targets& targets);
    void pay(Place actor, int skillPos);
    Code provoke(Place attacker, const Skill& skill, const Targets& targets, ActionMode mode);
    Code combo_attack(Place& actor, const Skill& skill, const Targets& targets);
    std::vector<int> passivesSetOff(Place place, const Skill& skill, const rt::Key& trigger) const;
    void passTurn(int team, bool hasWaveDied);
    void closeTurnOf(int team, int member);
    void gainExperience(Place place, double earned);

    Code execute_once(Place& actor, const Skill& skill, const rt::Value& actions, const Targets& targets);
    bool hasMissed(int firstCommand, const Targets& targets) const; // them all, as the commands from there on tell
    Code runActions(Blow& blow, const rt::Value& actions);
    bool applies(Blow& blow, const rt::Value& action);
    Code hit(Blow& blow, const rt::Value& action);
    Place takerOf(Place target) const;
    void noteHit(const Blow& blow, const rt::Value& action, int dealt) const;
    Code changeAttribute(const Blow& blow, const rt::Value& action);
    void evenOut(Place actor, const Targets& places);
    void dispel(Place target);
    void mirror(Place actor, Place target);
    void shift(Blow& blow);

    Code die(std::optional<Place> by, Place place);

    rt::Value add(std::string_view type, Place place, Fields more = {});
    void add_text_cmd(Place place, const rt::Value& text) { add("text", place, {{"text", text}}); }
    void add_skill_dot_cmd(int team);
    void add_pre_cmd(Place actor, const Skill& skill, const Targets& targets);
    void add_after_cmd(Place actor, const Skill& skill, Place target);
    void addMotion(Place actor, const Skill& skill, const Targets& targets, int repeat);
    void addSound(Place striker, const Skill& skill, int atFrame, int index);
    void addFlinch(const Blow& blow, Place taker, const rt::Value& action);
    void restore_turn_cmd(Place place);

    std::int64_t now_;
    rt::Value cmds_ = rt::array();
    int frame_ = 0;
    int attackTeam_ = 0;
    AttackInfo info_;
    std::map<std::pair<int, int>, double> earned_; // experience by team and member, until his turn is closed
};

// One run of a skill's actions against one target.
struct FightRules::Blow
{
    Place& actor;
    const Skill& skill;
    Place target;
    bool rand_hit = true;          // the last chance that was drawn has come true
    std::optional<bool> hasLanded; // the last hit
};

} // namespace game::rules
