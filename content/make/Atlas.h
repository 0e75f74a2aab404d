// Pictures as files: one by one, or many as the regions of an atlas.
#pragma once

#include "content/make/Cache.h"

namespace content {

// Draws it and gives a PNG, or a JPEG of a painting.
rt::Bytes picture(const Picture& row);

// The same for both languages. The traditional one is empty where no word is written otherwise. Another seed gives
// other strokes.
struct Pictures
{
    rt::Bytes simplified, traditional;
};
Pictures pictures(const Picture& row, std::string_view seed, const Cache& cache);
rt::Bytes encoded(const art::Canvas& canvas, bool painting);

struct Atlas
{
    std::string name;
    std::vector<Picture> regions;
    Cache cache = {};
};

// Adds "textures/textureAtlas/NAME.atf" and its list of regions for each, and the scale grids of all. Gives the rows of
// the configuration that names the atlases.
rt::Value addAtlases(Files& files, std::vector<Atlas> atlases);

} // namespace content
