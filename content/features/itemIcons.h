// What other pictures show just as its icon does.
#pragma once

#include "content/art/Ink.h"

namespace content {

void commandArrow(art::Ink& ink, int grade);

} // namespace content
