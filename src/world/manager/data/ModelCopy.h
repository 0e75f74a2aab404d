// What one user has of a model: meshes and materials of its own over the geometry and textures that all share.
#pragma once

#include "runtime/scene/Mesh.h"

namespace game::world {

enum AnimationType
{
    ANIMATION_NONE,
    ANIMATION_SPRITE_SHEET,
    ANIMATION_SKELETON,
    ANIMATION_PARTICLE // the body is an effect
};

struct ModelCopy final : rt::Counted
{
    ModelCopy(AnimationType type, rt::Value totalData) : type(type), totalData(std::move(totalData)) {}

    AnimationType type;
    rt::Value totalData; // the descriptor: one record for all users, who write into it
    std::vector<rt::Ref<rt::scene::Mesh>> bodyList;
    rt::Value textureInfo; // of a sprite sheet: {width, height, frameX, frameY} by key
    bool simple = false;
};

} // namespace game::world
