// What the GPU lost comes back in order, whatever happens meanwhile.
#include "utils/textures/TextureRestore.h"
#include "PictureWorld.h"

using namespace game;

namespace {

// Checks the order in which TextureRestore fills textures again after the GPU has lost them.
// Painter registers textures under letters, and its handlers append their letter when called, so
// drawn shows the order of the calls. states shows which textures hold data at the end. A loss is
// played by lose and restore, and the steps of the driver then give the refilling its time.
// Textures filled from files leave no letter and can be followed through states alone.
struct Painter : rt::Counted
{
    // A texture that notes its letter whenever it is drawn anew.
    void add(char letter, const rt::Key& module = "Test")
    {
        // This first drawing is not noted; letters come from the handler, so drawn is empty until
        // something is refilled.
        textures.push_back(rt::GpuTexture::fromBitmap(draw(letter), std::string(1, letter)));
        TextureRestore::addTextureByBmdFun(module, textures.back(), rt::handler(this, [this, letter] {
                                               drawn += letter;
                                               return draw(letter);
                                           }));
    }
    void addFile(const std::string& path)
    {
        textures.push_back(rt::GpuTexture::fromBitmap(draw('.'), path));
        TextureRestore::addTextureByBmdUlr("Test", textures.back(), path);
    }
    static rt::Ref<rt::Bitmap> draw(char letter)
    {
        // '-' stands for a drawing that fails. Other letters become the blue part of the colour,
        // such as 0xFF000061 for 'a'.
        return letter == '-' ? nullptr : rt::make<rt::Bitmap>(8, 8, 0xFF000000 | std::uint32_t(letter));
    }
    std::string states() const
    {
        // One digit per texture in the order of adding, with those given up still included.
        std::string all;
        for (const auto& texture : textures)
            all += texture->isDataUploaded() ? '1' : '0';
        return all;
    }

    std::vector<rt::Ref<rt::GpuTexture>> textures;
    std::string drawn;
};

void lose() { rt::GpuStage::instance().lose(); }
void restore() { rt::GpuStage::instance().restore(); }

} // namespace

TEST(TextureRestore, RefillsInOrderWhenThePlayerIsBack)
{
    const auto world = rt::make<PictureWorld>();
    world->putAtlas("a", {{"point", {0, 0, 20, 20}, red}});
    world->start();
    const auto painter = rt::make<Painter>();
    painter->add('a');
    painter->add('b');
    world->show(Textures::getTexture("Test", "point"));
    world->show(Textures::getTextureByText("Test", "Lu", rt::record({{"size", 30}})), 20);
    world->show(Textures::getTextureByColor("Test", green), 80);
    painter->add('c');
    const auto before = rt::GpuStage::instance().capture();

    TextureRestore::dltTexture(painter->textures[1]);
    painter->add('d'); // takes the free place
    world->driver.minimise();
    world->driver.step();
    lose();
    restore();
    // The loss happened while minimised, so refilling waits until the player returns.
    EXPECT_EQ(painter->drawn, "");
    world->driver.restore();
    world->driver.step(2);
    // Order follows the places, not the time of adding: d sits where b was, between a and c.
    EXPECT_EQ(painter->drawn, "adc");
    EXPECT_EQ(painter->states(), "1011");
    // The atlas, the text and the plain colour on the stage must come back too, down to the last
    // pixel.
    EXPECT_TRUE(std::ranges::equal(before->pixels(), rt::GpuStage::instance().capture()->pixels()));
}

TEST(TextureRestore, GoesOnAfterFailures)
{
    const auto world = rt::make<PictureWorld>();
    world->start();
    const auto painter = rt::make<Painter>();
    painter->addFile("nowhere.png");
    painter->add('a');
    // Registering a texture again replaces its source, so 'a' is not drawn by its old handler. The
    // same happens to 'b' below, which also moves to the module "Other".
    TextureRestore::addTextureByBmdFun("Test", painter->textures[1],
                                       rt::handler(painter.get(), [] { return Painter::draw('-'); }));
    painter->add('b');
    painter->add('c');
    const auto damaged = rt::make<rt::ByteBuffer>();
    TextureRestore::addTextureByAtfFun("Other", painter->textures[2],
                                       rt::handler(painter.get(), [damaged] { return damaged; }));
    TextureRestore::addTextureByBmdUlr("Test", painter->textures[3], ""); // refused, so it stays as it was
    // Drops what was reported during registration, so that the count below covers the refilling
    // alone.
    world->reports.clear();
    lose();
    restore();
    world->driver.step();
    // Three sources fail one after another, and the fourth is still reached.
    EXPECT_EQ(painter->drawn, "c");
    ASSERT_EQ(world->reports.size(), 3U);
    EXPECT_TRUE(world->reports[0].starts_with("Test 推入的根据PNG"));
    EXPECT_TRUE(world->reports[1].starts_with("Test 推入的根据函数返回BMD"));
    EXPECT_TRUE(world->reports[2].starts_with("Other 推入的根据函数ATF"));
}

TEST(TextureRestore, ASecondLossBeginsAgain)
{
    const auto world = rt::make<PictureWorld>();
    world->putPicture("one.png", 16, 16, {});
    world->putPicture("two.png", 16, 16, {});
    world->start();
    const auto painter = rt::make<Painter>();
    painter->add('a');
    painter->addFile("one.png");
    painter->addFile("two.png");
    painter->add('b');
    lose();
    restore();
    EXPECT_EQ(painter->drawn, "a"); // the file is being decoded
    lose();
    restore();
    // The second loss starts from the first place again, so a is drawn twice while b still waits
    // behind the files.
    EXPECT_EQ(painter->drawn, "aa");

    // One that was given up meanwhile gets nothing, nor does the one in its place.
    TextureRestore::dltTexture(painter->textures[1]);
    painter->add('c');
    // Takes the data out of c, so its 0 below proves that the late picture of one.png was not put
    // into it.
    painter->textures[4]->createBase();
    world->driver.step(3);
    // c is missing because its place had already been passed when it was added; b follows once
    // two.png is done.
    EXPECT_EQ(painter->drawn, "aab");
    EXPECT_EQ(painter->states(), "10110");
}
