// The rules of fights, over a handful of skills that each do one thing.
#include "basic/usrdtsystem/rules/fight/Choice.h"
#include "basic/usrdtsystem/rules/fight/FightRules.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"

#include <set>

using namespace game::rules;
using rt::Value;
using rt::json::parse, rt::json::write;

namespace {

const char* const skills = R"({
  "sk10000": {"target":0},
  "sk10001": {"target":10,"effectType":0,"repeat":[{"mode":0,"action":[{"type":"fight"}]}]},
  "sk10002": {"target":10,"effectType":1,"repeat":[{"mode":0,"action":[{"type":"fight","attackType":1}]}]},
  "all":   {"target":11,"dot":2,"repeat":[{"mode":0,"action":[{"type":"fight"}]}]},
  "side":  {"target":12}, "mate": {"target":2}, "odd": {"target":7},
  "bow":   {"target":10,"dot":1,"weaponType":1,"repeat":[{"mode":0,"action":[{"type":"fight","weaponElement":2}]}]},
  "once":  {"target":10,"useTimes":1,"repeat":[{"mode":0,"action":[{"type":"fight"}]}]},
  "fire":  {"target":10,"dot":2,"repeat":[{"mode":0,"action":[{"type":"fight","element":1},{"type":"buffer","id":"burn",
            "rand":[-1],"time":2,"action":[{"name":"hp","op":"+","value":[-30]},{"name":"stateBurning","op":"=","value":[1]}]}]}]},
  "cure":  {"target":1,"dot":1,"repeat":[{"mode":0,"action":[{"type":"buffer","id":"cure","time":3,
            "action":[{"name":"hp","op":"+","sourceName":"maxHp","value":[0.1]}]}]}]},
  "stun":  {"target":10,"repeat":[{"mode":0,"action":[{"type":"buffer","id":"stun","time":1,
            "action":[{"name":"stateVertigo","op":"=","value":[1]}]}]}]},
  "hush":  {"target":10,"repeat":[{"mode":0,"action":[{"type":"buffer","id":"hush","time":1,
            "action":[{"name":"stateSilence","op":"=","value":[1]}]}]}]},
  "mad":   {"target":10,"repeat":[{"mode":0,"action":[{"type":"buffer","id":"mad","time":1,
            "action":[{"name":"stateConfusion","op":"=","value":[1]}]}]}]},
  "guard": {"target":0,"repeat":[{"mode":0,"action":[{"type":"buffer","id":"sheshen","time":0,"target":0}]}]},
  "taunt": {"target":12,"repeat":[{"mode":0,"action":[{"type":"buffer","id":"tiaoxin","time":1}]}]},
  "clear": {"target":10,"repeat":[{"mode":0,"action":[{"type":"驱散","rand":[0.4,1]}]}]},
  "copy":  {"target":10,"repeat":[{"mode":0,"action":[{"type":"镜像"}]}]},
  "shift": {"target":2,"repeat":[{"mode":0,"action":[{"type":"移形"}]}]},
  "even":  {"target":10,"repeat":[{"mode":0,"action":[{"type":"均衡"}]}]},
  "chaos": {"target":0,"repeat":[{"mode":0,"action":[{"type":"混沌"}]}]},
  "heal":  {"target":1,"dot":1,"repeat":[{"mode":0,"action":[{"type":"attri","name":"hp","op":"+","sourceName":"maxHp","value":[0.3]}]}]},
  "first": {"type":2,"pre_skill":["sk10001"],"repeat":[{"mode":2,"action":[{"type":"fight"}]}]},
  "back":  {"type":2,"after_skill":["sk10001"],"repeat":[{"mode":3,"action":[{"type":"fight"}]}]},
  "again": {"type":2,"combo_skill":["sk10001","sk10002"],
            "repeat":[{"mode":5,"action":[{"type":"fight","attackType":-1}]}]},
  "born":  {"type":2,"repeat":[{"mode":1,"action":[{"type":"attri","name":"bnsMaxHp","op":"+","value":[0.15]},
            {"type":"术士","value":[1,2]},{"type":"attri","name":"antFire","op":"+","value":[3]}]}]}})";

struct FightRulesTest : testing::Test
{
    // He never misses, and a plain blow takes about 100.
    static Value role(std::string_view more = "{}", std::initializer_list<const char*> active = {},
                      std::initializer_list<const char*> passive = {})
    {
        const Value made = parse(R"({"id":"g","roleType":0,"hp":1000,"str":500,"dfs":500,"ats":500,"adf":500,"agi":100,
                                     "dex":1,"moraleCoef":1,"zhanli":500,"skillList":[],"skillListB":[]})");
        for (const auto& [name, value] : parse(more).entries())
            made.set(name, value);
        for (const char* id : active)
            made["skillList"].push(rt::record({{"id", id}, {"level", 1}}));
        for (const char* id : passive)
            made["skillListB"].push(rt::record({{"id", id}, {"level", 1}}));
        return made;
    }
    static std::vector<Value> many(int count) { return std::vector<Value>(std::size_t(count), role()); }

    // The first side begins.
    void meet(std::vector<Value> ours, std::vector<Value> theirs)
    {
        const auto side = [](const char* id, std::vector<Value> roles) {
            return rt::record(
                {{"id", id}, {"skillDot", 3}, {"skillDotMax", 4}, {"roleArr", rt::array(std::move(roles))}});
        };
        fight = FightRules::create_fight(tables, side("a", std::move(ours)), side("b", std::move(theirs)), "f", 100);
        fight.set("turn", 0);
    }
    FightRules rules()
    {
        return {tables, fight, 200, [this](const std::string& text) { complaints += text; }};
    }

    // What befell whom, as "TYPE:TEAM.POS".
    std::string play(std::vector<Input> inputs)
    {
        FightRules turn = rules();
        EXPECT_TRUE(turn.playTurn(std::move(inputs)));
        list = turn.commands();
        std::string told;
        for (const Value command : list.items()) {
            const std::string type = command["type"] == "text" ? command["text"].text() : command["type"].text();
            for (const char* kept : {"life", "die", "miss", "addBuffer", "delBuffer", "swapPos", "refreshSceneRole",
                                     "levelup", "gameover", "眩晕", "免疫", "免晕", "移伤"})
                if (type == kept) told += rt::textOf(type, ":", command["team"], ".", command["role"], " ");
        }
        return told;
    }
    Value at(int team, int pos) { return rules().role({team, pos}); }
    int dots(int team) const { return rt::toInt(fight["nowTeam"][team]["skillDot"]); }

    const Value all =
        rt::record({{"fightSkill", parse(skills)},
                    {"basicPub", parse(R"({"fight":{"killExpCoef":0.1},"general":{"genTotalExpArr":[0,100,300]}})")}});
    const Tables tables{[this](const rt::Key& name) { return all[name]; }};
    Value fight, list;
    std::string complaints;
};

constexpr int plain = 1, own = 2; // positions in a list of skills

} // namespace

TEST_F(FightRulesTest, FormsWavesFromTheBack)
{
    const Value wall = role(R"({"isCity":1})");
    const std::pair<std::vector<Value>, const char*> cases[] = {{many(8), "[[0,1,2,3],[4,5,6,7]]"},
                                                                {many(5), "[[0],[1,2,3,4]]"},
                                                                {{role(), role(), role(), wall}, "[[0,1,2],[3]]"},
                                                                {{role(), wall, role()}, "[[0],[1],[2]]"}};
    for (const auto& [roles, waves] : cases) {
        meet(many(3), roles);
        EXPECT_EQ(write(fight["nowTeam"][1]["scene"]), waves);
    }
    EXPECT_EQ(write(fight["nowTeam"][0]["roles"]), "[2,-1,-1,0,-1,1,-2,-1]");
}

TEST_F(FightRulesTest, GiftsOfBirthCountOnceAndFillHisTroops)
{
    meet({role("{}", {}, {"born"}), role("{}", {}, {"born"})}, many(1));
    EXPECT_EQ(at(0, 3)["hp"], 1150);
    EXPECT_EQ(at(0, 3)["antFire"], 0.99);
    EXPECT_EQ(dots(0), 4);
    EXPECT_EQ(fight["startTeam"][0]["member"][0]["maxHp"], 1000);
}

TEST_F(FightRulesTest, ChancesFollowAgility)
{
    const std::array<double, 3> cases[] = {{200, 100, 1},   {100, 100, 0.9}, {0, 0, 0.9},
                                           {40, 99, 0.96},  {50, 100, 0.81}, {10, 200, 0.66},
                                           {10, 300, 0.51}, {1, 900, 0.36},  {150, 200, 0.78}};
    for (const auto& [agi, other, chance] : cases)
        EXPECT_NEAR(get_base_dex(agi, other), chance, 1e-9) << agi << " " << other;

    meet({role(R"({"dex":0.05,"arrow":1})", {"bow", "clear", "heal"})}, {role(R"({"agl":0.15,"bnsArrowAgl":5})")});
    const std::string before = write(fight);
    EXPECT_NEAR(rules().get_hit_rand({0, 3}, plain)["3"]["rand"].number(), 0.8, 1e-9);
    EXPECT_EQ(write(rules().get_hit_rand({0, 3}, own)), R"({"3":{"team":1,"rand":0.01}})");
    EXPECT_EQ(rules().get_hit_rand({0, 3}, own + 1)["3"]["rand"], 0.4);
    EXPECT_EQ(write(rules().get_hit_rand({0, 3}, own + 2)), R"({"3":{"team":0,"rand":1}})");
    EXPECT_EQ(rules().turnCommand({0, 3}, own)["readyAction"], 2);
    EXPECT_EQ(write(fight), before);
}

TEST_F(FightRulesTest, DamageIsWorkedOutFromBothSides)
{
    const struct
    {
        const char *skill, *attacker, *defender;
        double damage;
    } cases[] = {
        {"sk10001", "{}", "{}", 100},
        {"sk10001", R"({"str":750,"bnsStr":0.5})", R"({"dfs":1000,"bnsDfs":1})", 75}, // each bonus counts once
        {"sk10001", R"({"frc":200})", R"({"roleType":1,"frc":100})", 150},
        {"sk10001", R"({"frc":3})", R"({"roleType":1,"frc":0})", 200},
        {"sk10001", R"({"str":0,"bnsStr":-1})", "{}", 1},
        {"sk10002", R"({"moraleCoef":0})", R"({"antAtsHit":0.5,"antStrHit":0.9})", 2},
        {"sk10001", R"({"str":5000})", "{}", 10000},
        {"all", R"({"bnsHit":1})", R"({"antHit":0.5})", 65},
        {"bow", "{}", R"({"antArrowHit":0.5})", 65},
        {"fire", R"({"bnsFire":1})", R"({"antFire":0.5})", 156},
        {"fire", R"({"bnsFire":9})", R"({"stateImmuneFire":1})", 0},
    };
    for (const auto& [id, attacker, defender, damage] : cases) {
        AttackInfo info;
        info.take(role(attacker), role(defender));
        const Value skill = all["fightSkill"][id], action = skill["repeat"][0]["action"][0];
        EXPECT_NEAR(meanDamage(skill, action, info), damage, 1e-6) << id << attacker;
        for (int i = 0; i < 50; ++i) // up to 4 % more, or a few men either way
            EXPECT_NEAR(action_fight(skill, action, info), damage * 1.02, damage < 10 ? 1.1 : damage * 0.02 + 5);
    }
}

TEST_F(FightRulesTest, AnEnchantedWeaponLendsItsElementOnlyToItsOwnBlows)
{
    const Value fireproof = role(R"({"stateImmuneFire":1})");
    meet({role(R"({"arrow":1,"extWpnPropElement":1})", {"bow"})}, {fireproof});
    EXPECT_EQ(play({{3, own}}), "免疫:1.3 ");
    meet({role(R"({"arrow":1,"mainWpnPropElement":1})", {"bow"})}, {fireproof});
    EXPECT_EQ(play({{3, own}}), "life:1.3 ");
}

TEST_F(FightRulesTest, FindsTargetsByPlace)
{
    using Asked = std::initializer_list<std::pair<int, const char*>>; // one draws after the other
    const auto targets = [&](Asked all) {
        std::string found;
        for (const auto& [pos, skill] : all)
            for (const Place place : rules().get_attack_target({0, pos}, skill))
                found += rt::textOf(place.team, ".", place.pos, " ");
        return found;
    };
    meet(many(4), many(4));
    EXPECT_EQ(targets({{0, "sk10001"}, {3, "sk10001"}}), "1.6 1.5 ");
    EXPECT_EQ(targets({{3, "side"}, {0, "side"}, {0, "mate"}}), "1.3 1.5 0.3 ");
    EXPECT_EQ(targets({{0, "all"}}), "1.0 1.3 1.5 1.6 ");
    meet(many(1), many(1));
    EXPECT_EQ(targets({{3, "sk10001"}, {3, "side"}, {3, "mate"}}), "1.3 1.3 0.3 ");
    EXPECT_EQ(targets({{3, "none"}, {3, "odd"}}), "");
    EXPECT_EQ(complaints, "ERROR: 技能不存在ERROR: skill_id=oddtarget=7");
}

TEST_F(FightRulesTest, RefusesWhatCannotBeDone)
{
    meet({role("{}", {"all", "bow", "once"}), role("{}", {"all"}), role(R"({"bnsSkillDot":5})", {"all"})}, many(1));
    const std::string before = write(fight);
    const std::vector<Input> refused[] = {
        {{8, plain}},   {{-1, plain}},           {{6, plain}}, {{3, 9}}, {{3, -1}}, {{3, 1000}}, {{3, own}, {5, own}},
        {{3, own + 1}}, {{3, plain}, {3, plain}}};
    for (const auto& inputs : refused)
        EXPECT_FALSE(rules().playTurn(inputs)) << inputs[0].wuPos << " " << inputs[0].jiPos;
    EXPECT_EQ(write(fight), before);

    play({{3, own + 2}, {5, own}, {0, own}});
    EXPECT_EQ(dots(0), 2); // one gained, two paid, and one who pays nothing
    play({});
    EXPECT_FALSE(rules().playTurn({{3, own + 2}}));
    EXPECT_EQ(fight["gameTurn"], 1);
}

TEST_F(FightRulesTest, WhoWipesOutAWaveMovesAgainAndTheLimitEndsTheAttack)
{
    meet({role(R"({"str":5000})"), role("{}", {"all"})}, many(5));
    EXPECT_EQ(play({{3, plain}, {5, own}}), "life:1.3 die:1.3 refreshSceneRole:1.0 ");
    EXPECT_EQ(fight["turn"], 0);
    EXPECT_EQ(dots(0), 4); // the second found nobody, and paid nothing
    EXPECT_EQ(write(fight["nowTeam"][1]["roles_backup"]), "[3,-1,-1,1,-1,2,4,-1]");

    EXPECT_EQ(play({{5, own}}), "life:1.0 life:1.3 life:1.5 life:1.6 ");
    std::set<double> frames;
    for (const Value command : list.items())
        if (command["type"] == "life" || command["type"] == "hitEffect") frames.insert(command["frame"].number());
    EXPECT_EQ(frames.size(), 1u);

    fight.set("maxTurn", 2);
    EXPECT_EQ(play({}), "gameover:1.0 ");
    EXPECT_EQ(fight["finishType"], 2);
    EXPECT_FALSE(rules().playTurn({}));
}

TEST_F(FightRulesTest, AFireBurnsForItsTimeAndThenGoes)
{
    meet({role("{}", {"fire"})}, many(1));
    EXPECT_EQ(play({{3, own}}), "life:1.3 addBuffer:1.3 ");
    const double hp = at(1, 3)["hp"].number();
    for (const auto& [told, state] : {std::pair{"life:1.3 ", 1}, {"life:1.3 ", 0}, {"delBuffer:1.3 ", 0}}) {
        EXPECT_EQ(play({}), told);
        EXPECT_EQ(hasState(at(1, 3), "stateBurning"), state);
        play({});
    }
    EXPECT_EQ(at(1, 3)["hp"], hp - 60);

    meet({role("{}", {"fire"})}, {role(R"({"stateImmuneFire":1})")});
    EXPECT_EQ(play({{3, own}}), "免疫:1.3 ");
    meet({role(R"({"dex":-9})", {"fire"})}, many(1));
    rt::seedRandom(1);
    EXPECT_EQ(play({{3, own}}), "miss:1.3 ");
}

TEST_F(FightRulesTest, StatesAndStancesChangeWhatTheOtherSideDoes)
{
    // Ours stands opposite their second, who then tries to strike all, or else the one opposite.
    const struct
    {
        const char* skill;
        int chosen;
        const char* told;
    } cases[] = {{"stun", own, "眩晕:1.5 "}, {"hush", own, "life:0.3 "}, {"mad", own, "life:1.3 "}};
    for (const auto& [skill, chosen, told] : cases) {
        meet({role("{}", {skill}), role()}, {role(), role("{}", {"all"})});
        EXPECT_EQ(play({{3, own}}), "addBuffer:1.5 ");
        EXPECT_EQ(play({{5, chosen}}), told);
        EXPECT_EQ(dots(1), 4);
        play({});
        EXPECT_FALSE(rules().turnCommand({1, 5}, plain)["readyAction"] == 4);
        EXPECT_EQ(play({{5, chosen}}), "delBuffer:1.5 life:0.3 life:0.5 ");
    }
    for (const char* skill : {"guard", "taunt"}) {
        meet({role("{}", {skill}), role()}, many(2));
        play({{3, own}});
        EXPECT_TRUE(play({{3, plain}}).ends_with("life:0.3 ")) << skill; // and not the one opposite
        play({});
        EXPECT_TRUE(play({{3, plain}}).ends_with("life:0.5 ")) << skill;
    }
    meet({role("{}", {"stun"})}, {role(R"({"stateImmuneVertigo":1})")});
    EXPECT_EQ(play({{3, own}}), "免晕:1.3 ");
}

TEST_F(FightRulesTest, ABlowThatEverybodyEvadesIsNotHeard)
{
    const Value nimble = role(R"({"agl":5})"); // one blow in a hundred still finds him
    const auto sounds = [&] {
        int count = 0;
        for (const Value command : list.items())
            count += command["type"] == "sound";
        return count;
    };
    rt::seedRandom(1);
    meet({role("{}", {"all"})}, {nimble, rt::deepCopy(nimble)});
    EXPECT_EQ(play({{3, own}}), "miss:1.3 miss:1.5 ");
    EXPECT_EQ(sounds(), 0);
    meet({role("{}", {"all"})}, {rt::deepCopy(nimble), role()});
    EXPECT_EQ(play({{3, own}}), "miss:1.3 life:1.5 ");
    EXPECT_EQ(sounds(), 1);
}

TEST_F(FightRulesTest, PassiveSkillsStrikeFirstFollowUpAndStrikeBack)
{
    meet({role("{}", {}, {"again"})}, {role("{}", {}, {"back", "first"})});
    EXPECT_EQ(play({{3, plain}}), "life:0.3 life:1.3 life:1.3 life:0.3 ");
    for (const char* kind : {R"({"roleType":0,"ats":5})", R"({"roleType":1,"str":5})"}) {
        meet({role(kind, {}, {"again"})}, {role()});
        play({{3, plain}});
        EXPECT_NEAR(at(1, 3)["hp"].number(), 800, 10) << "each in his own way: " << kind;
    }
    meet({role(R"({"hp":10})"), role()}, {role("{}", {}, {"first"})});
    EXPECT_EQ(play({{3, plain}}), "life:0.3 die:0.3 ");
}

TEST_F(FightRulesTest, FeatsMoveTroopsSkillsAndPlaces)
{
    meet({role("{}", {"shift", "even", "chaos", "copy", "clear", "once"}), role(R"({"hp":400})")},
         {role(R"({"hp":600,"roleType":1})", {"guard"})});
    EXPECT_EQ(play({{3, own}, {5, plain}}), "swapPos:0.3 life:1.3 ");
    EXPECT_EQ(list[list.size() - 2]["role"], 3); // he has acted from his new place
    EXPECT_EQ(write(fight["nowTeam"][0]["roles_backup"]), "[-2,-1,-1,1,-1,0,-2,-1]");
    play({{3, own}});

    fight["startTeam"][0]["member"][0]["skillList"][own + 4].set("level", 2);
    EXPECT_EQ(play({{5, own + 4}}), "delBuffer:1.3 ");
    EXPECT_FALSE(fight["nowTeam"][1].has("sheshen"));
    play({});
    at(1, 3).set("hp", 199);
    play({{5, own + 1}});
    EXPECT_EQ(rt::textOf(at(0, 5)["hp"], " ", at(1, 3)["hp"]), "599 599");
    play({});
    play({{5, own + 2}});
    EXPECT_EQ(rt::textOf(at(0, 5)["hp"], " ", at(0, 3)["hp"]), "599 400"); // nobody has more than he came with
    play({});
    play({{5, own + 5}});
    EXPECT_TRUE(rules().filterSk11058({0, 5})) << "his uses are counted, but he has copied nothing yet";
    play({});
    play({{5, own + 3}});
    EXPECT_EQ(rt::textOf(rules().skillAt({0, 5}, plain).id(), rules().skillAt({0, 5}, own).id()), "sk10001guard");
    EXPECT_FALSE(rules().filterSk11058({0, 5}));
}

TEST_F(FightRulesTest, AKillGivesExperienceAndALevelRefills)
{
    meet({role(R"({"exp":20,"expMax":140,"str":5000})")}, many(4));
    at(0, 3).set("hp", 1);
    for (const auto& [gained, hp] : {std::pair{50, 1}, {100, 1000}, {120, 1000}}) {
        play({{3, plain}});
        EXPECT_EQ(at(0, 3)["expAdd"], gained);
        EXPECT_EQ(at(0, 3)["hp"], hp);
        play({});
    }
}

TEST_F(FightRulesTest, TellsWhetherAStateStillHolds)
{
    const std::pair<const char*, int> cases[] = {
        {R"({"s":0,"buffer":[{"time":2,"action":[{"name":"s"}]}]})", 0},
        {R"({"s":1,"buffer":[{"time":0,"action":[{"name":"s"}]},{"time":-1,"action":[{"name":"s"}]}]})", 1},
        {R"({"s":1,"buffer":[{"time":0,"action":[{"name":"s"}]}]})", 0},
        {R"({"s":1,"buffer":[]})", 1},
        {R"({"s":1})", 0}};
    for (const auto& [record, state] : cases)
        EXPECT_EQ(hasState(parse(record), "s"), state) << record;
}

TEST_F(FightRulesTest, TheComputerHealsTheWoundedAndAvoidsWhatIsResisted)
{
    const auto choice = [&] { return rules().skillAt({0, 3}, chooseInputs(rules(), 0).at(0).jiPos).id(); };
    meet({role("{}", {"heal", "fire", "all"})}, many(1));
    EXPECT_EQ(choice(), "fire");
    at(0, 3).set("hp", 300);
    EXPECT_EQ(choice(), "heal");
    meet({role("{}", {"cure"})}, many(1));
    EXPECT_EQ(choice(), "sk10001");
    at(0, 3).set("hp", 500);
    EXPECT_EQ(choice(), "cure");
    meet({role("{}", {"chaos"}), role(R"({"hp":100})")}, many(1));
    EXPECT_EQ(choice(), "sk10001") << "he came with so few, and can hold no more";
    meet({role("{}", {"heal", "fire", "all"})}, many(4));
    EXPECT_EQ(choice(), "all");
    meet({role("{}", {"heal", "fire", "all"})}, {role(R"({"antFire":0.9})")});
    EXPECT_EQ(choice(), "sk10001");
}
