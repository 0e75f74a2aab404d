/*
 * Builds a modal panel with a line that tells who is playing and, below it, one centred button for
 * each entry of a small table. Each entry carries its own function, and all of them close this
 * section first, so that nothing of it is left open when the account is cleared or the application
 * exits.
 */
#include "sections/mainWindow/GameSetting.h"

#include "basic/Application.h"
#include "basic/component/back/ModalPanel.h"
#include "basic/component/button/QmButton.h"
#include "basic/language/Languages.h"
#include "core/Sections.h"
#include "runtime/display/TextMarkup.h"
#include "utils/server/Servers.h"
#include "utils/user/UserData.h"

namespace game {

const rt::Key GameSetting::NAME{"GameSetting"};

namespace {

using Ui = UiBaseConfig;

constexpr double panelWidth = 540, buttonWidth = 348, gap = 22; // in pixels of the design

void goOn() { Sections::clearSection(GameSetting::NAME, true); }
void changeAccount()
{
    goOn();
    UserData::cleanUser(); // which leads to the login screen
}
void exitGame()
{
    goOn();
    Application::exit();
}

struct Way
{
    // Serves both as the language key of the caption and as the end of the button's name.
    const char* text;
    int color; // the button's variant
    void (*go)();
};
constexpr Way ways[]{{"GameSetting_back", 0, &goOn}, {"ExitAccount", 1, &changeAccount}, {"ExitGame", 3, &exitGame}};

std::string whoPlays()
{
    const auto& server = Servers::curServer();
    // Without a current server the line has only the account label and the uid.
    return (server ? rt::plainText(server->name) + "　" : "") + Languages::getLanguage("login_account") +
           UserData::uid();
}

} // namespace

void GameSetting::initUiFun()
{
    DownPopWinMod::initUiFun();
    const double width = Ui::px(panelWidth);
    const auto panel = keep(rt::make<ModalPanel>(NAME, width, Languages::getLanguage(NAME), rt::handler(&goOn)));
    const auto who = panel->add(QmTextfield::borrow(QmTFStyle::Proper_TF1));
    who->setType(4);
    who->setText(whoPlays());
    who->moveTo((width - who->width()) / 2, panel->contentTop());

    // The lower edge of what is placed so far. Each button goes one gap below it and moves it
    // down, and the panel is fitted to its last value.
    double bottom = who->y() + who->height();
    for (const auto& [text, color, go] : ways) {
        const auto button = panel->add(QmButton::borrow(QmButtonStyle::BtnC_V2, NAME.text() + "_" + text));
        button->setType(color);
        button->setBkWidth(Ui::px(buttonWidth));
        button->setText(Languages::getLanguage(text));
        button->setMouseEvtFun(rt::handler(go));
        button->moveTo((width - button->width()) / 2, bottom + Ui::px(gap));
        bottom = button->y() + button->height();
    }
    panel->fit(bottom);
    topSprite()->addChild(panel);
}

} // namespace game
