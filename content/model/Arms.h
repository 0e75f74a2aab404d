// What generals hold. The hand is at the origin, a blade points up, and a bow's back looks along +x.
#pragma once

#include "content/model/Motions.h"

namespace content::model {

Sculpture::Result modelOf(Weapon weapon);
Sculpture::Result bowModel();
Sculpture::Result crossbowModel();

std::vector<Body> spearParts(const art::Color& tassel); // also for those who never put theirs down

} // namespace content::model
