#include "sections/Screens.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillStarSeams() { MainBtn::add({.key = "genStar"}); }

} // namespace game
