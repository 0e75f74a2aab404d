// Tells the player something, or asks him, before he can go on:
//
//     MsgBox::addConfirmMsg(Languages::getLanguage("login_quit"), NAME, "", rt::handler(&Application::exit));
//
// Boxes that are asked for while one is open wait for it.
#pragma once

#include "basic/component/back/ModalPanel.h"
#include "core/DownPopWinMod.h"

namespace game {

class MsgBox final : public DownPopWinMod
{
public:
    static const rt::Key NAME;
    static MsgBox& instance() { return rt::singleton<MsgBox>(); }

    // Called once the box has closed, with the number of the button, or -1 for a tap beside the box and the back key.
    using Handler = rt::Handler<void(int button)>;

    // Buttons are records {bType: 0 sure, 1 cancel, 2 yes, 3 no, 4 another with a name and a colour type}; without them
    // there is one to confirm. The requester is the screen that asks.
    static void addMsg(const std::string& msg, const rt::Key& requester, const std::string& title = "",
                       const rt::Value& btns = {}, const Handler& handler = {});
    static void addConfirmMsg(const std::string& msg, const rt::Key& requester, const std::string& title,
                              const rt::Handler<void()>& confirmHandler, const rt::Handler<void()>& cancelHandler = {});

    void disActPar(const rt::Value& actPar) override;
    bool dormant(const rt::Key&) override { return false; }
    bool tryDoEscapeEvtFun() override;

protected:
    void showFun() override;
    void hideFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

private:
    friend MsgBox& rt::singleton<MsgBox>();
    MsgBox() : DownPopWinMod(NAME) {}

    double addText(const std::string& text);
    double addButtons(const rt::Value& buttons, double y);
    void close(int button);

    std::unordered_map<int, Handler> handlers_; // by the number in the parameter
    int count_ = 0;
    rt::Ref<ModalPanel> panel_;
};

} // namespace game
