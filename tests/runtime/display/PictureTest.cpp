// What the player sees: layers, clips, masks and all kinds of nodes in one picture, also after the GPU lost everything.
#include "StoredPicture.h"

#include "runtime/app/Driver.h"
#include "runtime/display/Box.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/NineSlice.h"
#include "runtime/display/Quad.h"
#include "runtime/display/Sprite.h"
#include "runtime/display/TextField.h"
#include "runtime/value/Random.h"

#include <GLES3/gl3.h>

using namespace rt;

namespace {

// Draws scenes through GpuStage and checks them in three ways: against a stored picture, against
// pixels gained in another way, and by the calls and quads that the renderer counts. The textures
// come from small functions that compute each pixel, so that the tests need no picture files for
// their input. Figures are cleared right before the drawing they are to measure. The path is
// relative, so the tests have to be started in the directory that holds it.
const std::filesystem::path pictures = "tests/runtime/display/pictures";

using Paint = std::function<std::uint32_t(int x, int y)>;

// Calls the function once per pixel, and expects the alpha in the top byte of its result.
Ref<GpuTexture> paint(int width, int height, const Paint& pixel)
{
    const auto bitmap = make<Bitmap>(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            bitmap->setPixel(x, y, pixel(x, y));
    return GpuTexture::fromBitmap(bitmap, "test", "bgra", true);
}

// Turns a distance to an outline, positive inside, into coverage: 0.5 on the outline itself, 0
// from half a pixel outside and 1 from half a pixel inside.
double edge(double inside) { return std::clamp(inside + 0.5, 0.0, 1.0); }
// The colour must come with an empty top byte, since the alpha is joined to it by an or.
std::uint32_t withAlpha(std::uint32_t rgb, double alpha) { return std::uint32_t(std::lround(alpha * 255)) << 24 | rgb; }

// 32 x 32: a frame with a red corner at its top left, so that a mirrored one can be told.
std::uint32_t framePixel(int x, int y)
{
    const double toEdge = std::min({x, y, 31 - x, 31 - y});
    // Distance to the outline with corners of radius 10. In the very corner it is 10 - 13.4 =
    // -3.4, hence transparent; in the middle of a side, at (15, 0), it is 0.5, hence opaque.
    const double fromCorner =
        10 - std::hypot(std::max(9.5 - std::min(x, 31 - x), 0.0), std::max(9.5 - std::min(y, 31 - y), 0.0));
    const std::uint32_t color = x < 10 && y < 10 ? 0xC03020 : std::min(toEdge, fromCorner) < 3 ? 0xE0B040 : 0x304860;
    return withAlpha(color, edge(fromCorner));
}
// Black throughout, so the disc is told by its alpha alone. The outermost rows and columns are
// fully transparent.
std::uint32_t discPixel(int x, int y) { return withAlpha(0, edge(15 - std::hypot(x - 15.5, y - 15.5))); }
std::uint32_t patternPixel(int x, int y)
{
    // Squares of 4 pixels, with one lighter corner per tile that shows where each repetition
    // begins and which way up it is.
    return x + y < 12 ? 0xFF705030 : (x / 4 + y / 4) % 2 ? 0xFF503820 : 0xFF604428;
}
std::uint32_t iconPixel(int x, int y)
{
    // Good for 0 to 63: there 63 * 4 = 252 still fits into a byte, while a y of 64 would spill
    // into the red.
    return 0xFF000000 | std::uint32_t(x * 4) << 16 | std::uint32_t(y * 4) << 8 | 0x60;
}

// Leaves GL in a state that would ruin whatever trusts it.
struct Foreigner : Counted
{
    void draw()
    {
        // The clears come before the colour mask is set, because glClear obeys both the scissor
        // and the mask.
        glEnable(GL_SCISSOR_TEST);
        glScissor(40, 90, 280, 130);
        glClear(GL_DEPTH_BUFFER_BIT);
        glClearColor(0.2F, 0.5F, 0.3F, 1);
        glScissor(60, 100, 100, 60);
        glClear(GL_COLOR_BUFFER_BIT);
        // Almost each setting from here on is enough to spoil what follows: GL_NEVER fails the
        // depth test wherever there is a depth buffer, culling both sides drops every triangle,
        // and two GL_ZERO factors turn what is blended black.
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(GL_NEVER);
        glEnable(GL_CULL_FACE);
        glCullFace(GL_FRONT_AND_BACK);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ZERO, GL_ZERO);
        glBlendEquation(GL_FUNC_REVERSE_SUBTRACT);
        glColorMask(GL_FALSE, GL_TRUE, GL_FALSE, GL_TRUE);
        glViewport(3, 3, 5, 5);
        glActiveTexture(GL_TEXTURE1);
    }
};

Ref<TextField> words(double size)
{
    // Made without a size; the automatic one set next gives it its extent.
    const auto field = make<TextField>(0, 0, "攻城<#ff6040>略地</#>", "", size, 0xFFFFFF);
    field->setAutoSize(true);
    return field;
}

// A stage of this size with its font.
void open(int width, int height)
{
    Stage::instance().open({"", width, height, true});
    FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
}

// The whole scene: two layers with foreign GL calls between them and a box on the overlay. It
// draws itself whenever GpuStage sends its frame event, so it has to be made before the frame that
// is captured.
struct Show : Counted
{
    Show()
    {
        gpu.addEventListener(GpuStage::frame, handler(this, &Show::drawLayers));
        bottom->start();
        top->start();
        fillBottom();
        fillTop();
        const auto box = make<Box>(80, 44, 0x2060C0, 12);
        // Widened after it was made for 80, so the box must follow a later change of its size.
        box->setWidth(120);
        box->moveTo(220, 340);
        box->setAlpha(0.8);
        gpu.overlayRoot().addChild(box);
    }
    void drawLayers()
    {
        bottom->render();
        // Between the two layers on purpose: the upper one has to set up the GL state it needs by
        // itself.
        foreigner->draw();
        top->render();
    }

    void fillBottom()
    {
        auto& root = *bottom->root();
        const auto pattern = paint(16, 16, patternPixel);
        pattern->setRepeat(true);
        const auto ground = make<Image>(pattern);
        ground->setWidth(360);
        ground->setHeight(400);
        // Texture coordinates count in tiles: 360 / 16 = 22.5 across and 400 / 16 = 25 down keep
        // the pattern at its own size. Beyond 1 they need the repetition set above.
        ground->setCorner(1, 360 / 16.0, 0);
        ground->setCorner(2, 0, 400 / 16.0);
        ground->setCorner(3, 360 / 16.0, 400 / 16.0);
        root.addChild(ground);
    }

    void fillTop()
    {
        auto& root = *top->root();
        const auto frame = paint(32, 32, framePixel), icon = paint(64, 64, iconPixel);
        for (const double width : {150, -150}) {
            const auto slice = make<NineSlice>(frame, Rect{10, 10, 12, 12});
            slice->setWidth(width);
            slice->setHeight(70);
            // A negative width extends to the left, so the mirrored one covers x = 190 to 340 and
            // has its red corner on the right.
            slice->moveTo(width > 0 ? 20 : 340, 20);
            root.addChild(slice);
        }
        const auto small = make<NineSlice>(frame, Rect{10, 10, 12, 12}); // smaller than its corners
        small->setWidth(15);
        small->setHeight(12);
        small->moveTo(172, 40);
        root.addChild(small);
        // Of the 22 rows, 10 + 12 are taken by the top and the middle, so there is no lower
        // border. Its width of 10 is less than the two corners, 10 each.
        const auto tab = make<NineSlice>(frame->cut({0, 0, 32, 22}), Rect{10, 10, 12, 12}); // narrower than they are
        tab->setWidth(10);
        tab->setHeight(40);
        tab->setScaleX(2);
        tab->setScaleY(2);
        tab->moveTo(316, 100);
        root.addChild(tab);

        // Two icons under one mask image, the second turned and cut by a clip as well.
        const auto mask = make<Image>(paint(32, 32, discPixel));
        for (const double size : {70, 44}) {
            const auto holder = make<Sprite>();
            holder->addChild(make<Image>(icon));
            holder->children()[0]->setWidth(size);
            holder->children()[0]->setHeight(size);
            // Sized to the content before each setMask, so that the disc spans the whole icon.
            mask->setWidth(size);
            mask->setHeight(size);
            holder->setMask(mask.get());
            holder->moveTo(size == 70 ? 20 : 130, 110);
            if (size == 44) {
                holder->setRotation(0.5);
                holder->setClipRect(Rect{0, 0, 44, 30.5});
            }
            root.addChild(holder);
        }

        // A clip inside a clip, with turned content.
        const auto outer = make<Sprite>(), inner = make<Sprite>();
        outer->moveTo(200, 110);
        outer->setClipRect(Rect{0, 0, 90, 70});
        // Moved by 20, this clip begins at the left edge of the outer one. What remains of both is
        // x from 0 to 90 and y from 10.5 to 70; the enormous width tries the arithmetic.
        inner->setClipRect(Rect{-20, 10.5, 1e9, 200});
        inner->moveTo(20, 0);
        outer->addChild(make<Quad>(500, 500, 0x203040));
        outer->addChild(inner);
        const auto turned = make<Image>(icon);
        turned->setRotation(0.6);
        turned->setScaleX(1.3);
        turned->moveTo(20, -10);
        inner->addChild(turned);
        root.addChild(outer);

        // A faded group whose parts show through each other, and its black shadow.
        for (const bool isShadow : {true, false}) {
            const auto group = make<Sprite>();
            // The shadow comes first and 8 pixels further right and down, so that the coloured
            // group lies over it.
            group->moveTo(isShadow ? 28 : 20, isShadow ? 218 : 210);
            group->setAlpha(0.6);
            if (isShadow) group->setTint(0);
            // The parts are 64 wide and 30 apart, so they share a strip of 34 pixels in which the
            // fading of the group shows.
            for (const double x : {0, 30}) {
                const auto part = make<Image>(icon);
                part->setX(x);
                part->setColor(x > 0 ? 0xFF80FF : 0xFFFFFF);
                group->addChild(part);
            }
            root.addChild(group);
        }

        for (const double scale : {1, 2}) {
            const auto text = words(20);
            text->setScaleX(scale);
            text->setScaleY(scale);
            // Fractions of a pixel, at which letters would blur if they were not placed with care.
            text->moveTo(170.4, 190.6 + scale * 20);
            root.addChild(text);
        }
    }

    // Declared before the layers, whose initializers use it: members are made in the order of
    // their declaration.
    GpuStage& gpu = GpuStage::instance();
    Ref<Layer2D> bottom = make<Layer2D>(make<Sprite>(), gpu), top = make<Layer2D>(make<Sprite>(), gpu);
    Ref<Foreigner> foreigner = make<Foreigner>();
};

} // namespace

TEST(Picture2D, AllKindsOfNodesAlsoAfterALossOfTheContext)
{
    Driver driver;
    open(360, 400);
    auto& gpu = GpuStage::instance();
    gpu.requestContext();
    gpu.color = 0xFF102030;
    driver.step();
    ASSERT_TRUE(gpu.hasContext());
    const auto show = make<Show>();
    gpu.drawFrame(); // the GPU may round the very first one otherwise

    const auto before = gpu.capture(1, 1, {}, true);
    expectPicture(*before, pictures / "layers.png");
    gpu.lose();
    EXPECT_EQ(gpu.driver(), "Disposed");
    // Made while there is no context, so its pixels have to wait for the restored one.
    const auto meanwhile = paint(4, 4, patternPixel);
    gpu.drawFrame();
    gpu.restore();
    const auto after = gpu.capture(1, 1, {}, true);
    // Without any tolerance, unlike the stored picture: both captures come from the same machine.
    EXPECT_TRUE(std::ranges::equal(before->pixels(), after->pixels()));
    EXPECT_TRUE(meanwhile->isDataUploaded());
    // GL keeps an error until it is asked for, so this also speaks for calls made long before.
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
}

TEST(Picture2D, QuadsOfOnePictureShareACallAndWhatCannotBeSeenHasNone)
{
    Driver driver;
    open(200, 100);
    auto& gpu = GpuStage::instance();
    auto& root = gpu.overlayRoot();
    const auto atlas = paint(32, 32, framePixel), other = paint(32, 32, discPixel);
    const auto add = [](Sprite& to, const Ref<Texture>& texture) {
        const auto image = make<Image>(texture);
        to.addChild(image);
        return image;
    };

    add(root, atlas);
    add(root, atlas->cut({3, 3, 9, 9}))->setRotation(0.1);
    root.addChild(words(12));
    const auto mask = make<Image>(other);
    for (int i = 0; i < 3; ++i) {
        const auto icon = make<Sprite>();
        icon->moveTo(i * 40, 50);
        // Each icon gets a mask of another size, 20 to 22, and still the three have to fit into
        // one call.
        mask->setWidth(20 + i);
        icon->setMask(mask.get());
        add(*icon, atlas);
        root.addChild(icon);
    }
    for (int i = 0; i < 4; ++i)
        root.addChild(make<Quad>(5, 5, 0xFF0000U + std::uint32_t(i)));

    // Five ways of not being seen: hidden, an alpha below 0, beginning exactly at the right edge
    // of the stage, no width, and a clip without width. They use another picture, so drawing one
    // would show in the figures.
    add(root, other)->setVisible(false);
    add(root, other)->setAlpha(-0.5);
    add(root, other)->setX(200);
    add(root, other)->setWidth(0);
    const auto closed = make<Sprite>();
    closed->setClipRect(Rect{5, 5, 0, 10});
    add(*closed, other);
    root.addChild(closed);

    gpu.renderer().figures = {};
    gpu.drawFrame();
    EXPECT_EQ(gpu.renderer().figures.calls, 4); // pictures, letters, masked pictures, plain quads
    // Two images, four letters, three masked icons and four plain quads, 13 in all.
    EXPECT_EQ(gpu.renderer().figures.quads, 2 + 4 + 3 + 4);
}

TEST(Picture2D, WhatOpaquePicturesHideIsLeftOutAndNothingElse)
{
    Driver driver;
    open(500, 400);
    auto& gpu = GpuStage::instance();
    const auto layer = make<Layer2D>(make<Sprite>(), gpu);
    const auto shot = [&](int seed, bool isKnownAsOpaque) {
        // The images are cut from the upper 64 rows, which are the same in both cases. Clear rows
        // from 70 on merely make the texture as a whole not opaque, so that one of the two
        // captures may leave nothing out.
        const auto texture =
            paint(64, 80, [&](int x, int y) { return y < 70 || isKnownAsOpaque ? iconPixel(x, y % 64) : 0; });
        gpu.overlayRoot().removeAll();
        // The same seed gives both captures the same places and sizes.
        seedRandom(std::uint32_t(seed));
        for (int i = 0; i < 12; ++i) {
            const auto image = make<Image>(texture->cut({0, 0, 64, 64}, {}, i % 2));
            // Thirds of a pixel let edges cover pixels in part, where what lies below still shows
            // and must not be left out.
            image->moveTo(randomIndex(1200) / 3.0 - 50, randomIndex(900) / 3.0 - 50);
            image->setScaleX(0.5 + randomIndex(7));
            image->setScaleY(0.5 + randomIndex(6));
            // Turned and faded images are mixed in, since neither hides the full rectangle around
            // it.
            if (i % 4 == 1) image->setRotation(0.3);
            if (i % 5 == 2) image->setAlpha(0.5);
            gpu.overlayRoot().addChild(image);
        }
        return gpu.capture(1, 1, {}, true);
    };
    for (int seed = 0; seed < 20; ++seed) {
        const auto whole = shot(seed, false), spared = shot(seed, true);
        const auto isNear = [](int one, int other) { return std::abs(one - other) <= 2; };
        EXPECT_TRUE(std::ranges::equal(whole->pixels(), spared->pixels(), isNear)) << seed;
    }

    const auto ground = make<Quad>(500, 400, 0x304860);
    layer->root()->addChild(make<Image>(paint(64, 64, iconPixel)));
    layer->root()->addChild(ground);
    gpu.renderer().figures = {};
    EXPECT_TRUE(layer->hidesAllBehind());
    layer->render();
    // The ground was added last and covers the stage, so the image below it costs no call.
    EXPECT_EQ(gpu.renderer().figures.calls, 1);
    // One pixel to the right leaves the first column open.
    ground->setX(1);
    EXPECT_FALSE(layer->hidesAllBehind());
    ground->setX(0);
    ground->setAlpha(0.9);
    EXPECT_FALSE(layer->hidesAllBehind());
}

TEST(Picture2D, QuadsThatShareCallsStillHideWhatIsBelowThem)
{
    Driver driver;
    constexpr int width = 200, height = 100;
    open(width, height);
    auto& gpu = GpuStage::instance();
    auto& root = gpu.overlayRoot();
    constexpr std::array solid{0xFF803010, 0xFF108030, 0xFF301080};
    std::vector<Ref<Texture>> textures; // each a part of a picture of its own
    // The part from 2 to 5 lies within the solid half, so it is opaque although its picture is
    // not.
    for (const std::uint32_t color : solid)
        textures.push_back(paint(16, 8, [=](int x, int) { return x < 8 ? color : 0; })->cut({2, 2, 4, 4}));
    seedRandom(5);
    Bitmap wanted(width, height, 0xFF000000);
    for (int i = 0; i < 400; ++i) {
        const int x = randomIndex(width - 20), y = randomIndex(height - 20);
        // Whole pixels, so no edge is blended and the result can be compared exactly.
        const int right = x + 1 + randomIndex(20), bottom = y + 1 + randomIndex(20);
        const auto kind = std::size_t(randomIndex(4));
        // Each plain quad has a colour of its own, so two of them in the wrong order would be
        // noticed.
        const std::uint32_t color = kind < 3 ? solid[kind] : 0xFFFFFFFF - std::uint32_t(i);
        const Ref<Node2D> node = kind < 3 ? Ref<Node2D>(make<Image>(textures[kind])) : make<Quad>(1, 1, color);
        node->moveTo(x, y);
        node->setWidth(right - x);
        node->setHeight(bottom - y);
        root.addChild(node);
        // Painted in the order in which the nodes are added, so later ones cover earlier ones, as
        // they must on the stage.
        for (int row = y; row < bottom; ++row)
            for (int column = x; column < right; ++column)
                wanted.setPixel(column, row, color);
    }
    EXPECT_TRUE(std::ranges::equal(gpu.capture(1, 1, {}, true)->pixels(), wanted.pixels()));

    root.removeAll();
    for (int row = 0; row < 9; ++row) { // a list
        const auto icon = make<Image>(textures[0]);
        const auto name = words(10);
        icon->setY(row * 10);
        name->moveTo(10, row * 10);
        root.addChild(icon);
        root.addChild(name);
    }
    gpu.renderer().figures = {};
    gpu.drawFrame();
    // Icons and names alternate but do not overlap, so they can be drawn out of turn: one call for
    // the nine icons and one for the letters.
    EXPECT_EQ(gpu.renderer().figures.calls, 2);
}
