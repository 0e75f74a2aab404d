// Pointer and keys. The left button and the first finger act as one pointer; positions are in stage units.
#pragma once

#include "runtime/app/Stage.h"

namespace rt {

struct PointerEvent : Event
{
    PointerEvent(Key type, double x, double y, bool isDown) : Event(std::move(type)), x(x), y(y), isDown(isDown) {}
    double x, y;
    bool isDown;      // the button is held
    double delta = 0; // wheel: 3 for each notch, positive when turned away from the player, never 0
    int finger = 0;   // touches: a small number
};

struct KeyEvent : Event
{
    KeyEvent(Key type, int code, bool control = false, bool shift = false, bool alt = false)
        : Event(std::move(type)),
          code(code),
          control(control),
          shift(shift),
          alt(alt)
    {}
    int code; // letters and digits are their upper-case ASCII codes; the others are in KeyCode
    bool control, shift, alt;
};

enum KeyCode
{
    backspaceKey = 8, // this and the five after it are only for text fields: the game never hears of them
    pageUpKey = 33,
    pageDownKey = 34,
    endKey = 35,
    homeKey = 36,
    deleteKey = 46,
    tabKey = 9,
    enterKey = 13,
    shiftKey = 16,
    controlKey = 17,
    altKey = 18,
    escapeKey = 27,
    blankKey = 32,
    leftKey = 37,
    upKey = 38,
    rightKey = 39,
    downKey = 40,
    keypadEnterKey = 108,
    f1Key = 112,
    backKey = 16777238
};

// Something above the game's layers that may claim a press: it then gets every mouseDown, mouseMove and mouseUp up to
// the release, and nobody else hears of them. A turn of the wheel goes to whoever would claim a press there.
class PointerTaker
{
public:
    virtual ~PointerTaker() = default;
    virtual bool takes(double x, double y) = 0;
    virtual void pointer(PointerEvent& event) = 0;
};

// A focused text field takes the keys. It answers false for those that the game shall hear as well.
class KeyTaker
{
public:
    virtual ~KeyTaker() = default;
    virtual bool key(KeyEvent& event) = 0;
    virtual void typed(std::string_view text) = 0;                // finished text
    virtual void composing(std::string_view text, int caret) = 0; // of an input method, not yet text
};

class Input final : public Counted, public EventDispatcher
{
public:
    static Input& instance();

    // PointerEvent. With the button held, moves and the release are also told from outside the stage; "leave" has come
    // before, once, with the last place inside.
    static const Key mouseDown, mouseMove, mouseUp, click, leave, wheel;
    static const Key touchBegin, touchMove, touchEnd; // PointerEvent; only when the fact "touch" is on
    static const Key keyDown, keyUp;                  // KeyEvent; a keyUp comes only after a keyDown that was told

    Point pointer() const; // follows a finger too

    enum class Above
    {
        overlay,
        text,
        page
    }; // who is asked first: the last of these
    void addTaker(Above place, PointerTaker& taker);
    void removeTaker(PointerTaker& taker);

    // Sends keys and typed text to this field until it is replaced or null; the rectangle tells the input method where.
    void setKeyTaker(KeyTaker* taker, const Rect& where = {});

private:
    friend Input& singleton<Input>();
    friend class App;
    friend class Driver;
    friend class Stage;
    Input();
    ~Input() override;

    void deliver(); // everything that has arrived, in order

    // While there is a real screen, the loop sleeps where input arrives.
    void listen(bool onScreen);
    bool canWait() const;
    void wait(double ms);
    void wake(); // from any thread

    struct State;
    std::unique_ptr<State> state_;
};

} // namespace rt
