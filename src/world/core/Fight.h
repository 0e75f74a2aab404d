// The rules by which every blow in a level is settled. A level brings four tables; what it lacks stays as it was.
//
//     fightConfig     killScore, hitScore: formulas. allAttri: the attributes that formulas may name, as "attack.crit"
//                     and "defence.crit". lieTime, and the settings of the inputs and name plates
//     skillConfig     by name: {formula, selfFormula, rules}. A rule may have an "action" {target, attri, value}, which
//                     changes an attribute for this blow while its "condition" {left, op, right} holds; or "buffer",
//                     references {id, hit, random}, with a condition as in Condition.h
//     bufferConfig    by id: templates, see Buffer.h
//     arcadeskill     by id: {fight}, the buff during which that skill lasts
//
// A frame strikes with its "attack_area" and is struck in its "defence_area": lists of boxes (Collision.h) around the
// fighter as he faces +x, each with "weight", the factor of his attack or defence, and "skeleton", "isHit", "nobuffer".
// It may also have attackCondition, frameAttackRule, attack_trigger, defence_trigger and catchOffsetX, Y and Z; its
// action, or else the role's "fight", elementAttackRule, elementDefenceRule and "element", values in place of the
// fighter's own. The role's "bound" is a ball around all of its areas.
#pragma once

#include "world/lib/Collision.h"

namespace game::world {

class Buffer;
class SceneObject;

class Fight
{
public:
    static Fight& instance() { return rt::singleton<Fight>(); }

    // === The rules (Fight.cpp)

    rt::Value fightConfig, skillConfig, bufferConfig, arcadeskill;
    rt::Value ruleSet(const rt::Value& name, const char* usual) const;

    // One attacker and one defender, with their attributes as they count for this blow.
    struct Side
    {
        SceneObject& fighter;
        rt::Value element, copy;
    };
    struct Duel
    {
        Side attack, defence;
    };
    Side sideOf(SceneObject& fighter) const;
    double evaluate(const rt::Value& formula, const Duel& duel) const;
    void AttriFilter(const rt::Value& rules, const Duel& duel) const;

    static rt::Ref<Buffer> CreateOneBuff(const rt::Value& config, const rt::Ref<SceneObject>& attacker,
                                         const rt::Value& actions = {}, int killScore = 0,
                                         const std::optional<rt::scene::Vec3>& attackPos = {});
    void ProcessBuffer(const rt::Value& rules, bool isHit, const Duel& duel, int killScore,
                       const rt::scene::Vec3& attackPos) const;

    // === Blows (FightBlows.cpp). The owner of the attacker sends "hit" {defencer, attackPos, life, isCrit}.

    enum Result
    {
        STRUCK, // or missed
        NO_BLOW,
        JUMPED // to the frame for a hit or a miss
    };
    Result Process(SceneObject& attacker, int frame) const;
    static Collision::Box GetArea(const rt::Value& area, double scale, const SceneObject& fighter); // from his place
    static void CheckProp(SceneObject& master); // he picks up what he touches

private:
    friend Fight& rt::singleton<Fight>();
    Fight(); // with the usual rules

    rt::Value evaluated(const rt::Value& config, const Duel& duel) const;
};

} // namespace game::world
