// The king whom a player makes himself: what he may choose and draw, and the hall in which he does.
#include "basic/usrdtsystem/rules/Training.h"
#include "content/art/Airs.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/features/cast.h"
#include "content/features/equipment.h"
#include "content/features/skills.h"
#include "content/features/training.h"
#include "content/make/Sounds.h"
#include "content/make/Stirs.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- The table

constexpr std::string_view onlyForMen[] = {"sk11003", "sk11063", "sk13007"},
                           onlyForWomen[] = {"sk12010", "sk12025", "sk11040"};

Value looks(std::vector<Value> weapons, std::vector<Value> heads)
{
    return rt::record({{"wuqi", rt::array(std::move(weapons))}, {"head", rt::array(std::move(heads))}});
}

Value skillPools(std::span<const std::string_view> barred)
{
    const Value pools = rt::array();
    for (int slot = 0; slot < game::rules::skillSlots; ++slot) {
        pools.push(rt::array());
        for (const auto kind : {General::warrior, General::scholar})
            for (const std::string_view id : skillPoolOf(kind, slot))
                if (!std::ranges::count(barred, id) && pools[slot].indexOf(id) < 0) pools[slot].push(id);
    }
    return pools;
}

Value pieces(int extType, int equType)
{
    const EquipmentKind kind{extType, equType, "", ""};
    return rt::array({equipmentId(kind, 0), equipmentId(kind, 1)});
}

// What he says, and the captions of his weapons, his first piece and his skills.
Value ambition(const char* name, std::array<const char*, 4> tips)
{
    const Value row = rt::record({{"name", name}});
    for (std::size_t i = 0; i < tips.size(); ++i)
        row.set(rt::textOf("tip", i), tips[i]);
    return row;
}

// The best of the generals have about 2,450 points.
Value wizard()
{
    const Value weapons = rt::array(), heads = rt::record();
    for (const auto& kind : equipmentKinds)
        if (kind.extType == 0) weapons.push(pieces(0, kind.equType));
    for (const General& face : kingFaces())
        heads.set(face.iconId(),
                  rt::record({{"modle", modelOf(face)}, {"ageType", face.age}, {"userIcon", playerHeadOf(face)}}));
    return rt::record({
        {"title0", "王纲既坠，"},
        {"title1", "群雄各据一方"},
        {"title2", "小城之中，有一人生而不凡"},
        {"wu", rt::record({{"nan", looks({2, 0, 1, 3}, {"gh2001", "gh2002"})},
                           {"nv", looks({2, 0, 1}, {"gh2003", "gh2004"})}})},
        {"wen",
         rt::record({{"nan", looks({4, 2}, {"gh2005", "gh2006"})}, {"nv", looks({4, 2}, {"gh2007", "gh2008"})}})},
        {"wuqi", weapons},
        {"gongnu", rt::array({pieces(1, 0), pieces(1, 1)})},
        {"kaijia", rt::array({pieces(2, 0), pieces(2, 1)})},
        {"zuoqi", rt::array({pieces(3, 0)})},
        {"head", heads},
        {"pointMin", 440},
        {"pointMax", 700},
        {"sumPointMin", 2200},
        {"sumPointMax", 2560},
        {"tipPoint", 2460},
        {"randomNum", 20},
        {"skills", rt::record({{"nan", skillPools(onlyForWomen)}, {"nv", skillPools(onlyForMen)}})},
        {"litSkillNum", 6},
        {"litSkillLv", 2},
        {"yewang", rt::array({ambition("问鼎", {"天下，舍我其谁", "于是遍访名师，习得兵刃", "临行，父老赠以一物",
                                                "十年所学，今日可用矣"}),
                              ambition("安民", {"愿四境再无饥寒", "于是放下犁锄，拿起兵刃", "临行，乡邻赠以一物",
                                                "胸中之策，皆为百姓"})})},
        {"chusheng", rt::array({"寒门", "将门", "书香门第", "商贾之家", "边军世户", "没落宗室"})},
        {"diming", rt::array({"河东", "江左", "陇西", "辽东", "蜀中", "岭南", "云中"})},
        {"xingge", rt::array({"沉稳寡言", "豪爽好酒", "机敏多智", "嫉恶如仇", "外柔内刚", "一诺千金"})},
        {"shiji", rt::array({"单骑入营，说降三千", "散尽家财，募得乡勇", "夜渡寒江，火烧连营", "一封书信，退兵十里",
                             "雪夜开仓，活人无数", "独守孤桥，直到天明"})},
        {"chuohao", rt::array({"卧虎", "飞燕", "铁壁", "流星", "玄机", "惊鸿", "不倒"})},
    });
}

// --- Pictures

constexpr int width = 800, height = 1280;
constexpr Spot dais{400, 815};

// He stands on the terrace of his city, at dawn.
void terrace(Canvas& canvas)
{
    sky(canvas, {400, 470}, 600);
    halo(canvas, {400, 470}, 330, rgb(0xFFD890, 0.8));
    range(canvas, {.room = {-80, 260, 960, 440}, .haze = 0.6, .crest = [](double x) { return valley(x, 0.35); }});
    birds(canvas, {560, 250}, 5, 12, 110);
    city(canvas, {-20, 560, 840, 170}, 0.45);
    paving(canvas, {0, 720, width, 560});
    for (const auto& [reach, color] : {std::pair{250.0, palette::darkGold},
                                       {244.0, palette::darkVermilion},
                                       {214.0, palette::gold},
                                       {210.0, palette::vermilion}})
    {
        const Saved saved(canvas);
        cairo_translate(canvas, dais.x, dais.y);
        cairo_scale(canvas, 1, 0.24);
        cairo_arc(canvas, 0, 0, reach, 0, 2 * std::numbers::pi);
        canvas.use(color);
        cairo_fill(canvas);
    }
    veil(canvas, {0, 800, width, 150}, palette::deepLacquer.faded(0), palette::deepLacquer.faded(0.92));
    veil(canvas, {0, 950, width, 330}, palette::deepLacquer.faded(0.92), palette::deepLacquer);
    write(canvas, "乱世立身", {372, 120},
          {.size = 96, .color = palette::ink, .bold = true, .spacing = 12, .rough = 1.6});
    seal(canvas, {618, 100, 58, 58}, "志", {.wear = 0.3});
}

void night(Canvas& canvas)
{
    constexpr Light embers{.mist = rgb(0x5A3428), .high = rgb(0x241A22), .middle = rgb(0x33222A), .low = rgb(0x4A2C22)};
    veil(canvas, {0, 0, width, 560}, rgb(0x191420), rgb(0x7A3F28));
    starfield(canvas, {0, 0, width, 260}, 60);
    range(canvas, {.room = {-80, 200, 960, 400}, .haze = 0.3}, embers);
    veil(canvas, {0, 440, width, 120}, palette::deepLacquer.faded(0), palette::deepLacquer);
    lacquer(canvas, {0, 560, width, height - 560});
}

void panel(Canvas& canvas)
{
    veil(canvas, canvas.box().inset(4), rgb(0x33231C), rgb(0x241812));
    goldFrame(canvas, canvas.box().inset(4), {.notch = 14, .line = 3, .gap = 4});
}

void ornament(Canvas& canvas)
{
    canvas.use(palette::gold.faded(0.07));
    cairo_set_line_width(canvas, 4);
    for (const double radius : {280.0, 268.0, 150.0}) {
        cairo_new_sub_path(canvas);
        cairo_arc(canvas, 290, 290, radius, 0, 2 * std::numbers::pi);
    }
    for (int i = 0; i < 8; ++i)
        cloudPath(canvas, {290 + 208 * wave(i / 8.0), 290 + 208 * wave(i / 8.0 + 0.25)}, 92);
    cairo_stroke(canvas);
}

void heading(Canvas& canvas)
{
    canvas.shade(canvas.box(),
                 [&](double x, double) { return palette::darkVermilion.faded(smooth(210, 70, std::abs(x - 210))); });
    for (const double y : {2.0, 56.0})
        goldRule(canvas, {0, y}, {420, y}, 2.5);
}

void page(Canvas& canvas)
{
    paper(canvas, canvas.box());
    goldFrame(canvas, canvas.box().inset(8));
}

void mount(Canvas& canvas)
{
    paper(canvas, canvas.box());
    halo(canvas, {220, 190}, 230, palette::cinnabar.faded(0.75));
    goldFrame(canvas, canvas.box().inset(6), {.line = 4, .gap = 5});
}

std::vector<Picture> pictures()
{
    return {{"jz_terrace", width, height, &terrace, {.painting = true}},
            {"jz_bg", width, height, &night, {.painting = true}},
            {"jz_di", 160, 160, &panel, {.grid = {48, 48, 64, 64}}},
            {"jz_diw", 580, 580, &ornament},
            {"jz_light", 200, 200, with(&gleam, rgb(0xE8902E, 0.75))},
            {"jz_guang", 200, 200, with(&gleam, palette::darkVermilion)},
            {"jz_heading", 420, 58, &heading},
            {"jz_page", 680, 320, &page},
            {"jz_mount", 440, 490, &mount},
            {"jz_print", 170, 170,
             [](Canvas& canvas) {
                 seal(canvas, canvas.box().inset(4), "受命/于天", {.wear = 0.25, .ground = palette::paper});
             }},
            {"jz_praise", 520, 150,
             [](Canvas& canvas) { gildedLetters(canvas, "天纵之才", {260, 75}, {.size = 112, .bold = true}); }},
            {"jz_spark", 24, 24, with(&gleam, rgb(0xFFE9A8))}};
}

// --- Clips

Clip hall()
{
    std::vector<Layer> layers{standing("jz_terrace", {width / 2.0, height / 2.0})};
    for (int i = 0; i < 12; ++i)
        layers.push_back(drifting("jz_spark", {170.0 + 42 * i, dais.y}, {150.0 + 46 * i, 330.0 + i % 3 * 70},
                                  0.5 + i % 3 * 0.2, i * 0.41));
    return stirring("jz_hall", width, height, layers);
}

Clip sealing()
{
    constexpr int anHour = 30 * 3600;
    return {.name = "jz_seal",
            .width = 540,
            .height = 540,
            .loop = anHour,
            .layers = {standing("jz_light", {270, 270}, 2.7),
                       standing("jz_mount", {270, 265}),
                       {"move", "", {{0, 270, 275}}, {}, 400, 450},
                       {"",
                        "jz_print",
                        {{0, 440, 440, 2.4, 2.4, -0.3, 0},
                         {8, 440, 440, 2.4, 2.4, -0.3, 0},
                         {15, 440, 440, 0.96, 0.96, -0.12},
                         {18, 440, 440, 1, 1, -0.12}}}}};
}

Clip praise()
{
    return {.name = "jz_gifted",
            .width = 800,
            .height = 400,
            .frames = 42,
            .layers = {{"", "jz_light", {{0, 400, 200, 1, 0.5, 0, 0}, {6, 400, 200, 5, 2}, {40, 400, 200, 6, 2, 0, 0}}},
                       {"",
                        "jz_praise",
                        {{0, 400, 200, 1.6, 1.6, 0, 0}, {7, 400, 200}, {28, 400, 200}, {40, 400, 180, 1, 1, 0, 0}}}}};
}

std::vector<Clip> clips() { return {hall(), sealing(), praise()}; }

std::vector<Sound> sounds()
{
    using namespace sound;
    static constexpr Strokes all[] = {
        {"sou_kingRoll",
         {{{&zither, 392, 0.5, 0, 0.7},
           {&zither, 523, 0.5, 0.08, 0.7},
           {&zither, 659, 0.6, 0.16, 0.7},
           {&bell, 1046, 1.2, 0.26, 0.6}}},
         sound::Kind::ceremony},
        {"sou_kingSeal", {{{&drum, 66, 0.9, 0.5, 1}, {&bell, 523, 1.6, 0.52, 0.5}}}, sound::Kind::ceremony}};
    return soundsOf(all);
}

} // namespace

extern const Feature kings;
const Feature kings{
    .name = "kings", .tables = {{"createGen", &wizard}}, .pictures = &pictures, .clips = &clips, .sounds = &sounds};

} // namespace content
