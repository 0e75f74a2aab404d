// Textures: regions and turns, handles that change what they stand for, the account, files.
#include "runtime/app/Driver.h"
#include "runtime/app/Worker.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/Image.h"
#include "runtime/display/Quad.h"
#include "runtime/display/Sprite.h"
#include "runtime/media/Picture.h"

using namespace rt;

namespace {

// Opens a small stage and shows what is put on the overlay.
struct Screen
{
    Screen() { Stage::instance().open({"", 120, 80, true}); }
    void add(const Ref<Node2D>& node, double x, double y)
    {
        node->moveTo(x, y);
        root.addChild(node);
    }
    std::uint32_t pixel(int x, int y) { return GpuStage::instance().capture(1, 1, {}, true)->pixel(x, y); }

    Driver driver;
    Sprite& root = GpuStage::instance().overlayRoot();
};

bool isNear(std::uint32_t one, std::uint32_t other)
{
    for (int shift = 0; shift < 32; shift += 8)
        if (std::abs(int(one >> shift & 0xFF) - int(other >> shift & 0xFF)) > 2) return false;
    return true;
}

std::uint32_t picturePixel(int x, int y) // 6 x 4, all different
{
    return 0xFF000000 | std::uint32_t(x * 40) << 16 | std::uint32_t(y * 60) << 8 | 0x55;
}

struct Account : Counted
{
    Account() { GpuTexture::setLedger(handler(this, &Account::made), handler(this, &Account::disposed)); }
    void made(GpuTexture& texture)
    {
        ++count;
        pixels += texture.costMemary = texture.width() * texture.height();
    }
    void disposed(GpuTexture& texture)
    {
        --count;
        pixels -= texture.costMemary;
    }
    int count = 0;
    double pixels = 0;
};

// What the client's pooled handles do: report the final size from the start, follow their base, tell their images.
struct Handle : SubTexture
{
    Handle(const Ref<Texture>& placeholder, double width, double height)
        : SubTexture(placeholder, {0, 0, 1, 1}),
          size{width, height}
    {}
    double width() const override { return size.x; }
    double height() const override { return size.y; }
    bool ready() const override { return isReady; }
    void addImage(Image* image) override { images.push_back(image); }
    void dltImage(Image* image) override { std::erase(images, image); }
    void moveTo(const Ref<Texture>& base, const Rect& region)
    {
        isReady = true;
        init(base, region);
        for (Image* image : images)
            image->resetTexture();
    }
    Point size;
    bool isReady = false;
    std::vector<Image*> images;
};

} // namespace

TEST(Textures, RegionsOfAnyKindShowTheirPictureUpright)
{
    Screen screen;
    const auto bitmap = make<Bitmap>(32, 16);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 6; ++x) {
            bitmap->setPixel(2 + x, 3 + y, picturePixel(x, y));
            bitmap->setPixel(12 + 3 - y, 3 + x, picturePixel(x, y)); // a quarter turn clockwise
        }
    const Ref<Texture> atlas = GpuTexture::fromBitmap(bitmap, "atlas");
    const Rect full{0, 0, 6, 4};
    const auto turned = atlas->cut({12, 3, 4, 6}, full, true);

    struct Case
    {
        const char* what;
        Ref<Texture> texture;
        std::function<std::uint32_t(int x, int y)> pixel;
    };
    const std::vector<Case> cases{
        {"plain", atlas->cut({2, 3, 6, 4}), picturePixel},
        {"turned", turned, picturePixel},
        {"a region of a region", atlas->cut({1, 1, 20, 14})->cut({1, 2, 6, 4}), picturePixel},
        {"a region of a turned one", turned->cut({1, 1, 4, 2}),
         [](int x, int y) { return picturePixel(x + 1, y + 1); }},
        {"turned twice", turned->cut({1, 0, 2, 3}, Rect{0, 0, 3, 2}, true),
         [](int x, int y) { return picturePixel(1 + 1 - y, x); }},
        {"trimmed", atlas->cut({4, 4, 4, 3}, Rect{-2, -1, 6, 4}),
         [](int x, int y) { return x < 2 || y < 1 ? 0xFF000000 : picturePixel(x, y); }},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        const auto image = make<Image>(test.texture);
        screen.root.removeAll();
        screen.add(image, 10, 10);
        const auto drawn = GpuStage::instance().capture(1, 1, {}, true);
        for (int y = 0; y < int(image->height()); ++y)
            for (int x = 0; x < int(image->width()); ++x)
                EXPECT_TRUE(isNear(drawn->pixel(10 + x, 10 + y), test.pixel(x, y))) << x << " " << y;
        EXPECT_EQ(drawn->pixel(10 + int(image->width()), 10), 0xFF000000);
    }
}

TEST(Textures, ImagesFollowAHandleAndTheAccountEndsAtZero)
{
    Screen screen;
    const auto account = make<Account>();
    {
        const Ref<Texture> placeholder = GpuTexture::fromColor(0xFF00FF00);
        const auto handle = make<Handle>(placeholder, 40, 20);
        const auto image = make<Image>(handle);
        const auto masked = make<Sprite>();
        EXPECT_EQ(image->width(), 40);
        image->setWidth(80);
        screen.add(image, 0, 0);
        EXPECT_EQ(screen.pixel(79, 19), 0xFF00FF00);

        masked->addChild(make<Quad>(30, 30, 0xFFFFFF));
        image->setHeight(10);
        masked->setMask(image.get()); // of 80 x 10 for ever
        image->setHeight(20);
        screen.add(masked, 0, 40);
        EXPECT_EQ(screen.pixel(20, 60), 0xFFFFFFFF); // not ready: drawn unmasked

        const auto base = GpuTexture::fromBitmap(make<Bitmap>(64, 64, 0xFFFF0000), "base");
        const auto other = make<Bitmap>(64, 64, 0xFF0000FF);
        other->setPixel(63, 63, 0);
        const auto next = GpuTexture::fromBitmap(other, "next", "bgra", true);
        handle->moveTo(base, {0, 0, 40, 20});
        EXPECT_EQ(screen.pixel(79, 19), 0xFFFF0000);
        EXPECT_EQ(image->width(), 80);
        EXPECT_EQ(screen.pixel(20, 49), 0xFFFFFFFF);
        EXPECT_EQ(screen.pixel(20, 51), 0xFF000000);

        // Given back and taken again by somebody else, whose image gets the same object.
        handle->images.clear();
        handle->size = {10, 10};
        handle->moveTo(next, {0, 0, 10, 10});
        image->setTexture(handle);
        image->setTexture(image->texture());
        EXPECT_EQ(handle->images.size(), 1U);
        EXPECT_EQ(image->width(), 80);
        image->fitToTexture();
        EXPECT_EQ(image->width(), 10);
        EXPECT_EQ(screen.pixel(5, 5), 0xFF0000FF);

        int notes = 0;
        setReportSink([&](const Report&) { ++notes; });
        next->dispose();
        EXPECT_EQ(screen.pixel(5, 5), 0xFF000000);
        screen.pixel(5, 5);
        EXPECT_EQ(notes, 1);
        EXPECT_EQ(account->count, 2);
        image->sclear();
        EXPECT_TRUE(handle->images.empty());
        screen.root.removeAll();
    }
    EXPECT_EQ(account->count, 0);
    EXPECT_EQ(account->pixels, 0);
}

TEST(Textures, FilesAreToldByTheirBytesAndLabelledByTheirName)
{
    Screen screen;
    const auto opaque = encodePng(Bitmap(60, 40, 0xFF112233)), clear = encodePng(Bitmap(16, 96, 0x80402010));
    const auto jpeg = encodeJpeg(Bitmap(60, 40, 0xFF112233));
    struct Case
    {
        ByteView bytes;
        const char* name;
        GpuTexture::Use use;
        const char* format;
        bool isPowerOfTwo;
        Point size;
    };
    for (const Case& test : std::vector<Case>{
             {clear, "a.atf", GpuTexture::Use::flat, "compressedAlpha", true, {16, 96}},
             {jpeg, "b.atf", GpuTexture::Use::flat, "compressed", true, {60, 40}},
             {opaque, "c.png", GpuTexture::Use::flat, "bgra", false, {60, 40}},
             {clear, "sky.atf", GpuTexture::Use::cube, "compressedAlpha", true, {16, 16}},
             {jpeg, "sky.jpg", GpuTexture::Use::cube, "bgra", false, {40, 40}},
         })
    {
        SCOPED_TRACE(test.name);
        const auto texture = GpuTexture::fromFile(test.bytes, test.name, false, test.use);
        ASSERT_TRUE(texture);
        EXPECT_EQ(texture->format(), test.format);
        EXPECT_EQ(texture->isPowerOfTwo(), test.isPowerOfTwo);
        EXPECT_EQ((Point{texture->width(), texture->height()}), test.size);
        EXPECT_TRUE(texture->isDataUploaded());
    }
    EXPECT_FALSE(GpuTexture::fromFile(ByteView(opaque).first(60), "cut.png"));
    EXPECT_FALSE(GpuTexture::fromFile(bytesOf("no picture"), "x.atf"));
    EXPECT_FALSE(GpuTexture::fromBitmap(make<Bitmap>(0, 5), "empty"));

    // In the background: there at once with its size, and with its content in the first frame after it is decoded.
    const auto late = GpuTexture::fromFile(opaque, "late.png", true);
    screen.add(make<Image>(late), 0, 0);
    EXPECT_FALSE(late->isDataUploaded());
    const auto lacksPictures = [](Node2D& tree) {
        auto& renderer = GpuStage::instance().renderer();
        renderer.lacksPictures = false;
        renderer.drawTree(tree, 300, 300);
        return renderer.lacksPictures;
    };
    const auto tree = make<Sprite>();
    tree->addChild(make<Image>(late));
    EXPECT_TRUE(lacksPictures(*tree));
    tree->addChild(make<Quad>(300, 300, 0));
    EXPECT_FALSE(lacksPictures(*tree)) << "nobody sees it";
    Worker::finishAll();
    EXPECT_EQ(screen.pixel(59, 39), 0xFF112233);
    EXPECT_TRUE(late->isDataUploaded());

    // What the client's restore does after a loss.
    auto& gpu = GpuStage::instance();
    gpu.lose();
    EXPECT_FALSE(late->isDataUploaded());
    gpu.restore();
    EXPECT_EQ(screen.pixel(59, 39), 0xFF000000);
    late->createBase();
    EXPECT_FALSE(late->isDataUploaded());
    EXPECT_FALSE(late->upload(bytesOf("no picture")));
    EXPECT_TRUE(late->upload(opaque));
    EXPECT_EQ(screen.pixel(59, 39), 0xFF112233);
}
