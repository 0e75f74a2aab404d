// The login screen and the loading screen behind it: a city on the other side of the water, with things that move; and
// the card that a new account leaves among the player's photographs.
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/art/Scenes.h"
#include "content/make/Feature.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

// --- What moves over the ground

void logo(Canvas& canvas) { emblem(canvas, canvas.box().middle(), canvas.width()); } // the sun

void cloud(Canvas& canvas) { cloudBank(canvas, {canvas.width() / 2.0, canvas.height() * 0.55}, 380, 0.92); }
void ferry(Canvas& canvas) { boat(canvas, canvas.box().middle(), 64); }
void flock(Canvas& canvas) { birds(canvas, {30, 50}, 5, 15, 40); }

constexpr int loop = 3600; // two minutes
constexpr int logoSide = 480;

// Swings to and fro, so that a loop has no seam.
std::vector<Pose> drift(Spot middle, Spot reach, double rounds, double late, double scale = 1)
{
    std::vector<Pose> poses;
    constexpr int steps = 48;
    for (int i = 0; i <= steps; ++i) {
        const double angle = (rounds * i / steps + late) * 2 * std::numbers::pi;
        poses.push_back({double(loop) * i / steps, middle.x + reach.x * std::sin(angle),
                         middle.y + reach.y * std::cos(2 * angle), scale, scale});
    }
    return poses;
}

// Places are shares of the painting, from its middle.
Clip ground(const char* name, int width, int height)
{
    const bool upright = height > width;
    const auto at = [&](double x, double y) { return Spot{x * width, y * height}; };
    const double sun = emblemSize * height / logoSide, edge = 0.62 * width;
    const std::vector<Pose> flight{{0, -edge, -0.3 * height, 1, 1},
                                   {loop * 0.45, edge, -0.4 * height, 0.8, 0.8},
                                   {loop, edge, -0.4 * height, 0.8, 0.8}};
    return {.name = name,
            .width = width,
            .height = height,
            .loop = loop,
            .layers = {
                {"", name, {{0, width / 2.0, height / 2.0}}, {}},
                {"scene",
                 "",
                 {{0, width / 2.0, height / 2.0}},
                 {{"logo", "login_logo", {{0, 0, (emblemY - 0.5) * height, sun, sun}}},
                  {"", "login_cloud", drift(at(upright ? -0.3 : -0.23, upright ? -0.13 : -0.14), {70, 0}, 1, 0)},
                  {"", "login_cloud", drift(at(upright ? 0.32 : 0.27, upright ? -0.09 : -0.1), {50, 0}, 1, 0.4, 0.84)},
                  {"", "login_birds", flight},
                  {"", "login_boat", drift(at(upright ? 0.22 : 0.2, upright ? 0.12 : 0.2), {46, 2}, 1, 0.2)}}}}};
}

std::vector<Clip> clips() { return {ground("pc_login_back0", 2048, 1152), ground("login_back0", 1080, 1920)}; }

// --- The loading bar. The fill is stretched; it leaves the frame's lines free.

void strip(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double, double y) {
        return palette::deepLacquer.faded(smooth(0, canvas.height() * 0.34, y) * 0.9);
    });
}

void frame(Canvas& canvas)
{
    const auto box = canvas.box().inset(1.5);
    notchedPath(canvas, box, 4);
    canvas.use(rgb(0x120B08));
    cairo_fill_preserve(canvas);
    useGold(canvas, box);
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
}

void fill(Canvas& canvas)
{
    const double height = canvas.height();
    canvas.shade({0, 5, double(canvas.width()), height - 10}, [&](double, double y) {
        const double down = (y - 5) / (height - 10);
        return down < 0.4 ? mix(rgb(0xE8694E), palette::vermilion, down / 0.4)
                          : mix(palette::vermilion, palette::darkVermilion, (down - 0.4) / 0.6);
    });
}

void light(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot((x - middle.x) / middle.x, (y - middle.y) / middle.y);
        return mix(rgb(0xFFFFFF), palette::lightGold, std::min(away * 3, 1.0))
            .faded(std::pow(std::max(1 - away, 0.0), 2));
    });
}

std::vector<Picture> pictures()
{
    return {
        {"login_logo", logoSide, logoSide, &logo},
        {"login_cloud", 400, 150, &cloud},
        {"login_boat", 150, 110, &ferry},
        {"login_birds", 260, 130, &flock},
        {"pc_login_back0", 2048, 1152, &loginGround, {.painting = true}},
        {"login_back0", 1080, 1920, &loginGround, {.painting = true}},
        {"progress_back", 16, 250, &strip},
        {"progress_frame", 120, 24, &frame, {.grid = {10, 10, 100, 4}}},
        {"progress_bar", 8, 24, &fill},
        {"progress_light", 72, 72, &light},
        {"singleFiles/account.png", 800, 1280, &accountCard, {.painting = true}},
    };
}

} // namespace

extern const Feature login;
const Feature login{.name = "login", .pictures = &pictures, .clips = &clips};

} // namespace content
