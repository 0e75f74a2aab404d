// The controls of a fight, the words that rise from fighters, and the window of its result.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Ink.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Ornaments.h"
#include "content/art/Plates.h"
#include "content/art/Symbols.h"
#include "content/features/cast.h"
#include "content/make/Clips.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"

namespace content {

namespace {

using namespace art;
using rt::Value;
using std::numbers::pi;

constexpr Color night = palette::deepLacquer, fire = rgb(0xD9532B), water = rgb(0x2F7DBF), lightning = rgb(0x8757C9),
                earth = rgb(0x9C7136), slate = rgb(0x5C5752);

// --- The tables

struct Tip // after a fight: why it went so, and what to do
{
    const char *key, *sign, *cause, *cure;
};
constexpr Tip tips[] = {
    {"xueliangtishi", "兵", "兵力不足", "伤兵一小时内归队，服丹更快；加封官职可多带。"},
    {"zhanlitishi", "力", "战力不及", "多带武将，饮酒服丹，再换上更好的兵甲。"},
    {"huihedao", "时", "久攻不下", "攒足技能点再发重招，合力先破一将。"},
    {"shanzetishi", "速", "剿贼太慢", "带上能打全体的技能，一两回合便可了事。"},
    {"enemyKangHuo", "火", "敌军不畏火", "改用水、雷、土的技能。"},
    {"enemyKangShui", "水", "敌军不畏水", "改用火、雷、土的技能。"},
    {"enemyKangLei", "雷", "敌军不畏雷", "改用火、水、土的技能。"},
    {"enemyKangTu", "土", "敌军不畏土", "改用火、水、雷的技能。"},
    {"enemyPuGong", "刃", "败于白刃", "换上厚甲，让防御高的武将对阵强敌。"},
    {"enemyGongNu", "箭", "败于弓弩", "骑上良马以避箭矢，先除敌军射手。"},
    {"enemyNoneSkill", "技", "败于敌将绝技", "换位避其锋芒，抢先将他击倒，或以沉默封住他。"},
    {"enemyHuoSkill", "火", "败于火攻", "换上更好的衣甲，以医术救治灼伤。"},
    {"enemyShuiSkill", "水", "败于水攻", "换上更好的衣甲，先除敌方谋士。"},
    {"enemyLeiSkill", "雷", "败于雷击", "换上更好的衣甲，莫让弱将独当一面。"},
    {"enemyTuSkill", "土", "败于落石", "换上更好的衣甲，先声夺人。"},
};

struct Word // that rises from a fighter
{
    const char *name, *text;
    Color color;
};
constexpr Color good = rgb(0x8FE08A), gain = rgb(0xF5C84A), calm = rgb(0x9CD4F5), bad = rgb(0xD9A6F2);
constexpr Word words[] = {
    {"icon_battle_mianyi", "免疫", calm},
    {"icon_battle_mianyun", "免晕", calm},
    {"icon_battle_xuanyun", "眩晕", bad},
    {"icon_battle_yishang", "移伤", gain},
    {"icon_battle_shanbi", "闪避", calm},
    {"buff_remove", "驱散", good},
    {"nolvup", "等级已满", calm},
    {"lvup", "升级", gain},
    {"blood_full", "兵力全满", good},
    {"generalpropertyup", "历练见长", gain},
    {"actionpowerlimitup", "体力提升", gain},
    {"pvpbattle_watching", "观战中", gain},
};

struct Disc // a character on a round token
{
    const char *name, *text;
    Color color;
};
constexpr Disc discs[] = {
    {"fight_element0", "技", slate},
    {"fight_element1", "火", fire},
    {"fight_element2", "水", water},
    {"fight_element3", "雷", lightning},
    {"fight_element4", "土", earth},
    {"fight_mark_vertigo", "晕", lightning},
    {"fight_mark_silence", "默", water},
    {"fight_mark_burning", "灼", fire},
    {"fight_mark_confusion", "乱", palette::pine},
    {"fight_order", "", palette::vermilion},
    {"fight_tip_mark", "", palette::darkVermilion},
};

struct Defeat
{
    const char *name, *title, *seal;
};
constexpr Defeat defeats[] = {{"fight_fail", "铩羽而归", "败"}, {"fight_huihe", "鸣金收兵", "退"}};

// --- Grounds

void fillNotched(Canvas& canvas, const Box& box, double notch, const Color& color)
{
    notchedPath(canvas, box, notch);
    canvas.use(color);
    cairo_fill(canvas);
}

void topBand(Canvas& canvas) // flat, so that the ends of the running text can fade into it
{
    canvas.shade(canvas.box(), [](double, double y) {
        return y < 72 ? night : y < 74 ? palette::gold : palette::ink.faded(0.5 * (80 - y) / 6);
    });
}

void fadingEdge(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double) { return night.faded(1 - x / canvas.width()); });
}

void bottomBar(Canvas& canvas)
{
    lacquer(canvas, {0, 4, double(canvas.width()), canvas.height() - 4.0}, {.depth = 0.8, .clouds = 0, .sheen = 0});
    canvas.shade({0, 0, double(canvas.width()), 12}, [](double, double y) {
        return y < 4             ? palette::ink.faded(y / 8)
               : y < 6           ? palette::gold
               : y > 9 && y < 10 ? palette::darkGold
                                 : Color{0, 0, 0, 0};
    });
}

void ribbon(Canvas& canvas) // it thins out at both ends
{
    const Box box = canvas.box();
    canvas.shade(box.inset(2), [&](double x, double) {
        const double inside = std::min(std::min(x, box.width - x) / 120, 1.0);
        return night.faded(0.86 * inside * inside * (3 - 2 * inside));
    });
    for (const double y : {3.0, box.height - 3})
        goldRule(canvas, {20, y}, {box.width - 20, y}, 2.4);
}

void panel(Canvas& canvas)
{
    fillNotched(canvas, canvas.box().inset(1), 10, night.faded(0.96));
    goldFrame(canvas, canvas.box().inset(2), {.notch = 9});
}

void row(Canvas& canvas, Color ground, Color edge)
{
    fillNotched(canvas, canvas.box().inset(0.5), 5, edge);
    fillNotched(canvas, canvas.box().inset(2), 4, ground);
}

void speech(Canvas& canvas)
{
    Ink::draw(canvas, 1.6, [](Ink& ink) { ink.tile("=14,3 117,3 117,57 14,57 14,37 2,30 14,23", palette::paper); });
}

void streamer(Canvas& canvas, Color color, bool fromRight)
{
    const double start = fromRight ? canvas.width() + 70 : -70, end = fromRight ? 10 : canvas.width() - 10;
    const Line along = curve({{start, 56}, {(start + end) / 2, 50}, {end, 54}});
    stroke(canvas, along, {.width = 100, .dry = 0.3, .swell = 0.25, .tip = 0.6});
    stroke(canvas, along, {.width = 84, .color = color, .dry = 0.4, .swell = 0.25, .tip = 0.6});
}

// --- Heads

void headFrame(Canvas& canvas)
{
    notchedPath(canvas, canvas.box().inset(4), 8);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, 8);
    cairo_stroke(canvas);
    goldFrame(canvas, canvas.box().inset(3), {.notch = 8, .line = 2.6});
}

void headGlow(Canvas& canvas)
{
    canvas.shade(canvas.box(), [](double x, double y) {
        const double dx = std::abs(x - 96) - 73, dy = std::abs(y - 96) - 73;
        const double out = std::hypot(std::max(dx, 0.0), std::max(dy, 0.0)) + std::min(std::max(dx, dy), 0.0);
        return rgb(0xFFE08A, std::exp(-out * out / (out > 0 ? 130 : 30)));
    });
}

void vacantHead(Canvas& canvas, const char* text)
{
    lacquer(canvas, canvas.box());
    write(canvas, text, canvas.box().middle(), {.size = 76, .color = palette::darkGold, .bold = true, .rough = 1});
}

void disc(Canvas& canvas, const Disc* kind)
{
    Ink::draw(canvas, 1.5, [&](Ink& ink) {
        ink.tile(oval(32, 32, 28), palette::gold);
        ink.flat(oval(32, 32, 25), kind->color);
    });
    if (*kind->text) write(canvas, kind->text, {32, 32}, {.size = 37, .color = palette::paper, .bold = true});
}

void bead(Canvas& canvas, Color color, bool isHollow)
{
    Ink::draw(canvas, 1.5, [&](Ink& ink) {
        if (!isHollow) return ink.gem(22, 22, 15.5, color);
        ink.tile(oval(22, 22, 15), color);
        ink.flat(oval(22, 22, 10), night);
    });
}

// --- Buttons

void drum(Canvas& canvas, const char* text)
{
    Ink::draw(canvas, 2.4, [&](Ink& ink) {
        ink.cord("110,110 196,22", 10, art::wood); // the sticks, crossed behind it
        ink.cord("110,110 24,22", 10, art::wood);
        for (const double x : {24, 196})
            ink.shape(oval(x, 22, 15), palette::vermilion);
        ink.shape(oval(110, 116, 98), palette::vermilion);
        for (int nail = 0; nail < 20; ++nail)
            ink.gem(110 + 87 * std::cos(nail * pi / 10), 116 + 87 * std::sin(nail * pi / 10), 4.6, brass);
        ink.tile(oval(110, 116, 77), palette::gold);
        ink.shape(oval(110, 116, 73), rgb(0xF1DDB0));
    });
    const bool isOne = std::string_view(text).size() < 4;
    write(canvas, text, {110, 116},
          {.size = isOne ? 108.0 : 62, .color = palette::darkVermilion, .bold = true, .rough = 1.2});
}

void autoSwitch(Canvas& canvas, bool isOn)
{
    plate(canvas, canvas.box().inset(2), {.lacquer = isOn ? palette::pine : palette::lacquer});
    write(canvas, isOn ? "托管中" : "托管", {isOn ? 100.0 : 98, 28},
          {.size = 31, .color = palette::paper, .bold = true});
    Ink::draw(canvas, 1.2, [&](Ink& ink) { ink.gem(32, 28, 10, isOn ? rgb(0xFFE08A) : slate); });
}

void speedPlate(Canvas& canvas, int level)
{
    constexpr const char* names[] = {"常速", "快速", "疾速"};
    plate(canvas, canvas.box().inset(1), {.lacquer = level ? palette::azurite : palette::lacquer, .notch = 6});
    write(canvas, names[level], {93, 23}, {.size = 28, .color = palette::paper, .bold = true});
    for (int i = 0; i <= level; ++i)
        sign(canvas, {19.0 + 10 * i - 5 * level, 8, 30, 30}, "=9,5 16,12 9,19");
}

void arrowSign(Canvas& canvas, const char* strokes) { sign(canvas, canvas.box().inset(12), strokes); }

// --- Words and clips

void word(Canvas& canvas, const Word* kind)
{
    outlined(canvas, kind->text, canvas.box().middle(), {46, lighter(kind->color, 0.75), kind->color, palette::ink, 4});
}

// The ribbon of a victory, in the colour of rain: a torn banner hangs from either lance.
void defeatTitle(Canvas& canvas, const Defeat* defeat)
{
    constexpr Color silk = rgb(0x3F5068), torn = rgb(0x6E3A38);
    Ink::draw(canvas, 2.2, [&](Ink& ink) {
        ink.at({300, 112}, [&] {
            ink.both([&] {
                ink.at({96, 10, 58}, [&] {
                    ink.cord("0,10 0,-158", 6, wood);
                    ink.metal("|0,-186! 8,-166 0,-154!", steel);
                    ink.shape("2,-150! 34,-146 66,-122! 44,-116! 60,-92! 34,-98! 38,-70! 16,-84! 2,-66!", torn,
                              [&] { ink.line("6,-140 30,-134 50,-120", 4, darker(torn, 0.5)); });
                });
                ink.shape("214,-10! 290,-22! 268,18! 290,58! 206,50!", darker(silk, 0.35));
                ink.shape("206,50! 236,38! 236,20! 206,16!", darker(silk, 0.65));
            });
            ink.shape("-236,-40! -120,-32 0,-29 120,-32 236,-40! 236,38! 120,46 0,49 -120,46 -236,38!", silk, [&] {
                for (const char* hem :
                     {"-240,-31 -120,-23 0,-20 120,-23 240,-31", "-240,29 -120,37 0,40 120,37 240,29"})
                    ink.even(hem, 2.6, rgb(0x9FB0BE));
                for (const char* fold : {"-190,-40 -180,0 -196,40", "196,-38 184,4 192,40", "-60,-32 -70,-8 -62,8"})
                    ink.line(fold, 7, darker(silk, 0.4));
            });
        });
    });
    outlined(canvas, defeat->title, {272, 121}, {62, rgb(0xF4F6F6), rgb(0xA9B6C0), palette::ink, 5});
    seal(canvas, {426, 92, 58, 58}, defeat->seal, {.color = rgb(0x7A3230), .ground = palette::paper});
}

void fingertip(Canvas& canvas)
{
    Ink::draw(canvas, 2, [](Ink& ink) {
        ink.glow(40, 16, 16, palette::lightGold);
        ink.skin("32,16 40,8 48,16 49,48 62,46 74,52 86,60 88,90 78,114! 42,114! 26,90 12,70 20,62 32,74!",
                 rgb(0xF0C9A0));
        ink.shape("=38,110 82,110 84,128 36,128", palette::vermilion);
    });
}

void swapArrow(Canvas& canvas)
{
    Ink::draw(canvas, 2, [](Ink& ink) {
        ink.cord("30,58 80,24 130,16 180,24 230,58", 11, palette::lightGold);
        ink.shape("=10,78 20,40 48,66", palette::lightGold);
        ink.shape("=250,78 240,40 212,66", palette::lightGold);
    });
}

std::vector<Picture> pictures()
{
    const Look stretches{.grid = {20, 20, 24, 24}}, lies{.grid = {10, 10, 28, 20}};
    std::vector<Picture> all{
        {"back0", 32, 80, &topBand, {.grid = {8, 8, 16, 56}}},
        {"jianbian", 50, 8, &fadingEdge},
        {"f_back", 64, 76, &bottomBar, {.grid = {8, 16, 48, 52}}},
        {"back_wait", 320, 60, &ribbon, {.grid = {130, 10, 60, 40}}},
        {"pvpbattle_watchingtextbk", 360, 70, &ribbon},
        {"fight_panel", 64, 64, &panel, stretches},
        {"js_bg", 64, 64, &panel, stretches},
        {"js_dhk", 120, 60, &speech, {.grid = {24, 40, 84, 10}}},
        {"fight_tray", 48, 40, with(&row, night.faded(0.9), palette::darkGold), lies},
        {"fight_row", 48, 40, with(&row, palette::lacquer, palette::darkGold), lies},
        {"fight_row_chosen", 48, 40, with(&row, palette::darkVermilion, palette::gold), lies},
        {"fight_ribbon_own", 520, 104, with(&streamer, palette::darkVermilion, false)},
        {"fight_ribbon_foe", 520, 104, with(&streamer, rgb(0x24466A), true)},

        {"fight_head_frame", 150, 150, &headFrame},
        {"fight_head_glow", 192, 192, &headGlow},
        {"fight_head_empty", 138, 138, with(&vacantHead, "空")},
        {"fight_head_wall", 138, 138, with(&vacantHead, "城")},
        {"fight_bead", 44, 44, with(&bead, rgb(0xF5BE3C), false)},
        {"fight_bead_enemy", 44, 44, with(&bead, rgb(0x58A6E0), false)},
        {"fight_bead_spent", 44, 44, with(&bead, rgb(0xF5BE3C), true)},
        {"fight_bead_lacking", 44, 44, with(&bead, rgb(0xE8452F), true)},
        {"fight_bead_empty", 44, 44, with(&bead, rgb(0x4A3A30), true)},

        {"fight_drum", 220, 220, with(&drum, "战")},
        {"fight_drum_jieguan", 220, 220, with(&drum, "接管")},
        {"fight_auto_off", 168, 56, with(&autoSwitch, false)},
        {"fight_auto_on", 168, 56, with(&autoSwitch, true)},
        {"fight_speed1", 138, 46, with(&speedPlate, 0)},
        {"fight_speed2", 138, 46, with(&speedPlate, 1)},
        {"fight_speed3", 138, 46, with(&speedPlate, 2)},
        {"fight_earlier", 62, 62, with(&arrowSign, "=5,11 12,4 19,11; 12,5 12,21")},
        {"fight_last", 62, 62, with(&arrowSign, "=6,11 12,17 18,11; 12,3 12,16; 5,21 19,21")},

        {"fight_fingertip", 100, 132, &fingertip},
        {"fight_swapArrow", 260, 86, &swapArrow},
        {"fight_thinking", 420, 80,
         [](Canvas& canvas) {
             ribbon(canvas);
             write(canvas, "对方思量中", {190, 40}, {.size = 38, .color = palette::cream, .bold = true});
         }},
    };
    for (const auto& kind : discs)
        all.push_back({kind.name, 64, 64, with(&disc, &kind)});
    for (const auto& kind : words)
        all.push_back({kind.name, int(std::string_view(kind.text).size()) / 3 * 48 + 16, 62, with(&word, &kind)});
    for (const auto& defeat : defeats)
        all.push_back({rt::textOf(defeat.name, "_title"), 600, 200, with(&defeatTitle, &defeat)});
    return all;
}

std::vector<Clip> clips()
{
    constexpr int anHour = 108'000;
    std::vector<Clip> all{
        {.name = "fight_gen_uparrti",
         .width = 220,
         .height = 62,
         .frames = 32,
         .layers = {{"move",
                     "",
                     {{0, 110, 31, 0.5, 0.5, 0, 0},
                      {4, 110, 8, 1.05, 1.05},
                      {7, 110, -10},
                      {22, 110, -98},
                      {32, 110, -150, 1, 1, 0, 0}},
                     {},
                     220,
                     62}}},
        {.name = "sikao", .width = 420, .height = 80, .loop = 36, .layers = {{"", "fight_thinking", {{0, 210, 40}}}}},
    };
    for (int i = 0; i < 3; ++i)
        all.back().layers.push_back({"", "fight_bead", along(36, 3, [i](double share) {
                                         const double lift = std::max(std::sin(2 * pi * (share - i / 6.0)), 0.0);
                                         return Pose{0, 300.0 + 18 * i, 48 - 10 * lift, 0.36, 0.36};
                                     })});
    constexpr double way = 120, size = 0.75, tipX = 10 * size, tipY = 56 * size; // the fingertip is off its middle
    all.push_back({.name = "wjjh_1",
                   .width = int(way),
                   .height = 100,
                   .loop = 44,
                   .layers = {{"", "fight_swapArrow", {{0, way / 2, -32, 0.56, 0.56}}},
                              {"",
                               "fight_fingertip",
                               {{0, tipX, tipY + 12, size, size, 0, 0.3},
                                {6, tipX, tipY, size, size},
                                {14, tipX, tipY, size, size},
                                {32, way + tipX, tipY, size, size},
                                {38, way + tipX, tipY, size, size},
                                {44, way + tipX, tipY + 12, size, size, 0, 0.3}}}}});
    for (const auto& defeat : defeats)
        all.push_back({.name = defeat.name,
                       .width = 600,
                       .height = 200,
                       .loop = anHour,
                       .layers = {{"",
                                   rt::textOf(defeat.name, "_title"),
                                   {{0, 300, 40, 1.2, 1.2, 0, 0}, {9, 300, 104}, {12, 300, 100, 1, 1, -0.02}}}}});
    return all;
}

// --- Sounds: notes of one instrument at an even pace, over a drum

struct Call
{
    const char* name;
    sound::Wave (*instrument)(Dice& dice, double pitch, double seconds);
    std::array<double, 5> pitches;
    double pace, ringing, drum;
    sound::Kind kind = sound::Kind::interface;
};
constexpr Call calls[] = {{"fail", &sound::flute, {440, 392, 330, 294, 220}, 0.34, 0.7, 0.8, sound::Kind::ceremony},
                          {"sou_upgrade", &sound::bell, {784, 882, 1176, 1568}, 0.07, 0.7, 0.3},
                          {"sou_countdown_01", &sound::wood, {880}, 0, 0.12, 0},
                          {"sou_countdown_02", &sound::bell, {262}, 0, 1.2, 0.8}};

sound::Tape play(const Call& call)
{
    sound::Tape tape(5 * call.pace + call.ringing + 0.7);
    Dice dice(call.name);
    for (int i = 0; const double pitch : call.pitches)
        if (pitch > 0) tape.add(call.instrument(dice, pitch, call.ringing), call.pace * i++, 1);
    if (call.drum > 0) tape.add(sound::drum(dice, 70, 0.6), 0, call.drum);
    return tape;
}

std::vector<Sound> sounds()
{
    std::vector<Sound> all;
    for (const auto& call : calls)
        all.push_back({call.name, [&call] { return play(call); }, call.kind});
    return all;
}

// --- What the first fight teaches

Value lessons()
{
    const auto step = [](const char* module, const char* key, const char* text) {
        return rt::record({{"actMode", "FightShowA"},
                           {"module", module},
                           {"key", key},
                           {"tongPei", 1},
                           {"text", text},
                           {"force", 1}});
    };
    const Value change = step("FightShowUi", "FightShowUi", "guide_fightPlace");
    for (const auto& [name, value] :
         {std::pair<const char*, Value>{"special", 1}, {"type", "jiaohuan"}, {"pos0", 3}, {"pos1", 5}})
        change.set(name, value);
    return rt::record({{"fightLesson", rt::array({step("FightGenIcon", "g1001", "guide_fightHead"),
                                                  step("SkillButtonList", "skill_g1001_sk11", "guide_fightSkill"),
                                                  change, step("ButtonBase", "FightUI_fight", "guide_fightDrum")})}});
}

// By general, action and type of the weapon that he wears: the famous spearmen lunge where others only thrust.
Value replacedActions()
{
    constexpr int famous = 3, spear = 1;
    const Value all = rt::record();
    for (const General& one : cast())
        if (one.quality >= famous && one.weaponTypes().at(0) == spear)
            all.ensure(one.id, "atk").set(rt::Key(rt::textOf(spear)), "lunge");
    return all;
}

Value settings()
{
    const Value all = rt::record();
    for (const auto& [key, sign, cause, cure] : tips)
        all.set(key, rt::record({{"sign", sign}, {"cause", cause}, {"cure", cure}}));
    return rt::record({{"fightResultTip", all}, {"guide", lessons()}});
}

} // namespace

extern const Feature fightShow;
const Feature fightShow{.name = "fightShow",
                        .tables = {{"basicPub", &settings}, {"roleAction", &replacedActions}},
                        .pictures = &pictures,
                        .clips = &clips,
                        .sounds = &sounds};

} // namespace content
