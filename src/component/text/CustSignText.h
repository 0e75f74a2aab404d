// The signs of currencies and items in texts: characters that the game's font draws as small pictures.
//
//     price->setText(CustSignText::getTypeIdText(9, "userMoney") + " 50");
#pragma once

#include "runtime/prelude.h"

namespace game {

class CustSignText
{
public:
    static constexpr auto HUOYUE_MONEY = "◩"; // what a player earns by being active

    static std::string getTypeIdText(int type, std::string_view id); // of a reward record; "" for what has no sign
};

} // namespace game
