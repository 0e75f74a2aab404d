// The gold-ingot draw. Every answer is an act in the record "ybcjData", whose last step gives the controls back.
#include "basic/usrdtsystem/rules/IngotDraw.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Acts.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/features/luckyDraw.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using rt::Value;
using Steps = std::vector<Value>;

constexpr int firstTickets = 3;

Value recordOf(const Player& player) { return player.main().ensure("ybcjData"); }

// The corners, which are drawn least often, have the rich ones.
Value anyBag(const Player& player, int cell)
{
    const Value bags = player.realm().content().table("ybcjCon")[cell % rules::ingotSide ? "bags" : "richBags"];
    return bags[rt::randomIndex(bags.size())];
}

void lay(const Player& player, const Value& record)
{
    const Value cells = rt::array();
    for (int index = 0; index < rules::ingotCells; ++index) {
        const rules::IngotCell cell = rules::ingotCell(index);
        cells.push(rt::record({{"index", index},
                               {"row", cell.row},
                               {"col", cell.col},
                               {"rwdId", anyBag(player, index)},
                               {"color", rules::colorCode(cell.cards)},
                               {"arrowType", cell.arrow}}));
    }
    record.set("cells", cells);
}

// --- A draw

// Turns the cards that are not held, and gives their cell.
int turnCards(const Player& player, const Value& record, Steps& steps)
{
    const Value held = record["lockIndex"].orElse(-1), fixed = player.hidden()["cards"];
    const auto field = [](int card) { return rt::textOf("color", card); };
    rules::Cards cards;
    for (int card = 0; int& color : cards) {
        color =
            rt::toInt(held == card ? record[field(card)] : fixed[card].orElse(1 + rt::randomIndex(rules::cardColors)));
        ++card;
    }
    int cell = 0;
    while (cell + 1 < rules::ingotCells && !std::ranges::is_permutation(rules::ingotCell(cell).cards, cards))
        ++cell;
    for (int card = 0; const int color : rules::ingotCell(cell).cards)
        record.set(field(card++), color);
    record.set("lockIndex", -1);
    steps.push_back(
        actStep(rules::STEP_CARDS, rt::record({{"cards", rt::array({cards[0], cards[1], cards[2]})}, {"held", held}})));
    return cell;
}

void takeBags(Player& player, const Value& record, int start, Steps& steps)
{
    const rules::IngotCell first = rules::ingotCell(start);
    const Value further = rt::array(), newBags = rt::record();
    Value rewards;
    for (int i = 0; i <= std::abs(first.run); ++i) {
        const int index = (start + (first.run < 0 ? -i : i)) % rules::ingotCells;
        const Value cell = record["cells"][index];
        rewards = GRwdCost::getMixedParam(rewards, rolledPackage(player.realm(), cell["rwdId"]));
        cell.set("rwdId", anyBag(player, index));
        newBags.set(rt::textOf(index), cell["rwdId"]);
        if (i) further.push(index);
    }
    player.give(rewards);

    const Value where =
        first.run
            ? rt::record({{"selectArrowType", first.arrow}, {"selectArrowIndex", start}, {"cellIndexArr", further}})
            : rt::record({{"cellUseIndex", start}});
    steps.push_back(actStep(first.run ? rules::STEP_RUN : rules::STEP_TAKE_ONE, rt::deepCopy(where)));
    steps.push_back(actStep(rules::STEP_REWARDS,
                            rt::record({{"rwdArr", rewards}, {"title", first.run ? "一马当先" : "落子有得"}})));
    for (const auto& [key, value] : where.entries())
        newBags.set(key, value);
    steps.push_back(actStep(first.run ? rules::STEP_REFILL_RUN : rules::STEP_REFILL_ONE, newBags));
}

Steps draw(Player& player, const Value& record, const Value&)
{
    const std::int64_t now = player.now();
    const int used = rules::ingotDrawsToday(record, Clock::calendar, now);
    if (used >= rt::toInt(rules::vipValue(player.tables(), "luckyDrawDayTimes", player.vipLevel())))
        refuse("no more draws today", "refusal_doneToday");
    player.pay(rules::ingotPrice(player.tables(), rules::INGOT_DRAW, player.bag().count(rules::ingotTicket),
                                 rt::toInt(record["lockIndex"].orElse(-1)) >= 0));
    record.set("luckDrawTimes", used + 1);
    record.set("luckDrawTimeTs", now);

    Steps steps;
    takeBags(player, record, turnCards(player, record, steps), steps);
    tryLuck(player);
    return steps;
}

// --- The other requests

Steps state(Player&, const Value&, const Value&) { return {actStep(rules::STEP_BUILD)}; }

Steps refresh(Player& player, const Value& record, const Value&)
{
    player.pay(rules::ingotPrice(player.tables(), rules::INGOT_REFRESH));
    lay(player, record);
    return {actStep(rules::STEP_REFRESH)};
}

Steps hold(Player&, const Value& record, const Value& ask)
{
    const int index = wholeNumber(ask["index"]);
    if (!record[rt::textOf("color", index)].truthy()) refuse("no such card");
    record.set("lockIndex", record["lockIndex"] == index ? -1 : index);
    return {};
}

void finish(const Player& player, Steps steps)
{
    steps.push_back(actStep(rules::STEP_CONTROLS, rt::record({{"active", true}})));
    writeAct(player, recordOf(player), steps);
}

// {type, index}
void play(Player& player, const Value& ask)
{
    static constexpr std::pair<decltype(&draw), const char*> requests[]{{&state, "ybcjInit"},
                                                                        {&draw, "ybcjRewardRefresh"},
                                                                        {&refresh, "ybcjRewardRefresh"},
                                                                        {&hold, "ybcjLockRefresh"}};

    const Value record = recordOf(player);
    const auto carryOut = [&] {
        const auto [request, key] = requests[choiceAmong(ask["type"], std::size(requests))];
        if (!record.has("cells")) lay(player, record);
        finish(player, request(player, record, ask));
        player.signal(game::NetCCmdType::YUAN_BAO_CHOU_JIANG_ACTION, rt::record(), key);
    };
    answeringRefusal(carryOut, [&player] { finish(player, {}); });
}

void giveTickets(Player& player)
{
    if (player.tables().item(rules::ingotTicket).isRecord())
        player.give(GRwdCost::addPropToParam(rules::ingotTicket, firstTickets));
}

// {uid, cards}: the three colours that he draws from now on.
void stackCards(Realm& realm, const Value& ask)
{
    realm.player(rt::toText(ask["uid"])).hidden().set("cards", ask["cards"]);
}

} // namespace

extern const Feature ingotDraw;
const Feature ingotDraw{.name = "ingotDraw",
                        .join = &giveTickets,
                        .commands = {{game::NetCCmdType::YUAN_BAO_CHOU_JIANG_ACTION, &play}},
                        .verbs = {{"cards", &stackCards}}};

} // namespace server
