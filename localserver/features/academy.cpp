// The academy, where women study a skill. Block 9 holds its slots under "femaleSkillLearn": skill_N {genKey, endTs,
// skillType}. She remembers what she has learnt as "learnSkillId"; a second study takes its place.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Feature.h"
#include "localserver/Notices.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using rt::Key;
using rt::Value;

constexpr int slots = 3;
constexpr auto forgettingBookId = "prop1321"; // pays for a second study

Value settings(const Trainee& she) { return she.tables.settings("atvList")["nvguanxueyuan"]; }

struct Lesson
{
    Value skillId, list;
    int slot;
};

// Each skill that is new to her, with a place for it: empty, unlit or that of her last lesson. The list with which she
// fights comes first. Nothing that she has woken herself is ever lost.
std::vector<Lesson> lessonsFor(const Trainee& she, int skillType)
{
    std::vector<Lesson> all;
    const Value lists = she.record.skillLists(), learnt = she.record.skills();
    for (const Value id : settings(she)["skills"][she.roleType()][skillType].items()) {
        const int slot = rules::slotOf(she.tables.table("fightSkill")[id]);
        for (int i = 0; i < lists.size() && !learnt[id].isRecord(); ++i) {
            const Value list = lists[(she.number("skillSltIndex") + i) % lists.size()], there = list[slot];
            if (learnt[there].isRecord() && there != she.record["learnSkillId"]) continue;
            all.push_back({id, list, slot});
            break;
        }
    }
    return all;
}

// What stood in its place comes back, or waits there in its stead for a lent skill to go. An older program noted
// nothing and left such places empty: there she has again what she was born with.
void forgetLastLesson(const Trainee& she)
{
    const Value last = she.record["learnSkillId"], lists = she.record.skillLists();
    const Value learnt = she.record.ensure("skillDtList");
    for (const Value skill : learnt.items())
        if (last.truthy() && skill["instead"] == last) skill.set("instead", learnt[last]["instead"].orElse(""));
    for (int i = 0; i < lists.size(); ++i) {
        for (int slot = 0; slot < lists[i].size(); ++slot) {
            if (lists[i][slot] == last) lists[i].set(slot, learnt[last]["instead"]);
            if (!lists[i][slot].truthy()) lists[i].set(slot, she.cfg["skillLmtList"][i][slot].orElse(""));
        }
    }
    learnt.erase(rules::keyOf(last));
}

void start(const Trainee& she, const Value& academy, const Key& slot, int skillType)
{
    if (academy[slot]["genKey"].truthy()) refuse("the slot is taken");
    if (she.cfg["sex"] != 1) refuse("only women study here");
    for (const Value other : academy.items())
        if (other["genKey"] == she.key.text()) refuseAloud("refusal_studiesAlready");
    if (lessonsFor(she, skillType).empty()) refuseAloud("refusal_nothingToLearn");

    if (!she.record["learnSkillId"].truthy())
        she.player.pay(GRwdCost::addGMoneyToParam(rt::toInt(settings(she)["learnCost"])));
    else if (she.player.bag().count(forgettingBookId) > 0)
        she.player.pay(GRwdCost::addPropToParam(forgettingBookId, 1));
    else
        she.player.pay(rules::goldCost(rt::toInt(settings(she)["relearnCostYB"])));
    academy.set(slot, rt::record({{"genKey", she.key},
                                  {"endTs", she.now + rt::toInt(settings(she)["studySeconds"])},
                                  {"skillType", skillType}}));
}

void complete(const Trainee& she, const Value& academy, const Key& slot)
{
    const Value study = academy[slot];
    if (study["genKey"] != she.key.text()) refuse("she does not study there");
    if (rt::toInt64(study["endTs"]) > she.now) refuse("it is not over yet", "refusal_notYet");
    academy.erase(slot);
    const auto lessons = lessonsFor(she, rt::toInt(study["skillType"]));
    if (lessons.empty()) return notify(she.player, "refusal_nothingToLearn"); // her last place has filled meanwhile
    const auto& [id, list, place] = lessons[std::size_t(rt::randomIndex(int(lessons.size())))];
    forgetLastLesson(she);
    she.record["skillDtList"].set(rules::keyOf(id), rt::record({{"lv", 1}, {"instead", list[place]}}));
    list.set(place, id);
    she.record.set("learnSkillId", id);
    she.player.signal(game::NetCCmdType::JINENG_ACTIVE_COMMAND, rt::record({{"skillId", id}, {"type", 1}}));
}

// {act 0 to start or 1 to complete, genArea, genKey, localIndex, skillType 0 active or 1 passive}
void act(Player& player, const Value& ask)
{
    const Trainee she = Trainee::of(player, ask);
    const int index = wholeNumber(ask["localIndex"]);
    if (index < 0 ||
        index >= std::min(slots, rt::toInt(rules::vipValue(she.tables, "skillStudyNum", player.vipLevel()))))
        refuse("the slot is locked", "refusal_vip");
    const Value academy = player.main().ensure("femaleSkillLearn");
    const Key slot = rt::textOf("skill_", index);
    if (ask["act"] == 0) return start(she, academy, slot, ask["skillType"] == 1);
    if (ask["act"] == 1) return complete(she, academy, slot);
    refuse("no such step of a study");
}

void freeSlotsOfTheGone(Player& player)
{
    const auto isThere = [&](const std::string& area, const Value& genKey) {
        return player.realm().peek(area).generalsOf(player.uid())[genKey].isRecord();
    };
    for (const auto& [slot, study] : player.seenMain()["femaleSkillLearn"].entries())
        if (!isThere(player.worldKey(), study["genKey"]) && !isThere(player.pvpKey(), study["genKey"]))
            player.main()["femaleSkillLearn"].erase(slot);
}

} // namespace

extern const Feature academy;
const Feature academy{.name = "academy",
                      .second = &freeSlotsOfTheGone,
                      .commands = {{game::NetCCmdType::FEMALE_LEARN_SKILL_ACTION, &act}}};

} // namespace server
