// The rules of all fights, the enemies whom stories and activities set against the player, and the first story fights.
#include "content/features/equipment.h"
#include "content/make/Feature.h"
#include "content/make/FightRows.h"
#include "content/make/Quests.h"

namespace content {

namespace {

using rt::Value;

// --- Enemies. Each has the looks of a general, and grows with his rank.

struct Enemy
{
    const char *general, *name;
    int weapon; // its kind; a fan makes a scholar
    std::vector<const char*> skills, passives = {};
    bool hasBow = false;
};
constexpr int fan = 4;

// clang-format off
const Enemy raiders[] = {
    {"g1013", "寨主",   0,   {"sk11000", "sk11002"}},
    {"g1032", "头目",   2,   {"sk11035", "sk11015"}, {}, true},
    {"g1030", "师爷",   fan, {"sk12003", "sk12012"}},
    {"g1031", "屠夫",   3,   {"sk11008"}, {"sk13007"}},
    {"g1021", "弓手",   1,   {"sk11012"}, {}, true},
    {"g1007", "喽啰",   0,   {"sk11005"}},
};
const Enemy champions[] = {
    {"g1100", "狂将",   3,   {"sk11063", "sk11019"}, {"sk13002"}},
    {"g1055", "先锋",   1,   {"sk11025", "sk11030"}, {"sk13001"}},
    {"g1101", "军师",   fan, {"sk12008", "sk12010"}, {"sk13005"}},
    {"g1035", "亲卫",   0,   {"sk11010", "sk11022"}, {"sk13004"}},
    {"g1224", "神射",   2,   {"sk11034", "sk11015"}, {"sk13003"}, true},
    {"g1106", "方士",   fan, {"sk12020", "sk12033"}, {"sk13006"}},
};
const Enemy smiths[] = { // of 宛城
    {"g1109", "账房",   fan, {"sk12010"}},
    {"g1107", "炉工",   3,   {"sk11025"}},
    {"g1035", "甲匠",   0,   {"sk11020", "sk11005"}},
    {"g1105", "铁匠",   3,   {"sk11008"}, {"sk13007"}},
};
const Enemy giants[] = {
    {"g1901", "山魈王", 3,   {"sk11063", "sk11008"}, {"sk13007"}},
    {"g1902", "铜面鬼", 1,   {"sk11025", "sk11019"}, {"sk13004"}},
    {"g1903", "赤发魔", 0,   {"sk11002", "sk11010"}, {"sk13002"}},
};
// clang-format on

Value learnt(const std::vector<const char*>& ids, int level)
{
    const Value all = rt::array();
    for (const char* id : ids)
        all.push(rt::record({{"id", id}, {"level", level}}));
    return all;
}

// His attributes follow from his training as a general's do.
Value fighter(const Enemy& enemy, int rank, int training)
{
    const int isScholar = enemy.weapon == fan, strong = training * 6 / 5, weak = training * 3 / 5;
    const int frc = isScholar ? weak : strong, iq = isScholar ? strong : weak;
    const Value row = rt::record({{"id", enemy.general},
                                  {"name", enemy.name},
                                  {"roleType", isScholar},
                                  {"arrow", int(enemy.hasBow)},
                                  {"grade", rank},
                                  {"hp", 10 * training},
                                  {"maxHp", 10 * training},
                                  {"cmd", training},
                                  {"frc", frc},
                                  {"iq", iq},
                                  {"agi", training},
                                  {"str", 3 * frc + training},
                                  {"dfs", 2 * training + frc},
                                  {"ats", 3 * iq + training},
                                  {"adf", 2 * iq + training},
                                  {"mainWpnPropId", equipmentId(equipmentKinds[enemy.weapon], rank)},
                                  {"skillList", learnt(enemy.skills, 1 + rank)},
                                  {"skillListB", learnt(enemy.passives, 1 + rank)}});
    if (enemy.hasBow) row.set("extWpnPropId", equipmentId({1, 0, "", ""}, rank));
    return row;
}

// "kou1_3" is the second raider at the fourth rank.
Value fighters(std::span<const Enemy> enemies, const char* prefix, int trainingPerRank)
{
    const Value all = rt::record();
    for (std::size_t i = 0; i < enemies.size(); ++i)
        for (int rank = 0; rank < equipmentQualities; ++rank)
            all.set(rt::textOf(prefix, i, "_", rank), fighter(enemies[i], rank, trainingPerRank * (rank + 1)));
    return all;
}
Value bandits() { return fighters(raiders, "kou", 55); }
Value workshop()
{
    constexpr int rank = 1, training = 132;
    const Value all = rt::record();
    for (int index = 0; const Enemy& smith : smiths)
        all.set(rt::textOf("tie", index++), fighter(smith, rank, training));
    return all;
}
Value bosses() { return fighters(champions, "jiang", 110); }
Value monsters() { return fighters(giants, "ju", 70); }

Value merges()
{
    return rt::record(
        {{"roleAttribute", rt::record({{"mergeList", rt::array({"roleAttribute0", "roleAttribute1"})}})}});
}

// At a strength of 1: a match for one general at the beginning of his way.
Value wall()
{
    return rt::record({{"name", "城墙"},
                       {"isCity", 1},
                       {"roleType", 1},
                       {"arrow", 0},
                       {"hp", 1500},
                       {"str", 300},
                       {"dfs", 300},
                       {"ats", 300},
                       {"adf", 300},
                       {"agi", 50},
                       {"frc", 90},
                       {"iq", 90},
                       {"stateImmuneVertigo", 1},
                       {"antArrowHit", 0.3},
                       {"skillList", learnt({"sk19001"}, 1)}});
}

// --- Story fights

struct Line
{
    const char* speaker;
    int team;
    const char* text;
    const char* action = nullptr;
};
struct StoryFight
{
    const char *id, *mission, *intro, *city, *scene; // the story of its mission, if it has one, comes first
    Waves waves;
    std::vector<Line> talk;
    double wall = 0;
    bool teaches = false;                                // by hand, and with the touch guide
    const char *spoils = nullptr, *afterwards = nullptr; // a package, and a story for when it is won
};

// clang-format off
const StoryFight storyFights[] = {
    {"chuzhen", "m1006", "几个毛贼在城外劫粮，正好拿来练兵。", "cC4_5", "cj_0",
     {{"kou5_0", "kou4_0", "kou1_0"}},
     {{"g1007", 1, "此路是我开，留下粮车来！", "atk"},
      {"g1002", 0, "主公，先点将领的头像，为他选好技能，再擂鼓进兵。"}},
     0, true},
    {"heifengzhai", "m1304", "黑风寨盘踞山口，前有哨卡，后有大寨。", "cC3_6", "cj_3",
     {{"kou5_0", "kou4_0"}, {"kou0_1", "kou2_0", "kou1_1"}},
     {{"g1007", 1, "站住！再往前一步，就是黑风寨的地界。"},
      {"g1001", 0, "找的就是黑风寨。叫你们寨主出来！", "rally"},
      {"g1021", 1, "……先过我这一关。"},
      {"g1002", 0, "这只是哨卡。留些技能点，对付后面的寨主。"}},
     0, false, "strongholdSpoils", "strongholdTaken"},
    {"pochengmen", nullptr, "守军退到城下，背城一战。破了城门，此城可得。", "cC4_6", "cj_1",
     {{"kou3_0", "kou4_0"}},
     {{"g1031", 1, "城在人在！放马过来！", "rally"},
      {"g1003", 0, "先破守军，再砸城门。当心城头的滚木！"}},
     0.8},
};
// clang-format on

Value storyRows()
{
    const Value lessons = rt::record({{"id0", "fightLesson"}}); // before the first round, which may be the last
    const Value all = rt::record();
    for (const StoryFight& fight : storyFights) {
        const Value rules = fight.teaches ? rt::record({{"canAotu", false}, {"canQuit", false}, {"guide", lessons}})
                                          : rt::record({{"chooseAotu", fight.wall > 0}});
        if (fight.mission) rules.set("failStoryId", "storyFightLost");
        if (fight.afterwards) rules.set("winStoryId", fight.afterwards);
        const char* source = fight.mission ? fight.city : "cC4_5"; // where the army stands after its last conquest
        const Value row = fightRow(fight.intro, fight.city, source, fight.scene, 4, fight.waves,
                                   {step("chooseGen"), step("fight", rules)});
        if (fight.mission) {
            row["action"].insert(0, step("detail"));
            row["action"].insert(0, step("story", rt::record({{"id", quest::storyOf(fight.mission)}})));
        }
        if (fight.spoils) row.set("rewardId", fight.spoils);
        if (fight.wall) row["enemy0"].set("wall", rt::record({{"strength", fight.wall}}));
        addRow(all, fight.id, row);
    }
    return all;
}

Value talks()
{
    const Value all = rt::record({{"delayTime", 2600}});
    for (const StoryFight& fight : storyFights) {
        all.set(fight.id, rt::array());
        for (const auto& [speaker, team, text, action] : fight.talk) {
            const Value line = rt::record({{"gid", speaker}, {"team", team}, {"tip", text}});
            if (action) line.set("action", action);
            all[fight.id].push(line);
        }
    }
    return all;
}

// --- All fights

// By the speed of the replay, of which 1 is the usual one.
Value show()
{
    const auto particles = [](int can) { return rt::record({{"can", can}}); };
    return rt::record(
        {{"frameRates", rt::array({30, 30, 45, 60})},
         {"frameRateParticles", rt::array({particles(1)})},
         {"fightStateArr", rt::array({"stateVertigo", "stateSilence", "stateConfusion", "stateBurning"})}});
}

Value settings()
{
    constexpr const char* difficulties[] = {"寻常", "艰险", "死斗", "绝境", "无双"};
    const Value choices = rt::record();
    for (const int count : {2, 3, 5})
        choices.set(rt::textOf("num", count), rt::array(std::vector<Value>(difficulties, difficulties + count)));
    return rt::record({{"fight", rt::record({{"moraleCoef", 0.1},
                                             {"chooseDetail", choices},
                                             {"skillDot", 4},
                                             {"skillDotMax", 6},
                                             {"maxTurn", 30},
                                             {"killExpCoef", 0.3}, // of the fallen one's fight power
                                             {"wall", wall()}})},
                       {"fightTalk", talks()},
                       {"element", rt::record({{"elementArr", rt::array({"无", "火", "水", "雷", "土"})}})}});
}

} // namespace

extern const Feature fights;
const Feature fights{.name = "fights",
                     .tables = {{"roleAttribute0", &bandits},
                                {"roleAttribute0", &workshop},
                                {"roleAttribute1", &bosses},
                                {"roleAttribute1", &monsters},
                                {"mergeConfig", &merges},
                                {"activefight", &storyRows},
                                {"fight", &show},
                                {"basicPub", &settings}}};

} // namespace content
