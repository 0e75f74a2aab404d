// Where things stand on the stage, however they are turned: a field of text where its letters are.
#pragma once

#include "runtime/display/TextField.h"

namespace game {

rt::Rect onStage(const rt::Node2D& node, const rt::Rect& own); // a part of it, in its own measures
rt::Rect lettersOf(const rt::TextField& field);

} // namespace game
