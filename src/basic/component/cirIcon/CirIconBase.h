// The base of round icons: a back and a picture in one of four sizes. It takes taps, and shrinks while it is held.
#pragma once

#include "basic/component/base/LayeredDisplay.h"
#include "basic/component/icon/IconImage.h"
#include "utils/DelayCall.h"

namespace game {

class CirIconBase : public LayeredDisplay
{
public:
    static constexpr auto NAME = "CirIconBase";
    enum SizeType // 100, 85, 115 and 105 pixels of the design
    {
        SIZE_TYPE0,
        SIZE_TYPE1,
        SIZE_TYPE2,
        SIZE_TYPE3
    };

    // --- The player. Clicks, and presses, that follow another within 300 ms are dropped.
    using Handler = rt::Handler<void(CirIconBase& icon)>;
    void setMouseEvtFun(const Handler& click = {}, const Handler& down = {}, const Handler& up = {});
    void removeTouch(); // for good: touches go to what lies behind
    void setIconTouchEnable(bool isEnabled = true);
    std::string label; // by which callbacks tell icons apart

    // --- Look. With position type 1 the picture stands a little higher; the style is one of IconImage.
    void setBackKey(const std::string& picture = "");
    void setIconImg(const std::string& key = {}, int posType = 1, int style = 0);
    void setIconImgData(const std::string& base64Text, int posType = 1, int style = 0);
    const rt::Ref<IconImage>& iconImg() const { return picture_.ref(); }

    double width() const final { return normalIconWidth() * iconScale(); }
    double height() const final { return width(); }

protected:
    void resetCirIconBase(int sizeType); // one that there is not counts as 0
    virtual void refreshUi();            // leaves the back and the picture; a subclass then puts its marks
    virtual std::string backStyle() const;
    virtual rt::Key touchKey() const { return "touchBk"; }
    static double normalIconWidth();
    static rt::Rect normalBox() { return {0, 0, normalIconWidth(), normalIconWidth()}; }
    double iconScale() const;
    int sizeType() const { return sizeType_; }

    void initUiFun() override;
    void disposeUiFun() override;

private:
    static constexpr std::array pressScales{0.92, 0.94, 0.96, 1.0};
    static constexpr int guardMs = 300;

    void setPicture(int type, const std::string& source, int posType, int style);
    void onTouch(const rt::Key& key, const rt::Key& type);
    void playPress();

    int sizeType_ = SIZE_TYPE0;
    rt::Borrowed<QmImage> back_;
    rt::Borrowed<IconImage> picture_ = IconImage::borrow();
    Handler click_, down_, up_;
    bool isPressed_ = false;
    std::size_t pressStep_ = pressScales.size() - 1;
    std::int64_t lastClick_ = -guardMs, lastDown_ = -guardMs;
    DelayCall::Key motionKey_ = 0; // while it is held or springs back
};

} // namespace game
