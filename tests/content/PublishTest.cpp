// A small game from rows to files, read back as the client and the servers read it.
#include "content/make/Publish.h"
#include "ani2d/AniConfig.h"
#include "basic/ApplicationConfigure.h"
#include "content/art/Lettering.h"
#include "content/make/CodeSums.h"
#include "runtime/io/Zip.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Amf3.h"
#include "utils/configure/Configures.h"
#include "utils/resource/ResourceData.h"
#include "utils/resource/ResourceKey.h"
#include "utils/resource/Resources.h"

#include <atomic>
#include <filesystem>
#include <fstream>

using namespace content;

namespace {

std::atomic<int> dotsDrawn;

void dot(art::Canvas& canvas)
{
    ++dotsDrawn;
    canvas.use(art::rgb(0xFF0000));
    cairo_paint(canvas);
    canvas.shade({1, 1, 1, 1}, [&](double, double) { return art::rgb(std::uint32_t(canvas.dice.below(256))); });
}

rt::Value goods() { return rt::record({{"s1001", rt::record({{"price", 5}})}}); }
rt::Value moreGoods() { return rt::record({{"s1002", rt::record({{"price", 6}})}}); }
rt::Value dearer() { return rt::record({{"s1001", rt::record({{"price", 9}})}}); }
rt::Value gaps() { return rt::record({{"row", rt::array({1, nullptr})}}); }

std::vector<Picture> pictures()
{
    return {{"red_point", 3, 4, &dot, {.grid = {1, 1, 1, 2}}}, {"textures/single/dot.png", 3, 3, &dot}};
}

std::vector<Clip> clips()
{
    const Layer point{"", "red_point", {{0, 10, 0}, {4, 20, 0, 1, 1, 0, 0.5}}};
    return {{"nod", 30, 20, 0, 8, {{"move", "", {{0, 5, 5}}, {point}, 12, 6}}, true}};
}
std::vector<Clip> strangeClips() { return {{"nod", 30, 20, 8, 0, {{"", "nobody's", {{0, 0, 0}}}}}}; }

Files files()
{
    const auto bytes = [](std::string_view text) { return rt::Bytes(text.begin(), text.end()); };
    return {{"aa.txt", {bytes("abc")}},
            {"help.htm", {bytes("page"), false, true}},
            {"map/one.obj", {bytes("first map"), true}},
            {"map/two.obj", {bytes("second map"), true}}};
}

const Feature shop{.name = "shop", .tables = {{"goodCon", &goods}}, .pictures = &pictures, .clips = &clips};
const Feature world{
    .name = "world", .tables = {{"goodCon", &moreGoods}}, .files = &files, .modules = {{"worldMap", "map/", true}}};

Draw writing(std::string_view word)
{
    return [=](art::Canvas& canvas) { art::write(canvas, word, canvas.box().middle(), {.size = 20}); };
}
std::vector<Picture> signs()
{
    return {{"door", 30, 30, writing("门")},
            {"point", 3, 4, &dot},
            {"textures/door.png", 30, 30, writing("门")},
            {"textures/mouth.png", 30, 30, writing("口")}};
}
const Feature street{.name = "street", .pictures = &signs};

class Publish : public testing::Test
{
protected:
    void SetUp() override
    {
        std::filesystem::remove_all(out);
        std::filesystem::create_directories(out + "/words");
        std::ofstream(out + "/words/shop.txt") << "# note\nbtn_buy = 买\\n下\n";
        game = makeGame({&shop, &world}, out + "/words");
        const auto next = makeNext(game, {&shop, &world}, {{{"goodCon", &dearer}}, {"textures/single/dot.png"}});
        const auto keys = keysIn(out);
        editions.push_back(makeEdition(game, 1, keys.secret));
        editions.push_back(makeEdition(next, 2, keys.secret, &editions[0]));
        publish(game, editions, out + "/"); // as a shell completes it
    }
    void TearDown() override { std::filesystem::remove_all(out); }

    rt::Bytes read(const std::string& path) const
    {
        std::ifstream file(out + "/" + path, std::ios::binary);
        EXPECT_TRUE(file) << path;
        return rt::Bytes(std::istreambuf_iterator<char>(file), {});
    }
    bool has(const std::string& path) const { return std::filesystem::exists(out + "/" + path); }

    // As the client reads a shipped resource.
    std::optional<rt::Bytes> shipped(std::string_view path) const
    {
        const auto index = rt::amf3::decode(read("app/res/resList.obj"));
        const auto key = game::resourceKey(game::publicDirectory, path);
        if (!index["resources"].has(key)) return {};
        const auto entry = game::localEntry(index["resources"][key]);
        rt::Bytes bytes;
        if (entry.flags & game::resourceSingle) {
            bytes = read("app/res/" + key);
        } else {
            std::vector<std::uint64_t> sizes;
            for (const auto& pack : index["packages"].items())
                sizes.push_back(std::uint64_t(pack["size"].number()));
            for (const auto& slice : game::packSlices(sizes, std::uint64_t(entry.offset), std::uint64_t(entry.size))) {
                const auto pack = read("app/" + game::packPath(slice.pack));
                const auto from = pack.begin() + std::ptrdiff_t(slice.offset);
                bytes.insert(bytes.end(), from, from + std::ptrdiff_t(slice.length));
            }
        }
        return entry.flags & game::resourceCompressed ? rt::inflate(bytes) : bytes;
    }

    const std::string out = testing::TempDir() + "content_" + std::to_string(getpid());
    Game game;
    std::vector<Edition> editions;
};

} // namespace

TEST_F(Publish, DrawsWordsThatTheTraditionalGameWritesOtherwiseOnceMore)
{
    const auto files = makeGame({&street}, out + "/words").files;
    for (const char* path : {"textures/textureAtlas/street.atf", "textures/door.png"}) {
        const auto other = files.find(rt::textOf("res/traditional/", path));
        ASSERT_NE(other, files.end()) << path;
        EXPECT_NE(other->second.bytes, files.at(path).bytes);
    }
    EXPECT_FALSE(files.contains("res/traditional/textures/mouth.png"));
}

TEST_F(Publish, ShippedResourcesAreReadBack)
{
    for (const auto& [path, file] : game.files)
        EXPECT_EQ(shipped(path), path.starts_with("map/") ? std::nullopt : std::optional(file.bytes)) << path;
    const auto pack = read("app/res/pack0");
    EXPECT_EQ(rt::textIn(rt::ByteView(pack).first(3)), "abc") << "in the order of their paths";
    EXPECT_EQ(read("plain/res/public/aa.txt"), game.files.at("aa.txt").bytes);
    EXPECT_EQ(game::decodeData(game::DataType::stringObject, read("plain/config.obj"))["source"], "kiv_self_all");
}

TEST_F(Publish, TheClientFindsThem)
{
    using game::Resources;
    rt::File::setRoots(out + "/app", out + "/data");
    game::ApplicationConfigure::PLANT_FORM = "windows";
    game::ApplicationConfigure::publicKey = keysIn(out).open;
    game::Configures::doLoginPrepareConfig();
    Resources::init();
    for (const auto& [path, file] : game.files) {
        const bool isShipped = !path.starts_with("map/");
        EXPECT_EQ(Resources::hasData(path), isShipped) << path;
        if (!isShipped) continue;
        const auto read = Resources::readChecked("Test", path, game::DataType::binary).as<rt::ByteBuffer>();
        EXPECT_EQ(read->takeBytes(), file.bytes) << path;
    }
}

TEST_F(Publish, AtlasHoldsItsRegions)
{
    const auto sets = editions[0].tables.at("textureSetInfo");
    EXPECT_EQ(sets["shop"]["url"], "textures/textureAtlas/shop");
    const auto region = rt::amf3::decode(*shipped("textures/textureAtlasObj/shop.obj"))["red_point"];
    ASSERT_TRUE(rt::deepEquals(region, rt::array({2, 2, 3, 4, 0})));
    const auto atlas = rt::decodeNow(*shipped("textures/textureAtlas/shop.atf"));
    EXPECT_EQ(atlas->pixel(0, 0), 0xFFFF0000) << "the edge goes on outward";
    EXPECT_NE(atlas->pixel(3, 3), 0xFFFF0000);
    const auto grids = rt::amf3::decode(*shipped(scaleGridPath))["scaleGrids"];
    EXPECT_TRUE(rt::deepEquals(grids["red_point"], rt::array({1, 1, 1, 2})));
}

TEST_F(Publish, ClipsAreReadByThePlayer)
{
    const game::AniConfig clip(rt::amf3::decode(game.files.at("ani/data/nod.aniObj").bytes));
    EXPECT_EQ(clip.fpsNum, 0);
    EXPECT_EQ(clip.loop, 8);
    EXPECT_EQ(clip.clip, (rt::Rect{0, 0, 30, 20}));
    const auto& place = clip.layers.at(0);
    EXPECT_EQ(place.name, "move");
    EXPECT_EQ(place.width, 12);
    const auto& point = place.layers.at(0);
    EXPECT_EQ(point.height, 4); // the picture's own
    EXPECT_EQ(point.at(2).x, 15);
    EXPECT_EQ(point.at(9).alpha, 0.5);
}

TEST_F(Publish, TablesJoinAndAreAllDescribed)
{
    const auto index = rt::amf3::decode(read("app/cfgs/simplified/allSrv/allcfginfo"));
    for (const auto& [name, table] : editions[0].tables) {
        EXPECT_EQ(index[name]["toLocal"], rt::Value(1)) << name;
        EXPECT_TRUE(rt::deepEquals(rt::amf3::decode(read("app/cfgs/simplified/allSrv/" + name)), table)) << name;
        EXPECT_TRUE(rt::deepEquals(rt::amf3::decode(read("web/1/cfgs/" + name)), table)) << name;
        EXPECT_TRUE(table["ver"].isInt()) << name;
    }
    const auto sold = editions[0].tables.at("goodCon");
    EXPECT_TRUE(sold.has("s1001") && sold.has("s1002"));
    EXPECT_EQ(editions[0].tables.at("language")["btn_buy"], "买\n下");
}

TEST_F(Publish, ModulesWaitOnTheServers)
{
    const auto& tables = editions[0].tables;
    EXPECT_TRUE(rt::deepEquals(tables.at("modrescheck")["worldMap"], rt::array({"map/one.obj", "map/two.obj"})));
    const auto key = game::resourceKey(game::publicDirectory, "map/one.obj");
    const auto delivered = read("web/1/res/" + key);
    EXPECT_EQ(rt::textIn(rt::inflate(delivered)), "first map");
    const auto entry = game::masterEntry(tables.at("resList")["resources"][key]);
    EXPECT_EQ(entry.size, delivered.size());
    EXPECT_EQ(entry.flags, game::masterForce | game::resourceCompressed);

    std::string name(tables.at("resourceZip")["map"].text()); // the client adds the directory that it looks in
    ASSERT_TRUE(name.ends_with(".zip"));
    name.insert(name.size() - 4, "_public");
    const rt::Zip archive(read("web/1/res/" + name));
    ASSERT_EQ(archive.entries().size(), 2u);
    EXPECT_EQ(archive.entries()[0].name, key);
    EXPECT_EQ(archive.read(0), delivered);
}

TEST_F(Publish, NextEditionBringsOnlyWhatIsNew)
{
    const auto dotKey = game::resourceKey(game::publicDirectory, "textures/single/dot.png");
    EXPECT_TRUE(has("web/2/res/" + dotKey));
    EXPECT_FALSE(has("web/2/res/" + game::resourceKey(game::publicDirectory, "aa.txt")));
    const auto before = game::masterEntry(editions[0].tables.at("resList")["resources"][dotKey]);
    const auto after = game::masterEntry(editions[1].tables.at("resList")["resources"][dotKey]);
    EXPECT_NE(before.version, after.version);
    EXPECT_LT(before.revision, after.revision);

    for (const auto& [name, table] : editions[1].tables) {
        const bool isNew = name == "goodCon" || name == "resList" || name == "resDigests";
        EXPECT_EQ(has("web/2/cfgs/" + name), isNew) << name;
        const double old = editions[0].tables.at(name)["ver"].number();
        EXPECT_TRUE(isNew ? table["ver"].number() > old : table["ver"].number() == old) << name;
    }
    EXPECT_EQ(editions[1].tables.at("goodCon")["s1001"]["price"], rt::Value(9));
    EXPECT_EQ(editions[0].tables.at("goodCon")["s1001"]["price"], rt::Value(5));
}

TEST_F(Publish, TheSameBytesEveryTime)
{
    const auto again = makeGame({&shop, &world}, out + "/words");
    for (const auto& [path, file] : game.files)
        EXPECT_EQ(again.files.at(path).bytes, file.bytes) << path;
    const auto keys = keysIn(out);
    EXPECT_TRUE(rt::deepEquals(makeEdition(again, 1, keys.secret).tables.at("resDigests"),
                               editions[0].tables.at("resDigests")));
}

TEST_F(Publish, ACacheGivesTheSameBytesWithoutDrawingAndSurvivesDamage)
{
    const auto make = [&] {
        dotsDrawn = 0;
        const auto again = makeGame({&shop, &world}, out + "/words", [&](const Feature& feature) {
            return Cache(out + "/cache/" + std::string(feature.name));
        });
        for (const auto& [path, file] : game.files) {
            const auto& other = again.files.at(path);
            EXPECT_EQ(std::tie(other.bytes, other.compressed, other.single),
                      std::tie(file.bytes, file.compressed, file.single))
                << path;
        }
        return dotsDrawn.load();
    };
    EXPECT_EQ(make(), 2);
    EXPECT_EQ(make(), 0);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(out + "/cache"))
        if (entry.is_regular_file()) std::filesystem::resize_file(entry, entry.file_size() - 1);
    EXPECT_EQ(make(), 2);
}

TEST_F(Publish, TheSumOfCodeChangesWithWhatItCallsAndWithNothingElse)
{
    const auto compile = [&](const std::string& name, const std::string& code) {
        std::ofstream(out + "/" + name + ".c") << code;
        ASSERT_EQ(std::system(("cd " + out + " && cc -c " + name + ".c").c_str()), 0);
    };
    const auto sum = [&] {
        return CodeSums({out + "/draw.o", out + "/brush.o", out + "/ink.o", out + "/other.o"}).reachedFrom({"draw"});
    };
    compile("draw", "int brush(); int draw() { return brush(); }");
    compile("brush", "extern const int ink; int brush() { return ink; }");
    compile("ink", "const int ink = 1;");
    compile("other", "int brush(); int other() { return brush(); }");
    const auto first = sum();

    compile("other", "int brush(); int other() { return brush() + 1; }");
    EXPECT_EQ(sum(), first);
    compile("ink", "const int ink = 2;");
    EXPECT_NE(sum(), first);
}

TEST_F(Publish, FoolishContentAndFoldersAreRefused)
{
    const Feature twice{.name = "twice", .tables = {{"goodCon", &goods}}};
    EXPECT_THROW(makeGame({&shop, &twice}, out), rt::Error);
    const Feature holes{.name = "holes", .tables = {{"goodCon", &gaps}}};
    EXPECT_THROW(makeGame({&holes}, out), rt::Error);
    const Feature strange{.name = "strange", .clips = &strangeClips};
    EXPECT_THROW(makeGame({&strange}, out), rt::Error);

    const auto home = out + "/home";
    std::filesystem::create_directories(home + "/app/precious");
    EXPECT_THROW(publish(game, editions, home), rt::Error);
    EXPECT_TRUE(has("home/app/precious"));

    std::filesystem::remove(out + "/made-by-content"); // as ninja does when a build is interrupted at its end
    publish(game, editions, out);
    EXPECT_TRUE(has("made-by-content"));
}
