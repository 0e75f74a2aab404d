// The files that scenes are described in, and the small helpers beside their reader.
#include "tests/client/world/SceneWorld.h"

#include "runtime/io/Digest.h"
#include "utils/resource/ResourceDigests.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/lib/FightDataDecode.h"
#include "world/lib/Pool.h"
#include "world/lib/SimpleGeometry.h"
#include "world/lib/StringFun.h"
#include "world/utils/Config.h"

using namespace game::world;

namespace {

// The keys "a" and "b", the text "t", the point (1, 2, 0.5) and the size 3 x 4 x 5; then the root's members.
rt::Bytes compact(const rt::Bytes& members, const rt::Bytes& values = {})
{
    rt::Bytes file{'G', 'E', 0, 0, 'a', 'b', 't', 0x3F, 0x80, 0, 0, 0x40, 0, 0, 0, 0x3F, 0, 0, 0, 0, 3, 0, 4, 0, 5};
    file.insert(file.end(), values.begin(), values.end());
    // The fourth byte tells where the description of the stored values begins, so it is set before
    // that description is appended: 25 without extra values, 31 with six. A single byte is
    // written, so the values must keep this size below 256.
    file[3] = std::uint8_t(file.size());
    for (const auto& part : {rt::Bytes{2, 1, 1, 1, 1, 1, 1}, members, rt::Bytes{255}})
        file.insert(file.end(), part.begin(), part.end());
    return file;
}

const std::string level = "class Level { function gameClass() { return 'GameCopyBase'; } }";

using DataFiles = InScene;

} // namespace

TEST(CompactData, EveryCodeGivesItsShape)
{
    // Each row holds the root's members, the extra values they draw on and the expected tree. Keys
    // are given by index, 0 for "a" and 1 for "b". Numbers have their high byte first: 1 and 44
    // make 1 * 256 + 44 = 300, which the second row expects with a minus sign.
    const std::tuple<rt::Bytes, rt::Bytes, std::string> cases[] = {
        {{105, 0, 255, 101, 1, 7}, {}, "{'a':511,'b':-7}"},
        {{103, 0, 0, 1}, {1, 44, 0x3F, 0xC0, 0, 0}, "{'a':-300,'b':1.5}"},
        {{11, 0, 1, 0, 4, 1, 12, 3}, {0, 4, 'x', 2}, "{'a':['t','x',[],true]}"},
        {{112, 0, 3, 1, 0, 9, 4, 1}, {'x'}, "{'a':['t',null,'x']}"},
        {{114, 0, 0, 118, 1, 2}, {}, "{'a':{'x':1,'y':2,'z':0.5},'b':{'x':0,'y':0,'z':1}}"},
        {{116, 0, 0, 0, 100, 1, 9, 255}, {}, "{'a':[{'x':1,'y':2,'z':0.5,'width':3,'height':4,'depth':5,'b':9}]}"},
        {{116, 0, 0, 255, 125, 4}, {}, "{'a':[{'fight':{'displayFrame':260}}]}"},
        {{117, 0, 255, 255, 255}, {}, "{'a':[{'rotationX':0,'rotationY':0,'rotationZ':0,'weight':1}]}"},
        {{123, 0, 255}, {}, "{'a':{'fight':{'displayFrame':1023}}}"},
        {{130, 0, 2, 0, 255, 255, 255}, {}, "{'a':[{'x':1,'y':2,'z':0.5},{}]}"},
        {{131, 0, 124, 1, 255}, {0, 2}, "{'a':[{'fight':{'displayFrame':1}},{}]}"},
        {{77, 100, 1, 5}, {}, "{'b':5}"}, // an unknown code takes no key
    };
    for (const auto& [members, values, json] : cases)
        EXPECT_EQ(rt::json::write(FightDataDecode::Decode(compact(members, values))), rt::json::write(tree(json)));

    // Both members name the same stored point.
    const auto file = compact({114, 0, 0, 114, 1, 0});
    const auto points = FightDataDecode::Decode(file);
    EXPECT_EQ(points["a"], points["b"]);
}

TEST(CompactData, DamagedFilesEndInAnError)
{
    // Nesting this deep has to end in an error that can be caught, not in an exhausted stack.
    rt::Bytes deep;
    for (int i = 0; i < 100000; ++i)
        deep.insert(deep.end(), {10, 0});
    const auto whole = compact({116, 0, 0, 0, 1, 1, 0, 255});
    // Key 2 and point 1 are out of range, since compact() stores two keys and one point and both
    // are counted from 0.
    std::vector<rt::Bytes> files{
        compact({100, 2, 5}),          compact({1, 0, 1}), compact({114, 0, 1}),    compact({118, 0, 3}),
        compact({11, 0, 114}, {0, 1}), compact(deep),      {'G', 'E', 0, 0, 0, 255}};
    // Every shorter beginning of a good file must fail, from the empty one to the one that lacks
    // just the final 255.
    for (std::size_t length = 0; length < whole.size(); ++length)
        files.emplace_back(whole.begin(), whole.begin() + long(length));
    for (const auto& file : files)
        EXPECT_THROW(FightDataDecode::Decode(file), rt::Error) << file.size();
}

TEST_F(DataFiles, TheAnswerComesAtOnceOrAFrameLaterAlsoAfterAFailure)
{
    world.putFile("levels/good/data", " \n{\"size\":3}");
    world.putFile("levels/bad/data", "{\"size\":");
    const auto read = [&](const char* url, ConfigSource source) {
        const auto config = rt::make<Config>();
        source.callback =
            rt::handler(&world, [&](Config& done) { world.heard += rt::textOf(done.data()["size"], " "); });
        config->Init(url, source);
        return config;
    };
    read("good", {.baseURL = "levels"});
    // Data that is handed over is answered at once, even with syn at 0; only reading from files is
    // put off to the next frame.
    read("levels/good", {.data = tree("{'size':4}"), .syn = 0});
    // The path inside the archive leaves out the baseURL. The answer 5 shows that the archive is
    // read and not levels/good/data, which holds 3.
    const auto zip =
        std::make_shared<rt::Zip>(rt::Zip::pack({{"good/data", {'{', '"', 's', 'i', 'z', 'e', '"', ':', '5', '}'}}}));
    read("good", {.baseURL = "levels", .baseZip = zip});
    EXPECT_EQ(world.news(), "3 4 5 ");

    // A broken or absent file still calls back, with no data, so whoever waits is not left
    // hanging. The request released below is the only one that stays silent, hence three answers
    // for four reads.
    const auto late = {read("levels/good", {.syn = 0}), read("levels/bad", {.syn = 0}),
                       read("levels/none", {.syn = 0})};
    read("levels/good", {.syn = 0})->Release();
    EXPECT_EQ(world.news(), "");
    world.driver.step();
    EXPECT_EQ(world.news(), "3 undefined undefined ");
    EXPECT_EQ(late.begin()[2]->error(), "加载资源错误levels/none");
    EXPECT_THROW(Config::ParserStream(late.begin()[1]->LoadBinary("data")), rt::Error);
}

TEST_F(DataFiles, APictureIsDecodedOnceForAllWhoWait)
{
    const auto config = rt::make<Config>();
    config->Init("shared", {.data = rt::record()});
    std::vector<rt::Ref<rt::Bitmap>> pictures;
    // The callback gets either a picture or an error text. The failure is told at once, the
    // pictures a frame later, and both requests for red.atf must share one bitmap.
    for (const char* name : {"red.atf", "none.png", "red.atf"})
        config->LoadPhoto(name, rt::handler(&world, [&](const rt::Ref<rt::Bitmap>& picture, const std::string& error) {
                              picture ? pictures.push_back(picture) : void(world.heard += error);
                          }));
    EXPECT_EQ(world.news(), "File Not Found: none.png");
    world.driver.step();
    ASSERT_EQ(pictures.size(), 2U);
    EXPECT_EQ(pictures[0], pictures[1]);
}

TEST(ScriptData, OnlyWhatWasDeliveredRuns)
{
    // Digests are made from the trimmed text, so the forged file has the digest of the good one
    // but carries a blank more, which is enough to refuse it. The broken file matches its digest
    // and fails only when it is parsed.
    const std::vector<Asset> assets{
        {"levels/good/data", level}, {"levels/forged/data", level + " "}, {"levels/broken/data", "class {"}};
    Assets files(assets);
    const auto keys = rt::digest::makeKeys();
    game::ApplicationConfigure::publicKey = keys.publicKey;
    std::map<std::string, std::string> digests;
    for (const auto& asset : assets)
        digests[asset.key()] = rt::digest::sha256(rt::bytesOf(rt::trim(asset.content)));
    files.configuration("app", "resDigests", game::signedDigests(digests, keys.secretKey));
    Assets::start();

    const auto config = rt::make<Config>();
    config->Init("levels/good");
    ASSERT_EQ(config->format(), Config::FORMAT_SCRIPT);
    EXPECT_EQ(config->data().as<rt::Object>()->call("gameClass", {}), "GameCopyBase");
    const auto bytes = config->LoadBinary("data");
    EXPECT_TRUE(Config::ParserStream(bytes, "levels/good").isObject());
    // The digest belongs to a name as well as to the bytes: the same script is refused under a
    // name that has none.
    EXPECT_THROW(Config::ParserStream(bytes, "levels/other"), rt::Error);

    for (const char* url : {"levels/forged", "levels/broken"}) {
        const auto refused = rt::make<Config>();
        refused->Init(url);
        EXPECT_TRUE(refused->data().isNothing()) << url;
    }
}

TEST(SceneHelpers, ReplacingAlwaysEnds)
{
    // ReplaceHandler repeats until nothing is left to replace: "aab" becomes "ab", then "b". A
    // replacement that contains the searched text would never end that way, so "a" to "(a)" is
    // done in one pass. "bbaa" makes new matches with its neighbours and grows, hence the bound on
    // the size.
    EXPECT_EQ(StringFun::ReplaceHandler("aab", "ab", "b"), "b");
    EXPECT_EQ(StringFun::ReplaceHandler("a+a", "a", "(a)"), "(a)+(a)");
    EXPECT_EQ(StringFun::ReplaceHandler("ab", "", "x"), "ab");
    EXPECT_LT(StringFun::ReplaceHandler("aabb", "ab", "bbaa").size(), 1000U);
    // ReplaceHandlerStr goes through the text once. StringHasAlpha takes no argument and answers
    // for the call before it, so the order of these lines matters.
    EXPECT_EQ(StringFun::ReplaceHandlerStr("aab", "ab", "b"), "ab");
    EXPECT_TRUE(StringFun::StringHasAlpha());
    EXPECT_EQ(StringFun::ReplaceHandlerStr("lv*[lv]", "lv", "100"), "100*[100]");
    EXPECT_FALSE(StringFun::StringHasAlpha());
}

TEST(SceneHelpers, EdgesAreInsideAndParallelsNeverMeet)
{
    const rt::Point a{0, 0}, b{4, 0}, c{0, 4};
    for (const auto& [point, isInside] : {std::pair{rt::Point{1, 1}, true}, {{2, 2}, true}, {b, true}, {{3, 3}, false}})
    {
        EXPECT_EQ(SimpleGeometry::CasePointInTriangle(point, a, b, c), isInside);
        EXPECT_EQ(SimpleGeometry::CasePointInTriangle(point, a, c, b), isInside);
    }
    // All three corners lie on one line, so there is no inside, not even for a point on the same
    // line.
    EXPECT_FALSE(SimpleGeometry::CasePointInTriangle({9, 0}, a, b, {2, 0}));
    // The line y = 3x meets x + y = 4 at (1, 3).
    EXPECT_EQ(SimpleGeometry::GetLineInterSection(a, {1, 3}, b, c), (rt::Point{1, 3}));
    EXPECT_FALSE(SimpleGeometry::GetLineInterSection(a, b, c, {1, 4}));
}

TEST(SceneHelpers, LabelsAndClassesByName)
{
    EXPECT_EQ(Pool::CreateTextField(0, "Kai")->font(), "");
    EXPECT_EQ(Pool::CreateTextField(0, "Tahoma")->color(), 0xFFFFFFU);
    // An explicit 0 means black and must not be taken for a missing colour, which would give
    // white.
    EXPECT_EQ(Pool::CreateTextField(0, "Tahoma", 22, 0)->color(), 0U);
    EXPECT_FALSE(Pool::GetObjectByName("Nothing"));
    EXPECT_THROW(Pool::GetClassByName("Nothing"), rt::Error);
}
