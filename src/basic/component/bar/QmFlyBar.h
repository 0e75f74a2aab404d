// One line on a ribbon as wide as the bottom bar: what the flying messages are made of.
#pragma once

#include "basic/component/bar/TextStrip.h"

namespace game {

class QmFlyBar final : public PooledSprite<QmFlyBar, TextStrip>
{
public:
    static constexpr auto NAME = "QmFlyBar";
    static rt::Ref<QmFlyBar> getQmFlyBar() { return take(); }
    static void disQmFlyBar(const rt::Ref<QmFlyBar>& bar) { giveBack(bar); }

    void reset(std::string_view text) { build(ribbon, text, UiBaseConfig::bottomBarWid()); }
};

} // namespace game
