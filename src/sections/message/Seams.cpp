#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "basic/GameShell.h"
#include "basic/account/SessionShell.h"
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

} // namespace

void fillMessageSeams()
{
    ApplicationShell::tell = rt::handler(&tell);
    ApplicationShell::ask = rt::handler(&ask);
    ApplicationShell::addFlyMsg = rt::handler(&fly);
    SessionShell::addMsg = rt::handler(&addMsg);
    GameShell::addFlyMsg = rt::handler(&flyFor);
    GameShell::addMsg = rt::handler(&tellFor);
}

} // namespace game
