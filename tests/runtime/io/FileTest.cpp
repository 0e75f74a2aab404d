// Which places a name leads to, and what may be done there.
#include "runtime/io/File.h"

#include "Folders.h"
#include "runtime/io/FileStream.h"
#include "runtime/io/Zip.h"

#include <sys/resource.h>
#include <sys/stat.h>

using namespace rt;
namespace fs = std::filesystem;

TEST(File, NamesFromOutsideStayInside)
{
    const Folders folders;
    const struct
    {
        std::string_view name;
        const char* leadsTo; // none: to no file
    } cases[] = {
        {"pic.png", "pic.png"},
        {"res/public/武将.obj", "res/public/武将.obj"},
        {"res//./a", "res/a"},
        {"res/folder/", "res/folder"},
        {"wait..png", "wait..png"},
        {"...", "..."},
        {"", nullptr},
        {".", nullptr},
        {"./", nullptr},
        {"..", nullptr},
        {"../settings", nullptr},
        {"res/../../settings", nullptr},
        {"res/..", nullptr},
        {"/etc/passwd", nullptr},
        {"//etc/passwd", nullptr},
        {"file:///etc/passwd", nullptr},
        {"C:file", nullptr},
        {"res\\..\\..\\settings", nullptr},
        {"line\nbreak", nullptr},
        {"end\x7F", nullptr},
        {std::string_view("pic\0.png", 8), nullptr},
    };
    const File storage = File::storage();
    for (const auto& [name, leadsTo] : cases) {
        SCOPED_TRACE(name);
        const File file = storage.inside(name);
        EXPECT_EQ(file.path(), leadsTo ? storage.path() + "/" + leadsTo : "");
        if (name.empty() || name.find('\0') != name.npos) continue;

        // The same name on a member of an archive.
        const Zip zip(Zip::pack({{std::string(name), {}}}));
        EXPECT_EQ(storage.inside(zip.entries()[0].name), file);
    }
    EXPECT_FALSE(File().inside("a"));
}

TEST(File, ThePathsOfTheProgramLeadIntoTheRootsOnly)
{
    const Folders folders;
    const File storage = File::storage(), application = File::application();
    const File file = storage.resolve("quelmar/a b%20c.txt");
    EXPECT_EQ(file.path(), storage.path() + "/quelmar/a b%20c.txt");
    EXPECT_EQ(application.resolve(file.path()), file);
    EXPECT_EQ(application.resolve(file.address()), file);
    EXPECT_EQ(storage.resolve(""), storage);
    EXPECT_EQ(storage.resolve("../documents/a"), File::documents().inside("a"));

    EXPECT_FALSE(storage.resolve("../settings"));
    EXPECT_FALSE(storage.resolve(File::beside("secrets").path()));
    EXPECT_FALSE(storage.resolve(storage.path() + "-other/a"));
    EXPECT_FALSE(storage.resolve("/etc/passwd"));
    EXPECT_FALSE(storage.resolve("file:///etc/passwd"));
    EXPECT_FALSE(storage.parent());
    EXPECT_EQ(file.parent().parent(), storage);
    EXPECT_EQ(file.name(), "a b%20c.txt");
}

TEST(File, WholeFilesAndFolders)
{
    const Folders folders;
    const File folder = File::storage().inside("one/two"), file = folder.inside("b");
    EXPECT_FALSE(file.exists());
    EXPECT_FALSE(file.read());
    EXPECT_TRUE(file.write(bytesOf("old content")));
    EXPECT_TRUE(file.write(bytesOf("new")));
    EXPECT_EQ(textIn(file), "new");
    EXPECT_EQ(file.size(), 3);
    EXPECT_FALSE(folder.inside("B").exists());
    EXPECT_TRUE(folder.inside("a").write({}));
    EXPECT_EQ(textIn(folder.inside("a")), "");
    EXPECT_TRUE(folder.inside("c/d").makeFolders());
    EXPECT_TRUE(folder.isFolder());
    EXPECT_EQ(folder.children(), (std::vector{folder.inside("a"), file, folder.inside("c")}));

    EXPECT_FALSE(folder.read());
    EXPECT_FALSE(folder.write(bytesOf("x")));
    EXPECT_FALSE(folder.remove());
    EXPECT_FALSE(file.inside("below").write(bytesOf("x")));
    EXPECT_EQ(folder.children().size(), 3); // what failed left nothing behind
    EXPECT_TRUE(file.remove());
    EXPECT_TRUE(file.remove());
    EXPECT_FALSE(file.exists());

    EXPECT_TRUE(File::beside("settings").write(bytesOf("x"), File::Safety::durable));
    struct stat about;
    ASSERT_EQ(stat(File::beside("settings").path().c_str(), &about), 0);
    EXPECT_EQ(about.st_mode & 0777, 0600);
}

TEST(File, WhatIsShippedIsReadOnly)
{
    const Folders folders;
    folders.put("app/res/pack0", "shipped");
    const File shipped = File::application().inside("res/pack0");
    EXPECT_EQ(textIn(shipped), "shipped");
    EXPECT_FALSE(shipped.write(bytesOf("x")));
    EXPECT_FALSE(shipped.remove());
    EXPECT_FALSE(File::application().removeTree());
    EXPECT_FALSE(File::application().inside("new").makeFolders());
    for (const auto mode : {FileStream::Mode::write, FileStream::Mode::update, FileStream::Mode::append})
        EXPECT_THROW(FileStream(shipped, mode), Error);
    EXPECT_EQ(textIn(shipped), "shipped");
}

TEST(File, RemovingATreeLeavesWhatItsLinksLeadTo)
{
    const Folders folders;
    folders.put("elsewhere/precious", "kept");
    folders.put("data/storage/tree/deep/file", "x");
    fs::create_directory_symlink(folders.path / "elsewhere", folders.path / "data/storage/tree/deep/link");
    fs::create_directory_symlink(folders.path / "elsewhere", folders.path / "data/storage/link");

    EXPECT_TRUE(File::storage().inside("tree").removeTree());
    EXPECT_TRUE(File::storage().inside("link").removeTree());
    EXPECT_TRUE(File::storage().children().empty());
    EXPECT_TRUE(fs::exists(folders.path / "elsewhere/precious"));
}

TEST(File, AFullDiskLeavesTheOldContent)
{
    const Folders folders;
    const File file = File::storage().inside("resList.obj");
    ASSERT_TRUE(file.write(bytesOf("old")));
    signal(SIGXFSZ, SIG_IGN);
    rlimit limit{1000, RLIM_INFINITY};
    ASSERT_EQ(setrlimit(RLIMIT_FSIZE, &limit), 0);
    EXPECT_FALSE(file.write(Bytes(2000)));
    limit.rlim_cur = RLIM_INFINITY;
    setrlimit(RLIMIT_FSIZE, &limit);
    EXPECT_EQ(textIn(file), "old");
    EXPECT_EQ(std::distance(fs::directory_iterator(folders.path / "data/storage"), {}), 1);
}

TEST(FileStream, ReadsAPackWhileItIsWritten)
{
    const Folders folders;
    const File pack = File::storage().inside("dats/saved.dat");
    FileStream writer(pack, FileStream::Mode::update);
    writer.writeText("Lü");
    const Value hero = record({{"name", "Lu"}, {"lv", 3}});
    writer.writeValue(hero);
    const auto end = writer.position();
    writer.writeText("tail");

    FileStream reader(pack, FileStream::Mode::read);
    EXPECT_EQ(reader.readText(3), "Lü");
    EXPECT_TRUE(deepEquals(reader.readValue(), hero));
    EXPECT_EQ(reader.position(), end);
    EXPECT_THROW(reader.readBytes(5), Error);
    EXPECT_THROW(reader.readBytes(std::uint64_t(1) << 62), Error);
    EXPECT_EQ(reader.readText(4), "tail");
    EXPECT_THROW(reader.readValue(), Error);

    writer.setPosition(end);
    writer.writeText("T");
    reader.setPosition(end);
    EXPECT_EQ(reader.readText(4), "Tail");
    writer.close();
    EXPECT_THROW(writer.writeText("x"), Error);

    FileStream(pack, FileStream::Mode::append).writeText("+");
    EXPECT_EQ(FileStream(pack, FileStream::Mode::update).size(), end + 5); // opening it again keeps the content
    EXPECT_THROW(FileStream(pack.parent(), FileStream::Mode::read), Error);
    EXPECT_THROW(FileStream(File(), FileStream::Mode::update), Error);
}

TEST(FileStream, NewContentCountsOnceItIsClosed)
{
    const Folders folders;
    const File file = File::storage().inside("a");
    ASSERT_TRUE(file.write(bytesOf("old")));
    FileStream(file, FileStream::Mode::write).writeText("dropped");
    EXPECT_EQ(textIn(file), "old");
    FileStream stream(file, FileStream::Mode::write);
    stream.writeText("new");
    ASSERT_TRUE(file.write(bytesOf("in between")));
    stream.close();
    EXPECT_EQ(textIn(file), "new");
}
