#include "content/art/Symbols.h"

#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"

#include <numbers>

namespace content::art {

namespace {

constexpr double turn = 2 * std::numbers::pi;

// Shapes are given in a square from 0 to 1.
class Pen
{
public:
    Pen(Canvas& canvas, const Box& box) : canvas_(canvas), saved_(canvas)
    {
        cairo_translate(canvas, box.x, box.y);
        cairo_scale(canvas, box.width, box.height);
        cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    }

    Pen& from(double x, double y) { return cairo_move_to(canvas_, x, y), *this; }
    Pen& to(double x, double y) { return cairo_line_to(canvas_, x, y), *this; }
    Pen& bow(double ax, double ay, double bx, double by, double x, double y)
    {
        return cairo_curve_to(canvas_, ax, ay, bx, by, x, y), *this;
    }
    Pen& close() { return cairo_close_path(canvas_), *this; }
    Pen& oval(double x, double y, double width, double height, double angle = 0)
    {
        cairo_new_sub_path(canvas_);
        cairo_save(canvas_);
        cairo_translate(canvas_, x, y);
        cairo_rotate(canvas_, angle);
        cairo_scale(canvas_, width / 2, height / 2);
        cairo_arc(canvas_, 0, 0, 1, 0, turn);
        cairo_restore(canvas_);
        return *this;
    }

    // Lit from the upper left, with an ink outline.
    void solid(const Color& color, double outline = 0.05)
    {
        double left, top, right, bottom;
        cairo_path_extents(canvas_, &left, &top, &right, &bottom);
        auto* light = cairo_pattern_create_linear(left, top, right, bottom);
        const auto stop = [&](double at, const Color& tone) {
            cairo_pattern_add_color_stop_rgba(light, at, tone.red, tone.green, tone.blue, tone.alpha);
        };
        stop(0, mix(color, rgb(0xFFF8E4), 0.45));
        stop(0.45, color);
        stop(1, mix(color, palette::ink, 0.38));
        cairo_set_source(canvas_, light);
        cairo_pattern_destroy(light);
        cairo_fill_preserve(canvas_);
        line(palette::ink, outline);
    }
    void flat(const Color& color)
    {
        canvas_.use(color);
        cairo_fill(canvas_);
    }
    void line(const Color& color, double width)
    {
        canvas_.use(color);
        cairo_set_line_width(canvas_, width);
        if (width > 0)
            cairo_stroke(canvas_);
        else
            cairo_new_path(canvas_);
    }

private:
    Canvas& canvas_;
    Saved saved_;
};

void coin(Pen& pen, double x, double y)
{
    pen.oval(x, y + 0.045, 0.56, 0.4).solid(palette::darkGold);
    pen.oval(x, y, 0.56, 0.4).solid(palette::gold);
    pen.from(x - 0.09, y).to(x, y - 0.06).to(x + 0.09, y).to(x, y + 0.06).close().flat(palette::ink);
}

void sword(Pen& pen, double side)
{
    const auto x = [&](double at) { return 0.5 + side * (at - 0.5); };
    pen.from(x(0.1), 0.06).to(x(0.25), 0.12).to(x(0.73), 0.64).to(x(0.64), 0.73).to(x(0.13), 0.22).close();
    pen.solid(rgb(0xC9D2D2));
    pen.from(x(0.56), 0.8).to(x(0.8), 0.57).line(palette::ink, 0.13);
    pen.from(x(0.56), 0.8).to(x(0.8), 0.57).line(palette::gold, 0.065);
    pen.from(x(0.71), 0.72).to(x(0.88), 0.9).line(palette::ink, 0.14);
    pen.from(x(0.71), 0.72).to(x(0.88), 0.9).line(palette::vermilion, 0.075);
}

} // namespace

void coins(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    coin(pen, 0.37, 0.72);
    coin(pen, 0.63, 0.56);
    coin(pen, 0.42, 0.36);
}

void ingot(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.05, 0.36).bow(0.16, 0.5, 0.22, 0.8, 0.3, 0.84).to(0.7, 0.84).bow(0.78, 0.8, 0.84, 0.5, 0.95, 0.36);
    pen.bow(0.8, 0.42, 0.72, 0.5, 0.5, 0.5).bow(0.28, 0.5, 0.2, 0.42, 0.05, 0.36).close().solid(palette::gold);
    pen.oval(0.5, 0.42, 0.5, 0.34).solid(rgb(0xE8C25C));
    pen.from(0.34, 0.36).bow(0.4, 0.28, 0.5, 0.28, 0.56, 0.3).line(rgb(0xFFF8E4, 0.9), 0.045);
}

void soulLamp(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.5, 0.03).bow(0.62, 0.22, 0.8, 0.3, 0.74, 0.52).bow(0.7, 0.68, 0.3, 0.68, 0.26, 0.52);
    pen.bow(0.22, 0.36, 0.42, 0.3, 0.5, 0.03).close().solid(rgb(0x4F9FB8));
    pen.from(0.5, 0.26).bow(0.58, 0.38, 0.64, 0.42, 0.6, 0.52).bow(0.57, 0.6, 0.43, 0.6, 0.4, 0.52);
    pen.bow(0.37, 0.42, 0.46, 0.4, 0.5, 0.26).close().flat(rgb(0xEAFBF4));
    pen.from(0.16, 0.62).to(0.84, 0.62).bow(0.8, 0.8, 0.66, 0.82, 0.6, 0.82).to(0.68, 0.95).to(0.32, 0.95);
    pen.to(0.4, 0.82).bow(0.34, 0.82, 0.2, 0.8, 0.16, 0.62).close().solid(rgb(0x9A7A45));
}

void jade(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.5, 0.02).to(0.5, 0.2).line(palette::ink, 0.11);
    pen.from(0.5, 0.03).to(0.5, 0.2).line(palette::vermilion, 0.055);
    pen.oval(0.5, 0.53, 0.74, 0.7).solid(rgb(0x6FB58A));
    pen.oval(0.5, 0.53, 0.28, 0.26).solid(palette::deepLacquer);
    pen.from(0.24, 0.42).bow(0.3, 0.28, 0.42, 0.24, 0.52, 0.25).line(rgb(0xF4FFF4, 0.85), 0.05);
    for (const double x : {0.4, 0.5, 0.6})
        pen.from(0.5, 0.88).to(x, 0.99).line(palette::vermilion, 0.05);
}

void token(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.5, 0.03).bow(0.62, 0.12, 0.78, 0.14, 0.8, 0.14).to(0.78, 0.66).bow(0.76, 0.84, 0.6, 0.92, 0.5, 0.97);
    pen.bow(0.4, 0.92, 0.24, 0.84, 0.22, 0.66).to(0.2, 0.14).bow(0.22, 0.14, 0.38, 0.12, 0.5, 0.03).close();
    pen.solid(palette::gold);
    pen.from(0.33, 0.25).to(0.67, 0.25).to(0.65, 0.65).bow(0.62, 0.76, 0.55, 0.8, 0.5, 0.83);
    pen.bow(0.45, 0.8, 0.38, 0.76, 0.35, 0.65).close().solid(palette::vermilion, 0.035);
    pen.from(0.41, 0.4).to(0.59, 0.4).line(palette::lightGold, 0.06);
    pen.from(0.5, 0.4).to(0.5, 0.68).line(palette::lightGold, 0.06);
}

void commandArrow(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.14, 0.92).to(0.5, 0.52).line(palette::ink, 0.17);
    pen.from(0.14, 0.92).to(0.5, 0.52).line(rgb(0xC99A5A), 0.1);
    pen.from(0.94, 0.04).to(0.88, 0.48).to(0.6, 0.72).to(0.28, 0.42).to(0.52, 0.12).close().solid(palette::gold);
    pen.from(0.76, 0.23).to(0.52, 0.49).line(palette::vermilion, 0.2);
}

void writingBrush(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.92, 0.06).to(0.42, 0.6).line(palette::ink, 0.17);
    pen.from(0.92, 0.06).to(0.42, 0.6).line(rgb(0xC99A5A), 0.1);
    pen.from(0.35, 0.5).to(0.52, 0.66).bow(0.42, 0.82, 0.24, 0.82, 0.1, 0.94).bow(0.16, 0.76, 0.2, 0.6, 0.35, 0.5);
    pen.close().solid(palette::ink, 0.02);
    pen.from(0.37, 0.52).to(0.5, 0.64).line(palette::vermilion, 0.08);
}

void nextArrow(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.06, 0.42).to(0.5, 0.4).to(0.48, 0.2).to(0.94, 0.5).to(0.48, 0.8).to(0.5, 0.6).to(0.06, 0.58).close();
    pen.solid(rgb(0x6FB55A));
}

void flag(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.24, 0.04).to(0.24, 0.96).line(palette::ink, 0.11);
    pen.from(0.24, 0.05).to(0.24, 0.95).line(palette::gold, 0.05);
    pen.from(0.27, 0.1).bow(0.5, 0.02, 0.68, 0.2, 0.95, 0.1).to(0.8, 0.34).to(0.95, 0.58);
    pen.bow(0.68, 0.66, 0.5, 0.48, 0.27, 0.58).close().solid(rgb(0x3F86B8));
}

void ticket(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.04, 0.4).to(0.78, 0.12).to(0.96, 0.6).to(0.22, 0.88).close().solid(palette::paper);
    pen.from(0.19, 0.36).to(0.36, 0.81).line(palette::vermilion, 0.07);
    pen.oval(0.6, 0.46, 0.27, 0.27).solid(palette::vermilion, 0.03);
}

void die(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.5, 0.05).to(0.9, 0.26).to(0.5, 0.48).to(0.1, 0.26).close().solid(palette::paper);
    pen.from(0.1, 0.26).to(0.5, 0.48).to(0.5, 0.95).to(0.1, 0.72).close().solid(palette::agedPaper);
    pen.from(0.9, 0.26).to(0.5, 0.48).to(0.5, 0.95).to(0.9, 0.72).close().solid(rgb(0xC4AC7E));
    pen.oval(0.5, 0.265, 0.26, 0.15).flat(palette::vermilion);
    for (const auto& [x, y] : {Spot{0.22, 0.47}, {0.38, 0.74}, {0.61, 0.75}, {0.7, 0.6}, {0.79, 0.46}})
        pen.oval(x, y, 0.09, 0.12).flat(palette::ink);
}

void blossom(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    for (int i = 0; i < 5; ++i) {
        const double angle = turn * (i / 5.0 - 0.25);
        pen.oval(0.5 + 0.26 * std::cos(angle), 0.52 + 0.26 * std::sin(angle), 0.4, 0.36, angle)
            .solid(rgb(0xE0706A), 0.04);
    }
    pen.oval(0.5, 0.52, 0.24, 0.24).solid(palette::lightGold, 0.035);
}

void swords(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    sword(pen, -1);
    sword(pen, 1);
}

void heart(Canvas& canvas, const Box& box)
{
    Pen pen(canvas, box);
    pen.from(0.5, 0.94).bow(0.2, 0.7, 0.04, 0.54, 0.06, 0.34).bow(0.08, 0.08, 0.4, 0.04, 0.5, 0.28);
    pen.bow(0.6, 0.04, 0.92, 0.08, 0.94, 0.34).bow(0.96, 0.54, 0.8, 0.7, 0.5, 0.94).close().solid(palette::vermilion);
    pen.from(0.19, 0.34).bow(0.19, 0.24, 0.25, 0.2, 0.31, 0.2).line(rgb(0xFFE3DC, 0.9), 0.06);
}

void outlined(Canvas& canvas, std::string_view text, Spot middle, const Outlined& look)
{
    const Letters letters{.size = look.size, .bold = true};
    lettersPath(canvas, text, middle, letters);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    canvas.use(look.outline);
    cairo_set_line_width(canvas, look.border);
    cairo_stroke_preserve(canvas);
    auto* light = cairo_pattern_create_linear(0, middle.y - look.size * 0.38, 0, middle.y + look.size * 0.38);
    cairo_pattern_add_color_stop_rgb(light, 0.1, look.top.red, look.top.green, look.top.blue);
    cairo_pattern_add_color_stop_rgb(light, 0.9, look.bottom.red, look.bottom.green, look.bottom.blue);
    cairo_set_source(canvas, light);
    cairo_pattern_destroy(light);
    cairo_fill(canvas);
}

} // namespace content::art
