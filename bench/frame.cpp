// What a frame costs the client in which nothing happens: 2000 callbacks wait for their time, and 500 touch areas for a
// finger.
#include "bench/Measure.h"
#include "runtime/app/App.h"
#include "runtime/app/Input.h"
#include "runtime/display/Sprite.h"
#include "utils/DelayCall.h"
#include "utils/events/TouchObjects.h"

namespace {

using namespace std::chrono_literals;

void registerCallbacks()
{
    // In milliseconds, so far off that nothing falls due while it is measured. A hundred times as
    // much, 360,000,000, still fits an int.
    constexpr int hour = 3'600'000;
    const rt::Function callback = rt::handler(&rt::App::instance(), [] {});
    for (int i = 0; i < 1000; ++i) {
        game::DelayCall::addFrameEvtFun("bench", callback, 0, hour * 100);
        game::DelayCall::addTimeEvtFun("bench", callback, 0, hour);
    }
}

// Twenty windows of 25 buttons, and a finger that moves beside them.
struct Windows : rt::Counted
{
    Windows()
    {
        game::TouchObjects::init();
        game::TouchObjects::addRoot(layer.get(), "bench");
        layer->setStageRoot(true);
        for (int i = 0; i < 20; ++i) {
            const auto window = rt::make<rt::Sprite>();
            for (int button = 0; button < 25; ++button) {
                const auto sprite = rt::make<rt::Sprite>();
                window->addChild(sprite);
                // Window 19 and button 24 reach to 790, 495. The finger at 900, 900 is outside all
                // 500 areas.
                game::TouchObjects::add(sprite.get(), "bench", "button", {i * 40.0, button * 20.0, 30, 15});
            }
            layer->addChild(window);
        }
        // The finger is down before the first measured move, and only once, so each round pays for
        // a move alone.
        send(rt::Input::mouseDown);
    }
    static void send(const rt::Key& type)
    {
        rt::PointerEvent event(type, 900, 900, true);
        rt::Input::instance().dispatchEvent(event);
    }
    const rt::Ref<rt::Sprite> layer = rt::make<rt::Sprite>();
};

const Measure frame(
    "a frame of the client", "the 0.3 ms it may cost", 1,
    [] {
        // Registered at the first call only; repeating it would add 2000 more callbacks with each
        // round.
        [[maybe_unused]] static const bool once = (registerCallbacks(), true);
        static const auto windows = rt::make<Windows>();
        // A move and a frame event make one round; nothing is drawn.
        Windows::send(rt::Input::mouseMove);
        rt::App::instance().dispatchEvent(rt::App::frame);
    },
    [] { spend(300us); });

} // namespace
