// The first screen: the player chooses a server and logs in, with the account that he used last, one that he names, or
// none at all.
#pragma once

#include "basic/account/Account.h"
#include "basic/component/back/WinBack.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/SvrCardButton.h"
#include "basic/component/text/TextBox.h"
#include "core/ModWinBase.h"
#include "sections/login/GuestLogin.h"
#include "utils/server/Servers.h"

namespace game {

class Login final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static Login& instance() { return rt::singleton<Login>(); }

    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    bool tryDoEscapeEvtFun() override;

protected:
    void initUiFun() override;
    void disposeUiFun() override;
    void showFun() override;
    void hideFun() override;
    void initEvtFun() override;
    void doSecAutoStart() override {} // nothing that was covered has changed

private:
    friend Login& rt::singleton<Login>();
    Login() : ModWinBase(NAME) {}

    // --- Look
    rt::Ref<QmButton> addButton(const char* key, int color, const rt::Rect& place, void (Login::*click)());
    void addPanel();
    void recallAccount();
    void refreshServer();
    void refreshEnter();
    void say(const std::string& text, bool isFailure = false);

    // --- The player
    void openServers();
    void enter();
    void logIn();
    void registerAccount();
    void onTab();
    void onEnterKey();

    // --- The request under way
    bool begin();
    void end();
    void onPatienceOver();
    void loginHandler(bool result, const std::string& text, const std::string& account, const std::string& password);

    rt::Ref<rt::Sprite> root_, panel_;
    rt::Ref<SvrCardButton> server_;
    rt::Ref<TextBox> account_, password_;
    rt::Ref<QmButton> enter_, register_;
    rt::Ref<QmTextfield> message_;
    rt::Ref<GuestLogin> guest_;
    bool isKnownGuest_ = false; // the last player here named no account
    DelayCall::Key patience_ = 0;
};

} // namespace game
