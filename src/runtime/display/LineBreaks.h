// Where a line of text may end: the one rule of text fields and pages.
#pragma once

namespace rt {

bool mayPart(char32_t before, char32_t after);

} // namespace rt
