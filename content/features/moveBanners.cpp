// The bands that say whose move it is. Their box is a tall stage, so that they stay in the middle of any stage that
// they are scaled to cover.
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Noise.h"
#include "content/make/Feature.h"

namespace content {

namespace {

using namespace art;

constexpr int width = 750, height = 1334, frames = 34;

struct Band
{
    const char *clip, *words;
    Color color;
};
constexpr Band bands[]{{"lz_wfxd", "我方行动", palette::darkVermilion},
                       {"lz_dfxd", "敌方行动", rgb(0x1F3F5E)},
                       {"lz_wfxd_complete", "我方已动", palette::darkVermilion},
                       {"lz_dfxd_complete", "敌方已动", rgb(0x1F3F5E)}};

void draw(Canvas& canvas, const Band& band)
{
    const Box box = canvas.box();
    canvas.shade(box,
                 [&](double x, double) { return band.color.faded(0.9 * smooth(0.5, 0.2, std::abs(x / width - 0.5))); });
    for (const double y : {2.0, box.height - 2})
        goldRule(canvas, {0, y}, {box.width, y}, 3);
    gildedLetters(canvas, band.words, box.middle(), {.size = 68, .bold = true, .spacing = 10});
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all;
    for (const Band& band : bands)
        all.push_back({std::string(band.clip) + "_band", width, 110, [&band](Canvas& canvas) { draw(canvas, band); }});
    return all;
}

std::vector<Clip> clips()
{
    constexpr double x = width / 2.0, y = height / 2.0;
    const std::vector<Pose> sweep{
        {0, x + 300, y, 1, 1, 0, 0}, {7, x + 8, y}, {frames - 7, x - 8, y}, {frames, x - 300, y, 1, 1, 0, 0}};
    std::vector<Clip> all;
    for (const Band& band : bands)
        all.push_back({.name = band.clip,
                       .width = width,
                       .height = height,
                       .frames = frames,
                       .layers = {{"", std::string(band.clip) + "_band", sweep}}});
    return all;
}

} // namespace

extern const Feature moveBanners;
const Feature moveBanners{.name = "moveBanners", .pictures = &pictures, .clips = &clips};

} // namespace content
