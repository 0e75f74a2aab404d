// How the campaign knows that a use has had its effect.
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "runtime/value/Merge.h"
#include "tests/play/campaign/Campaign.h"

#include <iostream>

using namespace game;
using rt::Value;

namespace {

constexpr const char *blocks[] = {"3", "4", "7", "9"}, *purses[] = {"gameMoney", "food", "userMoney"};

void add(const Value& sums, const rt::Key& key, double amount) { sums.set(key, rt::finiteOr(sums[key], 0) + amount); }

// All that can be measured, each under the first word of its name.
Value stock()
{
    const Value all = rt::deepCopy(mainBlock()), goods = all.ensure("goods");
    for (const char* block : blocks)
        all.set(block, rt::deepCopy(UserData::getPersonalData(block)));
    for (const char* purse : purses)
        goods.set(purse, all[purse]);
    for (const Value item : all["3"]["props"].items()) {
        add(goods, item["id"].text(), rt::toInt(item["num"]));
        if (item["data"].isRecord()) all.ensure("marks").set(item["id"].text(), item["data"]);
    }
    for (const auto& [id, num] : all["3"]["genPieces"].entries())
        add(goods, "pieces" + id.text(), rt::toInt(num));
    for (const rt::Key& area : {UserData::pveKey(), UserData::pvpKey()}) {
        const Value records = UserData::getAreaData(area, "roles")["uR" + UserData::uid()];
        for (const auto& [key, record] : records.entries()) {
            if (!record.isRecord()) continue;
            const int power = rules::fightPower(clientTables(), record, records, Campaign::now());
            rt::merge(all.ensure(record["id"].text()), rt::deepCopy(record)); // a recruit may be his double
            all[record["id"].text()].set("power", power);
            add(all, "power", power);
            add(goods, "generals", 1);
        }
    }
    all.set("cities", UCityList::instance().getUsrCityNum());
    all.set("sharedCities", UCityList::instance().getCityNum(UserData::pvpKey(), UserData::uid()));
    all.set("account", UserData::account());
    all.set("wars", UPvpArea::instance().getXuanZhanTimes());
    all.set("world", rt::deepCopy(UserData::getAreaData(UserData::pveKey(), "citys")));
    return all;
}

Value valueAt(const Value& stock, const std::string& path)
{
    Value value = stock["goods"].has(path) ? stock["goods"] : stock;
    for (const std::string& key : rt::split(path, "."))
        value = value[key];
    return value;
}

double amountOf(const Value& value)
{
    return value.isArray() || value.isRecord() ? value.size() : rt::finiteOr(value, 0);
}

bool isMore(const Value& before, const Value& after) { return amountOf(after) > amountOf(before); }
bool isLess(const Value& before, const Value& after) { return amountOf(after) < amountOf(before); }
bool isOther(const Value& before, const Value& after) { return !rt::deepEquals(before, after); }
bool holdsMore(const Value& before, const Value& after)
{
    for (const auto& [key, amount] : after.entries())
        if (isMore(before[key], amount)) return true;
    return false;
}

} // namespace

void Campaign::enterMeasures()
{
    for (const auto& [name, test] : {std::pair{"more", &isMore}, {"less", &isLess}, {"other", &isOther}})
        PlayScript::add(name, 1, [this, test = test](auto&, const Words& words) { expectChange(words[0], test); });
    PlayScript::add("gains", 0, [this](auto&, const Words&) { expectChange("goods", &holdsMore); });
    PlayScript::add("print changes", 0, [this](auto&, const Words&) { // for who writes a paragraph
        std::cout << rt::json::write(rt::difference(before_, stock())) << std::endl;
    });
}

void Campaign::beginUse() { before_ = stock(); }

void Campaign::expectChange(const std::string& what, bool (*isAsAsked)(const Value&, const Value&))
{
    constexpr int patience = 150;
    const Value before = valueAt(before_, what);
    if (!until([&] { return isAsAsked(before, valueAt(stock(), what)); }, patience))
        throw rt::Error(
            rt::textOf("it was ", rt::json::write(before), " and is ", rt::json::write(valueAt(stock(), what))));
}
