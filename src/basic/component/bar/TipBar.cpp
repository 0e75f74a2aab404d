/*
 * Shows texts one after another in a clipped window, running a long one to the left. reset() joins
 * both lists and starts the first text. onFrame() works out place and alpha from the time since
 * beganAt_, so a late frame does not slow the run, and calls begin() for the next text. After the
 * last it starts again with the first.
 */
#include "basic/component/bar/TipBar.h"

#include "component/UiBaseConfig.h"
#include "runtime/app/App.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double fadeMs = 300, restMs = 2200; // it rests before it runs, and after
constexpr double runSpeed = 0.07;             // pixels of the design a millisecond

} // namespace

void TipBar::reset(int kind, std::vector<std::string> texts, const std::vector<std::string>& moreTexts, double width)
{
    texts_ = std::move(texts);
    texts_.insert(texts_.end(), moreTexts.begin(), moreTexts.end());
    width_ = width == -1 ? Ui::stageW() : width;
    show();
    back_->setVisible(kind == ON_RIBBON);
    back_->setWidth(width_);
    back_->setHeight(height());
    window_->setClipRect(rt::Rect{Ui::leftGap2(), 0, width_ - 2 * Ui::leftGap2(), height()});
    begin(0);
}

double TipBar::height() const { return Ui::moveTextBoxH(); }

void TipBar::begin(std::size_t index)
{
    index_ = index < texts_.size() ? index : 0;
    beganAt_ = rt::App::instance().now();
    line_->setText(texts_.empty() ? "" : texts_[index_]);
    onFrame();
}

void TipBar::onFrame()
{
    const rt::Rect room = *window_->clipRect();
    const double excess = std::max(line_->width() - room.width, 0.0), speed = Ui::px(runSpeed);
    // An excess of 140 at 0.07 a millisecond takes 2000 ms, with both rests 6400; at 3200 ms the
    // line has moved 70. A line that fits stays 4400 ms.
    const double ms = double(rt::App::instance().now() - beganAt_), whole = 2 * restMs + excess / speed;
    // begin() calls onFrame() again, which does not come back here because the time then starts
    // near 0.
    if (ms >= whole) return begin(index_ + 1);
    const double x =
        excess > 0 ? room.x - std::clamp((ms - restMs) * speed, 0.0, excess) : (width_ - line_->width()) / 2;
    line_->moveTo(x, (height() - line_->height()) / 2);
    line_->setAlpha(std::min({ms / fadeMs, (whole - ms) / fadeMs, 1.0}));
}

// --- Steps

void TipBar::initUiFun()
{
    back_ = QmImage::borrow("msgBoxback0", NAME);
    addChild(back_.ref());
    line_ = QmTextfield::borrow(QmTFStyle::ScrollBar_TF);
    window_ = rt::make<rt::Sprite>();
    window_->addChild(line_.ref());
    addChild(window_);
}

void TipBar::initEvtFun() { frameKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &TipBar::onFrame)); }

void TipBar::disposeEvtFun()
{
    // onFrame() uses line_ and window_ unchecked, so it must have stopped before disposeUiFun()
    // drops them.
    DelayCall::dlt(std::exchange(frameKey_, 0));
    PooledDisplay::disposeEvtFun();
}

void TipBar::disposeUiFun()
{
    line_.reset();
    back_.reset();
    removeChild(std::exchange(window_, nullptr));
}

} // namespace game
