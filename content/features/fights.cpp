// Skills, and the enemies whom activities set against the player.
#include "content/features/equipment.h"
#include "content/make/Feature.h"

namespace content {

namespace {

using rt::Value;

// --- Skills

enum Reach
{
    himself = 0,
    allFriends = 1,
    oneEnemy = 10,
    allEnemies = 11,
    oneAndNeighbours = 12
};
enum Element
{
    none,
    fire,
    water,
    lightning,
    earth
};
enum Way
{
    force, // against the defence
    wit    // against composure
};
constexpr int passive = 2, skillLevels = 10;

struct Skill
{
    const char *id, *name, *intro;
    Reach reach;
    Way way;
    int cost;  // skill points
    int power; // percent of the attack, at the first level
    Element element = none;
    bool withBow = false;
};
constexpr Skill attacks[] = {
    {"sk10000", "按兵", "原地不动，静待时机。", himself, force, 0, 0},
    {"sk10001", "挥击", "以手中兵刃攻击一名敌将。", oneEnemy, force, 0, 100},
    {"sk10002", "施策", "以言语扰乱一名敌将。", oneEnemy, wit, 0, 100},
    {"sk11000", "突阵", "直取一名敌将。", oneEnemy, force, 2, 130},
    {"sk11002", "横扫", "波及一名敌将及其左右。", oneAndNeighbours, force, 3, 90},
    {"sk11012", "连珠箭", "弓弦三响，箭箭不离一人。", oneEnemy, force, 2, 135, none, true},
    {"sk11019", "破军", "全力一击，不留后手。", oneEnemy, force, 4, 180},
    {"sk11025", "燎原", "枪上带火，横贯敌阵。", oneAndNeighbours, force, 4, 110, fire},
    {"sk11034", "箭雨", "万箭齐发，敌阵无人可避。", allEnemies, force, 5, 80, none, true},
    {"sk11035", "狂斩", "一刀快过一刀。", oneEnemy, force, 3, 150},
    {"sk11063", "搦战", "当面叫阵，激敌来攻。", oneEnemy, force, 2, 120},
    {"sk12003", "火攻", "借东风，烧敌一营。", oneAndNeighbours, wit, 3, 100, fire},
    {"sk12008", "决水", "掘堤放水，淹没敌阵。", allEnemies, wit, 5, 80, water},
    {"sk12020", "引雷", "雷落旗杆，敌胆俱裂。", oneEnemy, wit, 4, 170, lightning},
};

Value byLevel(double first, double step)
{
    const Value all = rt::array();
    for (int level = 0; level < skillLevels; ++level)
        all.push(first + step * level);
    return all;
}

// What it does at the moments of a fight that the mode names.
Value acts(int mode, const Value& action)
{
    return rt::array({rt::record({{"mode", mode}, {"action", rt::array({action})}})});
}

Value skills()
{
    constexpr int onAttack = 0, onTurn = 4;
    const Value all = rt::record();
    for (const auto& [id, name, intro, reach, way, cost, power, element, withBow] : attacks) {
        const Value skill = rt::record({{"name", name},
                                        {"intro", intro},
                                        {"target", reach},
                                        {"type", 0},
                                        {"extType", way},
                                        {"effectType", way},
                                        {"dot", cost},
                                        {"topLvLmt", skillLevels}});
        if (element) skill.set("element", element);
        if (withBow) skill.set("weaponType", 1);
        if (power)
            skill.set("repeat", acts(onAttack, rt::record({{"type", "fight"},
                                                           {"attackType", way},
                                                           {"element", element},
                                                           {"target", 1},
                                                           {"op", "*"},
                                                           {"value", byLevel(power / 100.0, 0.05)}})));
        all.set(id, skill);
    }
    for (const auto& [id, name, intro, reach, type, cost, first] :
         {std::tuple("sk12004", "养气", "每逢己方行动，恢复少许兵力。", himself, passive, 0, 0.03),
          {"sk12033", "医术", "救治全军，使伤者归队。", allFriends, 0, 3, 0.1}})
    {
        const Value heal = rt::record({{"type", "attri"},
                                       {"name", "hp"},
                                       {"op", "+"},
                                       {"sourceName", "maxHp"},
                                       {"target", 1},
                                       {"value", byLevel(first, 0.01)}});
        all.set(id, rt::record({{"name", name},
                                {"intro", intro},
                                {"target", reach},
                                {"type", type},
                                {"extType", wit},
                                {"effectType", wit},
                                {"dot", cost},
                                {"topLvLmt", skillLevels},
                                {"repeat", acts(type == passive ? onTurn : onAttack, heal)}}));
    }
    return all;
}

// --- Enemies. Each has the looks of a general, and grows with his rank.

struct Enemy
{
    const char *general, *name;
    int roleType;
    const char* skill;
};
constexpr Enemy raiders[] = {
    {"g1013", "寨主", 0, "sk11000"}, {"g1015", "头目", 0, "sk11035"}, {"g1014", "师爷", 1, "sk12003"}};
constexpr Enemy champions[] = {
    {"g1381", "狂将", 0, "sk11063"}, {"g1055", "先锋", 0, "sk11025"}, {"g1080", "军师", 1, "sk12008"}};

Value fighters(std::span<const Enemy> enemies, const char* prefix, int ranks, int strength)
{
    const Value all = rt::record();
    for (std::size_t i = 0; i < enemies.size(); ++i) {
        for (int rank = 0; rank < ranks; ++rank) {
            const auto& [general, name, roleType, skill] = enemies[i];
            const int power = strength * (rank + 1), front = roleType ? power / 2 : power, mind = power * 3 / 2 - front;
            all.set(rt::textOf(prefix, i, "_", rank),
                    rt::record({{"id", general},
                                {"name", name},
                                {"roleType", roleType},
                                {"arrow", 0},
                                {"grade", rank},
                                {"hp", 20 * power},
                                {"maxHp", 20 * power},
                                {"cmd", power},
                                {"frc", front},
                                {"iq", mind},
                                {"agi", power},
                                {"str", 4 * front},
                                {"dfs", 2 * power},
                                {"ats", 4 * mind},
                                {"adf", 2 * power},
                                {"dex", power},
                                {"agl", power / 2},
                                {"mainWpnPropId", equipmentId(equipmentKinds[roleType ? 4 : 0], std::min(rank, 4))},
                                {"skillList", rt::array({rt::record({{"id", skill}, {"level", 1 + rank}})})},
                                {"skillListB", rt::array()}}));
        }
    }
    return all;
}
Value bandits() { return fighters(raiders, "kou", 5, 40); }
Value bosses() { return fighters(champions, "jiang", 5, 90); }

Value merges()
{
    return rt::record(
        {{"roleAttribute", rt::record({{"mergeList", rt::array({"roleAttribute0", "roleAttribute1"})}})}});
}

// --- How fights look, by the speed of the replay

Value show()
{
    const auto particles = [](int can) { return rt::record({{"can", can}}); };
    return rt::record({{"frameRates", rt::array({30, 45, 60})},
                       {"frameRateParticles", rt::array({particles(1), particles(1), particles(0)})}});
}

Value settings()
{
    constexpr const char* difficulties[] = {"寻常", "艰险", "死斗", "绝境", "无双"};
    const Value choices = rt::record();
    for (const int count : {2, 3, 5})
        choices.set(rt::textOf("num", count), rt::array(std::vector<Value>(difficulties, difficulties + count)));
    return rt::record({{"fight", rt::record({{"moraleCoef", 0.1}, {"chooseDetail", choices}})},
                       {"element", rt::record({{"elementArr", rt::array({"无", "火", "水", "雷", "土"})}})}});
}

} // namespace

extern const Feature fights;
const Feature fights{.name = "fights",
                     .tables = {{"fightSkill", &skills},
                                {"roleAttribute0", &bandits},
                                {"roleAttribute1", &bosses},
                                {"mergeConfig", &merges},
                                {"fight", &show},
                                {"basicPub", &settings}}};

} // namespace content
