#include "content/art/Gold.h"

namespace content::art {

void useGold(Canvas& canvas, const Box& box, double alpha)
{
    auto* light = cairo_pattern_create_linear(box.x, box.y, box.right(), box.bottom());
    const auto stop = [&](double at, const Color& color) {
        cairo_pattern_add_color_stop_rgba(light, at, color.red, color.green, color.blue, alpha);
    };
    stop(0, palette::lightGold);
    stop(0.3, palette::gold);
    stop(0.55, mix(palette::gold, palette::darkGold, 0.45));
    stop(0.75, palette::gold);
    stop(1, mix(palette::gold, palette::darkGold, 0.7));
    cairo_set_source(canvas, light);
    cairo_pattern_destroy(light);
}

void gild(Canvas& canvas, double width, double alpha)
{
    useGold(canvas, canvas.box(), alpha);
    cairo_set_line_width(canvas, width);
    cairo_stroke(canvas);
}

void notchedPath(Canvas& canvas, const Box& box, double notch)
{
    const double left = box.x, top = box.y, right = box.right(), bottom = box.bottom();
    cairo_move_to(canvas, left + notch, top);
    cairo_line_to(canvas, right - notch, top);
    cairo_line_to(canvas, right - notch, top + notch);
    cairo_line_to(canvas, right, top + notch);
    cairo_line_to(canvas, right, bottom - notch);
    cairo_line_to(canvas, right - notch, bottom - notch);
    cairo_line_to(canvas, right - notch, bottom);
    cairo_line_to(canvas, left + notch, bottom);
    cairo_line_to(canvas, left + notch, bottom - notch);
    cairo_line_to(canvas, left, bottom - notch);
    cairo_line_to(canvas, left, top + notch);
    cairo_line_to(canvas, left + notch, top + notch);
    cairo_close_path(canvas);
}

void goldFrame(Canvas& canvas, const Box& box, const Frame& frame)
{
    const Saved saved(canvas);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_MITER);
    const auto outer = box.inset(frame.line / 2), inner = box.inset(frame.line * 1.25 + frame.gap);

    canvas.use(rgb(0x000000, 0.35 * frame.alpha)); // its shadow, to the lower right
    cairo_save(canvas);
    cairo_translate(canvas, 0.7, 1);
    notchedPath(canvas, outer, frame.notch);
    cairo_set_line_width(canvas, frame.line);
    cairo_stroke(canvas);
    cairo_restore(canvas);

    useGold(canvas, box, frame.alpha);
    notchedPath(canvas, outer, frame.notch);
    cairo_set_line_width(canvas, frame.line);
    cairo_stroke(canvas);
    useGold(canvas, box, frame.alpha * 0.75);
    notchedPath(canvas, inner, frame.notch);
    cairo_set_line_width(canvas, std::max(frame.line / 2, 0.8));
    cairo_stroke(canvas);
}

void goldRule(Canvas& canvas, Spot from, Spot to, double width)
{
    const double dx = to.x - from.x, dy = to.y - from.y, length = std::max(std::hypot(dx, dy), 1e-6);
    const Spot side{-dy / length * width / 2, dx / length * width / 2};
    auto* fade = cairo_pattern_create_linear(from.x, from.y, to.x, to.y);
    const auto stop = [&](double at, const Color& color, double alpha) {
        cairo_pattern_add_color_stop_rgba(fade, at, color.red, color.green, color.blue, alpha);
    };
    stop(0, palette::gold, 0);
    stop(0.25, palette::gold, 0.9);
    stop(0.5, palette::lightGold, 1);
    stop(0.75, palette::gold, 0.9);
    stop(1, palette::gold, 0);
    cairo_set_source(canvas, fade);
    cairo_pattern_destroy(fade);
    cairo_move_to(canvas, from.x + side.x, from.y + side.y);
    cairo_line_to(canvas, to.x + side.x, to.y + side.y);
    cairo_line_to(canvas, to.x - side.x, to.y - side.y);
    cairo_line_to(canvas, from.x - side.x, from.y - side.y);
    cairo_fill(canvas);
}

void diamond(Canvas& canvas, Spot middle, double size)
{
    const auto path = [&](double half) {
        cairo_move_to(canvas, middle.x, middle.y - half);
        cairo_line_to(canvas, middle.x + half, middle.y);
        cairo_line_to(canvas, middle.x, middle.y + half);
        cairo_line_to(canvas, middle.x - half, middle.y);
        cairo_close_path(canvas);
    };
    path(size / 2);
    useGold(canvas, {middle.x - size / 2, middle.y - size / 2, size, size});
    cairo_fill(canvas);
    path(size / 4.5);
    canvas.use(palette::deepLacquer);
    cairo_fill(canvas);
}

} // namespace content::art
