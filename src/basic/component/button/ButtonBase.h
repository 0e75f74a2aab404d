// The base of whatever is pressed: a picture, a label, and one area for the finger. What it shows shrinks while it is
// held and springs back, and a click sounds.
//
// Any callback may give back the button that calls it.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "runtime/display/Quad.h"
#include "utils/DelayCall.h"

namespace game {

class ButtonBase : public BaseSprite
{
public:
    static const rt::Key NAME;                          // also the module of every button's touch area
    static constexpr int autoRunDownTimeInterval = 300; // ms between two "down" of a button that is held
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    ButtonBase();
    void init(); // before anything that is shown

    // --- The player. A tap gives down, up and click; who slides off gives down and upOut.
    using Handler = rt::Handler<void(ButtonBase& button)>;
    void setMouseEvtFun(const Handler& click = {}, const Handler& down = {}, const Handler& up = {},
                        const Handler& upOut = {});
    bool clickEnabled() const { return isEnabled_; }
    void setClickEnabled(bool isEnabled); // off: it still keeps touches from what lies behind it
    bool mouseDownAutoRunning() const { return repeats_; }
    void setMouseDownAutoRunning(bool repeats) { repeats_ = repeats; } // "down" again and again while it is held
    bool playSound() const { return playsSound_; }
    void setPlaySound(bool plays) { playsSound_ = plays; }
    const std::string& soundKey() const { return soundKey_; }
    void setSoundKey(const std::string& key) { soundKey_ = key; } // none: the usual click

    // Pixels around the button that belong to it, from the next change of its size or look on.
    void resetTouchSize(double top = 0, double bottom = 0, double left = 0, double right = 0);
    void resetExtKey(); // names the area anew

    // --- Its tags: what callbacks tell buttons apart by, and what scripts and guides find them by
    rt::Value label() const { return label_.orFalsy(nullptr); }
    void setLabel(const rt::Value& label) { label_ = label; }
    const std::string& extKey() const { return extKey_; }
    void setExtKey(std::string_view key) { extKey_ = key; }

    // --- Look
    const rt::Key& clsName() const { return clsName_; }
    void setClsName(const rt::Key& name); // the first one may be an image plan; later ones are pictures
    void resetTextureByByteArray(const std::string& key, const rt::Ref<rt::ByteBuffer>& bytes);
    const rt::Key& tStyleStr() const { return textStyle_; }
    void setTStyleStr(const rt::Key& style); // of the label
    int tfType() const { return textVariant_; }
    void setTfType(int variant);
    const std::string& text() const { return text_; }
    void setText(std::string_view text); // without a picture, the size follows from it
    std::uint32_t color() const { return color_ ? color_ : 0xFFFFFF; }
    void setColor(std::uint32_t rgb) override;
    void addChildToBtn(const rt::Ref<rt::Node2D>& child); // it moves with the press

    // The size given, or else the picture's.
    double bkWidth() const { return setWidth_ ? setWidth_ : btnImg_ ? btnImg_->width() : smallest; }
    double bkHeight() const { return setHeight_ ? setHeight_ : btnImg_ ? btnImg_->height() : smallest; }
    void setBkWidth(double width);
    void setBkHeight(double height);
    double width() const override { return bkWidth(); }
    double height() const override { return bkHeight(); }

    // What it looks like in each state, as properties that change once or step by step. A state is "normal" or
    // "disabled"; the touches "began", "ended", "upOut" and "click" are told as well, but change no look.
    const rt::Key& state() const { return state_; }
    const rt::Value& stateObj() const { return looks_; }
    void setStateObj(const rt::Value& looks);

    void sclear() override;

protected:
    virtual rt::Key touchKey() const { return "buttonBk"; }
    virtual void layout(); // after each change of size, picture or words

    rt::Ref<rt::Quad> backQuad_; // carries the area
    rt::Ref<rt::Sprite> btnSp_;  // what shrinks
    rt::Borrowed<QmImage> btnImg_;
    rt::Borrowed<QmTextfield> btnText_;

private:
    static constexpr double smallest = 10;

    struct Motion // of one property
    {
        rt::Key property;
        rt::Value values;
        int interval; // frames for each value
        bool isLoop;
        int frame = 0;
    };

    rt::Rect area() const;
    void registerArea(const rt::Key& key);
    void needLabel();

    void onTouch(const rt::Key& key, const rt::Key& type, int x, int y, int touchId);
    void run(const rt::Key& state, const Handler& handler);
    void onFrame();
    void applyState();
    void playMotions();
    void playPress();

    Handler click_, down_, up_, upOut_;
    bool isEnabled_ = true, isPressed_ = false, repeats_ = false, playsSound_ = true;
    int touchId_ = 0; // of the finger that presses it
    std::string soundKey_, extKey_, text_;
    rt::Value label_, looks_;
    rt::Key clsName_, textStyle_, state_;
    int textVariant_ = 0;
    std::uint32_t color_ = 0xFFFFFF;
    double setWidth_ = 0, setHeight_ = 0;
    double top_ = 0, bottom_ = 0, left_ = 0, right_ = 0;
    std::int64_t lastDown_ = -autoRunDownTimeInterval, lastClick_ = lastDown_; // ms
    DelayCall::Key frameKey_ = 0;
    std::vector<Motion> motions_;
    std::size_t scaleStep_;
    bool isMoving_ = false; // from the press until it has sprung back
};

} // namespace game
