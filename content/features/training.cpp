// How generals grow: the tasks on which they are sent, their lists of skills, and what each step costs.
#include "content/features/training.h"

#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "content/features/skills.h"
#include "content/make/Feature.h"
#include "content/make/Packages.h"

namespace content {

namespace {

namespace rules = game::rules;
using rt::Value;

// --- Tasks, in the order of rules::taskKeys

constexpr int taskHours[] = {1, 4, 8, 12};
struct Task
{
    const char *name, *tip;
    const char *sure, *lucky; // what he brings back
};
constexpr Task tasks[2][4] = {{{"剿匪", "缴获美酒", "prop1008", "prop1050"},
                               {"会友", "故人赠酒", "prop1009", "prop1051"},
                               {"试炼", "赢得军令", "prop1063", "prop1016"},
                               {"锻造", "偶得兵书", "prop1000", "prop1018"}},
                              {{"授业", "束脩美酒", "prop1008", "prop1020"},
                               {"觅才", "访得贤踪", "prop1009", "prop1023"},
                               {"问道", "参悟兵法", "prop1020", "prop1018"},
                               {"采药", "炼成丹药", "prop1012", "prop1054"}}};

Value taskTable()
{
    const Value kinds = rt::array();
    for (int kind = 0; kind < 2; ++kind) {
        kinds.push(rt::array());
        for (int i = 0; const Task& task : tasks[kind]) {
            kinds[kind].push(rt::record({{"name", task.name},
                                         {"cost", taskHours[i]},
                                         {"tipText", task.tip},
                                         {"tag", rules::taskKeys[kind][i]}}));
            ++i;
        }
    }
    return rt::record({{"genTask", kinds}});
}

// --- Skills

constexpr int listsByQuality[] = {1, 2, 2, 3, 4};
constexpr int firstQualityOfSlot[rules::skillSlots] = {0, 0, 1, 0, 1, 2};

// His first list, filled up from his others and with all of it lit.
Value recommended()
{
    const Value all = rt::record();
    for (const General& general : cast()) {
        const Value lists = skillListsOf(general), best = lists[0], levels = rt::record();
        for (int slot = 0; slot < rules::skillSlots; ++slot) {
            for (const Value list : lists.items())
                best.set(slot, best[slot].orFalsy(list[slot]));
            if (best[slot].truthy()) levels.set(best[slot].text(), rt::record({{"lv", 12}}));
        }
        all.set(
            general.id,
            rt::record(
                {{"id", general.id}, {"skillList", rt::array({best})}, {"skillDtList", levels}, {"skillSltIndex", 0}}));
    }
    const Value king = rt::record({{"id", rules::customKingId}, {"skillList", rt::array()}, {"skillSltIndex", 0}});
    for (const char* model : {"g1302", "g1303"}) { // a list for a warrior, and one for a scholar
        king["skillList"].append(all[model]["skillList"]);
        for (const auto& [id, skill] : all[model]["skillDtList"].entries())
            king.ensure("skillDtList").set(id, skill);
    }
    all.set(rules::customKingId, king);
    return all;
}

// --- Prices

struct SkillPrice
{
    const char* kind; // in the id of its lists
    int money;        // for the second level
    int booksFrom;    // the level from which on books are needed too; 0: never
};
constexpr SkillPrice skillPrices[] = {{"", 500, 0},          {"A", 500, 0},     {"B", 800, 9},  {"C", 1500, 5},
                                      {"D", 500, 0},         {"E", 800, 9},     {"F", 1500, 5}, {"SK12033_", 1200, 7},
                                      {"kuanghua", 4000, 1}, {"mohua", 4000, 1}};

Value lists()
{
    const Value all = rt::record();
    for (const auto& [kind, price, booksFrom] : skillPrices) {
        for (int level = 1; level <= 12; ++level) {
            std::vector cost{money(price * level * (level + 1) / 2)};
            if (booksFrom && level >= booksFrom) cost.push_back(item("prop1018", 1 + (level - booksFrom) / 3));
            all.set(rt::textOf("generalSkillLevel", kind, level), package(cost));
        }
    }
    for (int kind = 0; kind < 2; ++kind)
        for (int i = 0; i < 4; ++i)
            all.set(rt::textOf("genTask_", rules::taskKeys[kind][i]),
                    package({item(tasks[kind][i].sure, 1 + taskHours[i] / 2),
                             sometimes(20 + 5 * taskHours[i], item(tasks[kind][i].lucky))}));
    return all;
}

Value settings()
{
    constexpr int pillLimits[] = {1600, 2800, 4000, 5200, 5800, 6400};                // each at the cap of a post
    constexpr std::pair<int, int> banquets[] = {{3, 5}, {10, 6}, {20, 8}, {999, 10}}; // below so many cities, guests
    const Value general = rt::record({{"modifyGenName", 50}, {"limitUpLen", 6}, {"skillPools", rt::array()}});
    const Value guests = rt::array();
    const Value all = rt::record({{"general", general}, {"dyqcCfg", rt::record({{"cityLmtArr", guests}})}});
    for (int stage = 0; const int limit : pillLimits)
        general.set(rt::textOf("drugLevelNum", stage++), limit);
    for (const auto& [cities, most] : banquets)
        guests.push(rt::record({{"cityNum", cities}, {"genNum", most}}));
    for (int kind = 0; kind < 2; ++kind) {
        general["skillPools"].push(rt::array());
        for (int slot = 0; slot < rules::skillSlots; ++slot) {
            const auto pool = skillPoolOf(kind, slot);
            general["skillPools"][kind].push(rt::array({pool.begin(), pool.end()}));
        }
        for (int i = 0; i < 4; ++i)
            all.set(rules::taskKeys[kind][i], taskHours[i] * 3600);
    }
    return all;
}

} // namespace

std::vector<std::string_view> skillPoolOf(int kind, int slot)
{
    std::vector<std::string_view> ids;
    for (const Skill& skill : allSkills())
        if (skill.more.source == Skill::birth && skill.slot() == slot &&
            (skill.isPassive() || skill.isByWit() == (kind == General::scholar)))
            ids.push_back(skill.id);
    return ids;
}

// The skills that he is known for come first, each into the first list that has its slot free.
Value skillListsOf(const General& general)
{
    const Value lists = rt::array();
    for (int i = 0; i < listsByQuality[general.quality]; ++i)
        lists.push(rt::array(std::vector<Value>(rules::skillSlots, "")));
    for (const std::string& id : general.skillIds()) {
        const int slot = skillNamed(id).slot();
        for (int i = 0; slot >= 0 && i < lists.size(); ++i) {
            if (lists[i][slot].truthy()) continue;
            lists[i].set(slot, id);
            break;
        }
    }
    art::Dice dice(general.id);
    for (int slot = 0; slot < rules::skillSlots; ++slot) {
        if (general.quality < firstQualityOfSlot[slot]) continue;
        auto pool = skillPoolOf(general.kind, slot);
        for (const Value list : lists.items())
            std::erase_if(pool, [&](std::string_view id) { return list[slot] == id; });
        for (const Value list : lists.items()) {
            if (list[slot].truthy() || pool.empty()) continue;
            const auto drawn = pool.begin() + dice.below(int(pool.size()));
            list.set(slot, *drawn);
            pool.erase(drawn);
        }
    }
    return lists;
}

extern const Feature training;
const Feature training{
    .name = "training",
    .tables = {{"taskCon", &taskTable}, {"skillsRec", &recommended}, {"consumeCon", &lists}, {"basicPub", &settings}}};

} // namespace content
