// The panels of the general's screen that are drawn anew at each refresh. Each is as high as what it shows.
#pragma once

#include "sections/message/Sheet.h"

namespace game {

rt::Ref<Sheet> makeEquipPanel(const rt::Ref<General>& general, double width);
rt::Ref<Sheet> makeVicePanel(const rt::Ref<General>& general, double width);
rt::Ref<Sheet> makeKmSkillPanel(const rt::Ref<General>& general, double width);

// A row of slots, each with its name below it.
void addSlot(Sheet& row, rt::Node2D& slot, int place, double gap, const std::string& name);

} // namespace game
