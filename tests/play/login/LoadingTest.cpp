// What covers the game while the player waits. The pictures are in build/pictures/login/.
#include "tests/play/LiveGame.h"

#include "basic/component/button/ButtonBase.h"
#include "basic/fight/Fight.h"
#include "core/Sections.h"
#include "sections/loading/LoadingUI.h"
#include "sections/login/Login.h"
#include "sections/progressBar/ProgressBar.h"
#include "sections/resource/CheckUpdataResource.h"
#include "sections/worldmap/GoToMission.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "tests/localserver/TestClient.h"
#include "utils/events/TouchPoints.h"
#include "utils/resource/ResourceKey.h"
#include "utils/resource/Resources.h"
#include "utils/server/Servers.h"
#include "utils/user/UserData.h"
#include "utils/view/View.h"

using namespace game;

namespace {

bool isInputOn() { return TouchPoints::isTouchable() && Sections::canEsc; }

void showEveryBackground(LiveGame& game, const char* shape)
{
    game.act("enter\nrest");
    const auto view = View::getRenderByKey("top3D");
    const auto camera = view->camera();
    const std::uint32_t map = game.driver.picture()->pixel(100, 300);
    for (const int type : {0, 1, 2, 3, 5}) {
        ProgressBar::showProgress("Test", 60, "正在排兵布阵", 4, type);
        game.driver.step(5);
        game.shoot(rt::textOf("progress", type, "-", shape));
        EXPECT_FALSE(isInputOn());
        EXPECT_EQ(rt::GpuStage::instance().visible, type != 5) << type;
        EXPECT_EQ(view->camera() == camera, type != 2) << type;
        EXPECT_EQ(game.driver.picture()->pixel(100, 300) == map, type == 2 || type == 3) << type;
        ProgressBar::hideProgress("Test");
        game.driver.step(60);
        EXPECT_TRUE(isInputOn() && rt::GpuStage::instance().visible && view->camera() == camera) << type;
    }
    game.act("check");
}

void refuseFiles(LiveGame& game)
{
    for (const char* server : {"/res/", "/b/res/"})
        game.act(rt::textOf(R"(control {"fault": {"where": ")", server, R"(", "kind": "refuse", "times": 9999}})"));
}

// The next edition has a newer one, which the player no longer holds.
void makeModuleLack(const rt::Key& module, std::string_view path)
{
    EXPECT_TRUE(Resources::dltFile(resourceKey(publicDirectory, path)));
    Resources::SetModuleCheckResource(module, rt::array({path}));
    CheckUpdataResource::clearOneCach(module);
}

rt::Ref<LiveGame> onTheWayToAMapThatCannotCome()
{
    const auto game = rt::make<LiveGame>();
    game->start();
    game->act("control {\"edition\": 2}\nenter");
    refuseFiles(*game);
    makeModuleLack("worldMap_pvp", "singleFiles/account.png");
    goToMission("m4001", "cC0_0", "Test");
    return game;
}

} // namespace

TEST(Loading, ShowsEveryBackgroundWide)
{
    const auto game = rt::make<LiveGame>();
    game->start();
    showEveryBackground(*game, "wide");
}

TEST(Loading, ShowsEveryBackgroundTall)
{
    const auto game = rt::make<LiveGame>();
    game->start(720, 1280);
    showEveryBackground(*game, "tall");
}

TEST(Loading, TheWaitingSignTakesAllTouchesUntilItGivesUp)
{
    const auto game = rt::make<LiveGame>();
    game->start();
    const auto reachable = [] {
        return std::ranges::count_if(TouchObjects::areas(), [](auto& one) {
            return one->module == ButtonBase::NAME && TouchObjects::whereToTap(one);
        });
    };
    auto& sign = LoadingUI::instance();
    for (int i = 0; i < 2; ++i) { // the second call counts anew
        sign.show(*View::getContainByKey("topSprite"), 3);
        game->driver.step(40);
        EXPECT_EQ(reachable(), 0);
    }
    game->shoot("waiting");
    game->driver.step(10);
    EXPECT_FALSE(sign.isShown());
    EXPECT_GT(reachable(), 0);
}

TEST(Loading, NobodyLogsInWithoutTheFilesThatTheLoginNeeds)
{
    const auto game = rt::make<LiveGame>();
    game->start();
    game->act("control {\"edition\": 2}\nenter");
    refuseFiles(*game);
    makeModuleLack("before_login", "singleFiles/account.png");
    game->act("logout\nuntil text 补充辎重");
    for (int frame = 0; frame < 300; ++frame) { // several tries
        ASSERT_FALSE(isInputOn()) << frame;
        ASSERT_TRUE(std::ranges::count(play::look(), "补充辎重", &play::Seen::text)) << frame;
        game->driver.step();
    }
    game->shoot("files");
    game->act("control {\"calm\": 1}");
    EXPECT_TRUE(game->driver.stepUntil(&isInputOn, 600));
    game->act("enter");
}

TEST(Loading, AScreenOpensAfterItsModuleHasComeFromTheServerThatWorks)
{
    const auto game = rt::make<LiveGame>();
    game->start();
    game->act("control {\"edition\": 2}\nenter");
    game->act(R"(control {"fault": {"where": "/res/", "kind": "refuse", "times": 9999}})");
    makeModuleLack("GameSetting", "singleFiles/account.png");
    makeModuleLack("second", "textures/other/back.png");
    std::vector<int> codes;
    const auto note = rt::handler(game.get(), [&](int code) { codes.push_back(code); });

    EXPECT_FALSE(Sections::actSection("GameSetting", {}, "Test"));
    EXPECT_TRUE(CheckUpdataResource::checkModuleResource("second"));        // waits, and has no callback
    EXPECT_TRUE(CheckUpdataResource::checkModuleResource("nothing", note)); // waits too
    ProgressBar::showProgress("Test", 10, "", 0, ProgressBar::PROCESSBAR_NONE);
    ProgressBar::hideProgress("Test", true, 0);
    EXPECT_FALSE(isInputOn()) << "the download still blocks it";
    game->act("until screen GameSetting");
    EXPECT_TRUE(game->driver.stepUntil([&] { return !codes.empty(); }, 600));
    EXPECT_TRUE(isInputOn());
    EXPECT_FALSE(CheckUpdataResource::checkModuleResource("second", note));

    game->act(R"(control {"fault": {"where": "/b/res/", "kind": "refuse", "times": 9999}})");
    makeModuleLack("second", "singleFiles/account.png");
    for (std::size_t answers : {2, 3}) { // one that failed is checked again
        EXPECT_TRUE(CheckUpdataResource::checkModuleResource("second", note));
        EXPECT_TRUE(game->driver.stepUntil([&] { return codes.size() == answers; }, 900));
    }
    EXPECT_EQ(codes, (std::vector{0, 1, 1}));
    EXPECT_TRUE(isInputOn());
}

TEST(Loading, AMissionOfTheSharedWorldWaitsForItsMapAndAMessageToo)
{
    const auto game = onTheWayToAMapThatCannotCome();
    test::TestClient(Servers::curServer()->port).takeOver(UserData::account(), UserData::password(), UserData::uid());
    EXPECT_FALSE(isInputOn());
    EXPECT_EQ(SLGMain::getInstance().nowArea, UserData::pveKey());
    game->act("control {\"calm\": 1}\nuntil text 已在别处登录\nrest\nback\nuntil screen Login");
}

TEST(Loading, WhoCannotGetTheMapOfTheSharedWorldKeepsHisOwn)
{
    const auto game = onTheWayToAMapThatCannotCome();
    game->await(&isInputOn);
    game->act(R"(control {"fight": {"uid": "@", "turn": 0, "enemy": {"member": [{"id": "kou0_0"}]}}})"
              "\njoin\nuntil text 技能点");
    Fight::over();                                                        // which has taken the map away
    game->act("until screen worldMap\ncontrol {\"calm\": 1}\nframes 60"); // nor is he taken there later
    EXPECT_EQ(SLGMain::getInstance().nowArea, UserData::pveKey());
}

TEST(Loading, StoriesOfTheMapWaitForTheirFilesInTheirOrder)
{
    const auto game = rt::make<LiveGame>();
    game->start();
    game->act("control {\"edition\": 2}\nenter");
    refuseFiles(*game);
    makeModuleLack("AtvStoryPlayer", "singleFiles/account.png");
    for (const char* story : {"doorKicked", "strongholdTaken"}) {
        Fight::addBackMapDo(rt::record({{"type", "story_play"}, {"storyId", story}}));
        game->driver.step(30);
    }
    EXPECT_EQ(Fight::backMapDo()[0]["storyId"], "strongholdTaken") << "it took the place of the other, without end";

    game->await([] { // what the back key gives back to the map does not begin anew at once
        const bool hasStayed = Fight::backMapDo().size() == 2;
        Sections::clearWaitSecParamList();
        return hasStayed;
    });
    game->act("control {\"calm\": 1}\nuntil text 寨主招了\nrest\nback\nuntil text 等你们来了再踹\nrest\nback");
}
