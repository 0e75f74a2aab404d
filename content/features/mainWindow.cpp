// The main window: the player's city, the bar above it, and the heads of players.
#include "content/art/Gold.h"
#include "content/art/Heads.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Scenes.h"
#include "content/art/Symbols.h"
#include "content/make/Feature.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

constexpr double turn = 2 * std::numbers::pi;

// A beam of lacquer between two gold lines, as wide as the stage; below it its shadow.
void beam(Canvas& canvas)
{
    const double width = canvas.width(), foot = canvas.height() - 12.0;
    canvas.shade({0, 0, width, foot}, [&](double, double y) {
        const double down = y / foot;
        return mix(mix(palette::lacquer, palette::cream, 0.1), palette::deepLacquer, smooth(0, 0.75, down));
    });
    canvas.shade({0, foot, width, 12}, [&](double, double y) { return rgb(0x140C08, 0.45 * (1 - (y - foot) / 12)); });
    const auto line = [&](double y, double thick, const Color& color) {
        canvas.use(color);
        cairo_rectangle(canvas, 0, y, width, thick);
        cairo_fill(canvas);
    };
    line(foot - 3, 3, palette::gold);
    line(foot - 3, 1, palette::lightGold);
    line(foot - 8, 1.5, palette::gold.faded(0.75));
}

// The head stands in the ring; its picture lies below.
void ring(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 3;
    const auto circle = [&](double radius, double width, const Color& color) {
        cairo_arc(canvas, middle.x, middle.y, radius, 0, turn);
        canvas.use(color);
        cairo_set_line_width(canvas, width);
        cairo_stroke(canvas);
    };
    circle(reach - 4, 12, palette::deepLacquer);
    for (const auto& [radius, width] : {std::pair{reach - 0.5, 3.5}, {reach - 9.5, 2.0}}) {
        cairo_arc(canvas, middle.x, middle.y, radius, 0, turn);
        useGold(canvas, canvas.box());
        cairo_set_line_width(canvas, width);
        cairo_stroke(canvas);
    }
    for (int i = 0; i < 4; ++i) {
        const double angle = turn * (i + 0.5) / 4;
        diamond(canvas, {middle.x + (reach - 5) * std::cos(angle), middle.y + (reach - 5) * std::sin(angle)}, 12);
    }
}

Draw symbol(void (*draw)(Canvas&, const Box&))
{
    return [=](Canvas& canvas) { draw(canvas, canvas.box().inset(1)); };
}

std::vector<Picture> pictures()
{
    return {
        {"main_ground_h", 2048, 1152, &realmGround, {.painting = true}},
        {"main_ground_v", 1080, 1920, &realmGround, {.painting = true}},
        {"main_beam", 16, 84, &beam},
        {"main_ring", 150, 150, &ring},
        {"main_gameMoney", 56, 56, symbol(&coins)},
        {"main_food", 56, 56, symbol(&grain)},
        {"main_userMoney", 56, 56, symbol(&ingot)},
        {"textures/userIcon/u1000.atf", 200, 200, &lord},
    };
}

} // namespace

extern const Feature mainWindow;
const Feature mainWindow{.name = "mainWindow", .pictures = &pictures};

} // namespace content
