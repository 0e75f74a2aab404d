// The coffer and the barn: how much money and food the player can hold, and whether they can be raised.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UCofferBarn final : public UDtBase
{
public:
    static constexpr auto NAME = "UCoffer";
    static UCofferBarn& instance() { return rt::singleton<UCofferBarn>(); }

    static constexpr int OWN_LEVEL = -1;
    static constexpr int UPLV_RST_LEGAL = 0, UPLV_RST_REACH_TOP_LV = -1, UPLV_RST_REACH_VIP_LMT_LV = -2;

    // --- The coffer. Levels change only through the server: those who set one just report what is out of bounds.
    int getUsrCofferLv() const { return levelOf(coffer); }
    int getUsrCofferGameMoneyLmt(int level = OWN_LEVEL) const { return capOf(coffer, level); }
    bool isCofferFull() const { return isFull(coffer); }
    int canUsrCofferUpLv() const { return canRise(coffer); }
    int getNextCofferVip() const { return nextVip(coffer); } // the VIP level that lets it rise; -1 when none does
    std::string getUsrCofferUpLvCost() const;                // the id of a cost; "" at the top
    void usrCofferUpLv(int logic = -1) const { setUsrCofferLv(getUsrCofferLv() + 1, logic); }
    void setUsrCofferLv(int level, int logic = -1) const { check(coffer, level, logic); }

    // --- The barn
    int getUsrBarnLv() const { return levelOf(barn); }
    int getUsrBarnFoodLmt(int level = OWN_LEVEL) const { return capOf(barn, level); }
    bool isBarnFull() const { return isFull(barn); }
    bool areBothFull() const { return isCofferFull() && isBarnFull(); }
    int canUsrBarnUpLv() const { return canRise(barn); }
    int getNextBarnVip() const { return nextVip(barn); }
    std::string getUsrBarnUpLvCost() const;
    void usrBarnUpLv(int logic = -1) const { setUsrBarnLv(getUsrBarnLv() + 1, logic); }
    void setUsrBarnLv(int level, int logic = -1) const { check(barn, level, logic); }

private:
    friend UCofferBarn& rt::singleton<UCofferBarn>();
    UCofferBarn() = default;

    struct Building;
    static const Building coffer, barn;
    static int levelOf(const Building& building);
    static int capOf(const Building& building, int level);
    static bool isFull(const Building& building);
    static int canRise(const Building& building);
    static int nextVip(const Building& building);
    static void check(const Building& building, int level, int logic);
};

} // namespace game
