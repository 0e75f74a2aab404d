// What a message box shows, and who hears the answer. All four boxes take one:
//
//     MsgBoxV1::ask(NAME, {.text = say("shop_sure"),
//                          .cost = MsgPm::getIndexCost(costId),
//                          .confirm = {rt::handler(this, &Shop::buy)}});
//
// All but the text may be left out. Answers come when the box has closed, so they may open the next one. New features
// take MsgBoxV1; MsgBox has a frame of its own, and MiniMsgBox and MovingMsgBox speak from the map.
#pragma once

#include "basic/component/button/QmBtnPm.h"
#include "sections/message/MsgPm.h"

namespace game {

// What a tap beside the box says, and the back key. MsgBox always takes both as "cancel", and MovingMsgBox neither.
enum class ClickOut
{
    NOTHING,
    CANCEL,     // both
    KEY_CANCEL, // the key alone
    CONFIRM     // the tap alone
};

struct Question
{
    std::string text = {};
    MsgPm::Title title = {};    // or else the speaker's name
    MsgPm::Gen speaker = {};    // or else the adviser
    MsgPm::Option options = {}; // the player chooses among them before he answers
    MsgPm::Rwd reward = {};
    MsgPm::Cost cost = {};

    // --- The answer. Each button has a tag. Who leaves without pressing one has said "cancel". A box without `buttons`
    // has one to confirm, and one to cancel as well if `confirm` or `cancel` is given.
    rt::Value buttons = {}; // a row of QmBtnPm
    using Answer = MsgPm::Answer;
    Answer answer = {}; // hears them all
    using Reply = MsgPm::BtnCall;
    Reply confirm = {}, cancel = {}; // hear only their own

    // --- For the boxes on the map
    MsgPm::City city = {};
    MsgPm::MovePath path = {};

    bool isUrgent = false; // it comes before all that waits

    ClickOut clickOut = ClickOut::CANCEL;
};

} // namespace game
