// The player types a new name for himself, or lets the server propose one.
#pragma once

#include "core/FormWin.h"

namespace game {

class ModifyNickNameWin final : public FormWin
{
public:
    static constexpr auto NAME = "ModifyNickNameWin";
    static ModifyNickNameWin& instance() { return rt::singleton<ModifyNickNameWin>(); }

protected:
    void initEvtFun() override;
    void draw() override;
    void confirm() override;

private:
    friend ModifyNickNameWin& rt::singleton<ModifyNickNameWin>();
    ModifyNickNameWin() : FormWin(NAME, "nickName_set", TopBars::WEALTH_AND_NAME) {}

    void addPrice();

    rt::Weak<TextBox> field_;
};

} // namespace game
