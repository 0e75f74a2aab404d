// A single pixel of one colour. The one that is made with a handler, at the start, is the default texture.
#pragma once

#include "utils/textures/BasicTexture.h"

namespace game {

class ColorTexture final : public BasicTexture
{
public:
    explicit ColorTexture(std::uint32_t color, const rt::Handler<void()>& initHandler = {}) // ARGB
        : color_(color),
          initHandler_(initHandler)
    {}

    static const rt::Ref<rt::GpuTexture>& defaultTexture(); // none until that one is made
    static constexpr rt::Rect defaultRegion{0, 0, 1, 1};

protected:
    std::optional<Place> placeOf(const rt::Key&) const override { return Place{defaultRegion, {}}; }
    // The runtime itself brings plain colours back after a loss.
    rt::Ref<rt::GpuTexture> create() override { return rt::GpuTexture::fromColor(color_); }
    void onCreated() override;
    bool isWanted() const override { return initHandler_ || BasicTexture::isWanted(); }

private:
    std::uint32_t color_;
    rt::Handler<void()> initHandler_;
};

} // namespace game
