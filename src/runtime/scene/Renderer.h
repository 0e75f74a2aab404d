// Draws views with the GPU.
#pragma once

#include "runtime/scene/EdgeFilter.h"
#include "runtime/scene/KeptPoses.h"
#include "runtime/scene/KeptScenery.h"
#include "runtime/scene/Program.h"
#include "runtime/scene/ShadowMap.h"
#include "runtime/scene/SurfaceShader.h"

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
    using Look = SurfaceShader::Look;

    void prepare();
    void lose();
    void openWindow(const View& view);
    void closeWindow();
    static void limitTo(const Rect& part);
    void upload(DrawList& list);

    void drawShadows(View& view);
    void drawBackdrop();
    void drawScenery();
    void drawSolid(const std::vector<Item>& items);
    void drawSilhouettes();
    void drawSeeThrough(const std::vector<Item>& items);
    void layDepth(const std::vector<Item>& items, std::size_t first);
    void drawBounds();

    void leaveOutUnseen();
    void findPoses();
    void locate(const Item& item);
    static GeometryBuffers& buffersOf(const Mesh& mesh);
    void mark(const Item& item);
    void noteEdges(const Item& item);
    void drawItem(const DrawList& list, const Item& item, Look look);
    void bindPoints(const DrawList& list, const Item& item);
    void bindTexture(int unit, const Ref<Texture>& texture, std::uint32_t sampler);
    void writeColors(Program& program, const Material& material, Look look);
    void writeLights(Program& program, const Material& material);

    DrawList list_, casters_;
    View* view_ = nullptr;
    Vec3 eye_;
    glm::vec2 outline_{0}; // how far aside a surface is drawn, as a share of the view
    KeptPicture backdrop_{KeptPicture::flat};
    KeptScenery scenery_;
    KeptPoses poses_;
    bool hasBackdrop_ = false, hasPoses_ = false; // there are kept pictures of this view
    bool isFlat_ = false;                         // they show all that is solid in it
    ShadowMap shadowMap_;
    EdgeFilter edges_;
    std::vector<EdgeFilter::Area> marked_; // where there are things with edges
    std::uint32_t lastMarked_ = DrawList::none;
    const DirectionalLight* shadowLight_ = nullptr;                      // whose shadows are in the map
    std::unordered_map<std::string, std::unique_ptr<Program>> programs_; // by what they can do
    std::array<std::uint32_t, 4> samplers_{};                            // smooth + 2 * repeat
    std::uint32_t joints_ = 0, boxArray_ = 0, boxPoints_ = 0, particleArray_ = 0, particlePoints_ = 0;
};

} // namespace rt::scene
