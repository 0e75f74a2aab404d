#include "world/controls/Joystick.h"

#include "runtime/app/Facts.h"
#include "utils/math/MathEx.h"
#include "utils/styles/UIStyle.h"
#include "utils/textures/Textures.h"
#include "world/constant/DefResObj.h"
#include "world/lib/Collision.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr double baseRadius = 175, DEXTERITY[] = {1, 0.6, 0.4};
constexpr double POWER_DELTA = 0.15, noPower = 0.01;
constexpr double deadZone = 0.2, leastFlick = 0.5, flickSpeed = 0.3, longestTap = 1.5; // in centimetres, and steps
constexpr int tapSteps = 10, edgeBand = 20, rollOutSteps = 15, movePriority = 2;

double cm(double length) { return length * UIStyle::dpc(); }

bool isRiding()
{
    const auto hero = SceneObject::master.lock();
    return hero && hero->horse();
}

// A picture that turns about its middle, or with 1 about the middle of its lower edge.
rt::Ref<rt::Sprite> pinned(const char* picture, double shareOfHeight = 0.5)
{
    const auto image = rt::make<rt::Image>(Textures::getTexture(Joystick::NAME, picture));
    image->moveTo(-image->width() / 2, -image->height() * shareOfHeight);
    const auto sprite = rt::make<rt::Sprite>();
    sprite->addChild(image);
    return sprite;
}

const rt::PointerEvent& pointerOf(const rt::Event& event) { return static_cast<const rt::PointerEvent&>(event); }

} // namespace

Joystick::Joystick()
    : base_(pinned("newYG_circle_small")),
      stalk_(pinned("newYG_rect", 1)),
      knob_(pinned("newYG_circle_big"))
{
    for (const auto& part : {base_, stalk_, knob_})
        addChild(part);
}

// --- With each input

void Joystick::Reset(const rt::Rect& floatRect, Mode newMode, ControlType control)
{
    mode = newMode;
    activeArea = floatRect;
    controlType = control;
    touchID_.reset();
    ChangeOrgRadius(0);
    Start();
}

void Joystick::Clear()
{
    rects_.clear();
    Stop();
    enable_ = isCanDisEvent = canMoveDown = true;
    autoUpdatePeriod = 0;
    user = nullptr;
    setVisible(true);
}

void Joystick::Start()
{
    listen(true);
    if (touchID_) return;
    angle = 270;
    power_ = 0;
}

void Joystick::Stop()
{
    listen(false);
    if (touchID_) endTouch(nullptr);
    isDown_ = must_ = forceHighSpeed_ = false;
    setshow(false);
}

void Joystick::setEnable(bool enable)
{
    enable_ = enable;
    if (!enable) Stop();
    if (enable && visible()) Start();
}

void Joystick::listen(bool listens)
{
    using rt::Input;
    const bool touch = rt::Facts::instance().touch;
    const auto hear = [&](const rt::Key& type, void (Joystick::*listener)(rt::Event&), int priority) {
        listens ? Input::instance().addEventListener(type, rt::handler(this, listener), priority)
                : Input::instance().removeEventListener(type, rt::handler(this, listener));
    };
    hear(touch ? Input::touchBegin : Input::mouseDown, &Joystick::onPress, 0);
    hear(touch ? Input::touchMove : Input::mouseMove, &Joystick::onMove, movePriority);
    hear(touch ? Input::touchEnd : Input::mouseUp, &Joystick::onRelease, movePriority);
}

// --- Its size and place

void Joystick::setScale(double scale)
{
    setScaleX(scale);
    setScaleY(scale);
}

void Joystick::ChangeOrgRadius(int dexterity)
{
    orgRadius_ = baseRadius * DEXTERITY[dexterity >= 0 && dexterity < int(std::size(DEXTERITY)) ? dexterity : 0];
}

double Joystick::minX() const { return powerRadius() + knob_->width() / 2 * scaleX(); }

void Joystick::setshow(bool shown)
{
    for (const auto& part : {base_, stalk_, knob_})
        part->setVisible(shown);
    if (shown) return;
    angle = 270;
    power_ = currentPower = 0;
    drawKnob();
}

void Joystick::addrect(const rt::Rect& rect)
{
    if (!std::ranges::count(rects_, rect)) rects_.push_back(rect);
}

bool Joystick::isExcluded(double x, double y) const
{
    return std::ranges::any_of(rects_, [&](const rt::Rect& rect) { return rect.contains(x, y); });
}

// --- The finger

void Joystick::onPress(rt::Event& event)
{
    const auto& pointer = pointerOf(event);
    if (!enable_ || !pointer.isDown || isExcluded(pointer.x, pointer.y)) return;
    if (touchID_ && touchID_ != pointer.finger) return dispatchEvent(CAN_ATTACK);

    endTouch(nullptr); // the last one may have slid off the screen
    finger_ = pressed_ = {pointer.x, pointer.y};
    pressFrame_ = SceneManager::instance().currentFrame;
    touchID_ = pointer.finger;
    if (mode == MODE_FLOAT) moveTo(pointer.x, pointer.y);
    must_ = false;
    setshow(false); // its knob may still be falling back
    UpdateByCoord();
    setshow(true);
    isDown_ = true;
    isDownMove = false;
}

// Only notes where the finger is: the next update reads that.
void Joystick::onMove(rt::Event& event)
{
    const auto& pointer = pointerOf(event);
    if (!enable_ || !pointer.isDown || (touchID_ && touchID_ != pointer.finger)) return;
    if (touchID_) finger_ = {pointer.x, pointer.y};
    if (canMoveDown && !isDown_) onPress(event);
}

void Joystick::onRelease(rt::Event& event)
{
    if (touchID_ == pointerOf(event).finger) endTouch(&pointerOf(event));
}

void Joystick::endTouch(const rt::PointerEvent* release)
{
    touchID_.reset();
    if (!isDown_) return;
    if (release) {
        const auto hero = SceneObject::master.lock();
        finger_ = {release->x, release->y};
        upMoveFrame_ = hero && hero->action() == Actions::ACTION_RUN ? rt::toInt(hero->currentFrame()) : -2;
        isDownMove |= must_;
    }
    // A thumb that has slid off the screen may be back in a moment.
    if (release && must_ && finger_.x < edgeBand)
        DelayExec::DelayCall(rollOutSteps, rt::handler(this, &Joystick::RollOutTimeUp));
    else
        isDown_ = false;
    must_ = true;
    UpdateByCoord();
    if (release) tellGesture();
}

void Joystick::RollOutTimeUp()
{
    if (touchID_) return;
    isDown_ = false;
    UpdateByCoord();
}

void Joystick::tellGesture()
{
    const auto& scene = SceneManager::instance();
    const auto hero = SceneObject::master.lock();
    const int steps = scene.currentFrame - pressFrame_;
    if (steps >= tapSteps * DefResObj::instance().frameRateScale || scene.pause() || !isCanDisEvent || !hero) return;

    const double way = std::hypot(finger_.x - pressed_.x, finger_.y - pressed_.y);
    if (way > cm(leastFlick) && way > cm(flickSpeed) * steps) {
        isDownMove = true; // even if no update has seen it move
        return dispatchEvent(RUSH, MathFun::angleOf(finger_.x - pressed_.x, pressed_.y - finger_.y));
    }
    if (way >= cm(longestTap) || isDownMove) return;

    auto point = MathEx::GetMousePoint(finger_.x, finger_.y, hero->z(), {}, hero->y());
    const double ground = Map::instance().GetHeight(point.x, point.y, point.z);
    point = MathEx::GetMousePoint(finger_.x, finger_.y, hero->z(), point, ground);
    dispatchEvent(
        MOVE_TO,
        rt::record({{"x", finger_.x}, {"y", finger_.y}, {"vec", Collision::recordOf(point)}, {"frame", upMoveFrame_}}));
}

// --- Reading it

void Joystick::Update()
{
    if (!base_->visible()) return;
    if (enable_ && isDown_ && autoUpdatePeriod != 0) UpdateByCoord();
    currentPower = power_ != 0 ? power_ : std::max(currentPower - POWER_DELTA, 0.0);

    if (const double radii = fingerDistance() / powerRadius(); power_ != 0 && touchID_ && radii > std::max(maxdis, 1.0))
        moveTo(std::lerp(x(), finger_.x, 1 - maxdis / radii), std::lerp(y(), finger_.y, 1 - maxdis / radii));
    drawKnob();

    if (currentPower == 0 && must_) {
        setshow(false);
        UpdateByCoord();
        endTouch(nullptr);
    } else if (isRiding() && currentPower != 0 && !isDown_) {
        UpdateByCoord();
    }
}

void Joystick::UpdateByCoord()
{
    if (!isDown_) {
        power_ = 0;
        forceHighSpeed_ = false;
    } else if (fingerDistance() >= cm(deadZone)) {
        power_ = DistanceToPower(fingerDistance() / powerRadius());
    } else if (must_) {
        power_ = DistanceToPower(noPower);
    }
    forceHighSpeed_ |= isDown_ && controlType == CONTROL_TWO && power_ >= forcemaxpower;
    angle = MathFun::angleOf(finger_.x - x(), y() - finger_.y);

    const auto reading = rt::record({{"isDown", isDown_ && !isRiding()}, {"power", power()}, {"angle", angle}});
    if (power() <= noPower && !must_) {
        if (currentPower <= noPower && isRiding()) dispatchEvent(GETTING, reading);
        return;
    }
    isDownMove |= currentPower > noPower;
    must_ = true;
    if (isCanDisEvent) dispatchEvent(MOVE, reading);
}

double Joystick::DistanceToPower(double radii) const
{
    if (controlType == CONTROL_NORMAL) return radii > 0 ? std::clamp(radii, 0.2, 1.0) : 0;
    return isRiding() ? radii : radii < noPower ? 0 : std::clamp(radii, 0.4, 1.0);
}

void Joystick::drawKnob()
{
    const double reach = std::min(currentPower, 1.0) * orgRadius_, radians = glm::radians(angle);
    knob_->moveTo(reach * std::cos(radians), reach * std::sin(radians));
    stalk_->setScaleY(reach / stalk_->contentBounds().height);
    for (const auto& part : {base_, stalk_})
        part->setRotation(radians + std::numbers::pi / 2);
}

} // namespace game::world
