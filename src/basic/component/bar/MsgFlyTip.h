// One line on a ribbon that stays where its owner puts it:
//
//     const auto wait = keep(MsgFlyTip::borrow());
//     wait->init(text);                                   as wide as the stage, unless it is given a width
//     wait->changeBack(picture);
#pragma once

#include "basic/component/bar/TextStrip.h"

namespace game {

class MsgFlyTip final : public PooledSprite<MsgFlyTip, TextStrip>
{
public:
    static constexpr auto NAME = "MsgFlyTip";
    static rt::Ref<MsgFlyTip> getKivFlyBox() { return take(); }
    static void disKivFlyBox(const rt::Ref<MsgFlyTip>& bar) { giveBack(bar); }

    void init(std::string_view text, double width = -1)
    {
        build(ribbon, text, orStageWidth(width), UiBaseConfig::flyBoxH());
    }
};

} // namespace game
