// The shared worlds: where a player begins there, and the timetable of a season.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConPvpBase final : public ConTable<ConPvpBase>
{
    static constexpr ConPart settings{"basicPub", "pvp"}, season{"basicPub", "pvp", "season"};

public:
    static constexpr ConAbout about{"ConPvpBase"};

    rt::Value getPvpConfig() const { return settings(); }
    rt::Value getPvpConfigByKey(const rt::Key& key) const // "" when there are no settings at all
    {
        const rt::Value all = settings();
        return all.isNull() ? "" : all[key].orElse(nullptr);
    }
    rt::Value getPvpStartCity() const;                                       // city keys
    int getMianZhanTime() const { return settings.integer("mianZhanTime"); } // the seconds of a truce

    // --- Seconds. A season has several cycles, and each of these two phases of fights and one of rest.
    rt::Value getPvpSeasonCfg() const { return season(); }
    int getDeclareWarDayNum() const { return season.integer("declareWarDayNum"); }     // how often war is declared
    int getSeasonTotalTime() const { return season.integer("seasonTotalTime"); }       // from the season's start
    int getSeasonMomentTime() const { return season.integer("seasonMomentTime"); }     // the length of a cycle
    int getSeasonMeleeWarTime() const { return season.integer("seasonMeleeWarTime"); } // later cycles lack phase one
    int getMomentMeleeWarTime() const { return season.integer("momentMeleeWarTime"); } // in a cycle phase one ends
    int getMomentBanWarTime() const { return season.integer("momentBanWarTime"); }     // and phase two

    // --- Times of the day, in seconds
    int getDeclaredWarStartTime() const { return season.integer("declaredWarStartTime"); }
    int getDeclaredWarEndTime() const { return season.integer("declaredWarEndTime"); }
    int getWarStartTime() const { return season.integer("warStartTime"); }
    int getWarEndTime() const { return season.integer("warEndTime"); }
    int getMeleeWarStartTime() const { return season.integer("meleeWarStartTime"); }
    int getMeleeWarEndTime() const { return season.integer("meleeWarEndTime"); }
};

} // namespace game
