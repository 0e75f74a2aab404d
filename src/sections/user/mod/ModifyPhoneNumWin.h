// Takes the number to which the server sends its reminders, and so turns them on.
#pragma once

#include "core/FormWin.h"

namespace game {

class ModifyPhoneNumWin final : public FormWin
{
public:
    static constexpr auto NAME = "ModifyPhoneNumWin";
    static ModifyPhoneNumWin& instance() { return rt::singleton<ModifyPhoneNumWin>(); }

    ScreenType screenType() const override { return ScreenType::HALF; } // the settings beneath it may lie on the map

protected:
    void draw() override;
    void confirm() override;

private:
    friend ModifyPhoneNumWin& rt::singleton<ModifyPhoneNumWin>();
    ModifyPhoneNumWin() : FormWin(NAME, "phoneNum_set", TopBars::WEALTH_AND_NAME) {}

    rt::Weak<TextBox> field_;
};

} // namespace game
