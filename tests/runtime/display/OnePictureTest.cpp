// What a software GPU draws as one picture looks as if it were drawn anew: while it rests, while it is moved under a
// clip, and in the very frame in which anything in it changes.
#include "runtime/app/Driver.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/Image.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/Quad.h"

#include <gtest/gtest.h>

using namespace rt;

namespace {

// Captures one scene twice in the same state, with kept pictures and drawn anew, and compares the
// two byte by byte. The scene is a scrolled list of cards, each drawn through drawWhole, and it is
// changed step by step between the comparisons. A second test counts the quads of a frame instead,
// to see that a calm tree shrinks to a few.
constexpr int width = 300, height = 200,
              shades = 6; // by which rounding may differ where many things show through each other

Ref<GpuTexture> disc(std::uint32_t rgb)
{
    const auto bitmap = make<Bitmap>(40, 40);
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 40; ++x) {
            // Opaque up to one pixel from the rim, then fading: at (0, 19) the distance is 19.51,
            // which leaves 0.49 and an alpha of 108 out of 220.
            const double inside = std::clamp(20 - std::hypot(x - 19.5, y - 19.5), 0.0, 1.0);
            bitmap->setPixel(x, y, std::uint32_t(inside * 220) << 24 | rgb);
        }
    return GpuTexture::fromBitmap(bitmap, "disc");
}

struct Card final : Sprite
{
    Card()
    {
        addChild(make<Quad>(60, 80, 0x604020));
        for (int i = 0; i < 3; ++i) {
            icons.push_back(make<Image>(disc(0x40A0F0)));
            icons.back()->moveTo(4.5 + i * 6, 3 + i * 10);
            addChild(icons.back());
        }
    }
    void draw(Renderer2D& renderer) override
    {
        // Naming Sprite::draw keeps the callback from entering this override again without end.
        renderer.drawWhole(*this, [&] { Sprite::draw(renderer); });
    }
    std::vector<Ref<Image>> icons;
};

// The largest difference of a single entry, not a sum. Both bitmaps must have the same size, since
// the index runs over the first alone.
int difference(const Bitmap& one, const Bitmap& other)
{
    int most = 0;
    for (std::size_t i = 0; i < one.pixels().size(); ++i)
        most = std::max(most, std::abs(one.pixels()[i] - other.pixels()[i]));
    return most;
}

} // namespace

TEST(OnePicture, LooksAsIfItWereDrawnAnew)
{
    Driver driver;
    Stage::instance().open({"", width, height, true});
    auto& gpu = GpuStage::instance();
    gpu.requestContext();
    driver.step();
    auto& root = gpu.overlayRoot();
    root.addChild(make<Quad>(width, height, 0x203040));
    for (int i = 0; i < 6; ++i) { // the frame of a window
        const auto line = make<Quad>(width, 6, 0xC0A060);
        line->setY(i * 7);
        line->setAlpha(0.5);
        root.addChild(line);
    }
    const auto list = make<Sprite>(), content = make<Sprite>();
    list->moveTo(20, 50);
    list->setClipRect(Rect{0, 0, 220, 100});
    list->addChild(content);
    root.addChild(list);
    std::vector<Ref<Card>> cards;
    for (int i = 0; i < 9; ++i) {
        cards.push_back(make<Card>());
        // The quarter pixel puts the cards off the pixel grid, where a kept picture could easily
        // come out blurred or shifted.
        cards.back()->moveTo(i % 3 * 70 + 0.25, i / 3 * 90);
        content->addChild(cards.back());
    }

    const auto expectSame = [&](const std::string& when) {
        const auto kept = gpu.capture(1, 1, {}, true);
        setenv("GRAPHICS_CARD", "1", 1); // with one everything is drawn anew
        const auto anew = gpu.capture(1, 1, {}, true);
        // The variable belongs to the whole process. Left set, it would make the next kept capture
        // be drawn anew as well, and the comparison would prove nothing.
        unsetenv("GRAPHICS_CARD");
        EXPECT_LE(difference(*kept, *anew), shades) << when;
    };
    for (int frame = 0; frame < 24; ++frame) {
        // Frames 0 to 12 rest; then the list climbs 7 a frame, to -77 in frame 23, where 3 pixels
        // of the first row are left in the clip.
        if (frame > 12) content->setY(-(frame - 12) * 7);
        expectSame(textOf("frame ", frame));
    }

    // Cards 3 to 5 are the second row, now at 90 - 77 = 13 and so wholly inside the clip, where a
    // stale picture would show.
    cards[3]->icons[1]->setAlpha(0.3);
    expectSame("faded");
    for (const std::uint32_t color : {0xF02020u, 0x20F020u, 0x2020F0u})
    { // the GPU gives each the name of the one before
        // Emptied in a loop of its own, so that the old textures are let go before disc makes the
        // new ones.
        for (const auto& icon : cards[4]->icons)
            icon->setTexture({});
        for (const auto& icon : cards[4]->icons)
            icon->setTexture(disc(color));
        expectSame(textOf("another picture ", color));
        expectSame("again");
    }
    const auto bitmap = make<Bitmap>(40, 40, 0xFFFFFF00);
    // Neither the node nor its texture object changes here, just the pixels within the texture.
    refCast<GpuTexture>(cards[5]->icons[0]->texture())->upload(*bitmap);
    expectSame("another content");

    gpu.lose();
    gpu.restore();
    expectSame("after a loss");
}

TEST(OnePicture, OfManyQuadsTakesOneCall)
{
    Driver driver;
    Stage::instance().open({"", width, height, true});
    auto& gpu = GpuStage::instance();
    const auto root = make<Sprite>();
    // Each quad is smaller than the one below it, from 50 down to 21, so none is hidden and all 30
    // count at first.
    for (int i = 0; i < 30; ++i)
        root->addChild(make<Quad>(50 - i, 50 - i, 0x102030 * std::uint32_t(i % 8)));
    const auto quadsOf = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            // Cleared before each frame, so the result is that of the last frame alone.
            gpu.renderer().figures = {};
            gpu.renderer().drawTree(*root, width, height);
        }
        return gpu.renderer().figures.quads;
    };
    gpu.requestContext();
    driver.step();
    EXPECT_EQ(quadsOf(1), 30);
    EXPECT_LE(quadsOf(30), 3);
    root->children()[15]->setX(7);
    EXPECT_LE(quadsOf(30), 3) << "what has changed is calm again";
}
