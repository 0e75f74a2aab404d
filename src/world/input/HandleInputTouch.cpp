/*
 * Turns what a player does on the screen's stick and buttons, or on keys and game pads, into
 * orders for HandleInputBase. Stick events come through onJoystick and device directions through
 * steerByDevice; both use steer, which turns the screen's angle into the ground's before
 * UpdateJoystick. Presses end in UpdateButton, and a device presses the button on the screen where
 * there is one. Both sources share one Joystick, whose autoUpdatePeriod also marks who steers:
 * while a device does, it is 0 and onJoystick ignores the stick.
 */
#include "world/input/HandleInputTouch.h"

#include "utils/styles/UIStyle.h"
#include "world/World.h"
#include "world/camera/Camera.h"
#include "world/input/controlDevice/ControlDevice.h"
#include "world/lib/Collision.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/Master.h"

namespace game::world {

namespace {

constexpr double usualSize = 140, leastShareOfHeight = 0.1618, usualDpi = 320, walkingPower = 0.55;

constexpr std::pair<const char*, rt::Point> directions[] = {{ControlDevice::LEFT, {-1, 0}},
                                                            {ControlDevice::DOWN, {0, 1}},
                                                            {ControlDevice::RIGHT, {1, 0}},
                                                            {ControlDevice::UP, {0, -1}}};

} // namespace

// The scale has a floor that grows with the screen's height: at 1080 it is 1080 * 0.1618 / 140,
// about 1.25, so a given 1 is raised to that, while 1.5 stays.
HandleInputTouch::HandleInputTouch(const rt::Ref<rt::Sprite>& layer, const rt::Rect& floatRect, Joystick::Mode mode,
                                   double scale)
    : scale_(std::max(scale, World::gameHei * leastShareOfHeight / usualSize))
{
    // The stick is shared between inputs, so what the last one left is cleared before this one
    // becomes its user.
    joystick.Clear();
    joystick.Reset(floatRect, mode);
    joystick.user = this;
    joystick.setScale(scale_);
    joystick.addEventListener(Joystick::MOVE, rt::handler(this, &HandleInputTouch::onJoystick));
    joystick.addEventListener(Joystick::MOVE_TO, rt::handler(this, &HandleInputTouch::onMoveTo));
    setJoystickControlType(joystick.controlType);
    setStandone(true);
    layer->addChild(rt::Ref(&joystick));
    layer->addChild(buttonContain_);
}

void HandleInputTouch::Release()
{
    HandleInputBase::Release();
    endLife();
    // The list is emptied first, so nothing called during the releases finds a button that is
    // already gone.
    for (const auto& button : std::exchange(buttons_, {}))
        button->Release();
    buttonContain_->removeFromParent();
    if (!hasJoystick()) return;
    joystick.removeFromParent();
    joystick.Clear();
}

// --- From step to step

void HandleInputTouch::Start()
{
    HandleInputBase::Start();
    if (!visible()) return;
    joystick.Start();
    for (const auto& button : buttons_)
        button->setEnable(true);
}

void HandleInputTouch::Stop()
{
    if (hasJoystick()) joystick.Stop();
    for (const auto& button : buttons_)
        button->setEnable(false);
    if (isDown()) setIsDown(false);
    HandleInputBase::Stop();
}

void HandleInputTouch::Update()
{
    if (!isActive()) return;
    joystick.Update();
    for (const auto& button : buttons_)
        button->Update();
    if (const auto awaited = GetButtonByName(showTipObj_.id); awaited && awaited->IsReady())
        buttonTip_ = std::exchange(showTipObj_, {});
    HandleInputBase::Update();
}

void HandleInputTouch::setVisible(bool shown)
{
    buttonContain_->setVisible(shown);
    HandleInputBase::setVisible(shown);
}

void HandleInputTouch::setAlpha(double alpha) const
{
    joystick.setAlpha(alpha);
    buttonContain_->setAlpha(alpha);
}

// --- The stick

void HandleInputTouch::setJoystickControlType(Joystick::ControlType type) const
{
    joystick.controlType = type;
    joystick.moveTo(joystick.minX() * (type == Joystick::CONTROL_NORMAL ? 1 : 1.5), World::gameHei - joystick.minX());
}

bool HandleInputTouch::isAutoFight() const
{
    const auto hero = rt::refCast<Master>(target());
    return hero && hero == SceneObject::master.lock() && hero->autoFight();
}

void HandleInputTouch::setIsDown(bool down)
{
    HandleInputBase::setIsDown(down);
    if (down && removesJoystickTip_) HideJoystickTip();
}

void HandleInputTouch::onJoystick(const rt::Event& event)
{
    if (!standone() || isAutoFight()) return;
    if (event.data["isDown"].truthy() != isDown()) setIsDown(!isDown());
    const auto run = GetButtonByName("run");
    // While the stick is held its deflection does not count: the power is 1, or 0.55 with the run
    // button down, which is a walk on foot and, by the default walkdang, on a horse.
    const double onFoot = run && run->mouseDown() ? walkingPower : 1;
    steer(event.data["angle"].number(), isDown() ? onFoot : event.data["power"].number());
}

// With the camera at 270, or without one, 90 + 270 is a full turn and the angle stays; with the
// camera at 0, 30 becomes 120.
double HandleInputTouch::worldAngle(double screenAngle) const
{
    const auto& camera = SceneManager::instance().camera;
    return std::fmod(screenAngle + 90 + (camera ? camera->angle() : 270), 360);
}

void HandleInputTouch::steer(double screenAngle, double power)
{
    UpdateJoystick(worldAngle(screenAngle), power, screenAngle);
}

void HandleInputTouch::onMoveTo(const rt::Event& event)
{
    if (canJoystickmoveTo && target() && target()->playerControlMove())
        StartMoveLoad(Collision::pointOf(event.data["vec"]), rt::toInt(event.data["frame"]));
}

// --- Buttons

void HandleInputTouch::InitButton(const std::vector<ButtonRow>& rows)
{
    for (const auto& row : rows) {
        const auto button = buttons_.emplace_back(rt::make<Button>(row.id, row.look));
        for (const auto* type : {ButtonEvent::MOUSE_DOWN_FULL_BUFFER, ButtonEvent::MOUSE_UP})
            button->addEventListener(type, rt::handler(this, &HandleInputTouch::onButton));
        buttonContain_->addChild(button);
        AddButton(row.id, row.repeat);
        // DisableButton finds the button by its name, so this must follow its entry in the list.
        if (!row.visible) DisableButton(row.id);
    }
}

void HandleInputTouch::placeButton(Button& button, double x, double y, double scale) const
{
    // The old area has to go before the move changes area(), or the stick would stay barred from a
    // place the button has left.
    joystick.removeRect(button.area());
    button.placeAt(x, y, scale);
    if (button.visible()) joystick.addrect(button.area());
}

rt::Ref<Button> HandleInputTouch::GetButtonByName(const std::string& id) const
{
    const auto found = std::ranges::find_if(buttons_, [&](const auto& button) { return button->name == id; });
    return found == buttons_.end() ? nullptr : *found;
}

void HandleInputTouch::onButton(const rt::Event& event)
{
    const auto id = dynamic_cast<Button&>(*event.target).name;
    const bool isPress = event.type != rt::Key(ButtonEvent::MOUSE_UP);
    UpdateButton(id, isPress ? BUTTON_STATUS_DOWN : BUTTON_STATUS_UP);
    if (isPress && buttonTip_.id == id && buttonTip_.autoRemove && buttonTip_.type <= 2) HideButtonTip();
}

void HandleInputTouch::EnableButton(const std::string& id, double time, bool keeps)
{
    const auto button = GetButtonByName(id);
    if (!button) return;
    button->keep = keeps;
    button->setVisible(true);
    button->hideDownLight();
    joystick.addrect(button->area());
    HandleInputBase::EnableButton(id, time, keeps);
}

void HandleInputTouch::DisableButton(const std::string& id, bool keeps)
{
    const auto button = GetButtonByName(id);
    if (!button) return;
    button->keep = keeps;
    // A held button is let go of before it is hidden, so that it is not left down.
    if (IsButtonDown(id)) UpdateButton(id, BUTTON_STATUS_UP);
    button->setVisible(false);
    joystick.removeRect(button->area());
    HandleInputBase::DisableButton(id, keeps);
}

void HandleInputTouch::ChangeButtonXY(const rt::Value& action)
{
    const auto button = GetButtonByName(action["buttonID"].text());
    if (!button) return;
    auto [x, y, width, height] = button->area();
    const auto across = action["x"]["type"], down = action["y"]["type"];
    const double marginX = action["x"]["param"].number() * scale_, marginY = action["y"]["param"].number() * scale_;

    // A type that is none of these keeps the present place. With a screen 1920 wide, a button of
    // 100 and a margin of 20, right gives 1750 and left 70.
    if (across == "right") x = World::gameWid - 1.5 * width - marginX;
    if (across == "left") x = marginX + width / 2;
    if (across == "mid") x = World::gameWid / 2;
    if (down == "top") y = marginY;
    if (down == "down") y = World::gameHei - height - marginY;
    if (down == "mid") y = (World::gameHei - height) / 2;
    placeButton(*button, x, y, button->scaleX());
}

void HandleInputTouch::ShowButtonTip(const ButtonTip& tip, bool buttonOkShow)
{
    // An awaited tip rests in showTipObj_ until Update finds the button ready and moves it to
    // buttonTip_.
    if (const auto button = GetButtonByName(tip.id))
        (buttonOkShow && !button->IsReady() ? showTipObj_ : buttonTip_) = tip;
}

// === With a device

GameUserInputDevice::GameUserInputDevice(const rt::Ref<rt::Sprite>& layer, const rt::Rect& floatRect,
                                         Joystick::Mode mode, double scale)
    : HandleInputTouch(layer, floatRect, mode, scale),
      device_(&ControlDevice::ofSystem())
{
    device_->Init();
}

void GameUserInputDevice::Release()
{
    HandleInputTouch::Release();
    if (device_) std::exchange(device_, nullptr)->Release();
}

void GameUserInputDevice::Start()
{
    HandleInputTouch::Start();
    if (device_) device_->addEventListener(ControlDevice::STATUS, rt::handler(this, &GameUserInputDevice::onStatus));
}

void GameUserInputDevice::Stop()
{
    HandleInputTouch::Stop();
    if (device_) device_->removeEventListener(ControlDevice::STATUS, rt::handler(this, &GameUserInputDevice::onStatus));
    // Gives the steering back to the screen; the zero power ends a move that a key has begun, and
    // his angle is kept.
    setStandone(true);
    UpdateJoystick(angle(), 0);
}

void GameUserInputDevice::Update()
{
    // The device is asked first, so that the order the base repeats in this step is already the
    // new one.
    if (isActive()) steerByDevice();
    HandleInputTouch::Update();
}

void GameUserInputDevice::SetButtonMap(const std::vector<ButtonRow>& rows)
{
    for (const auto& row : rows)
        if (!row.hardWareID.empty()) buttonMap_[row.hardWareID] = row.id;
}

void GameUserInputDevice::onStatus(const rt::Event& event)
{
    const auto control = event.data["level"].text();
    // A direction is not taken from the event alone, since several may be held at once; all four
    // are read anew.
    if (std::ranges::any_of(directions, [&](const auto& row) { return row.first == control; })) return steerByDevice();
    onControl(control, rt::toNumber(event.data["code"]) > 0);
}

// A button on the screen sends the key itself, so that it counts once.
void GameUserInputDevice::onControl(const std::string& control, bool isPressed)
{
    const auto mapped = buttonMap_.find(control);
    if (mapped == buttonMap_.end()) return;
    const auto button = GetButtonByName(mapped->second);
    if (!button) return UpdateButton(mapped->second, isPressed ? BUTTON_STATUS_DOWN : BUTTON_STATUS_UP);
    // Only a change passes, so repeated reports of a held key do nothing, and a hidden button
    // takes neither press nor release.
    if (button->visible() && isPressed != button->mouseDown()) isPressed ? button->Down() : button->Up();
}

// It asks what is held now, so a key that was pressed during a pause counts after it.
void GameUserInputDevice::steerByDevice()
{
    if (!joystick.isCanDisEvent || isAutoFight()) return;
    rt::Point sum;
    double strength = 0;
    for (const auto& [control, way] : directions)
        if (const double value = device_->valueOf(control); value > 0) {
            // The ways are added without their values, so a device steers in eight directions. The
            // power is the strongest value: up and right at 1 each give 315 with power 1, not
            // 1.41. Left and right together cancel out and stop him.
            sum = {sum.x + way.x, sum.y + way.y};
            strength = std::max(strength, value);
        }
    // With nothing held and the screen in charge the stick is left alone, or each step would
    // overrule it with zero power. The step after the last key is released still goes on, to stop
    // him and hand the steering back.
    if (strength == 0 && standone()) return;
    setStandone(strength == 0);
    setIsDown(strength > 0);
    sum == rt::Point() ? UpdateJoystick(angle(), 0) : steer(MathFun::angleOf(sum.x, -sum.y), strength);
}

// 480 dpi gives a scale of 1.5; 160 gives 0.5, which HandleInputTouch raises to its floor if that
// is higher. The stick's area is the left 40% of the screen, from 60% of the height down.
GameUserInputDeviceUI::GameUserInputDeviceUI(const rt::Ref<rt::Sprite>& layer, Joystick::Mode mode)
    : GameUserInputDevice(layer, {0, 0.6 * World::gameHei, 0.4 * World::gameWid, World::gameHei}, mode,
                          UIStyle::dpi() / usualDpi)
{}

} // namespace game::world
