// A picture that holds many: its regions have names.
#pragma once

#include "utils/textures/BasicTexture.h"

namespace game {

class TextureAtlas final : public BasicTexture
{
public:
    explicit TextureAtlas(std::string path) : path_(std::move(path)) {} // of the picture file

    // The numbers are x, y, width, height, whether it is stored turned and, for a picture whose empty border was cut
    // off, x, y, width and height of the whole. The cut moves the region's left, top, right and bottom edge. False for
    // too few numbers.
    bool addTexture(const rt::Key& name, const rt::Value& numbers, const rt::Value& cut = {});
    std::optional<rt::Rect> regionOf(const rt::Key& name) const;

protected:
    std::optional<Place> placeOf(const rt::Key& name) const override;
    rt::Ref<rt::GpuTexture> create() override;

private:
    std::string path_;
    std::unordered_map<rt::Key, Place> places_;
};

} // namespace game
