// The one window in which a screen speaks through a general without a box of its own:
//
//     auto& window = MsgWindow::instance();
//     window.addMsg(text, title, general, {}, 0, {}, {}, buttons, rt::handler(this, &Screen::onAnswer));
//     topSprite()->addChild(rt::Ref(&window));
//     window.showAnim(WinFrame::OPEN);
//
// It ends with release(true) and its removal. Step by step the order is: a reset, the text, the options, cost and
// reward, and last the buttons, which give the frame its height. What asks the player and waits is a MsgBoxV1.
#pragma once

#include "basic/component/msg/MsgOptions.h"
#include "basic/component/msg/MsgText.h"
#include "basic/component/msg/MsgWinBase.h"
#include "component/base/BorrowedGroups.h"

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
    void refreshRwd(const Row& rwd);
    void refreshCost(const Row& cost);
    void refreshBtn(const rt::Value& btns = {}); // as PubWin::setDownBtnList takes them; none: one to confirm

    void showAnim(int type) const;
    void release(bool dispose = false); // nothing without a handler

private:
    friend MsgWindow& rt::singleton<MsgWindow>();
    MsgWindow() = default;

    double addSplit(const rt::Key& block, std::string_view style, const std::string& text = "");
    void onButton(ButtonBase& button) const;
    void report(int buttonIndex) const;

    Handler handler_;
    BorrowedGroups blocks_;
    rt::Weak<MsgOptions> options_;
};

} // namespace game
