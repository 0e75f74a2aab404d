#include "runtime/app/Driver.h"

#include "runtime/app/AppState.h"
#include "runtime/app/Device.h"
#include "runtime/app/Facts.h"
#include "runtime/app/Input.h"
#include "runtime/app/SdlEvents.h"
#include "runtime/app/Throttle.h"
#include "runtime/app/Worker.h"
#include "runtime/io/Replacement.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

#include <SDL.h>

#include <fstream>

namespace rt {

namespace {
constexpr int drawEvery = 60;                   // a drawn frame costs a software GPU 40 to 85 ms
constexpr double realTimeMs = 5, longerMs = 50; // a frame, for answers from the network

ScriptedDevice& scriptedDevice()
{
    static auto& device = *new ScriptedDevice;
    return device;
}

Handler<Ref<Bitmap>()>& capture()
{
    static auto& handler = *new Handler<Ref<Bitmap>()>;
    return handler;
}

Handler<void(Driver&)>& pace()
{
    static auto& handler = *new Handler<void(Driver&)>;
    return handler;
}

void pushWindow(SDL_WindowEventID what)
{
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = std::uint8_t(what);
    pushEvent(event);
}

void pushKey(SDL_EventType type, int code, const HeldKeys& held)
{
    SDL_Event event{};
    event.type = type;
    event.key.keysym.sym = sdlKeyOf(code);
    event.key.keysym.scancode = SDL_Scancode(code % SDL_NUM_SCANCODES); // any, but each key has its own
    event.key.keysym.mod =
        std::uint16_t((held.control ? KMOD_LCTRL : 0) | (held.shift ? KMOD_LSHIFT : 0) | (held.alt ? KMOD_LALT : 0));
    pushEvent(event);
}
} // namespace

Driver::Driver()
{
    auto& app = App::instance();
    auto& state = *app.state_;
    state.utcStart = app.utcMs();
    state.steppedTime = 0;
    state.countedFrom = 0;
    state.drawEvery = drawEvery;

    auto& facts = Facts::instance();
    facts.language = "zh-CN";
    facts.screenWidth = facts.usableWidth = 1920;
    facts.screenHeight = facts.usableHeight = 1080;
    Device::use(scriptedDevice());
    Replacement::waitsForDisk = false;
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy"); // nobody listens, unless the environment names a device
    seedRandom(1);
    Input::instance(); // from now on its queue takes events
}

// --- Time

bool Driver::step(int frames)
{
    auto& app = App::instance();
    while (frames-- > 0 && !app.isExiting()) {
        stepFrame();
        if (!app.isExiting() && pace()) pace()(*this);
    }
    if (app.isExiting()) app.finish();
    return !app.isExiting();
}

void Driver::stepFrame()
{
    auto& app = App::instance();
    auto& state = *app.state_;
    for (const auto last = state.frames + 1; state.frames < last && !app.isExiting();) {
        // Work for the next turn gets a turn of its own, one millisecond on: the clock always moves.
        const double now = app.time(), timer = app.nextTimer();
        state.steppedTime = std::max(now, std::min(app.nextFrame(), timer > now ? timer : now + 1));
        Worker::finishAll();
        app.turn();
    }
    Worker::finishAll(); // this may be a test's last step, and a job must not meet the end of its process
}

void Driver::setPace(const Handler<void(Driver&)>& handler) { pace() = handler; }

bool Driver::stepUntil(const std::function<bool()>& condition, int frames)
{
    for (int waited = 0; !condition(); ++waited) {
        if (waited >= frames) return false;
        App::instance().rest(waited < frames / 2 ? realTimeMs : longerMs); // the machine may be busy with other things
        if (!step()) return condition();
    }
    return true;
}

std::int64_t Driver::frames() const { return App::instance().state_->frames; }

void Driver::setUtc(std::int64_t ms)
{
    auto& app = App::instance();
    app.state_->utcStart = ms - app.now();
}

// --- Pointer

void Driver::press(double x, double y) { pushPointer(SDL_MOUSEBUTTONDOWN, x, y); }

void Driver::moveTo(double x, double y) { pushPointer(SDL_MOUSEMOTION, x, y); }

void Driver::release(double x, double y) { pushPointer(SDL_MOUSEBUTTONUP, x, y); }

void Driver::pushPointer(std::uint32_t type, double x, double y)
{
    const Point at = Stage::instance().toWindow({x, y});
    const int column = int(std::lround(at.x)), row = int(std::lround(at.y));
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEMOTION) {
        event.motion.x = column;
        event.motion.y = row;
    } else {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = column;
        event.button.y = row;
    }
    pushEvent(event);
}

void Driver::tap(double x, double y)
{
    press(x, y);
    release(x, y);
}

void Driver::drag(const Point& from, const Point& to, int frames)
{
    press(from.x, from.y);
    for (int frame = 1; frame <= frames; ++frame) {
        step();
        const double way = double(frame) / frames;
        moveTo(from.x + (to.x - from.x) * way, from.y + (to.y - from.y) * way);
    }
    release(to.x, to.y);
    step();
}

void Driver::wheel(double notches)
{
    SDL_Event event{};
    event.type = SDL_MOUSEWHEEL;
    event.wheel.preciseY = float(notches);
    pushEvent(event);
}

void Driver::touchBegin(int finger, double x, double y) { pushTouch(SDL_FINGERDOWN, finger, x, y); }

void Driver::touchMove(int finger, double x, double y) { pushTouch(SDL_FINGERMOTION, finger, x, y); }

void Driver::touchEnd(int finger, double x, double y) { pushTouch(SDL_FINGERUP, finger, x, y); }

void Driver::pushTouch(std::uint32_t type, int finger, double x, double y)
{
    const auto& stage = Stage::instance();
    const Point at = stage.toWindow({x, y});
    const Rect window = stage.isOpen() ? stage.window() : Rect{0, 0, 1, 1};
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = float(at.x / window.width);
    event.tfinger.y = float(at.y / window.height);
    pushEvent(event);
}

// --- Keys and texts

void Driver::key(int code, const HeldKeys& held)
{
    keyDown(code, held);
    keyUp(code, held);
}

void Driver::keyDown(int code, const HeldKeys& held) { pushKey(SDL_KEYDOWN, code, held); }

void Driver::keyUp(int code, const HeldKeys& held) { pushKey(SDL_KEYUP, code, held); }

void Driver::type(std::string_view text)
{
    while (!text.empty()) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        std::size_t length = std::min(text.size(), sizeof(event.text.text) - 1);
        while (length < text.size() && (text[length] & 0xC0) == 0x80)
            --length; // whole characters
        std::memcpy(event.text.text, text.data(), length);
        text.remove_prefix(length);
        pushEvent(event);
    }
}

void Driver::compose(std::string_view text)
{
    SDL_Event event{};
    event.type = SDL_TEXTEDITING_EXT;
    event.editExt.text = SDL_strdup(std::string(text).c_str());
    event.editExt.length = int(toCodePoints(text).size()); // the words being chosen
    pushEvent(event);
}

// --- Window and device

void Driver::minimise() { pushWindow(SDL_WINDOWEVENT_MINIMIZED); }

void Driver::restore() { pushWindow(SDL_WINDOWEVENT_RESTORED); }

void Driver::close() { pushWindow(SDL_WINDOWEVENT_CLOSE); }

void Driver::loseGpu() { pushSignal(Signal::gpuLost); }

void Driver::throttle(std::string_view state)
{
    Stage::instance().dispatchEvent(rt::throttle, record({{"state", state}}));
}

void Driver::invoke(const std::vector<std::string>& arguments)
{
    App::instance().dispatchEvent(App::invoke, record({{"arguments", array({arguments.begin(), arguments.end()})}}));
}

ScriptedDevice& Driver::device() const { return scriptedDevice(); }

// --- Pictures

int Driver::setDrawEvery(int frames) { return std::exchange(App::instance().state_->drawEvery, frames); }

void Driver::setCapture(const Handler<Ref<Bitmap>()>& handler) { capture() = handler; }

Ref<Bitmap> Driver::picture() const
{
    const auto bitmap = capture()();
    if (!bitmap) throw Error("nothing is drawn yet, so there is no picture");
    return bitmap;
}

void Driver::savePicture(const std::string& path) const
{
    const auto bytes = encodePng(*picture(), Packing::quick);
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    if (!file.flush()) throw Error("no picture could be written to " + path);
}

} // namespace rt
