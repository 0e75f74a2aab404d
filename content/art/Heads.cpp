#include "content/art/Heads.h"

#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

namespace {

constexpr double turn = 2 * std::numbers::pi;
constexpr Color hair = rgb(0x231B1A), skin = rgb(0xE9BF96), shade = rgb(0xC98F68), robe = rgb(0x244866);

// Portraits are drawn on a square of 200.
class Portrait
{
public:
    explicit Portrait(Canvas& canvas) : canvas_(canvas), saved_(canvas)
    {
        cairo_scale(canvas, canvas.width() / 200.0, canvas.height() / 200.0);
        cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    }

    // A closed shape through the points, within its ink line.
    void shape(Line corners, const Color& fill, double ink = 2.6)
    {
        corners.push_back(corners.front());
        path(curve(corners));
        canvas_.use(fill);
        cairo_fill_preserve(canvas_);
        outline(ink);
    }
    void line(const Line& through, double width, const Color& color = hair)
    {
        path(curve(through));
        canvas_.use(color);
        cairo_set_line_width(canvas_, width);
        cairo_stroke(canvas_);
    }
    // Swells in its middle, as a brush leaves it.
    void hairs(const Line& through, double width, const Color& color = hair)
    {
        const Line way = curve(through, 16);
        Line back;
        cairo_new_path(canvas_);
        for (std::size_t i = 0; i < way.size(); ++i) {
            const Spot from = way[i ? i - 1 : 0], to = way[std::min(i + 1, way.size() - 1)];
            const double long_ = std::max(std::hypot(to.x - from.x, to.y - from.y), 1e-6);
            const double half = width / 2 * std::sin(std::numbers::pi * (0.12 + 0.88 * double(i) / double(way.size())));
            const double aside = -(to.y - from.y) / long_ * half, down = (to.x - from.x) / long_ * half;
            cairo_line_to(canvas_, way[i].x + aside, way[i].y + down);
            back.push_back({way[i].x - aside, way[i].y - down});
        }
        for (auto spot = back.rbegin(); spot != back.rend(); ++spot)
            cairo_line_to(canvas_, spot->x, spot->y);
        cairo_close_path(canvas_);
        canvas_.use(color);
        cairo_fill(canvas_);
    }
    void outline(double width)
    {
        canvas_.use(palette::ink);
        cairo_set_line_width(canvas_, width);
        cairo_stroke(canvas_);
    }
    void gold(Line corners, double ink = 2)
    {
        cairo_new_path(canvas_);
        for (const auto& [x, y] : corners)
            cairo_line_to(canvas_, x, y);
        cairo_close_path(canvas_);
        useGold(canvas_, {60, 20, 80, 50});
        cairo_fill_preserve(canvas_);
        outline(ink);
    }

private:
    void path(const Line& line)
    {
        cairo_new_path(canvas_);
        for (const auto& [x, y] : line)
            cairo_line_to(canvas_, x, y);
    }

    Canvas& canvas_;
    const Saved saved_;
};

void sunrise(Canvas& canvas)
{
    paper(canvas, canvas.box(), {.age = 0.3, .stains = 0.4});
    const double side = canvas.width();
    canvas.use(palette::vermilion);
    cairo_arc(canvas, side * 0.5, side * 0.42, side * 0.36, 0, turn);
    cairo_fill(canvas);
}

} // namespace

void lord(Canvas& canvas)
{
    sunrise(canvas);
    Portrait art(canvas);

    // Shoulders, and the robe's crossed collar
    art.shape({{-10, 214}, {4, 184}, {34, 166}, {72, 156}, {100, 150}, {128, 156}, {166, 166}, {196, 184}, {210, 214}},
              robe);
    art.shape({{84, 128}, {84, 154}, {100, 176}, {116, 154}, {116, 128}, {100, 122}}, shade);
    art.shape({{80, 148}, {92, 168}, {108, 190}, {118, 206}, {104, 210}, {86, 182}, {72, 156}}, palette::paper, 2);
    art.shape({{120, 148}, {108, 168}, {90, 192}, {82, 206}, {98, 210}, {114, 184}, {128, 156}}, palette::paper, 2);
    for (const double side : {1.0, -1.0}) {
        const auto x = [side](double away) { return 100 + side * away; };
        art.line({{x(30), 151}, {x(16), 176}, {x(-8), 208}}, 9, palette::ink);
        art.line({{x(30), 151}, {x(16), 176}, {x(-8), 208}}, 5.4, palette::gold);
    }

    // Hair behind, ears, face
    art.shape({{66, 104}, {62, 74}, {74, 48}, {100, 40}, {126, 48}, {138, 74}, {134, 104}, {100, 112}}, hair);
    for (const double side : {-1.0, 1.0})
        art.shape({{100 + side * 32, 92}, {100 + side * 39, 92}, {100 + side * 38, 106}, {100 + side * 32, 112}}, skin,
                  2);
    const Line face{{69, 82},   {70, 104},  {76, 124}, {88, 138}, {100, 143}, {112, 138},
                    {124, 124}, {130, 104}, {131, 82}, {118, 64}, {100, 60},  {82, 64}};
    art.shape(face, skin);
    art.shape({{120, 84}, {129, 84}, {128, 104}, {122, 124}, {111, 136}, {104, 140}, {114, 124}, {119, 106}},
              shade.faded(0.55), 0);

    // The hairline comes down in a point at either temple
    art.shape({{67, 96},
               {64, 72},
               {76, 50},
               {100, 42},
               {124, 50},
               {136, 72},
               {133, 96},
               {127, 82},
               {116, 70},
               {100, 66},
               {84, 70},
               {73, 82}},
              hair);
    for (const double bend : {-22.0, -11.0, 0.0, 11.0, 22.0})
        art.line({{100 + bend * 1.1, 63}, {100 + bend * 0.85, 54}, {100 + bend * 0.3, 45}}, 1.1, rgb(0x5A4A46));

    // Topknot in its small crown, held by a pin
    art.shape({{86, 44}, {82, 28}, {92, 16}, {108, 16}, {118, 28}, {114, 44}, {100, 48}}, hair);
    art.line({{62, 33}, {140, 31}}, 6, palette::ink);
    art.line({{62, 33}, {140, 31}}, 3, palette::lightGold);
    art.gold({{82, 46}, {78, 24}, {88, 31}, {94, 17}, {100, 27}, {106, 17}, {112, 31}, {122, 24}, {118, 46}});
    canvas.use(rgb(0x3F9A78));
    cairo_arc(canvas, 100, 38, 4.4, 0, turn);
    cairo_fill_preserve(canvas);
    art.outline(1.6);

    // Brows, eyes, nose
    for (const double side : {-1.0, 1.0}) {
        const auto x = [side](double away) { return 100 + side * away; };
        art.hairs({{x(6), 92}, {x(15), 87}, {x(28), 84}}, 6.4);
        art.shape({{x(8), 101}, {x(16), 96.5}, {x(25), 99}, {x(17), 103}}, rgb(0xFFF8EC), 0.8);
        canvas.use(rgb(0x2A1712));
        cairo_arc(canvas, x(15.5), 99.6, 3.2, 0, turn);
        cairo_fill(canvas);
        art.hairs({{x(6.5), 101.5}, {x(15), 96}, {x(27), 98}}, 3.2);
    }
    art.line({{97, 99}, {94, 113}, {97, 117}, {103, 117}}, 2, rgb(0x8A5236));

    // Mouth and beard
    art.line({{93, 127.5}, {100, 128.6}, {107, 127.5}}, 2.4, rgb(0x9A3E30));
    art.hairs({{99, 121.5}, {90, 122.5}, {82, 130}, {79, 138}}, 4.6);
    art.hairs({{101, 121.5}, {110, 122.5}, {118, 130}, {121, 138}}, 4.6);
    art.shape({{92, 135}, {100, 132.5}, {108, 135}, {107, 150}, {101, 168}, {95, 152}}, hair, 1);
}

} // namespace content::art
