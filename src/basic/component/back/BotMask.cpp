#include "basic/component/back/BotMask.h"

#include "component/UiBaseConfig.h"

namespace game {

void BotMask::resetBotMask(int style)
{
    show();
    if (!image_) {
        image_ = QmImage::getQmImage("prop_back", NAME);
        addChild(image_);
    }
    image_->setWidth(style == 1 ? UiBaseConfig::rightSideModStageW() : UiBaseConfig::stageW());
    image_->setHeight(height());
}

double BotMask::height() const { return UiBaseConfig::bottomWH() * 0.5; }

} // namespace game
