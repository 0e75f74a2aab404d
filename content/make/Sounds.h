// Sounds become Ogg files, whatever their endings say, and rows of the table by which the client finds them.
#pragma once

#include "content/make/Game.h"
#include "content/sound/Strokes.h"

namespace content {

inline std::vector<Sound> soundsOf(std::span<const sound::Strokes> rows) // which last for ever
{
    std::vector<Sound> all;
    for (const sound::Strokes& row : rows)
        all.push_back({row.name, [&row] { return play(row); }, row.volume});
    return all;
}

rt::Value soundRows(const std::vector<Sound>& sounds);
void addSounds(Game& game, const std::vector<Cached<Sound>>& sounds); // plays and records them

} // namespace content
