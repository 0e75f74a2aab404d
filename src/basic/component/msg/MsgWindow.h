// The window in which MsgBox speaks:
//
//     auto& window = MsgWindow::instance();
//     window.resetWinByGen(title, general);
//     window.refreshMsg(text);
//     window.refreshBtn(buttons);
//     window.setHandler(rt::handler(this, &MsgBox::clickBtnOptionCallBack));
//     topSprite()->addChild(rt::Ref(&window));
//     window.showAnim(WinFrame::OPEN);
//
// It ends with release(true) and its removal. Step by step the order is: a reset, the text, the options, reward and
// cost, and last the buttons, which give the frame its height.
#pragma once

#include "basic/component/msg/MsgPage.h"
#include "basic/component/msg/MsgWinBase.h"

namespace game {

class MsgWindow final : public MsgWinBase
{
public:
    static constexpr auto NAME = "GenMsgWindow";
    static MsgWindow& instance() { return rt::singleton<MsgWindow>(); }

    // The button is -1 for a tap beside the frame and for its close button; the option is 0 when none is selected.
    using Handler = rt::Handler<void(int buttonIndex, int optionTag)>;
    void setHandler(const Handler& handler) { handler_ = handler; }

    struct Row // of rewards or costs
    {
        std::string title = {};
        rt::Key id = {};
        rt::Value list = {}; // counts without an id
        explicit operator bool() const { return !id.text().empty() || !list.isNothing(); }
    };
    void addMsg(const std::string& msg, const std::string& title = "", const rt::Ref<General>& gen = {},
                const rt::Value& options = {}, int defaultOption = 0, const Row& rwd = {"", {}, {}},
                const Row& cost = {"", {}, {}}, const rt::Value& btns = {}, const Handler& handler = {},
                int showType = HEAD); // all steps in one

    // --- Each replaces its own block. Without content, text, reward and cost leave theirs as it is.
    void refreshMsg(const std::string& msg, bool bigSize = false);
    void refreshOptions(const rt::Value& options = {}, int defaultOption = 0); // records {info}
    void refreshOptions(const rt::Ref<MsgOptions>& options, const std::string& title);
    void refreshRwd(const Row& rwd);
    void refreshCost(const Row& cost);
    // Records, as PubWin::setDownBtnList takes them, or a row of QmBtnPm. None: one to confirm.
    void refreshBtn(const rt::Value& btns = {});

    void showAnim(int type) const;
    void release(bool dispose = false); // nothing without a handler

private:
    friend MsgWindow& rt::singleton<MsgWindow>();
    MsgWindow() = default;

    MsgPage& page() const;
    void onButton(ButtonBase& button) const;
    void report(int buttonIndex) const;

    Handler handler_;
    const rt::Ref<MsgPage> page_ = rt::make<MsgPage>();
    rt::Weak<MsgOptions> options_;
};

} // namespace game
