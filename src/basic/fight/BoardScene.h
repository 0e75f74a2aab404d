// What a game on a board shows in 3D: a scene, its own camera and music, and a container for its pieces.
#pragma once

#include "basic/fight/CameraBase.h"
#include "basic/fight/SceneBae.h"
#include "world/object/DisplayObject.h"

namespace game {

// A model that is released with its holder.
class BoardPiece
{
public:
    BoardPiece(std::string_view name, const rt::Ref<rt::scene::Container>& parent, const std::string& url = {});
    BoardPiece(const BoardPiece&) = delete;
    ~BoardPiece();

    world::DisplayObject* operator->() const { return model_.get(); }
    void show(const std::string& url); // unless it does already
    void setScale(double scale) const { model_->setScale(scale, scale, scale); }
    void step() const; // of its action, once a frame

private:
    const rt::Ref<world::DisplayObject> model_ = rt::make<world::DisplayObject>();
};

class BoardScene
{
public:
    using Vec3 = rt::scene::Vec3;

    BoardScene(const char* path, const rt::Ref<rt::scene::View>& view, const Vec3& eye, const Vec3& lookAt);
    BoardScene(const BoardScene&) = delete;
    ~BoardScene();

    void setVisible(bool isVisible) const;
    static void playEffect(std::string_view name, const rt::Ref<rt::scene::Container>& parent, const Vec3& place,
                           double scale = 1);

    const rt::Ref<SceneBae> scene = rt::make<SceneBae>();
    const rt::Ref<CameraBase> camera = rt::make<CameraBase>();
    const rt::Ref<rt::scene::Container> pieces;
};

} // namespace game
