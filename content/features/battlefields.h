// What other scenes take from the battlefields.
#pragma once

#include "content/make/Roles.h"

namespace content {

// The corners are upper left, upper right, lower left and lower right; the part is that of the texture.
void addQuad(rt::scene::Geometry::Data& data, const std::array<model::Point, 4>& corners, const art::Box& part);

// --- Things that stand in scenes, by name: props, "ownBanner", "otherBanner"
std::string roleOf(std::string_view name);
void addModel(Files& files, const std::string& name, const model::Sculpture::Result& body); // without its descriptor

} // namespace content
