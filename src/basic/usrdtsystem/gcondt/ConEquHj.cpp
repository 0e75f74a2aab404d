#include "basic/usrdtsystem/gcondt/ConEquHj.h"

#include "basic/usrdtsystem/prop/Prop.h"

namespace game {

using rt::Key;

namespace {

bool takes(rules::Treatment treatment, int equType)
{
    return rules::takesTreatment(clientTables(), treatment, rt::record({{"equType", equType}}));
}

} // namespace

Key ConEquHj::getHjId(const Key& propId) const
{
    return rules::enhancementOf(clientTables(), clientTables().item(propId));
}

int ConEquHj::getEquStHjTopLmt(const Key& propId, const Key& stKey) const
{
    return rt::toInt(getHjCfg(getHjId(propId))[stKey]);
}

std::vector<Key> ConEquHj::getEquStHjChgArr(const Key& propId) const
{
    const rt::Value entry = getHjCfg(getHjId(propId));
    std::vector<Key> keys;
    for (const auto attribute : rules::allAttributes)
        if (entry[rules::attributeKey(attribute)].truthy()) keys.push_back(rules::attributeKey(attribute));
    return keys;
}

bool ConEquHj::isHoujiaEquType(int equType) const { return takes(rules::HOUJIA, equType); }

bool ConEquHj::isCuifuEquType(int equType) const { return takes(rules::CUIFU, equType); }

bool ConEquHj::isTiemuEquType(const Prop& prop) const
{
    return rules::takesTreatment(clientTables(), rules::JIEFENG, prop.propCfg());
}

int ConEquHj::getMaxExt(int quality, int type) const
{
    return rules::treatmentTop(clientTables(), type == 1 ? rules::HOUJIA : rules::CUIFU, quality);
}

} // namespace game
