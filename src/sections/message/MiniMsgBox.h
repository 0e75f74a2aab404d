// Somebody speaks above a city of the map, or in the middle of the stage:
//
//     MiniMsgBox::ask(NAME, {.text = text, .speaker = MsgPm::getGen(genId), .city = MsgPm::getCity(cityKey)});
//
// It opens only over the map and the story player. Until then it waits, and so does every request behind it.
#pragma once

#include "sections/message/MapMsgBox.h"

namespace game {

class MiniMsgBox final : public MapMsgBox
{
public:
    static const rt::Key NAME;
    static MiniMsgBox& instance() { return rt::singleton<MiniMsgBox>(); }

    // A single button is drawn only where a tap beside the box does nothing.
    static void ask(const rt::Key& requester, Question question);
    static void showMsg(const rt::Key& requester, const std::string& msg, const MsgPm::City& city = {},
                        const MsgPm::BtnList& btns = {})
    {
        ask(requester, {.text = msg, .buttons = btns.btnList, .answer = btns.callBackEvtFun, .city = city});
    }
    static void showConfirmMsg(const rt::Key& requester, const std::string& msg, const Question::Reply& confirm)
    {
        ask(requester, {.text = msg, .confirm = confirm});
    }

    bool isExcuteEnable() override;
    bool tryDoEscapeEvtFun() override;

protected:
    void runCurModFun() override;
    void stopCurModFun() override;

private:
    friend MiniMsgBox& rt::singleton<MiniMsgBox>();
    MiniMsgBox() : MapMsgBox(NAME) {}

    void scaleMap();
    void onArrival();
    void refreshUi();
    bool hasText() const;
    bool hasButtons() const;
    void inviteTap(rt::Sprite& box, const rt::Rect& card);
    rt::Ref<rt::Sprite> makeBox();
    void placeAnchor(const rt::Rect& box);
    void onClickOut(const rt::Key& key, const rt::Key& type);
};

} // namespace game
