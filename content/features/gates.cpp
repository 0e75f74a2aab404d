// The gates that open on the game. Their leaves are made of panels, so that they fill a stage of any shape.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/make/Clips.h"

namespace content {

namespace {

using namespace art;

constexpr int panelWidth = 320, panelHeight = 360, edgeWidth = 44;
constexpr int shut = 10, sealed = 13, opening = 22, frames = 46; // the gong is struck at frame 45

// --- Pictures

// Two planks under red lacquer, with studs of brass.
void panel(Canvas& canvas)
{
    const Noise grain(canvas.dice);
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double inPlank = std::fmod(x, panelWidth / 2.0), joint = std::min(inPlank, panelWidth / 2.0 - inPlank);
        const double fibre = grain.layers(x / 7, std::abs(y - panelHeight / 2.0) / 160, 2);
        const Color wood = mix(palette::darkVermilion, palette::vermilion, 0.42 + 0.22 * fibre - inPlank / 900);
        return mix(palette::deepLacquer, wood, 0.35 + 0.65 * smooth(0, 4, joint));
    });
    for (const double x : {0.25 * panelWidth, 0.75 * panelWidth})
        for (const double y : {0.25 * panelHeight, 0.75 * panelHeight})
            canvas.shade({x - 40, y - 40, 84, 88}, [&](double px, double py) {
                const double away = std::hypot(px - x, py - y), lit = std::hypot(px - x + 9, py - y + 10) / 34;
                const Color shadow = rgb(0x1A0806, 0.6 * (1 - smooth(22, 34, std::hypot(px - x - 5, py - y - 8))));
                const Color metal =
                    mix(mix(rgb(0xFFF4CC), palette::gold, smooth(0, 0.5, lit)), rgb(0x543812), smooth(0.45, 1.1, lit));
                return mix(metal, shadow, smooth(24, 25.5, away));
            });
}

void edge(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double) {
        const double line = std::min(std::abs(x - 5), std::abs(x - 30));
        const Color beam = mix(palette::lacquer, palette::ink, smooth(34, edgeWidth, x));
        return mix(mix(palette::lightGold, palette::gold, line / 3), beam, smooth(2, 3.5, line));
    });
}

void knocker(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(6), 2.6, [](Ink& ink) {
        ink.metal(ragged(oval(0, 0, 56), 7), bronze, [&] { ink.tile(oval(0, 0, 45), darker(bronze, 0.45)); });
        ink.cord("0,22 30,34 38,62 22,88 0,94 -22,88 -38,62 -30,34 0,22", 9, brass);
        beastFace(ink, {0, -2, 0, 1.35}, brass);
    });
}

void gameSeal(Canvas& canvas)
{
    canvas.use(palette::paper);
    notchedPath(canvas, canvas.box().inset(3), 14);
    cairo_fill(canvas);
    goldFrame(canvas, canvas.box().inset(3), {.notch = 14, .line = 5, .gap = 5});
    seal(canvas, canvas.box().inset(28), "朱印/山河", {.wear = 0.3, .ground = palette::paper});
}

void light(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double) {
        return rgb(0xFFE9B0, std::pow(1 - std::abs(2 * x / canvas.width() - 1), 2));
    });
}

std::vector<Picture> pictures()
{
    return {
        {"gate_panel", panelWidth, panelHeight, &panel},
        {"gate_edge", edgeWidth, 8, &edge},
        {"gate_knocker", 260, 330, &knocker},
        {"gate_seal", 250, 250, &gameSeal},
        {"gate_light", 128, 8, &light},
    };
}

// --- The film

// The left leaf, from the seam outwards. The right one is its mirror image.
std::vector<Layer> leaf(int columns, int rows, double middle)
{
    constexpr double overlap = 1.01; // or the stage would shine through between the panels
    std::vector<Layer> parts;
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row)
            parts.push_back({"",
                             "gate_panel",
                             {{0, -(column + 0.5) * panelWidth - 2, (row + 0.5) * panelHeight, overlap, overlap}}});
    parts.push_back({"", "gate_edge", {{0, -edgeWidth / 2.0, rows * panelHeight / 2.0, 1, rows * panelHeight / 8.0}}});
    parts.push_back({"", "gate_knocker", {{0, -0.75 * panelWidth - 2, middle + 36}}}); // over one line of studs
    return parts;
}

Clip film(const char* name, int columns, int rows, double middle)
{
    const double half = columns * panelWidth, height = rows * panelHeight;
    const std::vector<Pose> shine{{0, half, height / 2, 0, height / 8, 0, 0},
                                  {opening - 8, half, height / 2, 0.4, height / 8, 0, 0},
                                  {opening + 6, half, height / 2, 4, height / 8, 0, 1},
                                  {frames - 8, half, height / 2, half / 40, height / 8, 0, 0}};
    std::vector<Layer> layers;
    for (const double side : {-1.0, 1.0}) {
        std::vector<Pose> poses;
        const auto stand = [&](int frame, double open) {
            poses.push_back({double(frame), half + side * half * open, 0, -side});
        };
        for (int frame = 0; frame <= shut; frame += 2)
            stand(frame, std::pow(1 - double(frame) / shut, 1.6));
        for (int frame = opening; frame <= frames; frame += 2) // heavy at first
            stand(frame, std::pow(double(frame - opening) / (frames - opening), 2.2));
        layers.push_back({"", "", poses, leaf(columns, rows, middle)});
    }
    layers.push_back({"", "gate_light", shine});
    layers.push_back({"",
                      "gate_seal",
                      {{0, half, middle, 2.4, 2.4, 0, 0},
                       {sealed - 6, half, middle, 2.4, 2.4, 0, 0},
                       {sealed, half, middle, 0.96, 0.96},
                       {sealed + 3, half, middle},
                       {opening, half, middle},
                       {opening + 10, half, middle, 1.5, 1.5, 0, 0}}});
    return {.name = name, .width = int(2 * half), .height = int(height), .frames = frames, .layers = layers};
}

std::vector<Clip> films() { return {film("pc_game_enter", 4, 3, 540), film("game_enter", 2, 7, 720)}; }

} // namespace

extern const Feature gates;
const Feature gates{.name = "gates", .pictures = &pictures, .clips = &films};

} // namespace content
