// The icon of any record of a reward or a cost: wealth, an item, pieces of a general, or a general.
//
//     const auto icon = keep(ObjIcon::borrow());
//     icon->resetObjIcon(rewards[0], IconBase::SIZE_TYPE1);        {type, id, num, data}; none leaves it empty
#pragma once

#include "basic/component/genpiece/GenPieceIcon.h"

namespace game {

class ObjIcon final : public PooledDisplay<ObjIcon, GenPieceIcon>
{
public:
    static constexpr auto NAME = "ObjIcon";

    void resetObjIcon(const rt::Value& record = {}, int sizeType = 0);
    void setNumVisible(bool isVisible); // until the next reset

    const rt::Value& iconObj() const { return record_; }
    const rt::Ref<Prop>& propData() const { return prop(); } // none unless it is an item
    rt::Ref<GenPieceIcon> genPieceIcon();                    // itself, if it shows pieces

private:
    using GenPieceIcon::resetGenPieceIcon, GenPieceIcon::setGenPiece;

    rt::Value record_;
};

} // namespace game
