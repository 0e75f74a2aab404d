/*
 * Shows a general's round picture over a ground chosen by quality, inside a ring. Without a
 * general the picture's source is empty and no ground is put, but the ring stays.
 */
#include "basic/component/cirIcon/GenCIconBtn.h"

#include "basic/TextureID.h"
#include "basic/component/img/PubMask.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

void GenCIconBtn::resetCirIconBtn(const rt::Ref<General>& general, int sizeType)
{
    general_ = general;
    resetCirIconBase(sizeType);
    setIconImg(general ? general->iconUrl() : "", 0, IconImage::STYLE_CIRCLE);
    if (general) {
        const std::string colour = rt::toText(UiBaseConfig::genBkClsArr()[general->quality()].orElse("genback"));
        // The ground takes its box from the picture, so setIconImg has to come first. The mask
        // then cuts it to a circle.
        const auto ground = put("ground", BOTTOM, makeImage(colour, NAME, boxOf(*iconImg())));
        PubMask::put(*ground, PubMask::circle, ground->width(), ground->height());
    }
    put("ring", MIDDLE, makeImage(TextureID::UsrIconHighLight(), NAME, normalBox()));
}

} // namespace game
