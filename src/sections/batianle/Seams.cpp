#include "sections/Screens.h"
#include "sections/batianle/Batianle.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

void fillPackSeams() { MainBtn::add({.key = "batianle", .param = &Batianle::createParam}); }

} // namespace game
