// How the player's deeds are counted: which counters begin anew each day, and from where missions count.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConAnalyticsBase final : public ConTable<ConAnalyticsBase>
{
    static constexpr ConPart missions{"IMSCfg"}, counters{"analyticsType"};

public:
    static constexpr ConAbout about{"ConAnalyticsBase"};

    // --- The words of the rules
    // After which a count begins anew, or a bound is made anew.
    static constexpr auto VAL_UPDATE_TYPE_NONE = "none", VAL_UPDATE_TYPE_DAY = "day", VAL_UPDATE_TYPE_WEEK = "week",
                          VAL_UPDATE_TYPE_MONTH = "month", VAL_UPDATE_TYPE_YEAR = "year";
    // Which counter a mission starts from.
    static constexpr auto ANY_KEY_TYPE_NORMAL = "normal", ANY_KEY_TYPE_DAY = "day";
    // What a bound is made from: 0, the count, the time, or the start or end of the present year, month, week or day.
    static constexpr auto TERM_BASIC_TYPE_NONE = "none", TERM_BASIC_TYPE_NOW_VALUE = "nowValue",
                          TERM_BASIC_TYPE_NOW_TIME = "nowTime", TERM_BASIC_TYPE_YEAR_START = "yearS",
                          TERM_BASIC_TYPE_YEAR_END = "yearE", TERM_BASIC_TYPE_MONTH_START = "monthS",
                          TERM_BASIC_TYPE_MONTH_END = "monthE", TERM_BASIC_TYPE_WEEK_START = "weekS",
                          TERM_BASIC_TYPE_WEEK_END = "weekE", TERM_BASIC_TYPE_DAY_START = "dayS",
                          TERM_BASIC_TYPE_DAY_END = "dayE";

    // --- Missions that count
    rt::Value getImsTotalConfig() const { return missions(); }
    rt::Value getMissImsCfg(const rt::Key& missId) const { return missions(missId); }
    rt::Value getMissImsCfgKeyVal(const rt::Key& missId, const rt::Key& field,
                                  const rt::Value& otherwise = nullptr) const
    {
        return missions(missId, field).orElse(otherwise);
    }
    std::string getMissAnyKey(const rt::Key& missId) const { return missions.text(missId, "key"); }
    std::string getMissAnyKeyType(const rt::Key& missId) const { return missions.text(missId, "keyType"); }
    std::string getMissAnyValUpdateType(const rt::Key& missId) const { return missions.text(missId, "valUpdateType"); }
    std::string getMissAnyCallFun(const rt::Key& missId) const { return missions.text(missId, "analyticsFun"); }
    rt::Value getMissAnyTermArr(const rt::Key& missId) const { return missions(missId, "createTermArr"); }
    bool isMissAnyAutoClear(const rt::Key& missId) const { return missions.integer(missId, "doneClear") == 1; }
    rt::Value getMissAnyInitValue(const rt::Key& missId) const // null: what the counter has at present
    {
        const rt::Value value = missions(missId, "initValue");
        return value == "syncDefault" ? nullptr : value;
    }

    // --- Counters
    rt::Value getAnyKeyTotalConfig() const { return counters(); }
    rt::Value getAnyKeyCfg(const rt::Key& key) const { return counters(key); }
    int getAnyKeyType(const rt::Key& key) const { return counters.integer(key, "type"); } // 1 of the day, 2 both
};

} // namespace game
