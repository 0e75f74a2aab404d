// A painted land as the client takes it: square tiles, and a record that tells where they and the peaks lie.
#pragma once

#include "content/art/Scroll.h"
#include "content/make/Feature.h"

namespace content {

struct TiledLand
{
    // Towns and roads are those of a table, whose rows have a name and know their neighbours by key.
    TiledLand(art::Scroll scroll, double side, const rt::Value& rowsByKey, art::Spot (*spotOf)(const rt::Value& row));

    rt::Value layout() const;                       // a peak is [east, north, width, cell]
    void addTiles(std::vector<Picture>& all) const; // it must outlast them

    const art::ScrollPainter painter;
    const double tileSide;
};

} // namespace content
