// A model in the making: sheets, each with its coat of paint, and the one texture that they share. The light lies in
// the paint, since most scenes have no lamps, and an ink line is drawn around every body: a second skin in ink, seen
// from its inner side only.
#pragma once

#include "content/art/Canvas.h"
#include "content/model/Shape.h"
#include "runtime/scene/ModelFile.h"

#include <deque>

namespace content::model {

enum class Shade
{
    byPlace, // dim where little sky is seen, as on a figure; each such coat is one sheet's own, and its mirror image's
    byFace,  // the whole sheet by the way it looks, so that many sheets can wear one coat
    none
};

struct Coat
{
    std::string name;                                        // sheets with the same one wear the same paint
    std::function<void(art::Canvas&, const art::Box&)> draw; // in the model's units, the sheet's upper edge on top
    Shade shade = Shade::byPlace;
    double detail = 1;            // more or fewer pixels than the rest
    double ink = 1;               // how thick the line around it is
    art::Box size = {};           // of the paint, when it is not cut to the sheet
    art::Box part = {0, 0, 1, 1}; // of the paint, when this sheet shows only some of it
    double shadows = 1;           // how strong they are on it
};

struct Piece
{
    Sheet sheet;
    Coat coat;
};
using Body = std::vector<Piece>;

Body dressed(std::vector<Sheet> sheets, const Coat& coat);
Body lined(const Sheet& cloth, const Coat& coat, const Coat& lining); // thin, seen from both sides

// The joints that a point follows, and how much each.
using Follow = std::function<std::vector<std::pair<int, double>>(const Point&)>;
inline Follow follow(int joint)
{
    return [joint](const Point&) { return std::vector{std::pair{joint, 1.0}}; };
}

class Sculpture
{
public:
    // The name seeds the brush. Density: pixels for one unit.
    Sculpture(std::string name, double density, int textureWidth)
        : name_(std::move(name)),
          density_(density),
          width_(textureWidth)
    {}

    double line = 0.9; // the thickness of ink lines
    art::Color ink = art::rgb(0x1F1A17);
    Point sun = glm::normalize(Point(0.35, 0.9, -0.25)); // where most of the light comes from

    // A model that blends is drawn in the order in which its bodies are added.
    void add(const Body& body, const Follow& follow = {});

    struct Result
    {
        rt::scene::Geometry::Data geometry;
        std::unique_ptr<art::Canvas> texture;
    };
    Result finish(const std::vector<rt::scene::Skeleton::Joint>& joints = {});

private:
    struct Paint
    {
        Coat coat;
        art::Box size;
        const Sheet* sheet = nullptr; // the first that wears it
        std::vector<Point> normals;
        double light = 1; // by its face
        int width = 0, height = 0, x = 0, y = 0;
    };
    struct Worn
    {
        Piece piece;
        Follow follow;
        std::string paint;
        std::size_t body = 0;
    };
    void mixInk(const std::string& paint);
    void addSheet(rt::scene::Geometry::Data& data, const Worn& worn, bool isLine) const;
    std::vector<double> lightOn(const Sheet& sheet, const std::vector<Point>& normals) const;
    void draw(art::Canvas& texture, const Paint& paint) const;

    std::string name_;
    double density_;
    int width_, height_ = 0;
    std::deque<Worn> worn_;
    std::vector<std::array<Point, 3>> triangles_; // what takes away the light
    std::map<std::string, Paint> paints_;
    std::size_t bodies_ = 0;
};

} // namespace content::model
