#include "content/art/Airs.h"

#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"

namespace content::art {

void gleam(Canvas& canvas, Color color) { halo(canvas, canvas.box().middle(), canvas.width() / 2.0, color); }

void halo(Canvas& canvas, Spot middle, double radius, const Color& color)
{
    halo(canvas, {middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, color);
}

void veil(Canvas& canvas, const Box& box, const Color& top, const Color& bottom)
{
    canvas.shade(box, [&](double, double y) { return mix(top, bottom, smooth(box.y, box.bottom(), y)); });
}

void wisp(Canvas& canvas, Color color)
{
    const Noise noise(canvas.dice);
    const Spot middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x / middle.x - 1, y / middle.y - 1);
        return color.faded(smooth(1, 0.1, away) *
                           smooth(-0.7, 0.5, noise.layers(x / middle.x * 2.5, y / middle.y * 2, 3)));
    });
}

void starfield(Canvas& canvas, const Box& box, int stars)
{
    for (int i = 0; i < stars; ++i) {
        const double x = canvas.dice.between(box.x, box.right()), y = canvas.dice.between(box.y, box.bottom());
        const double size = std::pow(canvas.dice.unit(), 4);
        halo(canvas, {x, y}, 2.2 + 5 * size, rgb(0xFFF1CE, 0.55 + 0.45 * size));
    }
}

void paving(Canvas& canvas, const Box& box)
{
    constexpr int rows = 9;
    veil(canvas, box, rgb(0xD9C59C), rgb(0x8D7654));
    canvas.use(rgb(0x4A3826, 0.3));
    cairo_set_line_width(canvas, 1.5);
    const auto depth = [](int row) { return std::pow(double(row) / rows, 1.7); };
    for (int row = 0; row < rows; ++row) {
        const double near = depth(row + 1), far = depth(row);
        cairo_move_to(canvas, box.x, box.y + box.height * far);
        cairo_line_to(canvas, box.right(), box.y + box.height * far);
        for (double across = -9 + row % 2 * 0.5; across < 9; ++across) {
            cairo_move_to(canvas, box.middle().x + across * (60 + 130 * far), box.y + box.height * far);
            cairo_line_to(canvas, box.middle().x + across * (60 + 130 * near), box.y + box.height * near);
        }
    }
    cairo_stroke(canvas);
}

void tablet(Canvas& canvas, const Box& box, std::string_view text, double size)
{
    notchedPath(canvas, box, 8);
    canvas.use(palette::deepLacquer);
    cairo_fill(canvas);
    goldFrame(canvas, box.inset(3), {.notch = 7});
    write(canvas, text, box.middle(),
          {.size = size,
           .color = palette::lightGold,
           .bold = true,
           .upright = box.height > box.width,
           .spacing = size * 0.08});
}

void putHalfBody(Canvas& canvas, const Sitter& sitter, const Box& box)
{
    Canvas own(int(box.width), int(box.width * 9 / 8), "sitter");
    halfBody(own, sitter);
    canvas.put(own, box.x, box.y);
}

} // namespace content::art
