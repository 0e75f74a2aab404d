#include "utils/CacheClass.h"

#include "runtime/scene/Pools.h"
#include "utils/ApplicationState.h"
#include "utils/DelayCall.h"
#include "utils/view/View.h"

namespace game {

namespace {

using namespace rt::scene;

struct WarmSurface
{
    int jointsPerPoint = 0;
    bool isBlended = false, isParticle = false;
};
constexpr WarmSurface warmSurfaces[] = {
    {},                    // the map's ground and cities
    {.isBlended = true},   // clouds and shadows
    {.jointsPerPoint = 3}, // flags and riders
    {.isBlended = true, .isParticle = true},
};

rt::Ref<Mesh> makeSkinned(Geometry::Data shape, int jointsPerPoint)
{
    for (std::size_t i = 0; i < 4 * shape.points(); ++i) {
        shape.joints.push_back(0);
        shape.weights.push_back(int(i % 4) < jointsPerPoint ? std::uint8_t(255 / jointsPerPoint) : 0);
    }
    const auto clips = rt::make<SkeletonAnimationSet>(jointsPerPoint);
    clips->add(rt::make<SkeletonClip>(SkeletonClip::Data{.name = "ready", .frames = 1, .poses = {}}));
    const auto animator = rt::make<SkeletonAnimator>(clips, rt::make<Skeleton>(std::vector<Skeleton::Joint>(1)));
    animator->play("ready");
    const auto mesh = rt::make<Mesh>(rt::make<Geometry>(std::move(shape)));
    mesh->setAnimator(animator);
    return mesh;
}

rt::Ref<Mesh> makeWarmMesh(const WarmSurface& surface)
{
    const auto plane = rt::make<PlaneGeometry>(1000, 1000, true);
    if (surface.jointsPerPoint) return makeSkinned(plane->data(), surface.jointsPerPoint);
    if (!surface.isParticle) return rt::make<Mesh>(plane);
    const auto mesh = rt::make<Mesh>(rt::make<ParticleGeometry>(*plane, 1));
    mesh->setAnimator(rt::make<ParticleAnimator>(rt::make<ParticleAnimationSet>()));
    mesh->particleAnimator()->update(1);
    return mesh;
}

// Into a corner, which the frame's own drawing covers afterwards. It leaves most of that free, as a large figure before
// a picture does: for those a software GPU needs two more programs.
void drawOnce(const WarmSurface& surface)
{
    const auto pixels = rt::make<rt::Bitmap>(2, 2, 0xFFFFFFFF);
    if (surface.isBlended) pixels->setPixel(0, 0, 0); // each kind of picture has a program of its own
    const auto material = rt::make<TextureMaterial>(
        rt::GpuTexture::fromBitmap(pixels, CacheClass::NAME, "bgra", false, rt::GpuTexture::Use::scene));
    material->alphaBlending = surface.isBlended;
    const auto mesh = makeWarmMesh(surface);
    mesh->setMaterial(material);
    mesh->drawStyle = "particle";

    const auto view = rt::make<rt::scene::View>();
    view->setWidth(10);
    view->setHeight(10);
    view->layeredView = true;
    view->camera()->setPosition({0, 0, -5000});
    view->scene()->addChild(mesh);
    view->render();
}

struct WarmUp : rt::Counted
{
    static WarmUp& instance() { return rt::singleton<WarmUp>(); }

    void enterCache()
    {
        const WarmSurface& surface = warmSurfaces[cacheStep++];
        if (game::View::context3DReady() && ApplicationState::activate()) drawOnce(surface);
    }

    bool isStarted = false;
    std::size_t cacheStep = 0;
};

} // namespace

void CacheClass::startCreateCache()
{
    auto& warmUp = WarmUp::instance();
    if (std::exchange(warmUp.isStarted, true)) return;
    DelayCall::addFrameEvtFun(NAME, rt::function(&warmUp, &WarmUp::enterCache), int(std::size(warmSurfaces)), 1);
}

bool CacheClass::createCache() { return WarmUp::instance().cacheStep == std::size(warmSurfaces); }

} // namespace game
