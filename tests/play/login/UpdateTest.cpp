// A newer client, and the expansion pack of a store's build.
#include "tests/play/LiveGame.h"

#include "ane/kivpubfun.h"
#include "google/GoogleLoadFile.h"
#include "google/GoogleStore.h"
#include "runtime/app/Facts.h"
#include "runtime/io/Zip.h"
#include "sections/versionupdate/UpdateWindow.h"
#include "sections/versionupdate/VersionUpdate.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "utils/view/View.h"

using namespace game;
using rt::Value;
namespace fs = std::filesystem;

namespace {

constexpr auto agree = "until screen MsgBox\ntap 确定";

rt::File package() { return rt::File::documents().inside("quelmar/loadFile/apk/newer.zip"); }

} // namespace

TEST(Update, OutlivesACutLineAndARestartAndStartsTheUpdater)
{
    const auto game = rt::make<LiveGame>();
    game->ask("/control", R"({"update": {"forced": true}})");
    game->ask("/control",
              R"({"fault": {"where": "/package/", "kind": "none", "times": 2}})"); // its size, and the first range
    game->ask("/control", R"({"fault": {"where": "/package/", "kind": "cut"}})");
    game->begin();
    game->act(agree);
    game->driver.stepUntil([] { return false; }, 40);
    game->shoot("update");
    const auto part = package().size();
    ASSERT_EQ(part, 524288u);

    // Another run of the program on the same data goes on. It finds no updater, and keeps the archive.
    const auto written = fs::last_write_time(package().path());
    fs::create_hard_link(package().path(), game->path / "part");
    EXPECT_EQ(game->play(rt::textOf(agree, "\nuntil text 正在解开\nframes 30\n")), 0) << game->output();
    EXPECT_GT(fs::last_write_time(game->path / "part"), written) << "it has begun anew";
    EXPECT_TRUE(package().exists());
    EXPECT_EQ(package().parent().inside("quelmar/client.bin").size(), 1'300'000u);

    game->put("quelmar.exe", "#!/bin/sh\necho \"$#:$1\" > \"$0.tmp\"; mv \"$0.tmp\" \"$0.told\"\n");
    fs::permissions(game->path / "quelmar.exe", fs::perms::owner_all);
    game->driver.stepUntil([] { return rt::App::instance().isExiting(); }, 400);
    for (int i = 0; i < 200 && !fs::exists(game->path / "quelmar.exe.told"); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(25));
    std::string told;
    std::ifstream(game->path / "quelmar.exe.told") >> told;
    EXPECT_EQ(told, "1:" + package().parent().path() + "/quelmar");
    EXPECT_FALSE(package().exists());
}

TEST(Update, IsOfferedToWhoAsksAndRefusedWithAWrongSignature)
{
    const auto game = rt::make<LiveGame>();
    game->start();
    game->act("enter");
    VersionUpdate::cheakSer();
    game->act("until text 已是最新版本\nhome");

    game->ask("/control", R"({"update": {"updateSign": "00"}})");
    VersionUpdate::cheakSer();
    game->act("until screen MsgBox\ntap 取消\nuntil closed MsgBox\nhome");
    EXPECT_FALSE(UpdateWindow::instance().isShown());
    VersionUpdate::cheakSer();
    game->act(agree);
    const auto& opened = game->driver.device().openedAddresses;
    ASSERT_TRUE(game->driver.stepUntil([&] { return !opened.empty(); }, 300));
    EXPECT_TRUE(opened[0].ends_with("/package/newer.zip"));
    EXPECT_TRUE(package().parent().children().empty());
    EXPECT_FALSE(UpdateWindow::instance().isShown());
    game->act("home\nlogout\nuntil screen MsgBox"); // every new connection brings it again
}

TEST(FUnZip, WritesNothingOutsideItsFolder)
{
    const Folders folders;
    rt::Driver driver;
    const auto ear = rt::make<rt::Counted>();
    const auto unpack = [&](const std::string& name, bool isLink = false) {
        auto archive = rt::Zip::pack({{name, {1, 2}}});
        const auto header = rt::textIn(archive).find("PK\1\2");
        if (isLink) archive[header + 41] = 0xA1; // its kind of file
        rt::File::storage().inside("a.zip").write(archive);
        std::vector<FUnZip::State> states;
        FUnZip::unZip(rt::File::storage().inside("a.zip"), rt::File::storage().inside("out"),
                      rt::handler(ear.get(), [&](FUnZip::State state) { states.push_back(state); }));
        driver.step(5);
        FUnZip::clear();
        return states;
    };
    const std::vector refused{FUnZip::INITED, FUnZip::ERROR};
    EXPECT_EQ(unpack("../up"), refused);
    EXPECT_EQ(unpack(folders.path / "absolute"), refused);
    EXPECT_EQ(unpack("link", true), refused);
    EXPECT_EQ(rt::File::storage().children().size(), 1u);
    EXPECT_EQ(unpack("a/b"), (std::vector{FUnZip::INITED, FUnZip::CHANGE, FUnZip::COMPELET}));
}

TEST(Expansion, APhoneFetchesItsPackBeforeTheLayersExist)
{
    const auto game = rt::make<LiveGame>();
    rt::Facts::instance().becomeLike("android");
    const auto store =
        ScriptedBinding::put(game->driver, kivpubfun::EXTENSION_ID, R"({"getObbFilePath": "packs/main.obb"})");
    std::vector<std::string> keys;
    store->meanwhile["getObbUrl"] = [&] {
        keys.emplace_back(store->asked["getObbUrl"].at(0).text());
        store->report(keys.size() == 1 ? "dontAllow_extapk" : "allow_extapk", game->web() + "/package/main.obb");
    };
    game->ask("/control", R"({"expansion": "main.obb", "fault": {"where": "/package/", "kind": "stall"}})");
    game->put("player/documents/packs/diary.txt", "his own");
    game->put("player/storage/res/old.bin", "old");
    game->begin(720, 1280, rt::record({{"platFormType", "googleStore"}, {"pubKey", "KEY"}}));

    const auto marker = rt::File::storage().inside("ggVer.xxx");
    ASSERT_TRUE(game->driver.stepUntil([&] { return marker.exists() || View::getContainByKey("topSprite"); }, 900));
    EXPECT_EQ(textIn(marker), "1.3.4d");
    EXPECT_EQ(keys, (std::vector<std::string>{"KEY", "KEY"}));
    EXPECT_EQ(rt::File::storage().inside("res/expansion.bin").size(), 600'000u);
    EXPECT_FALSE(rt::File::storage().inside("res/old.bin").exists());
    EXPECT_EQ(rt::File::documents().inside("packs").children().size(), 1u) << "the diary stays, and the pack goes";
    game->act("until screen Login");
    EXPECT_TRUE(GoogleLoadFile::progressText(500 << 10, 100 << 20).ends_with("500.00K / 100.00M(0%)"));
    EXPECT_TRUE(GoogleLoadFile::progressText(3 << 20, 100 << 20).ends_with("3.00M / 100.00M(3%)"));

    std::vector<bool> answers;
    const auto check = [&] {
        GoogleStore::instance().init(rt::handler(game.get(), [&](bool is) { answers.push_back(is); }));
    };
    check();
    EXPECT_EQ(keys.size(), 2u) << "it is there";
    marker.remove();
    game->driver.device().grantsStoring = false;
    check();
    EXPECT_EQ(answers, (std::vector{true, false}));
}
