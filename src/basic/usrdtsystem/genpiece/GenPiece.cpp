/*
 * Pairs a general's id with a count of his pieces. Quality, name and icon come from the table by
 * id, while intro() needs a view of the general, which is fetched at the first question and kept
 * until the id changes or the view is disposed of.
 */
#include "basic/usrdtsystem/genpiece/GenPiece.h"

#include "basic/usrdtsystem/gcondt/ConGenPieceBase.h"

namespace game {

void GenPiece::resetGenPiece(const rt::Key& genId, int num)
{
    // exchange() gives back the old id, so a mere change of count keeps the general's view.
    if (std::exchange(genId_, genId) != genId) general_ = nullptr;
    num_ = num;
    init();
}

void GenPiece::disposeFun()
{
    genId_ = {};
    num_ = 0;
    general_ = nullptr;
    PooledView::disposeFun();
}

rt::Ref<General> GenPiece::general() const
{
    if (!general_) {
        general_ = General::getObject(NAME);
        general_->resetGeneral(genId_);
    }
    return general_;
}

int GenPiece::quality() const { return conGenBase->getGenQuality(genId_); }

std::string GenPiece::name() const { return conGenBase->getGenPieceName(genId_); }

std::string GenPiece::intro() const { return general()->intro(); }

std::string GenPiece::iconUrl() const { return conGenBase->getGenIconUrl(genId_); }

int GenPiece::cmpMinNum() const { return conGenPieceBase->getGenPieceCmpMinNum(genId_); }

std::string GenPiece::superPiecePropId() const { return conGenPieceBase->getSuperPiecePropId(quality()); }

} // namespace game
