// Sounds become Ogg files, whatever their endings say, and rows of the table by which the client finds them.
#pragma once

#include "content/make/Game.h"

namespace content {

rt::Value soundRows(const std::vector<Sound>& sounds);
void addSounds(Game& game, const std::vector<Cached<Sound>>& sounds); // plays and records them

} // namespace content
