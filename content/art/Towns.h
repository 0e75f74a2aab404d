// Places as an old map draws them: a small walled town on its patch of ground, seen from above its gate.
#pragma once

#include "content/art/Canvas.h"

namespace content::art {

constexpr int townWidth = 240, townHeight = 200;

void town(Canvas& canvas, int level); // from a hamlet at 0 to a capital at 9
void mine(Canvas& canvas);
void forest(Canvas& canvas);
void drillGround(Canvas& canvas);

} // namespace content::art
