// What a player has on his screen in a level: half-clear discs of lacquer with a gold line, bands of ink for words, and
// a sheet of paper with a seal for the result.
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Plates.h"
#include "content/make/Feature.h"
#include "content/make/Sounds.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

using namespace art;

namespace {

void circle(Canvas& canvas, double inset)
{
    const auto [x, y] = canvas.box().middle();
    cairo_new_sub_path(canvas);
    cairo_arc(canvas, x, y, x - inset, 0, 2 * std::numbers::pi);
}

void goldCircle(Canvas& canvas, double inset, double width, double alpha = 1)
{
    circle(canvas, inset);
    gild(canvas, width, alpha);
}

void disc(Canvas& canvas, const Color& ground, double gold)
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y);
        const auto lit = mix(ground, rgb(0xFFE0B0, ground.alpha),
                             0.16 * smooth(middle.x * 1.3, 0, std::hypot(x - middle.x * 0.6, y - middle.y * 0.5)));
        return lit.faded(smooth(middle.x - 1, middle.x - 2.5, away));
    });
    goldCircle(canvas, 3, 2.2, gold);
    goldCircle(canvas, 7.5, 1, gold * 0.8);
}

struct Face
{
    const char* name;
    int size;
    const char *word, *strokes;
    Color ground, second; // at rest; and while it is pressed, or while it charges
    bool charges = false;
};

constexpr Color clear = palette::deepLacquer.faded(0.6), pressed = palette::darkVermilion.faded(0.9);
constexpr Face faces[] = {{"level_attack", 148, "斩", "", palette::darkVermilion.faded(0.72), palette::vermilion},
                          {"level_jump", 100, "跃", "", clear, pressed},
                          {"level_skill", 104, "裂", "", rgb(0x24527A, 0.85), clear, true},
                          {"level_special", 112, "绝", "", rgb(0xB5702A, 0.9), clear, true},
                          {"level_auto", 68, "自动", "", clear, pressed},
                          {"level_pause", 68, "", "@=7,5 10,5 10,19 7,19; @=14,5 17,5 17,19 14,19", clear, pressed}};

void button(Canvas& canvas, const Face& face, bool isSecond)
{
    const bool isDull = isSecond && face.charges;
    disc(canvas, isSecond ? face.second : face.ground, isDull ? 0.45 : 1);
    if (*face.strokes) return sign(canvas, canvas.box().inset(face.size * 0.24), face.strokes);
    const double share = std::string_view(face.word).size() > 3 ? 0.33 : 0.54;
    write(canvas, face.word, canvas.box().middle(),
          {.size = face.size * share, .color = palette::lightGold.faded(isDull ? 0.4 : 1), .bold = true, .rough = 0.5});
}

void stalk(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double share = y / canvas.height(), half = canvas.width() / 2.0;
        return palette::lightGold.faded(0.55 * smooth(half * (1 - 0.7 * share), 0, std::abs(x - half)));
    });
}

void halo(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double off = std::abs(std::hypot(x - middle.x, y - middle.y) / middle.x - 0.84);
        return mix(palette::amber, rgb(0xFFF4D0), smooth(0.04, 0, off)).faded(std::pow(smooth(0.15, 0, off), 2));
    });
}

void roundMask(Canvas& canvas)
{
    circle(canvas, 1);
    canvas.use(rgb(0xFFFFFF));
    cairo_fill(canvas);
}

void arrow(Canvas& canvas)
{
    for (const double x : {10.0, 46.0}) {
        for (const auto& [dx, y] : {Spot{0, 6}, {22, 6}, {48, 36}, {22, 66}, {0, 66}, {24, 36}})
            cairo_line_to(canvas, x + dx, y);
        cairo_close_path(canvas);
        canvas.use(palette::ink);
        cairo_set_line_width(canvas, 5);
        cairo_stroke_preserve(canvas);
        x < 20 ? useGold(canvas, canvas.box()) : canvas.use(palette::vermilion);
        cairo_fill(canvas);
    }
}

// One broad stroke that runs dry at both ends.
void band(Canvas& canvas)
{
    const Noise noise(canvas.dice);
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double along = std::abs(x / middle.x - 1) + 0.16 * noise.layers(x / 260, y / 3.5, 2);
        const double across = std::abs(y / middle.y - 1) + 0.07 * noise.layers(x / 70, y / 30, 3);
        return palette::ink.faded(0.8 * smooth(0.9, 0.68, along) * smooth(0.9, 0.84, across));
    });
}

void sheet(Canvas& canvas)
{
    const auto whole = canvas.box();
    {
        const Saved saved(canvas);
        notchedPath(canvas, whole, 12);
        cairo_clip(canvas);
        lacquer(canvas, whole);
    }
    paper(canvas, whole.inset(18));
    goldFrame(canvas, whole.inset(5));
    for (const double y : {116.0, whole.height - 116})
        goldRule(canvas, {50, y}, {whole.width - 50, y}, 2.5);
}

void stamp(Canvas& canvas, const char* word, const Color& color)
{
    seal(canvas, canvas.box().inset(4), word, {.wear = 0.35, .color = color, .letters = 0.84});
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"newYG_circle_small", 156, 156, with(&disc, palette::deepLacquer.faded(0.3), 0.8)},
                             {"newYG_circle_big", 72, 72, with(&disc, palette::lacquer.faded(0.85), 1.0)},
                             {"newYG_rect", 44, 64, &stalk},
                             {"level_head", 104, 104, with(&disc, palette::deepLacquer, 1.0)},
                             {"level_headMask", 88, 88, &roundMask},
                             {"level_ring", 160, 160, &halo},
                             {"level_arrow", 104, 72, &arrow},
                             {"level_band", 760, 110, &band},
                             {"level_sheet", 660, 564, &sheet},
                             {"level_sealWon", 190, 190, with(&stamp, "捷", palette::vermilion)},
                             {"level_sealLost", 190, 190, with(&stamp, "败", rgb(0x4A4440))}};
    for (const auto& face : faces)
        for (const bool isSecond : {false, true})
            all.push_back({rt::textOf(face.name, !isSecond      ? 0
                                                 : face.charges ? 2
                                                                : 1),
                           face.size, face.size,
                           [&face, isSecond](Canvas& canvas) { button(canvas, face, isSecond); }});
    return all;
}

using namespace sound;

// clang-format off
constexpr Strokes noises[]{
    {"level_gong", {{{&gong, 98, 3.2, 0, 1}, {&drum, 55, 0.9, 0, 0.8}}}, sound::Kind::ceremony},
    {"level_seal", {{{&wood, 170, 0.14, 0, 1}, {&drum, 74, 0.45, 0, 1}, {&grains, 1500, 0.1, 0, 0.4}}}, sound::Kind::blow}};
// clang-format on

std::vector<Sound> sounds() { return soundsOf(noises); }

} // namespace

extern const Feature levelControls;
const Feature levelControls{.name = "levelControls", .pictures = &pictures, .sounds = &sounds};

} // namespace content
