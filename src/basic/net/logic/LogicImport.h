// The list of all push handlers.
#pragma once

namespace game {

void enterLogicEditors();

} // namespace game
