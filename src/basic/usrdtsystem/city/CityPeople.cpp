// What cities ask of the stores of generals and of missions. Until those exist, cities know of none.
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"

namespace game {

rt::Ref<General> CitySec::getBizSec() const { return holderOf("bizSec"); }
rt::Ref<General> CitySec::getAgricSec() const { return holderOf("agricSec"); }
rt::Ref<General> CitySec::getMedicGen() const { return holderOf("medicGen"); }
rt::Ref<General> CitySec::getAdviserGen() const { return holderOf("adviserGen"); }
rt::Ref<General> CitySec::getStarGen() const { return holderOf("starGen"); }

rt::Ref<General> CitySec::holderOf(const rt::Key& post) const
{
    const rt::Value named = curCity->cityObj()[post];
    const auto general = UGenList::instance().getGeneral(City::NAME, curCity->area(), curCity->masterId(),
                                                         keyOf(named.isArray() ? named[0] : named));
    return general && general->cityKey() == curCity->cityKey() ? general : nullptr;
}

std::optional<int> CityTax::secretaryLv(rules::Tax) const { return {}; }
UCityList::Counts UCityList::countGenerals(const rt::Key&) { return {}; }

} // namespace game
