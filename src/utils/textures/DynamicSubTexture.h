// A handle: what everybody who asks for a picture gets. It has the picture's size from the start, shows the default
// texture until the picture is on the GPU, and follows it whenever it is freed and made again.
//
// Dispose it when it is no longer needed, or just drop it: pictures that nobody holds are freed when memory gets short.
#pragma once

#include "runtime/display/Texture.h"

namespace game {

class BasicTexture;

class DynamicSubTexture final : public rt::SubTexture
{
public:
    DynamicSubTexture(const rt::Ref<BasicTexture>& basicTexture, const rt::Key& requester, const rt::Key& key);
    ~DynamicSubTexture() override;
    void dispose() override;

    double width() const override { return width_; }
    double height() const override { return height_; }
    bool ready() const override; // the picture itself can be seen

    // The part is a handle on the same source, and moves with this one.
    rt::Ref<rt::Texture> cut(const rt::Rect& region, const std::optional<rt::Rect>& frame = {},
                             bool rotated = false) override;

    const rt::Key requester; // the module that borrowed it
    const rt::Key& key() const { return key_; }

    // --- For its source
    void setSize(const rt::Rect& picture);
    bool isDerived() const; // from another handle

private:
    rt::Ref<BasicTexture> basicTexture_; // none once it was disposed
    rt::Key key_;
    int width_ = 0, height_ = 0;
};

} // namespace game
