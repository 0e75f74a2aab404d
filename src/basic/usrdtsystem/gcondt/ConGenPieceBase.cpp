/*
 * Prices the making of generals in pieces, whose number the general's quality decides.
 */
#include "basic/usrdtsystem/gcondt/ConGenPieceBase.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"

namespace game {

int ConGenPieceBase::getGenPieceCmpMinNum(const rt::Key& genId) const
{
    return getCmpPieceMinNum(conGenBase->getGenQuality(genId));
}

rt::Value ConGenPieceBase::getCmpGenPieceCost(const rt::Key& genId, int genNum) const
{
    rt::Value one = GRwdCost::addGenPieceToParam(genId.text(), getGenPieceCmpMinNum(genId));
    // Only a count of 1 skips the multiplying; 0 or a negative count goes through getMultiParam as
    // well.
    return genNum == 1 ? one : GRwdCost::getMultiParam(std::move(one), genNum);
}

} // namespace game
