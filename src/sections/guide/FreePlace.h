// Room for a card beside a thing on the stage: near it, but over as few of the current screen's words as can be.
#pragma once

#include "runtime/app/Stage.h"

namespace game {

rt::Point freePlaceBeside(const rt::Rect& thing, double width, double height); // the card's corner

} // namespace game
