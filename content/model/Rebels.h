// The enemies of the levels, all with a yellow headcloth and each with an outline and a colour of his own; and the
// small things that lie or fly about there.
#pragma once

#include "content/model/Sculpture.h"

namespace content::model {

enum class Rebel
{
    swordsman,
    spearman,
    archer,
    shieldBearer,
    giant,
    sorcerer
};
Sculpture::Result modelOf(Rebel kind); // on the skeleton that all people share

Sculpture::Result flyingArrow(const std::vector<rt::scene::Skeleton::Joint>& oneJoint); // its point towards +x
Sculpture::Result guideArrow();
Sculpture::Result steamedBuns();
Sculpture::Result wineJar();

} // namespace content::model
