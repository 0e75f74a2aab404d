// Sounds become Ogg files, whatever their endings say, and rows of the table by which the client finds them.
#pragma once

#include "content/make/Game.h"
#include "content/sound/Strokes.h"

namespace content {

// The rows have to last.
inline std::vector<Sound> soundsOf(std::span<const sound::Strokes> rows, std::vector<Sound> others = {})
{
    for (const sound::Strokes& row : rows)
        others.push_back({row.name, [&row] { return play(row); }, row.kind});
    return others;
}

rt::Value soundRows(const std::vector<Sound>& sounds);
void addSounds(Game& game, const std::vector<Cached<Sound>>& sounds); // plays, levels and records them

} // namespace content
