// The configurations that are made from everything else, and every configuration's version.
#pragma once

#include "content/make/Game.h"
#include "utils/resource/ResourceEntry.h"

namespace content {

// One state of the game that the servers can hand out.
struct Edition
{
    struct Resource
    {
        rt::Bytes delivered; // as it travels and is stored
        game::MasterEntry entry;
    };
    int number = 0;
    Tables tables, traditional;                // with their versions
    std::map<std::string, Resource> resources; // by path
    std::map<std::string, rt::Bytes> archives; // by name
};

// A table or resource that is as before keeps the version it had. A version says which bytes it stands for, and a later
// edition's is always higher, so a copy that an old build left on a machine is never taken for a new one.
Edition makeEdition(const Game& game, int number, std::string_view secretKey, const Edition* before = nullptr);

std::string keyOf(std::string_view path); // of one of the game's files

bool isLater(const Game& game, std::string_view path); // whether it waits on the servers until a screen opens

} // namespace content
