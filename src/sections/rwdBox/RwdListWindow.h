// What the player has received, as cards that fly one after the other into a frame in the middle of the stage.
#pragma once

#include "basic/component/rwd/RwdCmptCards.h"
#include "basic/component/window/PopWin.h"
#include "component/battlePlayer/BattlePlayer.h"
#include "sections/rwdBox/RwdWindow.h"

namespace game {

class RwdListWindow final : public RwdWindow
{
public:
    static constexpr auto NAME = "RewardListBox";

    RwdListWindow(const rt::Value& data, const Confirmed& onComplete); // {propArr, rwdInfo, winIndex}
    void dispose() override;

private:
    // --- Each gives where it ends.
    double addInfo(const std::string& text);
    double addCards(const rt::Value& rewards, double top);

    void addButton(double top, const Confirmed& onComplete);
    void addTitle(int winIndex);
    void flyIn();

    rt::Ref<PopUpMaskWin> frame_;
    rt::Ref<RwdCmptCards> cards_;
    rt::Ref<BattlePlayer> flight_;
};

} // namespace game
