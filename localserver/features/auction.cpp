// The auctions, each under the general who hosts it, in an area that nobody sees:
//
//     {info: what the bidders are told, rivals: [{uid, limit, isAnonymous}], due: when one of them bids or else
//      the round ends, watchers: {uid: when he last asked}}
//
// A round begins when somebody asks about it. The residents' bids are worked out up to the present whenever it is
// looked at, so nothing is lost while the server is down.
#include "basic/usrdtsystem/rules/Auction.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/Notices.h"
#include "localserver/features/mail.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

using game::GRwdCost;
using game::rules::Auction;
using rt::Key;
using rt::Value;

constexpr auto area = "auctions";
constexpr int push = game::NetCCmdType::DO_ATV_ACTION;
constexpr int quietEnd = 60, watching = 120;                 // seconds
constexpr std::pair answering{30, 100}, pondering{150, 330}; // until a resident outbids a player, and another resident
constexpr double leastLimit = 0.6, greatestLimit = 1.15;     // of the lot's worth
constexpr int bidders = 12;                                  // among the first residents

class Hall
{
public:
    Hall(Realm& realm, const Key& host)
        : realm_(realm),
          host_(host),
          rules_{realm.content().tables().settings("atvList")[Auction::EVENT][host]},
          state_(realm.area(area).ensure(host))
    {
        if (!rules_.config.isRecord()) refuse(rt::textOf(host, " hosts no auction"));
    }

    // --- Time
    static bool isDue(const Value& state, std::int64_t now)
    {
        return state["due"].truthy() && rt::toInt64(state["due"]) <= now;
    }
    void catchUp()
    {
        const bool changes = isDue(state_, now_);
        while (isDue(state_, now_))
            rt::toInt64(state_["due"]) < rules_.endOfRound(info()) ? letAResidentBid() : knockDown();
        if (changes && state_["due"].truthy()) tellWatchers();
    }

    // --- A player
    void welcome(const Player& player)
    {
        catchUp();
        if (!state_["due"].truthy()) begin();
        state_.ensure("watchers").set(player.uid(), now_);
    }
    Value answer() const { return rt::record({{host_, rt::deepCopy(info())}}); }

    void take(Player& player, const Value& bid)
    {
        if (!state_["due"].truthy()) refuse("it is outside the hours", "refusal_over");
        if (bid["tarPropId"] != info()["saleProp"]["id"]) refuse("that is another lot", "refusal_otherLot");
        if (info()["curBidder"] == player.uid()) refuse("he leads already", "refusal_leadsAlready");
        if (steps().indexOf(double(wholeNumber(bid["bidPrice"])) - price()) < 0)
            refuse("that is not a step above the price", "refusal_otherPrice");
        player.deposit(money(rt::toInt(bid["bidPrice"])));
        player.eventRecord(Auction::EVENT).ensure(host_).set("bidPriceTime", now_);
        raise(player.uid(), rt::toInt(bid["bidPrice"]), bid["isAnonymous"].truthy(), now_);
        plan(now_, answering);
        tellWatchers(player.uid());
    }

private:
    Value info() const { return state_["info"]; }
    int round() const { return rt::toInt(info()["round"]); }
    int price() const { return rt::toInt(info()["curPrice"]); }
    Value steps() const { return rules_.steps(round()); }
    Value money(int amount) const
    {
        return rules_.isInGold(round()) ? GRwdCost::addUMoneyToParam(amount) : GRwdCost::addGMoneyToParam(amount);
    }
    std::optional<Player> leadingPlayer() const // residents neither pay nor get anything
    {
        const std::string uid = info()["curBidder"].text();
        return uid.empty() || Realm::isResident(uid) ? std::nullopt : std::optional(realm_.player(uid));
    }

    // Outside the hours there is only the day's beginning to tell.
    void begin()
    {
        const std::int64_t first = Clock::calendar.startOfDay(now_) + rules_.opensAt();
        state_.set("info", rt::record({{"atvTime", first}}));
        if (now_ < first || now_ >= first + rules_.rounds() * rules_.roundTime()) return;
        info().set("round", (now_ - first) / rules_.roundTime());
        const Value lot = rules_.config["saleArr"][round()], rivals = rt::array();
        info().set("saleProp", rolledPackage(realm_, lot["rwdId"])[0]);
        for (const char* field : {"curPrice", "lastPrice"})
            info().set(field, lot["opening"]);

        const int firstRival = rt::randomIndex(bidders);
        for (int count = 2 + rt::randomIndex(2); rivals.size() < count;) {
            const double limit = rt::toNumber(lot["worth"]) * std::lerp(leastLimit, greatestLimit, rt::random());
            rivals.push(rt::record({{"uid", realm_.resident((firstRival + rivals.size()) % bidders).uid()},
                                    {"limit", int(limit)},
                                    {"isAnonymous", rt::randomIndex(3) == 0}}));
        }
        state_.set("rivals", rivals);
        plan(rules_.startOfRound(info()), pondering);
        catchUp();
    }

    // What is due next: a resident's bid, or else the end of the round.
    void plan(std::int64_t from, std::pair<int, int> pause)
    {
        const std::int64_t end = rules_.endOfRound(info());
        const std::int64_t next = from + pause.first + rt::randomIndex(pause.second - pause.first);
        state_.set("due", next < end - quietEnd ? next : end);
    }

    void letAResidentBid()
    {
        const std::int64_t at = rt::toInt64(state_["due"]);
        const int least = price() + rt::toInt(steps()[0]), bold = price() + rt::toInt(steps()[1]);
        std::vector<Value> willing;
        for (const Value rival : state_["rivals"].items())
            if (rival["uid"] != info()["curBidder"] && rt::toInt(rival["limit"]) >= least) willing.push_back(rival);
        if (willing.empty()) return void(state_.set("due", rules_.endOfRound(info())));
        const Value rival = willing[std::size_t(rt::randomIndex(int(willing.size())))];
        const bool isBold = rt::toInt(rival["limit"]) >= bold && rt::randomIndex(2);
        raise(rival["uid"].text(), isBold ? bold : least, rival["isAnonymous"].truthy(), at);
        plan(at, pondering);
    }

    void raise(const std::string& uid, int to, bool isAnonymous, std::int64_t at)
    {
        if (auto beaten = leadingPlayer()) {
            tell(*beaten, "AuctionAtv_outbid");
            beaten->give(money(price()));
            showGain(*beaten, money(price()));
        }
        info().set("curBidder", uid);
        info().set("curPrice", to);
        info().set("isAnonymous", int(isAnonymous));
        info().set("timeStamp", at);
        info().set("bidTimes", rt::toInt(info()["bidTimes"]) + 1);
    }

    void knockDown()
    {
        state_.erase("due");
        auto winner = leadingPlayer();
        if (!winner) return;
        winner->countSpent(money(price()));
        tell(*winner, "AuctionAtv_won");
        sendMail(realm_,
                 {.to = winner->uid(),
                  .title = plainLine(*winner, "auctionMail_title"),
                  .text = plainLine(*winner, rules_.isInGold(round()) ? "auctionMail_gold" : "auctionMail_copper",
                                    rt::record({{"num", price()}})),
                  .rewards = rt::array({rt::deepCopy(info()["saleProp"])})});
    }

    void tell(const Player& bidder, const Key& textKey) const // wherever he is by now
    {
        notify(bidder, textKey, rt::record({{"name", rules_.config["salePropName"][round()]}}));
    }

    void tellWatchers(std::string_view except = {}) const
    {
        for (const auto& [uid, asked] : state_["watchers"].entries()) {
            if (now_ - rt::toInt64(asked) > watching)
                state_["watchers"].erase(uid);
            else if (uid.text() != except)
                realm_.player(uid.text()).signal(push, answer());
        }
    }

    Realm& realm_;
    const Key host_;
    const Auction rules_;
    const Value state_;
    const std::int64_t now_ = realm_.clock().seconds();
};

bool isQuestion(const Value& ask) { return ask["actType"] != int(Auction::BID); }

// {actType, data: {isAnonymous, tarPropId, bidPrice}} -> {host: info}. A refused bid is answered with that too.
Value act(Player& player, const Value& ask, const Key& missId)
{
    const Key host = player.realm().content().table("storyConfigMerge")[missId]["genIcon"].text();
    try {
        requireRunning(player, missId);
    } catch (const Refusal&) { // a page that is still open goes on asking: it hears of a day that is long over
        return rt::record({{host, rt::record({{"atvTime", 0}})}});
    }
    Hall hall(player.realm(), host);
    hall.welcome(player);
    if (isQuestion(ask)) return hall.answer();
    answeringRefusal([&] { hall.take(player, ask["data"]); },
                     [late = player, host]() mutable {
                         Hall now(late.realm(), host);
                         now.welcome(late);
                         late.signal(push, now.answer());
                     });
    return hall.answer();
}

void keepTime(Player& player)
{
    Realm& realm = player.realm();
    for (const auto& [host, state] : realm.peek(area).entries())
        if (Hall::isDue(state, realm.clock().seconds())) Hall(realm, host).catchUp();
}

} // namespace

extern const Feature auction;
const Feature auction{.name = "auction",
                      .second = &keepTime,
                      .events = {{.name = Auction::EVENT, .act = &act, .mayComeLate = &isQuestion, .push = push}}};

} // namespace server
