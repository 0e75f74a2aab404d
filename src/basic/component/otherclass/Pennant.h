// A small flag with a number, which hangs at the upper left of a card: the first, the second.
#pragma once

#include "basic/TextureID.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

inline rt::Ref<rt::Sprite> makePennant(const std::string& number, const rt::Key& module)
{
    const auto cloth = QmImage::getQmImage(TextureID::GenCard_SltNumBack(), module);
    const auto words = makeText(QmTFStyle::GenSlt_TF, number);
    centreIn(*words, {-UiBaseConfig::px(2), cloth->height() / 3, cloth->width(), 0});
    const auto pennant = rt::make<rt::Sprite>();
    pennant->addChild(cloth);
    pennant->addChild(words);
    return pennant;
}

} // namespace game
