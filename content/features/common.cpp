// What screens of every kind share: plates, dividers, tags, marks, the grounds of figures and items, window patterns.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Symbols.h"
#include "content/make/Feature.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::gold, palette::lightGold, palette::ink, palette::vermilion;

constexpr double turn = 2 * std::numbers::pi;

// --- Plates

void plate(Canvas& canvas, double depth, double notch, double goldAlpha)
{
    const auto box = canvas.box();
    cairo_save(canvas);
    notchedPath(canvas, box.inset(1), notch);
    cairo_clip(canvas);
    lacquer(canvas, box, {.depth = depth, .clouds = 0});
    cairo_restore(canvas);
    if (goldAlpha > 0) goldFrame(canvas, box, {.notch = notch, .line = 1.5, .gap = 2, .alpha = goldAlpha});
}

void well(Canvas& canvas) // a sunken field: a tick or a mark stands in it
{
    const auto box = canvas.box();
    notchedPath(canvas, box.inset(1.5), 4);
    canvas.use(rgb(0x17100D));
    cairo_fill_preserve(canvas);
    useGold(canvas, box);
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
    canvas.use(rgb(0x000000, 0.5));
    cairo_rectangle(canvas, 6, 4, box.width - 12, 2.5);
    cairo_fill(canvas);
}

void shade(Canvas& canvas) // what lies behind the bottom bar
{
    canvas.shade(canvas.box(),
                 [&](double, double y) { return palette::deepLacquer.faded(smooth(0, canvas.height(), y) * 0.88); });
}

// --- Tags: strips of silk that hang from an edge

void tag(Canvas& canvas, const Color& silk, bool precious)
{
    const double width = canvas.width(), height = canvas.height();
    const auto path = [&](double inset) {
        cairo_move_to(canvas, inset, 0);
        cairo_line_to(canvas, width - inset, 0);
        cairo_line_to(canvas, width - inset, height - inset * 1.6);
        cairo_line_to(canvas, width / 2, height - width * 0.28 - inset);
        cairo_line_to(canvas, inset, height - inset * 1.6);
        cairo_close_path(canvas);
    };
    path(1);
    canvas.use(silk);
    cairo_fill(canvas);
    const Noise weave(canvas.dice);
    cairo_save(canvas);
    path(1);
    cairo_clip(canvas);
    for (double y = 0; y < height; y += 3) {
        canvas.use(rgb(0x000000, 0.05 + 0.03 * weave.at(y, 0)));
        cairo_rectangle(canvas, 0, y, width, 1);
        cairo_fill(canvas);
    }
    canvas.use(rgb(0x000000, 0.28));
    cairo_rectangle(canvas, width * 0.78, 0, width, height);
    cairo_fill(canvas);
    cairo_restore(canvas);
    path(3.5);
    useGold(canvas, canvas.box(), precious ? 1 : 0.55);
    cairo_set_line_width(canvas, precious ? 2 : 1.2);
    cairo_stroke(canvas);
}

// --- Marks

void bead(Canvas& canvas, const Color& color) // a polished stone in a gold setting
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 1;
    cairo_arc(canvas, middle.x, middle.y, reach, 0, turn);
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
    auto* light = cairo_pattern_create_radial(middle.x - reach * 0.3, middle.y - reach * 0.35, 0, middle.x, middle.y,
                                              reach * 0.82);
    const auto stop = [&](double at, const Color& tone) {
        cairo_pattern_add_color_stop_rgb(light, at, tone.red, tone.green, tone.blue);
    };
    stop(0, mix(color, rgb(0xFFFFFF), 0.7));
    stop(0.35, color);
    stop(1, mix(color, ink, 0.55));
    cairo_arc(canvas, middle.x, middle.y, reach * 0.8, 0, turn);
    cairo_set_source(canvas, light);
    cairo_fill(canvas);
    cairo_pattern_destroy(light);
}

void redPoint(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 1;
    canvas.use(rgb(0x000000, 0.4));
    cairo_arc(canvas, middle.x + 0.6, middle.y + 1, reach, 0, turn);
    cairo_fill(canvas);
    canvas.use(palette::paper);
    cairo_arc(canvas, middle.x, middle.y, reach - 0.5, 0, turn);
    cairo_fill(canvas);
    canvas.use(rgb(0xC8322B));
    cairo_arc(canvas, middle.x, middle.y, reach - 2.8, 0, turn);
    cairo_fill(canvas);
    canvas.use(rgb(0xFFFFFF, 0.35));
    cairo_save(canvas);
    cairo_translate(canvas, middle.x - reach * 0.2, middle.y - reach * 0.35);
    cairo_scale(canvas, reach * 0.42, reach * 0.22);
    cairo_arc(canvas, 0, 0, 1, 0, turn);
    cairo_restore(canvas);
    cairo_fill(canvas);
}

void tick(Canvas& canvas) // one stroke of the red brush, with a pale edge that shows on any ground
{
    const double side = canvas.width();
    const auto line = curve({{side * 0.16, side * 0.5}, {side * 0.4, side * 0.78}, {side * 0.88, side * 0.16}}, 16);
    stroke(canvas, line, {side * 0.3, lightGold, 0, 0.35, 0.45, 0});
    stroke(canvas, line, {side * 0.17, rgb(0xC8322B), 0, 0.35, 0.3, 0});
}

void starCircle(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 1.5;
    cairo_arc(canvas, middle.x, middle.y, reach, 0, turn);
    canvas.use(palette::darkVermilion);
    cairo_fill_preserve(canvas);
    useGold(canvas, canvas.box());
    cairo_set_line_width(canvas, 2.2);
    cairo_stroke(canvas);
    cairo_arc(canvas, middle.x, middle.y, reach - 4, 0, turn);
    useGold(canvas, canvas.box(), 0.5);
    cairo_set_line_width(canvas, 0.8);
    cairo_stroke(canvas);
}

void pointer(Canvas& canvas) // points left; widgets mirror it
{
    const double width = canvas.width(), height = canvas.height();
    cairo_move_to(canvas, width * 0.1, height / 2);
    cairo_line_to(canvas, width * 0.62, height * 0.1);
    cairo_line_to(canvas, width * 0.5, height / 2);
    cairo_line_to(canvas, width * 0.62, height * 0.9);
    cairo_close_path(canvas);
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
    diamond(canvas, {width * 0.8, height / 2}, width * 0.26);
}

void chest(Canvas& canvas, bool open)
{
    const auto at = [&](double x, double y) { return Spot{x * canvas.width(), y * canvas.height()}; };
    const auto shape = [&](std::initializer_list<Spot> corners, const Color& color) {
        cairo_new_path(canvas);
        for (const auto& corner : corners)
            cairo_line_to(canvas, at(corner.x, corner.y).x, at(corner.x, corner.y).y);
        cairo_close_path(canvas);
        canvas.use(color);
        cairo_fill_preserve(canvas);
        canvas.use(ink);
        cairo_set_line_width(canvas, 2);
        cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
        cairo_stroke(canvas);
    };
    const auto band = [&](std::initializer_list<Spot> corners) {
        cairo_new_path(canvas);
        for (const auto& corner : corners)
            cairo_line_to(canvas, at(corner.x, corner.y).x, at(corner.x, corner.y).y);
        cairo_close_path(canvas);
        useGold(canvas, canvas.box());
        cairo_fill_preserve(canvas);
        canvas.use(ink.faded(0.8));
        cairo_set_line_width(canvas, 1);
        cairo_stroke(canvas);
    };
    canvas.use(rgb(0x000000, 0.25)); // what it throws on the ground
    cairo_save(canvas);
    cairo_translate(canvas, at(0.54, 0.9).x, at(0, 0.9).y);
    cairo_scale(canvas, canvas.width() * 0.44, canvas.height() * 0.07);
    cairo_arc(canvas, 0, 0, 1, 0, turn);
    cairo_restore(canvas);
    cairo_fill(canvas);

    const auto red = rgb(0x9A2D26), side = rgb(0x6A1C1A);
    if (open) {
        shape({{0.2, 0.12}, {0.88, 0.08}, {0.94, 0.36}, {0.12, 0.42}}, rgb(0x55201B)); // the lid from inside
        shape({{0.12, 0.42}, {0.94, 0.36}, {0.84, 0.54}, {0.08, 0.58}}, rgb(0x1D120E));
        auto* shine = cairo_pattern_create_radial(at(0.5, 0.45).x, at(0.5, 0.45).y, 0, at(0.5, 0.45).x, at(0.5, 0.45).y,
                                                  canvas.width() * 0.42);
        cairo_pattern_add_color_stop_rgba(shine, 0, 1, 0.9, 0.6, 0.85);
        cairo_pattern_add_color_stop_rgba(shine, 1, 1, 0.85, 0.5, 0);
        cairo_set_source(canvas, shine);
        cairo_pattern_destroy(shine);
        cairo_paint(canvas);
        coins(canvas, {at(0.2, 0).x, at(0, 0.3).y, canvas.width() * 0.3, canvas.height() * 0.3});
        ingot(canvas, {at(0.44, 0).x, at(0, 0.28).y, canvas.width() * 0.32, canvas.height() * 0.3});
    } else {
        shape({{0.1, 0.34}, {0.24, 0.16}, {0.8, 0.12}, {0.94, 0.28}, {0.84, 0.48}, {0.08, 0.52}}, rgb(0xB23A30));
        band({{0.24, 0.16}, {0.33, 0.153}, {0.24, 0.507}, {0.14, 0.515}});
        band({{0.62, 0.133}, {0.71, 0.127}, {0.73, 0.483}, {0.62, 0.49}});
    }
    const double top = open ? 0.58 : 0.52, edge = open ? 0.54 : 0.48, far = open ? 0.36 : 0.28;
    shape({{0.08, top}, {0.84, edge}, {0.82, 0.88}, {0.1, 0.9}}, red);
    shape({{0.84, edge}, {0.94, far}, {0.92, 0.72}, {0.82, 0.88}}, side);
    band({{0.14, top - 0.003}, {0.24, top - 0.01}, {0.25, 0.895}, {0.16, 0.897}});
    band({{0.62, top - 0.03}, {0.73, top - 0.035}, {0.72, 0.883}, {0.62, 0.886}});
    band({{0.37, top + 0.0}, {0.52, top - 0.01}, {0.51, top + 0.16}, {0.38, top + 0.165}});
    canvas.use(ink);
    cairo_arc(canvas, at(0.445, 0).x, at(0, top + 0.07).y, canvas.width() * 0.02, 0, turn);
    cairo_fill(canvas);
}

// --- Dividers

void sidePattern(Canvas& canvas) // grows out of a title to the right
{
    const double width = canvas.width(), y = canvas.height() / 2.0;
    goldRule(canvas, {-width * 0.7, y}, {width, y}, 2);
    goldRule(canvas, {-width * 0.3, y - 5}, {width * 0.62, y - 5}, 1);
    goldRule(canvas, {-width * 0.3, y + 5}, {width * 0.62, y + 5}, 1);
    diamond(canvas, {9, y}, 17);
    diamond(canvas, {width * 0.3, y}, 8);
}

void wing(Canvas& canvas) // the left end of the login title
{
    const double width = canvas.width(), height = canvas.height();
    cairo_move_to(canvas, width, 3);
    cairo_line_to(canvas, width * 0.45, 3);
    cairo_line_to(canvas, width * 0.45, height * 0.22);
    cairo_line_to(canvas, width * 0.12, height / 2);
    cairo_line_to(canvas, width * 0.45, height * 0.78);
    cairo_line_to(canvas, width * 0.45, height - 3);
    cairo_line_to(canvas, width, height - 3);
    canvas.use(palette::darkVermilion);
    cairo_fill_preserve(canvas);
    useGold(canvas, canvas.box());
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
    diamond(canvas, {width * 0.62, height / 2}, 14);
}

void titleMiddle(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    canvas.use(palette::darkVermilion);
    cairo_rectangle(canvas, 0, 3, width, height - 6);
    cairo_fill(canvas);
    canvas.use(gold);
    for (const double y : {3.0, height - 3}) {
        cairo_rectangle(canvas, 0, y - 1, width, 2);
        cairo_fill(canvas);
    }
    canvas.use(gold.faded(0.5));
    for (const double y : {8.0, height - 8}) {
        cairo_rectangle(canvas, 0, y - 0.5, width, 1);
        cairo_fill(canvas);
    }
}

void level(Canvas& canvas, double thickness, double alpha)
{
    const double y = canvas.height() / 2.0;
    cairo_push_group(canvas);
    goldRule(canvas, {0, y}, {double(canvas.width()), y}, thickness);
    cairo_pop_group_to_source(canvas);
    cairo_paint_with_alpha(canvas, alpha);
}

void upright(Canvas& canvas, double thickness, double alpha) // widgets turn it by a quarter
{
    const double x = canvas.width() / 2.0;
    cairo_push_group(canvas);
    goldRule(canvas, {x, 0}, {x, double(canvas.height())}, thickness);
    cairo_pop_group_to_source(canvas);
    cairo_paint_with_alpha(canvas, alpha);
}

void glow(Canvas& canvas) // light above a block
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double ends = std::sin(x / canvas.width() * std::numbers::pi), up = 1 - y / canvas.height();
        return mix(gold, lightGold, up).faded(ends * up * up * 0.75);
    });
    level(canvas, 0, 0);
    goldRule(canvas, {0, 1}, {double(canvas.width()), 1}, 2);
}

void knotted(Canvas& canvas)
{
    level(canvas, 1.5, 0.9);
    diamond(canvas, canvas.box().middle(), canvas.height() - 2.0);
}

// --- Grounds of figures and items: a wash of the quality's colour on paper or lacquer

void figureGround(Canvas& canvas, const Color& quality)
{
    const auto box = canvas.box();
    paper(canvas, box, {0.5});
    const Noise wash(canvas.dice);
    canvas.shade(box, [&](double x, double y) {
        const double u = x / box.width - 0.42, v = y / box.height - 0.38;
        const double flow = wash.layers(x / 46, y / 46, 4);
        const double strength = 0.5 + 0.85 * (u * u + v * v) * 1.7 + flow * 0.2;
        return mix(quality, ink, smooth(0.5, 1.3, std::hypot(u, v) * 1.4)).faded(std::clamp(strength, 0.35, 0.96));
    });
    cairo_set_line_width(canvas, 1.5);
    canvas.use(palette::paper.faded(0.13));
    cloudPath(canvas, {box.width * 0.3, box.height * 0.26}, box.width * 0.46);
    cloudPath(canvas, {box.width * 0.78, box.height * 0.6}, box.width * 0.4);
    cairo_stroke(canvas);
    cairo_rectangle(canvas, 1, 1, box.width - 2, box.height - 2);
    canvas.use(ink.faded(0.75));
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
}

void itemGround(Canvas& canvas, const Color& quality)
{
    const auto box = canvas.box();
    cairo_save(canvas);
    notchedPath(canvas, box.inset(1), 7);
    cairo_clip(canvas);
    canvas.shade(box, [&](double x, double y) {
        const double away = std::hypot(x / box.width - 0.45, y / box.height - 0.42);
        return mix(mix(quality, palette::paper, 0.25), mix(quality, ink, 0.62), smooth(0, 0.72, away));
    });
    cairo_restore(canvas);
    canvas.thin(box, [&](double x, double y) { // the pixel pass knows no clip
        const double nearX = std::min(x, box.width - x), nearY = std::min(y, box.height - y);
        return nearX < 1 || nearY < 1 || (nearX < 8 && nearY < 8) ? 0.0 : 1.0;
    });
    goldFrame(canvas, box, {.notch = 7, .line = 2, .gap = 2.5});
}

// --- Patterns and masks

void cloudLacquer(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.35, .clouds = 0.1, .size = 128, .sheen = 0});
}

void latticeLacquer(Canvas& canvas) // interlocked squares, as in a window
{
    const double cell = 64;
    canvas.use(mix(palette::lacquer, palette::deepLacquer, 0.75));
    cairo_paint(canvas);
    canvas.use(lightGold.faded(0.055));
    cairo_set_line_width(canvas, 2);
    for (double y = 0; y < canvas.height(); y += cell) {
        for (double x = 0; x < canvas.width(); x += cell) {
            cairo_rectangle(canvas, x + 8, y + 8, cell - 16, cell - 16);
            cairo_rectangle(canvas, x + 20, y + 20, cell - 40, cell - 40);
            for (const auto& [fromX, fromY, toX, toY] : {std::array{0.0, 32.0, 8.0, 32.0},
                                                         {56.0, 32.0, 64.0, 32.0},
                                                         {32.0, 0.0, 32.0, 8.0},
                                                         {32.0, 56.0, 32.0, 64.0}})
            {
                cairo_move_to(canvas, x + fromX, y + fromY);
                cairo_line_to(canvas, x + toX, y + toY);
            }
        }
    }
    cairo_stroke(canvas);
}

void waveLacquer(Canvas& canvas) // scales of water
{
    canvas.use(mix(palette::lacquer, rgb(0x2A3B3A), 0.35));
    cairo_paint(canvas);
    const double reach = 32;
    cairo_set_line_width(canvas, 1.4);
    for (int row = -1; row <= canvas.height() / (reach / 2) + 2; ++row) {
        for (int column = -1; column <= canvas.width() / reach / 2 + 1; ++column) {
            const double x = column * reach * 2 + (row % 2 ? reach : 0), y = row * reach / 2 + reach;
            cairo_arc(canvas, x, y, reach, 0, turn);
            canvas.use(mix(palette::lacquer, rgb(0x2A3B3A), 0.35));
            cairo_fill(canvas);
            for (const double part : {1.0, 0.72, 0.44}) {
                cairo_new_sub_path(canvas);
                cairo_arc(canvas, x, y, reach * part, std::numbers::pi, turn);
            }
            canvas.use(lightGold.faded(0.08));
            cairo_stroke(canvas);
        }
    }
}

void tiledPaper(Canvas& canvas) { paper(canvas, canvas.box(), {.age = 0.45, .tile = canvas.width()}); }

void windowGround(Canvas& canvas) // stretched over the whole stage
{
    const auto box = canvas.box();
    lacquer(canvas, box, {.depth = 0.55, .clouds = 0.05, .size = 200, .sheen = 0.6});
    const Noise smoke(canvas.dice);
    canvas.shade(box, [&](double x, double y) {
        const double away = std::hypot(x / box.width - 0.5, (y / box.height - 0.42) * 0.9);
        return rgb(0x0E0907, smooth(0.25, 0.85, away + smoke.layers(x / 300, y / 300, 3) * 0.08) * 0.6);
    });
}

Draw mask(int corners) // white where the picture shows; 0 corners is a circle, 3 a circle below and square above
{
    return [corners](Canvas& canvas) {
        const double side = canvas.width(), half = side / 2;
        if (corners == 4) {
            cairo_rectangle(canvas, 0, 0, side, side);
        } else if (corners == 2) {
            cairo_move_to(canvas, half, 0);
            cairo_line_to(canvas, side, half);
            cairo_line_to(canvas, half, side);
            cairo_line_to(canvas, 0, half);
        } else {
            cairo_arc(canvas, half, half, half, 0, corners == 3 ? std::numbers::pi : turn);
            if (corners == 3) {
                cairo_line_to(canvas, 0, 0);
                cairo_line_to(canvas, side, 0);
            }
        }
        canvas.use(rgb(0xFFFFFF));
        cairo_fill(canvas);
    };
}

template <class... Arguments>
Draw with(void (*draw)(Canvas&, Arguments...), std::type_identity_t<Arguments>... arguments)
{
    return [=](Canvas& canvas) { draw(canvas, arguments...); };
}

Draw symbol(void (*draw)(Canvas&, const Box&))
{
    return [=](Canvas& canvas) { draw(canvas, canvas.box().inset(1)); };
}

std::vector<Picture> pictures()
{
    const auto silver = rgb(0x5A5049);
    return {
        {"red_point", 30, 30, &redPoint},
        {"icon_gou", 40, 40, &tick},
        {"beibao_01", 30, 22, &pointer},
        {"icon_XD", 36, 36, symbol(&flag)},
        {"icon_XL", 36, 36, symbol(&heart)},
        {"icon_ZL", 36, 36, symbol(&swords)},
        {"icon_mainbtn_atv", 110, 110, with(&chest, false)},
        {"box_open", 110, 110, with(&chest, true)},
        {"server_state_full", 22, 22, with(&bead, rgb(0xC8322B))},
        {"server_state_busy", 22, 22, with(&bead, rgb(0xE09A2B))},
        {"server_state_fluency", 22, 22, with(&bead, rgb(0x3FA05F))},
        {"server_state_maintenance", 22, 22, with(&bead, rgb(0x8A857D))},

        {"prop_back", 16, 132, &shade},
        {"barbk_grid", 40, 40, &well, {.grid = {10, 10, 20, 20}}},
        {"fk_card0", 285, 53, with(&plate, 0.3, 6.0, 1.0), {.grid = {16, 16, 253, 21}}},
        {"fk_card5_grid", 60, 60, with(&plate, 0.9, 5.0, 0.45), {.grid = {14, 14, 32, 32}}},

        {"biaoqian0", 44, 128, with(&tag, rgb(0x8A2A26), false), {.grid = {8, 8, 28, 84}}},
        {"gstar_unopen", 44, 128, with(&tag, silver, false), {.grid = {8, 8, 28, 84}}},
        {"gstar_open", 44, 128, with(&tag, rgb(0x2C5F88), false), {.grid = {8, 8, 28, 84}}},
        {"gstar_perfect_open", 44, 128, with(&tag, rgb(0xA8322B), true), {.grid = {8, 8, 28, 84}}},
        {"gstar_circle", 38, 38, &starCircle},

        {"title_LR_pattern", 120, 24, &sidePattern},
        {"tck_fgx2", 90, 24, &sidePattern},
        {"Login_LR_title", 38, 58, &wing},
        {"Login_titleM", 225, 58, &titleMiddle},
        {"Line_H1", 4, 640, with(&upright, 2.0, 0.75)},
        {"Line_H2", 640, 4, with(&level, 2.0, 0.75)},
        {"Line_H3", 4, 440, with(&upright, 1.5, 0.45)},
        {"LightLine_LR", 640, 18, &glow},
        {"cz_fengexian", 640, 14, &knotted},

        {"genback", 162, 162, with(&figureGround, rgb(0x6E6152))},
        {"genback_green", 162, 162, with(&figureGround, palette::pine)},
        {"genback_blue", 162, 162, with(&figureGround, palette::azurite)},
        {"genback_purper", 162, 162, with(&figureGround, palette::plum)},
        {"genback_gold", 162, 162, with(&figureGround, palette::amber)},
        {"genback_red", 162, 162, with(&figureGround, palette::cinnabar)},
        {"qm_prop_bk_blue", 102, 102, with(&itemGround, palette::azurite)},
        {"qm_prop_bk_purple", 102, 102, with(&itemGround, palette::plum)},
        {"qm_prop_bk_golden", 102, 102, with(&itemGround, palette::amber)},
        {"qm_prop_bk_red", 102, 102, with(&itemGround, palette::cinnabar)},

        {"textures/patterns/patterns0.atf", 256, 256, &cloudLacquer},
        {"textures/patterns/patterns1.atf", 256, 256, &latticeLacquer},
        {"textures/patterns/patterns2.atf", 256, 256, &waveLacquer},
        {"textures/patterns/patterns3.atf", 512, 512, &tiledPaper},
        {"textures/other/back.png", 800, 1280, &windowGround, {.painting = true}},
        {"textures/single/mask1_square.png", 128, 128, mask(4)},
        {"textures/mask/mask0_circle.png", 256, 256, mask(0)},
        {"textures/mask/cir_mask0.png", 256, 256, mask(3)},
        {"textures/mask/new_mask0.png", 256, 256, mask(2)},
    };
}

// Dividers are as wide as the column in which they stand.
rt::Value plans()
{
    return rt::record({
        {"Line_H1", rt::record({{"textureName", "Line_H1"}, {"width", 4}, {"height", "standardWidth0"}})},
        {"Line_H2", rt::record({{"textureName", "Line_H2"}, {"width", "standardWidth0"}, {"height", 4}})},
        {"Line_H3", rt::record({{"textureName", "Line_H3"}, {"width", 4}, {"height", "LineH3_Wid"}})},
    });
}

// The rules of the game that no other feature owns.
rt::Value settings()
{
    return rt::record({
        {"chineseTime",
         rt::array({"子时", "丑时", "寅时", "卯时", "辰时", "巳时", "午时", "未时", "申时", "酉时", "戌时", "亥时"})},
        {"guide", rt::record({{"progressBarNum", 6}})},
        {"user", rt::record({{"newPlayerMaxCityNum", 5}})},
        {"zhangjie",
         rt::record({{"xuzhang", "序章"},
                     {"di", "第"},
                     {"zhang", "章"},
                     {"shiwei", rt::array({"", "十", "二十", "三十", "四十", "五十", "六十", "七十", "八十", "九十"})},
                     {"gewei", rt::array({"", "一", "二", "三", "四", "五", "六", "七", "八", "九"})}})},
        {"lifeBar", rt::record({{"lifeArr", rt::array({1000, 5000, 20000, 100000})},
                                {"lifeShowScArr", rt::array({0.7, 0.85, 1, 1.15})},
                                {"maxSc", 1.3}})},
        {"usedGenNumLmt", 32},
        {"moveMaxTLNum", 1},
        {"DrugWine_DownBtnTime", 3},
        {"tabTFOptionsDragCm", 1.5},
        {"tabTFOptionsDragMinTime", 500},
    });
}

rt::Value serverCaps()
{
    return rt::record({{"genTopLv", 19}, {"cityTopLv", 9}, {"vipTopLv", 18}, {"sellTotalScale", 0.6}});
}

rt::Value merged() { return rt::record(); }

} // namespace

extern const Feature common;
const Feature common{.name = "common",
                     .tables = {{"basicPub", &settings}, {"srvdiff", &serverCaps}, {"mergeConfig", &merged}},
                     .pictures = &pictures,
                     .plans = &plans};

} // namespace content
