// A field that is read by a misspelt name is missing, in silence. So each name that the sources read has to be written
// somewhere in them, or to stand in the game's content. The file "optionalFields" lists the others, with the reason.
#include "runtime/value/Amf3.h"
#include "tests/client/house/Sources.h"
#include "world/utils/Config.h"

#include <set>

namespace fs = std::filesystem;
using rt::Value;

namespace {

using Names = std::set<std::string, std::less<>>;

bool isPartOfName(unsigned char letter) { return std::isalnum(letter) || letter == '_'; }

// With those of a row it is enough that one is known: "item0", "item1".
std::string_view withoutNumber(std::string_view name)
{
    return name.substr(0, name.find_last_not_of("0123456789") + 1);
}

// ["name"] and has("name") read a field. Wherever else a name stands in quotes, it may be written.
void sortNames(std::string_view line, const std::string& place, std::map<std::string, std::string>& read, Names& known)
{
    line = line.substr(0, std::min(line.find("// "), line.size()));
    for (auto begin = line.find('"'); begin != line.npos;) {
        const auto end = line.find('"', begin + 1);
        if (end == line.npos) return;
        const std::string_view name = line.substr(begin + 1, end - begin - 1), before = line.substr(0, begin),
                               after = line.substr(end + 1);
        const bool isIndex = before.ends_with('[') && after.starts_with(']') && !after.starts_with("] = ");
        if (!name.empty() && std::ranges::all_of(name, isPartOfName)) {
            if (isIndex || before.ends_with(".has("))
                read.emplace(name, place);
            else
                known.emplace(withoutNumber(name));
        }
        begin = line.find('"', end + 1);
    }
}

// --- What the content build has written as trees, in any of its forms

Value treeIn(const fs::path& file)
{
    const std::string text = textOfFile(file);
    rt::Bytes bytes(text.begin(), text.end());
    bytes = rt::attempt([&] { return rt::inflate(bytes); }, bytes);
    const auto parse = [&] { return game::world::Config::ParserStream(rt::make<rt::ByteBuffer>(bytes)); };
    const Value tree = rt::attempt(parse, {});
    return tree.isRecord() ? tree : rt::attempt([&] { return rt::amf3::decode(bytes); }, {});
}

void addFieldsOf(const Value& tree, Names& known)
{
    for (const auto& [key, member] : tree.entries()) {
        if (tree.isRecord()) known.emplace(withoutNumber(key.text()));
        addFieldsOf(member, known);
    }
}

Names fieldsOfContent()
{
    Names known;
    const std::set<fs::path> endings{"", ".aniObj", ".awp", ".cfg", ".mdata", ".obj"};
    const fs::path folder = fs::canonical("/proc/self/exe").parent_path() / "../release/data/plain";
    for (const auto& file : fs::recursive_directory_iterator(folder))
        if (file.is_regular_file() && endings.contains(file.path().extension()))
            addFieldsOf(treeIn(file.path()), known);
    return known;
}

} // namespace

TEST(House, EachFieldThatIsReadExists)
{
    std::map<std::string, std::string> read; // with a place
    Names known = fieldsOfContent();
    ASSERT_GT(known.size(), 5000u) << "the content is written in a way that this test cannot read";
    for (const char* folder : {"src", "localserver"})
        for (const auto& [path, text] : sourcesIn(folder)) {
            int number = 0;
            for (const auto& line : rt::split(text, "\n"))
                sortNames(line, rt::textOf(folder, "/", path, ":", ++number), read, known);
        }

    Names optional;
    for (const auto& line : rt::split(textOfFile("tests/localserver/optionalFields"), "\n"))
        if (!line.starts_with('#'))
            for (const auto& name : rt::split(line, " "))
                if (!name.empty()) optional.insert(name);

    for (const auto& [name, place] : read)
        if (!known.contains(withoutNumber(name)) && !optional.erase(name))
            ADD_FAILURE() << place << " reads \"" << name << "\", which nothing writes";
    for (const auto& name : optional)
        ADD_FAILURE() << name << " is no optional field any more: take it off the list";
}
