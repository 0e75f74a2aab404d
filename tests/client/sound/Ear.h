// Tells which sounds have begun since it was last asked, in their order. Those that are over it misses.
#pragma once

#include "utils/sound/SoundBase.h"

#include <filesystem>

class Ear
{
public:
    std::vector<std::string> take() // the names of their files, without folder and ending
    {
        std::vector<std::string> names;
        const auto& engine = game::SoundBase::instance();
        for (auto count = next_; count < next_ + mostMissed; ++count)
            for (int slot = 0; slot < engine.num(); ++slot)
                if (const auto play = engine.getPlayItem(game::SoundBase::Key(slot) << 16 | count)) {
                    names.push_back(std::filesystem::path(play->soundItem->res.text()).stem());
                    next_ = count + 1;
                }
        return names;
    }

private:
    static constexpr unsigned mostMissed = 16; // in a row, that were over already
    game::SoundBase::Key next_ = 1;            // plays are counted in the lower half of their keys
};
