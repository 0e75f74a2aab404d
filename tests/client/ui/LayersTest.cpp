// The layers of the display: their order, what switches them off, and a GPU that refuses or forgets.
#include "runtime/display/Quad.h"
#include "runtime/scene/Mesh.h"
#include "runtime/scene/Shapes.h"
#include "tests/runtime/display/StoredPicture.h"
#include "utils/ApplicationState.h"
#include "utils/view/View.h"

#include <sys/wait.h>

#include "runtime/app/Driver.h"
#include "runtime/display/GpuStage.h"

using namespace game;

namespace {

struct Shell : rt::Counted
{
    Shell() { rt::Stage::instance().open({.width = 300, .height = 200, .hidden = true}); }
    void start() { View::init(rt::handler(this, &Shell::onReady), 300, 200); }
    void onReady(bool isReady) { answers += isReady ? "ready " : "refused "; }
    void onGpu(bool isReady) { answers += isReady ? "back " : "lost "; }
    static std::uint32_t colorAt(int x, int y) { return rt::GpuStage::instance().capture()->pixel(x, y) & 0xFFFFFF; }

    rt::Driver driver;
    std::string answers;
};

void addQuad(std::string_view layer, const rt::Rect& where, std::uint32_t color)
{
    const auto quad = rt::make<rt::Quad>(where.width, where.height, color);
    quad->moveTo(where.x, where.y);
    View::getContainByKey(layer)->addChild(quad);
}

void addBox(std::string_view layer, double x, double y, std::uint32_t color)
{
    const auto material = rt::make<rt::scene::ColorMaterial>(color);
    const auto box = rt::make<rt::scene::Mesh>(rt::scene::makeBox(1000, 1000, 10), material);
    box->setPosition({x, y, 0});
    View::getRenderByKey(layer)->scene()->addChild(box);
}

} // namespace

TEST(Layers, AreDrawnFromBackToFront)
{
    const auto shell = rt::make<Shell>();
    EXPECT_FALSE(View::getContainByKey("mapSprite"));
    shell->start();
    shell->start();
    EXPECT_FALSE(View::context3DReady());
    shell->driver.step(2);
    EXPECT_EQ(shell->answers, "ready ");
    EXPECT_TRUE(View::context3DReady());
    EXPECT_FALSE(View::getContainByKey("bottom3D"));
    EXPECT_FALSE(View::getContainByKey("nowhere"));
    EXPECT_EQ(Shell::colorAt(150, 100), 0x000000U);

    // Each covers part of the one below.
    addQuad("mapSprite", {20, 10, 200, 130}, 0x30506A);
    addBox("bottom3D", -300, 200, 0xB8860B);
    addQuad("bottomSprite", {110, 60, 90, 80}, 0x2E8B57);
    addBox("top3D", 600, -300, 0xB03030);
    addQuad("topSprite", {190, 110, 90, 70}, 0xF0E8D8);
    const auto picture = rt::GpuStage::instance().capture();
    rt::expectPicture(*picture, "tests/client/ui/pictures/layers.png");

    View::setRenderState("topSprite", false);
    EXPECT_FALSE(View::getRenderState("topSprite"));
    EXPECT_NE(Shell::colorAt(200, 120), 0xF0E8D8U);
    View::hideUI();
    View::hideUI();
    EXPECT_EQ(Shell::colorAt(30, 20), 0x000000U);
    EXPECT_FALSE(View::getContainByKey("mapSprite")->visible());
    EXPECT_TRUE(View::getContainByKey("topSprite")->visible()); // it is off already
    View::showUI();
    View::setRenderState("topSprite", true);
    EXPECT_TRUE(std::ranges::equal(picture->pixels(), rt::GpuStage::instance().capture()->pixels()));
}

TEST(Layers, TellWhenTheGpuForgetsAndWhenItIsBack)
{
    const auto shell = rt::make<Shell>();
    View::addContext3DStateChangeHandler(rt::handler(shell.get(), &Shell::onGpu));
    shell->start();
    shell->driver.step(2);
    addQuad("topSprite", {0, 0, 300, 200}, 0x2E8B57);
    EXPECT_EQ(std::exchange(shell->answers, {}), "ready ");

    rt::GpuStage::instance().lose();
    EXPECT_EQ(std::exchange(shell->answers, {}), "lost ");
    EXPECT_FALSE(View::context3DReady());
    rt::GpuStage::instance().restore();
    EXPECT_EQ(std::exchange(shell->answers, {}), "lost back ");
    EXPECT_TRUE(View::context3DReady());
    EXPECT_EQ(Shell::colorAt(150, 100), 0x2E8B57U);

    shell->driver.loseGpu(); // and back in the same turn
    shell->driver.step();
    EXPECT_EQ(shell->answers, "lost lost back ");
}

TEST(Layers, AGpuThatRefusesIsAskedSixTimes)
{
    for (const int refusals : {5, 6}) {
        // What the process does after its end cannot be asked, so a second one does it.
        const int run = fork();
        if (run == 0) {
            const auto shell = rt::make<Shell>();
            rt::GpuStage::instance().failNext(refusals);
            shell->start();
            const bool goesOn = shell->driver.step(10);
            EXPECT_EQ(shell->answers, refusals == 6 ? "refused " : "ready ");
            EXPECT_EQ(goesOn, refusals == 5);
            _exit(testing::Test::HasFailure());
        }
        int status = 1;
        waitpid(run, &status, 0);
        EXPECT_EQ(status, 0) << refusals;
    }
}

TEST(Layers, ARefusalInTheBackgroundWaitsForThePlayer)
{
    const auto shell = rt::make<Shell>();
    rt::GpuStage::instance().failNext(1);
    shell->start();
    shell->driver.minimise();
    shell->driver.step(5);
    EXPECT_EQ(shell->answers, "");
    shell->driver.restore();
    shell->driver.step(5);
    EXPECT_EQ(shell->answers, "ready ");
}
