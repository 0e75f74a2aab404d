// Loads the textures that a descriptor names: as bytes what the GPU takes as it is, all others as pictures.
#pragma once

#include "runtime/value/Text.h"
#include "utils/resource/LoadGroup.h"
#include "world/utils/Config.h"

namespace game::world {

class LoadTextures final : public LoadGroup
{
public:
    explicit LoadTextures(const rt::Ref<Config>& config) : config_(config) {}

    void LoadTexture(const std::string& id, const std::string& url)
    {
        const auto path = config_->GetResourceURL(url);
        if (rt::lowerCase(path).find(".atf") != path.npos)
            LoadBinary(id, path);
        else
            LoadPhoto(id, path);
    }

    void Release() override
    {
        config_ = nullptr;
        LoadGroup::Release();
    }

private:
    rt::Ref<Config> config_;
};

} // namespace game::world
