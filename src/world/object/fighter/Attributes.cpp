#include "world/object/fighter/Attributes.h"

#include "world/constant/DefResObj.h"
#include "world/core/Buffer.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

void copyIfAbsent(const rt::Value& record, const char* name, const char* from)
{
    if (record[name].isNothing()) record.set(name, record[from]);
}

double shareOf(double life, double maxLife) { return maxLife == 0 ? 1 : rt::finiteOr(life / maxLife, 1); }

} // namespace

Attributes::Attributes(SceneObject& fighter) : fighter_(fighter) {}

NamedFields<Attributes> Attributes::named()
{
    static constexpr NamedField<Attributes> fields[] = {{"attack", &Attributes::attack_},
                                                        {"defence", &Attributes::defence_},
                                                        {"crit", &Attributes::crit_},
                                                        {"critFactor", &Attributes::critFactor_},
                                                        {"sDmgRdc", &Attributes::sDmgRdc_},
                                                        {"sDmgAmp", &Attributes::sDmgAmp_},
                                                        {"upLife", &Attributes::upLife_},
                                                        {"upLifeFactor", &Attributes::upLifeFactor_},
                                                        {"skillBufferAdd", &Attributes::skillBufferAdd_},
                                                        {"attackOrg", &Attributes::attackOrg_},
                                                        {"defenceOrg", &Attributes::defenceOrg_},
                                                        {"critOrg", &Attributes::critOrg_},
                                                        {"critFactorOrg", &Attributes::critFactorOrg_},
                                                        {"sDmgRdcOrg", &Attributes::sDmgRdcOrg_},
                                                        {"maxLifeOrg", &Attributes::maxLifeOrg_},
                                                        {"maxSpeedOrg", &Attributes::maxSpeedOrg_},
                                                        {"upLifeOrg", &Attributes::upLifeOrg_},
                                                        {"upLifeFactorOrg", &Attributes::upLifeFactorOrg_},
                                                        {"sDmgAmpOrg", &Attributes::sDmgAmpOrg_},
                                                        {"skillBufferAddOrg", &Attributes::skillBufferAddOrg_},
                                                        {"life_factor", &Attributes::life_factor_},
                                                        {"maxLife_factor", &Attributes::maxLife_factor_},
                                                        {"attack_factor", &Attributes::attack_factor_},
                                                        {"defence_factor", &Attributes::defence_factor_},
                                                        {"crit_factor", &Attributes::crit_factor_},
                                                        {"critFactor_factor", &Attributes::critFactor_factor_},
                                                        {"maxSpeed_factor", &Attributes::maxSpeed_factor_},
                                                        {"sDmgRdc_factor", &Attributes::sDmgRdc_factor_},
                                                        {"shareFactor", &Attributes::shareFactor_},
                                                        {"suckBlood", &Attributes::suckBlood_},
                                                        {"nDmgRdc", &Attributes::nDmgRdc_},
                                                        {"doubleAttack", &Attributes::doubleAttack_},
                                                        {"wushuangFactor", &Attributes::wushuangFactor_},
                                                        {"unDmg", &Attributes::unDmg_},
                                                        {"unDmgFactor", &Attributes::unDmgFactor_}};
    return fields;
}

void Attributes::InitFightAttri(const rt::Value& record, bool canprop)
{
    static constexpr std::pair<const char*, double Attributes::*> bases[] = {
        {"attack", &Attributes::attackOrg_},   {"defence", &Attributes::defenceOrg_},
        {"crit", &Attributes::critOrg_},       {"critFactor", &Attributes::critFactorOrg_},
        {"maxLife", &Attributes::maxLifeOrg_}, {"sDmgRdc", &Attributes::sDmgRdcOrg_},
        {"upLife", &Attributes::upLifeOrg_},   {"upLifeFactor", &Attributes::upLifeFactorOrg_}};
    const auto take = [&](const char* name, double Attributes::* member) {
        if (!record[name].isNothing()) this->*member = rt::toNumber(record[name]);
    };
    for (const auto& [name, base] : bases)
        take(name, base);
    for (const auto& [name, member] : named()) // a record gives the factors under their own names
        if (std::string_view(name).ends_with("_factor")) take(name, std::get<double Attributes::*>(member));
    copyIfAbsent(record, "life", "maxLife");
    copyIfAbsent(record, "maxSpeed", "speed");
    if (!record["maxSpeed"].isNothing())
        maxSpeedOrg_ = rt::toNumber(record["maxSpeed"]) / DefResObj::instance().frameRateScale;

    if (canprop) fighter_.outfit.AddProps(record["props"]);
    UpdateAttri();
    fighter_.setLife(shareOf(rt::toNumber(record["life"]), rt::toNumber(record["maxLife"])) * fighter_.maxLife());
    fighter_.motion.setSpeed(maxSpeedOrg_);

    const bool posesInVillage = fighter_.interest || fighter_.action() == Actions::ACTION_SHOW_VILLAGE;
    if (fighter_.horse() || (fighter_.outfit.isVisibilityKept() && posesInVillage))
        fighter_.outfit.SetPropVisible(false, true);
    fighter_.carried.HideSkelenSpByName(std::vector(fighter_.carried.hideSkeletonArr()));
}

void Attributes::setTeamAttri(const rt::Ref<PropAttriData>& attri)
{
    const double share = shareOf(fighter_.life(), fighter_.maxLife());
    teamAttri_ = attri;
    UpdateAttri();
    fighter_.setLife(fighter_.maxLife() * share);
}

void Attributes::inherit(const Attributes& shooter)
{
    attack_ = attackOrg_ = shooter.attack_;
    defence_ = defenceOrg_ = shooter.defence_;
    crit_ = critOrg_ = shooter.crit_;
    critFactor_ = critFactorOrg_ = shooter.critFactor_;
}

int Attributes::mAttackWei() const
{
    return wushuangFactor_ > 1 || suckBlood_ > 0 || doubleAttack_ > 0 || fighter_.dieNowUpLife > 0;
}

void Attributes::UpdateAttri()
{
    addUp();
    fighter_.isBeAttacked = fighter_.isBeAttackedOrg;
    fighter_.breakOffEnemy = fighter_.breakOffEnemyOrg;
    fighter_.fixedBody = fighter_.fixedBodyOrg;
    upLife_ = upLifeOrg_;
    upLifeFactor_ = upLifeFactorOrg_;
    skillBufferAdd_ = skillBufferAddOrg_;
    sDmgAmp_ = sDmgAmpOrg_;
    fighter_.setRevealState(fighter_.revealStateOrg);
    fighter_.setFrameRate(fighter_.frameRateOrg);

    bool hidesShadow = false;
    for (const auto& buffer : std::vector(fighter_.buffs.buffers())) {
        hidesShadow |= buffer->effect["hideShadow"].truthy();
        if (buffer->mode == Buffer::MODE_CONTINUOUS) applyBuffer(*buffer);
    }
    if (fighter_.skills.wushuang()) applyWushuang();
    if (!hidesShadow) fighter_.buffs.giveShadowBack();
}

void Attributes::addUp()
{
    std::array sums{attackOrg_, defenceOrg_, critOrg_, critFactorOrg_, sDmgRdcOrg_, maxLifeOrg_, maxSpeedOrg_};
    std::array factors{attack_factor_,  defence_factor_, crit_factor_,    critFactor_factor_,
                       sDmgRdc_factor_, maxLife_factor_, maxSpeed_factor_};
    const auto add = [&](const PropAttriData& more) {
        for (std::size_t i = 0; i < sums.size(); ++i) {
            sums[i] += more.additions[i];
            factors[i] += more.factors[i];
        }
    };
    for (const auto& prop : fighter_.outfit.props())
        add(*prop->attri);
    if (teamAttri_) add(*teamAttri_);

    const auto total = [&](PropAttriData::Attribute which) { return sums[which] * factors[which]; };
    attack_ = total(PropAttriData::attack);
    defence_ = total(PropAttriData::defence);
    crit_ = total(PropAttriData::crit);
    critFactor_ = total(PropAttriData::critFactor);
    sDmgRdc_ = total(PropAttriData::sDmgRdc);
    fighter_.setMaxLife(total(PropAttriData::maxLife));
    fighter_.motion.setMaxSpeed(total(PropAttriData::maxSpeed));
}

void Attributes::applyBuffer(const Buffer& buffer)
{
    for (const auto& change : buffer.action.items()) {
        const auto attribute = change["attri"].text();
        const double present = rt::toNumber(fighter_.get(attribute)), value = rt::toNumber(change["value"]);
        if (change["op"] == "+") fighter_.set(attribute, present + value);
        if (change["op"] == "*")
            fighter_.set(attribute, present + value * rt::toNumber(fighter_.get(attribute + "Org")));
        if (change["op"] == "=") fighter_.set(attribute, change["value"]);
    }
}

void Attributes::applyWushuang()
{
    const auto more = fighter_.skills.strength();
    attack_ *= more.attack;
    defence_ *= more.defence;
    fighter_.setFrameRate(fighter_.frameRate() * more.frameRate);
    fighter_.motion.setMaxSpeed(fighter_.motion.maxSpeed() * more.speed);
}

void Attributes::heal()
{
    if (upLife_ != 0) fighter_.changeLife(upLife_);
    if (upLifeFactor_ != 0) fighter_.changeLife(upLifeFactor_ * fighter_.maxLife());
}

} // namespace game::world
