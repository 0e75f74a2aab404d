// The lighter frame of message boxes: a ribbon for a title, no close button, and a lower least height. Boxes take the
// DownPopWin, whose header shows the use.
#pragma once

#include "basic/component/window/Title.h"
#include "basic/component/window/WinFrame.h"

namespace game {

// The pair by which each of the three is taken and given back.
template <class T, class Base>
class PooledPopWin : public PooledDisplay<T, Base>
{
public:
    static rt::Ref<T> getPopWin(const std::string& title = "")
    {
        const auto frame = PooledDisplay<T, Base>::getObject();
        frame->resetPopWin(title);
        return frame;
    }
    static void disPopWin(const rt::Ref<T>& frame) { PooledDisplay<T, Base>::disObject(frame); }
};

class PopWin : public PooledPopWin<PopWin, WinFrame>
{
public:
    static constexpr auto NAME = "PopWin";

    void resetPopWin(const std::string& title = ""); // of all that was set only the text at the upper right goes
    void unsetTitle() final;                         // and its place is the middle again; type 2 is at the left

    // --- The buttons come last, since only they fit the height to the content.
    void setDownBtnVec(const rt::Value& buttonList, const Click& click, bool showLine = false, const Click& down = {},
                       const Click& up = {}, const Click& upOut = {}, double downOffsetY = 0);
    void setDownBtnNull();

    // --- Measures
    static double upAutoSetY() { return UiBaseConfig::kivBoxTopGapV1() + UiBaseConfig::verSpace2(); }
    double startY() const final { return 0; }
    double endX() const final { return width() - UiBaseConfig::px(12); }
    double getAutoSetMinHeight(int buttonCount) const; // of the content that fills the lowest frame
    void setWidth(double) final { throw rt::Error("禁止设置width"); }
    void setHeight(double) final { throw rt::Error("禁止设置height"); }
    void setScaleX(double) final { throw rt::Error("禁止设置scaleX"); }
    void setScaleY(double) final { throw rt::Error("禁止设置scaleY"); }

protected:
    rt::Key maskModule() const final { return "PopMaskWin"; }
    rt::Key backKey() const final { return "back"; }
    double minHeight() const final { return UiBaseConfig::downPubWin_MinHeightV1(); }
    double iconLift() const final { return UiBaseConfig::verSpace2(); }
    double helpX(double helpWidth) const final { return endX() - helpWidth - UiBaseConfig::leftGap3(); }
    void reset() final { resetPopWin(); }
    void setBottom(const FrameContents& with) final
    {
        setDownBtnVec(with.buttons, with.click, with.showLine, {}, {}, {}, with.extraHeight);
    }
    void refreshTitle() final;
    void refreshBack() final;

    void disposeUiFun() override;

private:
    rt::Borrowed<Title> title_;
};

// With a mask behind it that keeps all touches from the screens below. A figure that is inserted as child 1 stands
// between the mask and the back.
class PopMaskWin : public PooledPopWin<PopMaskWin, PopWin>
{
public:
    static constexpr auto NAME = "PopMaskWin";

    using WinFrame::addIconToPubWin, WinFrame::setMaskQuadVisible, WinFrame::setTouchEvtFun;

protected:
    Kind kind() const override { return MASKED; }
};

using PopUpMaskWin = PopMaskWin;

} // namespace game
