#include "content/art/FaceForm.h"

#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

namespace {

constexpr const char* sides[] = {
    "0,-66! 38,-56 50,-20 50,14 43,42 25,67 0,76!",       // oval
    "0,-66! 38,-56 51,-20 53,14 49,42 31,65 0,73!",       // round
    "0,-66! 39,-56 50,-20 51,14 50,46 31,71 12,78 0,78!", // square
    "0,-66! 37,-56 48,-20 47,12 39,40 31,60 15,80 0,84!", // lean
    "0,-66! 38,-56 50,-20 49,14 39,42 16,70 0,79!",       // pointed
};
constexpr const char* womensSides[] = {
    "0,-66! 38,-56 49,-20 48,12 38,40 17,62 0,69!", "0,-66! 38,-56 50,-20 51,14 42,40 20,59 0,65!",
    "0,-66! 38,-56 50,-20 49,14 42,43 20,64 0,70!", "0,-66! 37,-56 48,-20 46,12 35,41 15,66 0,73!",
    "0,-66! 38,-56 49,-20 47,12 35,40 11,64 0,71!",
};

// Rows of height and value, smooth between.
using Table = std::span<const Spot>;
double along(Table rows, double at)
{
    if (at <= rows.front().x) return rows.front().y;
    for (std::size_t i = 1; i < rows.size(); ++i)
        if (at <= rows[i].x) return std::lerp(rows[i - 1].y, rows[i].y, smooth(rows[i - 1].x, rows[i].x, at));
    return rows.back().y;
}

// How far the middle and the edge of a face come forward.
constexpr Spot middles[] = {{-66, 14}, {-52, 36}, {-34, 47}, {-12, 52}, {2, 49}, {16, 50},
                            {36, 54},  {50, 55},  {60, 50},  {70, 53},  {78, 46}};
constexpr Spot edges[] = {{-66, 14}, {-54, 5}, {-40, 0}, {18, 0}, {34, 9}, {48, 21}, {62, 34}, {72, 42}, {78, 46}};

constexpr Spot straightNose[] = {{-10, 0}, {0, 5}, {14, 11}, {27, 18}, {31, 17}, {38, 0}};
constexpr Spot hookedNose[] = {{-13, 0}, {-3, 8}, {8, 15}, {18, 17}, {29, 19}, {35, 16}, {41, 0}};
constexpr Spot snubNose[] = {{-5, 0}, {5, 3}, {14, 7}, {23, 14}, {27, 14}, {34, 0}};
constexpr Spot fleshyNose[] = {{-8, 0}, {2, 5}, {14, 10}, {25, 17}, {31, 18}, {40, 0}};
constexpr Spot sharpNose[] = {{-12, 0}, {-2, 6}, {12, 12}, {28, 19}, {32, 17}, {38, 0}};
constexpr Table noses[] = {straightNose, hookedNose, snubNose, fleshyNose, sharpNose};
constexpr double ends[] = {35, 38, 31, 37, 35};

// What rises and sinks on both sides: of a face as it is, by age, and by flesh.
struct Mound
{
    double x, y, wide, high, out;
};
double sumOf(std::span<const Mound> mounds, Spot s)
{
    double sum = 0;
    for (const Mound& mound : mounds) {
        const double aside = (std::abs(s.x) - mound.x) / mound.wide, down = (s.y - mound.y) / mound.high;
        sum += mound.out * std::exp(-aside * aside - down * down);
    }
    return sum;
}
constexpr Mound everybodys[] = {{23, 3, 15, 9, -6}, {23, 4, 9, 6, 3.5}, {35, 19, 13, 9, 4},
                                {0, 47, 17, 9, 3},  {0, 59, 11, 4, -3}, {0, 70, 12, 7, 3}};
constexpr Mound mens[] = {{21, -11, 18, 5, 4}, {41, -4, 8, 9, -3}};
constexpr Mound lean[] = {{33, 42, 11, 13, -6}, {42, -8, 8, 12, -3}, {36, 19, 11, 7, 2}};
constexpr Mound stout[] = {{27, 38, 14, 14, 2}};

constexpr double pivot = 10; // how far behind the eyes' edge the neck carries it

double sine(double degrees) { return std::sin(degrees * std::numbers::pi / 180); }
double cosine(double degrees) { return std::cos(degrees * std::numbers::pi / 180); }

constexpr int columns = 41;

} // namespace

Ink::Warp worn(const Bearing& bearing)
{
    const double sin = sine(bearing.turned), cos = cosine(bearing.turned), down = sine(bearing.lowered);
    return [=](Spot s) {
        const double front = std::max(1 - s.x * s.x / (64 * 64), 0.0) * smooth(-130, -52, s.y);
        return Spot{s.x * cos + sin * (48 * front - 9), s.y + down * (44 * front - 8)};
    };
}

Ink::Warp wornBehind(const Bearing& bearing)
{
    const double sin = sine(bearing.turned), cos = cosine(bearing.turned), down = sine(bearing.lowered);
    return [=](Spot s) {
        const double near = smooth(140, 40, s.y); // what hangs far down hangs straight
        return Spot{s.x * std::lerp(1, cos, near) - 24 * sin * near, s.y - 12 * down};
    };
}

FaceForm::FaceForm(const Sitter& sitter)
    : sitter_(sitter),
      side_(Path((sitter.isWoman ? womensSides : sides)[int(sitter.looks.face)]).traced(false))
{
    // Jaws fill out with the years, and cheeks with good food.
    const double jaw = sitter.age == 0 && !sitter.isWoman ? 0.93 : 1;
    const double cheeks = sitter.looks.build == Build::stout ? 2 : sitter.looks.build == Build::slight ? -1.5 : 0;
    for (Spot& s : side_) {
        if (sitter.looks.head == Head::bald && s.y < -20) { // nothing else covers his crown
            const double up = (-20 - s.y) / 46 * std::numbers::pi / 2;
            s = {50.5 * std::pow(std::cos(up), 0.75), -20 - 54 * std::sin(up)};
        }
        s.x += cheeks * std::exp(-std::pow((s.y - 44) / 20, 2)) * smooth(0, 20, s.x);
        if (s.y > 14) s = {s.x * std::lerp(1, jaw, smooth(14, 50, s.y)), 14 + (s.y - 14) * jaw};
    }
    chin_ = side_.back().y;
}

double FaceForm::noseAt(double y) const
{
    const double size = sitter_.isWoman ? 0.5 : sitter_.age == 0 ? 0.85 : 1;
    return along(noses[int(sitter_.looks.nose)], y / (sitter_.isWoman ? 0.94 : 1)) * size;
}
double FaceForm::noseEnds() const { return ends[int(sitter_.looks.nose)] * (sitter_.isWoman ? 0.94 : 1); }

double FaceForm::noseAt(Spot s) const
{
    const double tip = smooth(4, 28, s.y), wide = sitter_.looks.nose == Nose::fleshy ? 1.35 : 1;
    const double ridge = std::exp(-std::pow(s.x / std::lerp(5, 8.5 * wide, tip), 2));
    const double wings =
        std::exp(-std::pow((std::abs(s.x) - 9 * wide) / 4.5, 2) - std::pow((s.y - noseEnds() + 4) / 4.5, 2));
    return noseAt(s.y) * ridge + 5 * wings;
}

double FaceForm::depthAt(Spot s) const
{
    // The rows below the mouth are those of a chin at 78.
    const double y = s.y < 40 ? s.y : 40 + (s.y - 40) * 38 / (chin_ - 40);
    const auto below = std::ranges::find_if(side_, [&](Spot on) { return on.y >= s.y; });
    const double wide = below == side_.end() ? 12 : std::max(below->x, 1.0),
                 share = std::min(std::abs(s.x) / wide, 1.0);
    const double round = std::pow(1 - std::pow(share, 2.5), 0.45);
    double z = std::lerp(along(edges, y), along(middles, y), round) + sumOf(everybodys, {s.x, y}) * round * carved();
    if (!sitter_.isWoman) z += sumOf(mens, {s.x, y}) * round;
    if (sitter_.looks.face == Face::lean || (sitter_.age == 2 && sitter_.looks.build != Build::stout))
        z += sumOf(lean, {s.x, y}) * round * (sitter_.isWoman ? 0.6 : 1);
    if (sitter_.looks.build == Build::stout) z += sumOf(stout, {s.x, y}) * round;
    return z;
}

FaceForm::Point FaceForm::held(Spot s, double z, const Bearing& bearing) const
{
    if (bearing.turned == 0 && bearing.lowered == 0) return {s.x, s.y, z};
    const double sin = sine(bearing.turned), cos = cosine(bearing.turned);
    const double x = s.x * cos + (z - pivot) * sin, ahead = (z - pivot) * cos - s.x * sin;
    const double down = sine(bearing.lowered), level = cosine(bearing.lowered);
    return {x, s.y * level + (ahead - 20) * down, ahead * level - s.y * down};
}

Ink::Warp FaceForm::features(const Bearing& bearing) const
{
    return [this, bearing](Spot s) {
        const Point at = held(s, depthAt(s), bearing);
        return Spot{at.x, at.y};
    };
}

double FaceForm::carved() const { return sitter_.isWoman ? (sitter_.age == 2 ? 0.75 : 0.25) : sitter_.age ? 1 : 0.7; }

Spot FaceForm::ear(const Bearing& bearing) const
{
    const auto beside = std::ranges::find_if(side_, [](Spot s) { return s.y >= 4; });
    const Point at = held({-beside->x, 0}, 0, bearing);
    return {at.x, at.y};
}

std::vector<FaceForm::Point> FaceForm::net(const Bearing& bearing) const
{
    std::vector<Point> points;
    for (const Spot& edge : side_)
        for (int column = 0; column < columns; ++column) {
            const double u = 2.0 * column / (columns - 1) - 1;
            const Spot s{u * edge.x, edge.y};
            points.push_back(held(s, depthAt(s) + noseAt(s), bearing));
        }
    return points;
}

// On the near side it ends at the ear and the jaw, on the far side where it turns away.
Path FaceForm::outline(const Bearing& bearing) const
{
    const auto points = net(bearing);
    Line near, far;
    for (std::size_t first = 0; first < points.size(); first += columns) {
        const auto row = std::span(points).subspan(first, columns);
        const Point& away = *std::ranges::max_element(row, {}, &Point::x);
        near.push_back({row[0].x, row[0].y});
        far.push_back({away.x, away.y});
    }
    Line all(near.rbegin(), near.rend() - 1);
    all.insert(all.end(), far.begin(), far.end() - 1);
    return Path(all, true);
}

// By the neighbours of a point.
double FaceForm::lightOn(const Point& left, const Point& right, const Point& above, const Point& below,
                         const Point& sun)
{
    const Point across{right.x - left.x, right.y - left.y, right.z - left.z},
        down{below.x - above.x, below.y - above.y, below.z - above.z};
    const Point out{across.y * down.z - across.z * down.y, across.z * down.x - across.x * down.z,
                    across.x * down.y - across.y * down.x};
    return (out.x * sun.x + out.y * sun.y + out.z * sun.z) / std::max(std::hypot(out.x, out.y, out.z), 1e-9);
}

void FaceForm::paint(Ink& ink, const Color& skin, const Bearing& bearing) const
{
    const Color deep{skin.red * 0.84, skin.green * 0.66, skin.blue * 0.62}, bright = lighter(skin, 0.5);
    const Color shade = mix(skin, deep, 0.45 + 0.55 * carved());
    const Point sun{bearing.isMirrored ? 0.62 : -0.62, -0.48, 0.62}; // seen from the picture's upper left
    const auto points = net(bearing);
    const int rows = int(points.size()) / columns;
    Line spots;
    std::vector<Color> tones;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const auto at = [&](int x, int y) {
                return points[std::size_t(std::clamp(row + y, 0, rows - 1) * columns +
                                          std::clamp(column + x, 0, columns - 1))];
            };
            const double light = lightOn(at(-1, 0), at(1, 0), at(0, -1), at(0, 1), sun);
            tones.push_back(mix(mix(shade, skin, smooth(-0.05, 0.42, light)), bright, 0.55 * smooth(0.8, 1.0, light)));
            spots.push_back({at(0, 0).x, at(0, 0).y});
        }
    ink.net(columns, std::move(spots), tones);
}

} // namespace content::art
