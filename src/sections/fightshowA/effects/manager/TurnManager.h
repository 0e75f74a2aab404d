// The marks on the ground while a general changes places.
#pragma once

#include "runtime/scene/Material.h"
#include "world/utils/GroundMarks.h"

namespace game {

class TurnManager
{
public:
    enum Kind
    {
        OPEN,   // a place that he may take
        CHOSEN, // the one that he is over
        HELD    // under himself
    };

    static rt::Ref<rt::scene::Mesh> getOneTurnMesh(int kind) { return world::GroundMarks::make(pictures[kind]); }
    static void returnOneTurnMesh(const rt::Ref<rt::scene::Mesh>& mesh) { mesh->removeFromParent(); }

    static rt::Ref<rt::Texture> getTurnTxt(int kind)
    {
        auto& texture = rt::singleton<Known>().textures[kind];
        if (!texture) texture = materialOf(*getOneTurnMesh(kind))->texture;
        return texture;
    }
    static void setKind(const rt::scene::Mesh& mesh, int kind) { materialOf(mesh)->texture = getTurnTxt(kind); }

private:
    static constexpr const char* pictures[] = {"fight/texture/placeOpen.atf", "fight/texture/placeChosen.atf",
                                               "fight/texture/placeHeld.atf"};
    struct Known
    {
        rt::Ref<rt::Texture> textures[3];
    };
    static rt::Ref<rt::scene::TextureMaterial> materialOf(const rt::scene::Mesh& mesh)
    {
        return rt::refCast<rt::scene::TextureMaterial>(mesh.material());
    }
};

} // namespace game
