#include "sections/genStar/GenStarServices.h"

#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/constdt/ConKingdomKey.h"
#include "basic/usrdtsystem/gcondt/ConGenStarBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

Value generalsIn(const Key& area)
{
    return UGenList::instance().getOwnerObj(area, ConKingdomKey::getGenURKey(UserData::uid()));
}

} // namespace

Value GenStarConfManager::getStarTypeGenIdArr(int starIndex) const
{
    return ConGenStarBase::instance().getStarGenIds(starIndex).orElse(rt::array());
}

std::vector<GenStarConfManager::Effect> GenStarConfManager::getGenLocalIndex(const Key& genId, int position, int starLv,
                                                                             bool isCleared) const
{
    std::vector<Effect> all;
    for (const auto& [attribute, percent] : rules::starEffects(clientTables(), genId, position, starLv, isCleared))
        all.push_back({ConGenStatusBase::instance().getStatusName(attribute),
                       rt::textOf(percent > 0 ? "+" : "", percent, "%"), percent, percent < 0});
    return all;
}

Key GenStarDataUtils::getCurInDianLiangGen() const
{
    return rules::whoseStarWaits(generalsIn(UserData::pveKey()), "openTS");
}
Key GenStarDataUtils::getCurInClearGen() const
{
    return rules::whoseStarWaits(generalsIn(UserData::pveKey()), "clearTS");
}

bool GenStarDataUtils::isOpenGenStarHasGen(const Key& genId) const
{
    for (const Key& area : {UserData::pveKey(), UserData::pvpKey()})
        for (const Value general : generalsIn(area).items())
            if (general["id"] == genId.text() && rt::toInt(general["starSkill"]["lv"]) > 0) return true;
    return false;
}

} // namespace game
