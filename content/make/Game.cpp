/*
 * Collects what the features declare and makes one game of it in memory: tables, files, shipped
 * files and modules. Tables are joined and checked first. Then one pass over the features sorts
 * their pictures, sounds, fonts and effects into lists, and the lists are drawn or encoded once
 * the pass is over. A following edition starts from a copy of a finished game and replaces just
 * the tables and pictures that its changes name.
 */
#include "content/make/Game.h"

#include "content/effect/Effect.h"
#include "content/make/Atlas.h"
#include "content/make/Checks.h"
#include "content/make/Clips.h"
#include "content/make/Fonts.h"
#include "content/make/Parallel.h"
#include "content/make/Sounds.h"
#include "content/make/Traditional.h"
#include "content/make/Words.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Merge.h"
#include "utils/resource/ResourceKey.h"

namespace content {

namespace {

// Throws instead of replacing, so two features cannot silently claim the same path.
void addOnce(auto& all, const auto& key, auto value)
{
    if (!all.emplace(key, std::move(value)).second) throw rt::Error("made twice: " + std::string(key));
}

// Goes down into records that both sides have, and throws where they meet in anything else. {a:
// {x: 1}} joined with {a: {y: 2}} gives {a: {x: 1, y: 2}}; a further {a: {x: 3}} throws, naming
// the row x under "a". It relies on a copied Value still referring to the same record: that is how
// writing to "held" changes the table.
void join(const rt::Value& table, const std::string& name, const rt::Value& rows)
{
    for (const auto& [key, row] : rows.entries()) {
        const rt::Value held = table[key];
        if (held.isRecord() && row.isRecord())
            join(held, name + "." + key.text(), row);
        else if (held.isUndefined())
            table.set(key, row);
        else
            throw rt::Error(name + " has two rows " + key.text());
    }
}

// Pictures with files of their own, drawn side by side.
void addPictures(Game& game, const std::vector<Cached<Picture>>& pictures, std::string_view seed)
{
    // Sized beforehand, so that each worker fills its own slot. The maps of the game are filled in
    // the loop after it, on one thread and in the order of the list.
    std::vector<Pictures> drawn(pictures.size());
    inParallel(pictures.size(),
               [&](std::size_t i) { drawn[i] = content::pictures(pictures[i].row, seed, pictures[i].cache); });
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const auto& name = pictures[i].row.name;
        if (pictures[i].row.look.shipped)
            addOnce(game.shipped, name, std::move(drawn[i].simplified));
        else
            addOnce(game.files, name, File{std::move(drawn[i].simplified)});
        if (!pictures[i].row.look.shipped && !drawn[i].traditional.empty())
            addOnce(game.files, traditionalPath(name), File{std::move(drawn[i].traditional)});
    }
}

} // namespace

// "pages/page.css" gets the public directory in front, while a path that begins with "res/" stays
// as it is.
std::string placeOf(std::string_view path)
{
    return rt::textOf(path.starts_with("res/") ? "" : game::publicDirectory, path);
}

Tables makeTables(const std::vector<const Feature*>& features, const std::string& wordsFolder)
{
    Tables tables;
    const auto add = [&](std::string_view name, const rt::Value& rows) {
        const std::string key(name);
        // The first rows for a name find an empty record to join, so a feature need not know
        // whether another has begun the table.
        join(tables.try_emplace(key, rt::record()).first->second, key, rows);
    };
    for (const auto* feature : features) {
        for (const auto& table : feature->tables)
            add(table.name, table.rows());
        if (feature->sounds) add("fightSoundEffect", soundRows(feature->sounds()));
        add("language", readWords(wordsFolder, feature->name));
    }
    // Checked after the last feature has been joined, because the rows of one table may be spread
    // over several features. What concerns several tables at once comes after that.
    for (const auto& [name, table] : tables)
        checkTable(name, table);
    checkTogether(tables);
    return tables;
}

Game makeGame(const std::vector<const Feature*>& features, const std::string& wordsFolder, const CacheOf& cacheOf)
{
    Game game;
    game.tables = makeTables(features, wordsFolder);
    std::vector<Cached<Picture>> files;
    std::vector<Atlas> atlases;
    std::vector<Font> fonts;
    std::vector<Cached<Sound>> sounds;
    std::vector<effect::Effect> effects;
    const auto plans = rt::record();
    for (const auto* feature : features) {
        // The feature's cache goes along with its pictures and sounds, because they are made after
        // this loop, when the feature is no longer at hand.
        const auto cache = cacheOf(*feature);
        std::ranges::copy(feature->modules, std::back_inserter(game.modules));
        if (feature->plans) join(plans, "the plans", feature->plans());
        if (feature->files) {
            for (auto& [path, file] : cache.getFiles(feature->files)) {
                if (path.ends_with(".mp4")) // films are looked for by their plain names
                    addOnce(game.shipped, path, std::move(file.bytes));
                else
                    addOnce(game.files, path, std::move(file));
            }
        }
        for (auto& [path, file] : clipFiles(*feature))
            addOnce(game.files, path, std::move(file));
        if (feature->effects) std::ranges::move(feature->effects(), std::back_inserter(effects));
        if (feature->fonts) std::ranges::move(feature->fonts(), std::back_inserter(fonts));
        if (feature->sounds) {
            for (auto& row : feature->sounds())
                sounds.push_back({std::move(row), cache});
        }
        if (!feature->pictures) continue;
        // Gathers the feature's small pictures under its name. Pictures with files of their own go
        // to another list, and a painting gets an atlas to itself.
        Atlas atlas{std::string(feature->name), {}, cache};
        for (auto& row : feature->pictures()) {
            if (row.isFile())
                files.push_back({std::move(row), cache});
            else if (row.look.painting)
                atlases.push_back({row.name, {row}, cache});
            else
                atlas.regions.push_back(std::move(row));
        }
        // A feature whose pictures are all files or paintings leaves no empty atlas behind.
        if (!atlas.regions.empty()) atlases.push_back(std::move(atlas));
    }

    addPictures(game, files, "");
    game.tables.emplace("textureSetInfo", addAtlases(game.files, std::move(atlases)));
    game.files.emplace(imagePlanPath, File{rt::amf3::encode(plans), true});
    effect::addEffects(game.files, effects);
    addFonts(game.files, fonts);
    // This table comes into being with the atlases, too late for the checks in makeTables.
    checkTable("textureSetInfo", game.tables.at("textureSetInfo"));
    addSounds(game, sounds);
    return game;
}

// The given game stays as it was, since its files are needed below for comparison.
Game makeNext(const Game& game, const std::vector<const Feature*>& features, const Changes& changes,
              const CacheOf& cacheOf)
{
    Game next = game;
    for (const auto& table : changes.tables) {
        auto& held = next.tables.at(std::string(table.name));
        // Copying the game does not copy the records inside its tables. The deep copy keeps the
        // merge from reaching into the older game.
        held = rt::merge(rt::deepCopy(held), table.rows());
        checkTable(table.name, held);
    }
    std::vector<Cached<Picture>> again;
    for (const auto* feature : features) {
        if (!feature->pictures) continue;
        for (auto& row : feature->pictures()) {
            if (std::ranges::find(changes.redrawn, row.name) == changes.redrawn.end()) continue;
            // Both forms must go first, or addOnce would throw for a path that is already there.
            next.files.erase(row.name);
            next.files.erase(traditionalPath(row.name));
            again.push_back({std::move(row), cacheOf(*feature)});
        }
    }
    // makeGame draws with an empty seed. Another seed is what lets an unchanged row come out as a
    // different picture.
    addPictures(next, again, "another edition");
    // A picture that ignores the seed would give the same bytes, and the new edition would have
    // nothing new to deliver for it.
    for (const auto& [row, cache] : again)
        if (next.files.at(row.name).bytes == game.files.at(row.name).bytes)
            throw rt::Error(row.name + " looks the same when it is drawn again");
    return next;
}

} // namespace content
