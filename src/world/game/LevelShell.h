// What a level asks of the screens above it.
#pragma once

#include "runtime/common.h"

namespace game::world {

class Config;
class GameBase;

struct LevelShell
{
    static inline rt::Handler<rt::Ref<GameBase>(const rt::Ref<Config>& reader, const rt::Value& other)> makeFightUI;

    // --- The loading bar. The text is the name of a step, or of what is being loaded.
    static inline rt::Handler<void(int percent, const std::string& text, int frames)> showProgress;
    static inline rt::Handler<bool(const rt::Handler<void()>& hidden)> hideProgress; // false: none was shown
};

} // namespace game::world
