// Whole files in their four forms, and slices of pack files.
#include "utils/filesystem/FileEditor.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"
#include "utils/filesystem/FileEditorLite.h"

using namespace game;
using rt::Value;

namespace {

Value bytes(std::string_view content)
{
    const auto view = rt::bytesOf(content);
    return rt::make<rt::ByteBuffer>(rt::Bytes(view.begin(), view.end()));
}

// As the test names it: bytes and texts as they are, trees as JSON.
std::string shown(const Value& value)
{
    if (const auto buffer = value.as<rt::ByteBuffer>()) return std::string(rt::textIn(buffer->rest()));
    return value.isText() ? rt::toText(value) : rt::json::write(value);
}

Value packsOf(std::initializer_list<int> sizes)
{
    const Value packages = rt::array();
    for (const int size : sizes)
        packages.push(rt::record({{"size", size}}));
    return rt::record({{"packages", packages}, {"newerZipNum", 1}});
}

struct Answer : rt::Counted
{
    void hear(bool written) { heard.push_back(written); }
    std::vector<bool> heard;
};

} // namespace

TEST(FileEditor, WholeFilesInFourForms)
{
    const Folders folders;
    rt::Driver driver;
    auto& editor = FileEditor::instance();
    const Value hero = rt::record({{"name", "吕布"}, {"lv", 3}});
    const std::pair<DataType, Value> forms[] = {{DataType::binary, bytes("bytes")},
                                                {DataType::object, hero},
                                                {DataType::string, "文字"},
                                                {DataType::stringObject, hero}};
    for (const auto& [type, value] : forms) {
        const auto now = rt::File::storage().inside(rt::textOf("now", type)),
                   later = rt::File::storage().inside("later");
        EXPECT_TRUE(editor.writeData(now, type, value));
        EXPECT_EQ(shown(editor.readData(now, type)), shown(value));

        const auto answer = rt::make<Answer>();
        editor.writeDataAsync(later, type, value, rt::handler(answer.get(), &Answer::hear));
        EXPECT_TRUE(answer->heard.empty());
        driver.step();
        EXPECT_EQ(answer->heard, std::vector{true});
        EXPECT_EQ(textIn(later), textIn(now));
    }

    const auto kept = rt::File::storage().inside("now2");
    for (const Value& refused : {Value(""), Value(0), Value(false), Value(nullptr)})
        EXPECT_FALSE(editor.writeData(kept, DataType::string, refused));
    EXPECT_EQ(textIn(kept), "文字");
    EXPECT_TRUE(editor.writeData(kept, DataType::binary, rt::make<rt::ByteBuffer>(rt::deflate(rt::bytesOf("文字")))));
    EXPECT_EQ(editor.readData(kept, DataType::string, true), "文字");

    // A folder cannot be written over.
    const auto answer = rt::make<Answer>();
    editor.writeDataAsync(rt::File::storage(), DataType::string, "x", rt::handler(answer.get(), &Answer::hear));
    driver.step();
    EXPECT_EQ(answer->heard, std::vector{false});
}

TEST(FileEditor, AStoredFileHidesTheShippedOne)
{
    const Folders folders;
    folders.put("app/cfgs/a", "shipped");
    EXPECT_EQ(textIn(FileEditor::getFileByPath("cfgs/a")), "shipped");
    folders.put("data/storage/cfgs/a", "stored");
    EXPECT_EQ(textIn(FileEditor::getFileByPath("cfgs/a")), "stored");
    EXPECT_EQ(FileEditor::getFileByPath("cfgs/b"), rt::File::application().inside("cfgs/b"));
    FileEditor::dltFile("cfgs");
    FileEditor::dltFile("cfgs");
    EXPECT_EQ(textIn(FileEditor::getFileByPath("cfgs/a")), "shipped");
}

TEST(FileEditor, PacksAreOneRunOfBytes)
{
    const Folders folders;
    folders.put("app/res/pack0", rt::textOf(std::string(90, '.'), "0123456789"));
    folders.put("data/storage/res/pack1", rt::textOf("abcdefghij", std::string(40, '.'))); // missing beside the program
    folders.put("app/dats/newer0.dat", "newer");
    auto& editor = FileEditor::instance();
    EXPECT_TRUE(editor.readZipData(ZipFileType::local, 0, 1, DataType::binary).isNull());
    editor.init(packsOf({100, 50}));

    const struct
    {
        ZipFileType group;
        unsigned position, length;
        const char* content;
    } cases[] = {
        {ZipFileType::local, 90, 20, "0123456789abcdefghij"},
        {ZipFileType::local, 95, 5, "56789"},
        {ZipFileType::local, 100, 3, "abc"},
        {ZipFileType::local, 145, 6, "null"},
        {ZipFileType::local, 500, 1, "null"},
        {ZipFileType::local, 500, 0, ""},
        {ZipFileType::newPlayer, 1, 3, "ewe"},
        {ZipFileType::saved, 0, 1, "null"},
    };
    for (const auto& [group, position, length, content] : cases)
        EXPECT_EQ(shown(editor.readZipData(group, position, length, DataType::binary)), content) << position;
    EXPECT_EQ(editor.readZipData(ZipFileType::local, 98, 4, DataType::string), "89ab");
    EXPECT_TRUE(editor.readZipData(ZipFileType::local, 98, 4, DataType::stringObject).isNull());
    EXPECT_TRUE(editor.readZipData(ZipFileType::local, 98, 4, DataType::binary, true).isNull());
}

TEST(FileEditor, AnObjectMayEndInTheNextPack)
{
    const Folders folders;
    const Value hero = rt::record({{"name", "吕布"}, {"lv", 3}});
    const auto content = std::string(rt::textIn(rt::amf3::encode(hero)));
    const auto half = content.size() / 2;
    folders.put("app/res/pack0", "...." + content.substr(0, half));
    folders.put("app/res/pack1", content.substr(half) + content);
    auto& editor = FileEditor::instance();
    editor.init(packsOf({int(4 + half), int(2 * content.size() - half)}));
    const auto read = [&](std::uint64_t position, std::uint64_t length) {
        return shown(editor.readZipData(ZipFileType::local, position, length, DataType::object));
    };
    EXPECT_EQ(read(4, content.size()), shown(hero));
    for (const std::uint64_t wrongLength : {1, 5000})
        EXPECT_EQ(read(4 + content.size(), wrongLength), shown(hero)); // it is read as long as it is
}

TEST(FileEditor, TheSavedPackGrows)
{
    const Folders folders;
    folders.put("data/storage/dats/saved.dat", std::string(1000, '.'));
    auto& editor = FileEditor::instance();
    editor.init(packsOf({}));
    const Value hero = rt::record({{"lv", 3}});
    const auto content = encodeData(DataType::object, hero);
    EXPECT_EQ(editor.writeZipData(content), 1000);
    EXPECT_EQ(editor.savedZipSize(), 1000 + content.size());
    EXPECT_EQ(editor.writeZipData(rt::bytesOf("abcd"), 200), 200);
    EXPECT_EQ(editor.savedZipSize(), 1000 + content.size());
    EXPECT_EQ(editor.writeZipData({}), -1);

    editor.dispose();
    EXPECT_EQ(editor.writeZipData(rt::bytesOf("x")), -1);
    editor.init(packsOf({}));
    EXPECT_EQ(editor.savedZipSize(), 1000 + content.size());
    EXPECT_EQ(shown(editor.readZipData(ZipFileType::saved, 200, 4, DataType::binary)), "abcd");
    EXPECT_EQ(shown(editor.readZipData(ZipFileType::saved, 1000, 1, DataType::object)),
              shown(hero)); // whole, however short
}

TEST(FileEditor, EachFurtherTryHasOnePackFewerOpen)
{
    const Folders folders;
    folders.put("app/res/pack0", "0");
    folders.put("app/res/pack1", "1");
    folders.put("app/dats/newer0.dat", "2");
    folders.put("data/storage/bad", "no json");
    auto& editor = FileEditor::instance();
    editor.init(packsOf({1, 1}));
    editor.readZipData(ZipFileType::local, 0, 2, DataType::binary);

    std::vector<int> openFiles;
    const auto count = [] { return int(std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {})); };
    editor.logHandler = [&](const std::string&) { openFiles.push_back(count()); };
    const int before = count();
    EXPECT_TRUE(editor.readData(rt::File::storage().inside("bad"), DataType::stringObject).isNull());
    ASSERT_EQ(openFiles.size(), 10);
    EXPECT_EQ(openFiles[0], before);
    EXPECT_EQ(openFiles[9], before - 4); // both packs, the further one and the saved one
    EXPECT_EQ(shown(editor.readZipData(ZipFileType::local, 0, 2, DataType::binary)), "01");

    openFiles.clear();
    EXPECT_TRUE(editor.readData(rt::File::storage().inside("missing"), DataType::binary).isNull());
    EXPECT_EQ(openFiles.size(), 1); // nothing to try again
}

TEST(FileEditorLite, LetsErrorsThrough)
{
    const Folders folders;
    const auto file = rt::File::storage().inside("userData/a");
    const Value hero = rt::record({{"lv", 3}});
    EXPECT_TRUE(FileEditorLite::readObject(file).isNull());
    FileEditorLite::writeObject(file, hero);
    EXPECT_EQ(shown(FileEditorLite::readObject(file)), shown(hero));
    FileEditorLite::writeObjectString(file, hero);
    EXPECT_EQ(FileEditorLite::readString(file), R"({"lv":3})");
    EXPECT_EQ(shown(FileEditorLite::readObjectString(file)), shown(hero));
    FileEditorLite::writeString(file, "");
    EXPECT_EQ(textIn(file), R"({"lv":3})");
    const auto buffer = bytes("plain").as<rt::ByteBuffer>();
    FileEditorLite::writeBinary(file, buffer);
    EXPECT_EQ(buffer->length(), 0);
    EXPECT_EQ(shown(FileEditorLite::readBinary(file)), "plain");

    EXPECT_TRUE(FileEditorLite::readObjectString(file).isNull());
    EXPECT_THROW(FileEditorLite::readObject(file), rt::Error);
    EXPECT_TRUE(FileEditorLite::readBinary(file.parent()).isNull());
    EXPECT_THROW(FileEditorLite::writeString(file.parent(), "x"), rt::Error);
}
