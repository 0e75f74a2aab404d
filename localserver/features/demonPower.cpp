// Demon power. A general who is offered up is gone for good, so all that the picker tests is tested again.
#include "basic/usrdtsystem/rules/DemonPower.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Terms.h"
#include "localserver/Feature.h"
#include "localserver/QuestEvents.h"
#include "localserver/features/generals.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using rt::Value;
using rules::DemonPower;

// The settings list "slots": [{generals, pieces}]. Nobody stands in two of them.
void renewSlots(const DemonPower& power, const Value& record)
{
    const Value generals = rt::array(), counts = rt::array(), exchanged = rt::array();
    for (const Value slot : power.settings()["slots"].items()) {
        const Value pool = slot["generals"];
        int choice = rt::randomIndex(pool.size());
        for (int tries = 0; tries < pool.size() && generals.indexOf(pool[choice]) >= 0; ++tries)
            choice = (choice + 1) % pool.size();
        generals.push(pool[choice]);
        counts.push(slot["pieces"]);
        exchanged.push(false);
    }
    record.set("showGenArr", generals);
    record.set("showNumArr", counts);
    record.set("getGenList", exchanged);
    record.set("refreshGenTime", power.player.now);
}

void offerUp(Player& player, const DemonPower& power, const rt::Key& genKey, DemonPower::Qualities wanted)
{
    const rules::GeneralRecord general = player.generals()[genKey];
    if (general.isA(rules::customKingId)) refuse("the ruler cannot be offered up");
    if (const char* why = obstacleToLeaving(player, genKey)) refuse(rt::textOf(genKey, " ", why), "refusal_hasToStay");
    const int quality = rt::toInt(rules::configOf(power.player.tables, general)["quality"]);
    if (!rules::isWithin(quality, wanted.least, wanted.most)) refuse(rt::textOf(genKey, " is of another quality"));
    noteInRoster(player, rules::Roster::DISMISSED, general["id"]);
    removeGeneral(player, player.generals(), genKey);
    power.record().set("yaoLi", power.getYaoLi() + rt::toInt(power.settings()["qltYaoLiArr"][quality]));
}

void refresh(Player& player, const DemonPower& power, const Value& ask)
{
    if (!power.canRefreshShowList()) refuse("no refresh is left today", "refusal_doneToday");
    offerUp(player, power, rules::keyOf(ask["genKey"]), DemonPower::forRefresh);
    power.record().set("refreshNum", power.refreshTimes() + 1);
    power.record().set("refreshTime", power.player.now);
    renewSlots(power, power.record());
}

void exchange(Player& player, const DemonPower& power, const Value& ask)
{
    const Value record = power.record();
    const int index = choiceAmong(ask["index"], record["showGenArr"].size());
    if (index > power.getMaxIndex()) refuse("the slot is locked", "refusal_notEarned");
    if (power.isExchanged(index)) refuse("the slot is exchanged", "refusal_claimed");
    offerUp(player, power, rules::keyOf(ask["genKey"]), DemonPower::forExchange);
    record["getGenList"].set(index, true);
    payOut(player, game::GRwdCost::addGenPieceToParam(record["showGenArr"][index].text(),
                                                      rt::toInt(record["showNumArr"][index])));
}

void takePrize(Player& player, const DemonPower& power)
{
    if (power.getYaoLiBi() < 1) refuse("his demon power is too weak", "refusal_notEarned");
    if (power.isPrize()) refuse("the final reward was taken", "refusal_claimed");
    power.record().set("prizeTime", power.player.now);
    payPrize(player, power.settings()["rwdId"]);
}

// {doType, index, genKey}
Value act(Player& player, const Value& ask, const rt::Key&)
{
    const Value record = player.eventRecord(DemonPower::EVENT);
    const DemonPower power(player.standing());
    const int action = choiceAmong(ask["doType"], DemonPower::PRIZE + 1);
    if (action == DemonPower::PRIZE)
        takePrize(player, power);
    else if (!power.hasSlotsOfToday())
        renewSlots(power, record); // and he gives nobody for yesterday's
    else if (action == DemonPower::REFRESH)
        refresh(player, power, ask);
    else if (action == DemonPower::EXCHANGE)
        exchange(player, power, ask);
    return {};
}

} // namespace

extern const Feature demonPower;
const Feature demonPower{.name = "demonPower", .events = {{DemonPower::EVENT, &act}}};

} // namespace server
