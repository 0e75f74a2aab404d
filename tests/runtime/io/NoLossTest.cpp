// What is on the disk after the program ended in any way, and while it still writes.
#include "Folders.h"
#include "runtime/app/Driver.h"
#include "runtime/io/LocalStore.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Random.h"

#include <csignal>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace rt;

namespace {

// Runs in a process of its own, which may be killed.
template <class Work>
pid_t start(Work work)
{
    const pid_t child = fork();
    if (child) return child;
    guarded("child", work);
    _exit(1);
}

void fillWith(const Value& record, int number) { record.set("numbers", array(std::vector<Value>(20000, number))); }

bool isWhole(const File& file)
{
    const auto bytes = file.read();
    if (!bytes) return false;
    const Value numbers = amf3::decode(*bytes)["numbers"];
    return numbers.size() == 20000 && deepEquals(numbers, array(std::vector<Value>(20000, numbers[0])));
}

} // namespace

TEST(NoLoss, AFileIsWholeWheneverTheProgramIsKilled)
{
    const Folders folders;
    const File settings = File::beside("kiv.settings"), index = File::storage().inside("res/resList.obj"),
               cache = File::storage().inside("buff.obj");
    for (int round = 0; round < 60; ++round) {
        int all[2]; // tells when the child has written each file once
        ASSERT_EQ(pipe(all), 0);
        const pid_t child = start([&] {
            const auto store = LocalStore::open("kiv");
            for (int number = round * 1000;; ++number) {
                fillWith(store->data, number);
                const Bytes bytes = amf3::encode(store->data);
                index.write(bytes);
                cache.writeLater(bytes);
                store->flush();
                if (number > round * 1000) continue;
                File::finishWrites();
                if (write(all[1], "", 1) != 1) return;
            }
        });
        close(all[1]);
        char one;
        ASSERT_EQ(read(all[0], &one, 1), 1);
        close(all[0]);
        std::this_thread::sleep_for(std::chrono::microseconds(randomIndex(10000)));
        kill(child, SIGKILL);
        int status = 0;
        ASSERT_EQ(waitpid(child, &status, 0), child);
        ASSERT_TRUE(WIFSIGNALED(status));

        for (const File& file : {settings, index, cache})
            ASSERT_TRUE(isWhole(file)) << file.name() << " in round " << round;
        EXPECT_GE(amf3::decode(*settings.read())["numbers"][0].number(), round * 1000);
    }
    EXPECT_EQ(File::storage().children().size(), 2);
    EXPECT_LE(std::distance(std::filesystem::directory_iterator(File::storage().path()), {}),
              4); // no heap of leftovers
}

TEST(NoLoss, ToldToEndTheProgramWritesWhatWasNeverFlushed)
{
    const Folders folders;
    const File ready = File::storage().inside("ready"), last = File::storage().inside("last");
    const pid_t child = start([&] {
        const auto store = LocalStore::open("kiv");
        App::instance().addEventListener(App::exiting, handler(&App::instance(), [last, store] {
                                             store->data.set("goodbye", true);
                                             last.writeLater({'x'});
                                         }));
        App::instance().addEventListener(App::frame, handler(&App::instance(), [ready, store] {
                                             store->data.set("volume", 7);
                                             ready.write({});
                                         }));
        _exit(App::instance().run());
    });
    while (!ready.exists())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    kill(child, SIGTERM);
    int status = 0;
    ASSERT_EQ(waitpid(child, &status, 0), child);
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0);
    const LocalStore store(File::beside("kiv.settings"));
    EXPECT_EQ(store.data["volume"], 7);
    EXPECT_EQ(store.data["goodbye"], true);
    EXPECT_EQ(textIn(last), "x");
}

TEST(NoLoss, LaterWritesKeepTheirOrderAndHoldUpWhoeverNeedsThem)
{
    const Folders folders;
    Driver driver;
    const File file = File::storage().inside("folder/a");
    std::string told;
    const auto tell = [&](char name) {
        return handler(&App::instance(), [&told, name](bool written) { told += {name, written ? '+' : '-'}; });
    };
    file.writeLater(Bytes(5'000'000, 'x'), tell('1'));
    file.writeLater({'o', 'n', 'e'}, tell('2'));
    File::application().inside("a").writeLater({'x'}, tell('3'));
    EXPECT_EQ(textIn(file), "one");
    EXPECT_EQ(told, "");
    driver.step();
    EXPECT_EQ(told, "1+2+3-");

    file.writeLater({'t', 'w', 'o'});
    EXPECT_TRUE(file.write(bytesOf("three")));
    file.writeLater({'f', 'o', 'u', 'r'});
    EXPECT_TRUE(file.parent().removeTree());
    File::finishWrites();
    EXPECT_FALSE(file.exists());
}
