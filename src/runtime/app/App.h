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
    int run();               // until exit(); gives the exit code
    void exit(int code = 0); // may be called from anywhere and returns; nothing runs after the present callback
    void leaveUnsaved();     // the next exit raises "exiting" only, so that nothing writes back what was just wiped
    bool isExiting() const { return exiting_; }
    double frameRate() const { return frameRate_; }
    void setFrameRate(double rate); // ignored unless above 0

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
    App();
    ~App() override;

    struct State;
    std::unique_ptr<State> state_;
    double frameRate_ = 15;
    bool exiting_ = false;
};

} // namespace rt
