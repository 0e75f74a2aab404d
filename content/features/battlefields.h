// What other scenes take from the battlefields.
#pragma once

#include "content/make/Roles.h"
#include "content/model/Props.h"

namespace content {

// --- Things that stand in scenes, by name: props, "ownBanner", "otherBanner"
std::string roleOf(std::string_view name);
void addModel(Files& files, const std::string& name, const model::Sculpture::Result& body); // without its descriptor

} // namespace content
