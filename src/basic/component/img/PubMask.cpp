#include "basic/component/img/PubMask.h"

#include "runtime/display/Image.h"
#include "utils/textures/Textures.h"

namespace game {

namespace {

constexpr std::array files{"res/textures/single/mask1_square.png", "res/textures/mask/mask0_circle.png",
                           "res/textures/mask/cir_mask0.png", "res/textures/mask/new_mask0.png"};

} // namespace

void PubMask::put(rt::Sprite& content, Shape shape, double width, double height)
{
    static auto& images = *new std::array<rt::Ref<rt::Image>, files.size()>;
    auto& image = images[shape];
    if (!image) image = rt::make<rt::Image>(Textures::getTextureByUrl("ImgMask", files[shape]));
    image->setWidth(width);
    image->setHeight(height);
    content.setMask(image.get());
}

} // namespace game
