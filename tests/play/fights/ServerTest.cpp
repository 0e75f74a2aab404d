// The server's fights, in this process and on the game's own content.
#include "basic/usrdtsystem/rules/fight/Choice.h"
#include "localserver/Feature.h"
#include "localserver/Fights.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "tests/play/Play.h"
#include "tests/runtime/io/Folders.h"

using namespace server;
using rt::Value;
using rt::json::parse, rt::json::write;

namespace {

struct ServerFights : testing::Test
{
    ServerFights()
    {
        rt::seedRandom(3);
        open();
        for (std::string* uid : {&me, &he, &she}) {
            Player player = realm->addPlayer();
            for (const Feature* feature : allFeatures())
                if (feature->join && (feature->name == "data" || feature->name == "generals")) feature->join(player);
            *uid = player.uid();
        }
        realm->publish();
    }
    void open() { realm = std::make_unique<Realm>(std::vector{1}, rt::File::beside("realm.json"), clock, content); }

    // What was pushed to whom, as "NUMBER:WHO"; or why it was refused.
    std::string act(const std::function<void()>& handler)
    {
        std::string told;
        try {
            handler();
        } catch (const Refusal& refusal) {
            realm->revert();
            told = refusal.why + " ";
            if (refusal.answer) refusal.answer();
        }
        for (const Push& push : realm->publish()) {
            if (push.uid.empty()) continue;
            told += rt::textOf(push.number, ":", push.uid == me ? "me" : push.uid == he ? "he" : "she", " ");
            last[push.number] = push.values[0];
        }
        return told;
    }
    static const Feature& fights() { return **std::ranges::find(allFeatures(), "fights", &Feature::name); }
    std::string send(const std::string& uid, int number, std::string_view fields = "{}")
    {
        Player player = realm->player(uid);
        player.area = area.empty() ? player.worldKey() : area;
        const Value ask = parse(fields);
        ask.set("id", id);
        ask.set("team", ask["team"].orElse(int(uid != me)));
        return act([&] {
            std::ranges::find(fights().commands, number, [](auto& row) { return row.first; })->second(player, ask);
        });
    }
    void begin(std::string_view fields) { ASSERT_EQ(tryToBegin(fields), ""); }
    std::string tryToBegin(std::string_view fields)
    {
        const Value ask = parse(rt::replaceAll(fields, "@", he));
        ask.set("uid", me);
        if (ask.has("defender")) area = realm->player(me).pvpKey();
        const std::string told = act([&] { fights().verbs[0].second(*realm, ask); });
        id = fightOfAttacker(*realm, me)["id"];
        return told;
    }
    std::string wait(int seconds)
    {
        clock.advance(seconds);
        Player anybody = realm->player(area.empty() ? me : she);
        return act([&] { fights().second(anybody); });
    }
    Value record() const { return realm->peek(area.empty() ? "qmPve" + me : area)["fightDataAll"][id]; }
    Value general(const char* key) const { return realm->peek("qmPve" + me)["roles"]["uR" + me][key]; }
    std::string playOut()
    {
        std::string told;
        for (int i = 0; i < 80 && !(record()["status"] == "over"); ++i)
            told = send(me, 25, record()["turn"] == 0 ? R"({"auto":1})" : "{}");
        return told;
    }

    const Folders folders;
    Clock clock;
    const Content content{(rt::File::setRoots(Play::content(), folders.path / "state"), rt::File::application())};
    std::unique_ptr<Realm> realm;
    std::string me, he, she, area;
    Value id;
    std::map<int, Value> last;
};

} // namespace

TEST_F(ServerFights, AStoryFightOutlivesARestartAndLeavesWoundsAndExperienceOnce)
{
    for (const char* key : {"r1", "r2", "r3"}) // the fight waits for a lord of the third chapter
        for (const char* trained : {"cmd", "frc", "iq", "agi"})
            realm->player(me).generals()[key].set(trained, 200);
    begin(R"({"fightId":"heifengzhai","team":{"roleArr":["r1","r2","r3"],"scene":[[2,-1,-1,-2,-1,1,0,-1]]}})");
    EXPECT_EQ(write(record()["nowTeam"][0]["roles"]), "[2,-1,-1,-2,-1,1,0,-1]");
    EXPECT_EQ(write(record()["nowTeam"][1]["scene"]), "[[0,1],[2,3,4]]");
    const auto openInCity = [&] { return realm->player(me).cities()["cC3_6"]["addObj"]["fightIds"].size(); };
    EXPECT_EQ(openInCity(), 1);
    EXPECT_EQ(send(me, 25, record()["turn"] == 0 ? R"({"auto":1})" : "{}"), "25:me ");
    EXPECT_EQ(wait(3600), ""); // the computer never moves unasked

    realm->save();
    open();
    EXPECT_EQ(playOut(), "25:me 1012:me ");
    EXPECT_EQ(last[1012]["winner"], 0);
    EXPECT_EQ(openInCity(), 0);
    double gained = 0;
    for (const Value role : record()["nowTeam"][0]["member"].items()) {
        const Value kept = general(role["gid"].text().c_str());
        EXPECT_NEAR(kept["hp"].number(), (role["hp"].number() + role["maxHp"].number()) / 2, 1); // half are wounded
        EXPECT_EQ(kept["exp"], role["expAdd"].number());
        gained += kept["exp"].number();
    }
    EXPECT_GT(gained, 100);
    EXPECT_EQ(send(me, 26), "the fight is over ");
    wait(200);
    EXPECT_TRUE(record().isNothing());
}

TEST_F(ServerFights, TheFirstCityCanBeWonByANewLord)
{
    for (const char* which : {R"({"fightId":"pochengmen"})", R"({"city":"cC4_6"})"}) {
        for (const char* key : {"r1", "r2", "r3"}) // there are no more of them here, but they have drunk
            for (const auto& [field, value] :
                 {std::pair{"hp", 1000}, {"cmd", 110}, {"frc", 110}, {"iq", 110}, {"agi", 110}})
                realm->player(me).generals()[key].set(field, value);
        begin(which);
        playOut();
        EXPECT_EQ(record()["winner"], 0) << which;
    }
}

TEST_F(ServerFights, LeftToTheGeneralsItGoesByTheRulesAtOnceAndWhenTheTimeIsUp)
{
    for (const bool isAtOnce : {true, false}) {
        begin(R"({"defender":"@"})");
        const Value expected = rt::deepCopy(record());
        const auto seed = std::uint64_t(realm->hidden()["fights"][expected["id"]]["seed"].number());
        for (int turns = 0; turns < 200 && !(record()["status"] == "over"); ++turns)
            isAtOnce ? send(me, 25, record()["turn"] == 0 ? R"({"auto":1})" : "{}") : wait(60);
        for (std::uint64_t turn = 1; !(expected["status"] == "over"); ++turn) {
            const rt::OwnChance chance(rt::nthNumber(seed, turn));
            game::rules::FightRules moves(content.tables(), expected, 0);
            ASSERT_TRUE(moves.playTurn(game::rules::chooseInputs(moves, moves.turn())));
        }
        for (const int team : {0, 1})
            EXPECT_EQ(write(record()["nowTeam"][team]["member"]), write(expected["nowTeam"][team]["member"]))
                << isAtOnce;
    }
}

TEST_F(ServerFights, RefusesTeamsThatCannotBe)
{
    for (const char* team : {R"("roleArr":[])", R"("roleArr":["r1","r1"])", R"("roleArr":["r9"])", R"("roleArr":[3])",
                             R"("roleArr":["r1"],"masterId":"r9")", R"("roleArr":["r1"],"scene":[[0,0,0,0]])",
                             R"("roleArr":["r1"],"scene":[[1]])", R"("roleArr":["r1","r2"],"scene":[[0,1]])"})
        EXPECT_NE(tryToBegin(rt::textOf(R"({"fightId":"chuzhen","team":{)", team, "}}")), "") << team;
    EXPECT_EQ(tryToBegin(R"({"fightId":"none"})"), "no such fight: none ");
    EXPECT_TRUE(fightOfAttacker(*realm, me).isNothing());
}

TEST_F(ServerFights, RefusesWhatIsOutOfTurnOrForbidden)
{
    begin(R"({"fightId":"chuzhen","turn":0})");
    const std::string before = write(record());
    const std::tuple<int, const char*, const char*> refused[] = {
        {25, R"({"team":1,"acts":[{"member":0,"jiPos":1}]})", "not his side "},
        {25, R"({"acts":[{"member":3,"jiPos":1}]})", "these generals cannot do that "},
        {25, R"({"acts":[{"member":0}]})", "an order names a general and a skill "},
        {25, "{}", "not the computer's turn "},
        {25, R"({"auto":1})", "this fight is fought by hand "},
        {26, "{}", "there is no retreat from this fight "},
        {27, R"({"pos":0,"destPos":5})", "no general with such a neighbour 27:me "},
        {27, R"({"pos":6,"destPos":5})", "no general with such a neighbour 27:me "},
        {39, "{}", "he leads it already "}};
    for (const auto& [number, ask, why] : refused)
        EXPECT_EQ(send(me, number, ask), why);
    EXPECT_EQ(tryToBegin(R"({"fightId":"chuzhen"})"), "he is in a fight already ");
    EXPECT_EQ(write(record()), before);

    EXPECT_EQ(send(me, 27, R"({"pos":5,"destPos":6})"), "27:me ");
    EXPECT_EQ(last[27]["result"], content.table("language")["FIGHT_MOVE_OK"].orElse("?"));
    EXPECT_EQ(send(me, 27, R"({"pos":6,"destPos":5})"), "one change of places a turn 27:me ");
    EXPECT_EQ(send(me, 25, R"({"acts":[{"member":1,"jiPos":2}]})"), "25:me ");
    EXPECT_EQ(send(me, 25, R"({"acts":[{"member":1,"jiPos":1}]})"), "not his turn ");
    EXPECT_EQ(send(me, 25), "25:me ");
    EXPECT_EQ(send(me, 27, R"({"pos":6,"destPos":5})"), "27:me ");
}

TEST_F(ServerFights, BetweenPlayersTheComputerMovesForWhoIsAbsentOrLate)
{
    for (const std::string& uid : {me, he})
        realm->player(uid).generals()["r1"].set("hp", 9000);
    begin(R"({"defender":"@","turn":1})");
    EXPECT_EQ(send(she, 25), "not his side ");
    EXPECT_EQ(send(she, 26), "not his fight ");
    EXPECT_EQ(send(she, 28), "");
    EXPECT_EQ(send(me, 25), "25:me 25:she ");
    EXPECT_EQ(send(he, 39), "25:he ");
    EXPECT_EQ(send(she, 29), "");
    EXPECT_EQ(send(me, 25, R"({"auto":1})"), "25:me 25:he ");
    EXPECT_EQ(send(me, 25), "not the computer's turn ");

    EXPECT_EQ(wait(30), ""); // his time begins after the list
    EXPECT_EQ(wait(20), "25:me 25:he ");
    EXPECT_EQ(record()["nowTeam"][1]["inputControl"], "");
    EXPECT_EQ(send(me, 25, R"({"auto":1})"), "25:me 25:he ");
    EXPECT_EQ(send(he, 39), "25:he ");
    EXPECT_EQ(wait(30), "") << "also for one who has come while it is shown";
    EXPECT_EQ(send(he, 26, R"({"team":0})"), "25:me 25:he 1012:me 1012:he ");
    EXPECT_EQ(record()["winner"], 0);
}

TEST_F(ServerFights, OneThatNobodyAttendsEndsByItself)
{
    begin(R"({"defender":"@"})");
    for (int i = 0; i < 70 && !(record()["status"] == "over"); ++i)
        wait(60);
    EXPECT_EQ(record()["status"], "over");
}
