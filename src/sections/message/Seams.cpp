#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "basic/GameShell.h"
#include "basic/account/SessionShell.h"
#include "basic/component/button/QmBtnPm.h"
#include "basic/language/Languages.h"
#include "sections/Screens.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"

namespace game {

namespace {

void tell(const rt::Key& text) { MsgBox::addMsg(Languages::getLanguage(text), Application::NAME); }
void ask(const rt::Key& text, const rt::Handler<void()>& confirmed)
{
    MsgBox::addConfirmMsg(Languages::getLanguage(text), Application::NAME, "", confirmed);
}
void fly(const std::string& text) { FlyBox::addFlyMsg(text, Application::NAME); }
void addMsg(const std::string& text, std::string_view requester, const rt::Value& buttons,
            const MsgBox::Handler& answer)
{
    MsgBox::addMsg(text, rt::Key(requester), "", buttons, answer);
}
void flyFor(const std::string& text, const rt::Key& requester) { FlyBox::addFlyMsg(text, requester); }
void tellFor(const std::string& text, const rt::Key& requester, const rt::Handler<void()>& closed)
{
    MsgBox::addMsg(text, requester, "", {}, rt::handler(&MsgBox::instance(), [closed] { closed(); }));
}
void showMsg(const std::string& text, const rt::Key& requester) { MsgBox::addMsg(text, requester); }

// --- Boxes whose buttons do something

using Choice = GameShell::Choice;
enum ButtonType
{
    SURE,
    CANCEL,
    NAMED = 4
};

rt::Value buttonOf(const Choice& choice, int colour)
{
    if (!choice.tag) return rt::record({{"bType", SURE}});
    return rt::record({{"bType", NAMED}, {"name", Languages::getLanguage(choice.tag)}, {"type", colour}});
}

void offer(const std::string& text, const rt::Key& requester, const rt::Value& buttons, std::array<Choice, 2> choices)
{
    const auto answer = [choices](int button) {
        if (button >= 0) choices.at(std::size_t(button)).chosen();
    };
    MsgBox::addMsg(text, requester, "", buttons, rt::handler(&MsgBox::instance(), answer));
}
void showConfirmMsg(const std::string& text, const rt::Key& requester, const Choice& confirm)
{
    offer(text, requester, rt::array({rt::record({{"bType", CANCEL}}), buttonOf(confirm, QmBtnPm::COLOR_RED)}),
          {Choice(), confirm});
}
void showChoiceMsg(const std::string& text, const rt::Key& requester, const Choice& green, const Choice& red)
{
    offer(text, requester, rt::array({buttonOf(green, QmBtnPm::COLOR_GREEN), buttonOf(red, QmBtnPm::COLOR_RED)}),
          {green, red});
}

} // namespace

void fillMessageSeams()
{
    ApplicationShell::tell = rt::handler(&tell);
    ApplicationShell::ask = rt::handler(&ask);
    ApplicationShell::addFlyMsg = rt::handler(&fly);
    SessionShell::addMsg = rt::handler(&addMsg);
    GameShell::addFlyMsg = rt::handler(&flyFor);
    GameShell::addMsg = rt::handler(&tellFor);
    GameShell::showMsg = rt::handler(&showMsg);
    GameShell::showConfirmMsg = rt::handler(&showConfirmMsg);
    GameShell::showChoiceMsg = rt::handler(&showChoiceMsg);
}

} // namespace game
