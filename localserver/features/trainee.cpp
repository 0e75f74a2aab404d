// One general, for all the features that raise him.
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "localserver/features/generals.h"
#include "localserver/features/training.h"

namespace server {

namespace rules = game::rules;
using game::GRwdCost;
using rt::Value;

Trainee::Trainee(Player& player, const Value& genKey, const std::string& area)
    : player(player),
      tables(player.tables()),
      now(player.now()),
      area(area),
      key(rt::toText(genKey)),
      record(ownGeneral(player, rt::record({{"genArea", area}, {"genKey", genKey}}))),
      cfg(rules::configOf(tables, record))
{}

Trainee Trainee::of(Player& player, const Value& ask) { return {player, ask["genKey"], rt::toText(ask["genArea"])}; }

std::string Trainee::name() const
{
    return record.givenName().empty() ? rt::textOf(cfg["xing"], cfg["ming"]) : record.givenName();
}

bool Trainee::holdsOffice() const { return rules::holdsPost(player.realm().area(area).city(record.city()), key); }

rules::Stamina Trainee::stamina() const { return rules::staminaOf(tables, record, cfg, player.vipLevel(), now); }

// The seconds that have passed towards the next point stay his.
void Trainee::spendStamina(int points) const
{
    const rules::Stamina held = stamina();
    const auto passed = (now - rt::toInt64(record["tlLastTime"])) % rules::StaminaRules(tables).secondsPerPoint;
    record.set("tl", held.points - points);
    record.set("tlLastTime", held.points == held.cap ? now : now - passed);
}

void Trainee::payFor(const rules::Reset& reset, const Value& cost) const
{
    player.pay(cost);
    const Value spent = record.ensure("spent");
    spent.set(reset.counter, GRwdCost::getMixedParam(spent[reset.counter], cost));
}

void Trainee::refund(const rules::Reset& reset) const
{
    if (player.today(reset.counter) >= reset.timesADay.in(tables)) refuse("no more resets today", "refusal_doneToday");
    player.pay(rules::resetCost(tables, reset, player.bag().count(reset.itemId)));
    player.countToday(reset.counter);
    const Value spent = record.ensure("spent"), back = spent[reset.counter].orElse(rt::array());
    for (const Value part : back.items()) // rounded up, since he was promised so much
        part.set("num", (rt::toInt64(part["num"]) * rules::percentGivenBack + 99) / 100);
    handOut(player, back);
    spent.erase(reset.counter);
}

} // namespace server
