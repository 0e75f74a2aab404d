#include "runtime/app/Input.h"

#include "runtime/app/App.h"
#include "runtime/app/Facts.h"
#include "runtime/app/GamePads.h"
#include "runtime/app/SdlEvents.h"
#include "runtime/media/AudioDevice.h"
#include "runtime/value/Text.h"

#include <SDL.h>

namespace rt {

const Key Input::mouseDown{"mouseDown"};
const Key Input::mouseMove{"mouseMove"};
const Key Input::mouseUp{"mouseUp"};
const Key Input::click{"click"};
const Key Input::leave{"leave"};
const Key Input::wheel{"wheel"};
const Key Input::touchBegin{"touchBegin"};
const Key Input::touchMove{"touchMove"};
const Key Input::touchEnd{"touchEnd"};
const Key Input::keyDown{"keyDown"};
const Key Input::keyUp{"keyUp"};

namespace {

constexpr std::array<std::pair<const char*, const char*>, 8> hints{{
    {SDL_HINT_IME_SHOW_UI, "1"},               // else the candidates of an input method stay hidden,
    {SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"}, // and long compositions are cut
    {SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"}, // else the close button ends the game even if that was cancelled
    {SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"},  // else the first click after another window does nothing
    {SDL_HINT_TOUCH_MOUSE_EVENTS, "0"},        // fingers become the pointer here,
    {SDL_HINT_MOUSE_TOUCH_EVENTS, "0"},        // and the pointer a finger
    {SDL_HINT_NO_SIGNAL_HANDLERS, "1"},        // App has its own
    {SDL_HINT_VIDEO_X11_FORCE_EGL, "1"},       // GLX, which SDL would ask first, often fails behind ssh -X
}};

// Some input methods end a composition by themselves when its field closes. SDL hears of it only now, and would have it
// typed into the next field.
void startTyping()
{
    SDL_StartTextInput();
    for (const SDL_Event& late : takeEvents(SDL_TEXTEDITING, SDL_TEXTEDITING_EXT))
        if (late.type == SDL_TEXTEDITING_EXT) SDL_free(late.editExt.text);
}

constexpr std::int64_t mouse = std::numeric_limits<std::int64_t>::min(); // among the numbers of fingers
constexpr double wheelNotch = 3;
constexpr double soundServerStart = 3000; // ms

} // namespace

struct Input::State
{
    explicit State(Input& input) : input(input) {}

    // A finger or the button that is held. The one that came when there was no other leads the pointer.
    struct Contact
    {
        std::int64_t source;
        int finger;
        bool leads;
        PointerTaker* taker = nullptr;
        bool isTaken = false; // also when its taker has gone: then nobody hears the rest
        Point place = {};
    };

    Contact* find(std::int64_t source)
    {
        const auto contact = std::ranges::find(contacts, source, &Contact::source);
        return contact == contacts.end() ? nullptr : &*contact;
    }
    bool isHeld() const { return std::ranges::any_of(contacts, &Contact::leads); }

    // --- Telling. Once the program exits nobody hears anything more.
    void tell(Event& event) const
    {
        if (!App::instance().isExiting()) App::instance().send(input, event);
    }
    void tell(const Key& type, Point at, bool isDown, int finger = 0) const
    {
        PointerEvent event(type, at.x, at.y, isDown);
        event.finger = finger;
        tell(event);
    }
    void tell(PointerTaker* taker, PointerEvent event) const
    {
        if (taker && !App::instance().isExiting()) guarded("Input", [&] { taker->pointer(event); });
    }
    void tellTouch(const Key& type, const Contact& contact, Point at) const
    {
        if (Facts::instance().touch) tell(type, at, type != touchEnd, contact.finger);
    }

    PointerTaker* takerAt(Point at) const
    {
        const auto asked = takers;
        for (auto row = asked.rbegin(); row != asked.rend(); ++row) {
            const bool takes = guarded("Input", [&] { return row->second->takes(at.x, at.y); });
            if (takes) return row->second;
        }
        return nullptr;
    }

    // --- Pointer
    void press(std::int64_t source, Point at);
    void move(std::int64_t source, Point at);
    void release(std::int64_t source, Point at, bool isClick = true);
    void letFingersGo();
    void goOutside();
    void turnWheel(double notches);

    // --- Keys
    void pressKey(const SDL_KeyboardEvent& key);
    void releaseKey(const SDL_KeyboardEvent& key);
    void deliverKey(const Key& type, const SDL_KeyboardEvent& key, int code);
    void compose(std::string_view text, int begin, int length);

    void hear(const SDL_Event& event);
    void hearWindow(int windowEvent);

    Input& input;
    bool onScreen = false;

    std::vector<Contact> contacts;
    std::vector<std::pair<Above, PointerTaker*>> takers; // the topmost last
    Point pointer;
    bool isInside = false;
    double wheelRest = 0; // of touch pads, which turn by less than one

    KeyTaker* keyTaker = nullptr;
    Rect keyPlace;               // of the taker
    std::map<int, int> toldKeys; // codes of delivered keyDowns, by place: the layout may change before the keyUp
    bool isComposing = false;
};

Input& Input::instance() { return singleton<Input>(); }

Input::Input() : state_(std::make_unique<State>(*this))
{
    for (const auto& [hint, value] : hints)
        SDL_SetHint(hint, value);
    if (SDL_InitSubSystem(SDL_INIT_EVENTS) != 0) throw Error(std::string("there is no input: ") + SDL_GetError());
}

Input::~Input() = default;

Point Input::pointer() const { return state_->pointer; }

// --- The queue

void Input::deliver()
{
    std::vector<SDL_Event> events = takeEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    // SDL hears the mouse first, then the input method. But who clicks has chosen his words before.
    if (state_->isComposing)
        std::ranges::stable_partition(events, [](const SDL_Event& event) { return event.type < SDL_MOUSEMOTION; });

    for (const SDL_Event& event : events) {
        if (!App::instance().isExiting()) state_->hear(event);
        if (event.type == SDL_TEXTEDITING_EXT) SDL_free(event.editExt.text);
        if (event.type == SDL_DROPFILE || event.type == SDL_DROPTEXT) SDL_free(event.drop.file);
    }
}

void Input::State::hear(const SDL_Event& event)
{
    const auto& stage = Stage::instance();
    const auto at = [&](double x, double y) { return stage.fromWindow({x, y}); };
    const auto touched = [&](const SDL_TouchFingerEvent& finger) {
        const Rect window = stage.window();
        return stage.isOpen() ? at(finger.x * window.width, finger.y * window.height) : Point{finger.x, finger.y};
    };
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
        letFingersGo();
        if (event.button.button == SDL_BUTTON_LEFT) press(mouse, at(event.button.x, event.button.y));
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) release(mouse, at(event.button.x, event.button.y));
        break;
    case SDL_MOUSEMOTION: move(mouse, at(event.motion.x, event.motion.y)); break;
    case SDL_MOUSEWHEEL:
        turnWheel(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.wheel.preciseY : event.wheel.preciseY);
        break;
    case SDL_FINGERDOWN: press(event.tfinger.fingerId, touched(event.tfinger)); break;
    case SDL_FINGERMOTION: move(event.tfinger.fingerId, touched(event.tfinger)); break;
    case SDL_FINGERUP: release(event.tfinger.fingerId, touched(event.tfinger)); break;
    case SDL_KEYDOWN: pressKey(event.key); break;
    case SDL_KEYUP: releaseKey(event.key); break;
    case SDL_TEXTINPUT:
        isComposing = false;
        if (keyTaker) guarded("Input", [&] { keyTaker->typed(toUtf8(event.text.text)); });
        break;
    case SDL_TEXTEDITING: compose(event.edit.text, event.edit.start, event.edit.length); break;
    case SDL_TEXTEDITING_EXT: compose(event.editExt.text, event.editExt.start, event.editExt.length); break;
    case SDL_WINDOWEVENT: hearWindow(event.window.event); break;
    case SDL_QUIT: App::instance().exit(); break;
    case SDL_AUDIODEVICEREMOVED: // 0 is one that was not open
        if (event.adevice.which) App::instance().after(soundServerStart, handler(&AudioDevice::reopen));
        break;
    case SDL_USEREVENT:
        if (event.user.code == int(Signal::gpuLost)) Stage::instance().dispatchEvent(Stage::gpuLost);
        break;
    default: GamePads::instance().hear(event);
    }
}

void Input::State::hearWindow(int windowEvent)
{
    if (windowEvent == SDL_WINDOWEVENT_CLOSE) return App::instance().askToClose();
    if (windowEvent == SDL_WINDOWEVENT_LEAVE) return goOutside();
    auto& stage = Stage::instance();
    stage.hear(windowEvent);
    if (keyTaker) input.setKeyTaker(keyTaker, keyPlace); // a fixed stage has another scale in another window
    App::instance().setActive(!stage.isMinimised());
}

// --- Pointer

void Input::State::press(std::int64_t source, Point at)
{
    if (const auto* held = find(source)) release(source, held->place); // its release was lost
    if (!Stage::instance().contains(at)) return;

    Contact contact{source, 0, !isHeld(), takerAt(at), false, at};
    contact.isTaken = contact.taker;
    while (std::ranges::find(contacts, contact.finger, &Contact::finger) != contacts.end())
        ++contact.finger;
    contacts.push_back(contact);
    if (contact.leads) {
        pointer = at;
        isInside = true;
    }
    if (contact.isTaken) {
        if (contact.leads) tell(contact.taker, PointerEvent(mouseDown, at.x, at.y, true));
        return;
    }
    tellTouch(touchBegin, contact, at);
    if (contact.leads) tell(mouseDown, at, true);
}

void Input::State::move(std::int64_t source, Point at)
{
    auto* held = find(source);
    const bool leads = held ? held->leads : source == mouse && !isHeld();
    if (!held && !leads) return;
    const Contact contact = held ? *held : Contact{source, 0, true};
    if (held) held->place = at;
    if (leads) {
        if (!Stage::instance().contains(at))
            goOutside();
        else
            isInside = true;
        pointer = at;
    }
    if (contact.isTaken) {
        if (leads) tell(contact.taker, PointerEvent(mouseMove, at.x, at.y, true));
        return;
    }
    if (held) tellTouch(touchMove, contact, at);
    if (leads && (held || isInside)) tell(mouseMove, at, held);
}

void Input::State::release(std::int64_t source, Point at, bool isClick)
{
    const auto* held = find(source);
    if (!held) return;
    const Contact contact = *held;
    if (contact.leads && !isClick) goOutside();
    std::erase_if(contacts, [&](const Contact& each) { return each.source == source; });
    if (contact.leads) pointer = at;
    if (contact.isTaken) {
        const Point up = isClick ? at : Point{-1, -1}; // outside, so that the taker makes no tap of it
        if (contact.leads) tell(contact.taker, PointerEvent(mouseUp, up.x, up.y, false));
        return;
    }
    tellTouch(touchEnd, contact, at);
    if (!contact.leads) return;
    tell(mouseUp, at, false);
    if (isClick && Stage::instance().contains(at)) tell(click, at, false);
}

// When a button is pressed, SDL captures the mouse, and X11 tells nothing more of a finger that is down.
void Input::State::letFingersGo()
{
    for (const Contact& contact : std::vector(contacts))
        if (contact.source != mouse) release(contact.source, contact.place, false);
}

void Input::State::goOutside()
{
    if (!std::exchange(isInside, false)) return;
    const auto leader = std::ranges::find_if(contacts, &Contact::leads);
    if (leader == contacts.end() || !leader->isTaken) tell(leave, pointer, leader != contacts.end());
}

void Input::State::turnWheel(double notches)
{
    if (notches * wheelRest < 0) wheelRest = 0;
    wheelRest += notches * wheelNotch;
    const double delta = std::trunc(wheelRest);
    if (delta == 0) return;
    wheelRest -= delta;
    PointerEvent event(wheel, pointer.x, pointer.y, isHeld());
    event.delta = delta;
    if (auto* taker = takerAt(pointer)) return tell(taker, event);
    tell(event);
}

void Input::addTaker(Above place, PointerTaker& taker)
{
    removeTaker(taker);
    auto& takers = state_->takers;
    const auto above = std::ranges::find_if(takers, [&](auto& row) { return row.first > place; });
    takers.insert(above, {place, &taker});
}

void Input::removeTaker(PointerTaker& taker)
{
    std::erase_if(state_->takers, [&](auto& row) { return row.second == &taker; });
    for (auto& contact : state_->contacts)
        if (contact.taker == &taker) contact.taker = nullptr;
}

// --- Keys

void Input::State::pressKey(const SDL_KeyboardEvent& key)
{
    int code = codeOfKey(key.keysym.sym);
    // Russian keyboards, for one, have no Latin letters. The game takes what an American one has at the same place.
    const int letter = key.keysym.scancode - SDL_SCANCODE_A + 'A';
    if (!code && !keyTaker && letter >= 'A' && letter <= 'Z') code = letter;
    if (!code || isComposing) return; // keys of a composition belong to the input method
    toldKeys[key.keysym.scancode] = code;
    deliverKey(keyDown, key, code);
}

void Input::State::releaseKey(const SDL_KeyboardEvent& key)
{
    if (const auto told = toldKeys.extract(key.keysym.scancode)) deliverKey(keyUp, key, told.mapped());
}

void Input::State::deliverKey(const Key& type, const SDL_KeyboardEvent& key, int code)
{
    const auto modifiers = key.keysym.mod;
    KeyEvent event(type, code, modifiers & KMOD_CTRL, modifiers & KMOD_SHIFT, modifiers & KMOD_ALT);
    if (keyTaker && guarded("Input", [&] { return keyTaker->key(event); })) return;
    if (!isOnlyForFields(code)) tell(event);
}

// Some input methods name the caret, others the words that are being chosen, and it stands behind these.
void Input::State::compose(std::string_view text, int begin, int length)
{
    isComposing = keyTaker && !text.empty(); // nobody would end it for a field that has just closed
    const int caret = std::max(begin, 0) + std::max(length, 0);
    if (keyTaker) guarded("Input", [&] { keyTaker->composing(toUtf8(text), caret); });
}

void Input::setKeyTaker(KeyTaker* taker, const Rect& where)
{
    state_->keyPlace = where;
    const bool hasVideo = SDL_WasInit(SDL_INIT_VIDEO);
    if (taker != state_->keyTaker) {
        state_->keyTaker = taker;
        state_->isComposing = false;
        if (hasVideo) {
            SDL_ClearComposition();
            taker ? startTyping() : SDL_StopTextInput();
        }
    }
    if (!taker || !hasVideo) return;
    const auto& stage = Stage::instance();
    const Point from = stage.toWindow({where.x, where.y}), to = stage.toWindow({where.right(), where.bottom()});
    const SDL_Rect place{int(from.x), int(from.y), int(to.x - from.x), int(to.y - from.y)};
    SDL_SetTextInputRect(&place);
}

// --- Sleeping

void Input::listen(bool onScreen) { state_->onScreen = onScreen; }

bool Input::canWait() const { return state_->onScreen; }

void Input::wait(double ms) { SDL_WaitEventTimeout(nullptr, int(std::ceil(ms))); }

void Input::wake() { pushSignal(Signal::wake); }

} // namespace rt
