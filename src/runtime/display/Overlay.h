// What stands above all layers, from the first turn on: start-up dialogs, the splash, the hint over a video. It needs
// none of the game's textures, fonts and tables. Everything there is made of ordinary nodes:
//
//     const auto button = make<Box>(200, 60, 0xA03020, 10);
//     button->addEventListener(Input::click, handler(this, &Dialog::onConfirm));
//     Overlay::instance().root().addChild(button);
//
//     make<Image>(GpuTexture::fromBitmap(bitmap, "splash", "bgra", true))    setTexture() later keeps size and alpha
#pragma once

#include "runtime/app/Input.h"
#include "runtime/display/GpuStage.h"

namespace rt {

// A node that listens to "click" takes all presses on its rectangle, also at alpha 0. Others let them through.
class Overlay final : private PointerTaker
{
public:
    static Overlay& instance();
    Sprite& root() { return *root_; } // beneath the field in which the player types

private:
    friend Overlay& singleton<Overlay>();
    Overlay();

    bool takes(double x, double y) override;
    void pointer(PointerEvent& event) override;

    Ref<Sprite> root_ = make<Sprite>();
    Weak<Node2D> pressed_;
};

} // namespace rt
