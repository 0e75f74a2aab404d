// Ink and wash for figures and things: shapes that shade themselves, lit from the upper left, within a line that is
// heavier on their dark side. A shape is a text of points through which it runs smoothly:
//
//     "0,0 10,4 20,0! 10,20"     "!" keeps a corner, and "=" in front keeps them all
//     "|0,-20 12,0 0,20"         the right half, from top to bottom, of a shape that is the same on both sides
#pragma once

#include "content/art/Brush.h"

namespace content::art {

struct Path
{
    struct Point
    {
        Spot spot;
        bool isCorner = false;
    };
    Path(const char* text);
    Path(std::vector<Point> points) : points(std::move(points)) {}
    Path(const Line& spots, bool areCorners = false);

    Line traced(bool isClosed) const; // in many small steps

    std::vector<Point> points;
};
Path oval(double x, double y, double halfWidth, double halfHeight = 0); // a circle without the height
Path limb(Spot from, Spot to, double fromRadius, double toRadius);
Path ragged(const Path& path, double tooth); // its edge in tufts: fur, bristles, flames

constexpr Color lighter(const Color& color, double share) { return mix(color, rgb(0xFFF8E8, color.alpha), share); }
constexpr Color darker(const Color& color, double share) { return mix(color, rgb(0x1E1420, color.alpha), share); }

class Ink
{
public:
    using Do = std::function<void()>;
    using Warp = std::function<Spot(Spot)>;

    // Draws with a line of that many pixels, and a bolder one around the whole.
    static void draw(Canvas& canvas, double weight, const std::function<void(Ink&)>& drawing);
    // The same, as large as the box allows.
    static void fit(Canvas& canvas, const Box& box, double weight, const std::function<void(Ink&)>& drawing);

    // --- Shapes. What is drawn on one is cut by its edge and lies under its shade.
    void shape(const Path& path, const Color& color, const Do& on = {});
    void metal(const Path& path, const Color& color, const Do& on = {}); // with a gleam
    void skin(const Path& path, const Color& color, const Do& on = {});  // with a soft, warm shade
    void finger(const Path& path, double width, const Color& color);     // skin along a path, round at its end
    void tile(const Path& path, const Color& color);                     // one of many: a thin line, no shade
    void flat(const Path& path, const Color& color);
    void shadow(const Path& path, double depth); // falls only on what is there already
    // A curved surface: a net of points, row by row, each with its tone. Where it folds, its left side lies in front.
    void net(int columns, Line spots, const std::vector<Color>& tones);
    void gem(double x, double y, double radius, const Color& color);
    void glow(double x, double y, double radius, const Color& color); // fades outwards; stays behind the bold line

    // --- Lines
    void line(const Path& path, double width, const Color& color = palette::ink); // swells in its middle
    void even(const Path& path, double width, const Color& color);
    void cord(const Path& path, double width, const Color& color, const Do& on = {}); // a band within ink
    void lock(const Path& path, double width, const Color& color, const Do& on = {}); // and one that ends in a point
    void ribbon(const Path& path, double width, const Color& color);                  // and one that twists
    void write(std::string_view text, double x, double y, double size, const Color& color);

    // --- Where
    struct Place
    {
        double x = 0, y = 0, degrees = 0, scale = 1;
    };
    void at(const Place& place, const Do& drawing);
    void both(const Do& drawing); // as given, and mirrored
    void warped(Warp warp, const Do& drawing);
    void inside(const Path& path, const Do& drawing);

private:
    Ink(Canvas& canvas, double weight) : canvas_(canvas), weight_(weight) {}

    Line placed(Line line);
    Line band(const Path& path, const std::function<double(double share)>& width);
    void trace(const Line& line, double x = 0, double y = 0);
    enum class Kind
    {
        plain,
        skin,
        finger // without a line around it
    };
    void body(const Line& edge, const Color& color, double gleam, const Do& on, Kind kind = Kind::plain);
    void outline(const Line& edge, double share);

    struct Glow
    {
        Spot middle;
        double radius;
        Color color;
    };
    Canvas& canvas_;
    double weight_, scale_ = 1;
    std::vector<Warp> warps_;
    std::vector<Glow> glows_;
    Line* measured_ = nullptr; // while it is set, points are only gathered there
};

} // namespace content::art
