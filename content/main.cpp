// Makes everything that the game loads.
//   content OUT                            all of it; make/Publish.h says what lies where
//   content OUT --no-cache                 the same bytes, with nothing taken from earlier builds
//   content OUT --only FEATURE             only that feature's pictures, as plain files
//   content --sheet FEATURE PICTURE.png    a contact sheet of its pictures, at full and at half size; more go on
//                                          in PICTURE-2.png and so on
#include "content/features/features.h"
#include "content/make/Help.h"
#include "content/make/Publish.h"
#include "content/make/Sheet.h"

#include <cstdio>

namespace {

constexpr const char* usage = "content OUT [--no-cache | --only FEATURE] | content --sheet FEATURE PICTURE.png\n";

const content::Feature& featureNamed(std::string_view name)
{
    for (const auto* feature : content::allFeatures())
        if (feature->name == name) return *feature;
    throw rt::Error("no feature in content/features/ is called " + std::string(name));
}

void makeAll(const std::string& folder, const content::CacheOf& cacheOf)
{
    for (const auto& words : std::filesystem::directory_iterator(CONTENT_WORDS))
        if (words.exists() && words.path().extension() == ".txt")
            featureNamed(words.path().stem().string()); // else nobody reads them
    const auto keys = content::keysIn(folder);
    auto game = content::makeGame(content::allFeatures(), CONTENT_WORDS, cacheOf);
    content::addHelp(game);
    const auto next = content::makeNext(game, content::allFeatures(), content::nextEdition(), cacheOf);
    std::vector<content::Edition> editions;
    editions.push_back(content::makeEdition(game, 1, keys.secret));
    editions.push_back(content::makeEdition(next, 2, keys.secret, &editions[0]));
    content::publish(game, editions, folder);
}

} // namespace

int main(int count, char** arguments)
{
    const std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        if (words.size() == 3 && words[0] == "--sheet")
            content::writeSheet(featureNamed(words[1]), words[2]);
        else if (words.size() == 3 && words[1] == "--only")
            content::publishPlain(content::makeGame({&featureNamed(words[2])}, CONTENT_WORDS), words[0]);
        else if (words.size() == 1 && !words[0].starts_with('-'))
            makeAll(words[0], content::sharedCaches(CONTENT_OBJECTS));
        else if (words.size() == 2 && words[1] == "--no-cache")
            makeAll(words[0], content::noCache);
        else
            return std::fputs(usage, stderr), 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "content: %s\n", error.what());
        return 1;
    }
    return 0;
}
