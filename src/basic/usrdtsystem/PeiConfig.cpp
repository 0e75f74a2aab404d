#include "basic/usrdtsystem/PeiConfig.h"

#include "basic/ApplicationConfigure.h"
#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/rules/Recharge.h"
#include "runtime/value/Sort.h"
#include "utils/Channel.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

namespace recharge = rules::recharge;
using rt::Value;

recharge::Buyer buyer()
{
    return {rt::record({{"game", ApplicationConfigure::GAME_TYPE},
                        {"source", Channel::source()},
                        {"ver", ApplicationConfigure::CLIENT_VER},
                        {"language", ApplicationConfigure::LANGUAGE},
                        {"server", UserData::serverId()},
                        {"payType", Channel::sourceObj()["platFormType"].orElse(nullptr)},
                        {"plantform", ApplicationConfigure::PLANT_FORM}}),
            mainBlock()["any"]};
}

Value table(const rt::Key& name) { return Configures::getConfigure(name, PeiConfig::NAME); }
Value itemOf(const rt::Key& id) { return id ? table(recharge::ITEMS)[id] : Value(); }

rt::Key forCountry(std::string_view field)
{
    const std::string country = rules::textOrEmpty(Channel::sourceObj()["country"]);
    return rt::textOf(field, country.empty() ? "" : "_", country);
}

Value priceOf(const Value& item) { return item[forCountry("price")].orFalsy(item["price"]); }

void putHeaviestFirst(std::vector<Value>& rows)
{
    rt::sortBy(rows, [](const Value& row) { return rt::finiteOr(row["weight"], 0); }, rt::Order::falling);
}

bool isWithinDays(const Value& rule)
{
    const GTimer& timer = GTimer::instance();
    const auto stampOf = [&](const char* day) { return timer.getTimeStampFromLocalDtStr(rt::toText(rule[day])); };
    return (!rule["startDay"].truthy() || timer.getTimeStamp() >= stampOf("startDay")) &&
           (!rule["endDay"].truthy() || timer.getTimeStamp() <= stampOf("endDay"));
}

// Its rules either show it or hide it, when all of them hold.
bool isShown(const recharge::Buyer& buyer, const Value& bag)
{
    bool allHold = true;
    for (const Value rule : bag["ruleList"].items())
        allHold = allHold && buyer.holds(rule["item"]) && isWithinDays(rule);
    return bag.isRecord() && allHold == (rt::toInt(bag["listType"]) == 1);
}

Value textsOf(const recharge::Buyer& buyer, const Value& item)
{
    std::vector<Value> bags;
    for (const Value id : item["bagList"].items())
        if (const Value bag = table(recharge::BAGS)[id]; isShown(buyer, bag)) bags.push_back(bag);
    putHeaviestFirst(bags);
    const Value texts = rt::array();
    for (const Value& bag : bags)
        texts.push(bag["comm"]);
    return texts;
}

} // namespace

// --- The catalogue

Value PeiConfig::getPayList()
{
    const recharge::Buyer player = buyer();
    std::vector<Value> items;
    for (const auto& [id, item] : table(recharge::ITEMS).entries()) {
        if (!player.isOffered(item)) continue;
        item.set("showPrice", rt::textOf(item[forCountry("Symbol0")].orElse(""), priceOf(item),
                                         item[forCountry("Symbol1")].orElse("")));
        item.set("key", id);
        item.set("bagListArr", textsOf(player, item));
        item.set("iconPath", LocalResPath::getPayIconPath(rules::textOrEmpty(item["iconUrl"])));
        items.push_back(item);
    }
    putHeaviestFirst(items);
    list_.clear();
    for (const Value& item : items)
        list_.push(item);
    return list_;
}

std::string PeiConfig::getMainBody(const rt::Key& itemId) const
{
    std::string body;
    for (const Value item : list_.items())
        for (int i = 0; item["key"] == itemId.text() && i < item["bagListArr"].size(); ++i)
            body += rt::textOf(i + 1, ".", item["bagListArr"][i], " ");
    return body;
}

double PeiConfig::getPrice(const rt::Key& itemId) { return rt::finiteOr(itemOf(itemId)["price"], 0); }

double PeiConfig::getPriceByCountry(const rt::Key& itemId) { return rt::finiteOr(priceOf(itemOf(itemId)), 0); }

std::string PeiConfig::getName(const rt::Key& itemId) { return rules::textOrEmpty(itemOf(itemId)["name"]); }

std::string PeiConfig::txtFilter(std::string_view text)
{
    std::string plain = rt::replaceAll(text, "+", " ");
    for (;;) {
        const auto open = plain.find('<'), close = plain.find('>');
        if (close == std::string::npos || close < open) return plain;
        plain.erase(open, close - open + 1);
    }
}

// --- Conditions

bool PeiConfig::compare(const Value& triple) { return buyer().holds(triple); }

Value PeiConfig::getValue(std::string_view key, std::string_view function, const Value& argument)
{
    return buyer().valueOf(key, function, argument);
}

} // namespace game
