// The lives of generals: entering a battle of a biography.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Biographies.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Feature.h"
#include "localserver/features/biography.h"
#include "localserver/features/training.h"

#include <map>

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

// The battle of his king is open once, to who has won the usual one, and counts against no limit.
void requireTurnToday(const Player& player, const Key& batId, bool isKingFight)
{
    const auto& tables = player.tables();
    // Reads his record of this battle; the test here only compares today's counts and raises none
    // of them.
    const Value progress = player.block(7)["biographyV1"]["bioBatRd"][batId], settings = tables.settings("biography");
    const bool isWon = progress["f"].truthy();
    // The three cases exclude each other: a fight for the king never reaches the daily counts, a
    // battle already won is held to the limit for repeats, and one not yet won to the limit for
    // new ones.
    if (isKingFight) {
        if (!isWon || progress["kingFtComplete"].truthy()) refuse("this is no battle for his king");
    } else if (isWon) {
        // Without a setting the limit is 5: a count of 4 still passes and a count of 5 is refused.
        if (player.today("bioBatRFTimes") >= rt::toInt(settings["bioBatDayRFTimesLmt"].orElse(5)))
            refuse("no more battles again today", "refusal_doneToday");
    } else {
        const bool isPrivileged = player.main().privilege("biographyExtCompNum").truthy();
        // The privilege adds to what his VIP level grants. With 3 from the level and 2 from the
        // privilege, a count of 4 passes and 5 is refused.
        const int most = rt::toInt(rules::vipValue(tables, "liezhuanDayTimes", player.vipLevel())) +
                         (isPrivileged ? rt::toInt(settings["tqExtComNumLmt"]) : 0);
        if (player.today("bioBatComNum") >= most) refuse("no more new battles today", "refusal_doneToday");
    }
}

// One for each of these ids, in their order, from either world.
std::map<int, Trainee> armyOf(Player& player, const Value& ask, const Value& ids)
{
    // Equal sizes, together with the refusal below of strangers and of a place taken twice, mean
    // that each place is filled once the loop ends.
    if (ask["gids"].size() != ids.size()) refuse("these are not its generals");
    // Keyed by place, so that iterating gives the order of ids whatever the order asked. For ids
    // A, B and gids B, A the places are 1 and 0, and A comes out first.
    std::map<int, Trainee> army;
    for (int i = 0; i < ids.size(); ++i) {
        const Trainee he(player, ask["gids"][i], rt::toText(ask["areas"][i]));
        const int place = ids.indexOf(he.record.id());
        if (place < 0 || army.contains(place)) refuse("these are not its generals");
        if (he.record.isAssistant()) refuse("an assistant cannot go by himself");
        if (he.number("grade") < rules::gradeForBiography(he.tables, he.cfg))
            refuse("his grade is too low", "refusal_levelLow");
        army.emplace(place, he);
    }
    return army;
}

// The checks made here and in armyOf() all stand before the payment, so a battle that they refuse
// costs him nothing.
void payAndBegin(Player& player, const Value& ask)
{
    const auto& tables = player.tables();
    const Key bioId = rules::keyOf(ask["bioId"]), batId = rules::keyOf(ask["batId"]);
    const Value life = tables.table("biography")["bio"][bioId], battle = rules::biographyBattles(tables)[batId];
    const bool isKingFight = ask["type"] == 1;
    if (!battle.isRecord() || !life["relatedId"].isArray() || life["relatedId"].indexOf(batId) < 0)
        refuse("no such battle");
    if (life["lock"] == 1 || battle["lock"] == 1) refuse("it is locked");
    requireTurnToday(player, batId, isKingFight);

    // A list of his own, since the next line may replace an entry and the battle's table has to
    // stay as it is.
    const Value ids = battle["fixedGen"].slice(0);
    // For his king the hero of the biography makes way: fixedGen {bioId, X} becomes {customKingId,
    // X}, and armyOf() then demands the king in that place. A hero who is not in the list changes
    // nothing.
    if (const int chief = ids.indexOf(bioId); isKingFight && chief >= 0) ids.set(chief, rules::customKingId);
    std::vector<Key> keys;
    std::vector<rules::Entrant> army;
    for (const auto& [place, he] : armyOf(player, ask, ids)) {
        keys.push_back(he.key);
        army.push_back({he.record.id(), he.cfg});
    }
    player.pay(rules::entryCost(tables, batId, bioId, army, isKingFight).list());
    beginBattle(player, batId, keys, isKingFight);
}

// {bioId, batId, areas, gids, type 1 with his king} -> {type 0, or -1 when it is refused}
void enterBattle(Player& player, const Value& ask)
{
    // The lambda holds a copy of the player, and is mutable so that it can signal through that
    // copy.
    const auto answer = [player](int type) mutable {
        player.signal(NetCCmdType::DO_BIOGRAPHY_ACTION, rt::record({{"type", type}}));
    };
    answeringRefusal([&] { payAndBegin(player, ask); }, std::bind_front(answer, -1));
    std::bind_front(answer, 0)();
}

// Covers each battle of all biographies, as {batId: {fightPow: {average}}}, and answers under the
// same command as the request.
void recommendPower(Player& player, const Value&)
{
    const Value all = rt::record();
    for (const auto& [batId, battle] : rules::biographyBattles(player.tables()).entries())
        all.ensure(batId, "fightPow").set("average", recommendedPower(player.realm(), batId));
    player.signal(NetCCmdType::DO_FIGHT_POW_RECMD_ACTION, rt::record({{"biographyFight", all}}));
}

} // namespace

// A const at namespace scope is private to its source file unless it is first declared extern;
// without this line no other file could link to it.
extern const Feature lives;
const Feature lives{.name = "lives",
                    .commands = {{NetCCmdType::DO_BIOGRAPHY_ACTION_V1, &enterBattle},
                                 {NetCCmdType::DO_FIGHT_POW_RECMD_ACTION, &recommendPower}}};

} // namespace server
