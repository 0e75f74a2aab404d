// The models of people and of what they hold, for whoever shows them in another way than a scene does.
#pragma once

#include "content/model/Sculpture.h"

namespace content {

model::Sculpture::Result general(); // "gm1000"
model::Sculpture::Result giant();   // "gm1001"
model::Sculpture::Result glaive();  // the hand holds it at the origin

} // namespace content
