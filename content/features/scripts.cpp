// Scripts that the client runs by name: GameInitDY when it has started, UserDtInitDY when a player's data are there.
// This is the place for a repair between two releases of the program; there is none at present.
#include "content/make/Feature.h"

namespace content {

namespace {

constexpr std::string_view gameInit = R"(
class GameInitDY {
    function init() {
    }
}
)";
constexpr std::string_view userDtInit = R"(
class UserDtInitDY {
    function init() {
    }
}
)";

Files files()
{
    const auto script = [](std::string_view text) {
        const auto bytes = rt::bytesOf(text);
        return File{.bytes = {bytes.begin(), bytes.end()}, .compressed = true};
    };
    return {{"scripts/GameInitDY.as", script(gameInit)}, {"scripts/UserDtInitDY.as", script(userDtInit)}};
}

} // namespace

extern const Feature scripts;
const Feature scripts{.name = "scripts", .files = &files};

} // namespace content
