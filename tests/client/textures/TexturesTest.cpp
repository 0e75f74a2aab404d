// Pictures by name: placeholders, atlases that come and go with the memory, and names that move between them.
#include "PictureWorld.h"
#include "utils/Channel.h"
#include "utils/Notice.h"
#include "utils/Session.h"

using namespace game;

namespace {

// Follows textures from the request by name to the pixel on the stage. A request returns a texture
// that knows its size at once, shows a placeholder until its atlas is loaded, and then shows the
// picture without being asked for again. The tests steer this by minimising the driver, which
// holds loading back, and by stepping it, which lets loading and freeing go on. Memory is compared
// through BasicTextures::costMemary, counted from a starting value because other textures are in
// the sum as well.
constexpr std::uint32_t placeholder = 0xFF330000; // the default colour over black

constexpr double atlasCost = 64 * 64 * 6; // the price of each

// "both" lies in both atlases, red in a and blue in b, so its colour tells which one was used.
rt::Ref<PictureWorld> makeWorld()
{
    const auto world = rt::make<PictureWorld>();
    world->putAtlas("a", {{"point", {10, 10, 20, 30}, red}, {"both", {40, 0, 10, 10}, red}});
    world->putAtlas("b", {{"field", {0, 0, 40, 20}, green}, {"both", {50, 50, 10, 10}, blue}});
    return world;
}

// Reads the top left pixel with the image at 0, 0, and takes the image away again so that it
// cannot cover the next one.
std::uint32_t colorOf(const PictureWorld& world, const rt::Ref<rt::Texture>& texture)
{
    const auto image = world.show(texture);
    const auto color = PictureWorld::colorAt(0, 0);
    image->removeFromParent();
    return color;
}

} // namespace

TEST(Textures, HaveTheirSizeBeforeTheyCanBeSeen)
{
    const auto world = makeWorld();
    world->driver.minimise();
    world->start();
    EXPECT_FALSE(world->isReady); // the program waits for the player
    world->driver.restore();
    world->driver.step();
    EXPECT_TRUE(world->isReady);

    world->driver.minimise();
    world->driver.step();
    // Requested while minimised, so the size comes from the list of the atlas and not from the
    // picture.
    const auto texture = Textures::getTexture("Test", "point");
    const auto part = texture->cut({5, 5, 8, 8});
    const auto given = Textures::getTexture("Test", "field");
    const auto image = world->show(texture);
    EXPECT_EQ(image->width(), 20);
    EXPECT_EQ(image->height(), 30);
    EXPECT_FALSE(texture->ready());
    // Pixel 19, 29 is the last one inside 20 by 30, and 20, 29 is the first one beside it: the
    // placeholder fills exactly the later area.
    EXPECT_EQ(PictureWorld::colorAt(19, 29), placeholder);
    EXPECT_EQ(PictureWorld::colorAt(20, 29), 0xFF000000);
    const auto costBefore = BasicTextures::costMemary();

    given->dispose(); // then nobody wants its atlas
    world->driver.restore();
    world->driver.step();
    EXPECT_TRUE(texture->ready());
    EXPECT_EQ(PictureWorld::colorAt(19, 29), red);
    EXPECT_EQ(PictureWorld::colorAt(20, 29), 0xFF000000);
    EXPECT_EQ(part->width(), 8);
    // The part was cut before the atlas had data, and it must still receive the picture of its
    // parent.
    EXPECT_EQ(colorOf(*world, part), red);
    // The price is in the sum from the request on, so the loading itself does not change it.
    EXPECT_EQ(BasicTextures::costMemary(), costBefore);
    EXPECT_EQ(world->reports, std::vector<std::string>{});
}

TEST(Textures, UnusedOnesAreFreedWhenMemoryIsShort)
{
    const auto world = makeWorld();
    world->putAtlas("c", {{"third", {0, 0, 10, 10}, blue}});
    BasicTextures::setLimitMemary(2 * atlasCost);
    world->start();
    // The starting value is captured once, here, so the result counts atlases above what start had
    // already used.
    const auto cost = [&, other = BasicTextures::costMemary()] {
        return (BasicTextures::costMemary() - other) / atlasCost;
    };

    const auto point = Textures::getTexture("Test", "point");
    Textures::getTexture("Test", "field"); // nobody keeps it
    EXPECT_EQ(cost(), 2);
    world->driver.step(60);
    // A third atlas would pass the limit of two. Nobody holds "field", so b makes room, while a is
    // kept for point.
    Textures::getTexture("Test", "third");
    EXPECT_EQ(cost(), 2); // one went for it
    EXPECT_EQ(colorOf(*world, Textures::getTexture("Test", "field")), green);
    // The limit can be exceeded for a while, since freeing is not tried at every request.
    EXPECT_EQ(cost(), 3); // the next time is in three seconds
    world->driver.step(60);
    // b and c have no users left and go; a stays because point is still held.
    EXPECT_EQ(cost(), 1);
    EXPECT_EQ(colorOf(*world, point), red);

    // Even a forced freeing leaves an atlas that is in use.
    BasicTextures::freeMemary(true);
    EXPECT_EQ(cost(), 1);
    point->dispose();
    // The second call must not be counted as another user leaving.
    point->dispose();
    BasicTextures::freeMemary(true);
    EXPECT_EQ(cost(), 0);
}

TEST(Textures, FollowTheirFiles)
{
    const auto world = makeWorld();
    // A region needs more than these three numbers; an incomplete one is left out instead of
    // breaking the list.
    world->putList("short", rt::record({{"cut off", rt::array({1, 2, 3})}}));
    world->files.putValue("app/res/public/textures/textureAtlasObj/textureAtlas.obj",
                          rt::record({{"scaleGrids", rt::record({{"field", rt::array({10, 5, 20, 10})}})},
                                      {"reversals", rt::record({{"point", 2}})},
                                      {"cuts", rt::record({{"field", rt::array({2, 3, -4, -5})}})}}));
    world->start();
    // The cut moves the corner by 2 and 3 and takes both sides off the size: 40 - 2 - 4 = 34 and
    // 20 - 3 - 5 = 12.
    EXPECT_EQ(Textures::getTextureCfg("field"), (rt::Rect{2, 3, 34, 12}));
    EXPECT_EQ(Textures::getScaleGrid("field"), (rt::Rect{10, 5, 20, 10}));
    EXPECT_EQ(Textures::getScaleGrid("point"), std::nullopt);
    EXPECT_EQ(Textures::getReversal("point"), 2);
    EXPECT_EQ(Textures::getReversal("field"), 0);
    EXPECT_FALSE(Textures::hasTexture("cut off"));

    // What two atlases hold is taken from the one that is there.
    const auto field = Textures::getTexture("Test", "field");
    // b is there because field is held, so "both" is blue. It stays blue below, after point has
    // brought in a as well.
    EXPECT_EQ(colorOf(*world, Textures::getTexture("Test", "both")), blue);
    const auto point = Textures::getTexture("Test", "point");
    const auto part = point->cut({15, 0, 5, 5});
    EXPECT_EQ(colorOf(*world, Textures::getTexture("Test", "both")), blue);

    // New files: a region at another place, and one that has moved to the other atlas.
    world->putAtlas("a", {{"point", {30, 30, 20, 30}, green}, {"both", {0, 0, 10, 10}, red}});
    world->putAtlas("b", {{"field", {0, 0, 40, 20}, blue}});
    // Writing files changes nothing by itself; the textures keep the old picture until the atlases
    // are reset.
    EXPECT_EQ(colorOf(*world, point), red);
    Textures::ResetTextureAtlas();
    EXPECT_EQ(colorOf(*world, point), green);
    // point has moved from 10, 10 to 30, 30, and a part cut from it has to move along.
    EXPECT_EQ(colorOf(*world, part), green);
    EXPECT_EQ(colorOf(*world, field), blue);
    EXPECT_EQ(colorOf(*world, Textures::getTexture("Test", "both")), red);

    // A screen's own atlas.
    world->putAtlas("later", {{"new", {0, 0, 10, 10}, red}});
    EXPECT_FALSE(Textures::hasTexture("new"));
    EXPECT_TRUE(Textures::addOneTextureAtlas("textures/textureAtlas/later"));
    // A second adding is refused, as is an atlas without files, so the result tells whether
    // something new came in.
    EXPECT_FALSE(Textures::addOneTextureAtlas("textures/textureAtlas/later"));
    EXPECT_FALSE(Textures::addOneTextureAtlas("textures/textureAtlas/nowhere"));
    EXPECT_EQ(colorOf(*world, Textures::getTexture("Test", "new")), red);
}

TEST(Textures, AMissingNameShowsAndIsReported)
{
    const auto world = makeWorld();
    world->start();
    Textures::DEFAULT_MISS_COLOR = blue;
    EXPECT_EQ(colorOf(*world, Textures::getTexture("Shop", "nothing there")), blue);
    // An empty name is treated like an unknown one: a visible colour and a report that begins with
    // the module.
    EXPECT_EQ(colorOf(*world, Textures::getTexture("Shop", "")), blue);
    EXPECT_EQ(world->reports, (std::vector<std::string>{"Shop 获取纹理失败: nothing there", "Shop 获取纹理失败: "}));
    // Unlike a missing name, an empty path or text gives a null pointer, which callers have to
    // check.
    EXPECT_EQ(Textures::getTextureByUrl("Shop", ""), nullptr);
    EXPECT_EQ(Textures::getTextureByText("Shop", "", rt::record()), nullptr);
}

TEST(Textures, ReviewersSeeOtherPictures)
{
    const auto world = rt::make<PictureWorld>();
    world->putAtlas("a", {{"red_point", {0, 0, 10, 10}, red},
                          {"btn_red0", {10, 0, 10, 10}, red},
                          {"sign_plus", {20, 0, 10, 10}, red},
                          {"replace_red_point", {30, 0, 10, 10}, green},
                          {"replace_btn_add", {40, 0, 10, 10}, green}});
    world->putAtlas("gh12", {{"gh12", {0, 0, 10, 10}, red}});
    // Set before start, because it also decides which atlases become known: gh12 is left out
    // although its files exist.
    Channel::setSourceObj(rt::record({{"isbanhao", true}}));
    world->start();
    EXPECT_FALSE(Textures::hasTexture("gh12"));
    const auto colors = [&] {
        std::vector<bool> areOther;
        for (const auto* name : {"red_point", "btn_red0", "sign_plus"})
            areOther.push_back(colorOf(*world, Textures::getTexture("Test", name)) == green);
        return areOther;
    };
    EXPECT_EQ(colors(), (std::vector{false, false, false}));
    Session::serverIds = {5};
    // The mark alone changes nothing; the pictures change once a server id is there as well.
    // "btn_red0" has no replacement and stays red, while "sign_plus" turns green through
    // "replace_btn_add", a name unlike its own.
    EXPECT_EQ(colors(), (std::vector{true, false, true}));
}

TEST(Textures, FilesAndTextsHaveTheirSizeBeforeTheyCanBeSeen)
{
    const auto world = makeWorld();
    world->putPicture("textures/head.png", 40, 30, {{"", {0, 0, 40, 30}, red}});
    world->putPicture("textures/now.atf", 20, 10, {{"", {0, 0, 20, 10}, green}});
    world->files.put("app/res/public/textures/damaged.png", "no picture");
    world->start();
    // Taken after start, so the default textures do not count in the comparison below.
    const auto none = BasicTextures::costMemary();

    const auto head = Textures::getTextureByUrl("Test", "textures/head.png", true);
    const auto same = Textures::getTextureByUrl("Test", "res/textures/head.png");
    EXPECT_EQ(head->width(), 40);
    // The path with "res/" in front names the same file, so both textures share one root and the
    // picture is held once.
    EXPECT_EQ(head->root(), same->root());
    EXPECT_FALSE(head->ready());
    world->driver.step();
    EXPECT_TRUE(head->ready());
    EXPECT_EQ(colorOf(*world, head), red);
    head->dispose();
    // Giving up one of the two must leave the shared picture in place; its memory returns when the
    // second goes.
    EXPECT_TRUE(same->ready());
    same->dispose();
    EXPECT_EQ(BasicTextures::costMemary(), none);

    // No step of the driver lies between request and reading, so this picture has to be there at
    // once.
    EXPECT_EQ(colorOf(*world, Textures::getTextureByUrl("Test", "textures/now.atf", false, false)), green);
    // A damaged file, a missing one and paths outside the resources give a texture that is not
    // ready, not a null pointer.
    for (const auto* path : {"textures/damaged.png", "textures/nowhere.png", "/etc/passwd", "../secret.png"})
        EXPECT_FALSE(Textures::getTextureByUrl("Test", path)->ready()) << path;

    const auto small = Textures::getTextureByText("Test", "Lu", rt::record({{"size", 12}}));
    const auto large = Textures::getTextureByText("Test", "Lu", rt::record({{"size", 40}, {"color", 0xFF0000}}));
    // 40 is more than three times 12, so a factor of two leaves room for rounding and margins in
    // the measured text.
    EXPECT_GT(large->width(), 2 * small->width());
    EXPECT_GT(large->height(), 2 * small->height());
    EXPECT_TRUE(large->ready());
}
