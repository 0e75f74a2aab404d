// The forge. Its benches test little and wait for nothing, so everything is tested here, and what has been made is
// shown as a gain.
#include "basic/usrdtsystem/rules/Forge.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Bag.h"
#include "basic/usrdtsystem/rules/Decomposing.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
namespace craft = rules::forge;
using game::GRwdCost;
using rt::Key;
using rt::Value;

constexpr int mostRaises = 9999;
constexpr int stepsToTheLimit = 5; // at the least; a treatment adds a random part of one

struct Order
{
    Player& player;
    const rules::Tables& tables;
    const std::int64_t now;
    const Value recipe, ask;

    Value bag() const { return player.block(3).ensure("props"); }
    Value rowOf(const Value& item) const { return tables.item(rules::keyOf(item["id"])); }

    void payRecipe(int times = 1) const { player.pay(rolledPackages(player.realm(), recipe["inPackId"], times)); }

    // What is worn is not in the bag.
    Value piece(const Value& propKey) const
    {
        const Value item = bag()[rules::keyOf(propKey)];
        if (!rules::isItemLegal(tables, item, now) || !rules::isEquipment(rowOf(item)))
            refuse(rt::textOf("there is no piece ", propKey, " in his bag"));
        return item;
    }

    // Each leaves the bag at once, so one that is named twice is missing the second time.
    std::vector<Value> takePieces() const
    {
        std::vector<Value> pieces;
        for (const Value named : ask["propKeys"].items()) {
            pieces.push_back(piece(named["key"]));
            bag().erase(rules::keyOf(named["key"]));
        }
        return pieces;
    }

    void fillSlots(const Value& slots, const std::function<bool(const Value& row, const Value& slot)>& fits) const
    {
        const auto pieces = takePieces();
        if (std::ssize(pieces) != slots.size()) refuse("each slot takes one piece");
        for (int i = 0; const Value& piece : pieces)
            if (!fits(rowOf(piece), slots[i++])) refuse(rt::textOf(piece["id"], " does not fit its slot"));
    }
};

// --- The acts. Each gives what it has made.

Value markPiece(const Order& order)
{
    const Value piece = order.piece(order.ask["genId"]), data = piece.ensure("data");
    if (data["gy"] == 1) refuse("the piece has the mark already");
    data.set("gy", 1);
    showGain(order.player, GRwdCost::addPropToParam(rt::toText(piece["id"]), 1, rt::deepCopy(data)));
    return {};
}

Value markGeneral(const Order& order)
{
    const Trainee he(order.player, order.ask["genId"], order.player.worldKey());
    if (he.number("isPvpTongXing") == 1) refuse("the general has the mark already");
    if (!rules::isWithin(rt::toInt(he.cfg["quality"]), craft::leastTongQuality, craft::bestTongQuality))
        refuse("the mark is not for a general of that quality");
    he.record.set("isPvpTongXing", 1);
    return {};
}

// {hechengNum}, and for the marks {genId}: the key of the piece or of the general
Value synthesise(const Order& order)
{
    const Value function = order.recipe["inFun"];
    const int times = countUpTo(order.ask["hechengNum"], craft::mostAtOnce(order.recipe));
    order.payRecipe(times);
    if (function == craft::GUYUANFUN) return markPiece(order);
    if (function == craft::TONGXINGFUN) return markGeneral(order);
    return rolledPackages(order.player.realm(), order.recipe["outPackId"], times);
}

// {propKeys}
Value takeApart(const Order& order)
{
    const auto pieces = order.takePieces();
    const auto outcome = rules::decompose(order.tables, pieces);
    if (pieces.empty() || std::ssize(pieces) > craft::mostTakenApart(order.tables) || !outcome)
        refuse("these cannot be taken apart");
    order.player.pay(outcome->costArr);
    return outcome->materialsArr;
}

// {outId, num}
Value refine(const Order& order)
{
    const Key outId = rules::keyOf(order.ask["outId"]);
    const Value plan = order.tables.table("materialQltUp")[outId];
    if (!plan.isRecord()) refuse("nothing is refined into " + outId.text());
    const int times = countUpTo(order.ask["num"], mostRaises);
    order.player.pay(GRwdCost::getMultiParam(craft::itemsOf(plan["inPuts"], craft::wealthOf(plan["cost"])), times));
    return GRwdCost::addPropToParam(outId.text(), times);
}

bool isOnOfferToday(const Order& order, const Value& tuzhiId)
{
    for (const Value kind :
         craft::settings(order.tables)["equipCompose"][Clock::calendar.weekDayIndex(order.now)].items())
        if (kind["mapIds"].indexOf(tuzhiId) >= 0) return true;
    return false;
}

// {tuzhiId, propKeys: the catalysts}
Value forgePiece(const Order& order)
{
    const Key blueprint = rules::keyOf(order.ask["tuzhiId"]);
    const Value plan = order.tables.table("compose")[blueprint];
    if (!plan.isRecord() || !isOnOfferToday(order, blueprint))
        refuse("that blueprint is not today's", "refusal_otherBlueprint");
    order.fillSlots(plan["extInPut"], &craft::isCatalystFor);
    order.player.pay(
        craft::itemsOf(plan["inPuts"], craft::wealthOf(plan["cost"], GRwdCost::addPropToParam(blueprint.text(), 1))));
    return rolledPackage(order.player.realm(), plan["outPutRwdId"]);
}

// {tuzhiId, propKeys}
Value study(const Order& order)
{
    const Value plan = order.tables.table("equDrawingCmp")[rules::keyOf(order.ask["tuzhiId"])];
    if (!plan.isRecord()) refuse("no such blueprint");
    order.fillSlots(plan["inPuts"], [&](const Value& row, const Value& slot) {
        return rules::fitsSlot(row, slot, rt::toInt(plan["quality"]));
    });
    order.player.pay(craft::wealthOf(plan["cost"]));
    return rolledPackage(order.player.realm(), plan["outPutRwdId"]);
}

// {propKey}. One attribute that has room gains; unsealing gives at least half its limit, and only once.
Value treat(const Order& order)
{
    const rules::Treatment treatment = craft::treatmentOf(craft::actOf(order.recipe));
    const Value piece = order.piece(order.ask["propKey"]);
    if (!craft::canBeTreated(order.tables, treatment, order.rowOf(piece))) refuse("the piece does not take that");
    const auto limits = rules::treatmentLimits(order.tables, treatment, order.rowOf(piece));
    const auto points = rules::treatmentPoints(order.tables, treatment, piece);
    const bool unseals = treatment == rules::JIEFENG;
    std::vector<rules::Attribute> open;
    std::ranges::copy_if(rules::allAttributes, back_inserter(open),
                         [&](auto one) { return points[one] < limits[one]; });
    if (open.empty() || (unseals && points != rules::Attributes{})) refuseAloud("hecheng_atItsLimit");
    order.payRecipe();

    const auto attribute = open[std::size_t(rt::randomIndex(int(open.size())))];
    const int limit = int(limits[attribute]);
    const int gain =
        unseals ? limit - rt::randomIndex(limit / 2 + 1) : 1 + rt::randomIndex(std::max(limit / stepsToTheLimit, 1));
    piece.ensure("data", rules::treatmentKey(treatment))
        .set(rules::attributeKey(attribute), std::min(int(points[attribute]) + gain, limit));
    return {};
}

constexpr Value (*acts[])(const Order&){&synthesise, &takeApart, &refine, &forgePiece, &study, &treat, &treat, &treat};

// {hechengId, actType, ...} -> {actType}
Value work(Player& player, const Value& ask, const Key& /*missId*/)
{
    const auto& tables = player.tables();
    const Order order{player, tables, player.now(), tables.table("synCfg")[rules::keyOf(ask["hechengId"])], ask};
    const int act = craft::actOf(order.recipe);
    if (!order.recipe.isRecord() || ask["actType"] != act) refuse("no such recipe");
    if (craft::secondsToCool(tables, craft::lastActOf(player.main()), order.now) > 0) refuseAloud("hecheng_notCooled");
    if (player.today(craft::dayCounter) >= rt::toInt(rules::vipValue(tables, craft::dayLimit, player.vipLevel())))
        refuseAloud("hecheng_doneForToday");

    if (const Value made = acts[act](order); made.size()) handOut(player, made);
    player.countToday(craft::dayCounter);
    player.eventRecord(craft::NAME).set("lastTime", order.now);
    return rt::record({{"actType", act}});
}

} // namespace

extern const Feature forge;
const Feature forge{.name = "forge", .events = {{craft::NAME, &work}}};

} // namespace server
