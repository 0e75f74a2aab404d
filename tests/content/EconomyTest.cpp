// No chain of what a player may do without end makes something out of nothing: buying, using, forging, strengthening,
// taking apart, selling, recruiting, dismissing, fighting again, and gifts to a guild of his own accounts.
//
// Each thing is given a worth in copper, raised until no step gives more than it takes. If that needs copper itself to
// be worth more, or never ends, there is a chain with a profit.
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/RewardPackage.h"
#include "basic/usrdtsystem/rules/Biographies.h"
#include "basic/usrdtsystem/rules/Decomposing.h"
#include "basic/usrdtsystem/rules/Dismissal.h"
#include "basic/usrdtsystem/rules/Forge.h"
#include "basic/usrdtsystem/rules/Goods.h"
#include "basic/usrdtsystem/rules/Recruiting.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "content/features/equipment.h"
#include "content/features/features.h"
#include "runtime/value/Json.h"

#include <map>

using namespace game;
using rt::Value;

namespace {

namespace forge = rules::forge;

struct Step
{
    std::string name;
    Value takes, gives;
};

Value one(const rt::Key& id) { return GRwdCost::addPropToParam(id.text(), 1); }

Value packOf(const rules::Tables& tables, const Value& id)
{
    return previewPackage(tables.table("consumeCon")[id]["package"]);
}

// For a slot each piece that fits, in all slots alike.
std::vector<Step> stepsOf(const rules::Tables& tables)
{
    const auto pack = [&](const Value& id) { return packOf(tables, id); };
    std::vector<Step> steps;
    for (const auto& [id, row] : tables.table("goodCon").entries())
        steps.push_back({id.text(), rules::Offer(tables, id).cost(), rules::Offer(tables, id).reward()});
    for (const auto& [id, row] : tables.table("synCfg").entries())
        if (row.has("outPackId")) steps.push_back({id.text(), pack(row["inPackId"]), pack(row["outPackId"])});
    for (const auto& [id, row] : tables.table("materialQltUp").entries())
        steps.push_back({"refine " + id.text(), forge::itemsOf(row["inPuts"], forge::wealthOf(row["cost"])), one(id)});

    for (const auto& [id, row] : tables.table("propCon").entries()) {
        if (row.has("useRwdId")) steps.push_back({"use " + id.text(), one(id), pack(row["useRwdId"])});
        if (!rules::isEquipment(row)) continue;
        const Value piece = rt::record({{"id", id}, {"num", 1}});
        steps.push_back({"sell " + id.text(), one(id), rules::sellReward(tables, piece, 1)});
        if (const auto parts = rules::decompose(tables, {piece})) // with the most that a set adds
            steps.push_back({"take apart " + id.text(), GRwdCost::getMixedParam(one(id), parts->costArr),
                             GRwdCost::getMultiParam(parts->materialsArr, 1.2)});
        for (const auto& [drawing, plan] : tables.table("equDrawingCmp").entries())
            if (rules::fitsSlot(row, plan["inPuts"][0], rt::toInt(plan["quality"])))
                steps.push_back({"study " + id.text(),
                                 forge::wealthOf(plan["cost"], GRwdCost::getMultiParam(one(id), plan["inPuts"].size())),
                                 pack(plan["outPutRwdId"])});
        for (const auto& [drawing, plan] : tables.table("compose").entries())
            if (forge::isCatalystFor(row, plan["extInPut"][0]))
                steps.push_back(
                    {"forge " + drawing.text(),
                     forge::itemsOf(plan["inPuts"],
                                    forge::wealthOf(plan["cost"], GRwdCost::getMixedParam(one(drawing), one(id)))),
                     pack(plan["outPutRwdId"])});
    }
    return steps;
}

void addLevelledPieces(const rules::Tables& tables, std::vector<Step>& steps)
{
    for (const auto& [id, row] : tables.table("propCon").entries()) {
        Value spent = one(id);
        const Value piece = rt::record({{"id", id}});
        for (int level = 1; rules::isEquipment(row) && level <= rules::topLevelOf(row); ++level) {
            const Value price = packOf(tables, rt::textOf("zhuangbeiLevel", level));
            spent = GRwdCost::getMixedParam(spent, price);
            rules::addSpent(tables, piece, price);
            piece["data"].set("lv", level);
            steps.push_back({rt::textOf("sell ", id, " of level ", level), spent, rules::sellReward(tables, piece, 1)});
            if (const auto parts = rules::decompose(tables, {piece}))
                steps.push_back({rt::textOf("take apart ", id, " of level ", level),
                                 GRwdCost::getMixedParam(spent, parts->costArr), parts->materialsArr});
        }
    }
}

void addGenerals(const rules::Tables& tables, std::vector<Step>& steps)
{
    const auto souls = [&](const rt::Key& id, int times) {
        return GRwdCost::addPropToParam("prop1000", times * rules::soulsOfDismissal(tables, rt::record({{"id", id}})));
    };
    for (const auto& [id, row] : tables.table("genCon").entries()) {
        if (!row.isRecord() || !rules::isDismissableQuality(tables, rt::toInt(row["quality"]))) continue;
        const int pieces = rt::toInt(tables.settings("genPiece")["cmpQltCostPieceNumArr"][row["quality"]]);
        steps.push_back(
            {"compose and dismiss " + id.text(), GRwdCost::addGenPieceToParam(id.text(), pieces), souls(id, 1)});
        for (const auto& kind : rules::recruitKinds)
            steps.push_back({"recruit and dismiss " + id.text(), rules::recruitCost(kind, rt::record(), 1),
                             souls(id, rt::toInt(tables.settings("recruit")[kind.key]["num"]))});
    }
}

// A battle that is given up before its chief has fallen counts against no limit of the day.
void addFightsAndGifts(const rules::Tables& tables, std::vector<Step>& steps)
{
    for (const auto& [chief, life] : tables.table("biography")["bio"].entries())
        for (const Value id : life["relatedId"].items())
            steps.push_back({rt::textOf("give up ", id),
                             rules::entryCost(tables, rules::keyOf(id), chief, {}, false).list(),
                             GRwdCost::getMultiParam(packOf(tables, tables.settings("battle")["fightRwd"]),
                                                     rules::biographyBattles(tables)[id]["enemies"].size() - 1)});
    for (const auto& [id, fight] : tables.table("activefight").entries())
        if (fight.has("worldBoss"))
            steps.push_back({"fight again " + id.text(), packOf(tables, fight["worldBoss"]["cost"]),
                             packOf(tables, fight["rewardId"])});
    const Value guild = tables.settings("gang"), largest = guild["lvIndexCfg"].slice(-1)[0];
    for (int gift = 0; gift < guild["welfarePriceArr"].size(); ++gift)
        steps.push_back(
            {"welfare", GRwdCost::addUMoneyToParam(rt::toInt(guild["welfarePriceArr"][gift])),
             GRwdCost::getMultiParam(packOf(tables, guild["welfareRwdArr"][gift]), largest["genNumLmt"].number())});
}

// The step at which it shows; "" when there is none.
std::string profitIn(const std::vector<Step>& steps)
{
    std::map<std::string, double> worth{{"gameMoney", 1}};
    const auto worthOf = [&](const Value& list) {
        double sum = 0;
        for (const Value thing : list.items())
            sum += worth[thing["id"].text()] * thing["num"].number();
        return sum;
    };
    std::string raisedBy;
    for (int round = 0; round < 100; ++round) {
        raisedBy.clear();
        for (const auto& [name, takes, gives] : steps) {
            const double gain = worthOf(gives) - worthOf(takes);
            if (gain < 1e-6) continue;
            const Value taken = takes[takes[0]["id"] == "gameMoney" ? 1 : 0];
            if (taken.isNothing()) return name;
            worth[taken["id"].text()] += gain / taken["num"].number();
            raisedBy = name;
        }
        if (raisedBy.empty()) break;
    }
    return raisedBy;
}

rules::Tables madeTables()
{
    return rules::Tables([all = content::makeTables(content::allFeatures(), "content/words")](const rt::Key& name) {
        return all.at(name.text());
    });
}

} // namespace

TEST(Economy, HasNoChainWithAProfit)
{
    const rules::Tables tables = madeTables();
    auto steps = stepsOf(tables);
    for (const auto add : {&addLevelledPieces, &addGenerals, &addFightsAndGifts})
        add(tables, steps);
    EXPECT_EQ(profitIn(steps), "");

    steps.push_back({"a bargain", GRwdCost::addGMoneyToParam(100), one("prop20012")});
    EXPECT_EQ(profitIn(steps), "a bargain");
}

TEST(Economy, EachVipLevelGivesMoreThanTheOneBelow)
{
    const auto tables = madeTables();
    const Value gifts = tables.settings("vip")["vipFreeRwd"];
    for (int level = 1; level < gifts.size(); ++level)
        for (const Value below : packOf(tables, gifts[level - 1]).items())
            for (const Value thing : packOf(tables, gifts[level]).items())
                if (thing["id"] == below["id"])
                    EXPECT_GT(thing["num"].number(), below["num"].number()) << level << " " << thing["id"].text();

    const int top = gifts.size() - 1;
    for (const char* store : {"coffer", "barn"})
        EXPECT_EQ(rules::vipValue(tables, "warehouseMaxLvNum", top), rt::toInt(tables.settings(store)["topLv"]) + 1);
    for (const auto& [assistant, steps] : {std::pair("kingSubordinate0", 1), {"kingSubordinate2", 2}})
        EXPECT_EQ(rules::vipValue(tables, assistant, top), steps) << "nobody has a higher quality than a king";
}

TEST(Economy, EquipmentOfEveryKindAndQualityIsSoldOrGiven)
{
    const rules::Tables tables = madeTables();
    const std::string sources = rt::json::write(tables.table("goodCon")) + rt::json::write(tables.table("consumeCon"));
    for (const auto& kind : content::equipmentKinds)
        for (int quality = 0; quality < content::equipmentQualities; ++quality) {
            const std::string id = content::equipmentId(kind, quality);
            EXPECT_NE(sources.find('"' + id + '"'), sources.npos) << id << " " << kind.name;
        }
}
