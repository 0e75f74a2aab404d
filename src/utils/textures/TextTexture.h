// A text as a picture. The settings are properties of rt::CanvasText by name.
#pragma once

#include "runtime/display/CanvasText.h"
#include "utils/textures/BasicTexture.h"

namespace game {

class TextTexture final : public BasicTexture
{
public:
    TextTexture(const std::string& text, const rt::Value& settings);

protected:
    std::optional<Place> placeOf(const rt::Key&) const override;
    rt::Ref<rt::GpuTexture> create() override;

private:
    rt::Ref<rt::Bitmap> draw();

    rt::Ref<rt::CanvasText> field_ = rt::make<rt::CanvasText>();
};

} // namespace game
