/*
 * Collects sheets with their coats and turns them into one mesh with one texture. Adding a body
 * records its sheets, a paint for each new paint name, and the triangles that can take light from
 * others. Finishing must come after all bodies: it mixes the inks, gives every paint a place in
 * the texture, draws and shades it there, and then writes points whose texture coordinates depend
 * on those places and on the final height. Given joints, it also measures how far points lie from
 * the joint that holds them most.
 */
#include "content/model/Sculpture.h"

#include "content/art/Noise.h"
#include "content/art/Palette.h"
#include "content/make/Atlas.h"
#include "content/make/Shelves.h"

#include <numbers>

namespace content::model {

namespace {

using art::Box;
using rt::scene::Geometry;

// The ink around what wears a paint. It is a dark tone of it: black lines make a figure look cut out.
std::string inkFor(const std::string& paint) { return "ink for " + paint; }

// Pixels count by their fourth byte, so empty ones do not affect the tone. Bytes become parts of
// one: a full pixel of 200 gives 200 * 255 / (255 * 255) = 0.78. The tiny start value makes a
// wholly empty canvas black instead of dividing by zero.
art::Color meanOf(const art::Canvas& canvas)
{
    const auto pixels = canvas.pixels();
    std::array<double, 3> sum{};
    double cover = 1e-9;
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        for (std::size_t j = 0; j < 3; ++j)
            sum[j] += pixels[i + j] * pixels[i + 3];
        cover += 255.0 * pixels[i + 3];
    }
    return {sum[0] / cover, sum[1] / cover, sum[2] / cover};
}

// The size of a sheet laid flat.
Box flat(const Sheet& sheet)
{
    // The longest row and the longest column count, so a sheet that narrows to a tip still gets
    // enough paint for its widest part.
    Box size{0, 0, 0, 0};
    for (int row = 0; row <= sheet.rows; ++row) {
        double width = 0;
        for (int column = 0; column < sheet.columns; ++column)
            width += glm::distance(sheet.at(column, row), sheet.at(column + 1, row));
        size.width = std::max(size.width, width);
    }
    for (int column = 0; column <= sheet.columns; ++column) {
        double height = 0;
        for (int row = 0; row < sheet.rows; ++row)
            height += glm::distance(sheet.at(column, row), sheet.at(column, row + 1));
        size.height = std::max(size.height, height);
    }
    return size;
}

// Directions over a half ball, more of them near its pole, so that each counts the same.
const std::vector<Point>& skyDirections()
{
    static const auto all = [] {
        std::vector<Point> made;
        constexpr int count = 40;
        for (int i = 0; i < count; ++i) {
            // Height runs from 0.994 for the first direction to 0.112 for the last, with y as the
            // pole. The golden angle between neighbours spreads them around without lining them
            // up.
            const double up = std::sqrt(1 - (i + 0.5) / count), out = std::sqrt(1 - up * up);
            const double angle = i * std::numbers::pi * (3 - std::sqrt(5.0));
            made.push_back({out * std::cos(angle), up, out * std::sin(angle)});
        }
        return made;
    }();
    return all;
}

// The distance at which a ray meets a triangle; far away when it does not.
double meets(const Point& from, const Point& way, const std::array<Point, 3>& triangle)
{
    // Solves for the hit in the triangle's own coordinates: u and v are the shares along its two
    // sides, and the hit is inside when neither is negative and their sum is at most 1. Both faces
    // count.
    constexpr double never = 1e9;
    const Point ab = triangle[1] - triangle[0], ac = triangle[2] - triangle[0], normal = glm::cross(way, ac);
    const double size = glm::dot(ab, normal);
    // The ray runs along the triangle's plane, or the triangle has no area; dividing by this would
    // give nonsense.
    if (std::abs(size) < 1e-9) return never;
    const Point off = from - triangle[0];
    const double u = glm::dot(off, normal) / size;
    if (u < 0 || u > 1) return never;
    const Point other = glm::cross(off, ab);
    const double v = glm::dot(way, other) / size;
    if (v < 0 || u + v > 1) return never;
    const double distance = glm::dot(ac, other) / size;
    // What lies behind the start does not stand in the way.
    return distance > 0 ? distance : never;
}

// Where the line around a sheet runs: outward at its faces, and sideways at its open edges.
std::vector<Point> lineNormals(const Sheet& sheet)
{
    auto normals = sheet.normals();
    const bool closed = sheet.isClosed();
    // Adds a unit step away from the neighbour further in. Neighbours that coincide, as at a tip,
    // give no direction and are passed over.
    const auto outward = [&](int column, int row, int columnIn, int rowIn) {
        const Point way = sheet.at(column, row) - sheet.at(columnIn, rowIn);
        const double length = glm::length(way);
        if (length > 1e-6) normals[std::size_t(row * (sheet.columns + 1) + column)] += way / length;
    };
    for (int column = 0; column <= sheet.columns; ++column) {
        outward(column, 0, column, 1);
        outward(column, sheet.rows, column, sheet.rows - 1);
    }
    // A closed sheet has no open sides where its columns meet, so only its first and last rows get
    // the sideways push.
    for (int row = 0; row <= sheet.rows && !closed; ++row) {
        outward(0, row, 1, row);
        outward(sheet.columns, row, sheet.columns - 1, row);
    }
    // The tiny upward part gives a direction even where the pushes cancel out, as normalizing zero
    // would not.
    for (auto& normal : normals)
        normal = glm::normalize(normal + Point(0, 1e-9, 0));
    return normals;
}

} // namespace

Body dressed(std::vector<Sheet> sheets, const Coat& coat)
{
    Body body;
    for (auto& sheet : sheets)
        body.push_back({std::move(sheet), coat});
    return body;
}

// The same cloth is laid down twice, the second time reversed, so that each side can wear its own
// coat.
Body lined(const Sheet& cloth, const Coat& coat, const Coat& lining)
{
    return {{cloth, coat}, {reversed(cloth), lining}};
}

// Sheets added in one call share a body number, by which finish groups them when there are no
// joints. Paints are shared by name: the first sheet to bring a name decides its size, its light
// and the sheet it is shaded from.
void Sculpture::add(const Body& body, const Follow& follow)
{
    ++bodies_;
    for (const auto& piece : body) {
        const auto& worn = worn_.emplace_back(Worn{piece, follow, piece.coat.name, bodies_});
        const auto& [sheet, coat] = worn.piece;
        double light = 1;
        // The whole sheet gets one light from its mean normal, in steps of 0.2. If the dot product
        // with the sun is 0.5, 5 * 0.75 = 3.75 rounds to 4 and the light is 0.8; the paint's name
        // then ends in #0.800000.
        if (coat.shade == Shade::byFace) {
            Point way{};
            for (const auto& normal : sheet.normals())
                way += normal;
            // Few steps, or every wall would have paint of its own.
            light = std::round(5 * (0.5 + 0.5 * glm::dot(glm::normalize(way), sun))) / 5;
            worn_.back().paint += "#" + std::to_string(light);
        }
        // Only sheets shaded by place take light from others. Each cell gives two triangles, split
        // along the same diagonal as in addSheet.
        if (coat.shade == Shade::byPlace)
            for (int row = 0; row < sheet.rows; ++row)
                for (int column = 0; column < sheet.columns; ++column)
                    for (const bool second : {false, true})
                        triangles_.push_back({sheet.at(column, row), sheet.at(column + 1, row + 1),
                                              second ? sheet.at(column, row + 1) : sheet.at(column + 1, row)});
        const auto size = coat.size.width > 0 ? coat.size : flat(sheet);
        // The paint keeps a pointer to the sheet inside worn_, so that sheet must stay where it is
        // until finish has drawn it.
        paints_.try_emplace(worn.paint, Paint{coat, size, &sheet, sheet.normals(), light, 0, 0, 0, 0});
    }
}

Sculpture::Result Sculpture::finish(const std::vector<rt::scene::Skeleton::Joint>& joints)
{
    // Inks are paints too and must exist before sizes are measured and places given out.
    for (const auto& worn : worn_)
        if (worn.piece.coat.ink > 0) mixInk(worn.paint);
    std::vector<Size> sizes;
    for (auto& [name, paint] : paints_) {
        const double scale = density_ * paint.coat.detail;
        // Four pixels is the least, and the widest paint still leaves room for the repeated edge
        // on both sides.
        paint.width = std::clamp(int(std::lround(paint.size.width * scale)), 4, width_ - 2 * edge);
        paint.height = std::max(int(std::lround(paint.size.height * scale)), 4);
        sizes.push_back({paint.width, paint.height});
    }
    // Places come back in the order of the sizes, which is that of paints_. No paint may be added
    // between these two loops.
    const auto places = placeOnShelves(sizes, width_, std::numeric_limits<int>::max());
    height_ = 0;
    std::size_t next = 0;
    for (auto& [name, paint] : paints_) {
        std::tie(paint.x, paint.y) = std::pair(places[next]->x, places[next]->y);
        // The height is known only now. The canvas is made with it, and addSheet divides by it.
        height_ = std::max(height_, paint.y + paint.height + edge);
        ++next;
    }

    Result result;
    result.texture = std::make_unique<art::Canvas>(width_, height_, name_);
    for (const auto& [name, paint] : paints_)
        draw(*result.texture, paint);

    auto& data = result.geometry;
    // What moves is never blended. So its ink can come last, when most of it is hidden and costs no colour.
    const bool isSolid = !joints.empty();
    // With joints, all bodies form one group, with colour first and ink after. Without them each
    // body is its own group and its ink comes before its colour, so the bodies keep the order in
    // which they were added.
    for (std::size_t i = 0, end = 0; i < worn_.size(); i = end) {
        while (end < worn_.size() && (isSolid || worn_[end].body == worn_[i].body))
            ++end;
        for (const bool isLine : {!isSolid, isSolid})
            for (auto j = i; j < end; ++j)
                if (!isLine || worn_[j].piece.coat.ink > 0) addSheet(data, worn_[j], isLine);
    }

    rt::scene::BoundsSum around;
    std::vector<rt::scene::JointPose> bind; // in the figure's space
    // Chains each joint's bind pose onto its parent's, so parents must stand before their
    // children.
    for (const auto& joint : joints)
        bind.push_back(joint.parent < 0 ? joint.bind : bind[std::size_t(joint.parent)] * joint.bind);
    for (std::size_t i = 0; i < data.points(); ++i) {
        const glm::vec3 point(data.positions[3 * i], data.positions[3 * i + 1], data.positions[3 * i + 2]);
        const rt::scene::Vec3 corner(point.x, point.y, point.z);
        around.add(corner);
        // The first of a point's four joints is the one with the largest share. Counting by four
        // fits only if every body was added with a follow.
        if (!data.joints.empty())
            data.reach = std::max(data.reach, double(glm::distance(point, bind.at(data.joints[4 * i]).place)));
    }
    data.box = around.box();
    data.subMeshes = {{0, std::uint32_t(data.indexes.size())}};
    return result;
}

void Sculpture::mixInk(const std::string& name)
{
    const auto& paint = paints_.at(name);
    // Several sheets may wear one paint; its ink is mixed for the first and then shared.
    const auto [place, isNew] = paints_.try_emplace(inkFor(name));
    if (!isNew) return;
    art::Canvas sample(24, 24, name_ + paint.coat.name);
    // The whole coat is squeezed into the small sample, for only its mean tone matters.
    cairo_scale(sample, sample.width() / paint.size.width, sample.height() / paint.size.height);
    paint.coat.draw(sample, {0, 0, paint.size.width, paint.size.height});
    const auto color = mix(ink, meanOf(sample), 0.27);
    const auto draw = [color](art::Canvas& canvas, const Box&) {
        canvas.use(color);
        cairo_paint(canvas);
    };
    place->second.coat = {.name = "ink", .draw = draw, .shade = Shade::none};
    // One flat colour needs hardly any room: this size comes to 4 pixels times the coat's detail.
    place->second.size = {0, 0, 4 / density_, 4 / density_};
}

// Writes a sheet once as itself or once as its line. The line is the same grid pushed outward and
// turned inside out: its normals are negated, and its triangles run the other way round.
void Sculpture::addSheet(Geometry::Data& data, const Worn& worn, bool isLine) const
{
    const auto& [sheet, coat] = worn.piece;
    const auto& paint = paints_.at(isLine ? inkFor(worn.paint) : worn.paint);
    const auto normals = sheet.normals(), sideways = isLine ? lineNormals(sheet) : normals;
    const auto first = std::uint32_t(data.points());
    for (int row = 0; row <= sheet.rows; ++row) {
        for (int column = 0; column <= sheet.columns; ++column) {
            const auto i = std::size_t(row * (sheet.columns + 1) + column);
            const Point point = sheet.points[i] + (isLine ? sideways[i] * (line * coat.ink) : Point{});
            double u = double(column) / sheet.columns, v = double(row) / sheet.rows;
            // A reversed sheet runs its columns the other way, so u is turned back to keep the
            // picture from being mirrored.
            if (sheet.isReversed) u = 1 - u;
            u = coat.part.x + u * coat.part.width;
            v = coat.part.y + v * coat.part.height;
            // The ink is one colour, so every point takes the middle of its patch, far from the
            // neighbours.
            if (isLine) u = v = 0.5;
            const Point normal = isLine ? -normals[i] : normals[i];
            // Coordinates run between the centres of the outer pixels: a paint 64 wide at x = 10
            // spans 10.5 to 73.5.
            data.addPoint({point.x, point.y, point.z}, {normal.x, normal.y, normal.z},
                          (paint.x + 0.5 + u * (paint.width - 1)) / width_,
                          (paint.y + 0.5 + v * (paint.height - 1)) / height_);
            if (!worn.follow) continue;

            // Asked with the point of the sheet and not the one pushed outward, so that the line
            // gets the same joints and weights and moves with its sheet. It must name at least one
            // joint with a share above zero.
            auto held = worn.follow(sheet.points[i]);
            std::ranges::stable_sort(held, std::greater{}, [](const auto& pair) { return pair.second; });
            held.resize(std::min<std::size_t>(held.size(), 3));
            double all = 0;
            for (const auto& [joint, share] : held)
                all += share;
            // The weights must sum to exactly 255, so the strongest joint takes whatever rounding
            // leaves. Shares of 0.6, 0.25 and 0.15 give 64 and 38 for the lesser two and 153 for
            // the first. Missing joints and the fourth are filled up with weight 0.
            int left = 255;
            held.resize(4);
            for (std::size_t k = 3; k > 0; --k) {
                const int weight = int(std::lround(held[k].second / all * 255));
                left -= weight;
                held[k].second = weight;
            }
            held[0].second = left;
            for (const auto& [joint, weight] : held) {
                // A joint's number has to fit into one byte.
                data.joints.push_back(std::uint8_t(joint));
                data.weights.push_back(std::uint8_t(weight));
            }
        }
    }
    const auto row = std::uint32_t(sheet.columns + 1);
    const auto addTriangle = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        const auto at = [&](std::uint32_t i) { return sheet.points[i]; };
        // Where a row shrinks to one point, one of the cell's triangles has no area and is left
        // out.
        if (glm::length(glm::cross(at(b) - at(a), at(c) - at(a))) < 1e-6) return; // at a tip
        for (const auto i : {a, isLine ? c : b, isLine ? b : c})
            data.indexes.push_back(first + i);
    };
    for (std::uint32_t y = 0; y < std::uint32_t(sheet.rows); ++y) {
        for (std::uint32_t x = 0; x < std::uint32_t(sheet.columns); ++x) {
            const auto i = y * row + x;
            addTriangle(i, i + 1, i + row + 1);
            addTriangle(i, i + row + 1, i + row);
        }
    }
}

// How much light falls on each point: the sky that it sees, and the sun.
std::vector<double> Sculpture::lightOn(const Sheet& sheet, const std::vector<Point>& normals) const
{
    // What is 45 or more away takes no light. A ray that meets nothing adds 1 to the openness, one
    // stopped at 9 adds 0.2.
    constexpr double reach = 45, buried = -1e9;
    std::vector<double> light;
    for (std::size_t i = 0; i < sheet.points.size(); ++i) {
        const auto& up = normals[i];
        // Builds two directions square to the normal, so that the half ball can be tipped until
        // its pole lies on it. The helper axis changes when the normal is nearly upright, since
        // the cross product would then vanish.
        const Point side = glm::normalize(glm::cross(up, std::abs(up.y) < 0.9 ? Point(0, 1, 0) : Point(1, 0, 0)));
        // Rays start a little above the surface, or the sheet's own triangles would stop them at
        // once.
        const Point other = glm::cross(up, side), from = sheet.points[i] + up * 0.8;
        double open = 0;
        for (const auto& way : skyDirections()) {
            const Point ray = side * way.x + up * way.y + other * way.z;
            double nearest = reach;
            for (const auto& triangle : triangles_)
                nearest = std::min(nearest, meets(from, ray, triangle));
            open += nearest / reach;
        }
        open /= double(skyDirections().size());
        const double sky = 0.5 + 0.5 * up.y, sunny = std::max(glm::dot(up, sun), 0.0);
        // Openness dims the sun as well as the sky. Below 0.12 a point counts as buried; every
        // other value stays above zero, which the search below relies on.
        light.push_back(open < 0.12 ? buried : open * (0.3 + 0.35 * sky + 0.45 * sunny));
    }

    // Where a sheet ends inside another body, its darkness must not spread to what is seen.
    const auto row = std::size_t(sheet.columns + 1);
    // A buried point borrows from the nearest lit one in its own column, looking both ways along
    // the rows and preferring the lower row number. If the whole column is buried it gets 0.35.
    // Borrowed values are kept negative until the end, so they are never passed on.
    for (std::size_t i = 0; i < light.size(); ++i) {
        if (light[i] != buried) continue;
        double nearest = 0.35;
        for (std::size_t steps = 1; steps <= std::size_t(sheet.rows); ++steps) {
            const auto above = i - steps * row, below = i + steps * row; // what is out of the sheet wraps around
            const auto seen = [&](std::size_t k) { return k < light.size() && light[k] > 0; };
            if (!seen(above) && !seen(below)) continue;
            nearest = seen(above) ? light[above] : light[below];
            break;
        }
        light[i] = -nearest; // not a source for others
    }
    for (auto& value : light)
        value = std::abs(value);
    return light;
}

void Sculpture::draw(art::Canvas& texture, const Paint& paint) const
{
    art::Canvas canvas(paint.width, paint.height, name_ + paint.coat.name);
    {
        // The coat is drawn in the sheet's units, so the scale holds for this block only; the
        // shading after it counts in pixels.
        const art::Saved saved(canvas);
        cairo_scale(canvas, paint.width / paint.size.width, paint.height / paint.size.height);
        paint.coat.draw(canvas, {0, 0, paint.size.width, paint.size.height});
    }

    // Washes with a brushed edge between light and dark, and a soft fall of light under them.
    const art::Noise noise(canvas.dice);
    const art::Color dark = art::rgb(0x241C2C), bright = art::rgb(0xFFF2D2);
    const auto washed = [&](double light, double x, double y) {
        // The noise shifts only the borders of the washes. The soft fall uses the plain light and
        // adds 0.5 * 0.16 = 0.08 of shadow at a light of 0.5, and none from 0.66 up.
        const double wet = light + noise.layers(x / 26, y / 26, 2) * 0.035;
        const double half = 1 - art::smooth(0.4, 0.47, wet), deep = 1 - art::smooth(0.22, 0.28, wet);
        const double shadow = 0.17 * half + 0.22 * deep + 0.5 * std::clamp(0.66 - light, 0.0, 0.6);
        return shadow > 0.01 ? dark.faded(shadow * paint.coat.shadows)
                             : bright.faded(0.16 * art::smooth(0.74, 0.84, wet));
    };
    if (paint.coat.shade == Shade::byFace)
        canvas.shade(canvas.box(), [&](double, double) {
            // A light of 0.7 leaves the paint as it is. At 0.4 the dark covers 0.95 * 0.3 = 0.285,
            // and at 1 the bright covers 0.45 * 0.3 = 0.135.
            return paint.light < 0.7 ? dark.faded(0.95 * (0.7 - paint.light))
                                     : bright.faded(0.45 * (paint.light - 0.7));
        });
    if (paint.coat.shade == Shade::byPlace) {
        const auto& sheet = *paint.sheet;
        const auto light = lightOn(sheet, paint.normals);
        // Light is known only at the grid's points, so each pixel blends the four corners of its
        // cell, first along the row and then between the rows.
        canvas.shade(canvas.box(), [&](double x, double y) {
            // Undoes the turn of u that addSheet makes for a reversed sheet, so that the light
            // falls on the points it was reckoned for.
            const double u = sheet.isReversed ? paint.width - x : x;
            const double column = u / paint.width * sheet.columns, row = y / paint.height * sheet.rows;
            // At the far border the last cell is used with a share of 1, since there is no further
            // point to blend with.
            const int left = std::min(int(column), sheet.columns - 1), top = std::min(int(row), sheet.rows - 1);
            const auto at = [&](int i, int j) {
                return light[std::size_t((top + j) * (sheet.columns + 1) + left + i)];
            };
            const double upper = std::lerp(at(0, 0), at(1, 0), column - left),
                         lower = std::lerp(at(0, 1), at(1, 1), column - left);
            return washed(std::lerp(upper, lower, row - top), x, y);
        });
    }

    // Its edge is repeated outward, so that smooth drawing never mixes in a neighbour.
    cairo_save(texture);
    // The clip stops the repeated border after its own width, before it can run over other paints.
    cairo_rectangle(texture, paint.x - edge, paint.y - edge, paint.width + 2 * edge, paint.height + 2 * edge);
    cairo_clip(texture);
    texture.put(canvas, paint.x, paint.y, 1, true);
    cairo_restore(texture);
}

} // namespace content::model
