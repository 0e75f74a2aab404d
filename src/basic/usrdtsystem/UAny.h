// What the player does, counted: for good, for the day, and for missions that count from some moment on.
//
//     UAny::instance().doAny("changeName");
//     UAny::instance().getDayAny("shopRefresh") < 5
//
// The table "analyticsType" may decide how a key is counted, whatever the caller says. Daily counters begin anew when
// they are first touched after the server's midnight.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UAny final : public UDtBase
{
public:
    static constexpr auto NAME = "UAnalytics";
    static UAny& instance() { return rt::singleton<UAny>(); }

    enum AnyType
    {
        ANY_TYPE_NORMAL,
        ANY_TYPE_DAY,
        ANY_TYPE_NORMAL_AND_DAY
    };
    void doAny(const rt::Key& key, std::int64_t plusNum = 1, int anyType = ANY_TYPE_NORMAL);
    void doPropCostAny(std::string_view propId, std::int64_t plusNum = 1); // of the two currencies only

    std::int64_t getNormalAny(const rt::Key& key) const;
    void setNormalAny(const rt::Key& key, std::int64_t val);
    std::int64_t getDayAny(const rt::Key& key);
    void setDayAny(const rt::Key& key, std::int64_t val);

    // --- Missions with a rule in the table "IMSCfg". Each counts one key, as long as its terms hold, and begins anew
    // after its period: from a fixed value, or from the counter behind it.
    std::int64_t getMissAny(const rt::Key& id);
    void doMissListAny(const rt::Key& key, std::int64_t plusNum);
    void createUsrMissAnytics(const rt::Key& id); // when it begins; may be repeated
    void refreshUsrMissAnyValue(const rt::Key& id);
    void refreshUsrMissAnyTermList(const rt::Key& id);
    bool isUsrMissAnyTermsLegal(const rt::Key& id);
    void tryClearUsrMissAnytics(const rt::Key& id);

    static bool isAnyTimeStampInSamePeriod(std::int64_t ts, std::string_view periodType); // as now

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override; // daily counters that the server has changed

private:
    friend UAny& rt::singleton<UAny>();
    UAny() = default;

    void checkDay();
    bool hasLapsed(const rt::Key& id) const;
    std::int64_t startValue(const rt::Key& id);
    std::int64_t boundOf(const rt::Key& id, const rt::Value& term);
};

} // namespace game
