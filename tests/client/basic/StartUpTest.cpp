// The whole client from its first turn to the login screen, into the game and back, with a few tables as its content
// and recorders in the place of screens and services.
#include "basic/StartUp.h"
#include "basic/usrdtsystem/MainBlock.h"

#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "core/Sections.h"
#include "particle/ParticlePlayer.h"
#include "runtime/app/Device.h"
#include "runtime/app/Driver.h"
#include "runtime/display/FontBook.h"
#include "runtime/value/Convert.h"
#include "tests/client/sound/Ear.h"
#include "tests/client/user/GameFolders.h"
#include "tests/runtime/media/Tone.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Notice.h"
#include "utils/user/UserData.h"
#include "utils/view/View.h"

#include <csignal>
#include <sys/wait.h>

using namespace game;
using Shell = ApplicationShell;

namespace {

// The diary writes its name, Login, whenever this section becomes active.
struct LoginScreen final : Section // in place of the real one, which needs content
{
    LoginScreen() : Section("Login") {}
};

// Sits in the hooks of the shell and listens to notices, and writes what arrives into one text in
// order of arrival. Each entry ends with a semicolon and a space, so a test compares a whole
// sequence at once, including what must not be in it.
struct Diary : rt::Counted
{
    Diary()
    {
        Shell::tell = rt::handler(this, [this](const rt::Key& text) { add("tell " + text.text()); });
        // The handler is kept, not called: a test plays the player's consent by calling confirm.
        Shell::ask = rt::handler(this, [this](const rt::Key& text, const rt::Handler<void()>& confirmed) {
            add("ask " + text.text());
            confirm = confirmed;
        });
        Shell::addFlyMsg = rt::handler(this, [this](const std::string& text) { add("fly " + text); });
        Shell::isProgressShown = rt::handler(this, [this] { return isProgressShown; });
        Shell::showProgress = rt::handler(this, [this](double percent, const std::string& text, int frames) {
            isProgressShown = true;
            add(rt::textOf(percent, "% in ", frames, " ", text));
        });
        Shell::refreshProgressMsg = rt::handler(this, [this](const std::string& text) { add(text); });
        // The bar counts as shown until hide() is called, because the real one needs time to fade.
        // What is to follow waits in whenHidden.
        Shell::hideProgress = rt::handler(this, [this](const rt::Handler<void()>& hidden) {
            add("hide");
            whenHidden = hidden;
        });
        // The login screen is registered when the shell resets this layer. Nothing is written for
        // it, so the first entry of a start is the opening of Login.
        Shell::resetGlobalTouchMovie = rt::handler(this, [] { Sections::regist(*rt::make<LoginScreen>()); });
        Shell::resetMainWindow = rt::handler(
            this, [this](const rt::Value&, bool entersGame) { add(entersGame ? "enter main window" : "main window"); });
        Shell::clearMainWindow = rt::handler(this, [this] { add("clear main window"); });
        Shell::showEnterGameMove = rt::handler(this, [this] { add("entry"); });
        Shell::setRoleData = rt::handler(this, [this](Shell::RoleNews news) { add(rt::textOf("role ", int(news))); });
        Notice::addEventListener("Test", Application::LOG_OUT, rt::handler(this, [this] { add("log out"); }));
        Notice::addEventListener(
            "Test", Sections::SECTION_ACTIVE,
            rt::handler(this, [this](const rt::Key&, const rt::Value& name) { add("open " + rt::toText(name)); }));
    }

    void hide() // as the bar does when it has faded
    {
        isProgressShown = false;
        // The handler is taken out before it runs, so one that it sets itself for a next bar is
        // not lost.
        std::exchange(whenHidden, {})();
    }
    void add(const std::string& line) { text += line + "; "; }
    // Empties the text, so each expectation sees only what came after the previous one.
    std::string take() { return std::exchange(text, {}); }

    std::string text;
    bool isProgressShown = false;
    rt::Handler<void()> confirm, whenHidden;
};

struct Client
{
    // The configuration has to be in its folder before StartUp::begin. The diary, a member, is
    // already in the hooks by then and so records the start from its first entry.
    explicit Client(const GameFolders& folders)
    {
        folders.put("app/config.obj", R"({"source":"test","languagesSupported":["simplified"]})");
        rt::FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
        StartUp::begin();
        rt::Stage::instance().open({.width = 640, .height = 360, .hidden = true});
        isStarted = driver.stepUntil(&StartUp::isDone, 100);
    }
    // Entries from before the step are returned too, so a test has to take them first if it wants
    // this frame alone.
    std::string next() // what happens in one frame
    {
        driver.step();
        return diary->take();
    }

    // Declared before the diary so that it is made first and destroyed last.
    rt::Driver driver;
    const rt::Ref<Diary> diary = rt::make<Diary>();
    bool isStarted = false;
};

} // namespace

TEST(StartUp, LeadsIntoTheGameAndBackOut)
{
    const GameFolders folders;
    Client client(folders);
    // Nothing below has a meaning without a finished start, so the test stops here if it fails.
    ASSERT_TRUE(client.isStarted); // without a single font or picture
    EXPECT_EQ(client.diary->take(), "open Login; ");
    EXPECT_EQ(Cookie::basic()["client_ver"], "1.3.4");
    EXPECT_EQ(client.driver.device().idleMode, "keepAwake");
    for (const char* layer : {"bottomSprite", "topSprite"})
        EXPECT_EQ(View::getContainByKey(layer)->childCount(), int(sectionTypes));
    EXPECT_EQ(particle::ParticlePlayer::bottomView3D, View::getRenderByKey("bottom3D"));
    EXPECT_EQ(Sections::getSecContian(SectionType::TIP).topSprite, View::getContainByKey("topSprite")->childAt(8));

    // Thirty steps give a second start time to show itself; the login must not open again.
    rt::App::instance().dispatchEvent(rt::App::invoke); // the program is called once more
    client.driver.step(30);
    EXPECT_EQ(client.diary->take(), "");
    // Before a login neither the map nor the main window can be reached, and trying leaves no
    // trace in the diary.
    EXPECT_FALSE(Application::showMap());
    Application::backToGameMainWindow();
    EXPECT_EQ(client.diary->take(), "");

    UserData::setUser("1", "AA1f1", "cao", "secret");
    // The state turns to LOGINED before the last entries are written, so a few more steps follow.
    // The percentages then have to rise in order, and the main window is entered while the bar
    // still waits to be hidden.
    EXPECT_TRUE(client.driver.stepUntil([] { return UserData::state() == UserDataState::LOGINED; }, 1000));
    client.driver.step(5);
    EXPECT_EQ(client.diary->take(), "50% in 10 app_cfgRefresh; 85% in 5 resources ; 95% in 10 app_userDataRefresh; "
                                    "100% in 300 app_initWorld; hide; enter main window; role 1; ");
    // Called directly and not through hide(), so the handler stays in place and can run again once
    // there is a king. Only then does it lead to the entry.
    client.diary->whenHidden();
    EXPECT_EQ(client.diary->take(), "") << "he has to make his king first";
    mainBlock().ensure("masterGen").set("genKey", "k1");
    client.diary->hide();
    EXPECT_EQ(client.diary->take(), "entry; ");
    EXPECT_TRUE(Application::isLogin());
    // With 0 here the entry is skipped, as the diary then holds only the main window, but the
    // sound of the entry is still heard.
    Cookie::basic().set("enterGameAniOpen", 0);
    folders.put("app/sounds/sou_luosheng.mp3", rt::textIn(tone(300)));
    Application::showEnterGameMove();
    Application::backToGameMainWindow();
    EXPECT_EQ(client.diary->take(), "main window; ");
    EXPECT_EQ(Ear().take(), std::vector<std::string>{"sou_luosheng"});

    // The notice of the logout comes first, then the window is cleared, and the login opens last.
    UserData::cleanUser();
    EXPECT_EQ(client.diary->take(), "log out; clear main window; open Login; ");
    EXPECT_FALSE(Application::isLogin());
    Application::exit();
    EXPECT_EQ(client.diary->take(), "role 3; ");
}

TEST(StartUp, ALoginThatFailsLeavesNothingBehind)
{
    const GameFolders folders;
    Client client(folders);
    rt::Handler<void()> finish;
    // Holds the login at its resources until finish is called, so that the test can choose the
    // moment of the logout.
    LoginHelp::updateResources =
        rt::handler(client.diary.get(), [&](const rt::Handler<void()>& done) { finish = done; });
    UserData::setUser("1", "AA1f1", "cao", "secret");
    EXPECT_TRUE(client.driver.stepUntil([&] { return bool(finish); }, 1000));
    client.driver.step(3);
    client.diary->take();

    finish(); // 4 and 5 wait for the next two frames
    // No frame passes between the two calls, so the rest of the login is still queued when the
    // user goes. It must not run: no further percentages and no main window may appear, only the
    // bar being hidden.
    UserData::cleanUser();
    EXPECT_EQ(client.next(), "hide; ");
    client.diary->hide();
    // The logout itself waits for the bar; the login screen opens after it has gone.
    EXPECT_EQ(client.diary->take(), "log out; clear main window; open Login; ");
    client.driver.step(5);
    EXPECT_EQ(client.diary->take(), "");
    EXPECT_EQ(Cookie::getBasePathVal("appCheck", "loginState"), 0);
}

TEST(StartUp, AfterAKillDuringALoginItOffersAWipe)
{
    const GameFolders folders;
    // A kill needs a process of its own. The folders are made before the fork, so both processes
    // share one storage, while the parent starts with none of the child's state in memory.
    const int firstRun = fork();
    if (!firstRun) {
        Client client(folders);
        LoginHelp::updateResources = rt::handler(client.diary.get(), [] {}); // it takes for ever
        UserData::setUser("1", "AA1f1", "cao", "secret");
        client.driver.step(60);
        // Nothing is unwound by this signal, so neither the client nor the folders clean up, and
        // the child never reaches the code of the parent.
        kill(getpid(), SIGKILL);
    }
    // The storage may be read only once the child is gone.
    waitpid(firstRun, nullptr, 0);

    folders.put("data/storage/userData/old", "");
    folders.put("data/storage/dats/saved.dat", "");
    Client client(folders);
    EXPECT_EQ(client.diary->take(), "open Login; ask app_error_clearCach; ");
    // Consent removes the user data and the basic cookie and ends the program; what lies in dats
    // stays.
    client.diary->confirm();
    EXPECT_EQ(client.diary->take(), "role 3; ");
    EXPECT_TRUE(rt::App::instance().isExiting());
    EXPECT_FALSE(rt::File::storage().inside("userData").exists());
    EXPECT_TRUE(rt::File::storage().inside("dats/saved.dat").exists());
    EXPECT_EQ(Cookie::basic()["client_ver"], rt::Value());
}

TEST(StartUp, WithoutAChannelTheProgramEnds)
{
    // Plain folders have no config.obj, from which the other tests get their source. The first
    // step already returns false, after one reported error.
    const Folders folders;
    rt::Driver driver;
    rt::Stage::instance().open({.width = 64, .height = 64, .hidden = true});
    StartUp::begin();
    EXPECT_FALSE(driver.step());
    EXPECT_EQ(rt::reportedErrors(), 1);
}
