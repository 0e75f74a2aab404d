// A display tree that stands on the stage and draws itself when it is asked to, between other layers and 3D views.
#pragma once

#include "runtime/display/GpuStage.h"

namespace rt {

class Layer2D final : public Counted, public EventDispatcher
{
public:
    Layer2D(const Ref<Sprite>& root, GpuStage& stage) : root_(root), stage_(stage) {}
    ~Layer2D() override { stop(); }

    static const Key rootCreated; // on a later turn after start()
    void start();                 // puts the root on the stage
    void stop();
    // Asked before the layers behind it are drawn. Its picture is fixed from then on, until it is rendered.
    bool hidesAllBehind();
    void render(); // neither clears nor presents
    const Ref<Sprite>& root() const { return root_; }

private:
    Ref<Sprite> root_;
    GpuStage& stage_;
    std::optional<Renderer2D::Sheet> sheet_;
};

} // namespace rt
