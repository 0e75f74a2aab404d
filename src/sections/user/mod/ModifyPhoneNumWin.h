// Takes the number to which the server sends its reminders, and so turns them on.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class ModifyPhoneNumWin final : public FormBox
{
public:
    static constexpr auto NAME = "ModifyPhoneNumWin";
    static ModifyPhoneNumWin& instance() { return rt::singleton<ModifyPhoneNumWin>(); }

protected:
    Look draw(Sheet& sheet) override;
    void confirm() override;

private:
    friend ModifyPhoneNumWin& rt::singleton<ModifyPhoneNumWin>();
    ModifyPhoneNumWin() : FormBox(NAME, SHOWS_PLAYER) {}

    rt::Weak<TextBox> field_;
};

} // namespace game
