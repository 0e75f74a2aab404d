// Resources from packs, own files and downloads, and what happens when something is wrong with them.
#include "Assets.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "utils/Channel.h"
#include "utils/filesystem/FileEditorLite.h"
#include "utils/resource/PackSpace.h"
#include "utils/resource/ResourceDigests.h"

#include <sys/resource.h>

using namespace game;
using rt::Value;

namespace {

constexpr int packed = 0, single = resourceSingle, compressed = resourceCompressed;

const std::vector<Asset>& shipped()
{
    static const std::vector<Asset> all{
        {"a.txt", std::string(95, 'a')},
        {"textures/b.txt", "crosses into the next pack"},
        {"c.txt", std::string(500, 'c'), compressed},
        {"page.htm", "a file of its own", single},
        {"small.txt", "small and compressed", single | compressed},
        {"res/windows/d.txt", "for desktops"},
        {"d.txt", "for all"},
    };
    return all;
}

// As shipped, with one of them in a newer form.
std::vector<Asset> listWith(const Asset& newer)
{
    auto all = shipped();
    std::erase_if(all, [&](const Asset& asset) { return asset.path == newer.path; });
    all.push_back(newer);
    return all;
}

bool download(const Asset& asset)
{
    return Resources::writeData(asset.key(), rt::make<rt::ByteBuffer>(asset.stored()), DataType::binary);
}

// As if the disk were full then.
void limitFilesTo(rlim_t size)
{
    signal(SIGXFSZ, SIG_IGN);
    const rlimit limit{size, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &limit);
}

struct Reports
{
    Reports()
    {
        rt::setReportSink([this](const rt::Report& report) { all.emplace_back(report.text); });
    }
    ~Reports() { rt::setReportSink({}); }
    std::vector<std::string> all;
};

struct Shell : rt::Counted
{
    void wipe() { ++wipes; }
    int wipes = 0;
};

} // namespace

TEST(Resources, ReadWhereverTheyLie)
{
    const Assets assets(shipped());
    Assets::start();
    for (const Asset& asset : shipped()) {
        if (asset.path == "d.txt") continue;
        const auto path = asset.path.starts_with("res/windows/") ? "d.txt" : asset.path;
        EXPECT_EQ(textAt(path), asset.content);
        EXPECT_EQ(textAt("res/" + path), asset.content);
        EXPECT_TRUE(Resources::hasData(path));
    }
    EXPECT_EQ(Resources::getRealPath("textures/b.txt"), "res/public/textures/b.txt");
    EXPECT_EQ(Resources::getCRCPath("page.htm"), "res/" + shipped()[3].key());
    EXPECT_EQ(textIn(rt::File::application().resolve(Resources::getPackagePath("page.htm"))), "a file of its own");

    assets.put("data/storage/help.htm", "direct");
    assets.put("elsewhere", "private");
    EXPECT_EQ(textAt(rt::File::storage().inside("help.htm").path()), "direct");
    EXPECT_EQ(textAt((assets.path / "elsewhere").string()), "");
    EXPECT_EQ(textAt("file://" + (assets.path / "elsewhere").string()), "");
}

TEST(Resources, AnObjectMayLieInSeveralPacks)
{
    const Value hero = rt::record({{"name", "吕布"}});
    for (int i = 0; i < 60; ++i)
        hero.set(rt::textOf("skill", i), i * i);
    const std::string content(rt::textIn(rt::amf3::encode(hero)));
    const Assets assets({{"plain", content}, {"compressed", content, compressed}});
    Assets::start();
    for (const char* path : {"plain", "compressed"}) {
        EXPECT_GT(Resources::getPathInfo(path)->size, 200) << path;
        EXPECT_TRUE(rt::deepEquals(Resources::readData("Test", path, DataType::object), hero)) << path;
    }
}

TEST(Resources, ANewerCopyOutlivesARestart)
{
    for (const int flags : {packed, compressed, single}) {
        const Asset newer{"textures/b.txt", "newer" + std::string(200, '!'), flags, 2, 2};
        Assets assets(shipped());
        assets.list("data/storage", listWith(newer), 2);
        Assets::earlierRun([&] {
            EXPECT_EQ(textAt(newer.path), "crosses into the next pack");
            std::vector<std::string> toFetch;
            EXPECT_EQ(Resources::isUpdate(newer.path, toFetch), newer.stored().size());
            EXPECT_EQ(toFetch, std::vector{newer.path});
            EXPECT_TRUE(download(newer));
            EXPECT_EQ(Resources::isUpdate(newer.path, toFetch), Resources::isCurrent);
            EXPECT_EQ(textAt(newer.path), newer.content);
        });
        Assets::earlierRun([&] {
            EXPECT_EQ(textAt(newer.path), newer.content);
            EXPECT_EQ(textAt("a.txt"), shipped()[0].content);
            EXPECT_TRUE(Resources::dltFile(newer.key()));
            EXPECT_FALSE(Resources::dltFile(newer.key()));
        });
        Assets::earlierRun([&] { EXPECT_EQ(textAt(newer.path), "crosses into the next pack"); });
    }
}

TEST(Resources, OfEqualCopiesTheShippedOneIsRead)
{
    const Asset other{"res/windows/d.txt", "the same revision", packed, 2};
    Assets assets(shipped());
    assets.list("data/storage", listWith(other), 2);
    Assets::start();
    ASSERT_TRUE(download(other));
    EXPECT_EQ(textAt("d.txt"), "for desktops");
    EXPECT_EQ(Resources::getPathInfo("d.txt")->flags & localStore, 0);
    std::vector<std::string> toFetch;
    EXPECT_EQ(Resources::isUpdate("d.txt", toFetch), Resources::isCurrent); // it would be thrown away again
}

// The new copy goes where the old one was, and the disk is full in the middle of it.
TEST(Resources, AHalfWrittenCopyIsNeverRead)
{
    const Asset first{"c.txt", std::string(2000, '1'), packed, 2, 2},
        second{"c.txt", std::string(1500, '2'), packed, 2, 2};
    Assets assets(shipped());
    assets.list("data/storage", listWith(first), 2);
    Assets::earlierRun([&] {
        EXPECT_TRUE(download(first));
        limitFilesTo(1000);
        const Reports reports;
        EXPECT_FALSE(download(second));
        EXPECT_EQ(reports.all.size(), 2u);
        EXPECT_EQ(textAt("c.txt"), shipped()[2].content);
    });
    Assets::start();
    EXPECT_EQ(textAt("c.txt"), shipped()[2].content);
    EXPECT_TRUE(download(second));
    EXPECT_EQ(textAt("c.txt"), second.content);
}

// A copy could not be replaced, and the next resource takes its place.
TEST(Resources, AnotherHalfWrittenCopyIsNeverReadEither)
{
    const Asset old{"c.txt", std::string(2000, '1'), packed, 2, 2}, behind{"d.txt", "behind it", packed, 2, 2},
        larger{"c.txt", std::string(3000, '2'), packed, 2, 2}, other{"a.txt", std::string(1500, '3'), packed, 2, 2};
    Assets assets(shipped());
    assets.list("data/storage", {old, behind, other}, 2);
    Assets::earlierRun([&] {
        const Reports reports;
        EXPECT_TRUE(download(old));
        EXPECT_TRUE(download(behind));
        limitFilesTo(2500);
        EXPECT_FALSE(download(larger));
        limitFilesTo(1000);
        EXPECT_FALSE(download(other));
    });
    Assets::start();
    EXPECT_EQ(textAt("c.txt"), shipped()[2].content);
    EXPECT_EQ(textAt("a.txt"), shipped()[0].content);
    EXPECT_EQ(textAt("d.txt"), behind.content);
}

TEST(Resources, WhatNeedsAnUpdate)
{
    const struct
    {
        const char* what;
        int masterVersion, masterFlags;
        std::uint32_t clients;
        bool isShipped, isFetched;
    } cases[] = {
        {"the same version", 1, masterForce, 0, true, false},
        {"a newer one", 2, masterForce, 0, true, true},
        {"a newer one, not wanted", 2, 0, 0, true, false},
        {"wanted only when missing", 2, masterWhenMissing, 0, true, false},
        {"missing", 2, masterWhenMissing, 0, false, true},
        {"for clients 130 to 140", 2, masterForce, 140u << 16 | 130, true, true},
        {"for clients 135 to 140", 2, masterForce, 140u << 16 | 135, true, false},
        {"for nobody", 2, masterForce, 134, true, false},
    };
    const Value master = rt::record();
    std::vector<Asset> assets;
    for (const auto& one : cases) {
        MasterEntry entry{std::uint32_t(one.masterVersion), 0, one.clients, one.masterFlags, 0, 77};
        const Asset asset{one.what, "content"};
        master.set(asset.key(), toValue(entry));
        if (one.isShipped) assets.push_back(asset);
    }
    Assets folder(assets);
    folder.configuration("app", "resList", rt::record({{"ver", 1}, {"resources", master}}));
    folder.configuration("app", "resourceZip", rt::record({{"a newer one", "ui.zip"}}));
    Assets::start();
    std::vector<std::string> toFetch;
    for (const auto& one : cases)
        EXPECT_EQ(Resources::isUpdate(one.what, toFetch), one.isFetched ? 77 : Resources::isCurrent) << one.what;
    EXPECT_EQ(toFetch, (std::vector<std::string>{"a newer one", "missing", "for clients 130 to 140"}));

    toFetch.clear();
    EXPECT_EQ(Resources::isUpdate("a newer one", toFetch, true), 77);
    EXPECT_EQ(Resources::isUpdate("a newer one", toFetch, true), Resources::isCurrent); // comes with the same archive
    EXPECT_EQ(toFetch, std::vector<std::string>{"ui_public.zip"});
}

TEST(Resources, KeysFromOutsideNameNothingElse)
{
    Assets assets({{"page.htm", "page", single}});
    Assets::start();
    const Value master = Configures::getConfigure("resList", "Test")["resources"];
    for (const char* key : {"../../settings", "", "ABC", "123456789", "a/b"}) {
        master.set(key, rt::array({2, 0, 0, 3, 1, 1, 1}));
        EXPECT_FALSE(Resources::writeData(key, "x", DataType::string)) << key;
    }
    EXPECT_FALSE(Resources::writeData("abc", "x", DataType::string)); // unlisted
}

TEST(Resources, AnUnknownPathPutsTheShippedListBackOnce)
{
    Assets assets(shipped());
    assets.list("data/storage", {{"new.txt", ""}}, 2);
    assets.configuration("app", "fullCheckList", rt::record({{"ver", 7}}));
    Assets::start();
    Reports reports;
    EXPECT_FALSE(Resources::hasData("a.txt"));
    EXPECT_EQ(textAt("a.txt"), "");
    ASSERT_EQ(reports.all.size(), 1u);
    EXPECT_TRUE(reports.all[0].starts_with("总表中没有此资源的信息:a.txt,BinVer=2,Objver=2,crcs = [\""));
    EXPECT_TRUE(reports.all[0].ends_with("fullCheckList.ver = 7"));
    EXPECT_EQ(textAt("a.txt"), shipped()[0].content);

    assets.list("data/storage", {{"new.txt", ""}}, 3);
    EXPECT_EQ(textAt("none"), "");
    EXPECT_EQ(reports.all.size(), 2u);
    const auto stored = rt::File::storage().inside("cfgs/simplified/allSrv/resList");
    EXPECT_EQ(FileEditorLite::readObject(stored)["ver"], Value(3));
}

TEST(Resources, ADamagedDownloadWipesWhatIsStored)
{
    const Asset newer{"page.htm", "newer", single, 2, 2};
    Assets assets(shipped());
    assets.list("data/storage", listWith(newer), 2);
    const auto shell = rt::make<Shell>();
    Resources::wipeAndExit = rt::handler(shell.get(), &Shell::wipe);
    Assets::start();
    const Reports reports;
    ASSERT_TRUE(download(newer));
    rt::File::storage().inside("res/" + newer.key()).remove();
    EXPECT_EQ(textAt("page.htm"), "");
    EXPECT_EQ(shell->wipes, 1);
    Channel::setSourceObj(rt::record({{"isbanhao", true}}));
    EXPECT_EQ(textAt("page.htm"), "");
    EXPECT_EQ(shell->wipes, 1);
}

TEST(Resources, WhatRunsIsReadAsItWasDelivered)
{
    const auto keys = rt::digest::makeKeys();
    ApplicationConfigure::publicKey = keys.publicKey;
    const std::vector<Asset> scripts{
        {"scripts/a.dys", "class A", compressed}, {"scripts/b.dys", "class B"}, {"c", "unlisted"}};
    Assets assets(scripts);
    assets.configuration("app", "resDigests",
                         signedDigests({{scripts[0].key(), rt::digest::sha256(scripts[0].stored())},
                                        {scripts[1].key(), rt::digest::sha256(rt::bytesOf("class b"))}},
                                       keys.secretKey));
    Assets::start();
    const Reports reports;
    EXPECT_EQ(Resources::readChecked("Test", "scripts/a.dys", DataType::string), "class A");
    EXPECT_TRUE(Resources::readChecked("Test", "scripts/b.dys", DataType::string).isNull());
    EXPECT_TRUE(Resources::readChecked("Test", "c", DataType::string).isNull());
    assets.put("data/storage/own.dys", "class Own");
    EXPECT_TRUE(
        Resources::readChecked("Test", rt::File::storage().inside("own.dys").path(), DataType::string).isNull());
}

TEST(Resources, PlainFilesNeedNoList)
{
    const Folders folders;
    folders.put("app/res/public/a.txt", "for all");
    folders.put("app/res/public/b.txt", "for all");
    folders.put("app/res/windows/a.txt", "for desktops");
    ApplicationConfigure::PLANT_FORM = "windows";
    Resources::outList = true;
    Resources::init();
    EXPECT_EQ(textAt("a.txt"), "for desktops");
    EXPECT_EQ(textAt("res/b.txt"), "for all");
    EXPECT_EQ(textAt("c.txt"), "");
    EXPECT_FALSE(Resources::hasData("c.txt"));
    std::vector<std::string> toFetch;
    EXPECT_EQ(Resources::isUpdate("a.txt", toFetch), Resources::isCurrent);
}

TEST(PackSpace, TakesWhatFitsAndJoinsNeighbours)
{
    const auto pairs = [](std::initializer_list<std::pair<int, int>> slots) {
        const Value list = rt::array();
        for (const auto& [offset, size] : slots)
            list.push(rt::array({offset, size}));
        return list;
    };
    const struct
    {
        Value free;
        int length, end, place;
        Value left;
    } cases[] = {
        {pairs({{0, 20}, {500, 60}}), 40, 1000, 500, pairs({{0, 20}, {540, 20}})},
        {pairs({{0, 20}}), 40, 1000, 1000, pairs({{0, 20}})},
        {pairs({{0, 20}, {990, 10}}), 40, 1000, 990, pairs({{0, 20}})}, // the pack grows by 30
        {pairs({{100, 50}, {150, 30}}), 80, 1000, 100, pairs({})},
        {pairs({{150, 30}, {300, 5}, {180, 120}, {100, 50}, {-5, 3}, {7, -1}}), 1, 1000, 100, pairs({{101, 204}})},
    };
    for (const auto& [free, length, end, place, left] : cases) {
        PackSpace space(free);
        EXPECT_EQ(space.placeFor(length, end), place);
        space.fill(place, length);
        EXPECT_TRUE(rt::deepEquals(space.toValue(), left)) << place;
    }
}
