// Many fights with the game's own tables: they end, their lists tell the truth, and choosing well pays.
#include "localserver/Content.h"
#include "runtime/value/Json.h"
#include "tests/play/Play.h"
#include "tests/play/fights/Teams.h"

#include <set>

using namespace game::rules;
using namespace test;
using rt::Value;

namespace {

struct SeededFights : testing::Test
{
    // Of a hundred, how often a team beats its like, when its own attack and defence are scaled.
    int wins(double strength, const Strategy& own, const Strategy& other)
    {
        constexpr int fights = 400;
        int won = 0;
        for (int seed = 0; seed < fights; ++seed) {
            rt::seedRandom(std::uint64_t(seed));
            const Value team = withoutDefendersSkills(drawnTeam(tables, 4)), scaled = rt::deepCopy(team);
            for (const Value role : scaled["roleArr"].items())
                for (const rt::Key name : {"str", "dfs", "ats", "adf"})
                    role.set(name, role[name].number() * strength);
            const Value fight = fightOut(tables, scaled, team, {own, other});
            won += fight["winner"] == 0;
            rounds.push_back(rt::toInt(fight["gameTurn"]) + 1);
        }
        return won * 100 / fights;
    }

    // Most teams have a skill that counts for the defender only. With it he wins about six mirrored fights of ten.
    Value withoutDefendersSkills(const Value& team) const
    {
        for (const Value role : team["roleArr"].items())
            for (int i = role["skillListB"].size(); i--;)
                if (tables.table("fightSkill")[role["skillListB"][i]["id"]].has("flag")) role["skillListB"].removeAt(i);
        return team;
    }

    const server::Content content{(rt::File::setRoots(Play::content(), Play::content()), rt::File::application())};
    const Tables& tables = content.tables();
    std::vector<int> rounds;
};

// Anything that can be paid, in any order.
std::vector<Input> anyInputs(const FightView& fight, int team)
{
    std::vector<Input> inputs;
    for (const Place place : fight.standing(team)) {
        const auto at = inputs.insert(inputs.begin() + rt::randomIndex(int(inputs.size()) + 1),
                                      {place.pos, rt::randomIndex(fight.skillList(place).size())});
        if (!fight.check_input(team, inputs)) at->jiPos = fight.plainSkillPos(place);
    }
    return inputs;
}

// What a viewer knows who sees only the commands.
struct Stage
{
    struct Figure
    {
        int member;
        double hp, maxHp;
        std::set<std::string> buffers;
        bool operator==(const Figure&) const = default;
    };
    std::map<int, Figure> sides[2];
    double dots[2];

    explicit Stage(const FightRecord& fight)
    {
        for (const int team : {0, 1})
            place(fight, team);
    }
    void place(const FightRecord& fight, int team)
    {
        dots[team] = fight.nowTeam(team)["skillDot"].number();
        for (const Place place : fight.standing(team)) {
            const Value role = fight.role(place);
            Figure& figure =
                sides[team][place.pos] = {fight.memberAt(place), role["hp"].number(), role["maxHp"].number(), {}};
            for (const Value laid : role["buffer"].items())
                figure.buffers.insert(laid["id"].text());
        }
    }
    void see(const Value& command, const FightRecord& after)
    {
        const std::string type = command["type"].text();
        const int team = rt::toInt(command["team"]), pos = rt::toInt(command["role"]);
        auto& side = sides[team];
        if (type == "skillDot") dots[team] = command["skillDot"].number();
        if (type == "refreshSceneRole") side.empty() ? place(after, team) : throw rt::Error("the field is not free");
        if (std::set<std::string>{"skillDot", "refreshSceneRole", "fightId", "input", "gameover"}.contains(type))
            return;
        Figure& figure = side.at(pos);
        if (type == "life") figure.hp = std::max(figure.hp - command["life"].number(), 0.0);
        if (type == "levelup") figure.hp = figure.maxHp;
        if (type == "addBuffer") figure.buffers.insert(command["bufferID"].text());
        if (type == "delBuffer") figure.buffers.erase(command["bufferID"].text());
        if (type == "swapPos") std::swap(figure, side.at(rt::toInt(command["target_role"])));
        if (type == "die" && figure.hp == 0) side.erase(pos);
    }
};

} // namespace

TEST_F(SeededFights, AllEndAndEveryListAddsUpToTheRecord)
{
    std::set<std::string> seen;
    const auto replay = [&](const Value& before, const FightRules& after) {
        std::vector<Value> list;
        for (const Value command : after.commands().items())
            list.push_back(command);
        std::ranges::stable_sort(list, {}, [](const Value& command) { return command["frame"].number(); });
        Stage stage{FightRecord(before)}, truth(after);
        for (const Value& command : list) {
            stage.see(command, after);
            seen.insert(command["type"].text());
        }
        ASSERT_EQ(list.back()["type"], after.isOver() ? "gameover" : "input");
        for (const int team : {0, 1})
            ASSERT_TRUE(stage.sides[team] == truth.sides[team] && stage.dots[team] == truth.dots[team] &&
                        truth.dots[team] >= 0)
                << rt::json::write(after.commands());
    };
    for (std::uint64_t seed = 0; seed < 1000 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        rt::seedRandom(seed);
        const Value one = drawnTeam(tables, 1 + int(seed % 6), true),
                    other = drawnTeam(tables, 1 + int(seed % 5), true);
        EXPECT_EQ(fightOut(tables, one, other, {&anyInputs, &chooseInputs}, replay)["status"], "over");
    }
    EXPECT_EQ(seen.size(), 23u); // the head, and every kind that the show can play
}

TEST_F(SeededFights, TheSameSeedGivesTheSameFight)
{
    const auto told = [&](std::uint64_t seed) {
        rt::seedRandom(seed);
        const Value one = drawnTeam(tables, 4, true), other = drawnTeam(tables, 6, true);
        std::string lists;
        fightOut(tables, one, other, {&chooseInputs, &chooseInputs},
                 [&](const Value&, const FightRules& turn) { lists += rt::json::write(turn.commands()); });
        return lists;
    };
    EXPECT_EQ(told(7), told(7));
    EXPECT_NE(told(7), told(8));
}

TEST_F(SeededFights, ChoicesMatter)
{
    EXPECT_NEAR(wins(1, &chooseInputs, &chooseInputs), 50, 7);
    std::ranges::sort(rounds);
    EXPECT_GE(rounds[rounds.size() / 5], 4); // all but the most lopsided pairings
    EXPECT_LE(rounds[rounds.size() * 4 / 5], 8);

    EXPECT_GE(wins(1, &chooseInputs, &plainInputs), 70);
    EXPECT_GE(wins(0.9, &chooseInputs, &plainInputs), 50);
    EXPECT_LE(wins(0.8, &chooseInputs, &chooseInputs), 20);
}

TEST_F(SeededFights, WhenTheTurnsAreOverTheAttackerHasLostUnlessHeWasToHoldOut)
{
    for (const int isToHoldOut : {0, 1}) {
        const Value fight = FightRules::create_fight(tables, drawnTeam(tables, 4), drawnTeam(tables, 4), "f", 0);
        fight.set("maxTurn", 2);
        fight.set("maxTurnType", isToHoldOut);
        for (int turns = 0; turns < 4; ++turns)
            ASSERT_TRUE(FightRules(tables, fight, 0).playTurn({})); // everybody waits
        EXPECT_EQ(fight["finishType"], int(FightRules::BY_TURN_LIMIT));
        EXPECT_EQ(fight["winner"], 1 - isToHoldOut);
    }
}

TEST_F(SeededFights, ARoundOfPlainAttacksTakesAQuarterOfAMinute)
{
    rt::seedRandom(1);
    constexpr int teams = 20; // archers are quicker than those who have to run up
    double seconds = 0;
    for (int i = 0; i < teams; ++i) {
        const Value team = drawnTeam(tables, 4);
        for (const Value role : team["roleArr"].items())
            role.set("skillListB", rt::array());
        std::vector<int> frames;
        fightOut(tables, team, team, {&plainInputs, &plainInputs},
                 [&](const Value&, const FightRules& turn) { frames.push_back(turn.cmd_frame()); });
        seconds += (frames[0] + frames[1]) / 30.0;
    }
    EXPECT_NEAR(seconds / teams, 15, 3);
}
