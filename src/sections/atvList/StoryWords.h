// What the texts of stories may ask about the player as he stands now:
//
//     [usrName] [kingName]                    his own name, and that of his king
//     [missImsVal] [otherImsVal,m1501]        the counter of the story's mission, or of one other
//     [endDurName]                            the time that is left for the mission
//     [custHpGNum,500] [minPowGNum,3000]      how many of his generals have at least so many troops, or so much power
#pragma once

#include "runtime/value/Key.h"

namespace game {

std::string fillStoryWords(const std::string& text, const rt::Key& missId); // a story may have no mission

} // namespace game
