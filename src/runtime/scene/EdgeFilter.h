// Smooths the stairs at the edges of figures and other things, where a pixel has but one sample. Only their own pixels
// change, so the painted land keeps every one.
#pragma once

#include "runtime/scene/DrawList.h"
#include "runtime/scene/Program.h"

namespace rt::scene {

class EdgeFilter
{
public:
    static void mark(bool isThing); // the pixels that are drawn from now on
    static void stopMarking();

    void smooth(const View& view, const DrawList& list); // in the view's window, which is open
    void lose();

private:
    using Window = std::array<int, 4>; // left, bottom, width, height
    void copy(const Window& window, const Window& part);

    std::unique_ptr<Program> program_;
    std::uint32_t framebuffer_ = 0, copy_ = 0, noPoints_ = 0;
    int width_ = 0, height_ = 0; // of the copy
};

} // namespace rt::scene
