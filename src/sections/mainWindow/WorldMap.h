// Where the player is when no window is open: before the gate of his city.
#pragma once

#include "core/ModWinBase.h"

namespace game {

class WorldMap final : public ModWinBase
{
public:
    static WorldMap& instance() { return rt::singleton<WorldMap>(); }

    static void backCurrentArea(const rt::Value& doArr);

    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::TIANXIA; }
    bool tryDoEscapeEvtFun() override; // opens the settings, where the ways out are

protected:
    void initUiFun() override;

private:
    friend WorldMap& rt::singleton<WorldMap>();
    WorldMap() : ModWinBase("worldMap") {}
};

} // namespace game
