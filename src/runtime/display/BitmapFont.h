// A font made of pictures: ornate numbers, and the icons that stand in texts as characters. The description is a
// record:
//
//     name, size, lineHeight, base     base: from the top of a line to its baseline
//     chars: {"▽": [x, y, width, height, xOffset, yOffset, advance, 1 if it keeps its own colours], ...}
#pragma once

#include "runtime/display/Texture.h"

namespace rt {

class BitmapFont final : public Counted
{
public:
    // The bitmap is what the texture was made from. Texts drawn into bitmaps need it; none leaves these signs out
    // there.
    BitmapFont(const Ref<Texture>& texture, const Value& description, const Ref<Bitmap>& bitmap = {});

    struct Sign // in pixels of the picture
    {
        Rect source;
        double xOffset, yOffset, advance;
        bool ownColors;
    };
    const Sign* find(char32_t character) const;

    const std::string& name() const { return name_; }
    double size() const { return size_; }
    double lineHeight() const { return lineHeight_; }
    double base() const { return base_; }
    const Ref<Texture>& texture() const { return texture_; }
    const Ref<Bitmap>& bitmap() const { return bitmap_; }

private:
    std::string name_;
    double size_, lineHeight_, base_;
    std::unordered_map<char32_t, Sign> signs_;
    Ref<Texture> texture_;
    Ref<Bitmap> bitmap_;
};

} // namespace rt
