// Sets a whole number: the player drags a bead, or holds a button, which counts the faster the longer he holds it.
//
//     const auto amount = keep(SlideNumBar::borrow());
//     amount->resetSldNumBar(1, stock, 1, rt::handler(this, &Forge::onAmount));
//
// Scripts tap its buttons as "slide_add_buttonBk", and likewise "rdc", "addSuper" and "rdcSuper".
#pragma once

#include "basic/component/button/QmButton.h"
#include "component/base/PooledDisplay.h"

namespace game {

class SlideNumBar final : public PooledDisplay<SlideNumBar>
{
public:
    static constexpr auto NAME = "SlideNumBar";
    using Change = rt::Handler<void(int value)>; // in every frame of a drag, changed or not

    // The slide limits are the part of the range that he can reach; 0 is the range's own end.
    void resetSldNumBar(double min = 0, double max = 100, double cur = 1, const Change& change = {},
                        double slideMin = 0, double slideMax = 0);
    double getCurValue() const { return curVal_; } // long holds may leave a fraction

    double width() const override;
    double height() const override;
    void setScaleX(double) override { throw rt::Error("禁止设置scale"); }
    void setScaleY(double scale) override { setScaleX(scale); }

protected:
    void initUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    enum State
    {
        STATE_NORMAL,
        STATE_DRAGING,
        STATE_REDUCING,
        STATE_ADDING
    };

    void addButtons();
    void refresh();
    void changeState(State state);
    void onRelease() { changeState(STATE_NORMAL); }
    void onButton(State state, bool isFast);
    void onBall(const rt::Key& key, const rt::Key& type);
    void onFrame();
    void step();
    void drag();
    void setValue(double value);
    double withinLimits(double value) const { return std::max(std::min(value, sldLmtMax_), sldLmtMin_); }

    double minVal_ = 0, maxVal_ = 0, sldLmtMin_ = 0, sldLmtMax_ = 0, curVal_ = 0;
    Change valChangeEvtFun_;

    State barState_ = STATE_NORMAL;
    double curMovingVal_ = 0, numOffset_ = 1;
    int frames_ = 0;  // since the state began
    double grip_ = 0; // from the pointer to the ball
    std::optional<std::int64_t> pastSouTime_;
    DelayCall::Key frameKey_ = 0;

    rt::Borrowed<QmImage> darkBar_, lightBar_, ball_;
    rt::Ref<rt::Sprite> ballSpr_;
    rt::Borrowed<QmTextfield> valTF_;
    std::vector<rt::Borrowed<QmButton>> buttons_;
    double ballStartX_ = 0, ballEndX_ = 0;
};

} // namespace game
