// Secrets: kept for this player on this machine, and never readable in a file.
#include "runtime/io/SecretStore.h"

#include "Folders.h"

using namespace rt;

namespace {

struct Secrets : Folders
{
    File file = File::beside("secrets"), key = File::beside("secrets.key");
    SecretStore open(std::string_view machine = "here") const { return {file, key, machine}; }
};

} // namespace

TEST(SecretStore, KeepsSecretsEncrypted)
{
    const Secrets secrets;
    SecretStore store = secrets.open();
    store.set("lu@vermilion", "old");
    store.set("lu@vermilion", "passwörd");
    store.set("", "");
    store.set("gone", "x");
    store.remove("gone");

    const SecretStore again = secrets.open();
    EXPECT_EQ(again.get("lu@vermilion"), "passwörd");
    EXPECT_EQ(again.get(""), "");
    EXPECT_FALSE(again.get("gone"));
    for (const File& file : {secrets.file, secrets.key}) {
        EXPECT_EQ(textIn(file).find("passw"), std::string::npos);
        EXPECT_EQ(textIn(file).find("vermilion"), std::string::npos);
        EXPECT_EQ(std::filesystem::status(file.path()).permissions(), std::filesystem::perms(0600));
    }
}

TEST(SecretStore, OpensOnlyWithItsKeyOnItsMachine)
{
    const Secrets secrets;
    secrets.open().set("a", "1");
    EXPECT_FALSE(secrets.open("elsewhere").get("a"));
    EXPECT_EQ(secrets.open().get("a"), "1");

    Bytes damaged = *secrets.file.read();
    damaged.back() ^= 1;
    ASSERT_TRUE(secrets.file.write(damaged));
    EXPECT_FALSE(secrets.open().get("a"));
    secrets.open().set("a", "2");
    EXPECT_EQ(secrets.open().get("a"), "2");

    // Whatever befalls one of the two files of the key, the other one mends it.
    const File copy = File::beside("secrets.key.copy");
    for (const File& file : {secrets.key, copy}) {
        const Bytes whole = *file.read();
        Bytes flipped = whole, longer = whole;
        flipped[3] ^= 1;
        longer.push_back(0);
        for (const Bytes& damage : {flipped, longer, Bytes(whole.begin(), whole.begin() + 32), Bytes(), Bytes(64)}) {
            ASSERT_TRUE(file.write(damage));
            EXPECT_EQ(secrets.open().get("a"), "2") << file.name() << damage.size();
            EXPECT_EQ(file.read(), whole);
        }
        ASSERT_TRUE(file.remove());
        EXPECT_EQ(secrets.open().get("a"), "2");
    }
    const Bytes whole = *secrets.key.read();
    ASSERT_TRUE(copy.remove() && secrets.key.write(Bytes(whole.begin(), whole.begin() + 32)));
    EXPECT_EQ(secrets.open().get("a"), "2") << "as it was stored before there was a copy";
    ASSERT_TRUE(copy.remove() && secrets.key.remove());
    EXPECT_FALSE(secrets.open().get("a"));
}

TEST(SecretStore, WithoutAKeySecretsLastForThisRun)
{
    const Secrets secrets;
    SecretStore nameless = secrets.open(""), keyless(secrets.file, File(), "here");
    for (SecretStore* store : {&nameless, &keyless}) {
        store->set("a", "1");
        EXPECT_EQ(store->get("a"), "1");
    }
    EXPECT_FALSE(secrets.file.exists());
}
