// What several screens about a general say and show alike.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

std::string starsOf(int filled, int places);
std::string spacedOut(std::string_view name); // a blank between each two characters
std::string titleInHandbook(const General& general);
const char* periodPicture(int periodIndex);
bool hasFigure(const General& general); // a half body, still or moving
void showIntroOf(const rt::Ref<General>& general, const rt::Key& requester);
void showHelpAt(const rt::Key& anchor, const rt::Key& requester);

} // namespace game
