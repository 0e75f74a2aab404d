// Bitmap fonts: a description for each, and the pictures with their signs.
#pragma once

#include "content/make/Feature.h"

namespace content {

void addFonts(Files& files, const std::vector<Font>& fonts);

} // namespace content
