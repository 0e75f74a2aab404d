// Settings: what comes back in the next run.
#include "runtime/io/LocalStore.h"

#include "Folders.h"
#include "runtime/app/Driver.h"

using namespace rt;

TEST(LocalStore, KeepsTheKindsOfItsValues)
{
    const Folders folders;
    const Ref<LocalStore> store = LocalStore::open("kiv");
    EXPECT_EQ(LocalStore::open("kiv"), store);
    const Value basic = store->data.ensure("basic");
    basic.set("number", 5);
    basic.set("text", "5");
    basic.set("flag", true);
    basic.set("null", nullptr);
    basic.set("empty", "");
    basic.set("list", array({1.5, record({{"x", -1}})}));
    basic.set("itself", basic);
    basic.set("handler", Function(handler(+[](const std::vector<Value>&) { return Value(); })));
    EXPECT_TRUE(store->flush());

    const LocalStore next(File::beside("kiv.settings"));
    const Value read = next.data["basic"];
    EXPECT_EQ(read["itself"], read);
    EXPECT_FALSE(read.has("handler"));
    EXPECT_FALSE(read.has("missing"));
    for (const Value& tree : {read, basic}) {
        tree.erase("itself");
        tree.erase("handler");
    }
    EXPECT_TRUE(deepEquals(read, basic));
    next.data.clear();
}

// The worker's answer comes when its content is long out of date.
TEST(LocalStore, WhatIsWrittenLastCounts)
{
    const Folders folders;
    Driver driver;
    const Ref<LocalStore> store = LocalStore::open("later");
    int answers = 0;
    store->data.set("volume", 1);
    store->flushLater(handler(store.get(), [&](bool written) { answers += written; }));
    store->data.set("volume", 2);
    EXPECT_TRUE(store->flush());
    driver.step();
    EXPECT_EQ(answers, 1);
    store->data.set("volume", 1);
    EXPECT_TRUE(store->flush());
    EXPECT_EQ(make<LocalStore>(File::beside("later.settings"))->data["volume"], 1);
}

TEST(LocalStore, NeverOverwritesWhatItCannotRead)
{
    const Folders folders;
    const File file = File::beside("kiv.settings");
    for (const char* damaged : {"\x0A\x0B", "\x04\x01"}) { // cut off; a number
        ASSERT_TRUE(file.write(bytesOf(damaged)));
        LocalStore store(file);
        EXPECT_EQ(store.data.size(), 0);
        EXPECT_TRUE(store.flush());
    }
    EXPECT_EQ(textIn(File::beside("kiv.settings.damaged1")), "\x0A\x0B");
    EXPECT_EQ(textIn(File::beside("kiv.settings.damaged2")), "\x04\x01");

    ASSERT_TRUE(file.remove());
    folders.put("data/kiv.settings/in the way", "");
    EXPECT_THROW(LocalStore{file}, Error);
    EXPECT_THROW(LocalStore::open("../kiv"), Error);
}
