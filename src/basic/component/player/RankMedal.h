// A place in a ranking, counted from 0: a medal for the first three, a plain badge with its number for all others, and
// a dash for one who has no place.
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

rt::Ref<rt::Sprite> makeRankMedal(int place, double scale = 1.6);
rt::Ref<rt::Sprite> makeRankSeal(int place); // the same as a ladder's tablets bear it

} // namespace game
