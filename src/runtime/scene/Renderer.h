// Draws views with the GPU.
#pragma once

#include "runtime/scene/DrawList.h"
#include "runtime/scene/Program.h"

namespace rt::scene {

class Renderer final : public Counted
{
public:
    static Renderer& instance();
    void draw(View& view); // into the framebuffer that is bound

private:
    friend Renderer& singleton<Renderer>();
    Renderer();
    using Item = DrawList::Item;

    void prepare();
    void lose();
    void openWindow(const View& view);
    void closeWindow();
    void uploadJoints();
    void uploadParticles();
    void bindPoints(const Item& item);
    void drawSolid();
    void drawSeeThrough();
    void layDepth(std::size_t first);
    void drawItem(const Item& item);
    void drawBounds();
    Program& programFor(const Item& item);

    DrawList list_;
    const View* view_ = nullptr;
    std::map<std::string, std::unique_ptr<Program>> programs_; // by what they can do
    std::array<std::uint32_t, 4> samplers_{};                  // smooth + 2 * repeat
    std::uint32_t joints_ = 0, boxArray_ = 0, boxPoints_ = 0, particleArray_ = 0, particlePoints_ = 0;
};

} // namespace rt::scene
