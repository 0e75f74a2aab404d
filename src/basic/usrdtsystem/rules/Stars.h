// The stars of generals. Each of seven types raises some attributes at some seats of the team that its general leads,
// and lowers another until the star is cleared. A general's record holds his as "starSkill": {lv, isFirst,
// isClearSkill, openTS, clearTS}.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

#include <vector>

namespace game::rules {

inline constexpr int starTypes = 7, topStarLevel = 12, allSeats = -1;

enum StarAct
{
    START_LIGHTING,
    CLAIM_LIGHTING,
    RAISE_STAR,
    START_CLEARING,
    CLAIM_CLEARING
};

rt::Value starTypeOf(const Tables& tables,
                     const rt::Key& genId); // a row of "jiangXing"; nothing for one without a star

struct StarEffect
{
    rt::Key attribute;
    int percent; // below 0 for a loss
};
// A star that is not lit tells what it will do at the first level.
std::vector<StarEffect> starEffects(const Tables& tables, const rt::Key& genId, int seat, int level, bool isCleared);

// --- How long the steps take, and their packages of "consumeCon". A player's first lighting is quick.
int lightingSeconds(const Tables& tables, const rt::Key& genId, bool isFirst);
int clearingSeconds(const Tables& tables, const rt::Key& genId);
rt::Key lightingCostId(const Tables& tables, const rt::Key& genId);
rt::Key clearingCostId(const Tables& tables, const rt::Key& genId);
rt::Key starRaisingCostId(const Tables& tables, int level);

// Among generals by key, the one whose step has begun and is not claimed: the field is "openTS" or "clearTS".
rt::Key whoseStarWaits(const rt::Value& generals, const rt::Key& field);

} // namespace game::rules
