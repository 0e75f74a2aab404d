// The layers that everything is drawn in, from back to front: 2D ones, and views of 3D scenes between them. They are
// made once the GPU may be used, and stay for the whole run.
//
//     View::getContainByKey("topSprite")->addChild(window);
//     View::getRenderByKey("bottom3D")->scene()->addChild(army);
#pragma once

#include "basic/ApplicationConfigure.h"
#include "runtime/display/Sprite.h"
#include "runtime/scene/View.h"

namespace game {

class View
{
public:
    // Once. Answers true when every layer stands, or false when the GPU cannot be had: then the program ends.
    static void init(const rt::Handler<void(bool isReady)>& answer, int width, int height,
                     std::span<const LayerRow> layers = ApplicationConfigure::VIEWS);

    // --- One layer. Unknown names, and all before the layers stand, give none or false.
    static rt::Ref<rt::Sprite> getContainByKey(std::string_view key);     // the root of a 2D layer
    static rt::Ref<rt::scene::View> getRenderByKey(std::string_view key); // a 3D layer
    static void setRenderState(std::string_view key, bool isDrawn);
    static bool getRenderState(std::string_view key);

    // --- All of them. ApplicationState::stopsRendering also holds the drawing.
    static void hideUI(); // for a video, or a picture without the UI
    static void showUI();

    // --- What the GPU holds can be lost. Who has something there hears false, and true once it can be put back; the
    // first time that the GPU is ready is told to nobody.
    static bool context3DReady();
    using Listener = rt::Handler<void(bool isReady)>;
    static void addContext3DStateChangeHandler(const Listener& listener);
    static void dltContext3DStateChangeHandler(const Listener& listener);
};

} // namespace game
