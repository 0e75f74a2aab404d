// Images: the ways in which a name is shown, sizes and plans, and pictures without a name.
#include "basic/component/img/QmImage.h"
#include "tests/client/component/WidgetWorld.h"
#include "utils/Session.h"

#include <numbers>

using namespace game;
using rt::array;
using rt::record;

namespace {

// Checks how images behave for each kind of name: plain atlas parts, stretched and reversed ones,
// tiled patterns, plain colours and sizing plans, and also for pictures handed over directly.
// Gallery draws one uneven landscape into its files, so that mirroring, turning and clipping can
// be told apart by eye in the compared picture. It then starts itself, so a test can ask for
// images at once. The remaining tests read sizes, names and single pixels.
constexpr double quarter = std::numbers::pi / 2;

rt::Ref<QmImage> image(const char* name) { return QmImage::getQmImage(name, "Test"); }

// An unequal picture, so that one sees how it lies: a moon over a hill, in a dark frame.
std::uint32_t landscape(double u, double v)
{
    // Both coordinates run from 0 to 1, and the first condition that holds wins: frame, then moon,
    // then hill or sky.
    if (std::min({u, v, 1 - u, 1 - v}) < 0.08) return 0xFF3A2A20;
    if (std::hypot(u - 0.34, v - 0.34) < 0.15) return 0xFFF6E3B4;
    // The edge of the hill is a bell curve with its top at u = 0.62, where v = 0.92 - 0.42 = 0.50.
    // Towards the sides it sinks to nearly 0.92, so the hill lies off the middle.
    const double hill = 0.92 - 0.42 * std::exp(-std::pow((u - 0.62) * 4, 2));
    // The sky changes with the height only: at v = 0.5 red is 120, green 115 and blue 110, which
    // gives 0xFF78736E.
    return v > hill ? 0xFF2E5A4E : rt::toUint(0xFF000000 + (int(150 - 60 * v) << 16) + (int(90 + 50 * v) << 8) + 110);
}

struct Gallery : WidgetWorld
{
    explicit Gallery(double scale = 1) : WidgetWorld(400, 240, scale)
    {
        putDrawing("textures/textureAtlas/a.atf", 64, 64);
        // Four names share the same 64 by 64 cutout. Whatever sets them apart on screen therefore
        // comes from the entries for grids and reversals below, not from the drawing.
        putList("a", record({{"hill", array({0, 0, 64, 64, 0})},
                             {"box", array({0, 0, 64, 64, 0})},
                             {"half", array({0, 0, 64, 64, 0})},
                             {"fourth", array({0, 0, 64, 64, 0})},
                             {"small", array({0, 0, 40, 20, 0})}}));
        // The grid of "box" leaves a border of 12 on every side, since 12 + 40 + 12 = 64.
        files.putValue("app/res/public/textures/textureAtlasObj/textureAtlas.obj",
                       record({{"scaleGrids", record({{"box", array({12, 12, 40, 40})}})},
                               {"reversals", record({{"half", 1}, {"fourth", 2}})}}));
        putDrawing("textures/patterns/patterns1.atf", 32, 32);
        putDrawing("textures/single/leaf.png", 64, 64);
        // Each plan fixes something different: a width with a ratio, a height alone, a width given
        // by the name of a metric, and nothing but the texture.
        files.putValue("app/res/public/textures/textureAtlasObj/textureAllCfg.obj",
                       record({{"wide", record({{"textureName", "hill"}, {"width", 100}, {"scaleWH", 2}, {"info", 1}})},
                               {"tall", record({{"textureName", "small"}, {"height", 40}, {"color", 0xFF8080}})},
                               {"metric", record({{"textureName", "hill"}, {"width", "standardGap2"}, {"y", 7}})},
                               {"free", record({{"textureName", "small"}})}}));
        // Starting comes last, when the files have all been stored.
        start();
    }
    void putDrawing(const std::string& path, int width, int height) const
    {
        rt::Bitmap bitmap(width, height);
        const bool isMask = path.ends_with("leaf.png");
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                // Samples are taken at pixel centres, so the first and the last pixel are equally
                // far from their edges.
                const double u = (x + 0.5) / width, v = (y + 0.5) / height;
                // The leaf is where two circles of radius 0.98 overlap, one around the lower left
                // corner and one around the upper right. Its tips point to the other two corners.
                const bool isLeaf = std::hypot(u, 1 - v) < 0.98 && std::hypot(1 - u, v) < 0.98;
                bitmap.setPixel(x, y, isMask ? (isLeaf ? 0xFFFFFFFF : 0) : landscape(u, v));
            }
        files.put("app/res/public/" + path, rt::textIn(rt::encodePng(bitmap)));
    }
};

rt::Point sizeOf(const rt::Ref<QmImage>& shown) { return {shown->width(), shown->height()}; }

} // namespace

TEST(Images, ShowNamesInTheirOwnWays)
{
    const auto world = rt::make<Gallery>();
    world->put(rt::make<rt::Quad>(400, 240, 0xE6D5B0));
    double x = 10;
    for (const char* name : {"hill", "box", "half", "fourth"}) {
        const auto shown = world->put(image(name), x, 10);
        EXPECT_EQ(sizeOf(shown), (rt::Point{64, 64})) << name;
        // Widening from 64 to 88 without changing the height shows how each kind stretches. The
        // step of 98 leaves 10 between the pictures.
        shown->setWidth(88);
        x += 98;
    }
    const auto pattern = world->put(image("res/textures/patterns/patterns1.atf"), 10, 88);
    pattern->setWidth(112);
    pattern->setHeight(60);
    // The alpha of 0x80 lets about half of the sheet behind shine through.
    const auto color = world->put(image("@color@0x80B5302A"), 132, 88);
    color->setWidth(60);
    color->setHeight(60);
    const auto masked = world->put(image("hill"), 202, 88);
    masked->setMask("textures/single/leaf.png", 64, 64);
    const auto tinted = world->put(image("half"), 276, 88);
    tinted->setColor(0xFFFF9090);
    const auto part = world->put(image("hill"), 350, 88);
    part->setWidth(32);
    part->clip({10, 10, 40, 40}); // of a shrunken one: in its natural size
    const auto cut = world->put(image("box"), 350, 130);
    cut->clip({0, 0, 40, 20});

    for (int turns = 0; turns < 4; ++turns) { // each keeps its corner
        const auto turned = world->put(image("hill"), 10 + 76 * turns, 164);
        turned->setWidth(40);
        // The turn comes between width and height, so the height is set on an image that is
        // already rotated and must still mean the picture's own height.
        turned->setRotation(turns * quarter);
        turned->setHeight(60);
    }
    const auto centred = world->put(image("hill"), 350, 196);
    // Half of 64 in both directions puts the origin in the middle of the picture, so it is drawn
    // around the given point.
    centred->resetCenter(32, 32);
    world->driver.step(3);
    world->compare("images");
}

TEST(Images, KeepTheirSizeWhenTheyChange)
{
    const auto world = rt::make<Gallery>();
    const auto shown = world->put(image("half"));
    const auto mark = rt::make<rt::Quad>(200, 5);
    shown->addChild(mark);
    shown->setRotation(quarter);
    shown->setWidth(300);
    shown->setHeight(80);
    // The names pass through the different ways of drawing and end where they began. Each change
    // has to keep the set size, the rotation and the children that were added.
    for (const char* name : {"box", "half", "hill", "textures/patterns/patterns1.atf", "@color@0xFF000000", "half"}) {
        shown->setTextureName(name);
        EXPECT_EQ(sizeOf(shown), (rt::Point{300, 80})) << name;
        EXPECT_EQ(shown->textureName(), name);
        EXPECT_EQ(shown->childAt(1), mark); // above the picture
    }
    EXPECT_DOUBLE_EQ(shown->rotation(), quarter);
    shown->setTextureName("");
    // An empty name removes the picture and its size but leaves the image with its parent.
    EXPECT_EQ(sizeOf(shown), rt::Point{});
    EXPECT_TRUE(shown->parent());
    // A width set while nothing is shown is forgotten, and so are the earlier 300 by 80: the next
    // picture appears in its natural 40 by 20.
    shown->setWidth(50);
    shown->setTextureName("small");
    EXPECT_EQ(sizeOf(shown), (rt::Point{40, 20}));
}

TEST(Images, TakeTheirSizesFromPlans)
{
    const auto world = rt::make<Gallery>(2);
    const double gap = UiBaseConfig::standardGap2();
    EXPECT_EQ(gap, 40);
    const struct
    {
        const char* name;
        rt::Point size;
        double ratio;
    } rows[]{
        {"small", {80, 40}, 2}, // no plan
        {"wide", {200, 100}, 2}, {"tall", {160, 80}, 2}, {"metric", {gap, gap}, 1}, {"free", {40, 20}, 2},
    };
    const auto reused = image("small");
    for (const auto& [name, size, ratio] : rows) {
        const auto shown = image(name);
        EXPECT_EQ(sizeOf(shown), size) << name;
        EXPECT_EQ(shown->WH_Scale(), ratio) << name;
        EXPECT_EQ(QmImage::getPlanW(name), size.x) << name;
        EXPECT_EQ(QmImage::getPlanH(name), size.y) << name;
        const auto before = sizeOf(reused);
        reused->resetImgPlan(name);
        // An image in use keeps its former size under a plan without sizes, here the 40 by 40 of
        // "metric". Only a new image falls back to the 40 by 20 of the texture.
        EXPECT_EQ(sizeOf(reused), name == std::string("free") ? before : size) << name;
    }
    // Positions in a plan are scaled like sizes: 7 * 2 = 14.
    EXPECT_EQ(image("metric")->y(), 14);
    EXPECT_EQ(image("tall")->color(), 0xFF8080u);
    EXPECT_EQ(QmImage::getPlanTexName("wide"), "hill");
    EXPECT_EQ(QmImage::getPlanTexName("small"), "");

    QmImage::disQmImage(reused);
    EXPECT_THROW(QmImage::disQmImage(reused), rt::Error);
}

TEST(Images, ShowPicturesWithoutANameAndBringThemBack)
{
    const auto world = rt::make<Gallery>();
    const auto file = rt::make<rt::ByteBuffer>(rt::encodePng(rt::Bitmap(10, 20, 0xFF2060A0)));
    const auto fromFile = world->put(image("hill")), fromBitmap = world->put(image("hill"), 100),
               lent = world->put(image("hill"), 200);
    fromFile->resetTextureByByteArray("head", file);
    // Bytes of a file leave the size of the image alone, although the file is 10 by 20, whereas a
    // bitmap brings its own size of 12 by 8.
    EXPECT_EQ(sizeOf(fromFile), (rt::Point{64, 64}));
    // These bytes are no picture. The colour expected below is still that of the first file, so a
    // failed load must not wipe out what is shown.
    fromFile->resetTextureByByteArray("head", rt::make<rt::ByteBuffer>(rt::Bytes{1, 2, 3}));
    fromBitmap->resetTextureByBitmapData("name", rt::make<rt::Bitmap>(12, 8, 0xFFC08020));
    EXPECT_EQ(sizeOf(fromBitmap), (rt::Point{12, 8}));
    const auto texture = rt::GpuTexture::fromColor(0xFF108040);
    lent->resetForceTexture(texture);
    // The width makes the image reach from 200 to 220, so that the pixel read at 215 lies within
    // it.
    lent->setWidth(20);
    const auto colors = [&] {
        world->driver.step(3);
        return std::array{world->colorAt(5, 5), world->colorAt(105, 5), world->colorAt(215, 0)};
    };
    const std::array wanted{0xFF2060A0u, 0xFFC08020u, 0xFF108040u};
    EXPECT_EQ(colors(), wanted);
    // After the graphics device is lost its textures have to be made anew, which must also work
    // for pictures that have no name to load them by.
    rt::GpuStage::instance().lose();
    rt::GpuStage::instance().restore();
    EXPECT_EQ(colors(), wanted);
    lent->setTextureName("small");
    // The texture belongs to the caller: an image that turns to another picture must not dispose
    // of it.
    EXPECT_FALSE(texture->isDisposed());
}

TEST(Images, UseOtherPatternsOnReviewServers)
{
    const auto world = rt::make<Gallery>();
    Session::serverIds = {15};
    // The name is swapped when the image is made, and textureName reports the new one. The pattern
    // gets a prefix before its file name, while the single picture keeps its path.
    EXPECT_EQ(image("res/textures/patterns/patterns1.atf")->textureName(),
              "res/textures/patterns/replace_patterns1.atf");
    EXPECT_EQ(image("textures/single/leaf.png")->textureName(), "textures/single/leaf.png");
}
