// Somebody speaks while he rides from one city of the map to another. When he has arrived and his words can have been
// read, the box closes by itself, and who asked hears "confirm".
//
//     MovingMsgBox::ask(NAME, {.text = text, .speaker = MsgPm::getGen(genId), .path = MsgPm::getMovePath(a, b)});
#pragma once

#include "sections/message/MapMsgBox.h"

namespace game {

class MovingMsgBox final : public MapMsgBox
{
public:
    static const rt::Key NAME;
    static MovingMsgBox& instance() { return rt::singleton<MovingMsgBox>(); }

    static void ask(const rt::Key& requester, Question question)
    {
        rt::make<MsgParam>(std::move(question))->ask(NAME, requester);
    }
    static void showMsg(const rt::Key& requester, const std::string& msg, const MsgPm::MovePath& path,
                        const MsgPm::BtnList& btns = {})
    {
        ask(requester, {.text = msg, .buttons = btns.btnList, .answer = btns.callBackEvtFun, .path = path});
    }

    bool tryDoEscapeEvtFun() override { return true; }

protected:
    void initEvtFun() override;
    void runCurModFun() override;

private:
    friend MovingMsgBox& rt::singleton<MovingMsgBox>();
    MovingMsgBox() : MapMsgBox(NAME) {}

    void refreshUi();
    void follow();

    double halfCard_ = 0;
    int awaited_ = 0; // his arrival, and the time to read
};

} // namespace game
