// What a fighter is worth: his attributes, the props that add to them, his gauges and his counts.
#include "world/object/SceneObject.h"

#include "runtime/value/Random.h"
#include "world/constant/DefResObj.h"
#include "world/core/Buffer.h"
#include "world/input/InputBase.h"
#include "world/lib/DelayExec.h"
#include "world/object/PropData.h"

namespace game::world {

namespace {

// Which member of an attribute record sets which field.
using Fields = FighterFields;
// Works out what a fighter is worth from his base values, props, team and buffers, and keeps his
// gauges and counts. InitFightAttri stores the base values, adds the props and calls UpdateAttri,
// which builds the effective values anew from the base each time. Whatever changes a source, such
// as a prop, the team's share or the wushuang, therefore has to be followed by UpdateAttri. Life
// is kept apart from this and is scaled by the callers that want its share preserved. The gauges
// advance in processGauges, which also begins and ends the wushuang.
constexpr std::pair<const char*, double Fields::*> recordFields[] = {{"attack", &Fields::attackOrg},
                                                                     {"defence", &Fields::defenceOrg},
                                                                     {"crit", &Fields::critOrg},
                                                                     {"critFactor", &Fields::critFactorOrg},
                                                                     {"maxLife", &Fields::maxLifeOrg},
                                                                     {"sDmgRdc", &Fields::sDmgRdcOrg},
                                                                     {"upLife", &Fields::upLifeOrg},
                                                                     {"upLifeFactor", &Fields::upLifeFactorOrg},
                                                                     {"life_factor", &Fields::life_factor},
                                                                     {"maxLife_factor", &Fields::maxLife_factor},
                                                                     {"attack_factor", &Fields::attack_factor},
                                                                     {"defence_factor", &Fields::defence_factor},
                                                                     {"crit_factor", &Fields::crit_factor},
                                                                     {"critFactor_factor", &Fields::critFactor_factor},
                                                                     {"maxSpeed_factor", &Fields::maxSpeed_factor},
                                                                     {"sDmgRdc_factor", &Fields::sDmgRdc_factor}};

constexpr std::string_view weaponMark = "_weapon_", rolesWithWeapons = "fighterg140"; // which have a model for each
constexpr double critStateChance = 0.3;

// Gives 1 or 0; the fields that keep it use -1 for not drawn yet.
int drawCritState() { return rt::random() < critStateChance; }

void copyIfAbsent(const rt::Value& record, const char* name, const char* from)
{
    // Writes into the caller's record, so later readers of it find the filled member too.
    if (record[name].isNothing()) record.set(name, record[from]);
}

// A maximum of 0 counts as full life, which avoids a division by zero.
double shareOf(double life, double maxLife) { return maxLife == 0 ? 1 : rt::finiteOr(life / maxLife, 1); }

} // namespace

// --- Attributes

void SceneObject::InitFightAttri(const rt::Value& record, bool canprop)
{
    // Members that the record lacks leave their fields as they were, so a second record may change
    // just a few.
    for (const auto& [key, field] : recordFields)
        if (!record[key].isNothing()) this->*field = rt::toNumber(record[key]);
    copyIfAbsent(record, "life", "maxLife");
    copyIfAbsent(record, "maxSpeed", "speed");
    // Kept out of the table because it has to be scaled: a speed of 14 with a frameRateScale of 2
    // is stored as 7.
    if (!record["maxSpeed"].isNothing())
        maxSpeedOrg = rt::toNumber(record["maxSpeed"]) / DefResObj::instance().frameRateScale;

    // Props come before UpdateAttri, which counts them in, and life comes after it, because it
    // needs the new maxLife_. A record with life 30 of 60 gives 45 if props raise the maximum to
    // 90.
    if (canprop) addProps(record["props"]);
    UpdateAttri();
    setLife(shareOf(rt::toNumber(record["life"]), rt::toNumber(record["maxLife"])) * maxLife_);
    motion.setSpeed(maxSpeedOrg);

    // The choice is kept, so that props added later are hidden as well.
    if (horse_ || (arePropsHeld_ && (interest || action_ == ACTION_SHOW_VILLAGE))) SetPropVisible(false, true);
    HideSkelenSpByName(std::vector(hideSkeletonArr()));
}

void SceneObject::setTeamAttri(const rt::Ref<PropAttriData>& attri)
{
    // Has to be taken before UpdateAttri replaces maxLife_: 30 of 60 becomes 40 of 80. A null
    // attri takes the team's addition away.
    const double share = shareOf(life_, maxLife_);
    teamAttri_ = attri;
    UpdateAttri();
    setLife(maxLife_ * share);
}

void SceneObject::UpdateAttri()
{
    // Sums come first, then buffers, then the wushuang, since the later ones build on the earlier.
    // Starting from the base values means that an ended effect needs no undoing.
    addUpAttributes();
    isBeAttacked = isBeAttackedOrg;
    breakOffEnemy = breakOffEnemyOrg;
    fixedBody = fixedBodyOrg;
    upLife = upLifeOrg;
    upLifeFactor = upLifeFactorOrg;
    skillBufferAdd = skillBufferAddOrg;
    sDmgAmp = sDmgAmpOrg;
    setRevealState(revealStateOrg);
    setFrameRate(frameRateOrg);

    bool hidesShadow = false;
    // Walks a copy, so the list may change while effects are applied. Only continuous buffers
    // change attributes here, but a buffer of another mode can still hide the shadow.
    for (const auto& buffer : std::vector(buffers_)) {
        hidesShadow |= buffer->effect["hideShadow"].truthy();
        if (buffer->mode == Buffer::MODE_CONTINUOUS) applyBuffer(*buffer);
    }
    if (wushuang_) applyWushuang();
    // The flag is cleared only when no buffer hides the shadow any more, so the shadow is restored
    // once.
    if (!hidesShadow && std::exchange(restoreShadow_, false)) setUseShadow(SHADOW_PLANE);
}

void SceneObject::addUpAttributes()
{
    // The order has to be that of PropAttriData::Attribute, which indexes both arrays below, and
    // that of the additions and factors of the props.
    std::array sums{attackOrg, defenceOrg, critOrg, critFactorOrg, sDmgRdcOrg, maxLifeOrg, maxSpeedOrg};
    std::array factors{attack_factor,  defence_factor, crit_factor,    critFactor_factor,
                       sDmgRdc_factor, maxLife_factor, maxSpeed_factor};
    const auto add = [&](const PropAttriData& more) {
        for (std::size_t i = 0; i < sums.size(); ++i) {
            sums[i] += more.additions[i];
            // Factors are added to one another, not multiplied. Attack 40 with factor 1 and a prop
            // giving 10 and 0.2 makes 50 * 1.2 = 60.
            factors[i] += more.factors[i];
        }
    };
    for (const auto& prop : props_)
        add(*prop->attri);
    if (teamAttri_) add(*teamAttri_);

    const auto total = [&](PropAttriData::Attribute which) { return sums[which] * factors[which]; };
    attack = total(PropAttriData::attack);
    defence = total(PropAttriData::defence);
    crit = total(PropAttriData::crit);
    critFactor = total(PropAttriData::critFactor);
    sDmgRdc = total(PropAttriData::sDmgRdc);
    setMaxLife(total(PropAttriData::maxLife));
    motion.setMaxSpeed(total(PropAttriData::maxSpeed));
}

void SceneObject::applyBuffer(const Buffer& buffer)
{
    for (const auto& change : buffer.action.items()) {
        const auto attribute = change["attri"].text();
        const double present = rt::toNumber(get(attribute)), value = rt::toNumber(change["value"]);
        if (change["op"] == "+") set(attribute, present + value);
        // The product is taken from the base value and added to the present one. With attackOrg
        // 40, a present attack of 50 and a value of 0.5 the result is 70, not 75, so several such
        // buffers add up evenly. The attribute needs a counterpart ending in "Org".
        if (change["op"] == "*") set(attribute, present + value * rt::toNumber(get(attribute + "Org")));
        if (change["op"] == "=") set(attribute, change["value"]);
    }
}

void SceneObject::applyWushuang()
{
    // Multiplies what the buffers have left, unlike their "*", which goes by the base value.
    attack *= wushuangValueAttackFactor;
    defence *= wushuangValueDefenceFactor;
    setFrameRate(frameRate() * wushuangFrameRateFactor);
    motion.setMaxSpeed(motion.maxSpeed() * rt::finiteOr(wushuangSpeedFactor, 1));
}

void SceneObject::setMaxLife(double life)
{
    // Kept as a whole number. Life is not rescaled here; callers that want to keep its share do so
    // through setLife.
    maxLife_ = rt::toInt(life);
    UpdateLife();
}

// The dying gain nothing: only Relife has them get up.
void SceneObject::setLife(double life)
{
    static const rt::Key changeLife(WorldEvent::CHANGE_LIFE);
    // Held between 0 and maxLife_, so callers may pass sums that overshoot. It is stored before
    // the event, so listeners read the new value.
    life_ = life < 0 || hasDied_ ? 0 : life > maxLife_ ? maxLife_ : life;
    dispatchEvent(changeLife);
    UpdateLife();
}

void SceneObject::ProcessAttri()
{
    // Both gains go through setLife and are capped there. The second is a share of the maximum:
    // 0.01 of 200 gives 2.
    if (upLife != 0) setLife(life_ + upLife);
    if (upLifeFactor != 0) setLife(life_ + upLifeFactor * maxLife_);
}

// --- Props

// The weapon comes first, since it may change the model on which the others hang.
void SceneObject::addProps(const rt::Value& records)
{
    int weapon = 0;
    while (weapon < records.size() && records[weapon]["type"] != PropData::weaponType)
        ++weapon;
    // Without a weapon the search ends at size() and the order stays. The swap reorders the
    // caller's own list.
    if (weapon < records.size()) records.swap(0, weapon);
    for (const auto& record : records.items()) {
        if (record["life"].truthy()) copyIfAbsent(record, "maxLife", "life");
        // No update for each prop, as InitFightAttri makes one after the last.
        AddProp(record, false);
    }
}

void SceneObject::AddProp(const rt::Value& record, bool update, bool onebyone)
{
    if (release_) return;
    // By default a new prop replaces the first one of its type; onebyone lets several of a type
    // stay together.
    if (!onebyone) DelProp(record["type"].text(), false);
    const auto prop = props_.emplace_back(rt::make<PropData>(record, *this));
    if (update) UpdateAttri();
    // A choice kept by SetPropVisible counts before the visibility of the fighter himself.
    if (arePropsHeld_ ? arePropsHidden_ : !visible()) prop->setVisible(false);
    dressProps();

    const bool changesModel = url().find(rolesWithWeapons) != std::string::npos && prop->type == PropData::weaponType;
    // Only an address without the mark is extended, by the mark and the subType of the weapon, so
    // marks cannot pile up.
    if (changesModel && url().find(weaponMark) == std::string::npos)
        SetURL(rt::textOf(url(), weaponMark, prop->subType));
    // Read from the address and not from the props: it tells whether the model is one with a
    // weapon.
    hasWeapon = url().find(weaponMark) != std::string::npos;
}

void SceneObject::DelProp(const std::string& type, bool updateAttri, bool updateURL)
{
    const auto prop = std::ranges::find_if(props_, [&](const auto& one) { return one->type == type; });
    if (prop == props_.end()) return;
    dropProp(*prop, updateURL);
    if (updateAttri) UpdateAttri();
}

void SceneObject::DelAllProp(bool updateURL, bool delSelf)
{
    if (props_.empty()) return;
    // Walks a copy because dropProp erases from props_. Props of ownType stay unless delSelf is
    // set.
    for (const auto& prop : std::vector(props_))
        if (delSelf || prop->type != PropData::ownType) dropProp(prop, updateURL);
    UpdateAttri();
}

// Takes its own reference: callers pass the element of props_ that is erased here, and its type is
// still read afterwards.
void SceneObject::dropProp(rt::Ref<PropData> prop, bool updateURL)
{
    prop->Release();
    std::erase(props_, prop);
    const auto mark = url().find(weaponMark);
    // Cuts the address at the mark, back to the model without a weapon. Attributes are left to the
    // caller.
    if (updateURL && prop->type == PropData::weaponType && mark != std::string::npos) SetURL(url().substr(0, mark));
    hasWeapon = url().find(weaponMark) != std::string::npos;
}

void SceneObject::SetPropVisible(bool visible, bool keep)
{
    // With keep the choice also holds for props that AddProp brings later; without it they follow
    // the fighter's visibility.
    arePropsHeld_ = keep;
    arePropsHidden_ = !visible;
    for (const auto& prop : props_)
        prop->setVisible(visible);
}

void SceneObject::SetPropPaticeVisible(bool visible) const
{
    for (const auto& prop : props_)
        prop->SetPropPaticeVisible(visible);
}

void SceneObject::HidePropBySkeleton(const std::string& joint) const
{
    for (const auto& prop : props_)
        prop->HidePropBySkeleton(joint);
}

void SceneObject::ShowPropBySkeleton(const std::string& joint) const
{
    for (const auto& prop : props_)
        prop->ShowPropBySkeleton(joint);
}

// --- Gauges

void SceneObject::processGauges()
{
    // The wushuang begins here and not with its action: first the input has to empty the gauge, which cannot be emptied
    // during the wushuang.
    if (std::exchange(isWushuangDue_, false))
        switchWushuang(true);
    else if (wushuangLeft_ > 0 && --wushuangLeft_ == 0)
        switchWushuang(false);

    if (!isAlive()) return;
    AddWuShuangValue(1);
    // The cap lets a fractional gauge end exactly at its maximum, 9.5 of 10 becoming 10. A full
    // one is left alone and sends no further events.
    if (skillBufferNow_ < skillBufferMax) setSkillBufferNow(std::min(skillBufferNow_ + 1, skillBufferMax));
    if (skillAppBufferNow_ < skillAppBufferMax)
        setSkillAppBufferNow(std::min(skillAppBufferNow_ + 1, skillAppBufferMax));
}

void SceneObject::switchWushuang(bool on)
{
    // At least one step: processGauges ends the wushuang when the count falls from above 0 to 0,
    // so a count that began at 0 would never end it. The step that begins it is not counted.
    wushuangLeft_ = on ? std::max(wushuangTime, 1) : 0;
    wushuang_ = on;
    // Has to follow the change of wushuang_, which UpdateAttri reads to apply the factors or leave
    // them out.
    UpdateAttri();
}

void SceneObject::AddWuShuangValue(double num, bool force)
{
    // During the wushuang, or while its growth is stopped, only a forced change gets through.
    if (!force && (isWuShuangUpStop || wushuang_)) return;
    wushuangValue = std::min(wushuangValue + num, wushuangMax);
    if (wushuangValue == wushuangMax) {
        // Drawn once when the gauge is full and kept while it drains; only at 0 does it become
        // open to a new draw.
        if (wushuangCritState == -1) wushuangCritState = drawCritState();
    } else if (wushuangValue == 0) {
        wushuangCritState = -1;
    }
}

void SceneObject::setSkillBufferNow(double value)
{
    static const rt::Key changed(WorldEvent::SKILLBUFFER);
    skillBufferNow_ = value;
    if (skillCritState == -1 && value >= skillBufferMax)
        skillCritState = skillCritStatic == -1 ? drawCritState() : skillCritStatic;
    else if (value == 0)
        skillCritState = -1;
    dispatchEvent(changed, value);
}

void SceneObject::setSkillAppBufferNow(double value)
{
    skillAppBufferNow_ = value;
    if (skillAppCritState == -1 && value >= skillAppBufferMax)
        skillAppCritState = drawCritState();
    else if (value == 0)
        skillAppCritState = -1;
}

void SceneObject::AddSkillBufferTime(int steps)
{
    // Gauges grow by 1 in each step, so a higher maximum means that many more steps to wait. A
    // full gauge is no longer full after this.
    for (auto* most : {&wushuangMax, &skillBufferMax, &skillAppBufferMax})
        *most += steps;
    if (input_) input_->RefreshButtonBuff();
}

void SceneObject::ResetSkillBuffer(double share)
{
    // A share of 0 empties the gauges and 1 fills them, measured by their present maximums.
    skillBufferNow_ = skillBufferMax * share;
    wushuangValue = wushuangMax * share;
    setSkillAppBufferNow(skillAppBufferMax * share);
}

// --- Counts

void SceneObject::setPropScore(int value)
{
    // Listeners get the change and not the total: going from 10 to 25 sends 15.
    const int difference = rt::toInt(value - std::exchange(score, value));
    dispatchEvent(WorldEvent::PROP_SCORE, difference);
}

void SceneObject::setComboHit(int count)
{
    comboHit_ = count;
    // Each new count cancels the pending reset and starts the time again, so the combo lasts as
    // long as hits follow one another within clearComboHitTime.
    DelayExec::DeleteDelayAction(comboHitDelayID_);
    comboHitDelayID_ = DelayExec::DelayCall(clearComboHitTime, rt::handler(this, &SceneObject::clearComboHit));
    dispatchEvent(WorldEvent::COMBOHIT, count);
}

void SceneObject::clearComboHit()
{
    comboHitDelayID_ = comboHit_ = 0;
    // The delayed call may come after the release; then the count is cleared without an event.
    if (valid()) dispatchEvent(WorldEvent::COMBOHIT, 0);
}

} // namespace game::world
