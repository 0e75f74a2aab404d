// Foreground and background, the key that leads back, key combinations, and the guard of the start.
#include "basic/ApplicationConfigure.h"
#include "runtime/app/Device.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "runtime/app/Input.h"
#include "runtime/display/GpuStage.h"
#include "tests/runtime/io/Folders.h"
#include "utils/ApplicationError.h"
#include "utils/ApplicationState.h"
#include "utils/Cookie.h"
#include "utils/KeyboardController.h"
#include "utils/Notice.h"

using namespace game;

namespace {

struct Diary : rt::Counted
{
    void hear(const rt::Key& line) { text += line.text() + " "; }
    std::string take() { return std::exchange(text, {}); }
    std::string text;
};

} // namespace

TEST(ApplicationState, TellsWhenTheProgramGoesAndComes)
{
    rt::Driver driver;
    rt::Stage::instance().open({.width = 64, .height = 64, .hidden = true});
    const auto diary = rt::make<Diary>();
    ApplicationState::addHandler(rt::handler(diary.get(), &Diary::hear));
    ApplicationState::addHandler(rt::handler(diary.get(), &Diary::hear));
    const auto goes = [&] {
        driver.minimise();
        driver.step();
        return ApplicationState::stopsRendering;
    };
    const auto comes = [&] {
        driver.restore();
        driver.step();
        return !ApplicationState::stopsRendering;
    };
    ApplicationConfigure::PLANT_TYPE = ApplicationConfigure::DESKTOP;
    EXPECT_FALSE(goes());
    EXPECT_FALSE(ApplicationState::activate());
    EXPECT_EQ(driver.device().idleMode, "normal"); // the screen may sleep
    EXPECT_TRUE(comes());
    EXPECT_EQ(driver.device().idleMode, "keepAwake");
    EXPECT_EQ(diary->take(), "deactivate startActive activate ");

    ApplicationConfigure::PLANT_TYPE = ApplicationConfigure::MOBILE;
    ApplicationState::oneNoStop = true;
    EXPECT_FALSE(goes());
    EXPECT_TRUE(comes());
    EXPECT_TRUE(goes());
    EXPECT_TRUE(comes());
    EXPECT_EQ(diary->take(), "deactivate startActive activate deactivate startActive activate ");

    // What the GPU held is gone: the program is back only when it has been restored, unless it has left again.
    goes();
    rt::GpuStage::instance().lose();
    EXPECT_FALSE(comes());
    goes();
    rt::GpuStage::instance().restore();
    EXPECT_EQ(diary->take(), "deactivate startActive deactivate ");
    rt::GpuStage::instance().lose();
    comes();
    rt::GpuStage::instance().restore();
    EXPECT_EQ(diary->take(), "startActive activate ");
    EXPECT_FALSE(ApplicationState::stopsRendering);

    driver.close();
    driver.step();
    EXPECT_EQ(diary->take(), "deactivate exiting ");
}

TEST(ApplicationState, EscapeAndTheBackKeyLeadBack)
{
    rt::Driver driver;
    const auto diary = rt::make<Diary>();
    Notice::addEventListener("Test", ApplicationState::APPLICATION_ESCAPE_EVENT,
                             rt::handler(diary.get(), &Diary::hear));
    ApplicationState::addHandler(rt::handler(diary.get(), &Diary::hear));
    driver.key(rt::escapeKey);
    driver.key('A');
    driver.key(rt::backKey);
    EXPECT_TRUE(driver.step());
    EXPECT_EQ(diary->text, "application_escape_event application_escape_event ");
    ApplicationState::setSystemIdleMode("keepAwake");
    EXPECT_EQ(driver.device().idleMode, "keepAwake");
}

TEST(KeyboardController, CallsWhenAllKeysAreDown)
{
    rt::Driver driver;
    const auto diary = rt::make<Diary>(), other = rt::make<Diary>();
    const rt::Handler<void()> both = rt::handler(diary.get(), [&] { diary->hear("both"); }),
                              single = rt::handler(other.get(), [&] {
                                  diary->hear("A");
                                  KeyboardController::dltHandler(both);
                              });
    EXPECT_FALSE(KeyboardController::addHandler(both, {}));
    EXPECT_FALSE(KeyboardController::addHandler(both, {17, -1}));
    EXPECT_FALSE(KeyboardController::addHandler({}, {17}));
    EXPECT_TRUE(KeyboardController::addHandler(both, {'B'}));
    EXPECT_TRUE(KeyboardController::addHandler(both, {rt::controlKey, 'A'}));
    driver.keyDown('A');
    driver.keyUp('A');
    driver.key('B');
    driver.keyDown(rt::controlKey);
    driver.keyDown('A');
    driver.keyDown('A'); // repeated while held
    driver.keyUp(rt::controlKey);
    driver.keyDown('A');
    driver.step();
    EXPECT_EQ(diary->take(), "both both ");

    // The one that is called first takes the other off the list.
    KeyboardController::dltHandler(both);
    EXPECT_TRUE(KeyboardController::addHandler(single, {'A'}));
    EXPECT_TRUE(KeyboardController::addHandler(both, {'A'}));
    driver.keyDown('A');
    driver.step();
    EXPECT_EQ(diary->take(), "A ");

    rt::Facts::instance().system = "Linux";
    EXPECT_FALSE(KeyboardController::addHandler(both, {'B'}));
}

TEST(ApplicationError, OffersAWipeAfterALoginThatNeverEnded)
{
    const Folders folders;
    const auto diary = rt::make<Diary>();
    rt::Handler<void()> confirm;
    const ApplicationError::Shell shell{
        .tell = rt::handler(diary.get(), &Diary::hear),
        .ask = rt::handler(diary.get(),
                           [&](const rt::Key& text, const rt::Handler<void()>& confirmed) {
                               diary->hear(text);
                               confirm = confirmed;
                           }),
        .wipe = rt::handler(diary.get(),
                            [&] {
                                diary->hear("wipe");
                                Cookie::forceClearClientCookie();
                            }),
        .exit = rt::handler(diary.get(), [&] { diary->hear("exit"); }),
    };
    const auto nextStart = [&] {
        ApplicationError::openCheck(shell);
        return diary->take();
    };

    EXPECT_EQ(nextStart(), "");
    ApplicationError::addLoginState(ApplicationError::LOGINSTATES);
    EXPECT_EQ(nextStart(), "app_error_clearCach ");
    EXPECT_EQ(nextStart(), "app_error_clearCach "); // refused, so it is asked again
    confirm();
    EXPECT_EQ(diary->take(), "wipe exit ");
    EXPECT_EQ(nextStart(), "");
    ApplicationError::addLoginState(ApplicationError::LOGINSTATES);
    EXPECT_EQ(nextStart(), "app_error_reget "); // the wipe did not help
    ApplicationError::addLoginState(ApplicationError::LOGINSTATEE);
    ApplicationError::addLoginState(ApplicationError::LOGINSTATES);
    EXPECT_EQ(nextStart(), "app_error_clearCach ");
}
