/*
 * Turns keys, pad buttons, sticks and the polled values of an iPhone extension into named
 * controls. The handlers look up the control and pass it to report, which keeps a value for each
 * source and sends STATUS only when the highest value of that control changes. ofSystem picks the
 * device for the running system. Users are counted, so each Init needs its own Release; the first
 * opens the device and the last closes it.
 */
#include "world/input/controlDevice/ControlDevice.h"

#include "runtime/app/App.h"
#include "runtime/app/Facts.h"
#include "runtime/app/GamePads.h"
#include "runtime/app/Input.h"
#include "utils/ApplicationState.h"

namespace game::world {

namespace {

using Control = ControlDevice;

struct KeyRow
{
    int code;
    const char* control;
    double value = 1;
};
// The arrow keys report 0.55 where the letter keys report 1, so holding D together with the right
// arrow gives 1 for RIGHT.
constexpr double walking = 0.55;

// clang-format off
constexpr KeyRow keys[] = {
    {'W', Control::UP}, {'S', Control::DOWN}, {'A', Control::LEFT}, {'D', Control::RIGHT},
    {rt::upKey, Control::UP, walking}, {rt::downKey, Control::DOWN, walking},
    {rt::leftKey, Control::LEFT, walking}, {rt::rightKey, Control::RIGHT, walking},
    {'J', Control::X}, {'K', Control::A}, {rt::blankKey, Control::A}, {'L', Control::B}, {'I', Control::Y},
    {'F', Control::LEFT_SHOULDER}, {rt::shiftKey, Control::RIGHT_SHOULDER}, {rt::enterKey, Control::START}};

constexpr std::pair<std::string_view, const char*> padButtons[] = {
    {"BUTTON_16", Control::UP}, {"BUTTON_17", Control::DOWN}, {"BUTTON_18", Control::LEFT}, {"BUTTON_19", Control::RIGHT},
    {"BUTTON_4", Control::A}, {"BUTTON_5", Control::B}, {"BUTTON_6", Control::X}, {"BUTTON_7", Control::Y},
    {"BUTTON_8", Control::LEFT_SHOULDER}, {"BUTTON_9", Control::RIGHT_SHOULDER}, {"BUTTON_13", Control::START}};
// clang-format on

struct Axis
{
    std::string_view id;
    const char *less, *more;
};
constexpr Axis padAxes[] = {{"AXIS_0", Control::LEFT, Control::RIGHT}, {"AXIS_1", Control::UP, Control::DOWN}};
// The comparisons in onPad are strict, so a stick at exactly 0.4 still counts as centred.
constexpr double deadZone = 0.4;

// In the order of the extension's numbers, from 1.
constexpr const char* iosControls[] = {Control::UP, Control::DOWN, Control::LEFT, Control::RIGHT,
                                       Control::A,  Control::B,    Control::X,    Control::Y};

// The blank at the end closes the number: "pad1 " is no beginning of "pad12 BUTTON_4", so removing
// pad 1 leaves the buttons of pad 12 held.
std::string nameOfPad(const rt::Event& event) { return rt::textOf("pad", event.data["device"], " "); }

} // namespace

ControlDevice& ControlDevice::ofSystem()
{
    if (rt::lowerCase(rt::Facts::instance().system).find("iphone") != std::string::npos)
        return ControlDeviceIos::instance();
    return ControlKeyBoard::instance();
}

void ControlDevice::Init()
{
    if (users_++ == 0) open();
}

void ControlDevice::Release()
{
    // A Release without an Init is ignored, which keeps the count from falling below 0.
    if (users_ == 0 || --users_ > 0) return;
    close();
    // Held values are dropped without a STATUS, so listeners are not told that these controls were
    // let go.
    buttonObject_.clear();
}

double ControlDevice::valueOf(const std::string& control) const
{
    // Starting from 0 means that an unknown control, one without held sources and one with only
    // negative values all give 0.
    double most = 0;
    if (const auto held = buttonObject_.find(control); held != buttonObject_.end())
        for (const auto& [source, value] : held->second)
            most = std::max(most, value);
    return most;
}

void ControlDevice::report(const std::string& control, const std::string& source, double value)
{
    // The value is taken before and after the change. With D held at 1, pressing the right arrow
    // adds 0.55 and sends nothing; letting go of D then lowers the most to 0.55, and that is sent.
    const double before = valueOf(control);
    buttonObject_[control][source] = value;
    if (const double now = valueOf(control); now != before)
        dispatchEvent(STATUS, rt::record({{"level", control}, {"code", rt::toText(now)}}));
}

void ControlDevice::releaseSources(std::string_view beginning)
{
    // The loop runs over a copy, because report writes to buttonObject_ and its listeners may
    // change the table further, even clear it through Release.
    for (const auto& [control, sources] : std::map(buttonObject_))
        for (const auto& [source, value] : sources)
            if (source.starts_with(beginning)) report(control, source, 0);
}

// --- Keys and pads

void ControlKeyBoard::open()
{
    for (const auto& type : {rt::Input::keyDown, rt::Input::keyUp})
        rt::Input::instance().addEventListener(type, rt::handler(this, &ControlKeyBoard::onKey));

    auto& pads = rt::GamePads::instance();
    // Without pads the keyboard still works, as its listeners are already in place.
    if (!pads.start()) return;
    pads.addEventListener(rt::GamePads::change, rt::handler(this, &ControlKeyBoard::onPad));
    pads.addEventListener(rt::GamePads::deviceRemoved, rt::handler(this, &ControlKeyBoard::onPadRemoved));
}

void ControlKeyBoard::onKey(rt::Event& event)
{
    // A key that is not in the table is ignored. The key's code becomes part of the source, so K
    // and the blank key, both on A, are held and released apart from each other.
    const auto key = std::ranges::find(keys, static_cast<rt::KeyEvent&>(event).code, &KeyRow::code);
    if (key != std::end(keys))
        report(key->control, rt::textOf("key", key->code), event.type == rt::Input::keyDown ? key->value : 0);
}

// A stick that is pushed at all counts in full, or the hero would only walk on diagonals.
void ControlKeyBoard::onPad(const rt::Event& event)
{
    // The source joins pad and button, so two pads that press the same button do not release each
    // other's control.
    const auto id = event.data["id"].text(), source = nameOfPad(event) + id;
    const double value = event.data["value"].number();
    for (const auto& [button, control] : padButtons)
        if (button == id) report(control, source, value);
    for (const auto& [axis, less, more] : padAxes) {
        if (axis != id) continue;
        // Both ends are reported for each movement, so a stick that swings from -0.9 straight to
        // 0.7 sets LEFT to 0 and RIGHT to 1. Centred, it sets both to 0.
        report(less, source, value < -deadZone);
        report(more, source, value > deadZone);
    }
}

// A pad that is gone sends no release, so what it still held is set to 0 here.
void ControlKeyBoard::onPadRemoved(const rt::Event& event) { releaseSources(nameOfPad(event)); }

// --- An iPhone's controller

void ControlDeviceIos::open()
{
    gameInput_ = rt::Device::instance().findExtension("GameInputAne");
    // Without the extension nothing is hooked up and active() stays false.
    if (!gameInput_) return;
    gameInput_->addEventListener(rt::Extension::status, rt::handler(this, &ControlDeviceIos::OnStatus));
    gameInput_->call("Init", {});
}

void ControlDeviceIos::close()
{
    endLife();
    isActive_ = false;
    // gameInput_ is emptied before the extension is told to release, so a poll that is still
    // running finds null and ends.
    if (gameInput_) std::exchange(gameInput_, nullptr)->call("Release", {});
}

void ControlDeviceIos::OnStatus(const rt::Event& event)
{
    // Other kinds of status from the extension are passed over.
    if (event.data["level"] != "connectStatus") return;
    isActive_ = event.data["code"] == "yes";
    ApplicationState::setSystemIdleMode(isActive_ ? "keepAwake" : "normal");
    if (isActive_)
        return rt::App::instance().addEventListener(rt::App::frame, rt::handler(this, &ControlDeviceIos::poll));
    rt::App::instance().removeEventListener(rt::App::frame, rt::handler(this, &ControlDeviceIos::poll));
    // The empty beginning fits each source, so all controls that were held at the disconnection
    // are let go.
    releaseSources({});
}

void ControlDeviceIos::poll()
{
    for (int number = 1; const auto* control : iosControls) {
        if (!gameInput_) return; // a press may have ended the level
        // The number moves on with the control, from 1 for UP to 8 for Y. A negative answer leaves
        // the control as it was, 0 lets it go, and anything above counts as fully pressed.
        if (const double value = gameInput_->call("getValueByKey", {number++}).number(); value >= 0)
            report(control, {}, value > 0);
    }
}

} // namespace game::world
