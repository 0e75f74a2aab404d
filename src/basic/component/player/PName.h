// A player's name by his uid. It is empty until the server has told of him; the default name is for uids that are no
// player's, as the system's.
//
//     const auto name = keep(PName::borrow());
//     name->resetPlayerName(uid, PName::STYLE_MAIL_SENDER_NAME, 0, from, "", system);
#pragma once

#include "basic/component/player/PUiBase.h"

namespace game {

class PName final : public PooledDisplay<PName, PUiBase>
{
public:
    static constexpr auto NAME = "PlayerName";
    static constexpr auto STYLE_DOWN_PUB_WIN_TITLE =
                              "STYLE_DOWN_PUB_WIN_TITLE", // with his uid; also for any other style
        STYLE_RANK_LIST_BAR_NAME = "STYLE_RANK_LIST_BAR_NAME", STYLE_GANG_LIST_BAR_NAME = "STYLE_GANG_LIST_BAR_NAME",
                          STYLE_USER_ICON_BAR_NAME = "STYLE_USER_ICON_BAR_NAME",
                          STYLE_USER_ICON_CITY_NAME = "STYLE_USER_ICON_CITY_NAME",
                          STYLE_MAIL_SENDER_NAME = "STYLE_MAIL_SENDER_NAME",
                          STYLE_CITY_MINI_GEN_NAME = "STYLE_CITY_MINI_GEN_NAME",
                          STYLE_GANG_MASTER_NAME = "STYLE_GANG_MASTER_NAME";

    void resetPlayerName(const std::string& uid, std::string_view style, int hAlign = 0, const std::string& head = "",
                         const std::string& tail = "", const std::string& defaultName = "");
    double width() const override;

private:
    void refreshUi() override;

    std::size_t style_ = 0;
    std::string head_, tail_, defaultName_;
};

} // namespace game
