// The pill furnace and the brewery, and the quiz that follows some of their batches.
//
// What a workshop has offered stands in the player's hidden data under the name of its record: {batch} is what it made
// last, {quiz} waits for a result, and {box} is the grade of a box that waits to be opened.
#include "basic/usrdtsystem/rules/Workshops.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/SpeedUps.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using game::NetCCmdType;
using rt::Value;

constexpr int makesForAQuiz = 3; // on average, after the day's first

struct House
{
    House(Player& player, int kind) : player(player), kind(kind) {}

    Player& player;
    const int kind;
    const rules::Workshop& shop = rules::workshops[kind];
    const rules::Tables& tables = player.tables();
    const Value config = tables.table("jfdlCon");
    const Value record = player.main().ensure(shop.record), offers = player.hidden().ensure(shop.record);
    const std::int64_t now = player.now();

    rules::WorkshopLevel level() const { return rules::workshopLevel(config, shop, rt::toInt(record["exp"])); }
    rules::DayMakes today() const
    {
        const int limit = rt::toInt(rules::vipValue(tables, shop.makesADay, player.vipLevel()));
        return rules::dayMakes(record, limit, Clock::calendar, now);
    }
    bool runs(const char* mission) const { return player.main().runs(mission); }
    Value package(const std::string& id) const { return rolledPackage(player.realm(), id); }

    std::int64_t secondsLeft() const { return std::max<std::int64_t>(rt::toInt64(record["cdEndNewTime"]) - now, 0); }
    void coolFor(std::int64_t seconds) const
    {
        for (const char* key : {"cdEndNewTime", "cdEndTime"}) // reminders read the second
            record.set(key, now + seconds);
    }
};

// {propLevel, propNum} -> {quiz: {wineDrugType, type, propLevel}}, or without one
void make(const House& house, const Value& ask, const Value& answer)
{
    const int grade = wholeNumber(ask["propLevel"]), batch = wholeNumber(ask["propNum"]);
    const bool hasLarge = rules::offersLargeBatch(house.tables.table("vipInfo"), house.shop, house.player.vipLevel());
    const std::vector<int> sizes = rules::batchSizes(house.config, house.shop, hasLarge);
    const rules::WorkshopLevel at = house.level();
    const rules::DayMakes today = house.today();
    if (house.secondsLeft()) refuse("it is cooling down", "refusal_cooling");
    if (today.made >= today.limit) refuse("no more batches today", "refusal_doneToday");
    if (std::size_t(batch) >= sizes.size() ||
        !rules::allowsBatch(house.config, house.shop, at.level, grade, batch, hasLarge))
        refuse("its level does not allow that batch", "refusal_levelLow");

    const int size = sizes[std::size_t(batch)];
    const rules::Fare& fare = house.kind == rules::BREWERY ? rules::wineOf(grade) : rules::pillOf(grade);
    const Value goods = GRwdCost::addPropToParam(fare.normal, house.runs(house.shop.doubleOutput) ? 2 * size : size);
    house.player.pay(rules::batchCost(house.package(rt::textOf(house.shop.unitCost, grade + 1)), size, at.percent));
    handOut(house.player, goods);
    house.coolFor(rt::toInt(house.config["coolDowns"][grade][batch]));
    house.record.set("minusTimes", 0);
    house.record.set("useTimes", today.made + 1);
    const bool isFirst = !Clock::calendar.isSameDay(rt::toInt64(house.record["useTS"]), house.now);
    house.record.set("useTS", house.now);
    house.player.count(house.shop.unitCost);

    house.offers.set("batch", rt::deepCopy(goods));
    house.offers.set("quiz", isFirst || rt::randomIndex(makesForAQuiz) == 0);
    if (house.offers["quiz"].truthy())
        answer.set(
            "quiz",
            rt::record({{"wineDrugType", house.shop.product}, {"type", std::min(grade, 2)}, {"propLevel", grade}}));
}

void strengthen(const House& house, const Value&, const Value&)
{
    const int level = house.level().level;
    if (level >= rules::topWorkshopLevel) refuse("it is at its top level", "refusal_topLevel");
    house.player.pay(rules::strengtheningCost(house.package(rt::textOf(house.shop.levelCost, level + 1)),
                                              house.runs(house.shop.halfPrice)));
    house.record.set("exp", rt::toInt(house.record["exp"]) + 1);
}

void accelerate(const House& house, const Value&, const Value&)
{
    const std::int64_t left = house.secondsLeft();
    const int used = rules::accelerations(house.record, Clock::calendar, house.now);
    if (!left) refuse("it is not cooling down");
    if (left <= rules::secondsFinishedForFree) return house.coolFor(0);
    if (used >= rules::accelerationsOfACoolDown) refuse("it was accelerated twice", "refusal_accelerated");
    if (!useFreeSpeedUp(house.player)) house.player.pay(rules::goldCost(rules::accelerationPrice));
    house.coolFor(left / 2);
    house.record.set("minusTimes", used + 1);
}

// --- The quiz

struct Privilege
{
    bool forgetsMakes = false, addsMake = false;
    double coolDown = 1; // what is left of it
    double goods = 0;    // of the last batch, once more
};
// By grade and kind. After the last of a grade comes its box.
const std::vector<Privilege> privileges[rules::quizQuestions + 1]{
    {{.forgetsMakes = true}, {.addsMake = true, .coolDown = 0}, {.goods = 1}, {.addsMake = true, .coolDown = 0.5}},
    {{.addsMake = true}, {.goods = 0.5}, {.coolDown = 0}},
    {{.coolDown = 0.5}},
    {},
    {{}}};

void grant(const House& house, const Privilege& privilege)
{
    if (privilege.forgetsMakes) house.record.set("useTimes", 0);
    if (privilege.addsMake) {
        house.record.set("addTimes", house.today().extra + 1);
        house.record.set("addTimeTS", house.now);
    }
    if (privilege.coolDown < 1) house.coolFor(std::int64_t(double(house.secondsLeft()) * privilege.coolDown));
    if (privilege.goods > 0)
        handOut(house.player, GRwdCost::getMultiParam(rt::deepCopy(house.offers["batch"]), privilege.goods));
}

void startQuiz(const House& house, const Value&, const Value&)
{
    if (!house.offers["quiz"].truthy()) refuse("no quiz was offered");
}

// {rightNum} -> {wineDrugType, rightType, rewardType}
void judgeQuiz(const House& house, const Value& ask, const Value& answer)
{
    const Value right = house.player.hidden()["quizRight"].orElse(ask["rightNum"]);
    const int grade = rules::quizQuestions - choiceAmong(right, rules::quizQuestions + 1);
    startQuiz(house, ask, answer);
    house.offers.erase("quiz");
    house.offers.erase("box");

    const auto& kinds = privileges[grade];
    const Value forced = house.player.hidden()["quizKind"];
    const int count = int(kinds.size()) + (grade < rules::quizQuestions);
    const int kind = forced.isNothing() ? rt::randomIndex(count) : std::clamp(rt::toInt(forced), 0, count - 1);
    if (rules::isQuizBox(grade, kind))
        house.offers.set("box", grade);
    else
        grant(house, kinds[std::size_t(kind)]);
    answer.set("wineDrugType", house.shop.product);
    answer.set("rightType", grade);
    answer.set("rewardType", kind);
}

// {rightType, rewardType}
void openBox(const House& house, const Value& ask, const Value&)
{
    const int grade = wholeNumber(ask["rightType"]);
    if (!(house.offers["box"] == grade) || !rules::isQuizBox(grade, wholeNumber(ask["rewardType"])))
        refuse("no such box was offered");
    house.offers.erase("box");
    house.player.pay(house.package(rules::boxCosts[grade]));
    handOut(house.player, house.package(rt::textOf("winedrugBox", grade, "_", house.shop.product)));
}

// {act, ...} -> {act, ...}
template <int kind>
void work(Player& player, const Value& ask)
{
    constexpr std::array acts{&make, &strengthen, &accelerate, &startQuiz, &judgeQuiz, &openBox};
    const int act = wholeNumber(ask["act"]);
    if (act < rules::ACT_MAKE || act > rules::ACT_OPEN_BOX) refuse("no such act");
    const Value answer = rt::record({{"act", act}});
    acts[std::size_t(act - rules::ACT_MAKE)](House(player, kind), ask, answer);
    player.signal(kind == rules::BREWERY ? NetCCmdType::WINE_MAKE : NetCCmdType::DRUG_MAKE, answer);
}

// {uid, exp, quizKind, quizRight}: the experience of both his workshops; and from now on the kind of reward that his
// quizzes win, and how many of their answers count as right.
void prepare(Realm& realm, const Value& ask)
{
    const Player player = realm.player(rt::toText(ask["uid"]));
    for (const rules::Workshop& shop : rules::workshops)
        if (ask.has("exp")) player.main().ensure(shop.record).set("exp", ask["exp"]);
    for (const rt::Key luck : {"quizKind", "quizRight"})
        if (ask.has(luck)) player.hidden().set(luck, ask[luck]);
}

} // namespace

extern const Feature workshops;
const Feature workshops{
    .name = "workshops",
    .commands = {{NetCCmdType::DRUG_MAKE, &work<rules::FURNACE>}, {NetCCmdType::WINE_MAKE, &work<rules::BREWERY>}},
    .verbs = {{"workshops", &prepare}}};

} // namespace server
