// Commands that no window sends, and loops of them that might make something from nothing. Siege.h tells how.
#include "tests/localserver/Siege.h"

namespace {

struct Hostile : testing::TestWithParam<const char*>
{};

} // namespace

TEST_P(Hostile, CommandsDoNoHarm)
{
    Siege siege;
    siege.play(GetParam());
    std::cout << siege.accepted << " of " << siege.tried << " spoilt commands were carried out\n";
}
INSTANTIATE_TEST_SUITE_P(, Hostile, testing::Values("generals", "things", "people", "war", "rivals", "events", "loops"),
                         [](const auto& each) { return each.param; });

TEST(HostileCommands, OfOneFeatureDoNoHarmToAnother)
{
    Siege siege;
    siege.play("rich");
    siege.sendAllToEach(Siege::scripts());
}

// So that a new one is spoilt argument by argument too.
TEST(HostileCommands, EachOfTheServerStandsInAScript)
{
    auto named = Siege::namedInScripts();
    named.insert("86"); // as its events
    const auto expectNamed = [&](const std::string& name, const server::Feature& feature) {
        EXPECT_TRUE(named.contains(name))
            << name << " of " << feature.name << " needs a line in tests/localserver/sieges/";
    };
    for (const server::Feature* feature : server::allFeatures()) {
        for (const auto& [number, handler] : feature->commands)
            expectNamed(std::to_string(number), *feature);
        for (const auto& event : feature->events)
            expectNamed(std::string(event.name), *feature);
    }
}
