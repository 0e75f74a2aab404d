// The program's one loop, its clock and its life cycle. All game code runs on this thread.
//
// A turn is: input in order of arrival, posted results in order of posting, due timers, then, if a frame is due, the
// "frame" event and after it the drawing. Each step ends before the next begins.
#pragma once

#include "runtime/value/Event.h"

namespace rt {

class App final : public Counted, public EventDispatcher
{
public:
    static App& instance();

    // --- Events. All of them reach every listener, with or without a window.
    static const Key frame;      // every 1000 / frameRate ms, also while minimised or without a GPU context
    static const Key invoke;     // the first turn, and a second start of the program: data {arguments, directory}
    static const Key deactivate; // minimised or hidden; never for a mere loss of focus
    static const Key activate;
    static const Key closing; // the window's close button; cancel() keeps the program open
    static const Key exiting; // once, on every way out: the last event of all

    // --- The loop
    void setArguments(std::vector<std::string> arguments); // what "invoke" will tell
    int run();                                             // until exit(); gives the exit code
    void exit(int code = 0); // may be called from anywhere and returns; nothing runs after the present callback
    void leaveUnsaved();     // the next exit raises "exiting" only, so that nothing writes back what was just wiped
    bool isExiting() const { return exiting_; }
    double frameRate() const { return frameRate_; }
    void setFrameRate(double rate); // ignored unless above 0

    // Called after each "frame" event, but not while minimised. Under the Driver few frames are really drawn, so
    // whatever has to happen in every frame belongs to the event.
    void setDrawing(const Handler<void()>& draw);

    // Done after "exiting" and the last callback, in this order: stores write, connections close. No handler of the
    // game may run any more. File writes and decodes under way are finished after these.
    void atEnd(std::function<void()> work);

    // --- Time
    std::int64_t now() const;   // whole milliseconds since the start, never backwards
    std::int64_t utcMs() const; // the device's clock

    // --- Work for later turns
    using Work = Handler<void()>;
    std::uint32_t after(double ms,
                        const Work& work); // a key, never 0; 0 ms and less mean the next turn, never this one
    void cancel(std::uint32_t key);        // harmless with 0 or an old key

    // From any thread: runs on the main thread in a later turn, in order of posting. What a worker posts captures plain
    // data only; Value, Ref, Handler and Key belong to the main thread.
    void post(std::function<void()> result);

private:
    friend App& singleton<App>();
    friend class Driver;
    friend class Input;
    friend class Timer;
    App();
    ~App() override;

    // A turn and its parts
    void turn();
    void runResults();
    void runTimers();
    void runFrame();
    void rest(double ms); // sleeps, but not beyond new input or a new result
    void finish();        // what remains after the last callback

    // Events after which nothing else may run once somebody exits
    void send(EventDispatcher& to, Event& event);
    void setActive(bool active);
    void askToClose();
    void sayGoodbye();

    // Times are milliseconds since the start, with fractions.
    double time() const;
    double nextFrame() const;
    double nextTimer() const;                                                   // infinite when there is none
    std::uint32_t callAt(double time, const Work& work, std::uint32_t key = 0); // a known key keeps its age

    struct State;
    std::unique_ptr<State> state_;
    double frameRate_ = 15;
    bool exiting_ = false;
};

} // namespace rt
