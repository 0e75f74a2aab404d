// The lives of generals: ten biographies with their battles, the handbook, and the two folding screens that lead to
// them.
#include "component/FoldingScreens.h"
#include "content/art/Airs.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/features/cast.h"
#include "content/make/Packages.h"
#include "content/make/Stirs.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using rt::Value;
using Ids = std::vector<Value>;

// --- Biographies. One has the id of its chief; two in a row are of one main type.

struct Battle
{
    const char* name;
    int map;
    Ids companions, enemies;
};
struct Life
{
    const char *chief, *motto;
    int level; // of the enemies in its first battle
    std::array<Battle, 3> battles;
};
constexpr int livesOfAType = 2, levelsPerBattle = 2;

// clang-format off
const std::vector<Life>& lives()
{
    static const std::vector<Life> all = {
    {"g1001", "头一个扛枪来的人", 0, {{{"白水护粮", 0, {"g1002", "g1003"}, {"g1007", "g1004", "g1005"}},
                                     {"夜守渡口", 1, {"g1002", "g1003"}, {"g1009", "g1021", "g1008"}},
                                     {"还乡平寇", 2, {"g1002", "g1003"}, {"g1031", "g1007", "g1004", "g1020"}}}}},
    {"g1032", "水寇回头，江上无礁", 2, {{{"芦荡劫船", 1, {"g1003", "g1007"}, {"g1008", "g1006", "g1021"}},
                                     {"反出水寨", 3, {"g1003", "g1037"}, {"g1031", "g1015", "g1009"}},
                                     {"暗礁破敌", 1, {"g1003", "g1037", "g1038"}, {"g1103", "g1035", "g1030", "g1013"}}}}},
    {"g1000", "守关十年，未失一门", 4, {{{"初守孤关", 2, {"g1006", "g1013"}, {"g1015", "g1031", "g1007"}},
                                     {"断粮四十日", 4, {"g1013", "g1002"}, {"g1103", "g1015", "g1033", "g1008"}},
                                     {"开门一战", 5, {"g1013", "g1035", "g1039"}, {"g1017", "g1103", "g1100", "g1015"}}}}},
    {"g1115", "雪夜破营，银甲未染", 8, {{{"少年从军", 0, {"g1037", "g1001"}, {"g1013", "g1031", "g1021"}},
                                     {"雪夜破营", 4, {"g1037", "g1107"}, {"g1100", "g1035", "g1015", "g1034"}},
                                     {"单骑救主", 5, {"g1107", "g1000", "g1122"}, {"g1055", "g1100", "g1103", "g1106", "g1031"}}}}},
    {"g1030", "连井都标在图上", 3, {{{"投笔", 0, {"g1002", "g1004"}, {"g1034", "g1006", "g1007"}},
                                     {"旱原寻井", 4, {"g1021", "g1039"}, {"g1015", "g1033", "g1009"}},
                                     {"一图定三县", 2, {"g1039", "g1035", "g1037"}, {"g1010", "g1013", "g1038", "g1031"}}}}},
    {"g1080", "一方旧砚，磨穿三回", 9, {{{"帐中初策", 2, {"g1030", "g1013"}, {"g1109", "g1035", "g1032"}},
                                     {"决堤灌垒", 3, {"g1032", "g1039"}, {"g1205", "g1105", "g1101", "g1036"}},
                                     {"最后一计", 5, {"g1342", "g1000", "g1105"}, {"g1012", "g1373", "g1134", "g1100", "g1106"}}}}},
    {"g1102", "代兄从军三年", 5, {{{"易装出塞", 4, {"g1006", "g1009"}, {"g1015", "g1021", "g1007"}},
                                     {"黑山夺旗", 2, {"g1006", "g1033"}, {"g1103", "g1031", "g1035", "g1014"}},
                                     {"还我红妆", 5, {"g1033", "g1014", "g1122"}, {"g1134", "g1100", "g1034", "g1013"}}}}},
    {"g1374", "家传双刀，只教女儿", 10, {{{"擂台三年", 0, {"g1038", "g1005"}, {"g1107", "g1037", "g1031"}},
                                     {"千里护镖", 3, {"g1038", "g1104"}, {"g1200", "g1032", "g1103", "g1101"}},
                                     {"双刀退敌", 5, {"g1102", "g1104", "g1108"}, {"g1203", "g1352", "g1100", "g1202", "g1105"}}}}},
    {"g1010", "二十年不失一渡", 7, {{{"据河", 1, {"g1039", "g1032"}, {"g1035", "g1013", "g1030"}},
                                     {"七渡烽烟", 3, {"g1032", "g1034"}, {"g1011", "g1107", "g1109", "g1037"}},
                                     {"不取一寸", 1, {"g1000", "g1034", "g1105"}, {"g1016", "g1205", "g1204", "g1102"}}}}},
    {"g1280", "起于行伍，终有四方", 12, {{{"行伍举事", 0, {"g1100", "g1006"}, {"g1010", "g1105", "g1034", "g1035"}},
                                     {"北逐朔风", 4, {"g1100", "g1201"}, {"g1017", "g1224", "g1103", "g1352", "g1106"}},
                                     {"会猎中原", 5, {"g1055", "g1201", "g1080"}, {"g1011", "g1012", "g1016", "g1302", "g1303", "g1304"}}}}},
    };
    return all;
}
// clang-format on

// --- The folding screens

constexpr int width = 880, height = 1060;

struct Panel
{
    const char *label, *general;
    Color silk;
    Spot face;   // between his eyes
    double size; // his half body's width
    Spot labelAt;
};
constexpr Panel kindsOfLife[] = {{"草莽", "g1001", palette::pine, {215, 200}, 470, {300, 470}},
                                 {"名将", "g1115", palette::cinnabar, {600, 140}, 370, {705, 296}},
                                 {"谋臣", "g1080", palette::azurite, {570, 480}, 350, {710, 655}},
                                 {"巾帼", "g1374", palette::plum, {190, 720}, 420, {225, 1000}},
                                 {"诸侯", "g1280", palette::amber, {530, 840}, 360, {715, 1000}}};
constexpr Panel kindsOfGeneral[] = {{"神将", "g1055", palette::cinnabar, {540, 120}, 310, {705, 90}},
                                    {"名将", "g1115", palette::amber, {430, 395}, 280, {660, 345}},
                                    {"俊材", "g1000", palette::plum, {175, 150}, 260, {275, 268}},
                                    {"英材", "g1013", palette::azurite, {135, 450}, 260, {215, 575}},
                                    {"良材", "g1001", palette::pine, {590, 585}, 230, {725, 545}},
                                    {"将星", "g1280", dye::navy, {680, 870}, 340, {445, 1000}},
                                    {"巾帼", "g1340", dye::rose, {250, 760}, 330, {450, 710}}};

// --- Tables

Value biographies()
{
    const Value all = rt::record();
    for (int index = 0; const Life& life : lives()) {
        const General& chief = generalNamed(life.chief);
        const Value related = rt::array();
        for (const Battle& battle : life.battles) {
            const Value own = rt::array({life.chief});
            own.append(rt::array(battle.companions));
            const std::string id = rt::textOf("bat", chief.id.substr(1), "_", related.size() + 1);
            all.ensure("bioBat").set(id, rt::record({{"name", battle.name},
                                                     {"map", rt::record({{"id", rt::textOf("map", battle.map)}})},
                                                     {"fixedGen", own},
                                                     {"enemies", rt::array(battle.enemies)},
                                                     {"enemyLv", life.level + levelsPerBattle * related.size()}}));
            related.push(id);
        }
        all.ensure("bio").set(life.chief, rt::record({{"name", rt::textOf(chief.xing, chief.ming, "传")},
                                                      {"motto", life.motto},
                                                      {"mainType", index++ / livesOfAType},
                                                      {"pow", life.level},
                                                      {"relatedId", related}}));
    }
    return all;
}

Value prices(int least) // by quality
{
    const Value row = rt::record({{"gameMoney", rt::array()}, {"food", rt::array()}});
    for (int quality = 0; quality < 5; ++quality) {
        row["gameMoney"].push(least << quality);
        row["food"].push(least / 2 << quality);
    }
    return row;
}

Value settings()
{
    const Value names = rt::array(), pages = rt::array(), bosses = rt::array();
    for (const General& general : cast())
        if (general.isBoss()) bosses.push(general.id);
    for (const Panel& panel : kindsOfLife)
        names.push(rt::textOf(panel.label, "列传"));
    for (int quality = 4; quality >= 0; --quality)
        pages.push(rt::record({{"qlt", quality}}));
    pages.push(rt::record({{"star", 1}}));
    pages.push(rt::record({{"sex", 1}}));
    const Value entering = rt::record(
        {{"chiefGen", prices(400)}, {"otherGen", prices(200)}, {"starScale", 1.5}, {"kingGenEnterUserMoney", 20}});
    return rt::record(
        {{"biography", rt::record({{"name", "群英列传"},
                                   {"mainType", names},
                                   {"bioBatDayRFTimesLmt", 5},
                                   {"tqExtComNumLmt", 2},
                                   // By quality. The king has the highest, and opens each battle again by winning it.
                                   {"general", rt::record({{"toBioMinGdLmt", rt::array({0, 0, 1, 2, 0})}})},
                                   {"enterBatCost", entering},
                                   {"rwd", rt::record({{"bioBatFirstTimeCompRwd", "bioFirstWin"},
                                                       {"bioBatOtherRwd", "bioWinAgain"}})}})},
         {"manual",
          rt::record(
              {{"general", rt::record({{"mainType", pages}, {"specialId", bosses}, {"atvCostId", "manualEntry"}})}})},
         {"general", rt::record({{"basicGenNum", 3}, {"genPlusNum", 1}})}});
}

Value costs()
{
    return rt::record(
        {{"manualEntry", package({money(3000)})},
         {"bioFirstWin", package({gold(30), item("prop1023"), item("prop1016", 2), item("prop1000", 20)})},
         {"bioWinAgain", package({money(1500), item("prop1000", 5), item("prop1063")})}});
}

// --- Pictures

void trace(Canvas& canvas, const game::foldingScreens::Panel& corners)
{
    cairo_new_path(canvas);
    for (const rt::Point& corner : corners)
        cairo_line_to(canvas, corner.x * width, corner.y * height);
    cairo_close_path(canvas);
}

void paintPanel(Canvas& canvas, const Panel& panel)
{
    const double size = panel.size;
    const auto [x, y] = panel.face;
    veil(canvas, canvas.box(), lighter(panel.silk, 0.45), lighter(panel.silk, 0.45));
    range(canvas, {.room = {x - 420, y - 110, 940, 330}, .mountains = 6, .haze = 0.45},
          {.mist = lighter(panel.silk, 0.3), .high = darker(panel.silk, 0.3), .middle = panel.silk, .low = panel.silk});
    halo(canvas, panel.face, 0.5 * size, rgb(0xFFF3D0, 0.9));
    putHalfBody(canvas, generalNamed(panel.general).sitter(), {x - 0.5 * size, y - 0.36 * size, size, 0});
    const Color foot = darker(panel.silk, 0.45);
    veil(canvas, {0, y + 0.42 * size, width, 0.33 * size}, foot.faded(0), foot);
    veil(canvas, {0, y + 0.75 * size, width, height}, foot, foot);
}

void foldingScreen(Canvas& canvas, const game::foldingScreens::Panels* outlines, std::span<const Panel> panels)
{
    for (std::size_t i = 0; i < panels.size(); ++i) {
        Canvas own(width, height, panels[i].label);
        paintPanel(own, panels[i]);
        const Saved saved(canvas);
        trace(canvas, outlines->at(i));
        cairo_clip(canvas);
        canvas.put(own);
    }
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    for (const auto& [line, color] :
         {std::pair{17.0, palette::gold}, {12.0, palette::deepLacquer}, {2.0, palette::lightGold}})
    {
        for (const auto& corners : *outlines) {
            trace(canvas, corners);
            canvas.use(color);
            cairo_set_line_width(canvas, line);
            cairo_stroke(canvas);
        }
    }
    for (const Panel& panel : panels)
        tablet(canvas, {panel.labelAt.x - 70, panel.labelAt.y - 33, 140, 66}, panel.label, 44);
}

void card(Canvas& canvas, const General* chief, Color silk)
{
    paper(canvas, canvas.box());
    range(canvas, {.room = {260, 60, 600, 220}, .mountains = 5, .haze = 0.8});
    canvas.shade({0, 0, 330, 248}, [&](double x, double) { return silk.faded(std::clamp((330 - x) / 200, 0.0, 0.9)); });
    halo(canvas, {150, 105}, 130, rgb(0xFFF3D0, 0.8));
    putHalfBody(canvas, chief->sitter(), {0, -6, 300, 0});
    goldFrame(canvas, canvas.box().inset(4), {.line = 3});
}

void battleGround(Canvas& canvas) // its left is dark, for heads and names
{
    constexpr Light dusk{.mist = rgb(0xC98A52), .high = rgb(0x3C2C34), .middle = rgb(0x5E3E36), .low = rgb(0x96603C)};
    veil(canvas, canvas.box(), rgb(0x5A3640), rgb(0xE0A05C));
    halo(canvas, {600, 120}, 190, rgb(0xFFD890, 0.85));
    range(canvas, {.room = {300, 34, 560, 150}, .mountains = 7, .haze = 0.35}, dusk);
    city(canvas, {500, 86, 300, 104}, 0.1);
    for (const auto& [x, wind] : {std::pair{470.0, 1.0}, {785.0, -1.0}})
        banner(canvas, {.foot = {x, 214}, .height = 140, .wind = wind});
    veil(canvas, {0, 150, 810, 66}, rgb(0x3A241C, 0), rgb(0x3A241C, 0.9));
    canvas.shade(canvas.box(),
                 [](double x, double) { return palette::deepLacquer.faded(0.1 + 0.82 * (1 - smooth(330, 640, x))); });
    goldFrame(canvas, canvas.box().inset(4));
}

void print(Canvas& canvas, const char* text, Color color, bool isRound)
{
    seal(canvas, canvas.box().inset(4), text,
         {.round = isRound, .wear = 0.25, .color = color, .ground = palette::paper});
}

std::vector<Picture> pictures()
{
    namespace screens = game::foldingScreens;
    std::vector<Picture> all{{"liezhuan_screen",
                              width,
                              height,
                              with(&foldingScreen, &screens::ofBiographies(), kindsOfLife),
                              {.painting = true}},
                             {"tujian_screen",
                              width,
                              height,
                              with(&foldingScreen, &screens::ofHandbook(), kindsOfGeneral),
                              {.painting = true}},
                             {"liezhuan_mote", 22, 22, with(&gleam, rgb(0xFFEDB8))},
                             {"liezhuang_warbk", 810, 216, &battleGround},
                             {"liezhuan_jipo", 130, 130, with(&print, "破", palette::vermilion, false)},
                             {"lz_junzhu", 80, 80, with(&print, "君", palette::amber, true)},
                             {"lz_whole", 130, 130, with(&print, "成", palette::vermilion, false)},
                             {"lz_sealed", 130, 130, with(&print, "封", dye::grey, true)}};
    for (int index = 0; const Life& life : lives())
        all.push_back({rt::textOf("lz_", life.chief), 808, 248,
                       with(&card, &generalNamed(life.chief), kindsOfLife[index++ / livesOfAType].silk)});
    return all;
}

std::vector<Clip> clips()
{
    std::vector<Clip> all;
    for (const std::string name : {"liezhuan", "tujian"}) {
        std::vector<Layer> layers{standing(name + "_screen", {width / 2.0, height / 2.0})};
        for (int i = 0; i < 16; ++i) {
            const Spot from{60.0 + 50 * i, 300.0 + i * 7 % 16 * 48};
            layers.push_back(
                drifting("liezhuan_mote", from, {from.x + 40, from.y - 240}, 0.5 + i % 3 * 0.25, i * 0.37));
        }
        all.push_back(stirring(name + "_bg", width, height, layers));
    }
    return all;
}

} // namespace

extern const Feature livesOfGenerals;
const Feature livesOfGenerals{.name = "lives",
                              .tables = {{"biography", &biographies}, {"basicPub", &settings}, {"consumeCon", &costs}},
                              .pictures = &pictures,
                              .clips = &clips};

} // namespace content
