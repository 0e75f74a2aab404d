/*
 * Tells what a player can claim today from the roll call and the divination. Both classes take the
 * settings and the player's record of their event when they are constructed, and only read them
 * here. In the divination, gold and copper each have a window of time, which stateOf() turns into
 * a state; the relief builds on the state of the copper.
 */
#include "basic/usrdtsystem/rules/DailyRewards.h"

#include "basic/usrdtsystem/rules/Wealth.h"

namespace game::rules {

using rt::Key;
using rt::Value;

// --- The roll call

RollCall::RollCall(const Standing& player)
    : settings(player.tables.settings("atvList")[EVENT]),
      record(player.main().event(EVENT)),
      today(player.calendar.daysBetween(player.now, rt::toInt64(record["startTime"])))
{}

Value RollCall::trainingOf(const Value& id) const
{
    // A falsy id finds nothing, so a missing id cannot match an entry that lacks one as well.
    for (const Value training : settings["trains"].items())
        if (id.truthy() && training["id"] == id) return training;
    return {};
}

int RollCall::signedDays() const
{
    int count = 0;
    for (int day = 0; day < days(); ++day)
        count += isSigned(day);
    return count;
}

// Before the event has a startTime, `today` is no usable index, so that is asked first.
bool RollCall::canDianMao() const { return !record["startTime"].truthy() || record["trainArr"][today] != 1; }

// --- The divination

Divination::Divination(const Standing& player)
    : player(player),
      settings(player.tables.settings("atvList")[EVENT]),
      record(player.main().event(EVENT))
{}

Divination::Window Divination::goldWindow() const
{
    const std::int64_t from = rt::toInt64(record["normalRewardTime"]);
    return {from, from + setting("normalLingquTime")};
}

Divination::State Divination::goldState() const { return stateOf("normalRewardTime", "lastLingqu", goldWindow()); }

int Divination::plainGold() const
{
    const int byLevel = rt::toInt(vipValue(player.tables, "jpsxBuHuo", vipLevel(player.tables, player.main())));
    return byLevel > 0 ? byLevel : setting("normalReward");
}

Divination::Window Divination::copperWindow() const
{
    // The copper can be claimed only after its cooling time: begun at 1000 with 600 to cool and
    // 300 to claim, the window runs from 1600 to 1900.
    const std::int64_t from = rt::toInt64(record["tongqianStartTime"]) + setting("tongqianCoolTime");
    return {from, from + setting("tongqianLingquTime")};
}

Divination::State Divination::copperState() const
{
    return stateOf("tongqianStartTime", "isTongqianLingqu", copperWindow());
}

Divination::State Divination::reliefState() const
{
    // While copper is waiting or claimable, that state is passed on. After that IDLE means that a
    // new relief may begin, and NOT_ALLOWED that the player has too much money or has used up
    // today's number.
    if (copperState() != IDLE) return copperState();
    // A limit of 0 or less in the settings falls back to the usual one.
    const auto limit = [&](const Key& key, int usual) { return setting(key) > 0 ? setting(key) : usual; };
    const bool isRich = player.main().gameMoney() >= limit("minTongqian", 1'000'000);
    return isRich || player.deeds().today(RELIEFS) >= limit("LingquTongqianMaxTimes", 5) ? NOT_ALLOWED : IDLE;
}

double Divination::factor(const Key& key) const
{
    // The privilege can only raise the factor; a setting below 1 is lifted to 1.
    return player.main().privilege(PRIVILEGE).truthy() ? std::max(rt::finiteOr(settings[key], 1), 1.0) : 1;
}

Divination::State Divination::stateOf(const Key& begun, const Key& claimed, const Window& window) const
{
    // Both ends of the window are claimable. A claimed mark gives IDLE whatever the time, so it
    // has to be cleared before another round can show.
    if (rt::toInt64(record[begun]) <= 0 || record[claimed].truthy() || player.now > window.until) return IDLE;
    return player.now < window.from ? WAITING : CLAIMABLE;
}

} // namespace game::rules
