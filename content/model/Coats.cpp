#include "content/model/Coats.h"

#include "content/art/Brush.h"

#include <numbers>

namespace content::model {

using art::Box, art::Canvas, art::Color, art::flick, art::mix, art::rgb;
namespace palette = art::palette;

namespace {

void fill(Canvas& canvas, const Box& box, const Color& color)
{
    canvas.use(color);
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    cairo_fill(canvas);
}

void band(Canvas& canvas, const Box& box, const Color& color) // with ink on both sides
{
    if (color.alpha <= 0 || box.height <= 0) return;
    fill(canvas, {box.x, box.y - 0.5, box.width, box.height + 1}, palette::ink.faded(0.75));
    fill(canvas, box, color);
}

} // namespace

Coat cloth(std::string name, const Cloth& kind)
{
    return {.name = std::move(name), .draw = [kind](Canvas& canvas, const Box& box) {
                fill(canvas, box, kind.color);
                auto& dice = canvas.dice;
                for (int i = 0; i < kind.folds; ++i) {
                    const double x = box.width * (i + dice.between(0.25, 0.75)) / kind.folds,
                                 lean = dice.between(-2, 2);
                    const double top = box.height * dice.between(-0.1, 0.35);
                    const double width = dice.between(1.6, 2.8);
                    flick(canvas, {x + lean, top}, {x - lean, box.height * 1.05}, width,
                          mix(kind.color, palette::ink, 0.55).faded(0.8), dice.between(-1, 1));
                    flick(canvas, {x + lean + 3, top + 3}, {x - lean + 3.4, box.height}, 1.8,
                          mix(kind.color, palette::cream, 0.35).faded(0.7), dice.between(-1, 1));
                }
                band(canvas, {0, box.height - kind.hemWidth, box.width, kind.hemWidth}, kind.hem);
                band(canvas, {0, 0, box.width, kind.collar}, kind.hem);
            }};
}

Coat plates(std::string name, const Plates& kind)
{
    return {.name = std::move(name), .draw = [kind](Canvas& canvas, const Box& box) {
                fill(canvas, box, mix(kind.color, palette::ink, 0.6));
                const int rows = std::max(int(std::lround(box.height / kind.height)), 1);
                const int columns = std::max(int(std::lround(box.width / kind.width)), 3);
                const double high = box.height / rows, wide = box.width / columns;
                for (int row = 0; row < rows; ++row) {
                    for (int column = 0; column < columns; ++column) {
                        const double tone = canvas.dice.between(-0.05, 0.12);
                        const double x = column * wide + 0.35, y = row * high + 0.4, w = wide - 0.7, h = high - 0.9;
                        cairo_new_path(canvas);
                        cairo_move_to(canvas, x, y);
                        cairo_line_to(canvas, x + w, y);
                        cairo_line_to(canvas, x + w, y + h * 0.75);
                        cairo_curve_to(canvas, x + w, y + h, x, y + h, x, y + h * 0.75);
                        cairo_close_path(canvas);
                        canvas.use(tone < 0 ? mix(kind.color, palette::ink, -tone * 2)
                                            : mix(kind.color, palette::cream, tone));
                        cairo_fill(canvas);
                        fill(canvas, {x + w * 0.12, y + h * 0.12, w * 0.2, h * 0.6},
                             mix(kind.color, palette::cream, 0.4).faded(0.6));
                    }
                    fill(canvas, {0, row * high - 0.6, box.width, 1.5}, kind.lace);
                }
                const double edge = kind.edgeWidth;
                band(canvas, {0, box.height - edge, box.width, edge}, kind.edge);
                band(canvas, {0, 0, box.width, edge * 0.7}, kind.edge);
            }};
}

Coat plain(std::string name, const Color& color, const Color& edge, double width)
{
    return {.name = std::move(name), .draw = [=](Canvas& canvas, const Box& box) {
                fill(canvas, box, color);
                band(canvas, {0, 0, box.width, width}, edge);
                band(canvas, {0, box.height - width, box.width, width}, edge);
            }};
}

Coat hair(std::string name, const Color& color)
{
    return {.name = std::move(name), .draw = [color](Canvas& canvas, const Box& box) {
                fill(canvas, box, color);
                const int count = int(box.width / 1.6);
                for (int i = 0; i < count; ++i) {
                    const double x = box.width * i / count, to = x + canvas.dice.between(-2, 2);
                    const Color tone = i % 3 ? mix(color, palette::ink, 0.6) : mix(color, palette::cream, 0.22);
                    const double top = box.height * canvas.dice.between(-0.1, 0.4);
                    flick(canvas, {x, top}, {to, box.height * canvas.dice.between(0.7, 1.1)}, 1.1, tone);
                }
            }};
}

Coat face(std::string name, const Face& kind)
{
    const auto draw = [kind](Canvas& canvas, const Box& box) {
        fill(canvas, box, kind.skin);
        const double middle = box.width / 2, height = box.height, unit = height / 32; // a face is drawn 32 high
        const Color shade = mix(kind.skin, rgb(0x8C3B2A), 0.45), ink = palette::ink, hair = rgb(0x2A2226);
        const auto at = [&](double x, double y) { return art::Spot{middle + x * unit, y * unit}; };
        fill(canvas, {0, 0, box.width, 0.2 * height}, hair);
        fill(canvas, {0, 0, box.width * 0.27, height}, hair); // behind the ears
        fill(canvas, {box.width * 0.73, 0, box.width * 0.27, height}, hair);
        for (const double side : {-1.0, 1.0}) {
            flick(canvas, at(side * 1.7, 13.6), at(side * 8.8, 11.2), 1.5 * unit, hair, side * 0.9 * unit);
            const auto inner = at(side * 2.1, 16), outer = at(side * 7.6, 14.7), above = at(side * 4.9, 13),
                       below = at(side * 5.2, 16.5);
            {
                const art::Saved saved(canvas); // an almond, and what of the eye shows in it
                cairo_new_path(canvas);
                cairo_move_to(canvas, inner.x, inner.y);
                cairo_curve_to(canvas, above.x, above.y, above.x, above.y, outer.x, outer.y);
                cairo_curve_to(canvas, below.x, below.y, below.x, below.y, inner.x, inner.y);
                cairo_clip_preserve(canvas);
                canvas.use(rgb(0xF7EDDA));
                cairo_fill(canvas);
                canvas.use(rgb(0x3A2218));
                cairo_arc(canvas, at(side * 4.6, 0).x, at(0, 14.8).y, 1.25 * unit, 0, 2 * std::numbers::pi);
                cairo_fill(canvas);
            }
            flick(canvas, inner, outer, 0.8 * unit, ink, side * -1.2 * unit);
            flick(canvas, at(side * 2.5, 23), at(side * 6, 19), 0.5 * unit, shade, 0);
            if (kind.moustache > 0)
                flick(canvas, at(side * 0.3, 22.2), at(side * 8.5, 25.5 + kind.moustache),
                      (1.4 + kind.moustache * 0.4) * unit, hair, -side * 1.4 * unit);
        }
        flick(canvas, at(-0.6, 13.5), at(-1.9, 20.4), 0.6 * unit, shade, 0.5 * unit); // the nose
        flick(canvas, at(-2.1, 20.5), at(2.1, 20.5), 0.9 * unit, shade, -0.6 * unit);
        flick(canvas, at(-3.2, 24.4), at(3.2, 24.4), 1.1 * unit, mix(shade, ink, 0.4), -0.5 * unit); // the mouth
    };
    return {.name = std::move(name), .draw = draw, .detail = 1.9, .shadows = 0.4};
}

} // namespace content::model
