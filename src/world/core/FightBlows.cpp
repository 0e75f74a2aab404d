// One frame of an attack: whom its areas touch, and what comes of it.
#include "world/core/Fight.h"

#include "runtime/value/Random.h"
#include "world/core/Condition.h"
#include "world/core/Trigger.h"
#include "world/input/HandleInputBase.h"
#include "world/manager/SceneManager.h"
#include "world/object/PropObject.h"

namespace game::world {

namespace {

using Vec3 = rt::scene::Vec3;

constexpr int smallDamage = 50;         // below it chance adds up to 2 points, from it on chance takes up to a tenth
constexpr double finishingReach = 1.25; // a blow at one who flies is critical when that makes it his last
constexpr double gaugeForEachBlow = 3;

// How one attacker touches one defender. Without isHit the contact still brings buffs and
// triggers, but land() is left out; nobuffer keeps the buffs away.
struct Contact
{
    double attack, defence; // the weights
    Vec3 attackPos;
    bool isHit, nobuffer;
};

// A list gives the first weight whose condition holds. When none holds, or when the area names no
// weight, it is 1.
double attackWeight(const rt::Value& weight, const SceneObject& attacker)
{
    for (const auto& choice : (weight.isArray() ? weight : rt::Value()).items())
        if (Condition::Check(attacker, nullptr, choice["condition"]) == Condition::HOLDS)
            return rt::finiteOr(choice["weight"], 1);
    return weight.isNumber() ? weight.number() : 1;
}

// Of the attack areas that touch the defender the heaviest, with the lightest defence area that it touches.
std::optional<Contact> contactOf(const SceneObject& attacker, const rt::Value& areas, const SceneObject& defender)
{
    if (attacker.attackAreaFactor == 0 || defender.defenceAreaFactor == 0) return {};
    std::optional<Contact> chosen;
    for (const auto& area : areas.items()) {
        const double weight = attackWeight(area["weight"], attacker);
        // Lighter areas are passed over before their boxes are built. One of equal weight goes on,
        // as it may reach a weaker defence.
        if (chosen && chosen->attack > weight) continue;
        const auto blade = Fight::GetArea(area, attacker.attackAreaFactor * attacker.scaleX(), attacker);
        for (const auto& part : defender.currentData()["defence_area"].items()) {
            const auto body = Fight::GetArea(part, defender.defenceAreaFactor * defender.scaleX(), defender);
            if (!Collision::OBB3D(blade, body, attacker.position(), defender.position())) continue;
            const double guard = rt::toNumber(part["weight"].orElse(1));
            const auto place = defender.position() + body.center;
            // A heavier area wins whatever defence it meets. If weights 1 and 1.5 both touch parts
            // of 1 and 0.5, the choice goes from 1/1 to 1/0.5, then 1.5/1, then 1.5/0.5.
            if (!chosen || weight > chosen->attack)
                chosen = {weight, guard, place, area["isHit"].orElse(1).truthy(), area["nobuffer"].truthy()};
            else if (guard < chosen->defence)
                chosen = {weight, guard, place, chosen->isHit, chosen->nobuffer};
        }
    }
    return chosen;
}

void weigh(const rt::Value& copy, const char* attribute, double weight)
{
    if (!copy.has(attribute)) return;
    const double weighted = rt::toNumber(copy[attribute]) * weight;
    // 40 at a weight of 0.5 is 20. At a weight of 0 it becomes 1, which keeps a weighted defence
    // from being zero where a formula divides by it.
    copy.set(attribute, weighted > 0 ? weighted : 1);
}

// A defender's update, his listeners and his triggers may start other passes and release anybody. So a pass has its
// data to itself, and holds those whom it deals with.
class Pass
{
public:
    // Action, record and chances are taken once and hold for the whole pass, even if a listener
    // changes the attacker's action. So a double attack is double for everyone he strikes in it,
    // or for none.
    Pass(const Fight& rules, SceneObject& attacker, const rt::Value& logic)
        : rules_(rules),
          attacker_(&attacker),
          logic_(logic),
          action_(attacker.action()),
          record_(attacker.actionRecord()),
          attackRules_(rules.ruleSet(logic["frameAttackRule"].orElse(ruleNameOf(attacker, "elementAttackRule")),
                                     "default_attack")),
          catches_(record_["catch"].truthy()),
          isDouble_(attacker.attributes.doubleAttack() != 0 && attacker.attributes.doubleAttack() > rt::random()),
          isCritAction_(attacker.isNowActionCrit)
    {}

    Fight::Result run()
    {
        const auto reach = Collision::SphereZoom3D(attacker_->areaSphere(), attacker_->scaleX());
        const auto isNear = [&](const SceneObject& other) {
            return other.currentGroupID != attacker_->currentGroupID &&
                   Collision::SphereIntersect(reach, Collision::SphereZoom3D(other.areaSphere(), other.scaleX()),
                                              attacker_->position(), other.position());
        };
        for (const auto& defender : SceneManager::instance().fighters()) {
            // A catch skips the test of side and distance and leaves the choice to CouldAttack and
            // the areas.
            if ((!catches_ && !isNear(*defender)) || !attacker_->CouldAttack(*defender)) continue;
            // A catch needs free hands, and a defender who may be caught and holds nobody himself.
            // Otherwise the pass ends here.
            if (catches_ && (attacker_->grip.catchSlave() || !defender->isBeCatch || defender->grip.catchSlave()))
                return Fight::NO_BLOW;
            if (const auto contact = contactOf(*attacker_, logic_["attack_area"], *defender))
                if (!meet(*defender, *contact)) return Fight::NO_BLOW;
        }
        // owner_ is set in meet() alone, so blows_ must be asked first: before a contact there is
        // no owner to ask.
        if (blows_ > 0 && owner_->valid()) countBlows();
        // The jump belongs to the action that struck. If he has died or changed his action
        // meanwhile, there is none to make. A miss is offered to the input too, with false.
        const bool goesOn = attacker_->valid() && attacker_->isAlive() && attacker_->action() == action_;
        const auto input = goesOn ? attacker_->input() : nullptr;
        return input && input->ProcessHitAction(blows_ > 0, logic_) ? Fight::JUMPED : Fight::STRUCK;
    }

private:
    static rt::Value ruleNameOf(const SceneObject& fighter, const char* key)
    {
        return fighter.actionRecord()[key].orElse(fighter.totalData()["fight"][key]);
    }

    // False when the pass cannot go on.
    bool meet(SceneObject& defender, const Contact& contact)
    {
        // Made anew for each defender, so what rules and weights do to the attacker's copy does
        // not reach the next one.
        const Fight::Duel duel{rules_.sideOf(*attacker_), rules_.sideOf(defender)};
        // Weights come before the rules, whose conditions and formulas thus see weighted values.
        weigh(duel.attack.copy, "attack", contact.attack);
        weigh(duel.defence.copy, "defence", contact.defence);
        const std::array lists{attackRules_["rules"],
                               rules_.ruleSet(ruleNameOf(defender, "elementDefenceRule"), "default_defence")["rules"]};
        // The attacker's rules act first, and the defender's see their result.
        for (const auto& list : lists)
            rules_.AttriFilter(list, duel);

        // His step comes first, or the action with which he answers the blow would lose a frame.
        if (!catches_) defender.Update();
        // The owner is asked for after the update, which may have released any of them. Without
        // attacker or owner the pass ends; a lost defender only means going on to the next.
        owner_ = attacker_->owner();
        if (!owner_->valid() || !attacker_->valid()) return false;
        if (!defender.valid() || !defender.isAlive()) return true;

        const auto immunity = immunityOf(defender);
        const int killScore = rt::toInt(rules_.evaluate(rules_.fightConfig["killScore"], duel));
        // Immunity to the weapon keeps buffs away, not damage: reckon() does not ask for it.
        if (!contact.nobuffer && immunity.empty())
            for (const auto& list : lists)
                rules_.ProcessBuffer(list, true, duel, killScore, contact.attackPos);

        Blow blow{.attacker = attacker_, .pos = contact.attackPos, .killScore = killScore, .isCrit = drawCrit()};
        if (contact.isHit) reckon(blow, duel);
        attacker_->AddAttackObj(defender);
        playTriggers(defender, {.effectPos = contact.attackPos, .immuneK = immunity, .isCrit = blow.isCrit});
        if (contact.isHit && defender.valid()) land(blow, duel);
        return true;
    }

    std::string immunityOf(const SceneObject& defender) const
    {
        // A roleid of 12 is looked up as "r12". The entry is also the answer, which goes on to the
        // triggers; an empty one means no immunity.
        const auto entry = "r" + owner_->roleid;
        return owner_->outfit.hasWeapon() && defender.immune[entry]["weaponImmune"].truthy() ? entry : std::string();
    }

    bool drawCrit() const
    {
        // drawn must fall into a window as wide as crit that starts somewhere below 0.5. With crit
        // 0.2 and a start of 0.4 that is 0.4 to 0.6, a chance of 20%. Up to a width of 0.5 the
        // chance equals the width; beyond that, part of the window can lie above 1.
        const double from = rt::random() / 2, drawn = rt::random();
        return from < drawn && drawn < from + owner_->attributes.crit() * (isCritAction_ ? 2 : 1);
    }

    void reckon(Blow& blow, const Fight::Duel& duel) const
    {
        const auto& defender = duel.defence.fighter;
        double damage = 0;
        if (attacker_->isHit) {
            const auto formula = attackRules_["formula"].orElse(rules_.ruleSet({}, "default_attack")["formula"]);
            // 80.7 is cut to 80, and chance then takes up to 8 of it; 20.8 is cut to 20 and gains
            // 0 to 2. A result below 1, or one that is not finite, counts as 1.
            damage = std::max(std::trunc(rt::finiteOr(rules_.evaluate(formula, duel), 0)), 1.0);
            damage += damage < smallDamage ? rt::randomIndex(3) : std::trunc((rt::random() - 1) * damage * 0.1);
        }
        damage = std::trunc(damage * (1 - defender.attributes.nDmgRdc()));
        // At 100 damage this takes in a life above 100 and below 125. With 100 or less he falls
        // without it.
        blow.isCrit |= defender.action() == SceneObject::ACTION_PICKUP && defender.life() > damage &&
                       defender.life() < damage * finishingReach;
        // sDmgRdc lessens only the extra part: 60 with a factor of 2 and a reduction of 0.5 gives
        // 60 + 60 * 1 * 0.5 = 90.
        if (blow.isCrit)
            damage +=
                damage * (rt::finiteOr(owner_->attributes.critFactor(), 1) - 1) * (1 - defender.attributes.sDmgRdc());
        // Capped first, as a larger double does not fit an int.
        blow.blood = rt::toInt(std::min(damage, double(std::numeric_limits<int>::max())));
        blow.hitParam = rt::record();
    }

    void playTriggers(SceneObject& defender, EffectContext context)
    {
        const auto ofDefender =
            defender.currentData()["defence_trigger"].orElse(defender.totalData()["default_defence_trigger"]);
        context.enemy = &defender;
        // The first one touched gets 0 and the next 1, whether or not the contact is a hit; both
        // triggers see the same number.
        context.attMore = touched_++;
        Trigger::Play(logic_["attack_trigger"], *attacker_, context);
        Trigger::Play(ofDefender, defender, {.effectPos = context.effectPos, .attMore = context.attMore});
    }

    void land(const Blow& blow, const Fight::Duel& duel)
    {
        const rt::Ref defender(&duel.defence.fighter);
        ++blows_;
        hasStruckBoss_ |= defender->isBoss || !defender->isBeAttackFly;
        owner_->tally.noteBlow(SceneManager::instance().GetTimer(), record_);
        affectOwner(blow, duel);

        if (!catches_) owner_->tally.addScore(rules_.evaluate(rules_.fightConfig["hitScore"], duel));
        // Sent before Hited() and before a catch takes hold, so listeners meet the defender ahead
        // of both.
        owner_->dispatchEvent(WorldEvent::HIT, rt::record({{"defencer", defender},
                                                           {"attackPos", Collision::recordOf(*blow.pos)},
                                                           {"life", blow.blood},
                                                           {"isCrit", catches_ ? rt::Value() : blow.isCrit}}));
        if (catches_) {
            owner_->grip.hold(defender);
            const auto offset = [&](const char* key) { return rt::toInt(logic_[key]); };
            return defender->grip.BeCatch(attacker_,
                                          Vec3(offset("catchOffsetX"), offset("catchOffsetY"), offset("catchOffsetZ")));
        }
        defender->Hited(blow);
        // The same blow lands twice, yet blows_ and the event count it once.
        if (isDouble_) defender->Hited(blow);
        lockOn(defender);
    }

    // The dead gain nothing: they would have life without having risen.
    void affectOwner(const Blow& blow, const Fight::Duel& duel) const
    {
        auto& defender = duel.defence.fighter;
        if (owner_->attributes.suckBlood() != 0 && owner_->isAlive())
            owner_->changeLife(blow.blood * owner_->attributes.suckBlood());
        // unDmg is the chance that part of the blow comes back: 90 at a factor of 0.2 returns 18,
        // with the defender as the attacker.
        if (defender.attributes.unDmg() != 0 && defender.attributes.unDmg() > rt::random())
            owner_->Hited(
                {.attacker = rt::Ref(&defender), .blood = rt::toInt(blow.blood * defender.attributes.unDmgFactor())});
        // Whether he lives is asked again, as the blow that came back may have killed him. The
        // floor of 1 keeps this formula from doing so: a life of 30 with -50 leaves 1.
        if (const auto formula = attackRules_["selfFormula"]; !formula.isNothing() && owner_->isAlive())
            owner_->setLife(std::max(rt::toInt(rt::toInt(rules_.evaluate(formula, duel)) + owner_->life()), 1));
    }

    void lockOn(const rt::Ref<SceneObject>& defender) const
    {
        const auto input = attacker_->suoDi() ? attacker_->handleInput() : nullptr;
        if (!input) return;
        // A living target keeps the lock. The one just struck gets it only when there is no such
        // target, and only if he has survived.
        if (const auto locked = input->targetEnemy(); locked && locked->valid() && locked->isAlive())
            input->setTargetEnemy(locked);
        else if (defender->isAlive())
            input->setTargetEnemy(defender);
    }

    void countBlows() const
    {
        owner_->attackBoss = hasStruckBoss_;
        if (owner_->isAlive())
            owner_->skills.AddWuShuangValue(blows_ * gaugeForEachBlow * owner_->attributes.wushuangFactor());
        // A bullet and its owner each keep a count. When they are one and the same, this line
        // would count the blows twice.
        if (owner_ != attacker_) attacker_->setHitTimes(attacker_->hitTimes() + blows_);
        owner_->setHitTimes(owner_->hitTimes() + blows_);
        if (owner_->valid()) owner_->tally.setComboHit(owner_->tally.comboHit() + blows_);
    }

    const Fight& rules_;
    const rt::Ref<SceneObject> attacker_;
    const rt::Value logic_;
    const std::string action_;
    const rt::Value record_, attackRules_;
    const bool catches_, isDouble_, isCritAction_;
    rt::Ref<SceneObject> owner_;
    int touched_ = 0, blows_ = 0;
    bool hasStruckBoss_ = false;
};

} // namespace

Fight::Result Fight::Process(SceneObject& attacker, int frame) const
{
    const auto logic = attacker.GetFrameData(frame);
    if (!logic["attack_area"].truthy() || (attacker.isInFrustumActive && !attacker.isInFrustumCash)) return NO_BLOW;
    // No enemy is chosen yet, so a record with the target "enemy" reads null here.
    if (Condition::Check(attacker, nullptr, logic["attackCondition"]) != Condition::HOLDS) return NO_BLOW;
    return Pass(*this, attacker, logic).run();
}

Collision::Box Fight::GetArea(const rt::Value& area, double scale, const SceneObject& fighter)
{
    const auto joint = area["skeleton"];
    const auto bone = joint.truthy() ? fighter.GetSkeletonPoseByName(joint.text(), false) * fighter.scaleX() : Vec3();
    auto box = Collision::BoundZoom3DNew(area, scale, bone);

    rt::scene::Matrix3D turn;
    turn.appendRotation(fighter.actionAngle(), {0, 1, 0});
    if (fighter.rotationX() != 0) turn.appendRotation(fighter.rotationX(), {1, 0, 0});
    if (fighter.rotationZ() != 0) turn.appendRotation(fighter.rotationZ(), {0, 0, 1});
    // The centre has to turn with the axes, or the box would stay on the +x side of him. The
    // facing was appended first and the tilts after it; another order would give another box.
    for (auto* vector : {&box.center, &box.axes[0], &box.axes[1], &box.axes[2]})
        *vector = turn.transform(*vector);
    return box;
}

void Fight::CheckProp(SceneObject& master)
{
    const auto scaled = [](const DisplayObject& model, const rt::scene::Bounds& box) {
        return rt::scene::Bounds{box.min * model.scaleX(), box.max * model.scaleX()};
    };
    const auto body = master.bound();
    for (const auto& other : SceneManager::instance().fighters()) {
        const auto prop = rt::refCast<PropObject>(other);
        const auto box = prop && prop->canCatch ? prop->bound() : std::nullopt;
        if (!body || !box ||
            !Collision::AABB3D(scaled(master, *body), scaled(*prop, *box), master.position(), prop->position()))
            continue;
        // The prop is struck for exactly the life it has left, and then handed over through
        // Caught().
        prop->Hited({.attacker = rt::Ref(&master), .blood = rt::toInt(prop->life())});
        prop->Caught(master);
    }
}

} // namespace game::world
