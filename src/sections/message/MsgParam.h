// The parameter of all four message boxes: what a box was asked, with all that the asker left out.
#pragma once

#include "sections/message/Question.h"

namespace game {

class MsgParam : public rt::Object, public Question
{
public:
    static constexpr auto BTN_CONFIRM = QmBtnPm::BTN_KEY_CONFIRM, BTN_CANCEL = QmBtnPm::BTN_KEY_CANCEL;
    const rt::ClassInfo& info() const override { return classInfo(); }

    explicit MsgParam(Question question);
    // Of a screen that was opened. Data, which cannot make the parts, say {msg, title, genId, cityKey}, or for a ride
    // startCity and endCity.
    static rt::Ref<MsgParam> of(const rt::Value& actPar);

    void ask(const rt::Key& box, const rt::Key& requester, const rt::Key& addParentName = {});
    // Closes the current screen, then tells who asked. With too few options chosen it says so, and the box stays.
    void closeWith(const std::string& tag, const rt::Key& box, bool autoWorldMapIfNull = false) const;
    void tell(const std::string& tag, int option) const;

    std::string headline() const; // the title, or else the general's name
};

// The parts of MsgPm, each of which may be missing, as one question.
Question questionOf(const std::string& text, const MsgPm::Title& title, const MsgPm::Gen& speaker,
                    const MsgPm::Option& options, const MsgPm::Rwd& reward, const MsgPm::Cost& cost,
                    const MsgPm::BtnList& buttons = {});
// The same with a button to cancel and one to confirm.
Question confirmationOf(const MsgPm::BtnCall& confirm, const MsgPm::BtnCall& cancel, Question question);

} // namespace game
