// Leave to draw, captures, and a window that has another size than the stage.
#include "runtime/app/Driver.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/Quad.h"

#include <GLES3/gl3.h>

using namespace rt;

namespace {

struct Diary : Counted
{
    void listen(EventDispatcher& to, const std::vector<Key>& events)
    {
        for (const Key& event : events)
            to.addEventListener(event, handler(this, [this](Event& heard) { text += heard.type.text() + " "; }));
    }
    std::string take() { return std::exchange(text, ""); }
    std::string text;
};

} // namespace

TEST(GpuStage, AnswersLaterAndDrawsLayersOnlyWhileItMay)
{
    Driver driver;
    Stage::instance().open({"", 100, 50, true});
    auto& gpu = GpuStage::instance();
    const auto diary = make<Diary>();
    diary->listen(gpu, {GpuStage::created, GpuStage::failed, GpuStage::disposed, GpuStage::recreated, GpuStage::frame});
    gpu.drawFrame();
    gpu.failNext(2);
    gpu.requestContext();
    EXPECT_EQ(diary->take(), "");
    driver.step();
    EXPECT_EQ(diary->take(), "failed ");
    gpu.requestContext();
    driver.step();
    EXPECT_FALSE(gpu.hasContext());
    gpu.requestContext();
    driver.step();
    EXPECT_EQ(diary->take(), "failed created ");

    gpu.drawFrame();
    gpu.visible = false;
    gpu.drawFrame();
    gpu.visible = true;
    EXPECT_EQ(diary->take(), "frame ");
    gpu.lose();
    gpu.drawFrame();
    EXPECT_EQ(gpu.capture()->pixel(5, 5), 0xFF000000);
    gpu.restore();
    EXPECT_EQ(diary->take(), "disposed recreated ");
    driver.loseGpu();
    driver.step();
    EXPECT_EQ(diary->take(), "disposed recreated ");
    EXPECT_TRUE(gpu.hasContext());

    const auto layer = make<Layer2D>(make<Sprite>(), gpu);
    diary->listen(*layer, {Layer2D::rootCreated});
    diary->listen(*layer->root(), {Node2D::added, Node2D::frame, Node2D::removed});
    layer->start();
    EXPECT_EQ(diary->take(), "added ");
    driver.step();
    layer->stop();
    driver.step();
    EXPECT_EQ(diary->take(), "rootCreated frame removed ");
}

TEST(GpuStage, CapturesWhatIsThereNowAndShrinksItEvenly)
{
    Driver driver;
    Stage::instance().open({"", 100, 50, true});
    auto& gpu = GpuStage::instance();
    gpu.requestContext();
    driver.step();
    gpu.color = 0x80FF0000; // the screen is opaque all the same
    const auto layer = make<Layer2D>(make<Sprite>(), gpu);
    layer->start();
    gpu.addEventListener(GpuStage::frame, handler(layer.get(), &Layer2D::render));
    for (int x = 1; x < 100; x += 2) { // every other column white
        const auto line = make<Quad>(1, 25, 0xFFFFFF);
        line->setX(x);
        layer->root()->addChild(line);
    }
    gpu.overlayRoot().addChild(make<Quad>(100, 50, 0x0000FF));

    const auto small = gpu.capture(0.1, 0.2);
    EXPECT_EQ(small->width(), 10);
    EXPECT_EQ(small->height(), 10);
    EXPECT_EQ(small->pixel(3, 2), 0xFFC08080); // half white, half of half red
    EXPECT_EQ(small->pixel(3, 8), 0xFF800000);
    layer->root()->setVisible(false);
    EXPECT_EQ(gpu.capture(0.1, 0.2, small), small);
    EXPECT_EQ(small->pixel(3, 2), 0xFF800000);
    EXPECT_EQ(gpu.capture(1, 1, small, true)->pixel(99, 49), 0xFF0000FF);
    EXPECT_EQ(small->width(), 10);
}

TEST(GpuStage, DrawsAlsoWhereTheCardCannotSmoothEdges)
{
    ::setenv("GRAPHICS_CARD", "1", 1);
    ::setenv("GALLIUM_DRIVER", "softpipe", 1); // which has one sample for each pixel
    Stage::instance().open({"", 100, 50, true});
    auto& gpu = GpuStage::instance();
    gpu.antiAlias = 2;
    gpu.overlayRoot().addChild(make<Quad>(100, 50, 0x0000FF));
    EXPECT_EQ(gpu.capture(1, 1, {}, true)->pixel(50, 25), 0xFF0000FF);
}

TEST(GpuStage, AnotherWindowShowsTheWholeStageBetweenBars)
{
    Driver driver;
    auto& stage = Stage::instance();
    stage.open({"", 400, 300, true});
    stage.setWindow(0, 0, 100, 50);
    stage.fix();
    stage.setWindow(0, 0, 200, 150);
    auto& gpu = GpuStage::instance();
    const auto quad = make<Quad>(50, 25, 0xFF0000);
    gpu.overlayRoot().addChild(make<Quad>(100, 50, 0x00FF00));
    gpu.overlayRoot().addChild(quad);
    gpu.drawFrame();
    gpu.drawFrame(); // present() may show one buffer while the other is read
    const auto pixel = [](int x, int y) {
        std::array<std::uint8_t, 4> color{};
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glReadPixels(x, 150 - 1 - y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, color.data());
        return color[0] << 16 | color[1] << 8 | color[2];
    };
    EXPECT_EQ(pixel(20, 20), 0);
    EXPECT_EQ(pixel(20, 26), 0xFF0000);
    EXPECT_EQ(pixel(20, 123), 0x00FF00);
    EXPECT_EQ(pixel(180, 26), 0x00FF00);
    EXPECT_EQ(pixel(180, 123), 0x00FF00);
    EXPECT_EQ(pixel(180, 130), 0);
}
