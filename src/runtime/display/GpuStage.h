// The GPU's side of the stage: one drawing a frame, captures, and the loss and return of the GPU's memory.
//
// Whoever draws sets every GL state it needs and trusts none. The picture has one GL pixel for each stage pixel; GL
// counts rows from the bottom, so a rectangle begins at height() - rect.bottom().
#pragma once

#include "runtime/display/Renderer2D.h"
#include "runtime/display/Sprite.h"

namespace rt {

class GpuStage final : public Counted, public EventDispatcher
{
public:
    static GpuStage& instance();

    // The window brings the context. What is requested here is leave to draw the layers; the answer comes on a later
    // turn.
    static const Key created, failed;
    void requestContext();
    void failNext(int requests);                    // for tests of what follows
    bool hasContext() const { return hasContext_; } // leave was given once
    std::string driver() const;                     // "Disposed" while the context is lost
    bool isSoftware();                              // the processor does its work
    // The order of a pixel's bytes, for glTexImage2D. Such a GPU draws a picture in half the time where blue comes
    // first.
    std::uint32_t pixelOrder();
    // And it copies a picture in a fiftieth of the time where that lies in memory as the window does, with its highest
    // row first. Turns to that order what is drawn into the framebuffer that is bound.
    void turnRows();
    bool hasTurnedRows(); // else the lowest comes first

    // The layers draw now, back to front, into the bound framebuffer; also for captures, so no time may pass here.
    static const Key frame;
    // With the scissor's box, in stage pixels. Layers set it here, since a frozen picture is drawn smaller. What needs
    // no depth buffer is drawn without one, and for what covers the whole picture that is not cleared.
    void setViewport(int left, int bottom, int width, int height, bool withDepth, bool coversAll = false);
    // One colour over all that was drawn. Whoever draws next draws on it, unless he covers that too.
    void coverWith(std::uint32_t color);
    std::optional<std::uint32_t> plainColor() const;  // ARGB of the whole picture, while nobody has drawn on it
    double paintScale() const { return paintScale_; } // of the picture that is painted now

    // Disposed: every GL object is gone; delete your own, the calls are still allowed. Recreated: programs, glyph pages
    // and the textures that keep their pixels are back.
    static const Key disposed, recreated;
    void lose();
    void restore();
    static bool isLive(); // GL can be called, and what is made now lasts

    std::uint32_t color = 0; // ARGB, what the picture is cleared to from the first request on
    int antiAlias = 1;       // samples; always 1 without a graphics card, where smoothing costs more than it gives
    bool visible = true;     // false: the layers are not drawn, the overlay still is
    int width() const;       // of the picture: those of the stage until others are set
    int height() const;
    void setSize(int width, int height);

    Sprite& overlayRoot() { return *overlay_; }   // above all layers, from the start, without any of the game's files
    Sprite& underlayRoot() { return *underlay_; } // beneath all layers, also while those are hidden: films
    Renderer2D& renderer() { return renderer_; }

    // Draws the stage as it is now and gives it at a scale, opaque as on the screen. A bitmap of the right size is used
    // again.
    Ref<Bitmap> capture(double scaleX = 1, double scaleY = 1, const Ref<Bitmap>& reuse = {}, bool withOverlay = false);
    // The same without the overlay, for a picture that is only shown: it never leaves the GPU, so it costs about
    // a frame. None while the context is lost; it does not come back after a loss.
    Ref<GpuTexture> freeze(double scale, std::string name);
    // What the window is to show now, drawn small from the start: rough, but in a fraction of the time. None while the
    // last frame stays there.
    Ref<Bitmap> sketch(double scale);

    void drawFrame();                           // into the window
    bool isDrawing() const { return painted_; } // then what is asked for is needed at once
    // Other screens have opened. The last frame stays in the window until all that is seen of them has its pictures,
    // but not longer than a second.
    void awaitPictures();
    // Something else is about to show, and what lies beneath would only flash up. The last frame stays for that long at
    // most; 0 ends it.
    void keepFrame(int ms);

    // A picture outside of the window.
    struct Canvas
    {
        std::uint32_t flat = 0, deep = 0;   // framebuffers of the same pixels; only the second has a depth buffer
        std::uint32_t color = 0, depth = 0; // with one sample the colours are a texture
        int width = 0, height = 0, samples = 0;
        void fit(int width, int height, int samples);
        void free();
    };

private:
    friend GpuStage& singleton<GpuStage>();
    friend class Layer2D;
    GpuStage();

    bool prepare();
    void answerRequest();
    void renew();
    void sendFrame();
    void bind(bool withDepth);
    void bindWindow();
    std::uint32_t colorBehind() const;
    void clear() const;
    void paint(const Canvas& canvas, bool withOverlay);
    Canvas& paintCanvas(bool withOverlay);
    Canvas& paintWindow();
    void paintSmall(double scale, bool withOverlay);
    bool keepsFrame() const;
    bool isIncomplete();

    Renderer2D renderer_;
    Ref<Sprite> overlay_ = make<Sprite>(), underlay_ = make<Sprite>();
    std::vector<Ref<Sprite>> roots_; // all that stands on the stage, back to front
    Canvas canvas_, resolved_, small_;
    const Canvas* painted_ = nullptr; // now
    double paintScale_ = 1;
    int width_ = 0, height_ = 0, failures_ = 0;
    std::int64_t awaitsUntil_ = 0, keepsUntil_ = 0; // ms
    bool isRequested_ = false, hasContext_ = false, isLost_ = false;
    std::optional<std::uint32_t> cover_;    // instead of "color"
    bool isCleared_ = false;                // the picture that is painted now: by the first layer that is drawn
    int deepDrawings_ = 0, deepBefore_ = 0; // those with a depth buffer: in this picture, and in the last window's
    bool isForWindow_ = false, isOnWindow_ = false, isLate_ = false; // this picture; its rest; another deep one came
    std::optional<bool> isSoftware_;
};

} // namespace rt
