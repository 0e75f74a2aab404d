// Where the windows of activities place their pictures.
#pragma once

#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"

namespace game {

class ConAtvImgCoordBase final : public ConTable<ConAtvImgCoordBase>
{
public:
    static constexpr ConAbout about{"ConAtvImgCoordBase"};

    // [{imgID, width, height, xScale, yScale}]: x as a part of the bottom bar's width, y of the free height.
    rt::Value getAtvImgConfig(const rt::Key& atvId) const { return ConPart{"atvImgCoord"}(atvId); }
    rt::Value getAtvConfigByKey(const rt::Key& atvId, const rt::Key& key) const
    {
        return ConAtvPubBase::instance().getAtvConfigByKey(atvId, key);
    }
};

} // namespace game
