// The tables of the rules, their formulas, and the buffs that they hand out.
#include "world/core/Fight.h"

#include "runtime/value/Random.h"
#include "world/core/Buffer.h"
#include "world/core/Condition.h"
#include "world/lib/Arithmetic.h"
#include "world/manager/SceneManager.h"
#include "world/object/Bullet.h"

namespace game::world {

namespace {

// killScore and hitScore are text because evaluate() reads them as formulas. A formula can name
// only what allAttri lists, so a level that wants more attributes must list them.
rt::Value usualSettings()
{
    return rt::record({{"killScore", "10"},
                       {"hitScore", "10"},
                       {"monsterTitleFormat", "<font face=\"黑体\" color=\"#ffffff\">name</font>"},
                       {"attackPeriod", 6},
                       {"statePauseTime", 200},
                       {"allAttri", rt::array({"attack", "defence", "maxLife", "maxSpeed"})}});
}

// With the usual formula, an attack of 130 against a defence of 100 gives 130/13 * 1.3 * 1.6 =
// 20.8. These sets are the last resort of ruleSet().
const rt::Value& usualRuleSets()
{
    static const auto sets = rt::record(
        {{"default_attack",
          rt::record({{"formula", "(attack.attack/13)*(attack.attack/defence.defence)*1.6"}, {"rules", rt::array()}})},
         {"default_defence", rt::record({{"rules", rt::array()}})}});
    return sets;
}

bool isImmune(const SceneObject& defender, const rt::Value& element)
{
    if (element.isNothing()) return false;
    // Element 3 has its mark in bit 4, one above its number. A shift by 32 or more is undefined,
    // hence the limit.
    const auto bit = rt::toUint(element) + 1;
    return defender.actionRecord()["buffImmune"] == 1 || (bit < 32 && std::uint32_t(defender.elementImmune) >> bit & 1);
}

// The weakest first; of those who are whole, the first in the table.
std::vector<rt::Ref<SceneObject>> alliesOf(const SceneObject& holder, int most)
{
    std::vector<rt::Ref<SceneObject>> allies;
    for (const auto& other : SceneManager::instance().fighters())
        if (other->groupID() == holder.groupID() && other->isAlive() && other->visible() &&
            other->igBufferType.empty() && !rt::refCast<Bullet>(other))
            allies.push_back(other);
    // Life above the maximum counts as whole, and the stable sort keeps the order of the table
    // among equals. 30 of 100 comes before 50 of 60.
    std::ranges::stable_sort(allies, {}, [](const auto& one) { return std::min(one->life() / one->maxLife(), 1.0); });
    // A most of 0 takes all of them.
    if (most > 0 && int(allies.size()) > most) allies.resize(std::size_t(most));
    return allies;
}

} // namespace

// skillConfig gets a copy, so that changes to it cannot reach the fallback of ruleSet().
Fight::Fight() : fightConfig(usualSettings()), skillConfig(rt::deepCopy(usualRuleSets())), bufferConfig(rt::record()) {}

rt::Value Fight::ruleSet(const rt::Value& name, const char* usual) const
{
    // The named set comes first, then the default in skillConfig, then the built-in one, so an
    // unknown name still gives rules.
    return skillConfig[name.orElse(usual)].orElse(skillConfig[usual]).orElse(usualRuleSets()[usual]);
}

// --- Formulas

Fight::Side Fight::sideOf(SceneObject& fighter) const
{
    // Rules and weights write into this copy, so a blow leaves the fighter's own attributes as
    // they were.
    const auto copy = rt::record();
    for (const auto& name : fightConfig["allAttri"].items())
        copy.set(name.text(), fighter.get(name.text()));
    return {fighter, fighter.actionRecord()["element"].orElse(fighter.totalData()["fight"]["element"]), copy};
}

double Fight::evaluate(const rt::Value& formula, const Duel& duel) const
{
    if (!formula.isText()) return formula.number();
    return Arithmetic::getStrResult(formula.text(), [&](std::string_view word) -> std::optional<double> {
        // Without a dot, npos + 1 wraps to 0 and the whole word is both side and name: "attack"
        // alone reads as attack.attack.
        const auto dot = word.find('.');
        const auto side = word.substr(0, dot), name = word.substr(dot + 1);
        if ((side != "attack" && side != "defence") || fightConfig["allAttri"].indexOf(name) < 0) return {};
        const auto& [fighter, element, copy] = side == "attack" ? duel.attack : duel.defence;
        // The values of element come first, so an attribute that it names is not moved by rules or
        // weights, which write to copy.
        return rt::toNumber(element[name].orElse(copy[name]).orElse(0));
    });
}

// Rules act in order, and each sees what those before it have set. An action without a condition
// passes; a target other than "attack" means the defender.
void Fight::AttriFilter(const rt::Value& rules, const Duel& duel) const
{
    const auto passes = [&](const rt::Value& rule) {
        for (const auto& test : rule["condition"].items()) {
            const auto left = test["left"], op = test["op"];
            if (left.isNothing() || left == "" || op == "&" || op == "|") return false;
            if (!Condition::compare(evaluate(left, duel), op.text(), evaluate(test["right"], duel))) return false;
        }
        return true;
    };
    for (const auto& rule : rules.items())
        if (const auto change = rule["action"]; change.truthy() && passes(rule))
            (change["target"] == "attack" ? duel.attack : duel.defence)
                .copy.set(change["attri"].text(), evaluate(change["value"], duel));
}

// --- Buffs

rt::Ref<Buffer> Fight::CreateOneBuff(const rt::Value& config, const rt::Ref<SceneObject>& attacker,
                                     const rt::Value& actions, int killScore,
                                     const std::optional<rt::scene::Vec3>& attackPos)
{
    const auto buffer = rt::make<Buffer>(config, actions);
    buffer->attacker = attacker;
    buffer->killScore = killScore;
    buffer->fightPos = attackPos;
    return buffer;
}

// A copy of the template with numbers in the place of its formulas.
rt::Value Fight::evaluated(const rt::Value& config, const Duel& duel) const
{
    // The template must keep its formulas for the next blow. An action value of "attack.attack/10"
    // becomes 13 here when the attack in the duel is 130.
    const auto copy = rt::deepCopy(config);
    for (const auto* key : {"time", "num", "groupNum"})
        if (copy[key].isText()) copy.set(key, evaluate(copy[key], duel));
    for (const auto& change : copy["action"].items())
        change.set("value", evaluate(change["value"], duel));
    return copy;
}

void Fight::ProcessBuffer(const rt::Value& rules, bool isHit, const Duel& duel, int killScore,
                          const rt::scene::Vec3& attackPos) const
{
    const rt::Ref attacker(&duel.attack.fighter), defender(&duel.defence.fighter);
    const auto handOut = [&](const rt::Value& config) {
        const bool isForAttacker = config["target"] == "attack", isForSide = config["group"] == "self";
        const auto &holder = isForAttacker ? attacker : defender, &other = isForAttacker ? defender : attacker;
        for (const auto& taker : isForSide ? alliesOf(*holder, rt::toInt(config["groupNum"])) : std::vector{holder}) {
            // Each taker needs a buff of his own, with its own clock.
            const auto buffer = CreateOneBuff(config, other, config["action"], killScore, attackPos);
            if (!isForSide) buffer->SetExtDel(holder, config["extDel"]);
            taker->buffs.AddBuffer(buffer);
        }
    };
    for (const auto& rule : rules.items()) {
        // The condition is tested once for the whole rule; each reference below then draws its own
        // chance.
        if (!rule["buffer"].truthy() ||
            Condition::Check(*attacker, defender.get(), rule["condition"]) != Condition::HOLDS)
            continue;
        for (const auto& reference : rule["buffer"].items()) {
            if (reference["hit"].truthy() && !isHit) continue;
            // A chance of 0.3 lets about three in ten through; a reference without one passes this
            // test.
            if (!reference["random"].isNothing() && rt::random() > rt::toNumber(reference["random"])) continue;
            const auto config = bufferConfig[reference["id"]];
            if (config.truthy() && !isImmune(*defender, config["element"])) handOut(evaluated(config, duel));
        }
    }
}

} // namespace game::world
