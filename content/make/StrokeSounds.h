// The sounds of a feature from its table of strokes, which has to last.
#pragma once

#include "content/make/Feature.h"
#include "content/sound/Strokes.h"

namespace content {

inline std::vector<Sound> soundsOf(std::span<const sound::Strokes> rows, std::vector<Sound> others = {})
{
    for (const sound::Strokes& row : rows)
        others.push_back({row.name, [&row] { return sound::play(row); }, row.volume});
    return others;
}

} // namespace content
