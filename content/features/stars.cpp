// The seven stars: what each does to the team that its general leads, and the night sky in which they stand as seals.
#include "content/features/stars.h"

#include "basic/usrdtsystem/rules/Stars.h"
#include "content/art/Airs.h"
#include "content/art/Emblems.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Places.h"
#include "content/features/cast.h"
#include "content/make/Packages.h"
#include "content/make/Sounds.h"
#include "content/make/Stirs.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

struct Effect
{
    const char *key, *name;
    std::string_view seats;
};
struct Star
{
    const char *name, *motto;
    Spot at;
    std::array<std::string_view, 2> generals;
    Effect major, minor, loss;
};
// clang-format off
constexpr Star stars[game::rules::starTypes] = {
    {"天枢", "主杀伐", {650, 230}, {"g1280", "g1010"}, {"str", "攻击", "0123"}, {"cmd", "统率", "0"},  {"adf", "镇定", "23"}},
    {"天璇", "主守御", {660, 420}, {"g1201", "g1304"}, {"dfs", "防御", "0123"}, {"adf", "镇定", "01"}, {"agi", "敏捷", "01"}},
    {"天玑", "主谋断", {480, 500}, {"g1303", "g1012"}, {"ats", "谋略", "0123"}, {"iq", "智谋", "23"},  {"dfs", "防御", "23"}},
    {"天权", "主安定", {410, 350}, {"g1016", "g1205"}, {"adf", "镇定", "0123"}, {"ats", "谋略", "23"}, {"str", "攻击", "01"}},
    {"玉衡", "主迅疾", {260, 400}, {"g1224", "g1017"}, {"agi", "敏捷", "0123"}, {"str", "攻击", "23"}, {"dfs", "防御", "01"}},
    {"开阳", "主勇烈", {160, 530}, {"g1352", "g1203"}, {"frc", "武力", "0123"}, {"str", "攻击", "0"},  {"iq", "智谋", "123"}},
    {"摇光", "主号令", {170, 710}, {"g1134", "g1011"}, {"cmd", "统率", "0123"}, {"dfs", "防御", "01"}, {"ats", "谋略", "03"}},
};
// clang-format on

// --- Tables

constexpr int hour = 3600, qualities = 5;

Value effectRow(const Effect& effect, int percent, int perLevel)
{
    const Value seats = rt::array();
    for (const char seat : effect.seats)
        seats.push(seat - '0');
    return rt::record({{"key", effect.key}, {"seats", seats}, {"percent", percent}, {"perLv", perLevel}});
}

Value listOf(int count, const std::function<Value(int)>& at)
{
    const Value all = rt::array();
    for (int i = 0; i < count; ++i)
        all.push(at(i));
    return all;
}

Value table()
{
    const Value rows = rt::array();
    for (const Star& star : stars)
        rows.push(rt::record({{"name", star.name},
                              {"genIds", rt::array({star.generals[0], star.generals[1]})},
                              {"effects", rt::array({effectRow(star.major, 4, 1), effectRow(star.minor, 6, 1),
                                                     effectRow(star.loss, -8, 0)})}}));
    return rt::record(
        {{"stars", rows},
         {"clearFMLvLmt", 8},
         {"firstOpenTime", 60},
         {"openTime", listOf(qualities, [](int quality) { return (1 + quality) * hour; })},
         {"clearTime", listOf(qualities, [](int quality) { return (1 + quality) * 4 * hour; })},
         {"openCost", listOf(qualities, [](int quality) { return rt::textOf("starOpen", quality); })},
         {"clearCost", listOf(qualities, [](int quality) { return rt::textOf("starClear", quality); })},
         {"levelUpCost", listOf(game::rules::topStarLevel - 1, [](int i) { return rt::textOf("starLv", i + 1); })}});
}

Value costs()
{
    const Value all = rt::record();
    for (int quality = 0; quality < qualities; ++quality) {
        all.set(rt::textOf("starOpen", quality), package({money(2000 * (1 + quality)), food(1000 * (1 + quality))}));
        all.set(rt::textOf("starClear", quality), package({gold(100 * (1 + quality)), food(5000 * (1 + quality))}));
    }
    for (int level = 1; level < game::rules::topStarLevel; ++level)
        all.set(rt::textOf("starLv", level), package({money(3000 * level), item("prop1000", 5 * level)}));
    return all;
}

// --- The sky

constexpr int width = 800, height = 1280;
constexpr Spot middle{width / 2.0, height / 2.0};

void heavens(Canvas& canvas)
{
    constexpr Light moonlit{
        .mist = rgb(0x3A4A72), .high = rgb(0x141A30), .middle = rgb(0x1E2844), .low = rgb(0x2A3556)};
    veil(canvas, canvas.box(), rgb(0x0B0F24), rgb(0x4A5C8C));
    for (int i = 0; i < 9; ++i) // the river of heaven
        halo(canvas, {-40.0 + 110 * i, 130.0 + 85 * i}, 210, rgb(0x9DB0E6, 0.13));
    starfield(canvas, {0, 0, width, 900}, 420);
    range(canvas, {.room = {-80, 760, 960, 330}, .haze = 0.25}, moonlit);
    tower(canvas, {.foot = {590, 930}, .width = 190, .storeys = 3, .tiles = rgb(0x26304E)});
    veil(canvas, {0, 700, width, 330}, rgb(0x121830, 0), rgb(0x121830, 0.8));
    veil(canvas, {0, 1030, width, 250}, rgb(0x121830, 0.8), rgb(0x0B0F20));
    for (std::size_t i = 1; i < std::size(stars); ++i)
        goldRule(canvas, stars[i - 1].at, stars[i].at, 3.5);
    gildedLetters(canvas, "将星", {150, 200}, {.size = 96, .bold = true, .spacing = 8});
}

void starSeal(Canvas& canvas, const Star* star)
{
    cairo_arc(canvas, 60, 60, 57, 0, 2 * std::numbers::pi);
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
    cairo_arc(canvas, 60, 60, 52, 0, 2 * std::numbers::pi);
    canvas.use(palette::vermilion);
    cairo_fill(canvas);
    write(canvas, star->name, {60, 60}, {.size = 44, .color = palette::paper, .bold = true, .rough = 0.5});
}

void heading(Canvas& canvas, const Star* star)
{
    gildedLetters(canvas, rt::textOf(star->name, " · ", star->motto), {320, 52}, {.size = 72, .bold = true});
    write(canvas, rt::textOf("全队", star->major.name, "提升，兼益", star->minor.name, "，有损", star->loss.name),
          {320, 130}, {.size = 32, .color = palette::cream});
}

void portrait(Canvas& canvas, const General* general, bool isLit)
{
    const Box face{6, 6, 228, 256};
    veil(canvas, canvas.box().inset(6), isLit ? palette::amber : rgb(0x39425C),
         isLit ? palette::darkVermilion : rgb(0x1A2036));
    if (isLit) halo(canvas, {120, 110}, 112, rgb(0xFFF3C8, 0.9));
    putHalfBody(canvas, general->sitter(), face);
    if (!isLit) veil(canvas, face, rgb(0x1A2036, 0.6), rgb(0x1A2036, 0.72));
    veil(canvas, {6, face.bottom(), face.width, 52}, palette::lacquer, palette::deepLacquer);
    write(canvas, rt::textOf(general->xing, general->ming), {120, 287},
          {.size = 34, .color = isLit ? palette::lightGold : rgb(0x9AA3BA), .bold = true});
    goldFrame(canvas, canvas.box().inset(4), {.line = 3, .alpha = isLit ? 1 : 0.45});
}

void intro(Canvas& canvas, const General* general)
{
    constexpr std::size_t lineBytes = 11 * 3;
    paper(canvas, canvas.box().inset(2));
    goldFrame(canvas, canvas.box().inset(7));
    write(canvas, rt::textOf(general->xing, general->ming, general->zi.empty() ? "" : "，字", general->zi), {190, 48},
          {.size = 34, .color = palette::darkVermilion, .bold = true});
    std::string_view rest = general->intro;
    for (double y = 98; !rest.empty(); y += 36) {
        const bool endsInAMark =
            rest.size() > lineBytes && std::string_view("，。；：、").find(rest.substr(lineBytes, 3)) != rest.npos;
        const std::string_view line = rest.substr(0, lineBytes + 3 * endsInAMark);
        write(canvas, line, {30 + widthOf(line, {.size = 28}) / 2, y}, {.size = 28});
        rest.remove_prefix(line.size());
    }
}

// --- The three ways on

struct Entry
{
    const char *clip, *label;
    void (*emblem)(Ink&);
};
constexpr Entry entries[] = {
    {"jiangxin_dianhua", "点化", [](Ink& ink) { emblems::spiritFire(ink, dye::orange, "星"); }},
    {"jiangxin_shengji", "升星", &emblems::star},
    {"jiangxin_pigu", "辟谷", &emblems::mountains}};

void entrySign(Canvas& canvas, const Entry* entry)
{
    Ink::fit(canvas, {35, 8, 150, 150}, 2.4, entry->emblem);
    tablet(canvas, {25, 168, 170, 66}, entry->label, 42);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"jx_heavens", width, height, &heavens, {.painting = true}},
                             {"jx_light", 160, 160, with(&gleam, rgb(0xFFE2A0, 0.95))},
                             {"jx_haze", 360, 110, with(&wisp, rgb(0xAAB8E0, 0.55))},
                             {"jx_dark", 16, 16, [](Canvas& canvas) {
                                  veil(canvas, canvas.box(), rgb(0x070A18, 0.9), rgb(0x070A18, 0.9));
                              }}};
    for (const Entry& entry : entries)
        all.push_back({rt::textOf(entry.clip, "_sign"), 220, 240, with(&entrySign, &entry)});
    for (int number = 1; const Star& star : stars) {
        all.push_back({rt::textOf("jx_seal", number), 120, 120, with(&starSeal, &star)});
        all.push_back({rt::textOf("jx_heading", number++), 640, 160, with(&heading, &star)});
        for (const std::string_view id : star.generals) {
            const General* general = &generalNamed(id);
            const std::string name = "jx_" + general->iconId();
            all.push_back({name, 240, 320, with(&portrait, general, true)});
            all.push_back({name + "_w", 240, 320, with(&portrait, general, false)});
            all.push_back({name + "_d", 380, 240, with(&intro, general)});
        }
    }
    return all;
}

// The sky darkens, the star comes forward, and its generals rise beneath it.
Clip detail(const Star& star, int number)
{
    constexpr int anHour = 30 * 3600;
    constexpr Spot places[] = {{270, 620}, {540, 620}, {400, 960}}, top{400, 200};
    Clip clip{.name = rt::textOf("qixing_x", number), .width = width, .height = height, .loop = anHour};
    clip.layers = {{"", "jx_dark", {{0, middle.x, middle.y, 60, 90, 0, 0}, {6, middle.x, middle.y, 60, 90}}},
                   {"", "jx_light", {{0, star.at.x, star.at.y}, {9, top.x, top.y, 2.2, 2.2}}},
                   {"", rt::textOf("jx_seal", number), {{0, star.at.x, star.at.y}, {9, top.x, top.y}}},
                   {"", rt::textOf("jx_heading", number), {{4, 400, 370, 1, 1, 0, 0}, {11, 400, 355}}}};
    for (int i = 0; const auto& [x, y] : places)
        clip.layers.push_back({rt::textOf("m", i++), "", {{3, x, y + 30, 1, 1, 0, 0}, {11, x, y}}, {}, 240, 320});
    return clip;
}

std::vector<Clip> clips()
{
    std::vector<Layer> sky{standing("jx_heavens", middle)}, seals;
    for (int i = 0; i < 3; ++i)
        sky.push_back(drifting("jx_haze", {60.0 + 250 * i, 800.0 + i % 2 * 70}, {240.0 + 250 * i, 790.0 + i % 2 * 70},
                               1.5, i / 3.0));
    std::vector<Clip> all{stirring("jiangxin_bg", width, height, sky)};
    for (int number = 1; const Star& star : stars) {
        seals.push_back(pulsing("jx_light", star.at, 1.5, 2, number / 7.0));
        seals.push_back({rt::textOf("x", number), rt::textOf("jx_seal", number), {{0, star.at.x, star.at.y}}});
        all.push_back(detail(star, number++));
    }
    all.push_back(stirring("qixing", width, height, seals));
    for (double late = 0; const Entry& entry : entries) {
        late += 0.3;
        all.push_back(stirring(entry.clip, 220, 250,
                               {pulsing("jx_light", {110, 100}, 1.2, 2, late),
                                hovering(rt::textOf(entry.clip, "_sign"), {110, 125}, 3, late)}));
    }
    return all;
}

std::vector<Sound> sounds()
{
    static constexpr sound::Strokes all[] = {
        {"sou_starBell",
         {{{&sound::bell, 784, 1.8, 0, 0.8}, {&sound::bell, 1175, 1.6, 0.16, 0.5}}},
         sound::Kind::ceremony}};
    return soundsOf(all);
}

} // namespace

bool hasStar(std::string_view genId)
{
    return std::ranges::any_of(stars, [&](const Star& star) { return std::ranges::count(star.generals, genId) > 0; });
}

extern const Feature starSky;
const Feature starSky{.name = "stars",
                      .tables = {{"jiangXing", &table}, {"consumeCon", &costs}},
                      .pictures = &pictures,
                      .clips = &clips,
                      .sounds = &sounds};

} // namespace content
