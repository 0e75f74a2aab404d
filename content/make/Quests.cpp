#include "content/make/Quests.h"

#include "basic/usrdtsystem/gcondt/ConGuideMiss.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "basic/usrdtsystem/story/Story.h"
#include "content/features/cast.h"
#include "content/make/Feature.h"
#include "runtime/value/Text.h"

namespace content::quest {

using game::Mission;
using game::StPart;
using rt::Value;
using Rules = game::ConMissionBase;

namespace {

constexpr auto once = Rules::FINISH_TYPE_ONLY_ONCE, everyDay = Rules::FINISH_TYPE_ONCE_EVERYDAY;

// By Quest::Kind.
constexpr struct
{
    Rules::MissionType type;
    Rules::FinishType ends;
    Mission::TipColor color;
} kinds[] = {
    {Rules::MTYPE_MAIN_QUESTS, once, Mission::MAIN_LINE},    {Rules::MTYPE_MAIN_QUESTS, once, Mission::MAIN_LINE},
    {Rules::MTYPE_CHANG_QI_MISS, once, Mission::SIDE_STORY}, {Rules::MTYPE_DAY_MISSION, everyDay, Mission::DAILY},
    {Rules::MTYPE_DAY_MISSION, everyDay, Mission::DAILY},    {Rules::MTYPE_STORY_MISSION, once, Mission::SIDE_STORY},
    {Rules::MTYPE_XIAN_SHI_MISS, everyDay, Mission::DAILY},  {Rules::MTYPE_XIAN_SHI_MISS, everyDay, Mission::DAILY},
    {Rules::MTYPE_CHANG_QI_MISS, everyDay, Mission::DAILY},
};

std::string rewardOf(const Quest& quest) { return rt::textOf("miss_", quest.id); }
std::string costOf(const Quest& quest) { return rt::textOf("missCost_", quest.id); }

rt::Key factKey(int index) { return rt::textOf("fact_", index); }

Value ruleOf(const Quest& quest)
{
    const Value rule = rt::record();
    const auto add = [&](rt::Key (*key)(int), const Values& terms) {
        for (std::size_t i = 0; i < terms.size(); ++i)
            rule.set(key(int(i)), rt::deepCopy(terms[i]));
    };
    add(&Rules::startTerms, quest.start);
    add(&factKey, quest.facts);
    add(&Rules::showTerms, quest.show);
    add(&Rules::closeTerms, quest.hasGoal() ? quest.goal : quest.close);
    add(&Rules::finishTerms, quest.hasGoal() ? quest.goal : quest.finish);
    return rule;
}

Value missionRow(const Quest& quest)
{
    const auto& [type, ends, color] = kinds[quest.kind];
    const Value row = rt::record({{"name", quest.name},
                                  {"city", quest.hasGoal() ? Rules::guideCityKey({}) : quest.city},
                                  {"areaType", int(quest.kind == Quest::shared)},
                                  {"type", type},
                                  {"tipColor", color},
                                  {"finishType", ends},
                                  {"actionType", quest.action},
                                  {"actionData", quest.actionData ? quest.actionData : storyOf(quest.id)},
                                  {"ruleObj", ruleOf(quest)},
                                  {"genIcon", quest.speaker},
                                  {"genName", quest.name}});
    if (!quest.reward.empty()) row.set("rewardId", rewardOf(quest));
    if (!quest.cost.empty()) row.set("costId", costOf(quest));
    if (!quest.times.empty()) row.set("durIntro", quest.times);
    if (*quest.intro) row.set("intro", quest.intro);
    if (quest.moves) {
        row.set("moveType", 1);
        row.set("moveData", rt::array({quest.moves, 0}));
    }
    return row;
}

// Whoever answers the first speaker stands on the other side.
Value storyRow(const Quest& quest)
{
    Values all;
    for (const Value& entry : quest.story)
        for (const Value part : (entry.isArray() ? entry : rt::array({entry})).items())
            all.push_back(rt::deepCopy(part));
    const Value parts = rt::record();
    const int count = int(all.size()), end = Rules::isFight(quest.action) ? int(StPart::END_CONTINUE) : int(complete);
    for (int i = 0; i < count; ++i) {
        const Value& part = all[std::size_t(i)];
        for (const auto& [field, targets] : part.entries()) {
            if (field.text().find("otoIndex") == std::string::npos || rt::toInt(targets[0]) < onward) continue;
            const int next = i + 1 + rt::toInt(targets[0]) - onward;
            targets.set(0, next < count ? next : end);
        }
        if (part["sIcon"].isText() && !(part["sIcon"] == quest.speaker)) part.set("hR", 1);
        parts.set(rt::textOf("s", i), part);
    }
    return parts;
}

Value message(const char* speaker, const char* text)
{
    const General& general = generalNamed(speaker);
    return rt::record({{"type", StPart::MESSAGE},
                       {"cancelBut", 0},
                       {"sName", rt::textOf(general.xing, general.ming)},
                       {"sIcon", speaker},
                       {"dubbingID", "story_note"},
                       {"sText", text}});
}

} // namespace

// --- Terms

Value term(const char* mode, const Value& main, const Value& extra, std::string_view path)
{
    const Value row = rt::record({{"handleMode", mode}, {"mainPar", main}, {"extPar", extra}});
    const auto steps = rt::split(path, " ");
    if (!path.empty()) row.set("handleData", rt::array({steps.begin(), steps.end()}));
    return row;
}

Value measure(std::string_view function, const char* sign, const Value& target)
{
    return term("dataComp", target, sign, rt::textOf("fun ", function));
}

Value after(const char* missId) { return term("storyComp", missId, 1, "fun missionComplete"); }

Value owns(const char* cityKey) { return term("cityOwnComp", cityKey, 1, "fun hasOwnCityIdArrFun"); }

Value cities(int least) { return term("cityOwnComp", least, ">=", "fun ownCityNumFun"); }

Value chose(const char* missId, int part, const Value& option)
{
    return term("storyComp", rt::array({missId, rt::textOf("s", part), 1, ">="}), option, "fun getMissSltEqualNum");
}

Value hours(double from, double until) { return term("nowTimeComp", rt::array({from * 3600, until * 3600 - 1}), 0); }

Value weekDays(Values days) { return term("weekJudge", rt::array(std::move(days))); }

// --- Stories

Value say(const char* speaker, const char* text, int next)
{
    const Value part = message(speaker, text);
    part.set("gotoIndex", rt::array({next}));
    return part;
}

// The server is told of every answer, so that a later mission can depend on it.
Value ask(const char* speaker, const char* text, const std::vector<std::pair<const char*, int>>& answers)
{
    const Value part = message(speaker, text);
    for (std::size_t i = 0; i < answers.size(); ++i) {
        part.set(rt::textOf("selTxt", i), answers[i].first);
        part.set(rt::textOf("gotoIndex", i), rt::array({answers[i].second, StPart::EXT_RECORD}));
        part.set(rt::textOf("gotoPar", i), rt::array({i}));
    }
    return part;
}

Value pick(const char* speaker, const char* text, const char* optionId)
{
    const Value part = say(speaker, text);
    part["gotoIndex"].push(StPart::EXT_MULTI_CHOICE);
    part.set("gotoPar", rt::array({optionId}));
    return part;
}

Value ifFinished(int yes, int no)
{
    return rt::record({{"type", StPart::BRANCH},
                       {"termList", rt::array({Rules::finishTerms(0)})},
                       {"winGotoIndex", yes},
                       {"lostGotoIndex", no}});
}

Value choose(const char* speaker, const char* text, const std::vector<std::pair<const char*, Value>>& replies)
{
    const int count = int(replies.size());
    std::vector<std::pair<const char*, int>> answers;
    const Value parts = rt::array();
    for (const auto& [answer, reply] : replies) {
        answers.emplace_back(answer, onward + parts.size());
        parts.push(reply);
        reply["gotoIndex"].set(0, onward + count - parts.size());
    }
    parts.insert(0, ask(speaker, text, answers));
    return parts;
}

Value either(int fact, const Value& ifSo, const Value& ifNot)
{
    if (rt::toInt(ifSo["gotoIndex"][0]) == onward) ifSo["gotoIndex"].set(0, onward + 1); // unless it ends there
    return rt::array({rt::record({{"type", StPart::BRANCH},
                                  {"termList", rt::array({factKey(fact)})},
                                  {"winGotoIndex", rt::array({onward})},
                                  {"lostGotoIndex", rt::array({onward + 1})}}),
                      ifSo, ifNot});
}

Value at(const char* city, const Value& part)
{
    part.set("cityID", rt::array({city}));
    return part;
}

Value riding(const char* from, const char* to, const Value& part)
{
    at(from, part)["cityID"].push(to);
    return part;
}

Value zoom(const char* scale)
{
    return rt::record(
        {{"type", StPart::MESSAGE}, {"cancelBut", 0}, {"sIcon", scale}, {"gotoIndex", rt::array({onward})}});
}

Value leads(const char* guideId, const Value& part)
{
    constexpr int cancelAndGo = 2;
    part.set("cancelBut", cancelAndGo);
    part.set("selTxt0", guideId);
    part["gotoIndex"].set(0, leave);
    return part;
}

Value leadsToBinding(const Value& part)
{
    constexpr int cancelAndBind = 3;
    part.set("cancelBut", cancelAndBind);
    part["gotoIndex"].set(0, leave);
    return part;
}

Value then(const char* missId, const Value& part)
{
    part["gotoIndex"].push(StPart::EXT_RUN_MISSION);
    part.set("gotoPar", rt::array({missId}));
    return part;
}

// --- Missions

std::string weekDayNames(std::string_view days)
{
    constexpr const char* names[]{"一", "二", "三", "四", "五", "六", "日"};
    if (days.size() == std::size(names)) return "每日";
    std::string words;
    for (const char day : days)
        words += rt::textOf(words.empty() ? "周" : "、", names[day - '1']);
    return words;
}

Quest favour(int weekDay, const char* id, const char* name, const char* intro, const char* screen)
{
    Values others;
    for (int other = 1; other <= 7; ++other)
        if (other != weekDay) others.push_back(other);
    return {.id = id,
            .name = name,
            .speaker = "g1263",
            .kind = Quest::daily,
            .city = "cC9_9",
            .start = {weekDays({weekDay})},
            .close = {weekDays(others)},
            .times = weekDayNames(rt::textOf(weekDay)) + " 全天",
            .intro = intro,
            .action = Rules::ACTION_TYPE_RUN_MODULE,
            .actionData = screen};
}

// --- Tables

std::string storyOf(std::string_view missId) { return rt::textOf("st_", missId); }

Value missionRows(const Quests& quests, const char* group)
{
    const Value all = rt::record();
    for (const Quest& quest : quests) {
        const Value row = missionRow(quest);
        row.set("group", group);
        row.set("groupIndex", all.size());
        addRow(all, quest.id, row);
    }
    return all;
}

Value storyRows(const Quests& quests)
{
    const Value all = rt::record();
    for (const Quest& quest : quests)
        if (!quest.story.empty()) all.set(storyOf(quest.id), storyRow(quest));
    return all;
}

Value rewardRows(const Quests& quests)
{
    const Value all = rt::record();
    for (const Quest& quest : quests) {
        if (!quest.reward.empty()) all.set(rewardOf(quest), package(quest.reward));
        if (!quest.cost.empty()) all.set(costOf(quest), package(quest.cost));
    }
    return all;
}

// Tasks bring nothing themselves: the story that follows them pays.
Value guideRows(const Quests& quests)
{
    using Guide = game::ConGuideMiss;
    const Value all = rt::record();
    for (const Quest& quest : quests) {
        if (!quest.hasGoal() && quest.kind != Quest::daily) continue;
        const auto type = quest.kind == Quest::daily ? Guide::GUIDE_MISS_TYPE_FULI : Guide::GUIDE_MISS_TYPE_NORMAL;
        const bool isClaimed = quest.hasGoal() && !quest.reward.empty();
        all.set(quest.id, rt::record({{"type", type}, {"showName", quest.name}, {"reward", int(isClaimed)}}));
    }
    return all;
}

} // namespace content::quest
