#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"

#include "BaseFun.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/rules/Strength.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr ConPart wanted{"marryInfo"}, refused{"noMarryInfo"}, faithful{"marryOnly"};

bool isIn(const Value& list, const Key& id) { return BaseFun::indexOf(list, id) >= 0; }
bool leavesOut(const Value& list, const Key& id) { return list.isArray() && !isIn(list, id); }

struct Marriage
{
    const char* list; // the field in which the tables name her
    ConGenAsstBase::Install notWanted, refuses, isFaithful;
};
constexpr Marriage asWife{"wifeId", ConGenAsstBase::INSTALL_RST_MARRY_WIFE_LIM_ERR_0,
                          ConGenAsstBase::INSTALL_RST_MARRY_WIFE_LIM_ERR_1,
                          ConGenAsstBase::INSTALL_RST_MARRY_WIFE_LIM_ERR_3};
constexpr Marriage asConcubine{"qieId", ConGenAsstBase::INSTALL_RST_MARRY_CONCUBING_LIM_ERR_0,
                               ConGenAsstBase::INSTALL_RST_MARRY_CONCUBING_LIM_ERR_1,
                               ConGenAsstBase::INSTALL_RST_MARRY_CONCUBING_LIM_ERR_3};

ConGenAsstBase::Install canMarry(const Key& chief, const Key& woman, const Marriage& how)
{
    if (leavesOut(wanted(chief, how.list), woman)) return how.notWanted;
    if (isIn(refused(woman, "noMarryArr"), chief)) return how.refuses;
    if (leavesOut(faithful(woman, how.list), chief)) return how.isFaithful;
    return ConGenAsstBase::INSTALL_RST_LEGAL;
}

} // namespace

std::string ConGenAsstBase::getGenAsstName(int type, int kind) const
{
    const Value row = kinds(getGenAsstKey(type));
    return rt::toText((kind ? row["name_s"] : Value()).orFalsy(row["name"].orElse("")));
}

ConGenAsstBase::Install ConGenAsstBase::canInstallGenAsst(const Key& chiefId, const Key& asstId, int type,
                                                          const Value& chiefCfg, const Value& asstCfg, int vipLv) const
{
    if (type == ASST_TYPE_WIFE || type == ASST_TYPE_CONCUBINE) {
        if (conGenBase->getGenSex(asstId, asstCfg) != ConGenBase::SEX_FEMALE) return INSTALL_RST_ASST_SEX_ERR;
        return canMarry(chiefId, asstId, type == ASST_TYPE_WIFE ? asWife : asConcubine);
    }
    if (!isAsstTypeLegal(type)) return INSTALL_RST_LEGAL;

    const int chief = conGenBase->getGenQuality(chiefId, chiefCfg), asst = conGenBase->getGenQuality(asstId, asstCfg);
    if (chief <= ConGenBase::QUALITY_PURPLE) return INSTALL_RST_MAIN_QUALITY_LOW;
    const int below = type <= ASST_TYPE_PIANJIANG ? 1 : 2; // so much lower must his quality be
    const bool isKing = chiefId.text() == ConGenBase::CUST_CR_KING_ID;
    const int grace = isKing ? rt::toInt(conVipBase->getKeyValDtIndexVal(getKingVipAsstExtQltKey(type), vipLv)) : 0;
    return asst - grace + below > chief ? INSTALL_RST_ASST_QUALITY_ERR : INSTALL_RST_LEGAL;
}

double ConGenAsstBase::getCheifStAddScale(int type, const Key& stKey, int chiefStType) const
{
    return rt::toNumber(rules::assistantShares(clientTables(), type, chiefStType)[stKey]["scale"].orElse(0));
}

Value ConGenAsstBase::getWifeOrConcubineName(const Key& genId, int type, int source) const
{
    const auto& table = source == 1 ? refused : wanted;
    if (type == ASST_TYPE_WIFE) return table(genId, asWife.list);
    return type == ASST_TYPE_CONCUBINE ? table(genId, asConcubine.list) : nullptr;
}

} // namespace game
