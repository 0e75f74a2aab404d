// A symmetric picture whose texture holds only the left half, or the upper left quarter. The rest is mirrored.
#pragma once

#include "runtime/display/Image.h"

namespace game {

class RollingImg final : public rt::Image
{
public:
    RollingImg(const rt::Ref<rt::Texture>& texture, bool isQuarter) : Image(texture), isQuarter_(isQuarter) {}

protected:
    void draw(rt::Renderer2D& renderer) override;

private:
    bool isQuarter_;
};

} // namespace game
