// The settings of a player who is in the game: for now the ways out of it.
#pragma once

#include "basic/component/back/ModalPanel.h"
#include "core/DownPopWinMod.h"

namespace game {

class GameSetting final : public DownPopWinMod
{
public:
    static const rt::Key NAME;
    static GameSetting& instance() { return rt::singleton<GameSetting>(); }

protected:
    void initUiFun() override;
    void disposeUiFun() override;

private:
    friend GameSetting& rt::singleton<GameSetting>();
    GameSetting() : DownPopWinMod(NAME) {}

    rt::Ref<ModalPanel> panel_;
};

} // namespace game
