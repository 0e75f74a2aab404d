// Two lists of the player's missions: those that guide him, each with a small reward, and the fights that are on today.
#pragma once

#include "basic/usrdtsystem/mission/Mission.h"

namespace game {

// A day's fighting mission starts a fight and opens at a time of the day.
struct UMissTimeStamp
{
    struct Today
    {
        enum State
        {
            OFF = -1,
            UNKNOWN,
            ON
        };
        int state = UNKNOWN;
        std::int64_t startTimeStamp = 0, endTimeStamp = 0; // the first and the last second in which it can start
    };

    static bool isDayFightingMiss(const rt::Key& missId);
    static void resetFightingMissTodayKeyTimes(const rt::Key& missId, Today& record);
};

class UGuideMiss final : public UDtBase
{
public:
    static constexpr auto NAME = "UGuideMiss";
    static UGuideMiss& instance() { return rt::singleton<UGuideMiss>(); }

    // --- Guide missions
    std::vector<rt::Key> getTotalMissList() const;
    bool isGuideMissComplete(const rt::Key& missId) const; // a daily one that ended today, whenever it began
    bool isSmallRwdGot(const rt::Key& missId) const;
    void setLitterMissPrize(const rt::Key& missId); // taken since the login
    bool getLitterMissPrize(const rt::Key& missId) const;

    // --- Today's fights, each with its hours. These are worked out once a day.
    std::vector<rt::Ref<Mission>> getFightingMissList();

protected:
    void disposeFun() override;

private:
    friend UGuideMiss& rt::singleton<UGuideMiss>();
    UGuideMiss() = default;

    struct Fight
    {
        rt::Key id;
        UMissTimeStamp::Today today = {};
        rt::Ref<Mission> mission = {};
    };
    void findHours(std::int64_t now);

    std::vector<Fight> fights_;   // that open at a time of the day, also those that are not on today
    std::int64_t dayOfHours_ = 0; // its beginning
    rt::Value litterMissPrize_ = rt::record();
};

} // namespace game
