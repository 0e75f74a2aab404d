// The icon of so many pieces of a general. A light runs around it when they are enough to make him.
//
//     const auto icon = keep(GenPieceIcon::borrow());
//     icon->resetGenPieceIcon(piece, IconBase::SIZE_TYPE1);
#pragma once

#include "basic/component/prop/PropIcon.h"
#include "basic/usrdtsystem/genpiece/GenPiece.h"

namespace game {

class GenPieceIcon : public PooledDisplay<GenPieceIcon, PropIcon>
{
public:
    static constexpr auto NAME = "GenPieceIcon";

    void resetGenPieceIcon(const rt::Ref<GenPiece>& genPiece, int sizeType = 0);
    const rt::Ref<GenPiece>& genPiece() const { return genPiece_; }
    void setGenPiece(const rt::Ref<GenPiece>& genPiece) { resetGenPieceIcon(genPiece, sizeType()); }

    void setName(const std::string& name) { putNameLabel(name); }
    void unsetName() { dropNameLabel(); }
    void setCmpAni();
    void unsetCmpAni() { drop("compose"); }
    void setNewGenSign(); // the player does not have him yet
    void unsetNewGenSign() { drop("newGen"); }

protected:
    void refreshUi() override;

private:
    using PropIcon::resetPropIcon, PropIcon::setProp;

    rt::Ref<GenPiece> genPiece_;
};

} // namespace game
