// What the two families of window frames have in common: the back, the two areas for content, the row of buttons, the
// mask, the dock at the stage's bottom and the slide. Windows take a DownPubWin or a DownPopWin, whose headers show the
// use.
#pragma once

#include "basic/component/back/WinBack.h"
#include "basic/component/button/QmBtnList.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObject.h"

namespace game {

// All that most windows give to their frame. Icon and content stay the window's.
struct FrameContents
{
    std::string title = {};
    rt::Handler<void()> close = {};   // for a tap beside the frame, and on its close button if it has one
    rt::Ref<rt::Node2D> icon = {};    // half above its top edge, left of the title
    rt::Ref<rt::Node2D> content = {}; // laid out from y = 0, usually within normalStartX and normalContainWidth
    rt::Value buttons = {};           // a row of QmBtnPm
    ButtonBase::Handler click = {};
    bool showLine = false;  // above the buttons
    double extraHeight = 0; // of a message box, beside what its content asks for
    rt::Key helpId = {};
};

class WinFrame : public DisplayBase
{
public:
    static constexpr std::uint32_t BLACK_MASK_COLOR = 0;
    static constexpr double BLACK_MASK_ALPHA = 0.1;
    static constexpr int OPEN = 0, CLOSE = 1;
    using Click = ButtonBase::Handler;
    using Touch = rt::Handler<void(const rt::Key& key, const rt::Key& type, int x, int y)>;

    // --- Content. The frame sets y of the areas; what is put there stays its owner's.
    const rt::Ref<rt::Sprite>& upAutoSetSpr() const { return upSpr_; }
    const rt::Ref<QmBtnList>& downBtnList() const { return buttons_.ref(); } // none without buttons
    void resetHeight(double height);                                         // within its limits; a docked frame docks

    // --- The title row. An empty text takes a part away.
    void setTitle(const std::string& text);
    virtual void unsetTitle() { setTitle(""); }
    void setTitleXType(int type = 0); // 0: in the middle; 1: right of an icon
    void setRightUpTF(const std::string& text = "");
    void unsetRightUpTF() { setRightUpTF(); }
    void setTipHelpBtn(const rt::Key& helpId, int style = TipHelpBtn::NORMAL);
    void unsetTipHelpBtn() { help_.reset(); }

    // Only a docked frame moves and tells when it is done. One that is open already does not open again.
    void showAnim(int type, const rt::Handler<void()>& onComplete = {});

    // --- Measures. They are the frame's own, never its mask's.
    double width() const final { return UiBaseConfig::downPubWin_Width(); }
    double height() const final { return custHeight_ > 0 ? custHeight_ : minHeight(); }
    static double startX() { return UiBaseConfig::px(10); }
    virtual double startY() const = 0;
    virtual double endX() const = 0;
    double endY() const { return height() - UiBaseConfig::px(12); }
    double containWidth() const { return endX() - startX(); }
    double containHeight() const { return endY() - startY(); }
    static double normalStartX() { return UiBaseConfig::downPubWin_insideStartX(); }
    static double normalContainWidth() { return UiBaseConfig::downPubWin_Width() - 2 * normalStartX(); }

    // A masked frame finds its own x, a docked one its y as well. They throw for whoever tries.
    void setX(double x) final;
    void setY(double y) final;

protected:
    enum Kind
    {
        PLAIN,
        MASKED,
        DOCKED
    };
    virtual Kind kind() const { return PLAIN; }

    // --- What each family does in its own way
    virtual rt::Key maskModule() const = 0;
    virtual rt::Key backKey() const = 0;
    virtual double minHeight() const = 0;
    virtual double iconLift() const { return 0; }
    virtual void refreshTitle() = 0;
    virtual double helpX(double helpWidth) const = 0;
    virtual void refreshBack() = 0; // places what depends on the height

    // --- Of masked frames. The callbacks hear of clicks only; the icon's falls back on the window's.
    virtual void setTouchEvtFun(const Touch& mask = {}, const Touch& window = {}, const Touch& icon = {});
    void addIconToPubWin(const rt::Ref<rt::Node2D>& icon = {});
    void setMaskQuadVisible(bool isVisible); // it takes touches either way

    // --- Of docked frames
    void open(rt::Sprite& parent, const FrameContents& contents);
    virtual void reset() = 0; // takes off what belongs to the last contents
    virtual void setBottom(const FrameContents& contents) = 0;

    // --- For the families
    void place();
    static double titleRowY() { return UiBaseConfig::px(30); }
    void centreOnTitleRow(rt::Node2D& part, double x) const;
    void setButtons(rt::Sprite& parent, const rt::Value& list, bool showLine, const Click& click, const Click& down,
                    const Click& up, const Click& upOut);
    void tell(const Touch& callback, const rt::Key& key, int x, int y) const;

    void initUiFun() override;
    void disposeUiFun() override;

    const rt::Ref<rt::Sprite> bottom_ = rt::make<rt::Sprite>(), middle_ = rt::make<rt::Sprite>(),
                              top_ = rt::make<rt::Sprite>();
    const rt::Ref<rt::Sprite> upSpr_ = rt::make<rt::Sprite>(), downSpr_ = rt::make<rt::Sprite>();
    rt::Borrowed<WinBack> back_ = WinBack::borrow();
    rt::Borrowed<QmBtnList> buttons_;
    rt::Borrowed<SplitComponent> line_;
    std::string titleText_;
    int titleXType_ = 0;
    double custHeight_ = 0;
    Touch onMask_;

private:
    void fill(const FrameContents& contents); // with all but the buttons
    void onTouch(const rt::Key& key, const rt::Key& type, int x, int y);
    rt::Rect maskArea() const;
    void moveDownTo(double y);
    void dock();
    void doAnim();
    void sink(double share);

    rt::Borrowed<QmTextfield> rightUp_;
    rt::Borrowed<TipHelpBtn> help_;
    rt::Ref<rt::Quad> mask_, iconQuad_;
    rt::Ref<rt::Node2D> icon_, content_;
    Touch onWindow_, onIcon_;

    bool hasShow_ = false;
    std::size_t curFrame_ = 0;
    double sunk_ = 0; // how far below its dock it is, as a share of the slide
    DelayCall::Key animKey_ = 0;
    rt::Handler<void()> onAnimComplete_;
};

} // namespace game
