#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"

#include "BaseFun.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/rules/Strength.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr ConPart wanted{"marryInfo"}, refused{"noMarryInfo"};

} // namespace

std::string ConGenAsstBase::getGenAsstName(int type, int kind) const
{
    const Value row = kinds(getGenAsstKey(type));
    return rt::toText((kind ? row["name_s"] : Value()).orFalsy(row["name"].orElse("")));
}

ConGenAsstBase::Install ConGenAsstBase::canInstallGenAsst(const Key& chiefId, const Key& asstId, int type,
                                                          const Value& chiefCfg, const Value& asstCfg, int vipLv) const
{
    return rules::canServe(clientTables(), {chiefId, conGenBase->getGenCfg(chiefId, chiefCfg)},
                           {asstId, conGenBase->getGenCfg(asstId, asstCfg)}, type, vipLv);
}

double ConGenAsstBase::getCheifStAddScale(int type, const Key& stKey, int chiefStType) const
{
    return rt::toNumber(rules::assistantShares(clientTables(), type, chiefStType)[stKey]["scale"].orElse(0));
}

Value ConGenAsstBase::getWifeOrConcubineName(const Key& genId, int type, int source) const
{
    const auto& table = source == 1 ? refused : wanted;
    if (type == ASST_TYPE_WIFE) return table(genId, "wifeId");
    return type == ASST_TYPE_CONCUBINE ? table(genId, "qieId") : nullptr;
}

} // namespace game
