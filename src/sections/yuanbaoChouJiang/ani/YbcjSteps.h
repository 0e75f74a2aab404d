// The steps of the gold-ingot draw's acts, each as a timeline that ends with its completion. Without cells on the board
// the completion is all of it.
#pragma once

#include "component/battlePlayer/StepList.h"

namespace game {

std::optional<Timeline> ybcjStepList(const rt::Value& step, const StepList::Done& done); // none for an unknown type

// The cells of a run in the order in which the horse passes them, also across the seam between 19 and 0.
std::vector<int> runOrder(int start, const rt::Value& furtherCells);

} // namespace game
