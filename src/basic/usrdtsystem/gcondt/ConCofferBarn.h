// How much game money the coffer holds and how much food the barn, by their levels, and what the next level costs.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Wealth.h"

namespace game {

class ConCofferBarn final : public ConTable<ConCofferBarn>
{
    static constexpr ConPart coffer{"basicPub", "coffer"}, barn{"basicPub", "barn"};

public:
    static constexpr ConAbout about{"ConCofferBase"};

    rt::Value getCofferCfg() const { return coffer(); }
    int getCofferGameMoneyLmt(int lvIndex) const { return rules::capacityAt(clientTables(), rules::coffer, lvIndex); }
    int getCofferTqExtLmt() const { return coffer.integer("tqExtLmt"); } // more for each point of the privilege
    int getCofferTopLv() const { return coffer.integer("topLv"); }
    std::string getCofferUpLvCost(int lvIndex) const { return costId(coffer, lvIndex); }

    rt::Value getBarnCfg() const { return barn(); }
    int getBarnFoodLmt(int lvIndex) const { return rules::capacityAt(clientTables(), rules::barn, lvIndex); }
    int getBarnTqExtLmt() const { return barn.integer("tqExtLmt"); }
    int getBarnTopLv() const { return barn.integer("topLv"); }
    std::string getBarnUpLvCost(int lvIndex) const { return costId(barn, lvIndex); }

private:
    static std::string costId(const ConPart& house, int level) // of a package; "" from the top level on
    {
        return level < house.integer("topLv") ? house.text("upLvCostArr", level) : "";
    }
};

} // namespace game
