// The shade behind the bottom bar of the main screen.
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/base/PooledDisplay.h"

namespace game {

class BotMask final : public PooledDisplay<BotMask>
{
public:
    static constexpr auto NAME = "BotMask";

    void resetBotMask(int style = 0); // 0: as wide as the stage; 1: as a screen on its right side
    double height() const override;

protected:
    void disposeUiFun() override { image_ = nullptr; }

private:
    rt::Ref<QmImage> image_;
};

} // namespace game
