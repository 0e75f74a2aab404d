#include "utils/textures/TextTexture.h"

#include "utils/textures/TextureRestore.h"

namespace game {

TextTexture::TextTexture(const std::string& text, const rt::Value& settings)
{
    field_->setAutoSize("left");
    for (const auto& [name, value] : settings.entries())
        field_->set(name, value);
    field_->setText(text);
}

std::optional<BasicTexture::Place> TextTexture::placeOf(const rt::Key&) const
{
    return Place{{0, 0, std::ceil(field_->width()), std::ceil(field_->height())}, {}};
}

rt::Ref<rt::Bitmap> TextTexture::draw()
{
    const auto size = placeOf({})->region;
    const auto bitmap = rt::make<rt::Bitmap>(int(size.width), int(size.height));
    field_->draw(*bitmap);
    return bitmap;
}

rt::Ref<rt::GpuTexture> TextTexture::create()
{
    const auto texture = rt::GpuTexture::fromBitmap(draw(), field_->text(), "bgraPacked4444");
    TextureRestore::addTextureByBmdFun("TextTexture", texture, rt::handler(this, &TextTexture::draw));
    return texture;
}

} // namespace game
