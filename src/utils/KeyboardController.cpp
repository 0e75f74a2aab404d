#include "utils/KeyboardController.h"

#include "runtime/app/Facts.h"
#include "runtime/app/Input.h"

#include <set>

namespace game {

namespace {

class Keyboard : public rt::Counted
{
public:
    static Keyboard& instance() { return rt::singleton<Keyboard>(); }

    struct Combination
    {
        rt::Handler<void()> handler;
        std::vector<int> keys;
    };
    std::vector<Combination> combinations;

    Combination* find(const rt::Handler<void()>& handler)
    {
        const auto found = std::ranges::find(combinations, handler, &Combination::handler);
        return found == combinations.end() ? nullptr : &*found;
    }

private:
    friend Keyboard& rt::singleton<Keyboard>();
    Keyboard()
    {
        auto& input = rt::Input::instance();
        input.addEventListener(rt::Input::keyDown, rt::handler(this, &Keyboard::onDown));
        input.addEventListener(rt::Input::keyUp, rt::handler(this, &Keyboard::onUp));
    }

    void onDown(rt::Event& event)
    {
        const int code = static_cast<rt::KeyEvent&>(event).code;
        down_.insert(code);
        const auto now = combinations; // handlers may change the list
        for (const auto& [handler, keys] : now) {
            const bool isMet = std::ranges::count(keys, code) &&
                               std::ranges::all_of(keys, [this](int key) { return down_.contains(key); });
            if (isMet && find(handler)) rt::guarded("KeyboardController", handler);
        }
    }

    void onUp(rt::Event& event) { down_.erase(static_cast<rt::KeyEvent&>(event).code); }

    std::set<int> down_;
};

} // namespace

bool KeyboardController::supported()
{
    const std::string& system = rt::Facts::instance().system;
    return system.find("iPhone") == std::string::npos && system.find("Linux") == std::string::npos;
}

bool KeyboardController::addHandler(const rt::Handler<void()>& handler, std::vector<int> keyCodes)
{
    const bool areProper = std::ranges::all_of(keyCodes, [](int code) { return code >= 0; });
    if (!supported() || !handler || keyCodes.empty() || !areProper) return false;
    auto& keyboard = Keyboard::instance();
    if (auto* known = keyboard.find(handler))
        known->keys = std::move(keyCodes);
    else
        keyboard.combinations.push_back({handler, std::move(keyCodes)});
    return true;
}

void KeyboardController::dltHandler(const rt::Handler<void()>& handler)
{
    std::erase_if(Keyboard::instance().combinations, [&](auto& one) { return one.handler == handler; });
}

} // namespace game
