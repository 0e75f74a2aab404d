// All features made into what the client loads, in memory.
#pragma once

#include "content/make/Cache.h"

namespace content {

// Two resources are made from the rows of all features.
inline constexpr std::string_view scaleGridPath = "textures/textureAtlasObj/textureAtlas.obj",
                                  imagePlanPath = "textures/textureAtlasObj/textureAllCfg.obj";

struct Game
{
    Files files;                              // by path, below "res/public/" unless it begins with "res/"
    std::map<std::string, rt::Bytes> shipped; // plain files of the application folder
    std::map<std::string, rt::Value> tables;  // configurations, without their version
    std::vector<Module> modules;
};

std::string placeOf(std::string_view path); // of one of its files, from "res/" on

// What is newer in an edition than in the one before it.
struct Changes
{
    std::vector<Table> tables;             // merged into what is there
    std::vector<std::string_view> redrawn; // pictures with files of their own
};

// Without pictures, and in a moment. Rows of one table may come from several features, as long as no two say the same.
using Tables = std::map<std::string, rt::Value>;
Tables makeTables(const std::vector<const Feature*>& features, const std::string& wordsFolder);

Game makeGame(const std::vector<const Feature*>& features, const std::string& wordsFolder,
              const CacheOf& cacheOf = noCache);
Game makeNext(const Game& game, const std::vector<const Feature*>& features, const Changes& changes,
              const CacheOf& cacheOf = noCache);

} // namespace content
