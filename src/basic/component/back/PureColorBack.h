// A plain colour over the whole stage.
#pragma once

#include "component/UiBaseConfig.h"
#include "runtime/display/Pools.h"

namespace game {

struct PureColorBack
{
    static rt::Ref<rt::Quad> getPureColorBack(std::uint32_t color)
    {
        return rt::Pools::quads().take(UiBaseConfig::stageW(), UiBaseConfig::stageH(), color);
    }
    static void disPureColorBack(const rt::Ref<rt::Quad>& quad)
    {
        rt::Pools::quads().giveBack(quad, "有东西重复还给缓存，PureColorBack");
    }
};

} // namespace game
