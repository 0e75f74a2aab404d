// The contact sheet: every picture of a feature at full and at half size, on lacquer and on paper, and its clips.
#pragma once

#include "content/make/Feature.h"

namespace content {

void writeSheet(const Feature& feature, const std::string& path);

} // namespace content
