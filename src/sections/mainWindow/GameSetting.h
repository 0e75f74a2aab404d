// The settings of a player who is in the game: for now the ways out of it.
#pragma once

#include "core/DownPopWinMod.h"

namespace game {

class GameSetting final : public DownPopWinMod
{
public:
    static const rt::Key NAME;
    static GameSetting& instance() { return rt::singleton<GameSetting>(); }

protected:
    void initUiFun() override;

private:
    friend GameSetting& rt::singleton<GameSetting>();
    GameSetting() : DownPopWinMod(NAME) {}
};

} // namespace game
