// The box in which most features tell the player something, ask him, or let him choose:
//
//     MsgBoxV1::showMsg(NAME, say("shop_soldOut"));
//     MsgBoxV1::ask(NAME, {.text = say("shop_sure"),
//                          .reward = MsgPm::getCustRwd(goods),
//                          .cost = MsgPm::getIndexCost(costId),
//                          .confirm = {rt::handler(this, &Shop::buy)}});
//
// The first argument is the screen that asks. Boxes that are asked for while one is open wait for it; one that is asked
// for while a screen starts or stops is dropped. Answers come when the box has closed. Scripts tap "MsgBox_0"
// and so on, from the left, and "MsgBoxV10_option".
#pragma once

#include "basic/component/window/DownPopWin.h"
#include "sections/message/MsgBoxBase.h"

namespace game {

class MsgBoxV1 final : public MsgBoxBase
{
public:
    static const rt::Key NAME;
    static MsgBoxV1& instance() { return rt::singleton<MsgBoxV1>(); }

    static void ask(const rt::Key& requester, Question question)
    {
        rt::make<MsgParam>(std::move(question))->ask(NAME, requester);
    }
    static void showMsg(const rt::Key& requester, const std::string& msg, const MsgPm::BtnList& btns = {})
    {
        ask(requester, {.text = msg, .buttons = btns.btnList, .answer = btns.callBackEvtFun});
    }
    static void showConfirmMsg(const rt::Key& requester, const std::string& msg, const Question::Reply& confirm)
    {
        ask(requester, {.text = msg, .confirm = confirm});
    }

    void setRightUpTF(const std::string& rightUpStr); // of the open box, until it is drawn anew

    bool tryDoEscapeEvtFun() override;

protected:
    void refreshUi() override;
    void unsetUi() override { page_->clear(); }

private:
    friend MsgBoxV1& rt::singleton<MsgBoxV1>();
    MsgBoxV1() : MsgBoxBase(NAME) {}

    bool hasFigure() const;
    rt::Ref<rt::Node2D> makeIcon(); // unless there is a figure
    bool addFigure();

    const rt::Ref<MsgPage> page_ = rt::make<MsgPage>();
    rt::Borrowed<DownPopWin> downPopWin_; // for the whole run, so only the first box slides in
};

} // namespace game
