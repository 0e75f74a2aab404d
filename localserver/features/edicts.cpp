// The secret edicts. Each has a mission that starts by its terms as soon as the edict is taken.
#include "basic/usrdtsystem/rules/Edicts.h"

#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Feature.h"
#include "localserver/QuestEvents.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

using game::rules::Edicts;
using game::rules::keyOf;
using rt::Key;
using rt::Value;

Value anyOf(const Value& list) { return list[rt::randomIndex(list.size())]; }

// One of each difficulty that he has not carried out yet, and where there is a choice another than before. Nothing is
// paid for an empty list.
void refresh(Player& player, const Edicts& edicts, const Value& record)
{
    const Value offered = rt::array(), rewards = rt::array(), before = record["missArr"].orElse(rt::array());
    for (const Value difficulty : edicts.settings()["missDiffList"].items()) {
        const Value open = rt::array(), fresh = rt::array();
        for (const auto& [id, row] : edicts.table().entries()) {
            if (row["diff"] != difficulty || edicts.isComplete(id) || edicts.isTaken(id)) continue;
            (before.indexOf(id.text()) < 0 ? fresh : open).push(id);
        }
        if (!fresh.size() && !open.size()) continue;
        offered.push(anyOf(fresh.size() ? fresh : open));
        const Value tiers = player.realm().content().table("atvRwd")[Edicts::TIERS];
        rewards.push(anyOf(game::rules::tierAbove(tiers, rt::toNumber(difficulty))["rwdIdReal"]));
    }
    if (!offered.size() && edicts.completeNum() && !edicts.running()) { // after the last one, all come round again
        record.erase("missRd");
        return refresh(player, edicts, record);
    }
    if (edicts.refreshCosts()) {
        if (!offered.size()) refuseAloud("yidaizhao_missListLen0Prompt");
        player.pay(rolledPackage(player.realm(), edicts.refreshCostId().text()));
    }
    record.set("missArr", offered);
    record.set("missRwdArr", rewards);
    record.set("missArrRfLastTime", edicts.player.now);
}

void keepOffers(const Value& record, const std::function<bool(const Key& id)>& stays)
{
    if (!record["missArr"].isArray()) return;
    const Value offered = rt::array(), rewards = rt::array();
    for (int i = 0; i < record["missArr"].size(); ++i) {
        if (!stays(keyOf(record["missArr"][i]))) continue;
        offered.push(record["missArr"][i]);
        rewards.push(record["missRwdArr"][i]);
    }
    record.set("missArr", offered);
    record.set("missRwdArr", rewards);
}

void dropUnknown(const Edicts& edicts, const Value& record)
{
    for (const auto& [id, held] : record["missRd"].entries())
        if (!edicts.table().has(id)) record["missRd"].erase(id);
    keepOffers(record, [&](const Key& id) { return edicts.table().has(id); });
}

// Whenever he takes it, he begins anew.
void forgetMission(Player& player, const Key& missId)
{
    for (const char* root : {"mission", "ims"})
        if (player.main()[root].has(missId)) player.main()[root].erase(missId);
}

// {actType, missId}. Only the request to tidy up may come from a window that was never opened, and so without a
// mission.
Value act(Player& player, const Value& ask, const Key& eventMission)
{
    const Value record = player.eventRecord(Edicts::EVENT);
    const Edicts edicts(player.standing());
    const auto action = Edicts::Action(choiceAmong(ask["actType"], Edicts::ACT_TYPE_DEL_ERR_MISS_DATA + 1));
    if (action == Edicts::ACT_TYPE_DEL_ERR_MISS_DATA) return dropUnknown(edicts, record), Value();
    if (!eventMission) refuse("the event is not running", "refusal_over");
    if (action == Edicts::ACT_TYPE_REFRESH_MISSLIST) return refresh(player, edicts, record), Value();

    const Key id = keyOf(ask["missId"]), mission = keyOf(edicts.table()[id]["finishID"]);
    if (const auto obstacle = edicts.obstacleTo(action, id)) refuseAloud(*obstacle);
    const Value held = record.ensure("missRd", id);
    if (action == Edicts::ACT_TYPE_GET_MISS_RWD) {
        if (game::rules::Missions(edicts.player).isAborted(mission)) refuse("he has given up its mission");
        held.set("state", Edicts::YDZ_MISS_STATE_COMPLETE);
        keepOffers(record, [&](const Key& other) { return other != id; });
        payPrize(player, held["rwdId"]);
        return {};
    }
    if (action == Edicts::ACT_TYPE_GET_MISS) {
        held.set("state", Edicts::YDZ_MISS_STATE_GET);
        held.set("rwdId", edicts.offeredReward(id));
        record.set("getLastTime", edicts.player.now);
    } else {
        held.set("state", Edicts::YDZ_MISS_STATE_CANCEL);
    }
    forgetMission(player, mission);
    settleMissions(player);
    return {};
}

} // namespace

extern const Feature edicts;
const Feature edicts{.name = "edicts", .events = {{Edicts::EVENT, &act, {}, /*needsMission*/ false}}};

} // namespace server
