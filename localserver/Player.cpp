#include "localserver/Player.h"

#include "localserver/Stock.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/data/Base64.h"

namespace server {

using rt::Key;
using rt::Value;

std::string Player::serverKey() const { return rt::textOf("server", realm_->id()); }

std::string Player::pvpKey() const
{
    const Value name = block(4)["pvpData"]["areaName"];
    return name.truthy() ? rt::toText(name) : "pvpAllUser";
}

bool Player::sees(std::string_view area) const
{
    return area == personalKey() || area == worldKey() || area == serverKey() || area == pvpKey();
}

Value Player::block(int number) const { return realm_->area(personalKey()).ensure(rt::textOf(number)); }

Value Player::cities() const { return world().ensure("citys"); }

Value Player::generals() const { return world().ensure("roles", "uR" + uid_); }

std::string Player::name() const { return game::Base64::decodeString(rt::toText(block(9)["nickName"].orElse(""))); }

int Player::vipLevel() const
{
    const double points = rt::finiteOr(block(9)["vipIntegral"], 0);
    int level = 0;
    const Value needed = realm_->content().table("vipInfo")["vipIntegral"]["data"];
    while (level + 1 < needed.size() && points >= rt::toNumber(needed[level + 1]))
        ++level;
    return level;
}

namespace {
Value listOf(const Value& records) { return records.isArray() ? records : rt::array({records}); }

Stock stockOf(const Player& player)
{
    const Realm& realm = player.realm();
    return {player.block(9), player.block(3), realm.content().table("propCon"), realm.clock().seconds()};
}
} // namespace

void Player::pay(const Value& cost)
{
    const Stock stock = stockOf(*this);
    for (const Value part : listOf(cost).items())
        if (!stock.take(part)) refuse(rt::textOf("not enough ", part["id"]));
}

void Player::give(const Value& reward)
{
    const Stock stock = stockOf(*this);
    for (const Value part : listOf(reward).items())
        stock.add(part);
}

namespace {
// The counts of the day; yesterday's fall to 0 when they are first touched.
Value countsOfToday(const Player& player)
{
    const Clock& clock = player.realm().clock();
    const Value any = player.block(9).ensure("any"), day = any.ensure("day");
    const auto last = rt::toInt64(any["dayLastTime"].orElse(0));
    if (clock.dayOf(last) == clock.dayOf(clock.seconds())) return day;
    any.set("dayLastTime", clock.seconds());
    for (const auto& [key, count] : day.entries())
        day.set(key, 0);
    return day;
}
} // namespace

int Player::today(const Key& counter) const { return rt::toInt(countsOfToday(*this)[counter]); }

void Player::countToday(const Key& counter, int more)
{
    const Value day = countsOfToday(*this);
    day.set(counter, rt::toInt(day[counter]) + more);
}

void Player::signal(int number, Value value, std::string_view key)
{
    Push push{.number = number, .area = worldKey(), .uid = uid_};
    push.add(key.empty() ? rt::textOf(number) : std::string(key), std::move(value));
    realm_->add(std::move(push));
}

} // namespace server
