#include "sections/fightshowA/camera/FightCamera.h"

#include "component/UiBaseConfig.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/data/FightData.h"
#include "utils/events/TouchObject.h"
#include "world/lib/FightShowFrame.h"

namespace game {

namespace {

using world::FightShowFrame;

// Angles are degrees.
constexpr double lowest = 5, highest = 23, rightmost = 30, upForStage = 50, rightForStage = 30, BACKSPEED = 2.5;
constexpr double lookLift = 100, farPlane = 40000;
constexpr int TOTLEMOVEFRAME = 350;
constexpr double HEICHANGENUM = 20;
constexpr int glideBudget = 45, glideWaitsAbove = 38;
constexpr double glideSnap = 20;
constexpr int TOTLEFRAME = 20;
constexpr double OVERUPANGLE = 7, OVERRIGHTANGLE = 0, MINOVERSCALENUM = 0.5, MAXOVERSCALENUM = 0.98, TOTLEEXTY = 60;
constexpr double lineOfOne = 200, lineOfFour = -420; // of winners; beyond the point at which the camera looks

double nearer(double from, double to, double step)
{
    return from < to ? std::min(from + step, to) : std::max(from - step, to);
}

} // namespace

void FightCamera::start(const rt::Ref<rt::scene::View>& view)
{
    if (view_) return;
    view_ = view;
    viewsOwn_ = view->camera();
    view->setCamera(camera_);
    camera_->lens()->setFar(farPlane);
    camera_->lens()->setFieldOfView(fieldOfView);

    isOver_ = false;
    type_ = IDLE;
    distance_ = 1;
    const auto away = postion - lookAt;
    radius_ = away.length();
    right_ = startRight_ = std::atan2(away.x, -away.z) * MathEx::RADIAN_TO_ANGLE;
    up_ = startUp_ = radius_ > 0 ? std::asin(away.y / radius_) * MathEx::RADIAN_TO_ANGLE : 0;
    outSetCameraPos(stored_ = {postion, lookAt});
}

void FightCamera::stop()
{
    if (!view_) return;
    target_.reset();
    pressedAt_.reset();
    gliding_.cancel();
    stopPostionArrMove();
    sways_ = canMoveCamera = false;
    for (const auto step : {&FightCamera::springBack, &FightCamera::overStep, &FightCamera::closeUpStep})
        FightShowFrame::instance().remFrameFun(rt::handler(this, step));
    std::exchange(view_, nullptr)->setCamera(std::exchange(viewsOwn_, nullptr));
}

void FightCamera::setCamera(Type type)
{
    if (isOver_) return;
    type_ = type;
    if (type == REPLAY) stored_ = now_;
    type == IDLE ? startPostionArrMove() : stopPostionArrMove();
    if (type == IDLE && isEffect()) startBack(); // it was held, or on its way back, when the turn began
}

void FightCamera::outSetCameraPos(const Shot& shot)
{
    now_ = shot;
    camera_->setPosition(now_.position);
    camera_->lookAt(now_.lookAt);
}

// The camera moves on an orbit around the field. The lower it stands, the nearer it comes and the higher it looks.
void FightCamera::refreshNow(int overFrame)
{
    const double height = (up_ - lowest) / (highest - lowest), over = double(overFrame) / TOTLEFRAME;
    const double reach = radius_ * distance_ * (0.9 + 0.1 * height), base = lookAt.y * (1 - over);
    auto seen = overFrame ? field::between(now_.lookAt, overTarget_.lookAt, 1.0 / (TOTLEFRAME - overFrame)) : lookAt;
    seen.y = base + (1 - height) * lookLift + over * overTarget_.lookAt.y;

    const double up = up_ * MathEx::ANGLE_TO_RADIAN, right = right_ * MathEx::ANGLE_TO_RADIAN,
                 flat = reach * std::cos(up);
    outSetCameraPos(
        {{seen.x + flat * std::sin(right), base + reach * std::sin(up), seen.z - flat * std::cos(right)}, seen});
}

// --- At rest

void FightCamera::setMouseFun(const rt::Key& phase, double x, double y)
{
    if (!view_ || !canMoveCamera || type_ != IDLE || isOver_) return;
    if (phase == TouchType::DOWN) {
        pressedAt_ = {x, y};
    } else if (phase == TouchType::MOVED && pressedAt_) {
        up_ = std::clamp(up_ + (y - pressedAt_->y) / UiBaseConfig::stageH() * upForStage, lowest, highest);
        right_ = std::clamp(right_ - (x - pressedAt_->x) / UiBaseConfig::stageW() * rightForStage, 0.0, rightmost);
        refreshNow();
        pressedAt_ = {x, y};
    } else if (phase == TouchType::UP || phase == TouchType::UP_OUT) {
        if (isEffect()) startBack(); // after a mere tap the way back to the orbit would only be a jolt
        pressedAt_.reset();
    }
}

void FightCamera::startBack()
{
    if (canMoveCamera) FightShowFrame::instance().addFrameFun(rt::handler(this, &FightCamera::springBack));
}

void FightCamera::springBack()
{
    if (type_ == IDLE) {
        right_ = nearer(right_, startRight_, BACKSPEED);
        up_ = nearer(up_, startUp_, BACKSPEED);
        refreshNow();
    }
    if (type_ != IDLE || !isEffect())
        FightShowFrame::instance().remFrameFun(rt::handler(this, &FightCamera::springBack));
}

void FightCamera::setPostionArr(const rt::Value& path)
{
    if (path.size() == 0) return;
    sways_ = true;
    startPostionArrMove();
}

void FightCamera::startPostionArrMove()
{
    if (sways_ && !swaying_) swaying_.eachFrame(rt::handler(this, &FightCamera::sway));
}

void FightCamera::sway()
{
    if (gliding_) return;
    const double wave = HEICHANGENUM * std::sin(2 * std::numbers::pi * swayPhase_ / TOTLEMOVEFRAME);
    now_.position.y = postion.y + wave;
    now_.lookAt.y = lookAt.y + 0.8 * wave;
    outSetCameraPos(now_);
    swayPhase_ = (swayPhase_ + 1) % TOTLEMOVEFRAME;
}

// --- In a turn

void FightCamera::setPlayCameraPos(const Shot& shot, Move move)
{
    move_ = move;
    target_ = shot;
    if (move == JUMP) return outSetCameraPos(shot);
    if (gliding_) return;
    glideFrames_ = glideBudget;
    gliding_.eachFrame(rt::handler(this, &FightCamera::glide));
}

void FightCamera::glide()
{
    if (now_.distanceTo(*target_) < glideSnap) {
        gliding_.cancel();
        return outSetCameraPos(*target_);
    }
    if (move_ != EVEN) return outSetCameraPos(now_.towards(*target_, 0.5));
    if (glideFrames_ <= glideWaitsAbove) outSetCameraPos(now_.towards(*target_, 1.0 / std::max(glideFrames_, 1)));
    --glideFrames_;
}

void FightCamera::setPlayCameraDefault()
{
    if (target_) setPlayCameraPos(stored_, JUMP);
}

// --- At the end

void FightCamera::beginEnd()
{
    setCamera(HELD);
    gliding_.cancel();
    isOver_ = true;
    overFrame_ = 0;
}

// The winners turn to the camera with all their men. Their place changes, too, as what they gain is still shown there.
void FightCamera::gatherWinners() const
{
    const double share = 1.0 / (TOTLEFRAME - overFrame_);
    for (const auto& winner : FightShowUi::instance().getExistFigherByTeam(FightData::myTeamIndex())) {
        winner->startVec.z = std::lerp(winner->startVec.z, overLine_, share);
        winner->startAngle = std::lerp(winner->startAngle, winner->angle(), share);
        winner->goHome();
        if (winner->squad()) winner->squad()->lineUp(winner->startAngle);
    }
}

// The farther the survivors stand from each other, the farther away the camera stays, and the nearer they come to it.
void FightCamera::playOverCamera(bool win)
{
    if (!win) return;
    beginEnd();
    overDistance_ = MAXOVERSCALENUM;
    overTarget_ = {};
    const auto living = FightShowUi::instance().getExistFigherByTeam(FightData::myTeamIndex());
    if (!living.empty()) {
        const auto &first = *living.front(), &last = *living.back();
        const double spread = double(last.posIndex() - first.posIndex()) / (FightData::ZHENGXING.size() - 1);
        overDistance_ = std::lerp(MINOVERSCALENUM, MAXOVERSCALENUM, spread);
        overTarget_.lookAt = {(first.startVec.x + last.startVec.x) / 2, TOTLEEXTY * (1 - spread),
                              cfgOverLookZ != 0 ? cfgOverLookZ : lookAt.z};
        overLine_ = overTarget_.lookAt.z + std::lerp(lineOfOne, lineOfFour, spread);
    }
    FightShowFrame::instance().addFrameFun(rt::handler(this, &FightCamera::overStep));
}

void FightCamera::overStep()
{
    if (++overFrame_ == TOTLEFRAME)
        return FightShowFrame::instance().remFrameFun(rt::handler(this, &FightCamera::overStep));
    gatherWinners();
    const double share = 1.0 / (TOTLEFRAME - overFrame_);
    up_ = std::lerp(up_, OVERUPANGLE, share);
    right_ = std::lerp(right_, OVERRIGHTANGLE, share);
    distance_ = std::lerp(distance_, overDistance_, share);
    refreshNow(overFrame_);
}

void FightCamera::playRoleOverCamera(bool win, const Vec3& rolePosition, double size)
{
    if (!win) return;
    beginEnd();
    // So that the fighter is seen between the ribbon of the result and its button.
    overTarget_ = {rolePosition + Vec3(0, 120, -800) * size, rolePosition + Vec3(0, 165, 5) * size};
    overLine_ = rolePosition.z; // or a neighbour would stand before him
    FightShowFrame::instance().addFrameFun(rt::handler(this, &FightCamera::closeUpStep));
}

void FightCamera::closeUpStep()
{
    if (++overFrame_ == TOTLEFRAME)
        return FightShowFrame::instance().remFrameFun(rt::handler(this, &FightCamera::closeUpStep));
    gatherWinners();
    outSetCameraPos(now_.towards(overTarget_, 0.1));
}

} // namespace game
