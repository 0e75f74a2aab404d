// Archives: made here and read back, and damaged ones refused.
#include "runtime/io/Zip.h"

#include "Folders.h"

using namespace rt;

namespace {

Bytes textBytes(std::string_view text) { return {text.begin(), text.end()}; }

void replaceAll(Bytes& bytes, std::string_view search, std::string_view replacement)
{
    for (auto at = bytes.begin(); (at = std::search(at, bytes.end(), search.begin(), search.end())) != bytes.end();)
        at = std::copy(replacement.begin(), replacement.end(), at);
}

} // namespace

TEST(Zip, GivesBackWhatWasPackedInItsOrder)
{
    const std::vector<Zip::Member> members = {
        {"res/", {}}, {"res/1a2b", Bytes(3 << 20, 7)}, {"res/武将.obj", textBytes("Lu")}, {"a", {}}};
    const Bytes archive = Zip::pack(members);
    EXPECT_EQ(archive, Zip::pack(members));

    const Zip zip(archive);
    ASSERT_EQ(zip.entries().size(), members.size());
    for (std::size_t i = 0; i < members.size(); ++i) {
        EXPECT_EQ(zip.entries()[i].name, members[i].name);
        EXPECT_EQ(zip.entries()[i].size, members[i].bytes.size());
        EXPECT_EQ(zip.read(i), members[i].bytes);
    }
    EXPECT_TRUE(zip.entries()[0].isFolder());
    EXPECT_FALSE(zip.entries()[1].isFolder());
    EXPECT_THROW(zip.read(members.size()), Error);
}

TEST(Zip, RefusesWhatIsDamagedOrTooLarge)
{
    const Bytes archive = Zip::pack({{"short", textBytes("0123456789")}, {"whole", textBytes("abc")}});

    const Folders folders;
    const File file = File::storage().inside("package.zip");
    EXPECT_THROW(Zip{file}, Error);
    ASSERT_TRUE(file.write({}));
    EXPECT_THROW(Zip{file}, Error);
    ASSERT_TRUE(file.write(archive));
    EXPECT_EQ(Zip(file).read(1), textBytes("abc"));

    EXPECT_THROW(Zip{Bytes()}, Error);
    EXPECT_THROW(Zip(textBytes("no archive")), Error);
    EXPECT_THROW(Zip(Bytes(archive.begin(), archive.end() - 30)), Error);
    EXPECT_NO_THROW(Zip(archive, 13));
    EXPECT_THROW(Zip(archive, 12), Error);

    Bytes changed = archive;
    replaceAll(changed, "0123456789", "0123456780");
    const Zip zip(changed);
    EXPECT_THROW(zip.read(0), Error);
    EXPECT_EQ(zip.read(1), textBytes("abc"));

    // The directory at the end claims another length than the data have.
    for (const char claimed : {'\x09', '\x0B'}) {
        Bytes lying = archive;
        replaceAll(lying, std::string_view("\x0A\0\0\0\x05\0", 6), std::string({claimed, 0, 0, 0, 5, 0}));
        EXPECT_THROW(Zip(lying).read(0), Error);
    }
}
