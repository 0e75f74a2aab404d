// A scroll panel of nodes, which may stand on a ground. Grids with headings derive from it:
//
//     if (running()) disMultiUiAndHide();
//     setScrollBase(width, height);
//     resetVectorType({.size = rt::handler(this, [this] { return rt::Point{scrollW(), totalHeight_}; })});
//     for (const auto& good : goods.items())
//         flow.add(addToVecMulti(good, cardHooks));           an AutoTypeSet on mulityUiBase()
//     totalHeight_ = flow.botY;
//     doShowFun();
//
// KivMltUiItem.h tells what the hooks of a node are.
#pragma once

#include "basic/component/back/BackGround.h"
#include "component/scroll/KivScrollMltUiBase.h"

namespace game {

class ScrollMltUiDisplay : public PooledDisplay<ScrollMltUiDisplay, KivScrollMltUiBase>
{
public:
    static constexpr auto NAME = "ScrollMltUiDisplay";

    void setBottomType(int type = -1); // of BackGround
    void setBottomDisplay(const rt::Ref<rt::Node2D>&) override { throw rt::Error("请使用 setBottomType 方法"); }

protected:
    void disposeUiFun() override;

private:
    rt::Borrowed<BackGround> ground_;
};

} // namespace game
