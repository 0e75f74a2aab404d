// What the shops sell, and for how much.
#include "content/features/equipment.h"
#include "content/make/Feature.h"
#include "content/make/Packages.h"
#include "content/sound/Strokes.h"

namespace content {

namespace {

using rt::Value;

enum Tab // the first five are also the currencies
{
    copper,
    ingots,
    souls,
    merit,
    chips,
    treasures // for gold
};

struct Terms
{
    int aDay = 0, inAll = 0;
    int vip = 0, cities = 0;
    int firstDay = 0;    // of the server's life
    bool inBulk = false; // also by tens and by fifties
    const char *name = "", *icon = "";
};
constexpr Terms bulk{.inBulk = true};

struct Good
{
    const char* id;
    Tab tab;
    const char* thing; // an item, a general for his pieces, or a kind of wealth
    int portion, price;
    const char* intro;
    Terms terms = {};
};

// Within a tab in the order in which they are shown.
// clang-format off
constexpr Good goodRows[] = {
    {"s1002", copper, "food", 1000, 800, "从乡里收来的新粮，一车一千石。", {.inBulk = true, .name = "粮草一车", .icon = "s1001"}},
    {"s3001", copper, "prop1008", 1, 300, "村头酒肆每日只酿得这几坛。", {.aDay = 10, .inBulk = true}},
    {"s3002", copper, "prop1012", 1, 300, "游方郎中寄卖的丹药，每日有数。", {.aDay = 10, .inBulk = true}},
    {"s3011", copper, "prop4001", 1, 40, "官炉出的生铁，打刀铸剑都从它起。", bulk},
    {"s3012", copper, "prop4011", 1, 40, "阴干三年的桑木，可作弓胎。", bulk},
    {"s3013", copper, "prop4021", 1, 40, "织得紧实的麻布，缝甲制袍都用得上。", bulk},
    {"s3014", copper, "prop1063", 1, 900, "领地稍广，州府才肯发卖的军令。", {.aDay = 5, .cities = 3}},

    {"s2001", ingots, "gameMoney", 5000, 50, "官库兑出的整箱铜钱，封条未动。", {.inBulk = true, .name = "铜钱一箱", .icon = "s2001"}},
    {"s1001", ingots, "food", 5000, 50, "大粮商的整仓存粮，即刻起运。", {.inBulk = true, .name = "粮草一仓", .icon = "s1001"}},
    {"s3003", ingots, "prop1041", 1, 20, "一包煎成一大锅，全军分饮，人人再添十点体力。", {.aDay = 5}},
    {"s3004", ingots, "prop1023", 1, 100, "悬于城门，自有贤士揭榜。", bulk},
    {"s3005", ingots, "prop1016", 5, 40, "五枚一扎，武将突破时少不得。", bulk},
    {"s3021", ingots, "prop1402", 1, 15, "铁匠铺清仓的料箱，运气好还能翻出精料。", bulk},
    {"s3022", ingots, "prop1403", 1, 60, "武库封存的兵器匣，开匣方知是何物。", {.aDay = 3}},
    {"s2003", ingots, "prop1034", 1, 300, "三十日内，每日可领俸禄。"},
    {"s6001", ingots, "prop1320", 10, 100, "不愿入局的人，也可以直接买筹。"},

    {"s4001", souls, "g1115", 1, 60, "以军魂感召，得其信物一枚。", {.aDay = 5}},
    {"s4003", souls, "g1122", 1, 30, "以军魂感召，得其信物一枚。", {.aDay = 5}},
    {"s4004", souls, "g1030", 1, 12, "以军魂感召，得其信物一枚。", {.aDay = 10, .inBulk = true}},
    {"s4005", souls, "g1006", 1, 5, "以军魂感召，得其信物一枚。", bulk},
    {"s4006", souls, "g1300", 1, 120, "此人将自云台下山，届时方可相请。", {.aDay = 2, .firstDay = 1}},
    {"s4002", souls, "prop1018", 1, 200, "阵亡宿将的遗稿，字字皆是血换来的。", {.aDay = 2}},
    {"s4007", souls, "prop1080", 1, 8, "合成绿色武将时缺了谁的碎片，都可拿它补上。", bulk},
    {"s4008", souls, "prop1081", 1, 18, "合成蓝色武将时缺了谁的碎片，都可拿它补上。", bulk},

    {"s5001", merit, "prop4002", 5, 50, "帮中铁坊炼的精铁，五块一捆。", bulk},
    {"s5003", merit, "prop4012", 5, 50, "帮中林场伐的柘木，五根一捆。", bulk},
    {"s5004", merit, "prop4022", 5, 50, "帮中织坊出的丝绢，五匹一捆。", bulk},
    {"s5005", merit, "prop1401", 1, 30, "帮中分下的饷钱，每日可支三袋。", {.aDay = 3}},
    {"s5002", merit, "prop1033", 1, 80, "帮中方士所画，一日只得一道。", {.aDay = 1}},
    {"s5006", merit, "prop1055", 1, 15, "帮中丹房所炼，一炉不过五粒。", {.aDay = 5}},
    {"s5007", merit, "prop1056", 1, 30, "丹房守炉七日，才舍得拿出来换。", {.aDay = 5}},
    {"s5008", merit, "prop1057", 1, 50, "方士肯出手的，一日只有三粒。", {.aDay = 3}},
    {"s5009", merit, "prop1058", 1, 80, "炉火三月不熄，一日换得两粒。", {.aDay = 2}},
    {"s5010", merit, "prop1071", 1, 120, "帮中秘传的方子，外人求也求不到。", {.aDay = 1}},
    {"s5011", merit, "prop1321", 1, 100, "帮中女史手抄，女将改学时便不必花元宝。", {.aDay = 1}},

    {"s6002", chips, "prop1083", 1, 500, "博坊压箱底的彩头。", {.aDay = 1}},
    {"s6003", chips, "prop1082", 1, 200, "常胜的博徒才换得起。", {.aDay = 3}},
    {"s6004", chips, "prop4003", 1, 60, "输光了的铁匠押在这里的。", bulk},

    {"s7001", treasures, "prop23014", 1, 1200, "西域贡马，阁中仅此一匹。", {.inAll = 1}},
    {"s7002", treasures, "prop24013", 1, 360, "前朝宫中流出的旧玉。", {.inAll = 3}},
    {"s7003", treasures, "prop24113", 1, 360, "兵家秘本，抄手只肯抄三部。", {.inAll = 3}},
    {"s7006", treasures, "prop25013", 1, 360, "故将军佩过的剑，不曾出鞘，已镇住三军。", {.inAll = 3}},
    {"s7004", treasures, "prop1084", 5, 400, "只请贵客过目。", {.aDay = 1, .vip = 3}},
    {"s7005", treasures, "prop1316", 1, 300, "只卖给据有五城的诸侯。", {.aDay = 1, .cities = 5}},
};
// clang-format on

Value rowOf(const Good& good, int pow)
{
    using game::GRwdCost;
    const std::string_view thing = good.thing;
    const int type = thing.starts_with("prop") ? GRwdCost::TYPE_PROP
                     : std::isdigit(thing[1])  ? GRwdCost::TYPE_GEN_PIECE
                                               : GRwdCost::TYPE_WEALTH;
    const Terms& terms = good.terms;
    const Value row = rt::record({{"type", type},
                                  {"goodId", thing},
                                  {"portionNum", good.portion},
                                  {"prize", good.price},
                                  {"prizeType", good.tab == treasures ? ingots : good.tab},
                                  {"shopType", good.tab},
                                  {"intro", good.intro},
                                  {"pow", pow},
                                  {"singleSalesShare", rt::array({1})}});
    if (terms.inBulk) row.set("singleSalesShare", terms.aDay ? rt::array({1, terms.aDay}) : rt::array({1, 10, 50}));
    if (!terms.inBulk && terms.aDay > 1) row["singleSalesShare"].push(terms.aDay);
    const std::pair<const char*, Value> others[]{{"sellLmtType", terms.aDay    ? 1
                                                                 : terms.inAll ? 2
                                                                               : 0},
                                                 {"sellLmtNum", terms.aDay + terms.inAll},
                                                 {"vipLmt", terms.vip},
                                                 {"cityNumLmt", terms.cities},
                                                 {"stDayIndex", terms.firstDay},
                                                 {"name", terms.name},
                                                 {"iconId", terms.icon}};
    for (const auto& [field, value] : others)
        if (value.truthy()) row.set(field, value);
    return row;
}

// Equipment of every kind costs copper. What is better than that the forge makes; what it cannot make, collectors part
// with for as much as a treasury holds.
Value goods()
{
    const Value all = rt::record();
    int pow = 1000;
    for (const Good& good : goodRows)
        addRow(all, good.id, rowOf(good, pow--));

    const auto sell = [&](const EquipmentKind& kind, int quality, Tab tab, int price, const char* intro, Terms terms) {
        const std::string id = equipmentId(kind, quality);
        if (std::ranges::any_of(goodRows, [&](const Good& good) { return good.thing == id; })) return;
        const Value row = rowOf({"", tab, id.c_str(), 1, price, intro, terms}, pow--);
        row.set("prizeType", int(copper));
        if (tab == copper) row.set("singleSalesShare", rt::array({1, 4}));
        addRow(all, "s" + id.substr(4), row);
    };
    for (const auto& kind : equipmentKinds)
        sell(kind, 0, copper, 150, "军中常备，价钱公道。", {});
    for (const auto& kind : equipmentKinds)
        sell(kind, 1, copper, 600,
             isForged(kind) ? "良匠所制，可用可拆，三件还能参出一张图谱。" : "来历不凡，军中少见。", {});
    for (const auto& kind : equipmentKinds) {
        if (isForged(kind)) continue;
        sell(kind, 2, treasures, 36'000, "藏家割爱，只收现钱，一日一件。", {.aDay = 1, .cities = 3});
        sell(kind, 3, treasures, 120'000, "抬得动那几箱铜钱，才请得动这一件。", {.aDay = 1, .cities = 6});
        sell(kind, 4, treasures, 400'000, "传世之珍，要半座府库来换。", {.aDay = 1, .cities = 10});
    }
    return all;
}

Value settings()
{
    const Value tabs = rt::array({"铜钱", "元宝", "军魂", "帮功", "六博", "珍宝"});
    return rt::record({{"good", rt::record({{"prizeTypeArr", tabs}, {"atvScoreTitle", "积分"}})}});
}

std::vector<Sound> sounds()
{
    using sound::coin;
    static constexpr sound::Strokes coins{
        "sou_buy", {{{&coin, 2050, 0.25, 0, 0.8}, {&coin, 2440, 0.2, 0.07, 0.6}, {&coin, 2230, 0.45, 0.16, 1}}}};
    return {{coins.name, [] { return sound::play(coins); }, coins.kind}};
}

} // namespace

extern const Feature shop;
const Feature shop{.name = "shop", .tables = {{"goodCon", &goods}, {"basicPub", &settings}}, .sounds = &sounds};

} // namespace content
