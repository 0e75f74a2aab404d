// The patterned strip with a title at the top of selection screens:
//
//     const auto title = keep(KivTopTextBar::borrow());
//     title->init(text, width);                           as wide as the stage, unless it is given a width
//     title->setText(another);
#pragma once

#include "basic/component/bar/TextStrip.h"

namespace game {

class KivTopTextBar final : public PooledSprite<KivTopTextBar, TextStrip>
{
public:
    static constexpr auto NAME = "KivTopTextBar";
    static rt::Ref<KivTopTextBar> getKivTopTextBar() { return take(); }
    static void disKivTopTextBar(const rt::Ref<KivTopTextBar>& bar) { giveBack(bar); }
    void dispose() override { throw rt::Error("不允许直接使用释放，用'dis + 类名'方法"); }

    static double getHeight() { return UiBaseConfig::px(66); }
    void init(std::string_view text, double modStageW = -1)
    {
        build({"textures/patterns/patterns1.atf", QmTFStyle::Opt_TF}, text, orStageWidth(modStageW), getHeight());
    }
};

} // namespace game
