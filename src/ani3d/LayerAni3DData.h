// What all 3D animations of one key share: the file, the atlas of its pictures, and a material for each of them.
#pragma once

#include "ani2d/AniConfig.h"
#include "runtime/scene/Material.h"
#include "world/manager/data/TextureData.h"

namespace game {

class LayerAni3DData final : public rt::Counted
{
public:
    // Without an atlas its pictures are not drawn.
    LayerAni3DData(const rt::Value& file, const rt::Ref<world::TextureData>& atlas, const rt::Value& atfObjData)
        : config(file),
          atlas_(atlas),
          atfObjData_(atfObjData)
    {}
    ~LayerAni3DData() override
    {
        for (const auto& [pic, material] : atfObj_)
            if (material) material->dispose();
        atlas_->Release();
    }

    rt::Ref<rt::scene::Material> getTexture(const rt::Key& pic)
    {
        auto& material = atfObj_[pic];
        if (material) return material;
        material = rt::make<rt::scene::TextureMaterial>(atfObjData_[pic].truthy() ? atlas_->texture() : nullptr);
        material->alphaBlending = pic.text() == softPicture;
        if (!material->alphaBlending) material->alphaThreshold = 0.5;
        return material;
    }

    void setTexture(const rt::Key& pic, const rt::Ref<rt::scene::Material>& material)
    {
        const auto old = std::exchange(atfObj_[pic], material);
        if (old && old != material) old->dispose();
    }

    rt::Rect getTextureRect(const rt::Key& pic) const // in shares of the atlas
    {
        const auto& texture = atlas_->texture();
        if (!texture) return {};
        const auto region = atfObjData_[pic];
        return {region[0].number() / texture->width(), region[1].number() / texture->height(),
                region[2].number() / texture->width(), region[3].number() / texture->height()};
    }

    const AniConfig config;

private:
    static constexpr auto softPicture = "2281_2042999772"; // the only one whose edges blend

    rt::Ref<world::TextureData> atlas_;
    rt::Value atfObjData_; // by picture: x, y, width, height
    std::unordered_map<rt::Key, rt::Ref<rt::scene::Material>> atfObj_;
};

} // namespace game
