// The frame of most windows: a title row, two areas for content, and a bottom area with buttons and a line of text.
// Windows take the DownPubWin, whose header shows the use.
#pragma once

#include "basic/component/window/WinFrame.h"

namespace game {

class PubWin : public PooledDisplay<PubWin, WinFrame>
{
public:
    static constexpr auto NAME = "PubWin", BTN_CLOSE = "btn_close";
    std::string extKey; // stands before the keys of the buttons that setDownBtnList makes

    // Takes off all but the content and the icon, and leaves the frame at its least height.
    void resetPubWin(const std::string& title = "", const Click& closeCallBack = {});

    // --- The title row
    void setTitleExtraDisplay(const rt::Ref<rt::Node2D>& display, int type = 0); // 0: at its end; 1: behind the title
    void setBtnClose(const Click& callBack = {});
    void unsetBtnClose() { close_.reset(); }

    // --- Content
    const rt::Ref<rt::Sprite>& downAutoSetSpr() const { return downSpr_; }
    const rt::Ref<rt::Sprite>& botMainSpr() const { return bottom_; } // behind the back
    const rt::Ref<rt::Sprite>& midMainSpr() const { return middle_; }
    const rt::Ref<rt::Sprite>& topMainSpr() const { return top_; }

    // --- The bottom area comes last, since only it fits the height to the content.
    void setDownBtnVec(const rt::Value& buttonList, const Click& click, bool showLine = false, const Click& down = {},
                       const Click& up = {}, const Click& upOut = {}, const std::string& downText = "", int hType = 0);
    // From records {bType: 0 sure, 1 cancel, 2 yes, 3 no, 4 with a name, a nameKey and a colour type; tag, frequency,
    // soundKey}. Scripts find a button as "PubWin" and its nameKey, or "PubWinbtn_sure" and the like. Without any
    // record the area goes, and the height stays.
    void setDownBtnList(const rt::Value& buttons, const Click& click, bool showLine = false, const Click& down = {},
                        const Click& up = {}, const Click& upOut = {}, const std::string& downText = "", int hType = 0);
    void setDownBtnNull() { setDownBtnVec({}, {}); }
    void setDownText(const std::string& text, int hType = 0); // 0 left, 1 in the middle, 2 right

    // --- Measures
    double startY() const final { return UiBaseConfig::kivBoxTopGap() + UiBaseConfig::verSpace2(); }
    double endX() const final { return width() - startX(); }
    double getAutoSetMinHeight() const; // of the content that fills the lowest frame

protected:
    rt::Key maskModule() const final { return "PubMaskWin"; }
    rt::Key backKey() const final { return "winBack"; }
    double minHeight() const final { return UiBaseConfig::downPubWin_MinHeight(); }
    double helpX(double) const final { return startX() + UiBaseConfig::leftGap3(); }
    void reset() final { resetPubWin(); }
    void setBottom(const FrameContents& with) final { setDownBtnVec(with.buttons, with.click, with.showLine); }
    void refreshTitle() final;
    void refreshBack() final;
    void setTouchEvtFun(const Touch& mask = {}, const Touch& window = {}, const Touch& icon = {}) final;

    void initUiFun() override;
    void disposeUiFun() override;

private:
    rt::Point titleBox() const;
    double contentHeight() const;
    void scaleContent(double scale); // it gets smaller where the stage is too low for it
    void dropBottomArea();

    rt::Ref<rt::Sprite> title_, bottomArea_;
    rt::Ref<rt::Node2D> titleExtra_;
    rt::Borrowed<QmButton> close_;
    rt::Borrowed<QmTextfield> downText_;
    double bottomHeight_ = 0;
};

// With a mask behind it that keeps all touches from the screens below.
class PubMaskWin : public PooledDisplay<PubMaskWin, PubWin>
{
public:
    static constexpr auto NAME = "PubMaskWin";

    using PubWin::setTouchEvtFun; // a callback for the mask also brings the close button, which tells it "btn_close"
    using WinFrame::addIconToPubWin, WinFrame::setMaskQuadVisible;

protected:
    Kind kind() const override { return MASKED; }
};

} // namespace game
