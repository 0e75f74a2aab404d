// The player types a new name for himself, or lets the server propose one.
#pragma once

#include "sections/general/GenBox.h"

namespace game {

class ModifyNickNameWin final : public GenBox
{
public:
    static constexpr auto NAME = "ModifyNickNameWin";
    static ModifyNickNameWin& instance() { return rt::singleton<ModifyNickNameWin>(); }

protected:
    void initEvtFun() override;
    Look draw(GenSheet& sheet) override;
    void confirm() override;

private:
    friend ModifyNickNameWin& rt::singleton<ModifyNickNameWin>();
    ModifyNickNameWin() : GenBox(NAME, SHOWS_PLAYER) {}

    rt::Weak<TextBox> field_;
};

} // namespace game
