// What both pickers put around their cards.
#pragma once

#include "basic/component/general/GenCardCell.h"
#include "basic/component/opt/OptionButtonQMR.h"

namespace game {

// The box that ticks all, unticked, at the right end of a title line that stands right below the top bar. Scripts find
// it as KEY + "_option".
rt::Borrowed<OptionButtonQMR> makeSelectAllBox(std::string_view key, const rt::Key& group, double lineWidth,
                                               const OptionButton::GroupCallBack& tapped);

Generals ownGeneralsHere(); // for a picker that was opened by data, which cannot name views

} // namespace game
