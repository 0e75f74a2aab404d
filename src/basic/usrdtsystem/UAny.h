// What the player does, counted: for good, for the day, and for missions that count from some moment on.
//
//     UAny::instance().doAny("changeName");
//     UAny::instance().getDayAny("shopRefresh") < 5
//
// rules/Deeds.h tells how.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/rules/Deeds.h"

namespace game {

class UAny final : public UDtBase
{
public:
    static constexpr auto NAME = "UAnalytics";
    static UAny& instance() { return rt::singleton<UAny>(); }

    enum AnyType
    {
        ANY_TYPE_NORMAL = rules::Deeds::FOR_GOOD,
        ANY_TYPE_DAY = rules::Deeds::FOR_THE_DAY,
        ANY_TYPE_NORMAL_AND_DAY = rules::Deeds::FOR_BOTH
    };
    void doAny(const rt::Key& key, std::int64_t plusNum = 1, int anyType = ANY_TYPE_NORMAL)
    {
        deeds().count(key, plusNum, anyType);
    }
    void doPropCostAny(std::string_view propId, std::int64_t plusNum = 1); // of the two currencies only

    std::int64_t getNormalAny(const rt::Key& key) const { return deeds().total(key); }
    void setNormalAny(const rt::Key& key, std::int64_t val) { deeds().setTotal(key, val); }
    std::int64_t getDayAny(const rt::Key& key) { return deeds().today(key); }
    void setDayAny(const rt::Key& key, std::int64_t val) { deeds().setToday(key, val); }

    // --- Missions with a rule in the table "IMSCfg"
    std::int64_t getMissAny(const rt::Key& id) { return deeds().ofMission(id); }
    void doMissListAny(const rt::Key& key, std::int64_t plusNum) { deeds().countForMissions(key, plusNum); }
    void createUsrMissAnytics(const rt::Key& id); // when it begins; may be repeated
    void refreshUsrMissAnyValue(const rt::Key& id) { deeds().renewValue(id); }
    void refreshUsrMissAnyTermList(const rt::Key& id) { deeds().renewBounds(id); }
    bool isUsrMissAnyTermsLegal(const rt::Key& id) { return deeds().isWithinBounds(id); }
    void tryClearUsrMissAnytics(const rt::Key& id) { deeds().clearIfDone(id); }

    static bool isAnyTimeStampInSamePeriod(std::int64_t ts, std::string_view periodType) // as now
    {
        return deeds().isInPresentPeriod(ts, periodType);
    }

    // What the counting has written is the client's own change, which it keeps until the server has made it too.
    static void noteChange(const rt::Value& value, std::span<const rt::Key> path);

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override; // daily counters that the server has changed

private:
    friend UAny& rt::singleton<UAny>();
    UAny() = default;

    static rules::Deeds deeds();
};

} // namespace game
