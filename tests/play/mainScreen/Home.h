// A player without a server on the main screen, with the game's own screens and content.
#pragma once

#include "basic/SectionRegister.h"
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "core/ModWinBase.h"
#include "runtime/value/Text.h"
#include "sections/Screens.h"
#include "sections/mainWindow/MainWindow.h"
#include "tests/play/gallery/Owner.h"
#include "tests/play/windows/Hall.h"

// It asks of the bars what a test says.
struct Blank final : game::ModWinBase
{
    explicit Blank(const game::SectionRow& row) : ModWinBase(row) { game::Sections::regist(*this); }
    game::TopBarType::Word getTopBarValue() const override { return top; }
    game::BotBarType::Word getBottomBarValue() const override { return bottom; }
    void searchBarEvtCallBack(const rt::Key& key, const std::string&) override { heard += key.text(); }
    bool isFilm() const override { return isShownAsFilm; }

    game::TopBarType::Word top = 7;
    game::BotBarType::Word bottom = 0;
    std::string heard;
    bool isShownAsFilm = false;
};

struct Home : Hall
{
    explicit Home(int width = 1280, int height = 720, bool enters = true, double scale = usualScale)
        : Hall(width, height, scale)
    {
        game::enterScreens();
        game::SectionRegister::init();
        owner::logInAt(*this);
        game::mainBlock().ensure("masterGen").set("genKey", "k1"); // or the wizard would come first
        if (!enters) return;
        game::MainWindow::resetMainWindow({}, true);
        driver.step(8);
    }

    static std::string stack() { return game::play::openScreens(); }
    static bool reads(std::string_view words)
    {
        return std::ranges::any_of(game::play::look(), [&](const game::play::Seen& one) {
            return !one.isButton && rt::replaceAll(one.text, " ", "").find(words) != std::string::npos;
        });
    }
    static bool canPress(const std::string& name) { return game::play::whereIs(name).has_value(); }

    bool press(const std::string& name) // as a script names it; false when a player could not
    {
        const auto place = game::play::whereIs(name);
        if (place) pressAt(place->x, place->y);
        return bool(place);
    }
    void pressAt(double x, double y)
    {
        driver.tap(x, y);
        driver.step(8);
    }
    void back()
    {
        game::Sections::tryDoBackSection();
        driver.step(8);
    }
    void show(const game::Section& screen)
    {
        EXPECT_TRUE(open(screen));
        driver.step(8);
    }

    rt::Handler<void()> noting(std::string what) // with the screens that are open then
    {
        return rt::handler(this, [this, what] { notes += what + " on " + stack() + "; "; });
    }
    std::string notes;
};
