#include "sections/user/mod/AccountWindows.h"

#include "basic/language/Say.h"
#include "core/Sections.h"
#include "runtime/display/TextMarkup.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "utils/Cookie.h"
#include "utils/server/Servers.h"
#include "utils/user/UserData.h"

namespace game {

void AccountWin::runCurModFun()
{
    LoginAccountUI::instance().show(name(), page_, *topSprite(), rt::handler(this, &AccountWin::loginHandler),
                                    rt::handler(this, &AccountWin::close));
}

void AccountWin::close() { Sections::clearSection(name()); }

void AccountWin::remember(const std::string& account)
{
    const int server = Servers::curServer()->ids.front();
    const std::string uid = UserData::uid();
    UserData::refreshUser(rt::textOf(server), uid, account, Account::password());
    const bool isKept = Cookie::getLastLoginUser()["password"].truthy(); // as he wanted it when he logged in
    Cookie::saveUser(uid, server, account, isKept ? Account::password() : "", Account::extObj());
}

void ModifyPasswordWin::loginHandler(bool result, const std::string& text)
{
    if (result) {
        remember(std::string(UserData::account()));
        close();
    }
    FlyBox::addFlyMsg(rt::plainText(text), NAME);
}

void BindEmailWin::loginHandler(bool result, const std::string& text)
{
    if (!result) return MsgBoxV1::showMsg(NAME, rt::plainText(text));
    if (const rt::Value answer = Account::gcLoginAccount(); answer.isRecord()) {
        answer.set("masterAccount", UserData::account());
        if (Account::isMobile(Account::account())) answer.set("slaveAccount", Account::account());
    }
    Cookie::deleteAccount(UserData::account()); // whoever shares the device would come in by it
    remember(Account::account());
    sectionSwitch()["fun"].function()({});
    close();
    MsgBoxV1::showMsg(NAME, say("bind_success"));
}

} // namespace game
