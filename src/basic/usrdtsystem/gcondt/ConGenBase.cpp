#include "basic/usrdtsystem/gcondt/ConGenBase.h"

#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/rules/Dismissal.h"

namespace game {

using rt::Key;
using rt::Value;

bool ConGenBase::isGenDestroyQltLegal(const Key& genId, const Value& custCfg) const
{
    return rules::isDismissableQuality(clientTables(), getGenQuality(genId, custCfg));
}

std::string ConGenBase::getGenIconUrl(const Key& genId, const Value& custCfg) const
{
    return LocalResPath::getGenIconPath(getGenIconId(genId, custCfg));
}

std::string ConGenBase::getGenHalfBodyUrl(const Key& genId, const Value& custCfg) const
{
    return LocalResPath::getGenHalfBodyPath(getGenIconId(genId, custCfg));
}

std::string ConGenBase::getGenHalfBodyCartonUrl(const Key& genId, const Value& custCfg) const
{
    return LocalResPath::getAniPath(getGenIconId(genId, custCfg));
}

std::string ConGenBase::getGenName(const Key& genId, const Value& custCfg) const
{
    return custCfg.isNothing() ? BINgenCon::getGenName(genId) : BINgenCon::composedName(custCfg);
}

std::string ConGenBase::getGenFullNameXMZ(const Key& genId, const Value& custCfg) const
{
    return BINgenCon::withCourtesyName(getGenName(genId, custCfg), getGenCfg(genId, custCfg));
}

std::string ConGenBase::getGenPieceName(const Key& genId, const Value& custCfg) const
{
    if (custCfg.isNothing()) return BINgenCon::getGenPieceName(genId);
    return getGenName(genId, custCfg) + "（" + ConLanguageBase::getLanguage("pinyin_suipian") + "）";
}

} // namespace game
