// Everything is weighed in troops: those that a skill takes or gives back, and those that its buffers will take or
// save. Points go where they gain the most over a plain attack, and are saved while only much poorer uses can be paid.
#include "basic/usrdtsystem/rules/fight/Choice.h"

#include <numeric>

namespace game::rules {

using rt::Value;

namespace {

constexpr double worthWaitingFor = 0.7; // a use that gains less than this share of the best one's, point for point
constexpr double blowsSavedByAKill = 1.5;
constexpr double healingWorth = 0.9;
constexpr int turnsAhead = 3; // further than this nobody counts on a buffer

// What one turn under a change is worth, in plain blows: for a state all of it, else for each 100 %.
constexpr std::pair<std::string_view, double> changeWorths[] = {
    {"stateVertigo", 1.1}, {"stateConfusion", 2}, {"stateSilence", 0.3}, {"stateBurning", 0}, {"bnsSkillDot", 0.5}};

struct Option
{
    Input input;
    int cost = 0;
    std::array<double, positionCount> damage{}; // to be expected, by the enemy's position
    double other = 0;
};

class Chooser
{
public:
    Chooser(const FightView& fight, int team) : fight_(fight), team_(team), enemies_(fight.standing(otherTeam(team)))
    {
        for (const Place enemy : enemies_)
            left_[std::size_t(enemy.pos)] = hpOf(enemy);
        for (const Place actor : fight.standing(team))
            plain_.push_back(optionOf(actor, fight.plainSkillPos(actor)));
        for (const Option& option : plain_)
            blow_ += std::reduce(option.damage.begin(), option.damage.end()) / double(plain_.size());
        for (const Place actor : fight.standing(team))
            addSkillsOf(actor);
    }

    // Skills go first, so that a buffer helps the blows after it.
    std::vector<Input> choose()
    {
        std::vector<Input> inputs;
        points_ = fight_.nowTeam(team_).points();
        while (const auto option = next()) {
            inputs.push_back(option->input);
            points_ -= option->cost;
            for (std::size_t pos = 0; pos < left_.size(); ++pos)
                left_[pos] = std::max(left_[pos] - option->damage[pos], 0.0);
            const auto isHis = [&](const Option& other) { return other.input.wuPos == option->input.wuPos; };
            const auto isAgain = [&](const Option& other) { return other.other > 0 && idOf(other) == idOf(*option); };
            std::erase_if(plain_, isHis);
            std::erase_if(skills_, [&](const Option& other) { return isHis(other) || isAgain(other); });
        }
        for (const Option& option : plain_)
            inputs.push_back(option.input);
        return inputs;
    }

private:
    // --- Choosing

    std::optional<Option> next() const
    {
        const Option* best = nullptr;
        double bestOfAll = 0;
        for (const Option& option : skills_) {
            const double rate = gainPerPoint(option);
            bestOfAll = std::max(bestOfAll, rate);
            if (option.cost <= points_ && rate > (best ? gainPerPoint(*best) : 0)) best = &option;
        }
        if (!best || (gainPerPoint(*best) < worthWaitingFor * bestOfAll && canWait())) return {};
        return *best;
    }

    // Not when the next point would be lost, nor when the fight will be over before it comes.
    bool canWait() const
    {
        const SideRecord enemy = fight_.nowTeam(otherTeam(team_));
        const bool isLastWave = enemy.wave() + 1 >= enemy.waves();
        const bool isEnding = isLastWave && std::reduce(left_.begin(), left_.end()) < 2 * blow_ * double(plain_.size());
        return points_ < fight_.nowTeam(team_).mostPoints() && !isEnding;
    }

    double gainPerPoint(const Option& option) const
    {
        const auto plain = std::ranges::find(plain_, option.input.wuPos, [](const Option& o) { return o.input.wuPos; });
        return (worthOf(option) - worthOf(*plain)) / std::max(double(option.cost), 0.5);
    }

    double worthOf(const Option& option) const
    {
        double worth = option.other;
        for (std::size_t pos = 0; pos < left_.size(); ++pos)
            if (left_[pos] > 0)
                worth += option.damage[pos] < left_[pos] ? option.damage[pos] : left_[pos] + blowsSavedByAKill * blow_;
        return worth;
    }

    // --- What a skill would do

    void addSkillsOf(Place actor)
    {
        for (const char* state : {"stateVertigo", "stateSilence", "stateConfusion"})
            if (hasState(fight_.role(actor), state)) return;
        for (int skillPos = 0; skillPos < fight_.skillList(actor).size(); ++skillPos) {
            const Value id = fight_.get_skill_at_pos(actor, skillPos)["id"];
            if (skillPos == fight_.plainSkillPos(actor) || id == waitSkillId || !fight_.isUsable(actor, skillPos))
                continue;
            if ((id == "sk11063" && !fight_.filterSk11063(actor)) || (id == "sk11058" && !fight_.filterSk11058(actor)))
                continue;
            skills_.push_back(optionOf(actor, skillPos));
        }
    }

    Option optionOf(Place actor, int skillPos)
    {
        const auto skill = fight_.skillAt(actor, skillPos);
        Option option{{actor.pos, skillPos}, costOf(skill.cfg, fight_.role(actor))};
        for (const Place target : fight_.get_attack_target(actor, skill.id())) {
            for (const Value entry : skill.cfg["repeat"].items()) {
                info_.take(fight_.role(actor), fight_.role(target));
                for (const Value action : entry["action"].items())
                    weigh(option, skill, action, target);
            }
        }
        return option;
    }

    void weigh(Option& option, const FightView::Skill& skill, const Value& action, Place target)
    {
        const Place actor{team_, option.input.wuPos};
        const Value type = action["type"], given = atLevel(action["rand"], skill.level).orElse(1);
        const double chance =
            type == ActionType::hit || given == followsTheHit ? hitChance(skill.cfg, info_) : given.number();
        if (type == ActionType::changeForThisTarget) {
            if (chance >= 0.5) update_attri(action, skill.level, info_.attacker, info_.defencer);
        } else if (type == ActionType::hit) {
            const double damage = chance * meanDamage(skill.cfg, fight_.withHisWeapon(actor, action), info_);
            option.damage[std::size_t(target.pos)] += damage;
            option.other += mended(actor, damage * atLevel(action["addSelfHp"], skill.level).number());
        } else {
            option.other += chance * worthOf(action, skill.level, actor, action["target"] == 0 ? actor : target);
        }
    }

    double worthOf(const Value& action, int level, Place actor, Place target) const
    {
        const Value type = action["type"], own = fight_.role(actor), other = fight_.role(target);
        if (type == ActionType::change && action["name"] == "hp")
            return mended(target, amountOf(action, level, own, other).value_or(0));
        if (type == ActionType::buffer) return worthOfBuffer(action, level, actor, target);
        if (type == ActionType::balance) return worthOfEvening({actor, target});
        if (type == ActionType::chaos) return worthOfEvening(fight_.standing(target.team));
        if (type == ActionType::dispel) return blow_ * dispelled(target);
        if (type == ActionType::mirror)
            return blow_ * (fight_.startRole(target)["skillList"].size() - fight_.skillList(actor).size() + 1);
        if (type == ActionType::shift) return std::clamp(hpOf(actor) - hpOf(target), 0.0, 2 * blow_) / 2;
        return 0;
    }

    double worthOfBuffer(const Value& action, int level, Place actor, Place target) const
    {
        const Value laid = fight_.bufferOf(target, action["id"].text()), other = fight_.role(target);
        if (!laid.isNothing() && !(laid["time"] == 0)) return 0;
        double perTurn = 0;
        for (const Value change : action["action"].items()) {
            const Value name = change["name"];
            if (name == "stateVertigo" && other["stateImmuneVertigo"].truthy()) return 0;
            const double amount = std::abs(amountOf(change, level, fight_.role(actor), other).value_or(0));
            const auto known = std::ranges::find(changeWorths, name.text(), [](const auto& row) { return row.first; });
            perTurn += name != "hp"           ? amount * blow_ * (known == std::end(changeWorths) ? 1 : known->second)
                       : target.team == team_ ? mended(target, amount * turnsAhead) / turnsAhead
                                              : amount;
        }
        if (action["id"] == guardBufferId)
            perTurn *= double(fight_.standing(team_).size() > 1) * double(enemies_.size());
        const double time = action["time"].number() > 0 ? action["time"].number() : turnsAhead;
        return perTurn * std::min({time, double(turnsAhead), hpOf(target) / std::max(blow_, 1.0)});
    }

    // It lifts one who is about to fall, if he can hold more.
    double worthOfEvening(const Targets& all) const
    {
        double mean = 0, lift = 0;
        for (const Place place : all)
            mean += hpOf(place) / double(all.size());
        for (const Place place : all)
            if (hpOf(place) < 2 * blow_)
                lift = std::max(lift, std::min(mean, fight_.role(place).mostTroops()) - hpOf(place));
        return all.back().team == team_ ? lift : 0;
    }

    // What an enemy has from his own side, or a comrade from the enemy's.
    int dispelled(Place target) const
    {
        int count = 0;
        for (const Value laid : fight_.role(target)["buffer"].items())
            if (laid["effect"] == 0 && !(laid["time"] == 0)) count += laid["attacker"]["team"] == team_ ? -1 : 1;
        return count;
    }

    double mended(Place place, double amount) const
    {
        return healingWorth * std::min(amount, fight_.role(place).mostTroops() - hpOf(place));
    }
    double hpOf(Place place) const { return fight_.role(place).troops(); }
    Value idOf(const Option& option) const
    {
        return fight_.get_skill_at_pos({team_, option.input.wuPos}, option.input.jiPos)["id"];
    }

    const FightView& fight_;
    const int team_;
    const Targets enemies_;
    AttackInfo info_;
    std::vector<Option> plain_, skills_;       // of those who have no order yet
    std::array<double, positionCount> left_{}; // of the enemies, after what is chosen so far
    double blow_ = 0;                          // a plain one of this side, on average
    int points_ = 0;
};

} // namespace

std::vector<Input> chooseInputs(const FightView& fight, int team) { return Chooser(fight, team).choose(); }

std::vector<Input> plainInputs(const FightView& fight, int team)
{
    std::vector<Input> inputs;
    for (const Place place : fight.standing(team))
        inputs.push_back({place.pos, fight.plainSkillPos(place)});
    return inputs;
}

} // namespace game::rules
