// The base of all parsers: steps, the one end, and what is missing.
#include "runtime/app/Driver.h"
#include "runtime/scene/Container.h"
#include "runtime/scene/ParserBase.h"

using namespace rt;
using namespace rt::scene;

namespace {

// The string told collects events and resolved dependencies in the order they come, so a test can
// compare the whole course at once.
struct Parser : ParserBase
{
    explicit Parser(int steps = 1) : steps(steps)
    {
        for (const Key& type : {assetComplete, parseComplete, parseError})
            addEventListener(type, handler(this, &Parser::onEvent));
    }
    bool proceedParsing() override
    {
        // With 1 step the first call ends the work; with 3, two calls return false before that.
        if (--steps > 0) return false;
        finalizeAsset(make<Container>(), "effect");
        return true;
    }
    void onEvent(Event& event)
    {
        // The cast holds for assetComplete, so it must stay behind this check.
        if (event.type == assetComplete) told += static_cast<AssetEvent&>(event).assetType + " ";
        told += event.type.text() + " ";
    }
    void resolveDependency(ResourceDependency& dependency) override { told += "got " + dependency.id + " "; }

    int steps;
    std::string told;
};

} // namespace

TEST(SceneParser, StepsAtOnceOrEachFrame)
{
    Driver driver;
    const auto atOnce = make<Parser>();
    // A limit of 0 does all the work inside parseAsync; no frame is stepped before the check.
    atOnce->parseAsync(record(), 0);
    EXPECT_EQ(atOnce->told, "container assetComplete parseComplete ");

    const auto stepwise = make<Parser>(3);
    stepwise->parseAsync(record(), 15);
    driver.step(2);
    EXPECT_EQ(stepwise->told, "");
    driver.step(5);
    EXPECT_EQ(stepwise->told, "container assetComplete parseComplete ");
    // The count would fall below 0 if the parser were still called after its end.
    EXPECT_EQ(stepwise->steps, 0);
}

TEST(SceneParser, NothingIsDeliveredWithAHoleInIt)
{
    const auto parser = make<Parser>();
    const auto loaded = make<ResourceDependency>("a", "a.atf", Value(), parser.get());
    loaded->assets = {make<Container>()};
    parser->addDependency(loaded);
    parser->parseAsync(record(), 0);
    EXPECT_EQ(parser->told, "got a container assetComplete parseComplete ");

    const auto holed = make<Parser>();
    // This dependency has no assets. Neither resolveDependency nor proceedParsing may leave a word
    // in told, only the error.
    holed->addDependency(make<ResourceDependency>("b", "b.atf", Value(), holed.get()));
    holed->parseAsync(record(), 0);
    EXPECT_EQ(holed->told, "parseError ");
    EXPECT_TRUE(holed->parsingFailure());
    // Parsing has ended once already, so a second ending must tell nothing.
    holed->finishParsing();
    holed->dieWithError();
    EXPECT_EQ(holed->told, "parseError ");
}
