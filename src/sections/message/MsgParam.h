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
    // Of a screen that was opened. Data, which cannot make the parts, say {msg, title, btns, genId, rwdId, costId,
    // cityKey}, or for a ride startCity and endCity.
    static rt::Ref<MsgParam> of(const rt::Value& actPar);

    void ask(const rt::Key& box, const rt::Key& requester);
    // Closes the current screen, then tells who asked. With too few options chosen it says so, and the box stays.
    void closeWith(const std::string& tag, const rt::Key& box, bool autoWorldMapIfNull = false) const;

    bool onlyTells() const;       // there is nothing to choose
    std::string headline() const; // the title, or else the general's name

    std::string saidByTap() const; // beside the box: the tag of a button, or nothing
    bool isCancelledByKey() const { return clickOut == ClickOut::CANCEL || clickOut == ClickOut::KEY_CANCEL; }
};

} // namespace game
