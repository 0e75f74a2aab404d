#include "sections/message/FlyBox.h"

#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/fightshowA/animation/PlayActionAnimation.h"
#include "sections/message/Turns.h"
#include "stream/StreamManager.h"
#include "utils/FrameRate.h"
#include "utils/view/View.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::size_t mostWaiting = 10, mostBars = 10, mostFading = 6;
constexpr double slowest = 35, fastest = 50; // pixels of the design a step
constexpr double paler = 0.85;               // below it a bar fades faster and faster
constexpr double growth = 0.4, overlap = 0.3;

double startY() { return Ui::stageH() * 660 / 1020; }

double fadeStep(double alpha)
{
    if (alpha > paler) return 0.01 + 0.04 * (1 - (alpha - paler) / (1 - paler));
    return 0.05 + 0.25 * (1 - alpha) / paler;
}

} // namespace

double FlyBox::endY() { return Ui::stageH() * 320 / 1020; }

// --- Messages

void FlyBox::addFlyMsg(const std::string& msg, const rt::Key& module, int time)
{
    if (Sections::silent || msg.empty() || module.text().empty()) return;
    if (time)
        instance().delayed_.add(msg, time);
    else
        instance().enqueue(msg);
}

void FlyBox::addUnheardMsg(const std::string& msg, const rt::Key& module)
{
    if (StreamManager::instance().status() == StreamManager::STATUS_LOGIN_PLAYER) addFlyMsg(msg, module);
}

void FlyBox::enqueue(const std::string& text)
{
    if (!waiting_.empty() && waiting_.back() == text) return;
    waiting_.push_back(text);
    if (frames_) return;
    frames_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &FlyBox::onFrame));
    UserData::addStateChangeHandler(rt::handler(this, &FlyBox::onState));
}

void FlyBox::onState(UserDataState state)
{
    if (state != UserDataState::LOGOUT) return;
    bars_.clear();
    waiting_.clear();
    DelayCall::dlt(std::exchange(frames_, 0));
    UserData::dltStateChangeHandler(rt::handler(this, &FlyBox::onState));
}

// --- Bars

// Fights and moving lists ask for more frames, and a line takes as long to read there.
void FlyBox::onFrame()
{
    const bool waits = PlayActionAnimation::instance().isPlay(); // with a general's face where the lines fly
    for (const auto& flying : bars_)
        flying.bar->setVisible(!waits);
    if (waits) return;
    if (!FrameRate::isStepDue(elapsed_)) return;
    launch();
    rise();
    fade();
    spread();
}

void FlyBox::launch()
{
    while (waiting_.size() > mostWaiting)
        waiting_.pop_front();
    if (waiting_.empty() || bars_.size() >= mostBars || isFilmOpen()) return;
    auto& bar = bars_.emplace_back(Flying{QmFlyBar::borrow()}).bar;
    bar->reset(waiting_.front());
    bar->moveTo(Ui::bottomGap(), startY());
    View::getContainByKey("topSprite")->addChild(bar.ref());
    waiting_.pop_front();
}

void FlyBox::rise() const
{
    for (std::size_t i = 0; i < bars_.size(); ++i) {
        if (bars_[i].isFading) continue;
        auto& bar = *bars_[i].bar;
        const double place = double(std::min(i, mostFading)) / mostFading;
        double speed = Ui::px(slowest + (fastest - slowest) * place);
        const double left = (bar.y() - endY()) / (startY() - endY());
        if (left < 0.6) speed *= 1.6 * std::max(left, 0.3);
        bar.setY(bar.y() - speed);
    }
}

void FlyBox::fade()
{
    const bool isCrowded = bars_.size() > mostFading;
    for (std::size_t i = bars_.size(); i-- > 0;) {
        auto& bar = *bars_[i].bar;
        bars_[i].isFading |= bar.y() <= endY();
        if (!bars_[i].isFading) continue;
        const double step = fadeStep(bar.alpha()), scale = bar.scaleY() + step * growth;
        bar.setAlpha(isCrowded ? 0 : bar.alpha() - step);
        bar.setScaleX(scale);
        bar.setScaleY(scale);
        const double height = bar.barHeight() * scale;
        bar.moveTo((Ui::stageW() - bar.barWidth() * scale) / 2, endY() + height * (1 / scale - 1));
        if (bar.alpha() > 0) continue;
        bars_.erase(bars_.begin(), bars_.begin() + std::ptrdiff_t(i) + 1);
        return;
    }
}

void FlyBox::spread() const
{
    for (std::size_t i = 1; i < bars_.size(); ++i) {
        auto& bar = *bars_[i].bar;
        const double below = bars_[i - 1].bar->y() + bar.barHeight();
        if (bar.y() < below) bar.setY(std::max(below - overlap * (below - bar.y()), endY()));
    }
    const auto layer = View::getContainByKey("topSprite");
    for (auto each = bars_.rbegin(); each != bars_.rend(); ++each)
        layer->addChild(each->bar.ref()); // the oldest in front
}

} // namespace game
