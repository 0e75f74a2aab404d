// The two ends of a bar or border: a picture and its mirror image, some way apart.
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/base/PooledDisplay.h"

namespace game {

class MirrorDisplay final : public PooledDisplay<MirrorDisplay>
{
public:
    static constexpr auto NAME = "MirrorDisplay";
    static constexpr int TYPE_LEFT_RIGHT = 0, TYPE_UP_DOWN = 1;

    // Without a size the wings have that of the picture. With rollOverAgain the first one is the mirrored one.
    void resetMirrorDisplay(const rt::Key& textureKey, int type, double disOffset = 0, double wingWidth = 0,
                            double wingHeight = 0, bool rollOverAgain = false);
    double disOffset() const { return disOffset_; } // what lies between them
    void setDisOffset(double disOffset);

    // --- The size follows from the wings.
    void setWidth(double) override {}
    void setHeight(double) override {}
    void setScaleX(double) override {}
    void setScaleY(double) override {}

private:
    std::array<rt::Ref<QmImage>, 2> wings_;
    bool isUpDown_ = false;
    double disOffset_ = 0;
};

} // namespace game
