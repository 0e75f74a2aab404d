#include "basic/component/text/SpecialNameText.h"

#include "basic/language/Say.h"
#include "runtime/display/CanvasText.h"

namespace game {

namespace {

// Too narrow for a second letter, so each stands on a line of its own.
rt::Ref<rt::CanvasText> column(const std::string& words, double size, double width)
{
    const auto text = rt::make<rt::CanvasText>();
    text->setText(words);
    text->setSize(size);
    text->setWidth(width);
    text->setMultiLine(true);
    text->setAlign("center");
    text->setFilters(rt::array({rt::glow(0xFFFFFF, 1, 5, 5, 5, 3)}));
    text->setHeight(text->textHeight() + 5);
    return text;
}

} // namespace

rt::Ref<rt::Bitmap> SpecialNameText::getSpecialNameBmd(const std::string& name, const std::string& courtesyName)
{
    const auto large = column(name, 42, 50);
    if (courtesyName.empty()) {
        const auto bitmap = rt::make<rt::Bitmap>(int(large->width()), int(large->height()));
        large->draw(*bitmap);
        return bitmap;
    }
    const auto small = column(say("specialName_zi") + courtesyName, 28, 35);
    const double lower = large->height() * 0.25;
    const auto bitmap = rt::make<rt::Bitmap>(int(small->width() + large->width()),
                                             int(std::max(large->height(), lower + small->height())));
    large->draw(*bitmap, 1, small->width());
    small->draw(*bitmap, 1, 0, lower);
    return bitmap;
}

void SpecialNameText::setName(const std::string& name, const std::string& courtesyName)
{
    constexpr bool keepsBitmap = true; // and so comes back when the GPU has forgotten it
    if (name.empty()) return setTexture({});
    reImage(rt::GpuTexture::fromBitmap(getSpecialNameBmd(name, courtesyName), NAME, "bgra", keepsBitmap));
}

} // namespace game
