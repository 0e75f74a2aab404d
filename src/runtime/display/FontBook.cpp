#include "runtime/display/FontBook.h"

namespace rt {

FontBook& FontBook::instance() { return singleton<FontBook>(); }

void FontBook::setTypeface(const std::string& path)
{
    if (typeface_ && typeface_->path() == path) return;
    if (typeface_) throw Error("the typeface is chosen once: its glyphs are in use");
    typeface_ = std::make_unique<Typeface>(path);
}

Typeface& FontBook::typeface() const
{
    if (!typeface_) throw Error("no typeface was named at the start");
    return *typeface_;
}

void FontBook::add(const Ref<BitmapFont>& font)
{
    fonts_[font->name()] = font;
    ++version_;
}

void FontBook::remove(std::string_view name)
{
    const auto found = fonts_.find(name);
    if (found == fonts_.end()) return;
    fonts_.erase(found);
    ++version_;
}

Ref<BitmapFont> FontBook::find(std::string_view name) const
{
    const auto found = fonts_.find(name);
    return found == fonts_.end() ? Ref<BitmapFont>() : found->second;
}

} // namespace rt
