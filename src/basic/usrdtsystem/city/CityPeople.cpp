// What cities ask of the stores of generals and of missions. Until those exist, cities know of none.
#include "basic/usrdtsystem/UCityList.h"

namespace game {

std::optional<int> CityTax::secretaryLv(rules::Tax) const { return {}; }
UCityList::Counts UCityList::countGenerals(const rt::Key&) { return {}; }

} // namespace game
