// The player types a new name for himself, or lets the server propose one.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class ModifyNickNameWin final : public FormBox
{
public:
    static constexpr auto NAME = "ModifyNickNameWin";
    static ModifyNickNameWin& instance() { return rt::singleton<ModifyNickNameWin>(); }

protected:
    void initEvtFun() override;
    Look draw(Sheet& sheet) override;
    void confirm() override;

private:
    friend ModifyNickNameWin& rt::singleton<ModifyNickNameWin>();
    ModifyNickNameWin() : FormBox(NAME, SHOWS_PLAYER) {}

    rt::Weak<TextBox> field_;
};

} // namespace game
