/*
 * Decides which pieces a list shows and sorts them by a single number for each piece. Terms are
 * merged field by field, then tested against an id and a count.
 */
#include "basic/usrdtsystem/genpiece/GenPieceSltTerm.h"

#include "basic/usrdtsystem/general/GenSltTerm.h"
#include "runtime/value/Sort.h"

namespace game {

void GenPieceSltTerm::add(const GenPieceSltTerm& other)
{
    // A default value means "not set", so a later term cannot put a field back to its default.
    if (!other.genId.text().empty()) genId = other.genId;
    if (other.minQlt != -1) minQlt = other.minQlt;
    if (other.maxQlt != -1) maxQlt = other.maxQlt;
    if (other.sortType != SORT_TYPE_NORMAL) sortType = other.sortType;
    if (other.extSltCallFun) extSltCallFun = other.extSltCallFun;
}

bool GenPieceSltTerm::isGenPieceObjMatchSltTerm(const rt::Key& id, int num) const
{
    if (ConGenBase::isCustGenId(id.text()) || id.text().empty() || num == 0) return false;
    if (!genId.text().empty() && genId != id) return false;
    return rules::isWithin(ConGenBase::instance().getGenQuality(id), minQlt, maxQlt) &&
           (!extSltCallFun || extSltCallFun(id, num));
}

std::vector<rt::Ref<GenPiece>>& GenPieceSltTerm::getSortedGenPieceVec(std::vector<rt::Ref<GenPiece>>& pieces,
                                                                      int sortType)
{
    if (sortType != SORT_TYPE_NORMAL && sortType != SORT_TYPE_NUM) return pieces;
    const auto keyOf = [&](const rt::Ref<GenPiece>& piece) {
        const double rest = sortType == SORT_TYPE_NORMAL
                                ? GenSltTerm::idWeight(piece->genId())
                                : piece->num() + ConGenBase::instance().getGenRoleType(piece->genId()) * 0.001;
        // Quality leads as long as the rest stays below 100,000. By count, quality 4 with 30
        // pieces and role type 2 gives 400030.002, so the role type only parts equal counts.
        return piece->quality() * 100'000 + rest;
    };
    rt::sortBy(pieces, keyOf, rt::Order::falling);
    return pieces;
}

} // namespace game
