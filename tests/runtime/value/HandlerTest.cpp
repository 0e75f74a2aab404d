// Who is called, who is not any more, and what may happen meanwhile.
#include "runtime/value/Convert.h"
#include "runtime/value/Event.h"
#include "runtime/value/Pool.h"

#include <thread>

using namespace rt;

namespace {

std::string calls;

struct Listener : Counted
{
    explicit Listener(char name) : name(name) {}
    void hear(Event&) { calls += name; }
    void hearNothing() { calls += name; }
    virtual int answer(int a, int b) const { return a * 10 + b; }
    char name;
};

struct Loud : Listener
{
    using Listener::Listener;
    int answer(int a, int b) const override { return a * 100 + b; }
};

struct Widget : Counted
{
    void arm(EventDispatcher& on) { on.addEventListener("tick", handler(this, &Widget::tick)); }
    void tick() { ++ticks; }
    void clear() { ticks = 0; }
    int ticks = 0;
};

struct Leaver : Counted
{
    explicit Leaver(EventDispatcher& from) : from(from) { from.addEventListener("tick", handler(this, &Leaver::tick)); }
    ~Leaver() { from.removeEventListener("tick", handler(this, &Leaver::tick)); }
    void tick() { calls += 'L'; }
    EventDispatcher& from;
};

} // namespace

TEST(Handler, KnowsItsObjectAndDropsWhatTheTargetDoesNotTake)
{
    auto loud = make<Loud>('a');
    Handler<int(int, int, std::string)> answer = handler(loud.get(), &Listener::answer);
    EXPECT_EQ(answer(1, 2, "dropped"), 102);
    EXPECT_EQ(answer,
              (Handler<int(int, int, std::string)>(handler(static_cast<Listener*>(loud.get()), &Listener::answer))));
    EXPECT_NE(answer, (Handler<int(int, int, std::string)>(handler(make<Loud>('b').get(), &Listener::answer))));

    int seen = 0;
    Handler<int(int, int, std::string)> lambda = handler(loud.get(), [&seen](int a) { seen = a; });
    EXPECT_EQ(lambda(7, 0, ""), 0);
    EXPECT_EQ(seen, 7);
    const auto copy = lambda;
    EXPECT_EQ(copy, lambda);

    loud = nullptr;
    EXPECT_FALSE(answer);
    EXPECT_EQ(answer(1, 2, ""), 0);
    lambda(8, 0, "");
    EXPECT_EQ(seen, 7);
}

TEST(Handler, DispatchUnderFire)
{
    auto owner = std::make_unique<EventDispatcher>();
    const auto a = make<Listener>('a'), b = make<Listener>('b'), c = make<Listener>('c'), late = make<Listener>('n');
    const auto on = [&](const Ref<Listener>& who, int priority = 0) {
        owner->addEventListener("go", handler(who.get(), &Listener::hear), priority);
    };
    struct Fire : Counted
    {};
    const auto fire = make<Fire>();
    std::vector<std::string> reports;
    setReportSink([&](const Report& line) { reports.push_back(textOf(line.module, ": ", line.text)); });

    on(a);
    int depth = 0;
    owner->addEventListener("go", handler(fire.get(), [&](Event& event) {
                                calls += '(';
                                owner->removeEventListener("go", handler(b.get(), &Listener::hear));
                                on(late);
                                if (depth++ == 0)
                                    event.target->dispatchEvent(
                                        event); // the newcomer hears this one, not the outer one
                                calls += ')';
                                throw Error("broken listener");
                            }));
    on(b);
    on(c);
    on(c, 5); // twice the same: once in the list, now in front
    owner->dispatchEvent("go");
    EXPECT_EQ(calls, "ca(ca()n)");
    EXPECT_EQ(reports, (std::vector<std::string>{"go: broken listener", "go: broken listener"}));
    std::thread([] { note("Worker", "heard on standard error alone"); }).join();
    EXPECT_EQ(reports.size(), 2u) << "whoever listens is not safe from other threads";

    calls.clear();
    owner->addEventListener("end", handler(fire.get(), [&] { owner.reset(); }));
    owner->addEventListener("end", handler(a.get(), &Listener::hearNothing));
    owner->dispatchEvent("end");
    EXPECT_EQ(calls, "");
    setReportSink({});
}

TEST(Handler, StopAndGoneListeners)
{
    EventDispatcher owner;
    auto a = make<Listener>('a');
    {
        const auto leaver = make<Leaver>(owner); // removes itself in its destructor
        owner.dispatchEvent("tick");
        EXPECT_EQ(calls, "L");
    }
    EXPECT_FALSE(owner.hasEventListener("tick"));

    owner.addEventListener("tick", handler(a.get(), [](Event& event) { event.stop(); }), 1);
    owner.addEventListener("tick", handler(a.get(), &Listener::hear));
    owner.dispatchEvent("tick");
    EXPECT_EQ(calls, "L");
    EXPECT_TRUE(owner.hasEventListener("tick"));
    a = nullptr;
    EXPECT_FALSE(owner.hasEventListener("tick"));
}

TEST(Pool, GivenBackWidgetsAreSilent)
{
    Pool<Widget> pool("Widget", &Widget::clear);
    EventDispatcher clock;
    const auto widget = pool.take();
    widget->arm(clock);
    clock.dispatchEvent("tick");
    EXPECT_EQ(widget->ticks, 1);
    const Weak<Widget> before(widget);

    pool.giveBack(widget);
    clock.dispatchEvent("tick");
    EXPECT_EQ(widget->ticks, 0);
    EXPECT_FALSE(before.lock());
    EXPECT_TRUE(Weak<Widget>(widget).lock());
    pool.giveBack(nullptr);
    EXPECT_THROW(pool.giveBack(widget, "Widget is back already"), Error);

    Ref<Widget> seen;
    {
        const Borrowed<Widget> borrowed(pool, pool.take());
        seen = borrowed.ref();
    }
    EXPECT_TRUE(pool.isGivenBack(seen));
}

TEST(Ref, EmptyOnesThrow)
{
    const Ref<Listener> nobody;
    EXPECT_EQ(attempt([&] { return int(nobody->name); }, -1), -1);
    try {
        nobody->hearNothing();
        FAIL();
    } catch (const Error& error) {
        EXPECT_NE(error.text().find("Listener"), std::string::npos);
        EXPECT_NE(error.stack().find("throwEmptyRef"), std::string::npos);
    }
}
