// What the screens of stars ask: of the table, and of the player's generals.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Stars.h"

namespace game {

class GenStarConfManager
{
public:
    static GenStarConfManager& instane() { return rt::singleton<GenStarConfManager>(); }

    struct Effect
    {
        std::string name, numStr;
        int num;
        bool isFM; // it lowers the attribute
    };
    rt::Value getStarTypeGenIdArr(int starIndex) const;
    std::vector<Effect> getGenLocalIndex(const rt::Key& genId, int position, int starLv,
                                         bool isCleared) const; // -1: all
};

class GenStarDataUtils
{
public:
    static GenStarDataUtils& instane() { return rt::singleton<GenStarDataUtils>(); }

    // --- Whose step, in the player's own world, has begun and is not claimed; none without one
    rt::Key getCurInDianLiangGen() const;
    rt::Key getCurInClearGen() const;
    bool isOpenGenStarHasGen(const rt::Key& genId) const; // he has one of that id whose star is lit

    // --- Seconds, and the ids of costs
    int getGenStarOpenTime(const rt::Key& genId, bool isFirst) const
    {
        return rules::lightingSeconds(clientTables(), genId, isFirst);
    }
    int getGenStarClearTime(const rt::Key& genId) const { return rules::clearingSeconds(clientTables(), genId); }
    rt::Key getGenStarOpenCostId(const rt::Key& genId) const { return rules::lightingCostId(clientTables(), genId); }
    rt::Key getGenStarClearCostId(const rt::Key& genId) const { return rules::clearingCostId(clientTables(), genId); }
    rt::Key getGenStarLevelUpCost(int starLv) const { return rules::starRaisingCostId(clientTables(), starLv); }
};

} // namespace game
