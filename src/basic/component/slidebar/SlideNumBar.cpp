#include "basic/component/slidebar/SlideNumBar.h"

#include "basic/TextureID.h"
#include "component/UiBaseConfig.h"
#include "runtime/app/App.h"
#include "runtime/app/Input.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct ButtonRow
{
    const char* key;
    bool adds, isFast;
};
constexpr ButtonRow buttonRows[]{
    {"slide_add", true, false},
    {"slide_rdc", false, false},
    {"slide_addSuper", true, true},
    {"slide_rdcSuper", false, true},
};

constexpr double downOffsetScale = 0.05;        // of the height: the track leaves room for the number above it
constexpr int framesPerGear = 10;               // a hold counts 0, 1, 2, 3 and 4 a frame, each for so long,
constexpr int speedUpFrame = 50, rampFrom = 45; // and then faster in every frame
constexpr std::int64_t soundPause = 35;         // ms

double buttonGap() { return Ui::verSpace0() / 2; }

} // namespace

void SlideNumBar::resetSldNumBar(double min, double max, double cur, const Change& change, double slideMin,
                                 double slideMax)
{
    minVal_ = min;
    maxVal_ = max;
    curVal_ = curMovingVal_ = rt::toInt(cur);
    sldLmtMin_ = slideMin != 0 ? slideMin : min;
    sldLmtMax_ = rt::toInt(slideMax) != 0 ? rt::toInt(slideMax) : max;
    valChangeEvtFun_ = change;
    show();
    refresh();
}

// --- Its parts

double SlideNumBar::width() const { return Ui::ButtonC_W() + 2 * buttonGap() + 2 * QmImage::getPlanW("Button_arrow2"); }

double SlideNumBar::height() const { return Ui::ButtonC_H(); }

void SlideNumBar::initUiFun()
{
    const auto back = rt::make<rt::Quad>(width(), height(), 0x330033);
    back->setAlpha(0);
    darkBar_ = QmImage::borrow(TextureID::Slide_processBk(), NAME);
    lightBar_ = QmImage::borrow(TextureID::Slide_processBar(), NAME);
    ball_ = QmImage::borrow("dragBall", NAME);
    ball_->moveTo(-ball_->width() / 2, -ball_->height() / 2);
    ballSpr_ = rt::make<rt::Sprite>();
    ballSpr_->addChild(ball_.ref());
    valTF_ = QmTextfield::borrow(QmTFStyle::Intro_TF);
    addChild(back);
    addChild(darkBar_.ref());
    addChild(lightBar_.ref());
    addChild(ballSpr_);
    addChild(valTF_.ref());
    addButtons();

    const double end = buttons_.front()->x() + Ui::verSpace1(), start = width() - end; // beneath the inner buttons
    const double y = (height() - darkBar_->height()) / 2 + downOffsetScale * height();
    darkBar_->moveTo(start, y);
    darkBar_->setWidth(end - start);
    lightBar_->moveTo(start, y);
    ballSpr_->setY(y + darkBar_->height() / 2);
    ballStartX_ = start + ball_->width() / 2;
    ballEndX_ = end - ball_->width() / 2;
}

// Those that reduce are the mirror images of those that add.
void SlideNumBar::addButtons()
{
    for (const ButtonRow& row : buttonRows) {
        const auto& button = buttons_.emplace_back(QmButton::borrow(QmButtonStyle::iconBtnDragSub, row.key));
        button->setClsName(row.isFast ? "Button_arrow2" : "Button_arrow1");
        const double fromEdge = row.isFast ? button->width() : 2 * button->width() + buttonGap();
        button->moveTo(row.adds ? width() - fromEdge : fromEdge, std::trunc((height() - button->height()) / 2));
        button->setScaleX(row.adds ? 1 : -1);
        const auto down = [this, row] { onButton(row.adds ? STATE_ADDING : STATE_REDUCING, row.isFast); };
        button->setMouseEvtFun({}, rt::handler(this, down));
        addChild(button.ref());
    }
}

void SlideNumBar::refresh()
{
    if (!showing()) return;
    const double ratio = maxVal_ > minVal_ ? (curVal_ - minVal_) / (maxVal_ - minVal_) : 1;
    ballSpr_->setX(ballStartX_ + (ballEndX_ - ballStartX_) * ratio);
    lightBar_->setWidth(darkBar_->width() * std::clamp(ratio, 0.0, 1.0));
    for (std::size_t i = 0; i < buttons_.size(); ++i)
        buttons_[i]->setClickEnabled(buttonRows[i].adds ? curVal_ < sldLmtMax_ : curVal_ > sldLmtMin_);
    valTF_->setText(rt::toText(rt::toInt(curVal_)));
    valTF_->setX((width() - valTF_->width()) / 2);
}

void SlideNumBar::disposeUiFun()
{
    buttons_.clear();
    valTF_.reset();
    ball_.reset();
    lightBar_.reset();
    darkBar_.reset();
    ballSpr_ = nullptr;
    valChangeEvtFun_ = {};
    removeAll();
}

// --- The player. The stage tells the end of a hold: a button that was disabled meanwhile does not.

void SlideNumBar::initEvtFun()
{
    TouchObjects::add(ball_.ref().get(), NAME, "slideNumBar_Ball",
                      {ball_->x(), ball_->y(), ball_->width(), ball_->height()},
                      rt::handler(this, &SlideNumBar::onBall));
    for (const auto& end : {rt::Input::mouseUp, rt::Input::touchEnd, rt::Input::leave})
        rt::Input::instance().addEventListener(end, rt::handler(this, &SlideNumBar::onRelease));
    frameKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &SlideNumBar::onFrame));
    changeState(STATE_NORMAL);
}

void SlideNumBar::disposeEvtFun()
{
    DelayCall::dlt(std::exchange(frameKey_, 0));
    for (const auto& end : {rt::Input::mouseUp, rt::Input::touchEnd, rt::Input::leave})
        rt::Input::instance().removeEventListener(end, rt::handler(this, &SlideNumBar::onRelease));
    TouchObjects::remove(ball_.ref().get());
    PooledDisplay::disposeEvtFun();
}

void SlideNumBar::changeState(State state)
{
    barState_ = state;
    numOffset_ = 1;
    frames_ = 0;
    curMovingVal_ = curVal_;
}

void SlideNumBar::onButton(State state, bool isFast)
{
    changeState(state);
    step();
    if (isFast) frames_ = speedUpFrame;
}

void SlideNumBar::onBall(const rt::Key&, const rt::Key& type)
{
    if (type != TouchType::DOWN || sldLmtMin_ == sldLmtMax_) return;
    changeState(STATE_DRAGING);
    grip_ = ballSpr_->x() - rt::Input::instance().pointer().x;
}

void SlideNumBar::onFrame()
{
    if (barState_ == STATE_NORMAL) return;
    if (barState_ == STATE_DRAGING) return drag();
    ++frames_;
    numOffset_ = frames_ < speedUpFrame ? frames_ / framesPerGear
                                        : numOffset_ + std::min(double(frames_ - rampFrom), maxVal_ * 0.1);
    step();
}

void SlideNumBar::step()
{
    curMovingVal_ = withinLimits(curMovingVal_ + (barState_ == STATE_ADDING ? numOffset_ : -numOffset_));
    if (rt::toInt(curMovingVal_) != rt::toInt(curVal_)) setValue(curMovingVal_);
    if (curVal_ >= maxVal_ || curVal_ <= minVal_) changeState(STATE_NORMAL);
}

void SlideNumBar::drag()
{
    const double x = std::clamp(rt::Input::instance().pointer().x + grip_, ballStartX_, ballEndX_);
    setValue(withinLimits(
        std::round(sldLmtMin_ + (sldLmtMax_ - sldLmtMin_) * (x - ballStartX_) / (ballEndX_ - ballStartX_))));
}

void SlideNumBar::setValue(double value)
{
    const bool isNew = rt::toInt(std::exchange(curVal_, value)) != rt::toInt(value);
    rt::guarded(NAME, [change = valChangeEvtFun_, value] { change(rt::toInt(value)); });
    const std::int64_t now = rt::App::instance().now();
    if (isNew && (!pastSouTime_ || now - *pastSouTime_ > soundPause)) {
        pastSouTime_ = now;
        SoundManager::instance().PlaySound("sound_click_02");
    }
    refresh();
}

} // namespace game
