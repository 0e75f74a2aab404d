// The parameter of all four message boxes: what a box was asked to show, and how it answers.
#pragma once

#include "sections/message/MsgPm.h"

namespace game {

struct MsgRequest
{
    std::string msg;
    MsgPm::Title titlePm = {};
    MsgPm::Gen genPm = {};
    MsgPm::Option optionPm = {};
    MsgPm::Rwd rwdPm = {};
    MsgPm::Cost costPm = {};
    MsgPm::BtnList btnListPm = {};
    MsgPm::BtnCall sureCallPm = {}, cancelCallPm = {};
    MsgPm::City cityPm = {};
    MsgPm::MovePath movePathPm = {};
    int clickOut = 1; // what a tap beside the box and the back key do; each box tells its numbers
};

class MsgParam : public rt::Object, public MsgRequest
{
public:
    static constexpr auto BTN_CONFIRM = QmBtnPm::BTN_KEY_CONFIRM, BTN_CANCEL = QmBtnPm::BTN_KEY_CANCEL;
    const rt::ClassInfo& info() const override { return classInfo(); }

    // The adviser speaks unless somebody else does, and a box without buttons gets one to confirm.
    explicit MsgParam(MsgRequest request);
    // Of a screen that was opened. Data, which cannot make the parts, say {msg, title, genId, cityKey}, or for a ride
    // startCity and endCity.
    static rt::Ref<MsgParam> of(const rt::Value& actPar);

    // Cancel and confirm, labelled and coloured as their calls say.
    static MsgPm::BtnList confirmButtons(const MsgPm::BtnCall& sure, const MsgPm::BtnCall& cancel,
                                         std::string_view style, int verSpaceType);

    void ask(const rt::Key& box, const rt::Key& requester, const rt::Key& addParentName = {});
    // Closes the current screen, then calls. With too few options chosen it says so, and the box stays.
    void answer(const std::string& tag, const rt::Key& box, bool autoWorldMapIfNull = false) const;

    std::string title() const; // or else the general's name
};

} // namespace game
