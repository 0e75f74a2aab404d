// Who hears a notice, and when; and the pools of short-lived records.
#include "utils/Notice.h"

#include "runtime/value/Convert.h"
#include "utils/ObjectPool.h"

using namespace game;
using rt::Value;

namespace {

struct Listener : rt::Counted
{
    Listener(std::string& diary, std::string name) : diary(diary), name(std::move(name)) {}
    void hear(const rt::Key& notice, const Value& data)
    {
        diary += rt::textOf(name, ":", notice.text(), "=", data, " ");
        if (work) work();
    }
    Notice::Listener handler() { return rt::handler(this, &Listener::hear); }

    std::string& diary;
    const std::string name;
    std::function<void()> work;
};

} // namespace

TEST(Notice, ReachesListenersByPriority)
{
    std::string diary;
    const auto low = rt::make<Listener>(diary, "low"), high = rt::make<Listener>(diary, "high"),
               usual = rt::make<Listener>(diary, "usual");
    EXPECT_FALSE(Notice::dispatchEvent("N"));
    EXPECT_TRUE(Notice::addEventListener("M", "N", low->handler(), 9));
    EXPECT_TRUE(Notice::addEventListener("M", "N", usual->handler()));
    EXPECT_TRUE(Notice::addEventListener("M", "N", high->handler(), 5));
    EXPECT_TRUE(Notice::addEventListener("Other", "N", low->handler(), -10)); // the same one, elsewhere now
    for (const auto& [module, notice] : {std::pair("", "N"), std::pair("M", "")})
        EXPECT_FALSE(Notice::addEventListener(module, notice, low->handler()));
    EXPECT_FALSE(Notice::addEventListener("M", "N", {}));
    EXPECT_TRUE(Notice::dispatchEvent("N", 7));
    EXPECT_EQ(std::exchange(diary, {}), "high:N=7 usual:N=7 low:N=7 ");

    EXPECT_TRUE(Notice::removeEventListener("whoever", "N", low->handler()));
    EXPECT_FALSE(Notice::removeEventListener("M", "N", low->handler()));
    EXPECT_FALSE(Notice::hasEventListener("N", low->handler()));
    Notice::removeEventListener("M", "N", high->handler());
    Notice::removeEventListener("M", "N", usual->handler());
    EXPECT_FALSE(Notice::dispatchEvent("N"));
    EXPECT_EQ(diary, "");
}

TEST(Notice, ListenersMayChangeTheListWhileItIsCalled)
{
    std::string diary;
    const auto first = rt::make<Listener>(diary, "first"), removed = rt::make<Listener>(diary, "removed"),
               added = rt::make<Listener>(diary, "added"), last = rt::make<Listener>(diary, "last");
    first->work = [&] {
        Notice::removeEventListener("M", "N", removed->handler());
        Notice::addEventListener("M", "N", added->handler());
        Notice::dispatchEvent("Inner");
        throw rt::Error("the others still hear it");
    };
    for (const auto& one : {first, removed, last})
        Notice::addEventListener("M", "N", one->handler());
    Notice::addEventListener("M", "Inner", last->handler());
    Notice::dispatchEvent("N", 1);
    EXPECT_EQ(std::exchange(diary, {}), "first:N=1 last:Inner=undefined last:N=1 ");
    Notice::dispatchEvent("N", 2);
    EXPECT_EQ(diary, "first:N=2 last:Inner=undefined last:N=2 added:N=2 ");
}

TEST(ObjectPool, HandsOutOnlyWhatIsEmptyAndFree)
{
    Value record = ObjectPool::getObject("M");
    const void* same = record.identity();
    record.set("a", 1);
    ObjectPool::disObject("M", std::move(record));
    record = ObjectPool::getItem();
    EXPECT_EQ(record.identity(), same);
    EXPECT_EQ(record.size(), 0);

    const Value kept = record; // somebody's data by now
    kept.set("a", 1);
    ObjectPool::returnItem(std::move(record));
    EXPECT_EQ(kept["a"], 1);
    EXPECT_NE(ObjectPool::getItem().identity(), same);
    EXPECT_EQ(ObjectPool::objCreateNum(), 2);

    Value array = ArrayPool::getItem();
    array.push(1);
    EXPECT_THROW(ObjectPool::disObject("M", Value(array)), rt::Error);
    EXPECT_EQ(array.size(), 1);
    ArrayPool::returnItem(std::move(array));
    EXPECT_EQ(ArrayPool::getObject("M").size(), 0);
    EXPECT_EQ(ArrayPool::objCreateNum(), 1);
    ObjectPool::returnItem({});
    ArrayPool::returnItem({});
}
