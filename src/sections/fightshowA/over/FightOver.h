// The end of a fight: the winners' film and pose, the result, and the way out once every window above has closed.
#pragma once

namespace game {

class FightOver
{
public:
    static constexpr auto NAME = "FightOver";

    static void show();
    static void hide(bool over = true); // drops what is still to come; over: and leaves the fight
    static bool hasBegun();
};

} // namespace game
