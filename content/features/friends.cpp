// What the lists of friends stand on.
#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/make/Feature.h"

namespace content {

namespace {

using namespace art;

void strip(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.85, .size = 48});
    goldRule(canvas, {-200, 2}, {canvas.width() + 200.0, 2}, 2.5);
}

// Falls from a strip onto what lies below it.
void shadow(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double, double y) { return rgb(0x000000, 0.45 * smooth(canvas.height(), 0, y)); });
}

std::vector<Picture> pictures() { return {{"Opt_BkPattern", 720, 96, &strip}, {"Opt_BkShadow", 16, 16, &shadow}}; }

rt::Value plans() { return rt::record({{"fk_card4_grid", rt::record({{"textureName", "fk_card4_grid_touying"}})}}); }

} // namespace

extern const Feature friends;
const Feature friends{.name = "friends", .pictures = &pictures, .plans = &plans};

} // namespace content
