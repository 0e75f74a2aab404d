// The first screen, and the one after every logout. Every way into the game ends here, whichever control began it.
#pragma once

#include "core/InputBlock.h"
#include "core/ModWinBase.h"

namespace game {

class Login final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static Login& instance() { return rt::singleton<Login>(); }

    void resetHeadIcon(); // the current server, or the roles on it, are others now
    void checkResUpdate(const rt::Handler<void()>& callback = {}); // which is called once the login has all its files

    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    bool tryDoEscapeEvtFun() override;

protected:
    void showFun() override;
    void hideFun() override;
    void doSecAutoStart() override {} // nothing that was covered has changed

private:
    friend Login& rt::singleton<Login>();
    Login() : ModWinBase(NAME) {}

    void chechkResCallback(int code);
    bool endPause(); // false when there was none
    void loginHandler(bool result, const std::string& text, const std::string& account, const std::string& password);
    void enterGame();

    rt::Handler<void()> logincallback_;
    bool hasFiles_ = false;
    DelayCall::Key nextCheck_ = 0;
    std::optional<InputBlock> pause_; // between two tries to get them
    std::string account_, psw_;       // of the login that has succeeded
};

} // namespace game
