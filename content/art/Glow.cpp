#include "content/art/Glow.h"

#include "content/art/Gold.h"
#include "content/art/Noise.h"

namespace content::art {

void gradient(Canvas& canvas, const Box& box, std::initializer_list<std::pair<double, Color>> stops, bool across)
{
    auto* light = across ? cairo_pattern_create_linear(box.x, 0, box.right(), 0)
                         : cairo_pattern_create_linear(0, box.y, 0, box.bottom());
    for (const auto& [at, color] : stops)
        cairo_pattern_add_color_stop_rgba(light, at, color.red, color.green, color.blue, color.alpha);
    cairo_set_source(canvas, light);
    cairo_pattern_destroy(light);
}

void halo(Canvas& canvas, const Box& box, const Color& color)
{
    const Spot middle = box.middle();
    canvas.shade(box, [&](double x, double y) {
        const double away = 2 * std::hypot((x - middle.x) / box.width, (y - middle.y) / box.height);
        return color.faded(std::pow(1 - smooth(0, 1, away), 2));
    });
}

void rays(Canvas& canvas, const Color& color)
{
    const Spot middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y) / middle.x;
        const double ray = smooth(-0.3, 0.7, std::cos(14 * std::atan2(y - middle.y, x - middle.x)));
        return color.faded((1 - smooth(0.1, 1, away)) * (0.3 + 0.7 * ray));
    });
}

void gildedLetters(Canvas& canvas, std::string_view text, Spot middle, const Letters& letters, const Color& fill)
{
    const Saved saved(canvas);
    lettersPath(canvas, text, middle, letters);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    canvas.use(rgb(0x1A0C08, 0.85));
    cairo_set_line_width(canvas, 3 + letters.size * 0.085);
    cairo_stroke_preserve(canvas);
    useGold(canvas, canvas.box());
    cairo_set_line_width(canvas, letters.size * 0.035);
    cairo_stroke_preserve(canvas);
    canvas.use(fill);
    cairo_fill(canvas);
}

} // namespace content::art
