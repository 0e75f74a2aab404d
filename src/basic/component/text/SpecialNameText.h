// A name written from top to bottom in black with a white glow, and the courtesy name in smaller letters at its left.
// It is drawn for letters of 42 pixels: scale it as the screen asks.
#pragma once

#include "runtime/display/Image.h"

namespace game {

class SpecialNameText final : public rt::Image
{
public:
    static constexpr auto NAME = "SpecialNameText";

    void setName(const std::string& name, const std::string& courtesyName = {}); // without a name it shows nothing
    static rt::Ref<rt::Bitmap> getSpecialNameBmd(const std::string& name, const std::string& courtesyName = {});
};

} // namespace game
