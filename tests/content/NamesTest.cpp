// What the client asks for by a name written in its source is there: texts, tables, pictures, clips, sounds and
// effects.
#include "content/effect/Effect.h"
#include "content/features/features.h"
#include "runtime/value/Json.h"

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {

using Names = std::set<std::string, std::less<>>;

const content::Tables& tables()
{
    static const auto all = content::makeTables(content::allFeatures(), "content/words");
    return all;
}

Names keysOf(const rt::Value& record)
{
    Names names;
    for (const auto& [key, value] : record.entries())
        names.insert(key.text());
    return names;
}

Names texts() { return keysOf(tables().at("language")); }

// Those that are made from all the others have no rows of their own.
Names configurations()
{
    Names names{"allcfginfo", "resList", "fullCheckList", "modrescheck", "resourceZip", "textureSetInfo", "resDigests"};
    for (const auto& [name, table] : tables())
        names.insert(name);
    return names;
}

Names pictures()
{
    Names names;
    for (const auto* feature : content::allFeatures()) {
        for (const auto& picture : feature->pictures ? feature->pictures() : std::vector<content::Picture>())
            names.insert(picture.name);
        if (feature->plans) names.merge(keysOf(feature->plans()));
    }
    return names;
}

Names clips()
{
    Names names;
    for (const auto* feature : content::allFeatures())
        for (const auto& clip : feature->clips ? feature->clips() : std::vector<content::Clip>())
            names.insert(clip.name);
    return names;
}

Names sounds()
{
    Names names;
    for (const auto& [kind, rows] : tables().at("fightSoundEffect").entries())
        names.merge(keysOf(rows));
    return names;
}

Names prices() { return keysOf(tables().at("consumeCon")); }

struct Kind
{
    const char* calls; // what takes such a name first
    Names (*made)();
    std::size_t fewest; // so that a renamed function shows
    const char* needed; // for the name to be there
};
const Kind kinds[] = {
    {"getLanguage|say|sayNum|Wording", &texts, 25, "a text in content/words/FEATURE.txt"},
    {"refuseAloud", &texts, 20, "a text in content/words/FEATURE.txt"},
    {"getConfigure|getConfigData", &configurations, 12, "a table of a feature in content/features/"},
    {"QmImage::borrow|getQmImage|setTextureName|image|makeImage", &pictures, 60,
     "a picture of a feature in content/features/"},
    {"sheet\\.costOf", &prices, 1, "a row of the table consumeCon in content/features/"},
    {"playAni|resetAniMovie|AniMovie::borrow", &clips, 1, "a clip of a feature in content/features/"},
    {"PlayBgm|PlaySound|playSound", &sounds, 1, "a sound of a feature in content/features/"},
};

std::string source()
{
    std::string all;
    for (const char* folder : {"src", "localserver"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().extension() == ".cpp") {
                std::ifstream file(entry.path());
                all.append(std::istreambuf_iterator<char>(file), {});
            }
    return all;
}

} // namespace

TEST(Names, OfTheSourceAreInTheContent)
{
    const std::string code = source();
    const std::regex name("\"(?:res/)?([A-Za-z0-9_./]+)\""); // the folder that every path may begin with
    for (const auto& kind : kinds) {
        const Names made = kind.made();
        std::size_t count = 0;
        const std::regex call("\\b(?:" + std::string(kind.calls) + ")\\(([^;(),]*)");
        for (std::sregex_iterator each(code.begin(), code.end(), call), end; each != end; ++each) {
            const std::string inside = (*each)[1];
            for (std::sregex_iterator text(inside.begin(), inside.end(), name); text != end; ++text, ++count)
                EXPECT_TRUE(made.contains((*text)[1].str())) << each->str() << "…) needs " << kind.needed;
        }
        EXPECT_GE(count, kind.fewest) << kind.calls;
    }
}

TEST(Names, OfRefusalsAreInTheContent)
{
    const std::string code = source();
    const Names made = texts();
    for (auto at = code.find("\"refusal_"); at != code.npos; at = code.find("\"refusal_", at + 1)) {
        const std::string key = code.substr(at + 1, code.find('"', at + 1) - at - 1);
        EXPECT_TRUE(key == "refusal_" || made.contains(key)) << key << " needs a text in content/words/FEATURE.txt";
    }
}

// The client puts these names together, and has nothing to fall back on.
TEST(Names, ThatReviewServersAskForAreInTheContent)
{
    const std::string code = source();
    const auto begin = code.find("On review servers these animations");
    ASSERT_NE(begin, code.npos);
    const std::string replaced = code.substr(begin, code.find("};", begin) - begin);
    const Names films = clips();
    for (const std::string& film : films) {
        const bool isReplaced = replaced.find('"' + film + '"') != replaced.npos;
        EXPECT_TRUE(!isReplaced || films.contains("replace_" + film)) << film;
    }

    const Names painted = pictures();
    EXPECT_TRUE(painted.contains("textures/other/replace_back.png"));
    const std::string pattern = "textures/patterns/patterns";
    for (const std::string& picture : painted) {
        if (!picture.starts_with(pattern)) continue;
        EXPECT_TRUE(painted.contains("textures/patterns/replace_patterns" + picture.substr(pattern.size()))) << picture;
    }
}

// Of two pictures with one name the later would win without a word.
TEST(Names, OfPicturesAreEachGivenOnce)
{
    std::map<std::string, std::string> painters;
    for (const auto* feature : content::allFeatures())
        for (const auto& picture : feature->pictures ? feature->pictures() : std::vector<content::Picture>()) {
            const auto [first, isNew] = painters.emplace(picture.name, feature->name);
            EXPECT_TRUE(isNew) << picture.name << " is painted by " << first->second << " and by " << feature->name;
        }
}

// They travel in records and tables, so they are known by their form.
TEST(Names, OfEffectsAreInTheContent)
{
    Names made;
    for (const auto* feature : content::allFeatures())
        for (const auto& effect : feature->effects ? feature->effects() : std::vector<content::effect::Effect>())
            made.insert(effect.name);
    std::string all = source();
    for (const auto& [name, table] : tables())
        all += rt::json::write(table);
    const std::regex name("\"(qmlz[0-9]+)\"");
    for (std::sregex_iterator each(all.begin(), all.end(), name), end; each != end; ++each)
        EXPECT_TRUE(made.contains((*each)[1].str())) << each->str();
}
