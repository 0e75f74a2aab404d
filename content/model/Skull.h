// The form of a head: where its skin lies, and where its hair ends.
#pragma once

#include "content/art/Ink.h"
#include "content/art/Looks.h"
#include "content/model/Shape.h"

namespace content::model::head {

// Heights and lengths are a portrait's: the origin lies between the eyes, y runs down, and a face is 100 wide.
inline constexpr double unit = 0.27, eyes = 177.5;
inline constexpr double crown = -84, temple = -40;
inline Point place(double ahead, double y, double side) { return {ahead * unit, eyes - y * unit, side * unit}; }

// By height, the skull's half width and how far it reaches to the front and to the back.
struct Slice
{
    double y, wide, front, back;
};

class Skull
{
public:
    explicit Skull(const art::Sitter& sitter);
    Slice slice(double y) const;
    Point at(double y, double degrees, double out = 0) const; // degrees from the front to its left; out: above the skin

private:
    double jaw_;
};

// How far down it reaches, by the degrees from the front; the same on both sides.
using Edge = std::vector<std::pair<double, double>>;
double heightAt(const Edge& edge, double degrees);

Edge hairline(const art::Sitter& sitter);                      // where the hair of a bare head ends
void softenHairline(art::Ink& ink, const art::Sitter& sitter); // with what grows thinly beneath it

} // namespace content::model::head
