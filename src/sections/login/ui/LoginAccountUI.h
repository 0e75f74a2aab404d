// The letter of passage: the dialog in which a player names his account, makes one, binds one or changes its password.
// It checks what he has typed and hands it to the account session, whose answer goes straight to the caller.
//
//     LoginAccountUI::instance().show(NAME, LoginAccountUI::TYPE_ACCOUNT_BIND, *topSprite(), bound, closed);
//
// Scripts find the fields as "LoginAccountUI::account", "::password", "::newPassword" and "::confirm".
#pragma once

#include "basic/account/Account.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/listbox/ListBox.h"
#include "basic/component/text/TextBox.h"
#include "component/base/BorrowedGroups.h"
#include "component/opt/KivCheckBox.h"
#include "sections/login/ui/SecurityCode.h"
#include "sections/login/ui/ServerCard.h"

namespace game {

class LoginAccountUI final : public rt::Counted
{
public:
    static const rt::Key NAME;
    static LoginAccountUI& instance() { return rt::singleton<LoginAccountUI>(); }

    enum Type
    {
        TYPE_ACCOUNT_REGISTER,
        TYPE_MOBILE_REGISTER,
        TYPE_ACCOUNT_LOGIN,
        TYPE_MOBILE_RESET,
        TYPE_ACCOUNT_BIND,   // opens the page of the telephone number, to bind it
        TYPE_MODIFY_PASSWORD // its handler hears (ok, text)
    };
    void show(const rt::Key& modName, Type type, rt::Sprite& parent, const Account::Handler& loginHandler,
              const rt::Handler<void()>& closeHandler = {});
    bool close(); // as the player does, so that the handler hears of it; false when it is not shown
    void hide(bool dispose = false);
    void refreshHeadIcon();

    static bool isEmail(std::string_view text);

private:
    friend LoginAccountUI& rt::singleton<LoginAccountUI>();
    LoginAccountUI() = default;

    enum Field
    {
        ACCOUNT,
        PASSWORD,
        NEW_PASSWORD,
        CONFIRM,
        FIELDS
    };
    bool isShown() const { return root_ && root_->parent(); }
    std::string typed(Field field) const; // without the blanks that come along when it is pasted

    // --- Look. Each adds to the page below y_.
    void build();
    void openPage(Type type);
    void clearPage();
    void addCentred(const rt::Ref<rt::Node2D>& part, double above);
    rt::Ref<QmButton> addButton(const rt::Key& style, std::string_view key, const ButtonBase::Handler& click);
    void addField(Field field, const char* hint, bool isPassword);
    void addCodeButton();
    void addLoginHelpers();
    void addModeButtons();
    void recall(const rt::Value& user);

    // --- The request
    void onMainButton();
    const char* mistake() const; // the key of its text, or none
    void send();
    void onReset(int code, const std::string& text);
    void tell(const std::string& text) const;

    // --- Remembered accounts, and servers
    void toggleAccounts();
    void listAccounts();
    void closeAccounts() { accounts_.reset(); }
    void pickAccount(const std::string& account);
    void deleteAccount(const std::string& account);
    void openServers();

    // --- Keys and touches
    void onTouchVeil(const rt::Key& key, const rt::Key& type);
    void stopTyping() const;
    void onTab();
    void onKeyUp(rt::Event& event);
    void onEnter();

    rt::Key modName_;
    Type type_ = TYPE_ACCOUNT_LOGIN;
    bool isBindUI_ = false;
    Account::Handler loginHandler_;
    rt::Handler<void()> closeHandler_;
    rt::Ref<SecurityCode> securityCode_;

    rt::Ref<rt::Sprite> root_, sheet_;
    BorrowedGroups page_;
    double y_ = 0;
    std::array<rt::Ref<TextBox>, FIELDS> fields_;
    rt::Ref<KivCheckBox> remember_;
    rt::Ref<ServerCard> serverCard_;
    rt::Borrowed<ListBox> accounts_;
};

} // namespace game
