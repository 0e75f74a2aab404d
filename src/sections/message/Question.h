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

struct Question
{
    std::string text = {};
    std::string title = {};     // or else the speaker's name
    int titlePlace = -1;        // 0 in the middle, 1 right of the icon, 2 at the left; -1: as the box likes
    MsgPm::Gen speaker = {};    // or else the adviser
    MsgPm::Option options = {}; // the player chooses among them before he answers
    MsgPm::Rwd reward = {};
    MsgPm::Cost cost = {};

    // --- The answer. Each button has a tag. Who leaves without pressing one has said "cancel". A box without `buttons`
    // has one to confirm, and one to cancel as well if `confirm` or `cancel` is given.
    rt::Value buttons = {}; // a row of QmBtnPm
    // Hears every answer, and the option that was chosen. With more than one chosen, their record has them.
    using Answer = rt::Handler<void(const std::string& tag, int option)>;
    Answer answer = {};
    struct Reply
    {
        rt::Handler<void()> fun = {}; // hears its own button only, which may have another label and colour
        std::string btnName = {};
        int btnColorType = -1; // -1: the usual one. A colour without a name gives a button without a label.
        bool isGiven() const { return fun || !btnName.empty() || btnColorType != -1; }
    };
    Reply confirm = {}, cancel = {};

    // --- For the boxes on the map
    MsgPm::City city = {};
    MsgPm::MovePath path = {};

    int clickOut = 1; // what a tap beside the box and the back key do; each box tells its numbers
};

} // namespace game
