// Tells the player something, or asks him, before he can go on. The MsgWindow draws it.
//
//     MsgBox::addMsg(say("login_wrongPassword"), NAME);
//     MsgBox::ask(NAME, {.text = say("login_quit"), .confirm = {rt::handler(&Application::exit)}});
//
// The requester is the screen that asks; without one nothing happens. Boxes that are asked for while one is open wait
// for it; one that is asked for while a screen starts or stops is dropped. Answers come when the box has closed.
// Scripts tap "MsgBox_0" and so on, from the left, or what a button says.
#pragma once

#include "sections/message/MsgBoxBase.h"

namespace game {

class MsgBox final : public MsgBoxBase
{
    using Id = const rt::Key&;
    using Text = const std::string&;
    using Gen = const MsgPm::Gen&;
    using Opt = const MsgPm::Option&;
    using Rwd = const MsgPm::Rwd&;
    using Cost = const MsgPm::Cost&;
    using Reply = const Question::Reply&;
    using Btns = const MsgPm::BtnList&;

public:
    static const rt::Key NAME;
    static MsgBox& instance() { return rt::singleton<MsgBox>(); }

    // The adviser asks, unless another speaker is given. Beside a reward or a cost nobody stands.
    static void ask(Id requester, Question question);

    // --- Short forms for what is asked most. Whoever has more to say asks.
    static void addMsg(Text msg, Id by, const MsgPm::Title& title = {}) { ask(by, {.text = msg, .title = title}); }
    static void addGenMsg(Text msg, Id by, Gen gen) { ask(by, {.text = msg, .speaker = gen}); }
    static void addRwdMsg(Text msg, Id by, Rwd rwd) { ask(by, {.text = msg, .reward = rwd}); }
    static void addGenRwdMsg(Text msg, Id by, Gen gen, Rwd rwd)
    {
        ask(by, {.text = msg, .speaker = gen, .reward = rwd});
    }
    static void addCostMsg(Text msg, Id by, Cost cost) { ask(by, {.text = msg, .cost = cost}); }
    static void addGenCostMsg(Text msg, Id by, Gen gen, Cost cost)
    {
        ask(by, {.text = msg, .speaker = gen, .cost = cost});
    }
    static void addGenOptCostMsg(Text msg, Id by, Gen gen, Opt opt, Cost cost)
    {
        ask(by, {.text = msg, .speaker = gen, .options = opt, .cost = cost});
    }
    static void showMsg(Id by, Text msg, Gen gen = {}, Btns btns = {})
    {
        ask(by, {.text = msg, .speaker = gen, .buttons = btns.btnList, .answer = btns.callBackEvtFun});
    }
    static void showConfirmMsg(Id by, Text msg, Reply confirm) { ask(by, {.text = msg, .confirm = confirm}); }
    // Only the buttons answer. Who leaves the box in another way has answered neither.
    static void addConfirmMsg(Text msg, Id by, Reply confirm = {}, Reply cancel = {});

protected:
    void refreshUi() override;
    void unsetUi() override;

private:
    friend MsgBox& rt::singleton<MsgBox>();
    MsgBox() : MsgBoxBase(NAME) {}

    void refreshHead() const;
    void clickBtnOptionCallBack(int button, int option) const;
};

} // namespace game
