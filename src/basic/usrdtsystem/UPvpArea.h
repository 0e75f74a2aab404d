// The player in the shared world: whether he is at war there, what he has done today and may still do, and how long he
// has to wait. Its subscribers hear of changes of his main block.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UPvpArea final : public UDtBase
{
public:
    static constexpr auto NAME = "UPvpArea";
    static UPvpArea& instance() { return rt::singleton<UPvpArea>(); }

    rt::Value getPvpData() const;
    rt::Value getNewPvpData() const;
    rt::Key getPvpAreaName() const; // none while he has no area

    // --- Where he stands
    enum State
    {
        PVPNOTENTER,
        PVPOUT,
        PVPIN
    };
    int pvpState() const; // without a general there he is out
    bool isHasPvpNow() const { return pvpState() == PVPIN; }
    bool isInPvpStateTs() const;          // he has come so lately that he may not fight yet
    std::string getPvpStateTsStr() const; // for how long; "" afterwards
    std::int64_t pvpRwdTime() const;
    bool hasUnreadLog() const; // the war log has news for him

    // --- His cities and generals there
    int cityNum() const;
    int genNum() const;
    int maxGenNum() const;
    int GenMoveToNum() const; // free places
    bool canMoveGen() const;  // tells him when there is none

    // --- Today, and the most of a day
    int dayFightTimes() const;
    int dayMaxFightTimes() const;
    int dayExtFightTimes() const; // of those, for free fights
    int fightPropTimes() const;   // items that gave him another
    bool canUseFightProp() const;
    int dayHelpTimes() const;
    int dayMaxHelpTimes() const;
    int dayCallTimes() const; // calls for help
    int dayMaxCallTimes() const;
    int getFightKTimes() const; // attacks on empty cities
    int getMaxFightKTimes() const;
    int getMoveCityTimes() const; // moves of his seat
    int getMaxMoveCityTimes() const;
    int getQiXiTimes() const; // raids
    int getMaxQiXiTimes() const;
    int getXuanZhanTimes() const; // declared wars that still last
    int getMaxXuanZhanTimes() const;

    // --- Seconds until he may again
    int getFightKongCdTime() const;
    int getMoveCityCdTime() const;
    int getPveFightToPvpCDTime() const;

    // --- Of his kingdom there
    rt::Value getSpyCitys() const;
    std::int64_t getSpyCityTime(const rt::Key& cityKey) const;
    bool hasDeclared(const std::string& uid) const;

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UPvpArea& rt::singleton<UPvpArea>();
    UPvpArea() = default;
};

} // namespace game
