// What screens scroll, switch and count with: tabs, options, bars, sliders and bubbles.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Plates.h"
#include "content/make/Clips.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::gold, palette::lightGold, palette::ink, palette::vermilion;

constexpr double turn = 2 * std::numbers::pi;

// Fills the present path from one colour at its top to another at its foot, and keeps the path.
void fillDown(Canvas& canvas, const Box& box, const Color& top, const Color& foot)
{
    auto* light = cairo_pattern_create_linear(0, box.y, 0, box.bottom());
    cairo_pattern_add_color_stop_rgba(light, 0, top.red, top.green, top.blue, top.alpha);
    cairo_pattern_add_color_stop_rgba(light, 1, foot.red, foot.green, foot.blue, foot.alpha);
    cairo_set_source(canvas, light);
    cairo_pattern_destroy(light);
    cairo_fill_preserve(canvas);
}

void outline(Canvas& canvas, const std::vector<Spot>& corners)
{
    for (const auto& [x, y] : corners)
        cairo_line_to(canvas, x, y);
    cairo_close_path(canvas);
}

void band(Canvas& canvas, double y, double height, const Color& color) // from edge to edge
{
    cairo_rectangle(canvas, 0, y, canvas.width(), height);
    canvas.use(color);
    cairo_fill(canvas);
}

// --- Tabs: paper slips on a lacquer strip

void strip(Canvas& canvas, Color top, Color foot)
{
    cairo_rectangle(canvas, 0, 0, canvas.width(), canvas.height());
    fillDown(canvas, canvas.box(), top, foot);
    cairo_new_path(canvas);
    band(canvas, 0, 1, gold.faded(0.55));
    band(canvas, canvas.height() - 2, 2, gold.faded(0.8));
}

void slip(Canvas& canvas, bool isChosen)
{
    const Box box{1, 0, canvas.width() - 3.0, canvas.height() - 2.0};
    cairo_rectangle(canvas, box.x + 2, box.y + 2, box.width, box.height);
    canvas.use(rgb(0x000000, 0.5));
    cairo_fill(canvas);
    paper(canvas, box, {.age = isChosen ? 0.0 : 1.0, .stains = isChosen ? 0.3 : 1.0});
    canvas.shade(box, [&](double x, double y) { // those that wait lie in the shade
        const double edge = std::min({x - box.x, y - box.y, box.right() - x, box.bottom() - y});
        return rgb(0x6A4A26, (isChosen ? 0 : 0.22) + 0.2 * smooth(9, 0, edge));
    });
    const Box rule = box.inset(3.5);
    cairo_rectangle(canvas, rule.x, rule.y, rule.width, rule.height);
    canvas.use(palette::darkGold.faded(isChosen ? 0.55 : 0.35));
    cairo_set_line_width(canvas, 1);
    cairo_stroke(canvas);
}

void underline(Canvas& canvas, Color color)
{
    const double width = canvas.width(), middle = canvas.height() / 2.0;
    stroke(canvas, curve({{3, middle + 0.6}, {width * 0.45, middle - 0.3}, {width - 2, middle + 0.2}}),
           {.width = middle * 1.5, .color = color, .dry = 0.25, .swell = 0.2, .tip = 0.4, .shake = 0.2});
}

void cutLine(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double, double y) {
        return gold.faded(0.6 * smooth(0.12, 0.45, y / canvas.height()) * smooth(0.88, 0.55, y / canvas.height()));
    });
}

// --- Bars: a coloured wash in a lacquer trough

void trough(Canvas& canvas, double notch)
{
    notchedPath(canvas, canvas.box().inset(0.75), notch);
    fillDown(canvas, canvas.box(), rgb(0x0C0806), rgb(0x2A1D18));
    gild(canvas, 1.5, 0.85);
}

void wash(Canvas& canvas, Color color)
{
    const Noise streaks(canvas.dice);
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double down = y / canvas.height() + 0.16 * streaks.layers(x / 70, y / 2.5, 2);
        return mix(mix(color, palette::paper, 0.4 * smooth(0.45, 0, down)), ink, 0.3 * smooth(0.55, 1.05, down));
    });
}

// The bar of the chronicles is read, so it is a paper scroll; its fill is a gold ribbon with pointed ends.
void scrollPaper(Canvas& canvas, double from)
{
    const double height = canvas.height();
    cairo_rectangle(canvas, from, 2, canvas.width(), height - 4);
    fillDown(canvas, canvas.box(), palette::paper, rgb(0xD9C398));
    cairo_new_path(canvas);
    for (const double y : {4.0, height - 5}) {
        cairo_rectangle(canvas, from, y, canvas.width(), 1);
        canvas.use(palette::darkGold.faded(0.6));
        cairo_fill(canvas);
    }
}

void scrollEnd(Canvas& canvas)
{
    scrollPaper(canvas, 10);
    canvas.shade({4, 3, 12, canvas.height() - 6.0}, [](double x, double) {
        return mix(rgb(0x3A1410), rgb(0xA8483A), std::pow(std::sin((x - 4) / 12 * turn / 2), 2));
    });
    for (const double y : {0.0, canvas.height() - 4.0}) {
        cairo_rectangle(canvas, 3, y, 14, 4);
        useGold(canvas, {3, y, 14, 4});
        cairo_fill(canvas);
    }
}

void goldRibbon(Canvas& canvas, double point)
{
    const double width = canvas.width(), height = canvas.height();
    outline(canvas, {{0, height / 2}, {point, 0}, {width, 0}, {width, height}, {point, height}});
    if (point == 0) cairo_rectangle(canvas, 0, 0, width, height);
    fillDown(canvas, canvas.box(), rgb(0xF4CE62), rgb(0xD69A2A));
    cairo_new_path(canvas);
}

// --- The slider

void token(Canvas& canvas, const char* strokes)
{
    plate(canvas, canvas.box(), {palette::lacquer, 5.5});
    sign(canvas, canvas.box().inset(12), strokes);
}

void disc(Canvas& canvas, Spot middle, double reach, const Color& color) // in a gold rim
{
    cairo_arc(canvas, middle.x + 1, middle.y + 2, reach, 0, turn);
    canvas.use(rgb(0x000000, 0.45));
    cairo_fill(canvas);
    cairo_arc(canvas, middle.x, middle.y, reach - 1.2, 0, turn);
    fillDown(canvas, canvas.box(), mix(color, palette::paper, 0.45), mix(color, ink, 0.35));
    gild(canvas, 2.4);
}

void bead(Canvas& canvas) // of jade; the room around it is for the finger
{
    const Spot middle = canvas.box().middle();
    disc(canvas, middle, 14, rgb(0x5FA87A));
    cairo_arc(canvas, middle.x, middle.y, 3.6, 0, turn);
    canvas.use(palette::deepLacquer);
    cairo_fill(canvas);
}

void plus(Canvas& canvas)
{
    const Box box{0, 0, canvas.width() - 2.0, canvas.height() - 2.0};
    disc(canvas, box.middle(), box.width / 2, vermilion);
    sign(canvas, box.inset(6), "12,4 12,20; 4,12 20,12");
}

// --- Sheets and bubbles

constexpr Color sheetLacquer = rgb(0x33241D);

void sheet(Canvas& canvas)
{
    const Box box = canvas.box().inset(1);
    notchedPath(canvas, box, 10);
    canvas.use(sheetLacquer);
    cairo_fill(canvas);
    goldFrame(canvas, box);
}

void sheetPointer(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    outline(canvas, {{0, height}, {width / 2, 1}, {width, height}});
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
    outline(canvas, {{3, height}, {width / 2, 5.5}, {width - 3, height}});
    canvas.use(sheetLacquer);
    cairo_fill(canvas);
}

// An adviser speaks: the tip is a quarter of the height, at 0.11 of the width.
void speech(Canvas& canvas)
{
    const double right = canvas.width() - 2, foot = canvas.height() * 0.75, tip = canvas.width() * 0.11, cut = 10;
    const auto path = [&] {
        outline(canvas, {{2 + cut, 2},
                         {right - cut, 2},
                         {right - cut, 2 + cut},
                         {right, 2 + cut},
                         {right, foot - cut},
                         {right - cut, foot - cut},
                         {right - cut, foot},
                         {tip + 44, foot},
                         {tip, canvas.height() - 3.0},
                         {tip + 10, foot},
                         {2 + cut, foot},
                         {2 + cut, foot - cut},
                         {2, foot - cut},
                         {2, 2 + cut},
                         {2 + cut, 2 + cut}});
    };
    path();
    fillDown(canvas, canvas.box(), rgb(0x4A3328, 0.97), palette::deepLacquer.faded(0.97));
    gild(canvas, 2.2);
    notchedPath(canvas, {7.5, 7.5, right - 13, foot - 13}, cut);
    gild(canvas, 1, 0.7);
}

void headGround(Canvas& canvas)
{
    const Box box = canvas.box().inset(1.5);
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    fillDown(canvas, box, rgb(0x5A463A), palette::deepLacquer);
    gild(canvas, 3);
}

void pointingSlip(Canvas& canvas) // at what stands to its right
{
    const double right = canvas.width() - 2, foot = canvas.height() - 4, point = 28;
    outline(canvas, {{2, 2}, {right - point, 2}, {right, foot / 2 + 1}, {right - point, foot}, {2, foot}});
    fillDown(canvas, canvas.box(), palette::paper, palette::agedPaper);
    gild(canvas, 2.5);
    cairo_rectangle(canvas, 8, 8, 4, foot - 14);
    canvas.use(vermilion);
    cairo_fill(canvas);
    diamond(canvas, {right - point + 4, foot / 2 + 1}, 11);
}

// --- An option is chosen: a gold stroke runs beneath its word. One is dropped: the stroke dries up.

void spark(Canvas& canvas)
{
    const Spot middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y) / middle.x;
        return mix(rgb(0xFFFFFF), lightGold, smooth(0, 0.4, away)).faded(std::pow(smooth(1, 0, away), 2));
    });
}

Clip optionChoice()
{
    return {.name = "option_choice",
            .width = 120,
            .height = 40,
            .frames = 14,
            .layers = {{"", "option_stroke", {{0, 8, 41, 0.1}, {6, 60, 41}, {9, 60, 41}, {14, 60, 41, 1, 1, 0, 0}}},
                       {"", "option_spark", {{0, 8, 41, 0.5, 0.5}, {6, 114, 41}, {11, 120, 38, 0.4, 0.4, 0, 0}}}}};
}

Clip optionDeselect()
{
    return {.name = "option_deselect",
            .width = 120,
            .height = 40,
            .frames = 9,
            .layers = {{"", "option_stroke", {{0, 60, 41, 1, 1, 0, 0.6}, {9, 14, 43, 0.2, 0.5, 0, 0}}}}};
}

// --- A page is turned: two leaves go over from the left to the right

void leaf(Canvas& canvas) // bound at its right edge
{
    const double width = canvas.width(), height = canvas.height();
    const auto path = [&] {
        cairo_move_to(canvas, width, 22);
        cairo_curve_to(canvas, width * 0.7, -2, width * 0.35, 16, 3, 4);
        cairo_line_to(canvas, 3, height - 22);
        cairo_curve_to(canvas, width * 0.35, height - 10, width * 0.7, height - 28, width, height - 3);
        cairo_close_path(canvas);
    };
    Canvas page(canvas.width(), canvas.height(), "a page");
    paper(page, page.box(), {.age = 0.2});
    page.shade(page.box(), [&](double x, double) { return rgb(0x6A4A26, 0.4 * smooth(0.7, 1, x / width)); });
    constexpr const char* verses[]{"各在一方", "月照千帆", "风过渡口", "山河万里"}; // read from the right
    for (int column = 0; column < 4; ++column) {
        const double x = 32 + 34 * column;
        write(page, verses[column], {x, height / 2},
              {.size = 27, .color = ink.faded(0.8), .upright = true, .spacing = 6});
        for (const double edge : {x - 17, x + 17})
            flick(page, {edge, 26}, {edge, height - 28}, 1.2, vermilion.faded(0.6));
    }
    {
        const Saved saved(canvas);
        path();
        cairo_clip(canvas);
        canvas.put(page);
    }
    path();
    gild(canvas, 1.5);
}

Clip pageTurn()
{
    constexpr int frames = 15;
    const auto flying = [](double late, double alpha) {
        std::vector<Pose> poses;
        for (int frame = 0; frame <= frames; ++frame) {
            const double way = smooth(0, 1, (frame - late) / 11), lift = std::sin(way * turn / 2);
            poses.push_back({double(frame), 180, 130 - 10 * lift, std::cos(way * turn / 2), 1 + 0.05 * lift, 0,
                             alpha * smooth(0, 2, frame) * smooth(frames, frames - 5, frame)});
        }
        return Layer{"", "", poses, {{"", "turning_leaf", {{0, -85, 0}}}}};
    };
    return {.name = "fanyedonghua",
            .width = 360,
            .height = 260,
            .frames = frames,
            .layers = {flying(3, 0.55), flying(0, 0.85)}};
}

Clip nudge() // carries a bubble that points to the right
{
    constexpr int width = 240, height = 66, loop = 32;
    const auto poses = along(loop, 2, [](double share) {
        return Pose{.x = width / 2.0 - 5 + 5 * std::cos(share * turn), .y = height / 2.0};
    });
    return {.name = "ts_tiao",
            .width = width,
            .height = height,
            .loop = loop,
            .layers = {{"move", "", poses, {}, width, height}}};
}

// Air that a leaf pushes aside, its crackle, and its soft landing.
sound::Tape turnedPage()
{
    constexpr double seconds = 0.3;
    Dice dice("guangshu");
    sound::Wave rustle(std::size_t(seconds * sound::rate));
    double low = 0, lower = 0, crackle = 0;
    for (std::size_t i = 0; i < rustle.size(); ++i) {
        const double way = double(i) / double(rustle.size());
        if (dice.below(500) == 0) crackle = dice.unit();
        crackle *= 0.994;
        low += (0.18 + 0.4 * way) * (dice.between(-1, 1) - low);
        lower += 0.07 * (low - lower);
        rustle[i] = (low - lower) * (0.6 + crackle) * smooth(0, 0.55, way) * smooth(1, 0.6, way);
    }
    sound::Tape tape(seconds + 0.2);
    tape.add(rustle, 0);
    tape.add(sound::drum(dice, 190, 0.12), seconds - 0.05, 0.1);
    return tape;
}

std::vector<Picture> pictures()
{
    const auto cross = [](Canvas& canvas) { sign(canvas, canvas.box(), "6,6 18,18; 18,6 6,18", vermilion); };
    return {
        {"xxk_di", 32, 70, with(&strip, rgb(0x17100D), palette::deepLacquer), {.grid = {4, 6, 24, 58}}},
        {"xxk_fgx", 2, 65, &cutLine},
        {"tab_slip", 128, 58, with(&slip, false), {.grid = {14, 14, 100, 30}}},
        {"tab_slip_chosen", 128, 58, with(&slip, true), {.grid = {14, 14, 100, 30}}},
        {"tab_underline", 96, 8, with(&underline, vermilion)},
        {"text_bar_brown", 32, 66, with(&strip, rgb(0x6A4432), rgb(0x462C21)), {.grid = {4, 6, 24, 54}}},

        {"bar_trough", 64, 28, with(&trough, 3.0), {.grid = {8, 8, 48, 12}}},
        {"bar_wash_gold", 240, 22, with(&wash, palette::amber)},
        {"bar_wash_red", 240, 22, with(&wash, palette::cinnabar)},
        {"bar_wash_green", 240, 22, with(&wash, palette::pine)},
        {"bar_wash_blue", 240, 22, with(&wash, palette::azurite)},
        {"bar_wash_plum", 240, 22, with(&wash, palette::plum)},
        {"liezhuang_processbk_left", 41, 41, &scrollEnd},
        {"liezhuang_processbk_center", 16, 41, with(&scrollPaper, 0.0)},
        {"liezhuang_process_left", 23, 23, with(&goldRibbon, 9.0)},
        {"liezhuang_process_center", 16, 23, with(&goldRibbon, 0.0)},

        {"Slide_processBk", 64, 12, with(&trough, 2.0), {.grid = {4, 4, 56, 4}}},
        {"Slide_processBar", 200, 12, with(&wash, palette::amber)},
        {"dragBall", 48, 48, &bead},
        {"Button_arrow1", 52, 52, with(&token, "=9,4 17,12 9,20")},
        {"Button_arrow2", 52, 52, with(&token, "=4,5 11,12 4,19; =12,5 19,12 12,19")},

        {"fk_card8", 40, 40, with(&trough, 4.0), {.grid = {10, 10, 20, 20}}},
        {"fk_card20", 145, 35, with(&trough, 4.0), {.grid = {10, 10, 125, 15}}},
        {"sign_plus", 35, 35, &plus},
        {"list_cross", 36, 36, cross},

        {"popup_frame", 80, 80, &sheet, {.grid = {24, 24, 32, 32}}},
        {"popup_frame_tri", 22, 18, &sheetPointer},
        {"textBubbleBk", 60, 44, with(&trough, 4.0), {.grid = {10, 10, 40, 24}}},
        {"muliaotishi", 460, 150, &speech},
        {"guide_head_ground", 180, 180, &headGround},
        {"tips_bar", 120, 66, &pointingSlip, {.grid = {20, 12, 56, 42}}},

        {"option_stroke", 112, 7, with(&underline, lightGold)},
        {"option_spark", 28, 28, &spark},
        {"turning_leaf", 170, 230, &leaf},
    };
}

rt::Value plans()
{
    constexpr std::pair<const char*, const char*> pictureOf[]{
        {"Pay_processBk", "bar_trough"},
        {"Pay_processBar", "bar_wash_gold"},
        {"Blood_processBk", "bar_trough"},
        {"Blood_processBar", "bar_wash_red"},
        {"GangExp_processBk", "bar_trough"},
        {"GangExp_processBar", "bar_wash_blue"},
        {"Exp_Bk", "bar_trough"},
        {"Exp_processBar", "bar_wash_green"},
    };
    const auto all = rt::record();
    for (const auto& [plan, picture] : pictureOf)
        all.set(plan, rt::record({{"textureName", picture}}));
    return all;
}

std::vector<Clip> films() { return {optionChoice(), optionDeselect(), pageTurn(), nudge()}; }

std::vector<Sound> effects() { return {{"guangshu", &turnedPage}}; }

} // namespace

extern const Feature lists;
const Feature lists{.name = "lists", .pictures = &pictures, .clips = &films, .plans = &plans, .sounds = &effects};

} // namespace content
