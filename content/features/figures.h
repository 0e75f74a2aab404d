// The models of people and of what they hold, for whoever shows them in another way than a scene does.
#pragma once

#include "content/model/Sculpture.h"

namespace content {

// Detail: more pixels for pictures from near.
model::Sculpture::Result general(double detail = 1); // "gm1000"
model::Sculpture::Result giant(double detail = 1);   // "gm1001"
model::Sculpture::Result glaive(double detail = 1);  // the hand holds it at the origin

} // namespace content
