// The whole client in the test's own process, beside its local server: for tests that play lines and also call the game
// or look into it. It starts with start(), so that the device and the channel can be prepared.
#pragma once

#include "basic/ApplicationConfigure.h"
#include "basic/StartUp.h"
#include "basic/play/Pace.h"
#include "basic/play/PlayScript.h"
#include "basic/play/PlayVerbs.h"
#include "basic/play/Sight.h"
#include "runtime/app/Device.h"
#include "runtime/app/Driver.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "sections/Screens.h"
#include "tests/play/Play.h"
#include "tests/play/Remains.h"
#include "utils/ApplicationState.h"
#include "utils/Notice.h"

#include <source_location>

struct LiveGame : rt::Counted, Play
{
    // The keys are written over those of the channel's configuration.
    void begin(int width = 1280, int height = 720, const rt::Value& channel = {})
    {
        driver.setUtc(server::ServerProcess::firstMorning() * 1000);
        rt::File::setRoots(appWith(channel), path / "player");
        game::ApplicationConfigure::readServices(path / "realm/services.json");
        rt::FontBook::instance().setTypeface(content() / "app/fonts/LXGWWenKai-Regular.ttf");
        rt::Stage::instance().open({.width = width, .height = height, .hidden = true});
        rt::GpuStage::instance();
        game::enterScreens();
        game::enterPlayVerbs();
        game::StartUp::begin();
    }
    void start(int width = 1280, int height = 720, const rt::Value& channel = {})
    {
        begin(width, height, channel);
        act("until screen Login\ndice 1"); // from now on the server's clock goes with the frames
    }

    using Place = std::source_location;
    // A line that does not hold ends the test: all later ones would wait in vain.
    void act(std::string_view lines, const Place& here = Place::current())
    {
        for (const std::string& line : rt::split(lines, "\n")) {
            try {
                line == "enter" ? enter() : game::PlayScript(driver).playLine(line);
            } catch (const std::exception& error) {
                fail(rt::textOf(line, ": ", error.what()), here);
            }
        }
    }
    // Whether that comes about, in the frames that the game may need.
    bool until(const std::function<bool()>& isSo, int frames = 900)
    {
        return game::play::waitFor(driver, isSo, frames);
    }
    void await(const std::function<bool()>& isSo, int frames = 900, const Place& here = Place::current())
    {
        if (!until(isSo, frames)) fail("it does not come about", here);
    }
    [[noreturn]] static void fail(std::string_view what, const Place& here)
    {
        const std::string file = std::filesystem::path(here.file_name()).filename();
        throw rt::Error(rt::textOf(file, ":", here.line(), ": ", what, game::play::scene()));
    }
    // For tests that hear the game's notices.
    static void listen(const rt::Key& notice, const game::Notice::Listener& listener)
    {
        ++own_["listener for " + notice.text()];
        game::Notice::addEventListener("Test", notice, listener);
    }
    void shoot(const std::string& name) const
    {
        std::filesystem::create_directories("build/pictures/login");
        driver.savePicture("build/pictures/login/" + name + ".png");
    }
    static std::string stack() { return game::play::openScreens(); }
    static std::string screen() { return stack().substr(stack().rfind(' ') + 1); } // the topmost

    // Whatever a case has done, on the map there is the map's music again, and a logout leaves nothing behind. Those
    // that end where no back key leads to the map, as in a fight, are let be.
    ~LiveGame()
    {
        const bool isMeasured = !testing::UnitTest::GetInstance()->current_test_info();
        if (atLogin_.empty() || isMeasured || std::uncaught_exceptions() || testing::Test::HasFailure()) return;
        try {
            game::PlayScript script(driver);
            driver.setDrawEvery(0);
            script.playLine("home");
            if (game::ApplicationState::activate()) EXPECT_EQ(soundscape(), onMap_);
            script.playLine("logout");
            script.playLine("frames 90"); // flying messages have gone by then
        } catch (const std::exception&) {
            return;
        }
        for (const auto& [what, count] : whatIsThere())
            EXPECT_LE(count, atLogin_[what] + own_[what]) << what;
    }

    rt::Driver driver;

private:
    // Before he enters, and when he first stands on the map.
    void enter()
    {
        game::PlayScript script(driver);
        if (atLogin_.empty()) {
            script.playLine("until screen Login");
            hearNotes();
            atLogin_ = whatIsThere();
            ++atLogin_["in topSprite: game::QmTextfield"]; // it will name who played last
        }
        script.playLine("enter");
        if (onMap_.empty()) onMap_ = soundscape();
    }
    static void hearNotes()
    {
        const auto log = rt::setReportSink({});
        rt::setReportSink([log](const rt::Report& report) {
            EXPECT_EQ(report.text.find(unloadable), report.text.npos) << report.text;
            if (log) log(report);
        });
    }

    static inline game::census::Counts own_; // of the test
    game::census::Counts atLogin_;
    std::string onMap_;
};
