// Smooths the stairs at the edges of figures and other things, where a pixel has but one sample. Only their own pixels
// change, so the painted land keeps every one.
#pragma once

#include "runtime/display/GpuStage.h"
#include "runtime/scene/DrawList.h"
#include "runtime/scene/Program.h"

namespace rt::scene {

class EdgeFilter
{
public:
    struct Area // of the view, from -1 to 1
    {
        double left, bottom, right, top;
    };

    static constexpr int outlineBit = 0x80; // of the stencil, for the renderer; all others are the filter's

    static void mark(bool isThing); // the pixels that are drawn from now on
    static void stopMarking();

    // In the view's window, which is open. The areas hold all that was marked.
    void smooth(const View& view, std::span<const Area> areas);
    void lose();

    // Around the drawing of a view before a picture. Where its things take little room, as a general who introduces
    // himself, a software GPU draws them at twice their size, and each pixel becomes the mean of four: thin outlines
    // have no gaps then. The picture keeps every pixel.
    void enlarge(const View& view, const DrawList& list);
    void reduce();
    static inline bool mayEnlarge = true; // a short scene full of fire says no: it would begin and end with each burst

private:
    using Window = std::array<int, 4>; // left, bottom, width, height
    static std::vector<Window> partsOf(const Window& window, std::span<const Area> areas);
    void copy(const Window& window, const std::vector<Window>& parts);

    std::unique_ptr<Program> program_;
    std::uint32_t framebuffer_ = 0, copy_ = 0, noPoints_ = 0;
    int width_ = 0, height_ = 0; // of the copy
    GpuStage::Canvas large_;
    Window enlarged_{}; // the part of the target that is drawn there now
    int target_ = 0;
};

} // namespace rt::scene
