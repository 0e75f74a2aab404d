#include "world/controls/ButtonBase.h"

#include "world/manager/SceneManager.h"

namespace game::world {

namespace {

constexpr double growth = 0.08;             // in each step
constexpr int halfPulse = 3, pulses = 3;    // steps in which it grows; and pulses in a burst
constexpr int bigDis = 30, bigDisTimes = 3; // steps between bursts, and their number
constexpr int burst = 2 * halfPulse * pulses;

} // namespace

void ButtonBase::Release()
{
    StopBigEffect();
    removeEventListeners();
    dispose();
}

// --- Presses

void ButtonBase::Down()
{
    mouseDown_ = true;
    dispatchEvent(ButtonEvent::MOUSE_DOWN);
    if (!IsReady()) return dispatchEvent(ButtonEvent::NEED_BUFFER);
    dispatchEvent(ButtonEvent::MOUSE_DOWN_FULL_BUFFER);
    refreshStatus();
}

void ButtonBase::Up()
{
    mouseDown_ = false;
    dispatchEvent(ButtonEvent::MOUSE_UP);
    refreshStatus();
}

void ButtonBase::Update()
{
    if (mouseDown_ && !IsReady()) dispatchEvent(ButtonEvent::NEED_BUFFER);
}

void ButtonBase::Stop()
{
    if (mouseDown_) Up();
}

void ButtonBase::setVisible(bool shown)
{
    if (shown == visible()) return;
    Sprite::setVisible(shown);
    Stop();
    if (shown && enable_) Start();
}

void ButtonBase::setEnable(bool enable)
{
    enable_ = enable;
    enable ? Start() : Stop();
}

// --- Its charge

void ButtonBase::setBufferNow(int amount)
{
    isArmed_ = amount == std::exchange(bufferNow_, amount) + 1;
    refreshStatus();
}

void ButtonBase::setBufferMax(int amount)
{
    bufferMax_ = amount;
    refreshStatus();
}

void ButtonBase::refreshStatus()
{
    if (bufferMax_ == 0) return setStatus(mouseDown_ ? STATUS_DOWN : STATUS_UP);
    const bool wasFull = std::exchange(isFull_, IsReady());
    setStatus(isFull_ ? STATUS_UP : STATUS_BUFFER);
    if (!isFull_) return StopBigEffect();
    if (!wasFull && isArmed_) StartBigEffect();
    dispatchEvent(ButtonEvent::FULL_BUFFER);
}

void ButtonBase::setStatus(Status status)
{
    status_ = status;
    redraw();
}

// --- The pulse

void ButtonBase::StartBigEffect()
{
    if (isBig) SceneManager::instance().eachStep(rt::handler(this, &ButtonBase::pulse));
}

void ButtonBase::StopBigEffect()
{
    SceneManager::instance().removeEventListener(SceneManager::ENTER_FRAME, rt::handler(this, &ButtonBase::pulse));
    pulseStep_ = 0;
    drawSwollen(1);
}

void ButtonBase::pulse()
{
    if (++pulseStep_ == (burst + bigDis) * bigDisTimes) return StopBigEffect();
    const int step = std::min(pulseStep_ % (burst + bigDis), burst);
    drawSwollen(1 + growth * (halfPulse - std::abs(step % (2 * halfPulse) - halfPulse)));
}

} // namespace game::world
