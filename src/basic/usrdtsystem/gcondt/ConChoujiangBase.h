// What the board game costs and what its boxes hold.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConChoujiangBase final : public ConTable<ConChoujiangBase>
{
    static constexpr ConPart game{"choujiang"};

public:
    static constexpr ConAbout about{"ConChoujiangBase"};

    std::string getChoujiangCostId() const { return game.text("costId"); }
    int getChoujiangConstNum(int moveKind) const { return game.integer("costNum", moveKind); }
    std::string refreshCostMoney() const { return game.text("refreshCostMoney"); }

    // The package that a box shows, and how precious it looks: 0 to 2.
    std::string getRwdIdZhanshi(const rt::Key& rwdId) const { return game.text("boxes", rwdId, "zhanshi"); }
    int getWorth(const rt::Key& displayId) const { return game.integer("boxes", displayId, "worth"); }
};

} // namespace game
