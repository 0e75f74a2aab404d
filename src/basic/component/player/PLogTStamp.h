// Since when a player is in the game, or when he left it, in words: "三天前离线".
//
//     const auto seen = keep(PLogTStamp::borrow());
//     seen->resetPlayerLonInOutTime(uid);
#pragma once

#include "basic/component/player/PUiBase.h"

namespace game {

class PLogTStamp final : public PooledDisplay<PLogTStamp, PUiBase>
{
public:
    static constexpr auto NAME = "PlayerLogInOutTime";
    static constexpr auto STYLE_RANK_LIST_BAR_LOG_IN_OUT = "STYLE_RANK_LIST_BAR_LOG_IN_OUT"; // there is no other

    void resetPlayerLonInOutTime(const std::string& uid, std::string_view /*style*/ = {}, int hAlign = 0)
    {
        setUsrId(uid, hAlign);
    }
    double width() const override;

private:
    void refreshUi() override;
};

} // namespace game
