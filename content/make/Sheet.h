// The contact sheet: every picture of a feature at full and at half size, on paper and on lacquer.
#pragma once

#include "content/make/Feature.h"

namespace content {

void writeSheet(const Feature& feature, const std::string& path);

} // namespace content
