// The two windows in which a player who is in the game meets the account dialog of the login: to change his password,
// and to bind his account to a telephone number.
#pragma once

#include "core/RunningWin.h"
#include "core/TopBars.h"
#include "sections/login/ui/LoginAccountUI.h"

namespace game {

class AccountWin : public RunningWin
{
public:
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH_AND_NAME; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    AccountWin(const rt::Key& name, LoginAccountUI::Type page) : RunningWin(name), page_(page) {}

    virtual void loginHandler(bool result, const std::string& text) = 0;
    static void remember(const std::string& account); // with its present password, if he wants that kept
    void close();

    void runCurModFun() override;
    void stopCurModFun() override { LoginAccountUI::instance().hide(true); }

private:
    const LoginAccountUI::Type page_;
};

class ModifyPasswordWin final : public AccountWin
{
public:
    static constexpr auto NAME = "ModifyPasswordWin";
    static ModifyPasswordWin& instance() { return rt::singleton<ModifyPasswordWin>(); }

protected:
    void loginHandler(bool result, const std::string& text) override;

private:
    friend ModifyPasswordWin& rt::singleton<ModifyPasswordWin>();
    ModifyPasswordWin() : AccountWin(NAME, LoginAccountUI::TYPE_MODIFY_PASSWORD) {}
};

class BindEmailWin final : public AccountWin
{
public:
    static constexpr auto NAME = "BindEmailWin";
    static BindEmailWin& instance() { return rt::singleton<BindEmailWin>(); }
    static rt::Value createParam(const rt::Value& bound = {}) { return rt::record({{"fun", bound}}); } // a function

protected:
    void loginHandler(bool result, const std::string& text) override;

private:
    friend BindEmailWin& rt::singleton<BindEmailWin>();
    BindEmailWin() : AccountWin(NAME, LoginAccountUI::TYPE_ACCOUNT_BIND) {}
};

} // namespace game
