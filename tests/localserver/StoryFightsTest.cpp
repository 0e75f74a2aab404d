// The fights of the story, each fought many times by the rules: whoever feasts his generals, as the story has taught
// him, wins them all with what it has given him. Whoever only heals them may be stopped by its last city.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Kings.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/fight/Choice.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "localserver/Arena.h"
#include "localserver/Campaign.h"
#include "localserver/Commands.h"
#include "localserver/Control.h"
#include "localserver/Missions.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "tests/runtime/io/Folders.h"

using namespace server;
using game::NetCCmdType;
using rt::Key;
using rt::Value;
namespace rules = game::rules;

namespace {

// The cities that a task of the story asks for, and what else one does, in verbs of localserver/Control.h.
constexpr std::pair<std::string_view, const char*> conquests[]{
    {"m1002", "cC4_6"}, {"m1004", "cC5_5"}, {"m1102", "cC5_6 cC3_5"}, {"m1104", "cC2_5 cC3_6"}, {"m1305", "cC5_4"},
    {"m1405", "cC5_3"}, {"m1804", "cC6_4"}, {"m1605", "cC7_4"},       {"m1704", "cC7_5"}};
constexpr std::pair<std::string_view, const char*> errands[]{
    {"m1106", R"({"deed": {"uid": "@", "key": "drinkWine"}})"},
    {"m1202",
     R"({"deed": {"uid": "@", "key": "recruit"}, "give": {"uid": "@", "rewards": [{"type": 301, "id": "g1009", "num": 1}]}})"},
    {"m1302", R"({"deed": {"uid": "@", "key": "niangjiu"}})"},
    {"m1402", R"({"give": {"uid": "@", "rewards": [{"type": 301, "id": "g1014", "num": 1}]}})"},
    {"m1602", R"({"deed": {"uid": "@", "key": "trialWin"}})"},
    {"m1802", R"({"guild": {"uid": "@"}})"}};

constexpr auto home = "cC4_5", lastCity = "cC7_5";
constexpr std::int64_t aMorning = 2'065'132'800; // a Monday's, so that no calendar makes a difference

struct Habit
{
    enum Fare // as the feast's command counts it
    {
        pills = 1,
        wineAndPills
    } fare;
    int fightsToAFeast;
};

struct Odds
{
    std::string fight;
    double won;                // of all times
    int ownPower, enemysPower; // added up
};

class Story : Folders
{
public:
    Story(const Habit& habit, int seed) : habit_(habit), seed_(std::uint64_t(seed))
    {
        rt::seedRandom(seed_);
        rt::File::setRoots(std::filesystem::canonical("/proc/self/exe").parent_path() / "../release/data", path);
        world_.emplace(allFeatures(), true, aMorning - std::time(nullptr));
        world_->clock.stop();
        realm_ = world_->realms.front().get();
        world_->act(*realm_, "joining", [&] {
            Player he = realm_->addPlayer();
            uid_ = he.uid();
            for (const Feature* feature : allFeatures())
                if (feature->join) feature->join(he);
        });
        const auto king = rules::defaultKing();
        send(NetCCmdType::DO_CREATE_CUST_GENERAL, rt::record({{"general", king.general},
                                                              {"yeWang", king.yeWang},
                                                              {"equip", king.equip},
                                                              {"xiaoYan", king.xiaoYan},
                                                              {"extNum", king.extNum}}));
    }

    // False when there is a city that he cannot take.
    bool play()
    {
        const Value chapters = realm_->content().table("chapterMiss")["list"];
        for (int index = 0; index < chapters.size(); ++index) {
            for (const Value row : chapters[index]["missList"].items())
                for (const Value id : row["missKeys"].items())
                    if (!playMission(std::string(id.text()))) return false;
            act([&](Player& he) { claimChapterPrize(he, index); });
        }
        return true;
    }

    std::vector<Odds> fights; // in order

private:
    Player player() const { return realm_->player(uid_); }
    bool owns(const Key& city) const { return player().cities()[city]["masterId"] == uid_; }

    void act(const std::function<void(Player&)>& deed)
    {
        Player he = player();
        if (!world_->act(*realm_, "story", [&] { deed(he); }))
            ADD_FAILURE() << rt::json::write(world_->journal.entries().slice(-1)[0]);
    }
    void send(int command, const Value& ask)
    {
        act([&](Player& he) { obey(allFeatures(), he, command, he.worldKey(), ask); });
    }

    // A task closes by itself.
    bool playMission(const std::string& id)
    {
        const Value config = realm_->content().table("storyConfigMerge")[id];
        if (game::ConMissionBase::isFight(rt::toInt(config["actionType"]))) fightFor(config["actionData"].text());
        for (const auto& [task, cities] : conquests)
            for (const std::string& city : task == id ? rt::split(cities, " ") : std::vector<std::string>())
                if (!take(city)) return false;
        for (const auto& [task, errand] : errands)
            if (task == id) control(*world_, rt::json::parse(rt::replaceAll(errand, "@", uid_)));
        act([&](Player& he) {
            if (id == "m1702") he.cities()[home].set("lv", 1);
            settleMissions(he);
            if (he.block(9)["mission"][id]["running"].truthy()) completeMission(he, id);
        });
        return true;
    }

    // --- Whom he sends

    std::vector<Key> strongestFirst(const Value& city = {}) const
    {
        const Value own = player().generals();
        std::vector<std::pair<int, Key>> all;
        for (const auto& [key, general] : own.entries())
            if (city.isNothing() || general["cityId"] == city)
                all.emplace_back(-rules::fightPower(realm_->content().tables(), general, own, player().now()), key);
        std::ranges::sort(all, {}, &std::pair<int, Key>::first);
        std::vector<Key> keys;
        for (const auto& [power, key] : all)
            keys.push_back(key);
        return keys;
    }

    void prepare()
    {
        constexpr int fewestGuests = 5, sleepSeconds = 100 * 60;
        if (prepared_++ % habit_.fightsToAFeast) return;
        auto guests = strongestFirst();
        guests.resize(std::min<std::size_t>(guests.size(), fewestGuests));
        send(NetCCmdType::DO_DYQC_WINE,
             rt::record({{"gids", rt::array({guests.begin(), guests.end()})}, {"cmdType", int(habit_.fare)}}));
        world_->clock.advance(sleepSeconds);
    }

    Value teamOf(int most, const Value& city = {}, const Value& needed = {}) const
    {
        const Value keys = rt::array();
        const auto isNeeded = [&](const Key& key) {
            return needed.isArray() && needed.indexOf(player().generals()[key]["id"]) >= 0;
        };
        auto all = strongestFirst(city);
        std::ranges::stable_partition(all, isNeeded);
        for (const Key& key : std::span(all).first(std::min(all.size(), std::size_t(most))))
            keys.push(key);
        return rt::record({{"roleArr", keys}});
    }

    // --- Fights

    // They all set out from one city: where he may choose it, from that with the best.
    void fightFor(const Key& id)
    {
        prepare();
        const Value entry = realm_->content().table("activefight")[id];
        const int most = rt::toInt(entry["fightGenMax"]);
        std::vector<Key> cities{rules::keyOf(entry["sourceCity"])};
        if (rules::stepOf(entry, "chooseCity").isRecord())
            std::ranges::copy(rules::roadsFrom(warOf(player(), player().worldKey()).row(cities[0])),
                              std::back_inserter(cities));
        Value best;
        for (const Key& city : cities) {
            const Value team = teamOf(most, Value(city.text()), entry["fixedGen"]);
            if (!team["roleArr"].size()) continue;
            if (best.isNothing() || powerOfTeam(player(), team) > powerOfTeam(player(), best)) best = team;
        }
        fight(id.text(), [&](Player& he) { return openStoryFight(he, id, best, {.area = he.worldKey()}); });
    }

    bool take(const Key& city)
    {
        constexpr int mostTries = 3;
        for (int tries = 0; tries < mostTries && !owns(city); ++tries) {
            prepare();
            const Value team = teamOf(rules::seatsInTeam * rules::teamsInAttack);
            fight(city.text(), [&](Player& he) {
                return openFight(*realm_,
                                 {.area = he.worldKey(),
                                  .city = city,
                                  .feature = "conquest",
                                  .notes = rt::record({{"team", team["roleArr"]}})},
                                 sideOfGenerals(*realm_, he.worldKey(), uid_, team),
                                 defendersOf(*realm_, he.worldKey(), city));
            });
        }
        return owns(city);
    }

    // Many times without any effect, and then once for good.
    void fight(const std::string& name, const std::function<Value(Player&)>& open)
    {
        constexpr int times = 50;
        Player he = player();
        const Value begun = rt::deepCopy(open(he));
        realm_->revert();
        Odds odds{name, 0, powerOf(begun, 0), powerOf(begun, 1)};
        for (int i = 0; i < times; ++i) {
            const Value copy = rt::deepCopy(begun);
            while (!(copy["status"] == "over")) {
                rules::FightRules moves(realm_->content().tables(), copy, he.now());
                moves.playTurn(rules::chooseInputs(moves, moves.turn()));
            }
            odds.won += copy["winner"] == 0;
        }
        odds.won /= times;
        fights.push_back(odds);

        act([&](Player&) {
            const Value id = open(he)["id"];
            for (Fight real(*realm_, he.worldKey(), id); !real.isOver();)
                real.play(rules::chooseInputs(real, real.turn()));
        });
    }
    static int powerOf(const Value& fight, int team)
    {
        int sum = 0;
        for (const Value role : fight["startTeam"][team]["member"].items())
            sum += rt::toInt(role["zhanli"]);
        return sum;
    }

    const Habit habit_;
    const std::uint64_t seed_;
    std::optional<World> world_;
    Realm* realm_;
    std::string uid_;
    int prepared_ = 0;
};

constexpr int players = 4;

} // namespace

TEST(StoryFights, AreWonByWhoeverFeastsHisGenerals)
{
    for (int seed = 1; seed <= players; ++seed) {
        Story always({Habit::wineAndPills, 1}, seed), nowAndThen({Habit::wineAndPills, 2}, seed);
        EXPECT_TRUE(always.play());
        for (const Odds& odds : always.fights)
            EXPECT_EQ(odds.won, 1) << odds.fight << ": " << odds.ownPower << " against " << odds.enemysPower;
        EXPECT_TRUE(nowAndThen.play()) << "he may have to try again, but no city stops him";
    }
}

// Not before the last city, so that a beginner finds out in time.
TEST(StoryFights, GrowTooHardForWhoeverTrainsNobody)
{
    double taken = 0; // at the first attempt
    for (int seed = 1; seed <= players; ++seed) {
        Story story({Habit::pills, 1}, seed);
        story.play();
        const auto last = std::ranges::find(story.fights, lastCity, &Odds::fight);
        ASSERT_NE(last, story.fights.end());
        taken += last->won / players;
        for (const Odds& odds : std::span(story.fights.begin(), last))
            EXPECT_GE(odds.won, 0.75) << odds.fight;
    }
    EXPECT_LT(taken, 0.9);
}
