// A step of the start or the login that is left out harms only much later. Each is known here by what it leaves behind.
#include "ane/kivpubfun.h"
#include "basic/Application.h"
#include "basic/account/Account.h"
#include "basic/language/StringFilterUtils.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "basic/usrdtsystem/constdt/ConGameCtrl.h"
#include "basic/usrdtsystem/gcondt/BareTables.h"
#include "particle/ParticlePlayer.h"
#include "runtime/app/Facts.h"
#include "sections/mainWindow/otherclass/GlobalTouchMovie.h"
#include "stream/StreamManager.h"
#include "tests/play/LiveGame.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "utils/CacheClass.h"
#include "utils/Cookie.h"
#include "utils/Session.h"
#include "utils/Statistician.h"
#include "utils/configure/Configures.h"
#include "utils/math/MathEx.h"
#include "utils/server/Servers.h"
#include "utils/view/View.h"
#include "world/game/GameCopyBase.h"

using namespace game;

TEST(Steps, OfStartLoginAndLogoutAllLeaveTheirTraces)
{
    const auto game = rt::make<LiveGame>();
    rt::Facts::instance().becomeLike("android");
    const auto device = ScriptedBinding::put(game->driver, kivpubfun::EXTENSION_ID,
                                             R"({"kivGetSystemMemory": "{\"totalMemory\": 4000}"})");
    game->start(720, 1280, rt::record({{"gameType", "other"}, {"renzhengUrl", "https://id.example/s[num0]"}}));
    game->driver.step(30);

    EXPECT_EQ(ApplicationConfigure::PLANT_FORM, "android");
    EXPECT_EQ(ApplicationConfigure::GAME_TYPE, "other");
    EXPECT_EQ(Application::mapType, Application::BIGMAPTEXTURE);
    EXPECT_TRUE(ConGangBase::instance().running());
    EXPECT_TRUE(game->driver.stepUntil([] { return bool(Servers::curServer()); }, 3000));
    EXPECT_EQ(game->driver.device().idleMode, "keepAwake");
    EXPECT_EQ(Cookie::basic()["client_ver"], "1.3.4");
    const auto view = View::getRenderByKey("bottom3D");
    EXPECT_TRUE(MathEx::defaultView == view && particle::ParticlePlayer::bottomView3D == view);
    EXPECT_TRUE(world::GameCopyBase::bottomLayer == View::getContainByKey("bottomSprite"));
    EXPECT_TRUE(GlobalTouchMovie::instance().showing());
    EXPECT_TRUE(CacheClass::createCache());
    EXPECT_FALSE(ConGameCtrl::instance().isPrepared());

    // The connection is lost while the resources are looked through, and the law does not know him.
    UserData::addStateChangeHandler(rt::handler(game.get(), [](UserDataState state) {
        if (state != UserDataState::LOGINED) return;
        Session::isRealNameKnown = false;
        StreamManager::instance().Close();
    }));
    game->act("tap LoginMainUI_quick\nuntil screen CreateCustGeneral 3000");
    EXPECT_TRUE(Application::isLogin() && ConGameCtrl::instance().isPrepared());
    EXPECT_TRUE(game->driver.stepUntil([] { return StreamManager::instance().connected(); }, 3000));
    EXPECT_EQ(Cookie::getBasePathVal("appCheck", "loginState"), 0);
    EXPECT_EQ(device->asked["renzheng"].at(0), "https://id.example/s1");
    EXPECT_EQ(device->asked["renzheng"].at(1), UserData::account());
    const rt::Value pairs = Configures::getConfigure("keywords", "Test")["data"][2];
    const std::string word = (*pairs.entries().begin()).key.text();
    EXPECT_NE(StringFilterUtils::instance().stringFilter(word), word);

    UserData::cleanUser();
    game->act("until screen Login");
    EXPECT_FALSE(Application::isLogin() || ConGameCtrl::instance().isPrepared());
    EXPECT_EQ(Account::uid(), "");
    EXPECT_EQ(rt::reportedErrors(), 0);
}
