// The fights of the calendar: three trials for each day, and the bosses with their prizes and their ranking.
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/make/Feature.h"
#include "content/make/FightRows.h"
#include "content/make/Packages.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using rt::Value;
using Values = std::vector<Value>;

constexpr auto home = "cC4_5";
constexpr int difficulties = 3;

// --- Trials. The harder one is, the higher the rank of its enemies, and the more it pays.

struct Trial
{
    const char *id, *intro, *scene;
    std::vector<std::vector<const char*>> waves; // without their rank
    Values (*reward)(int worth);
    int turns = 0;
    bool isWithoutLeader = false;
    bool isToHoldOut = false; // he wins when the turns are over
};
constexpr int ranks[difficulties]{0, 2, 4}, worths[difficulties]{1, 3, 6}, attempts = 2;
constexpr double troops[difficulties]{4, 0.65, 0.6}; // so that it takes a few rounds

// clang-format off
const Trial trials[]{
    {"hubiao", "商队今日过境，山里的人也知道。护它过了山口，货主按里程付钱。", "cj_3",
     {{"kou5", "kou4"}, {"kou1"}}, [](int worth) { return Values{money(3000 * worth)}; }, 8, false, true},
    {"jieliang", "敌军粮车在渡口歇脚，押粮的正在吃饭。要赶在他们吃完之前。", "cj_2",
     {{"kou3", "kou4"}}, [](int worth) { return Values{food(3000 * worth)}; }, 8},
    {"jiaochang", "各营推了好手上场，点名要会一会主公的将军们。主公只许看，不许帮。", "cj_0",
     {{"kou0", "kou2", "kou5"}}, [](int worth) { return Values{item("prop1008", worth), item("prop1016", worth)}; }, 0, true},
};
// clang-format on

void addTrial(const Value& fights, const Value& packages, const Trial& trial, int difficulty)
{
    Waves waves;
    for (const auto& wave : trial.waves) {
        waves.emplace_back();
        for (const char* kind : wave)
            waves.back().emplace_back(rt::textOf(kind, "_", ranks[difficulty]), troops[difficulty]);
    }
    const Value choice = trial.isWithoutLeader ? rt::record({{"sltNoGenStar", 1}, {"sltGidOnce", 1}}) : rt::record();
    const Value row = fightRow(trial.intro, home, home, trial.scene, 4, waves,
                               {step("detail"), step("chooseGen", choice), step("fight")});
    const std::string id = rt::textOf(trial.id, difficulty), reward = "fight_" + id;
    row.set("times", attempts);
    row.set("rewardId", reward);
    if (trial.turns) row.set("maxTrun", trial.turns);
    if (trial.isToHoldOut) row.set("maxTrunType", 1);
    if (trial.isWithoutLeader) row.set("cost", "trialStake");
    fights.set(id, row);
    packages.set(reward, package(trial.reward(worths[difficulty])));
}

// --- Bosses. Their guards come first, and nobody beats them alone.

struct Boss
{
    const char *id, *intro;
    game::rules::BossType type;
    const char *city, *scene;
    const char* giant;
    int rank;
    double troops; // of the giant; each guard has a tenth
    int worth;
};
constexpr auto ofTheWorld = game::rules::WORLDBOSSTYPE, ofAGuild = game::rules::GANGBOSSTYPE,
               ofTheSharedWorld = game::rules::PVPBOSSTYPE;
constexpr auto redHair = "赤发魔占了帮会的货栈，扬言要收三成。帮中弟兄轮番上阵，伤了它的都有份。";

// clang-format off
constexpr Boss giants[]{
    {"shanxiao", "山魈王下山了，一步踏平半亩田。天下诸侯暂且罢兵，合力讨之。", ofTheWorld, home, "cj_3", "ju0", 1, 60, 4},
    {"tongmian", "铜面鬼盘踞安定城外，不问旗号，见人就打。据有安定或其邻城，方可出兵。", ofTheSharedWorld, "cC0_0", "cj_0", "ju1", 2, 60, 6},
    {"chifa0", redHair, ofAGuild, home, "cj_1", "ju2", 0, 30, 2},
    {"chifa1", redHair, ofAGuild, home, "cj_1", "ju2", 2, 40, 4},
    {"chifa2", redHair, ofAGuild, home, "cj_1", "ju2", 4, 50, 7},
};
// clang-format on

// The last place of each rank, and its share of the first prize. Few guilds have more than ten hunters, so there the
// third rank is the last.
constexpr std::pair<int, double> prizeRanks[]{{1, 1}, {3, 0.7}, {10, 0.45}, {999, 0.25}};

Value prizeOf(double worth)
{
    return package({gold(int(25 * worth)), money(int(4000 * worth)), item("prop1016", int(std::ceil(worth)))});
}

void addBoss(const Value& fights, const Value& packages, const Boss& boss)
{
    const auto guard = [&](const char* kind) { return Foe(rt::textOf(kind, "_", boss.rank), boss.troops / 10); };
    const Waves waves{{guard("kou5"), guard("kou3"), guard("kou4")},
                      {{rt::textOf(boss.giant, "_", boss.rank), boss.troops}, guard("kou2")}};
    Values steps{step("detail"), step("chooseGen"), step("fight")};
    if (boss.type == ofTheSharedWorld) steps.insert(steps.begin() + 1, step("chooseCity"));

    const Value prizes = rt::array();
    for (const auto& [lastPlace, share] : std::span(prizeRanks).first(boss.type == ofAGuild ? 3 : 4)) {
        const std::string id = rt::textOf("boss_", boss.id, "_", lastPlace);
        prizes.push(rt::array({lastPlace, id}));
        packages.set(id, prizeOf(boss.worth * share));
    }
    const Value row = fightRow(boss.intro, boss.city, boss.city, boss.scene, 8, waves, steps);
    row.set("times", 3);
    row.set("maxTrun", 10);
    row.set("rewardId", "bossSpoils");
    const Value least = prizes[prizes.size() - 1][1]; // which every hunter gets
    row.set("worldBoss",
            rt::record({{"type", boss.type}, {"zsRwd", least}, {"cost", "bossAgain"}, {"prizes", prizes}}));
    fights.set(boss.id, row);
}

std::pair<Value, Value> fightsAndPackages()
{
    const Value fights = rt::record();
    const Value packages = rt::record({{"trialStake", package({money(500)})},
                                       {"bossSpoils", package({money(1000), food(1000)})},
                                       {"bossAgain", package({gold(20)})},
                                       {"worldbossZS", prizeOf(1)},
                                       {"openGangBoss", package({money(10000)})}});
    for (const Trial& trial : trials)
        for (int difficulty = 0; difficulty < difficulties; ++difficulty)
            addTrial(fights, packages, trial, difficulty);
    for (const Boss& boss : giants)
        addBoss(fights, packages, boss);
    return {fights, packages};
}

Value settings()
{
    const Value boss = rt::record({{"lv", rt::array({0, 2, 4})},
                                   {"fightId", rt::array({"chifa0", "chifa1", "chifa2"})},
                                   {"score", 200}, // one donation
                                   {"missId", "openGangBoss"}});
    return rt::record({{"gang", rt::record({{"boss", boss}})}});
}

Value sizes() { return rt::record({{"modleScale", rt::record({{"g1901", 1.75}, {"g1902", 1.6}, {"g1903", 1.65}})}}); }

// --- The ranking

constexpr int medalSide = 96;

void medal(Canvas& canvas, Color metal, const char* sign)
{
    const Spot middle = canvas.box().middle();
    constexpr int petals = 12;
    for (int i = 0; i < petals; ++i) {
        const double angle = 2 * std::numbers::pi * i / petals, half = std::numbers::pi / petals;
        cairo_arc(canvas, middle.x + 36 * std::cos(angle), middle.y + 36 * std::sin(angle), 9.6, angle - 5.5 * half,
                  angle + 5.5 * half);
    }
    cairo_close_path(canvas);
    canvas.use(mix(metal, palette::ink, 0.25));
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
    for (const auto& [radius, color] : {std::pair{35.0, palette::ink},
                                        {33.5, mix(metal, rgb(0xFFFFFF), 0.45)},
                                        {30.5, mix(metal, palette::ink, 0.4)},
                                        {29.0, metal}})
    {
        canvas.use(color);
        cairo_arc(canvas, middle.x, middle.y, radius, 0, 2 * std::numbers::pi);
        cairo_fill(canvas);
    }
    if (*sign) write(canvas, sign, middle, {.size = 40, .bold = true, .rough = 0.4});
}

void ownPlate(Canvas& canvas)
{
    const Box box = canvas.box().inset(3);
    notchedPath(canvas, box, 6);
    canvas.use(rgb(0xF3D58E));
    cairo_fill(canvas);
    goldFrame(canvas, box.inset(2), {.notch = 6, .line = 2.6, .gap = 2});
}

std::vector<Picture> pictures()
{
    return {{"newSC_ranking_01", medalSide, medalSide, with(&medal, rgb(0xE6B93E), "壹")},
            {"newSC_ranking_02", medalSide, medalSide, with(&medal, rgb(0xC4CBD2), "贰")},
            {"newSC_ranking_03", medalSide, medalSide, with(&medal, rgb(0xC98552), "叁")},
            {"newSC_ranking_diwen", medalSide, medalSide, with(&medal, rgb(0x54392B), "")},
            {"selectedTexture", 64, 64, &ownPlate, {.grid = {24, 24, 16, 16}}}};
}

} // namespace

extern const Feature bosses;
const Feature bosses{.name = "bosses",
                     .tables = {{"activefight", [] { return fightsAndPackages().first; }},
                                {"consumeCon", [] { return fightsAndPackages().second; }},
                                {"basicPub", &settings},
                                {"fight", &sizes}},
                     .pictures = &pictures};

} // namespace content
