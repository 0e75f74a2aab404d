// For developers: which textures and components each module uses, in one JSON file a module. Off unless somebody
// switches it on.
#pragma once

#include "runtime/io/File.h"
#include "utils/ModuleFilter.h"

namespace game {

class Statistician
{
public:
    static inline bool run = false;
    static inline rt::File projectDir; // the files go into its folder logs/statistic
    static inline ModuleFilter filter{.mode = ModuleFilter::WHITE_LIST, .modules = {}};

    enum Type
    {
        TEXTURE,
        COMPONENT
    };
    static void addStatistic(std::string_view module, Type type, std::string_view key);
};

} // namespace game
