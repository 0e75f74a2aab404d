#include "basic/usrdtsystem/UMoneyFoodEtc.h"

#include "basic/GameShell.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "basic/usrdtsystem/rules/records/ThingRecord.h"
#include "manager/TalkingDataManager.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr int block = 9, noCap = std::numeric_limits<int>::max();
const Key gameMoney{GRwdCost::ID_GAME_MONEY}, food{GRwdCost::ID_FOOD}, ordinary{GRwdCost::ID_USER_MONEY},
    recharged{GRwdCost::ID_USER_MONEY_REAL};

// The parts of gold, with the reasons that analytics is given.
const struct
{
    Key key;
    const char *gain, *loss;
} goldParts[] = {{ordinary, "get", "cost"}, {recharged, "getReal", "costReal"}};

// Where something is got.
struct Way
{
    enum From
    {
        HERE,
        WORLD_MAP,
        MAIN_WINDOW
    };
    From from;
    const char* screen;
    int tabIndex = -1;
};
constexpr Way goldShop{Way::WORLD_MAP, "Shop", 1}, copperShop{Way::WORLD_MAP, "Shop", 0},
    treasure{Way::HERE, "TongqianBaocang"}, recharge{Way::WORLD_MAP, "PayList"},
    guild{Way::MAIN_WINDOW, "GangMainWindow"}, draw{Way::WORLD_MAP, "liubozhengxiong"};

int held(const Key& key) { return rt::toInt(mainBlock()[key]); }

void record(const Key& key) { UsrDtSystem::instance().setDtChanged(block, held(key), key); }

bool refuses(std::int64_t left, std::string_view operation, int logicIndex)
{
    if (left < 0)
        UsrDtSystem::instance().reportErrorLog(logicIndex, rt::textOf(operation, " inlegal !!!"),
                                               rt::textOf("numLeft = ", left));
    return left < 0;
}

int change(const Key& key, int offset, int cap, std::string_view operation, int logicIndex)
{
    const int before = held(key);
    const auto wanted = std::int64_t(before) + offset;
    if (refuses(wanted, operation, logicIndex)) return 0;
    UsrDtSystem::instance().setUsrPathData(std::min<std::int64_t>(wanted, cap), block, key);
    record(key);
    return held(key) - before;
}

bool askIfOver(std::int64_t total, int cap, const Key& text, const UMoneyFoodEtc::Action& action)
{
    if (total <= cap) return false;
    GameShell::showConfirmMsg(ConLanguageBase::getLanguage(text), UMoneyFoodEtc::NAME, {.chosen = action});
    return true;
}

GameShell::Choice leadTo(const Way& way, const char* tag = "btn_goto")
{
    const auto go = [&way] {
        if (way.from == Way::WORLD_MAP) GameShell::backToCustSection("worldMap");
        if (way.from == Way::MAIN_WINDOW) GameShell::backToGameMainWindow();
        const Value parameter = way.tabIndex < 0 ? rt::record() : rt::record({{"type", 0}, {"tabIndex", way.tabIndex}});
        GameShell::showSection(way.screen, parameter, UMoneyFoodEtc::NAME);
    };
    return {tag, rt::handler(&UMoneyFoodEtc::instance(), go)};
}

} // namespace

void UMoneyFoodEtc::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
    lastGold_ = {held(ordinary), held(recharged)};
}

bool UMoneyFoodEtc::doUsrChangeIfRelated(const DataChange& change)
{
    if (!changesMainBlock(change)) return false;
    for (std::size_t i = 0; i < lastGold_.size(); ++i) {
        const auto& [key, gain, loss] = goldParts[i];
        if (!change.value.has(key)) continue;
        const int difference = held(key) - std::exchange(lastGold_[i], held(key));
        TalkingDataManager::instance().onReward(std::abs(difference), difference > 0 ? gain : loss);
    }
    return std::ranges::any_of(std::array{gameMoney, food, ordinary, recharged},
                               [&](const Key& key) { return change.value.has(key); });
}

int UMoneyFoodEtc::getGameMoney() const { return mainBlock().gameMoney(); }

int UMoneyFoodEtc::getFood() const { return mainBlock().food(); }

int UMoneyFoodEtc::getUserMoney() const { return mainBlock().gold(); }

int UMoneyFoodEtc::getUserMoneyReal() const { return held(recharged); }

// --- Changing

int UMoneyFoodEtc::changeGameMoney(int numOffset, int logicIndex)
{
    return change(gameMoney, numOffset, rules::gameMoneyCap(clientTables(), mainBlock()), "changeGameMoney",
                  logicIndex);
}

int UMoneyFoodEtc::changeFood(int numOffset, int logicIndex)
{
    return change(food, numOffset, rules::foodCap(clientTables(), mainBlock()), "changeFood", logicIndex);
}

int UMoneyFoodEtc::changeUserMoney(int numOffset, int logicIndex)
{
    const int before = getUserMoney(), ordinaryBefore = held(ordinary);
    if (refuses(std::int64_t(before) + numOffset, "changeUserMoney", logicIndex)) return 0;
    if (numOffset > 0) {
        uDtBase->setUsrPathData(rules::saturated(double(ordinaryBefore) + numOffset), block, ordinary);
    } else {
        mainBlock().spendGold(-numOffset);
        record(recharged);
        if (held(ordinary) != ordinaryBefore) record(ordinary);
    }
    return getUserMoney() - before;
}

int UMoneyFoodEtc::changeUserMoneyReal(int numOffset, int logicIndex)
{
    const int made = change(recharged, numOffset, noCap, "changeUserMoneyReal", logicIndex);
    if (made < 0) uAny->doAny("userMoneyCost", -made);
    return made;
}

int UMoneyFoodEtc::addUserMoneyReal(int numOffset, int logicIndex)
{
    return change(recharged, numOffset, noCap, "addUserMoneyReal", logicIndex);
}

// --- Overflowing

bool UMoneyFoodEtc::isOverFlowIfGameMoneyGot(std::int64_t inGameMoney, const Action& sureForceDoAct) const
{
    return askIfOver(getGameMoney() + inGameMoney, rules::gameMoneyCap(clientTables(), mainBlock()),
                     "gameMoneyOverFlowForceDoAction", sureForceDoAct);
}

bool UMoneyFoodEtc::isOverFlowIfFoodGot(std::int64_t inFood, const Action& sureForceDoAct) const
{
    return askIfOver(getFood() + inFood, rules::foodCap(clientTables(), mainBlock()), "foodOverFlowForceDoAction",
                     sureForceDoAct);
}

bool UMoneyFoodEtc::isOverFlowIfRwdGot(const Value& rwdArr, const Action& sureForceDoAct) const
{
    const auto sumOf = [&](const Key& id) {
        std::int64_t sum = 0;
        for (const rules::ThingRecord part : rwdArr.items())
            if (part.type() == GRwdCost::TYPE_WEALTH && part.id() == id.text()) sum += part.num();
        return sum;
    };
    const auto inFood = sumOf(food), inGameMoney = sumOf(gameMoney);
    return (inFood && isOverFlowIfFoodGot(inFood, sureForceDoAct)) ||
           (inGameMoney && isOverFlowIfGameMoneyGot(inGameMoney, sureForceDoAct));
}

// --- Leading on

void UMoneyFoodEtc::tryGotoShopAndGetGameMoney(const std::string& askMsg) const
{
    GameShell::showChoiceMsg(askMsg, NAME, leadTo(treasure, "btn_baocang"), leadTo(goldShop));
}

void UMoneyFoodEtc::tryGotoShopAndGetFood(const std::string& askMsg) const
{
    GameShell::showConfirmMsg(askMsg, NAME, leadTo(copperShop));
}

void UMoneyFoodEtc::tryGotoPayAndGetUserMoney(const std::string& askMsg) const
{
    GameShell::showConfirmMsg(askMsg, NAME, leadTo(recharge));
}

void UMoneyFoodEtc::tryGotoGangAndGangMoney(const std::string& askMsg) const
{
    GameShell::showConfirmMsg(askMsg, NAME, leadTo(guild));
}

void UMoneyFoodEtc::tryGotoLiuBoGameAndGetLiuBoMoney(const std::string& askMsg) const
{
    GameShell::showConfirmMsg(askMsg, NAME, leadTo(draw));
}

} // namespace game
