// Figures move by their clips: joints, pictures and what counts as in view.
#include "tests/runtime/scene/Figure.h"
#include "tests/runtime/scene/Studio.h"

#include "runtime/app/Driver.h"
#include "runtime/scene/DrawList.h"
#include "runtime/scene/SpriteSheetAnimator.h"

using namespace rt;
using namespace rt::scene;

namespace {

struct Walker
{
    Walker()
    {
        for (const auto& clip : assets->clips)
            set->add(clip);
        mesh->setAnimator(animator);
        animator->autoUpdate = false;
        const std::uint32_t colors[] = {0xC04030, 0x406080, 0x507090, 0xE0E0F0};
        for (std::size_t i = 0; i < 4; ++i)
            mesh->subMeshes()[i]->material = make<ColorMaterial>(colors[i]);
    }
    Ref<Assets> assets = make<Assets>(writeModel(figure()));
    Ref<Mesh> mesh = assets->meshes[0];
    Ref<SkeletonAnimationSet> set = make<SkeletonAnimationSet>(4);
    Ref<SkeletonAnimator> animator = make<SkeletonAnimator>(set, assets->skeleton);
};

} // namespace

TEST(SceneSkeleton, JointsFollowTheClip)
{
    const Walker walker;
    auto& animator = *walker.animator;
    const int weapon = animator.indexOf("Bone_weapon_R");
    EXPECT_EQ(animator.indexOf("none"), -1);
    animator.play("unknown");
    animator.update(0);
    EXPECT_EQ(animator.poseJoints(), 0);
    animator.play("walk");
    EXPECT_EQ(animator.poseJoints(), 0);

    const struct
    {
        double time;
        bool smooth;
        double x;
    } cases[] = {{0, false, 0},        {66.67, false, 300}, {133.33, false, 600}, // the game's steps, a little short
                 {99, false, 300},     {100, true, 450},    {5000, true, 900},
                 {33.3333, true, 150}, {-50, false, 0},     {200.0001, false, 900}};
    for (const auto& [time, smooth, x] : cases) {
        animator.smooth = smooth;
        animator.update(time);
        const Vec3 place = animator.joint(weapon).position();
        EXPECT_NEAR(place.x, x + 30, 0.5) << time;
        EXPECT_NEAR(place.y, 140, 0.01);
    }
}

// Poses that were drawn before are copied while nothing but figures moves. A pane stands before one of them, another
// behind; a box passes, and then both leave.
TEST(SceneSkeleton, APoseThatComesAgainLooksAsWhenItWasDrawn)
{
    const Walker walker;
    const auto studio = make<Studio>(600, 200);
    auto& gpu = GpuStage::instance();
    const auto land = studio->add(make<PlaneGeometry>(9000, 9000, true), make<ColorMaterial>(0xB0B890), {0, -200, 0});
    land->renderLayer = DrawList::backdropLayer;
    const auto addPane = [&](std::uint32_t color, const Vec3& place) {
        const auto material = make<ColorMaterial>(color, 0.5);
        material->alphaBlending = true;
        return studio->add(makeBox(60, 60, 1), material, place);
    };
    addPane(0x4060C0, {320, 110, -200});
    const Ref<Mesh> leaving[] = {addPane(0xC06040, {640, 60, 150}),
                                 studio->add(makeBox(30, 60, 30), make<ColorMaterial>(0x30A030), {})};
    studio->view->scene()->addChild(walker.mesh);
    studio->view->camera()->setPosition({450, 300, -700});
    studio->view->camera()->lookAt({450, 60, 0});
    walker.animator->play("walk");
    const auto shoot = [&](int frame) {
        walker.animator->update(frame % 4 * 66.67);
        leaving[1]->setPosition({900 - frame * 40.0, 20, -90});
        for (const auto& mesh : leaving)
            mesh->setVisible(frame < 24);
        return studio->shoot();
    };
    std::vector<Ref<Bitmap>> pictures;
    for (int frame = 0; frame < 36; ++frame)
        pictures.push_back(shoot(frame));
    for (int frame = 2; frame < 36; ++frame) {
        gpu.lose(); // and with it all that was kept
        gpu.restore();
        shoot(frame); // the land is kept at its second showing, the figure at the third
        shoot(frame);
        EXPECT_TRUE(std::ranges::equal(shoot(frame)->pixels(), pictures[std::size_t(frame)]->pixels())) << frame;
        for (int again = 0; again < 2; ++again) { // at first into a canvas, if nothing in it needs one
            gpu.drawFrame();
            EXPECT_EQ(othersInWindow(*pictures[std::size_t(frame)]), 0) << frame;
        }
    }
}

TEST(SceneSkeleton, WalksThroughThePicture)
{
    const Walker walker;
    const auto studio = make<Studio>(600, 200);
    studio->view->scene()->addChild(walker.mesh);
    const auto& camera = *studio->view->camera();
    studio->view->camera()->setPosition({900, 110, -500});
    EXPECT_FALSE(walker.mesh->isInView(camera.frustumPlanes())); // the bind pose stands far to the left
    walker.animator->play("walk");
    walker.animator->update(200);
    EXPECT_TRUE(walker.mesh->isInView(camera.frustumPlanes()));
    const auto picture = studio->shoot();
    const Vec3 trunk = studio->view->project({900, 150, -30}), foot = studio->view->project({900 + 45, 30, -20});
    EXPECT_EQ(picture->pixel(int(trunk.x), int(trunk.y)), 0xFFC04030);
    EXPECT_NE(picture->pixel(int(foot.x), int(foot.y)), 0xFF303848);
    EXPECT_NEAR(walker.mesh->bounds().max.x, 35, 0.001);

    // A clone shares the geometry and the clips but moves by itself.
    const auto second = refCast<Mesh>(walker.mesh->clone());
    second->skeletonAnimator()->autoUpdate = false;
    second->skeletonAnimator()->play("walk");
    second->skeletonAnimator()->update(133.33);
    studio->view->scene()->addChild(second);
    const auto both = studio->shoot("walkers");
    const Vec3 other = studio->view->project({600, 150, -30});
    EXPECT_EQ(both->pixel(int(trunk.x), int(trunk.y)), 0xFFC04030);
    EXPECT_EQ(both->pixel(int(other.x), int(other.y)), 0xFFC04030);
}

TEST(SceneSkeleton, StartedAnimatorsAreSteppedEachFrame)
{
    Driver driver;
    const Walker walker;
    auto& animator = *walker.animator;
    animator.autoUpdate = true;
    int starts = 0;
    animator.addEventListener(Animator::started, handler(&animator, [&] { ++starts; }));
    animator.play("walk");
    animator.start();
    EXPECT_EQ(starts, 1);
    driver.step(2);
    EXPECT_NEAR(animator.joint(0).position().x, 600, 1);
    animator.stop();
    driver.step(1);
    EXPECT_NEAR(animator.joint(0).position().x, 600, 1);
    animator.setPlaySpeed(-1);
    animator.start();
    driver.step(1);
    EXPECT_NEAR(animator.joint(0).position().x, 300, 1);

    const auto sheet = make<SpriteSheet>(SpriteSheet::Data{{}, {{"run", {{0, 0, 0.5, 1}, {0.5, 0, 0.5, 1}}}}});
    const auto flat = make<SpriteSheetAnimator>(sheet);
    walker.mesh->setAnimator(flat);
    flat->play("run");
    driver.step(1);
    EXPECT_EQ(walker.mesh->uvRect.x, 0.5);
    driver.step(1);
    EXPECT_EQ(walker.mesh->uvRect.x, 0);
    flat->gotoAndStop(2);
    driver.step(1);
    EXPECT_EQ(walker.mesh->uvRect.x, 0.5);
}
