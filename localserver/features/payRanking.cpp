// The weekly rankings of recharges. While one runs its lists follow from the recharges of its days; afterwards they are
// settled once, with the prizes of all who are in them.
#include "basic/usrdtsystem/rules/PayRanking.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/records/GuildRecord.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/features/guilds.h"
#include "localserver/features/mail.h"
#include "localserver/features/recharge.h"
#include "runtime/value/Random.h"
#include "runtime/value/Sort.h"

namespace server {

namespace {

namespace rules = game::rules::payRanking;
using game::rules::Calendar;
using game::rules::keyOf;
using rt::Key;
using rt::Value;

// What the other players recharge in an edition, handed round among them from week to week.
constexpr const char* habits[]{"gold328", "gold128", "gold128", "gold68", "gold68", "gold68", "gold30",
                               "gold30",  "gold30",  "gold30",  "gold6",  "gold6",  "gold6",  "gold6"};
constexpr int mostDraws = 20; // for a prize that differs from the last

void rank(const Value& rows, int places)
{
    rt::sortBy(rows, [](const Value& row) { return row["pay"].number(); }, rt::Order::falling);
    while (rows.size() > places)
        rows.pop();
}

// One edition in the week of that moment.
class Edition
{
public:
    Edition(Realm& realm, const Key& id, std::int64_t now);

    bool isOver() const { return Clock::calendar.dayOf(now_) > lastDay_; }
    bool isPast() const { return rt::toInt64(seenBook()["week"]) > week(); } // an older program has played on since
    bool isSettled() const { return seenBook()["week"] == week() && seenBook()["lists"].isRecord(); }
    Value recharges() const { return rechargesOfDays(realm_, firstDay_, lastDay_); }
    void begin() const;
    Value lists() const;                          // {rank, gangRank}
    bool isAwaitedBy(const Player& player) const; // a prize is due to him or his guild, and he need not ask for it

    void claim(Player& player) const;
    void redraw(Player& player, const Value& entry, const Value& seen) const;
    void claimForGuild(Player& master) const;
    void withdrawLapsed(Player& player) const;

private:
    std::int64_t week() const { return Clock::calendar.weekOf(now_); }
    Value book() const { return realm_.hidden()["payRankings"][id_]; }
    Value seenBook() const { return realm_.peek("hiddenall")["payRankings"][id_]; } // only to be read
    Value presentLists() const;
    void settle() const;
    std::vector<Player> residentsToClaim() const; // masters whom nobody plays
    bool isOfThisWeek(const Value& record) const
    {
        return Clock::calendar.weekOf(rt::toInt64(record["hasPrizeTime"])) == week();
    }
    Value waitingPrizes(const Player& player) const;
    void post(const std::string& uid, const char* why, const Value& rewards) const;

    Realm& realm_;
    const Key id_;
    const Value config_;
    const std::int64_t now_;
    std::int64_t firstDay_, lastDay_;
};

Edition::Edition(Realm& realm, const Key& id, std::int64_t now)
    : realm_(realm),
      id_(id),
      config_(realm.content().tables().settings("atvList")[id]),
      now_(now)
{
    const Value weekDays =
        realm.content().table("storyConfigMerge")[id]["ruleObj"]["start_0"]["mainPar"]; // 1 is Monday
    const std::int64_t sunday = Clock::calendar.dayOf(now_) - Clock::calendar.weekDayIndex(now_) - 1;
    firstDay_ = sunday + rt::toInt(weekDays[0]);
    lastDay_ = sunday + rt::toInt(weekDays[weekDays.size() - 1]);
}

// --- The lists

Value Edition::lists() const
{
    begin();
    if (!isOver()) return presentLists();
    if (!isSettled()) settle();
    for (Player& master : residentsToClaim())
        claimForGuild(master);
    return rt::deepCopy(book()["lists"]);
}

// On its first day, or as soon after as anybody plays: these recharges count for the monthly rating, too, whose list is
// final when the month has turned.
void Edition::begin() const
{
    if (Clock::calendar.dayOf(now_) < firstDay_ || seenBook()["week"] == week()) return;
    realm_.hidden().ensure("payRankings").set(id_, rt::record({{"week", week()}}));
    const std::int64_t opening = firstDay_ * Calendar::day - Clock::calendar.offset;
    for (int index = 0; index < std::ssize(habits); ++index) {
        Player other = realm_.resident(index);
        // Unsigned, since the sum is below 0 in the first week of 1970.
        recharge(other, habits[(index + firstDay_ + week()) % std::size(habits)], opening);
    }
}

Value Edition::presentLists() const
{
    const Value players = rt::array(), guilds = rt::array(), sums = recharges();
    for (const auto& [uid, amount] : sums.entries())
        players.push(rt::record({{"name", uid}, {"pay", amount}}));
    for (const auto& [id, guild] : (config_["gangRank"].truthy() ? guildsOf(realm_) : rt::record()).entries()) {
        const Value members = rt::record();
        double total = 0;
        for (const auto& [uid, member] : game::rules::GuildRecord(guild).members().entries())
            if (sums.has(uid)) {
                members.set(uid, sums[uid]);
                total += sums[uid].number();
            }
        if (total) guilds.push(rt::record({{"name", id}, {"pay", total}, {"payList", members}}));
    }
    rank(players, rt::toInt(config_["prizeIndex"][config_["prizeIndex"].size() - 1]));
    rank(guilds, config_["showPeizeList"].size());
    return rt::record({{"rank", players}, {"gangRank", guilds}});
}

void Edition::settle() const
{
    const Value lists = presentLists();
    for (int place = 0; place < lists["rank"].size(); ++place) {
        const Value ids = rt::array(), drawn = rt::array();
        for (int tier = rules::tierOf(config_, place); tier < config_["prizeId"].size(); ++tier) {
            ids.push(config_["prizeId"][tier]);
            drawn.push(rolledPackage(realm_, config_["prizeId"][tier]));
        }
        const Player winner = realm_.player(lists["rank"][place]["name"].text());
        winner.main().ensure("atvList").set(
            id_, rt::record({{"prizeId", ids}, {"showPrizeArr", drawn}, {"hasPrizeTime", now_}}));
    }
    for (const Value guild : lists["gangRank"].items())
        guild.set("hasPrizeTime", now_);
    book().set("lists", lists);
}

std::vector<Player> Edition::residentsToClaim() const
{
    std::vector<Player> masters;
    const Value guilds = realm_.peek(realm_.serverKey())["gang"];
    for (const Value row : seenBook()["lists"]["gangRank"].items())
        if (const auto master = masterOf(guilds[keyOf(row["name"])]);
            Realm::isResident(master) && rules::isGuildPrizeWaiting(row))
            masters.push_back(realm_.player(master));
    return masters;
}

bool Edition::isAwaitedBy(const Player& player) const
{
    if (!isOver()) return false;
    if (isSettled()) return !residentsToClaim().empty();
    return (config_["gangRank"].truthy() && guildIdOf(player)) || recharges().has(player.uid());
}

// --- The prizes

Value Edition::waitingPrizes(const Player& player) const
{
    const Value record = player.main().event(id_);
    if (!isOver() || !rules::isPrizeWaiting(record) || !isOfThisWeek(record))
        refuse("no prize is waiting", "refusal_nothingWaits");
    return record;
}

// A prize can be had until the end of its week, and his client goes by the month.
void Edition::withdrawLapsed(Player& player) const
{
    const Value record = player.seenMain().event(id_);
    if (rules::isPrizeWaiting(record) && !isOfThisWeek(record)) player.main()["atvList"].erase(id_);
}

void Edition::claim(Player& player) const
{
    const Value record = waitingPrizes(player);
    record.set("prizeTime", std::max(now_, rt::toInt64(record["hasPrizeTime"]) + 1));
    const Value all = rolledPackage(realm_, config_["mustGet"][rules::tierOfEntry(config_, record, 0)]);
    for (const Value prize : record["showPrizeArr"].items())
        for (const Value reward : prize.items())
            all.push(rt::deepCopy(reward));
    payOut(player, all);
}

void Edition::redraw(Player& player, const Value& asked, const Value& seen) const
{
    const Value record = waitingPrizes(player);
    const int entry = wholeNumber(asked);
    if (record["prizeId"][entry].isNothing()) refuse("he has no such prize");
    const Value shown = record["showPrizeArr"][entry][0]["id"];
    if (seen.orElse(shown) != shown) return; // there is another by now
    player.pay(rolledPackage(realm_, rules::redrawCostOf(rules::tierOfEntry(config_, record, entry))));
    for (int draw = 0; draw < mostDraws; ++draw)
        if (const Value other = rolledPackage(realm_, record["prizeId"][entry]);
            other[0]["id"] != record["showPrizeArr"][entry][0]["id"])
            return record["showPrizeArr"].set(entry, other);
    refuse("that prize is always the same", "refusal_samePrize");
}

void Edition::post(const std::string& uid, const char* why, const Value& rewards) const
{
    if (!rewards.size() || Realm::isResident(uid) || !realm_.has(uid)) return;
    const Player player = realm_.player(uid);
    sendMail(
        realm_,
        {.to = uid, .title = plainLine(player, "payMail_title"), .text = plainLine(player, why), .rewards = rewards});
}

void Edition::claimForGuild(Player& master) const
{
    const Value guild = guildOf(master), rows = isSettled() ? book()["lists"]["gangRank"] : Value();
    int place = 0;
    while (place < rows.size() && rows[place]["name"] != guildIdOf(master).text())
        ++place;
    const Value row = rows[place], prizes = config_["showPeizeList"][place];
    if (!row.isRecord() || masterOf(guild) != master.uid() || !rules::isGuildPrizeWaiting(row))
        refuse("no guild's prize waits for him", "refusal_nothingWaits");
    row.set("prizeTime", std::max(now_, rt::toInt64(row["hasPrizeTime"]) + 1));

    const auto prize = [&](rules::GuildPrize whose) { return rolledPackage(realm_, prizes[int(whose)]); };
    for (const auto& [uid, member] : game::rules::GuildRecord(guild).members().entries()) {
        if (rt::toInt(member["score"]) < rt::toInt(config_["score"])) continue;
        const Value share = rules::hasPaidEnoughForAll(config_, place, row) ? prize(rules::FOR_ALL) : rt::array();
        if (const int gold = rules::extraGold(config_, place, row))
            share.push(game::GRwdCost::addUMoneyToParam(gold)[0]);
        post(uid.text(), "payMail_all", share);
    }
    const Value patrons = rt::array();
    for (const auto& [uid, amount] : row["payList"].entries())
        patrons.push(rt::record({{"name", uid}, {"pay", amount}}));
    post(patrons[rt::randomIndex(patrons.size())]["name"].text(), "payMail_lucky", prize(rules::FOR_THE_LUCKY));
    rank(patrons, 2);
    post(patrons[0]["name"].text(), "payMail_first", prize(rules::FOR_THE_FIRST));
    if (patrons.size() > 1) post(patrons[1]["name"].text(), "payMail_second", prize(rules::FOR_THE_SECOND));
    payOut(master, prize(rules::FOR_THE_MASTER));
}

// --- The event

// The last in which anybody played, before the lists of another one begin: its masters have claimed for their members,
// whether or not somebody was there to see it.
void settleLastWeek(Realm& realm)
{
    const Key weekPlayed{"payWeekPlayed"}; // its last second
    const std::int64_t last = rt::toInt64(realm.peek("hiddenall")[weekPlayed]),
                       present = Clock::calendar.startOf(Calendar::WEEK, realm.clock().seconds(), 1) - 1;
    if (last >= present) return;
    realm.hidden().set(weekPlayed, present);
    for (const Value type : realm.content().tables().settings("atvList")["PayAtvType"].items())
        if (const Edition edition(realm, keyOf(type["type0"]), last); last && !edition.isPast()) edition.lists();
}

// {doType, prizeIndex, prize: the id that he sees there}: always both lists, since the window keeps only what it was
// told last, and whose they are.
Value act(Player& player, const Value& ask, const Key& missId)
{
    settleLastWeek(player.realm());
    const Edition edition(player.realm(), rules::editionOf(missId.text()), player.now());
    edition.lists();
    switch (wholeNumber(ask["doType"])) {
    case rules::FETCH: break;
    case rules::CLAIM: edition.claim(player); break;
    case rules::CLAIM_FOR_GUILD: edition.claimForGuild(player); break;
    case rules::REDRAW: edition.redraw(player, ask["prizeIndex"], ask["prize"]); break;
    default: refuse("no such action of the ranking");
    }
    const Value lists = edition.lists();
    lists.set("missId", missId);
    return lists;
}

// Whoever has taken part, himself or by his guild, finds his prize before he asks for it, and none that he can no
// longer have.
void second(Player& player)
{
    settleLastWeek(player.realm());
    for (const Value type : player.tables().settings("atvList")["PayAtvType"].items()) {
        const Edition edition(player.realm(), keyOf(type["type0"]), player.now());
        edition.begin();
        edition.withdrawLapsed(player);
        if (edition.isAwaitedBy(player)) edition.lists();
    }
}

} // namespace

extern const Feature payRanking;
const Feature payRanking{.name = "payRanking", .second = &second, .events = {{rules::EVENT, &act}}};

} // namespace server
