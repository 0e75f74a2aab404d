// Who comes to a fight, as the rules take him: a general with all that he has, or a prepared fighter.
#pragma once

#include "basic/usrdtsystem/rules/Strength.h"

namespace game::rules {

// The fellows are his owner's generals, by key. With a leader he gains his share of that one's attributes,
// and what that one's lit star does to his seat in the team.
rt::Value roleOfGeneral(const Tables& tables, const rt::Value& fellows, const rt::Key& genKey, std::int64_t now,
                        const rt::Key& leaderKey = {}, int seat = 0);

// A row of "roleAttribute" with its attributes times the one ratio and its troops times the other, both cut.
rt::Value scaledFighter(const rt::Value& fighter, double basicRatio, double hpRatio);
rt::Value roleOfFighter(const rt::Value& fighter, double basicRatio = 1, double hpRatio = 1);

// The fight power with which four generals of so many troops each are a match for these roles. Who is outnumbered by
// them counts for more, and so does who lasts longer.
int powerToMatch(const rt::Value& roleArr, double troops = 1000);

// What that many are for one wave, so many are for all of these together: each wave meets the enemy alone.
int powerInWaves(double ofOne, std::span<const double> waves);

} // namespace game::rules
