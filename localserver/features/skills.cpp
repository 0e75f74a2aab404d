// A general's skills. "skillList" holds his lists of slots, "skillDtList" what he has made of each skill: {lv, lock}.
// One from the academy also has "instead", the skill whose slot it has taken. One that a spouse has lent for a time has
// that too, and "asstType".
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

namespace {

Value learnt(const Trainee& he) { return he.record.ensure("skillDtList"); }

Value rowOf(const Trainee& he, const Value& skillId) { return he.tables.table("fightSkill")[skillId]; }

bool isLent(const Trainee& he, const Value& skillId) { return learnt(he)[skillId].has("asstType"); }

int lentLevel(const Trainee& spouse, const Value& skillId)
{
    return std::max(rt::toInt(learnt(spouse)[skillId]["lv"]), 1);
}

bool isFixed(const Trainee& he, const Value& skillId)
{
    return learnt(he)[skillId]["lock"] == 1 || isLent(he, skillId);
}

// In a list, or waiting behind another.
bool has(const Trainee& he, const Value& skillId)
{
    for (const Value slots : he.record.skillLists().items())
        for (const Value id : slots.items())
            if (id == skillId || learnt(he)[id]["instead"] == skillId) return true;
    return false;
}

Value ownSkill(const Trainee& he, const Value& skillId)
{
    if (!rowOf(he, skillId).isRecord() || !has(he, skillId)) refuse("not his skill");
    return learnt(he).ensure(skillId.text());
}

// {gid, skillId}: locks or unlocks it.
void lock(Player& player, const Value& ask)
{
    const Value skill = ownSkill(Trainee(player, ask["gid"]), ask["skillId"]);
    const bool wasLocked = skill["lock"] == 1;
    if (!wasLocked) player.pay(rules::goldCost(rules::lockPrice));
    skill.set("lock", int(!wasLocked));
}

// The first unlit skill in the high slots or in the others: of the list that fights, if that has one.
std::pair<Value, int> unlit(const Trainee& he, bool isHigh)
{
    const Value lists = he.record.skillLists();
    for (int i = 0; i < lists.size(); ++i) {
        const Value slots = lists[(he.number("skillSltIndex") + i) % lists.size()];
        for (int slot = 0; slot < slots.size(); ++slot)
            if (rules::isHighSlot(slot) == isHigh && slots[slot].truthy() && !learnt(he)[slots[slot]]["lv"].truthy())
                return {slots[slot], slot};
    }
    return {};
}

// {gid} -> {skillId, type 1 for a high one}
void light(Player& player, const Value& ask)
{
    const Trainee he(player, ask["gid"]);
    const bool isHigh = !unlit(he, false).first.truthy();
    const auto [id, slot] = unlit(he, isHigh);
    if (!id.truthy()) refuse("all his skills are lit", "refusal_allLit");
    const Value cost = game::GRwdCost::addGMoneyToParam(rules::lightingPrice(slot));
    player.pay(game::GRwdCost::addPropToParam(rules::highSkillBookId, isHigh, {}, cost));
    learnt(he).ensure(id.text()).set("lv", 1);
    player.signal(NetCCmdType::JINENG_ACTIVE_COMMAND, rt::record({{"skillId", id}, {"type", int(isHigh)}}));
}

// {gid} -> {gid, costType 1 for gold, count}: each filled slot that is neither locked nor lent is drawn anew.
void redraw(Player& player, const Value& ask)
{
    const Trainee he(player, ask["gid"]);
    if (he.record.skillLists().size() < 2) refuse("he has one list only");
    const bool hasItem = player.bag().count(rules::redrawItemId) > 0;
    const int price = rules::redrawPrice.in(he.tables);
    player.pay(hasItem ? game::GRwdCost::addPropToParam(rules::redrawItemId, 1) : rules::goldCost(price));

    const Value pools = he.tables.settings("general")["skillPools"][he.roleType()];
    for (const Value slots : he.record.skillLists().items()) {
        for (int slot = 0; slot < slots.size(); ++slot) {
            if (!slots[slot].truthy() || isFixed(he, slots[slot]) || pools[slot].size() == 0) continue;
            const Value drawn = pools[slot][rt::randomIndex(pools[slot].size())];
            if (!isLent(he, drawn)) slots.set(slot, drawn);
        }
    }
    for (const auto& [id, skill] : learnt(he).entries())
        if (!has(he, id)) learnt(he).erase(id);
    if (!has(he, he.record["learnSkillId"])) he.record.erase("learnSkillId"); // nothing is left to forget
    player.signal(NetCCmdType::JINENG_REFRESH_COMMAND, rt::record({{"gid", he.key},
                                                                   {"costType", int(!hasItem)},
                                                                   {"count", price},
                                                                   {"ybCost", price},
                                                                   {"vip", player.vipLevel()}}));
}

// {gid, skillId} -> {skillId, skillLevel}
void raise(Player& player, const Value& ask)
{
    const Trainee he(player, ask["gid"]);
    const Value id = ask["skillId"], skill = ownSkill(he, id), row = rowOf(he, id);
    const int level = rt::toInt(skill["lv"]);
    if (level <= 0) refuse("it is not lit", "refusal_notLit");
    if (level >= rt::toInt(row["topLvLmt"])) refuse("the top level", "refusal_topLevel");
    const Value cost = packageOf(he.tables, rules::skillCostId(id.text(), row, level));
    isLent(he, id) ? player.pay(cost) : he.payFor(rules::skillReset, cost); // no reset takes back what stays with her
    skill.set("lv", level + 1);
    player.signal(NetCCmdType::JINENG_LEVEL_UP_COMMAND, rt::record({{"skillId", id}, {"skillLevel", level + 1}}));
}

// {genKey, skillSelectIndex}
void choose(Player& player, const Value& ask)
{
    const Trainee he(player, ask["genKey"]);
    he.record.set("skillSltIndex", choiceAmong(ask["skillSelectIndex"], he.record.skillLists().size()));
    player.signal(NetCCmdType::SKILL_LIST_SELECT);
}

} // namespace

// Lit skills stay lit. A lent one is hers, and keeps its level.
void resetSkills(Player& player, const Value& ask)
{
    const Trainee he = Trainee::of(player, ask);
    bool wasRaised = he.record["spent"].has(rules::skillReset.counter);
    for (const auto& [id, skill] : learnt(he).entries()) {
        if (rt::toInt(skill["lv"]) <= 1 || isLent(he, id)) continue;
        skill.set("lv", 1);
        wasRaised = true;
    }
    if (!wasRaised) refuse("he has raised no skill", "refusal_nothingToReset");
    const auto chief = player.realm().area(he.area).general(player.uid(), he.record.chief());
    for (const Value skill : chief.skills().items()) // or its level would come back to her with it
        if (skill.has("asstType") && rules::assistantKeyOf(chief, rt::toInt(skill["asstType"])) == he.key)
            skill.set("lv", 1);
    he.refund(rules::skillReset);
}

// --- Lent skills

// One of hers that he lacks, into its slot of the list that fights, unless he is better at what stands there.
void lendSkill(const Trainee& chief, const Trainee& spouse, int type, const Key& notThis)
{
    const Value slots = chief.record.skillLists()[chief.number("skillSltIndex")], offers = rt::array();
    for (const Value list : spouse.record.skillLists().items()) {
        for (const Value id : list.items()) {
            const int slot = rules::slotOf(rowOf(chief, id));
            const bool fits = slot >= 0 && slot < slots.size() && !isFixed(chief, slots[slot]) &&
                              rt::toInt(learnt(chief)[slots[slot]]["lv"]) <= lentLevel(spouse, id);
            if (fits && !has(chief, id) && !(id == Value(notThis))) offers.push(id);
        }
    }
    if (offers.size() == 0) return;
    const Value id = offers[rt::randomIndex(offers.size())];
    const int slot = rules::slotOf(rowOf(chief, id)), level = lentLevel(spouse, id);
    learnt(chief).set(id.text(), rt::record({{"lv", level}, {"asstType", type}, {"instead", slots[slot]}}));
    slots.set(slot, id);
}

// What he has added to it stays with her.
Key takeLentSkillBack(const Trainee& chief, const Trainee& spouse, int type)
{
    for (const auto& [id, skill] : learnt(chief).entries()) {
        if (!(skill["asstType"] == type)) continue;
        for (const Value slots : chief.record.skillLists().items())
            if (const int slot = slots.indexOf(id); slot >= 0) slots.set(slot, skill["instead"]);
        if (rt::toInt(skill["lv"]) > lentLevel(spouse, id)) learnt(spouse).ensure(id).set("lv", skill["lv"]);
        const Key lent = id;
        learnt(chief).erase(lent);
        return lent;
    }
    return {};
}

// {asstType}
void redrawLentSkill(Player& player, const Value& ask)
{
    const Trainee chief = Trainee::of(player, ask);
    const int type = wholeNumber(ask["asstType"]);
    if (!rules::isSpouse(type)) refuse("only spouses lend skills");
    const Trainee spouse(player, rules::assistantKeyOf(chief.record, type), chief.area);
    player.pay(rules::goldCost(
        (type == rules::wifeType ? rules::wifeSkillPrice : rules::concubineSkillPrice).in(chief.tables)));
    lendSkill(chief, spouse, type, takeLentSkillBack(chief, spouse, type));
    for (const Value skill : learnt(chief).items())
        if (skill["asstType"] == type) return;
    refuse("she has no other skill to lend", "refusal_noOtherSkill");
}

extern const Feature skills;
const Feature skills{.name = "skills",
                     .commands = {{NetCCmdType::JINENGLOCK_COMMAND, &lock},
                                  {NetCCmdType::JINENG_ACTIVE_COMMAND, &light},
                                  {NetCCmdType::JINENG_REFRESH_COMMAND, &redraw},
                                  {NetCCmdType::JINENG_LEVEL_UP_COMMAND, &raise},
                                  {NetCCmdType::SKILL_LIST_SELECT, &choose}}};

} // namespace server
