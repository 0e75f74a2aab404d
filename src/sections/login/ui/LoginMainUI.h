// What the login screen shows first: the painting, the card of the server and the buttons that begin a login. Which of
// them there are follows from the channel, the remembered accounts and the current server.
#pragma once

#include "basic/component/button/QmButton.h"
#include "component/base/BorrowedGroups.h"
#include "sections/login/GuestLogin.h"
#include "sections/login/ui/ServerCard.h"

namespace game {

class LoginMainUI final : public rt::Counted
{
public:
    static const rt::Key NAME;
    static LoginMainUI& instance() { return rt::singleton<LoginMainUI>(); }

    void show(rt::Sprite& parent, const Account::Handler& loginHandler);
    void hide(bool dispose = false);
    void refreshHeadIcon();

    bool isStartLogin = false; // the channel has logged the player out, and wants him to log in anew

private:
    friend LoginMainUI& rt::singleton<LoginMainUI>();
    LoginMainUI() = default;

    // --- The start
    void initBack();
    void cookieLogin();
    void askForQuickSettings(int triesLeft);
    void delayLogin();
    void mainLoop();

    // --- Look
    void onServerChange() { refreshUI(false); }
    void refreshServerHandler(bool ok);
    void refreshUI(bool firstUI);
    rt::Ref<QmButton> addButton(rt::Sprite& parent, const rt::Key& style, std::string_view key,
                                const ButtonBase::Handler& click);
    void addStack(bool isRemembered);
    void addCorners(const rt::Value& user);
    void setBtnVisible(bool isVisible) const { controls_->setVisible(isVisible); }

    // --- The player
    void onTouchQuickBtn();
    void onTouchAccountBtn();
    void openAccountDialog();
    void onTouchServerBtn();
    void onDialogClosed(bool isCreate);
    void repaireClientMsg();

    // --- Accounts of others
    void onTouchWxBtn();
    void onTouchFacebookBtn();
    void onTouchGoogleBtn();
    void wxloginCallBack(int code, const std::string& id, const std::string& nick, const std::string& type);
    void logInByChannel();
    void loginCallBack(const rt::Value& result);

    Account::Handler loginHandler_;
    rt::Ref<GuestLogin> guest_;
    bool hasShownBillboard_ = false, hasAskedForSettings_ = false;
    std::optional<bool> quickEnters_; // an account was remembered when the quick button got its caption
    int ticks_ = 0;
    DelayCall::Key fade_ = 0;
    std::uint32_t delayedStart_ = 0;

    BorrowedGroups parts_;
    rt::Ref<rt::Sprite> base_, controls_, mainGroup_, subGroup_;
    rt::Ref<ServerCard> serverCard_;
    rt::Ref<QmTextfield> lastuid_;
};

} // namespace game
