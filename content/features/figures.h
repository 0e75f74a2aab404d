// The models of people, for whoever shows them in another way than a scene does.
#pragma once

#include "content/model/Sculpture.h"

namespace content {

model::Sculpture::Result general(); // "gm1000"
model::Sculpture::Result giant();   // "gm1001"

} // namespace content
