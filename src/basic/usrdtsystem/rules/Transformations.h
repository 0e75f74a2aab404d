// Taking a general beyond his limits, in three levels: what is offered when, what it takes, and who may go through it.
// Warriors go berserk, all others turn into demons.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

enum TransformationKind
{
    TMOHUA,
    TKUANGHUA
}; // any other number counts as the second
inline constexpr int transformationLevels = 3, offeredGenerals = 3;

// With which the kind's fields begin, in the settings and in the player's "khmoData".
inline std::string transformationPrefix(int kind) { return kind == TMOHUA ? "mohua" : "kuanghua"; }

// --- The settings. A missing list is null, a missing id none.
rt::Value transformationSettings(const Tables& tables);
int transformationPhase(const Tables& tables, int dayOfMonth); // the level that is offered
rt::Value transformationItems(const Tables& tables, const rt::Key& genId, int kind, bool isLastLevel);
rt::Key transformationSkill(const Tables& tables, const rt::Key& genId);
rt::Key transformationCostId(const Tables& tables, int kind, int levelsDone); // a package of "consumeCon"

// --- Why a general will not do: the key of a text, or none. The material is used up.
rt::Key whyNotTransformed(const Tables& tables, const rt::Value& general, int phase);
rt::Key whyNoMaterial(const Tables& tables, const rt::Value& general, int topLevel);

} // namespace game::rules
