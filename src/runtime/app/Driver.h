// Plays the program without a player: frame by frame, on a clock of its own, on a device that is the same everywhere.
// Tests and scripts make one before anything else; from then on time moves only when the driver moves it.
//
//     rt::Driver driver;
//     driver.step(15);                                              // one second of the game
//     driver.stepUntil([&] { return socket->isConnected(); }, 100); // the network needs real time
//     driver.tap(640, 360);
//     driver.step();
#pragma once

#include "runtime/app/App.h"
#include "runtime/app/Stage.h"

namespace rt {

class Bitmap;
class ScriptedDevice;

struct HeldKeys // beside the one that is pressed
{
    bool control = false, shift = false, alt = false;
};

class Driver
{
public:
    Driver();

    // --- Time. Each frame adds 1000 / frameRate ms; timers fire in between at their own time. Decodes and file writes
    // under way are waited for, so their results come in the same frame on every machine. False once the program has
    // exited.
    bool step(int frames = 1);

    // Until the condition holds or the frames are used up: says whether it holds.
    bool stepUntil(const std::function<bool()>& condition, int frames);

    // Called after each stepped frame: for whoever keeps somebody else in step with this clock.
    static void setPace(const Handler<void(Driver&)>& handler);

    std::int64_t frames() const;  // since the start
    void setUtc(std::int64_t ms); // what the device's clock shows now; it goes on with the frames

    // --- What the player does. It arrives with the next step, behind real input. Places are in stage units.
    void press(double x, double y);
    void moveTo(double x, double y);
    void release(double x, double y);
    void tap(double x, double y);
    void drag(const Point& from, const Point& to, int frames); // steps while it moves
    void wheel(double notches);                                // positive: turned away from the player

    void touchBegin(int finger, double x, double y);
    void touchMove(int finger, double x, double y);
    void touchEnd(int finger, double x, double y);

    void key(int code, const HeldKeys& held = {}); // down and up
    void keyDown(int code, const HeldKeys& held = {});
    void keyUp(int code, const HeldKeys& held = {});
    void type(std::string_view text);
    void compose(std::string_view text); // what an input method shows until it types the result; "" ends it

    void minimise();
    void restore();
    void close(); // the window's button
    void loseGpu();
    void throttle(std::string_view state);                  // at once, as a phone does: Throttle.h
    void invoke(const std::vector<std::string>& arguments); // at once: the running program is started again

    ScriptedDevice& device() const;

    // --- Pictures. Of stepped frames only every 60th is really drawn; a picture draws the stage as it is now.
    int setDrawEvery(int frames); // 0: none but pictures. Gives what it was.
    Ref<Bitmap> picture() const;
    void savePicture(const std::string& path) const; // as PNG

    // Set by whoever draws: draws everything, whether or not a frame is due, and gives the pixels.
    static void setCapture(const Handler<Ref<Bitmap>()>& capture);

private:
    void stepFrame();
    void pushPointer(std::uint32_t type, double x, double y);
    void pushTouch(std::uint32_t type, int finger, double x, double y);
};

} // namespace rt
