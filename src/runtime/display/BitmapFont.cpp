#include "runtime/display/BitmapFont.h"

#include "runtime/value/Text.h"

namespace rt {

namespace {

constexpr double largest = 1 << 16;

double read(const Value& number) { return std::clamp(finiteOr(number, 0), -largest, largest); }

} // namespace

BitmapFont::BitmapFont(const Ref<Texture>& texture, const Value& description, const Ref<Bitmap>& bitmap)
    : name_(description["name"].text()),
      size_(read(description["size"])),
      lineHeight_(read(description["lineHeight"])),
      base_(read(description["base"])),
      texture_(texture),
      bitmap_(bitmap)
{
    if (name_.empty() || !(size_ > 0)) throw Error("a bitmap font needs a name and a size");
    if (!(lineHeight_ > 0)) lineHeight_ = size_;
    if (!(base_ > 0)) base_ = lineHeight_;
    for (const auto& [key, numbers] : description["chars"].entries()) {
        const auto character = toCodePoints(key.text());
        if (character.size() != 1) continue;
        const auto number = [&](int i) { return read(numbers[i]); };
        signs_[character[0]] = {{number(0), number(1), std::max(number(2), 0.0), std::max(number(3), 0.0)},
                                number(4),
                                number(5),
                                std::max(number(6), 0.0),
                                numbers[7].truthy()};
    }
}

const BitmapFont::Sign* BitmapFont::find(char32_t character) const
{
    const auto found = signs_.find(character);
    return found == signs_.end() ? nullptr : &found->second;
}

} // namespace rt
