#include "basic/play/Pace.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/io/Network.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace game::play {

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds stallsAfter{3}, silentAfter{30};
constexpr int mostRounds = 20; // of questions that follow from answers, within one frame
constexpr double pauseMs = 15;

std::uint64_t answered = 0;            // of the network's orders
int stalled = 0;                       // web requests that are not waited for any more
std::optional<std::int64_t> toldUntil; // the server has been told of the time until then; none: it has its own

bool standStillUntil(const std::function<bool()>& condition, Clock::duration longest)
{
    for (const auto end = Clock::now() + longest; !condition() && Clock::now() < end;)
        if (!rt::Network::instance().hear(pauseMs)) break;
    return condition();
}

std::optional<rt::HttpReply> knock(std::string_view verbs)
{
    if (ApplicationConfigure::GET_SERVER_URLS.empty()) return {};
    const auto& servers = ApplicationConfigure::GET_SERVER_URLS.front();
    rt::HttpRequest request{.address = servers.substr(0, servers.rfind('/')) + "/control", .method = "POST"};
    request.body.assign(verbs.begin(), verbs.end());
    std::optional<rt::HttpReply> reply;
    const auto keeper = rt::make<rt::Counted>();
    rt::http(request, rt::handler(keeper.get(), [&](const rt::HttpReply& given) { reply = given; }));
    standStillUntil([&] { return reply.has_value(); }, silentAfter);
    return reply;
}

// The server has one loop. A knock may overtake a command that was sent just before it, but the second one cannot, nor
// can its answer overtake the command's.
void hearAnswers()
{
    constexpr int knocks = 2;
    auto& network = rt::Network::instance();
    for (int round = 0; round < mostRounds && network.ordersGiven() != answered; ++round) {
        answered = network.ordersGiven();
        for (int i = 0; i < knocks; ++i)
            answered += knock("{}").has_value();
        standStillUntil([] { return rt::httpCallsUnderWay() <= stalled; }, stallsAfter);
        stalled = rt::httpCallsUnderWay();
    }
    network.hear(stalled ? pauseMs : 0);
    stalled = std::min(stalled, rt::httpCallsUnderWay());
}

void tellTime()
{
    constexpr int second = 1000;
    const int passed = toldUntil ? int((rt::App::instance().now() - *toldUntil) / second) : 0;
    if (passed <= 0) return;
    *toldUntil += passed * second;
    knock(rt::textOf(R"({"clock": ")", passed, "\"}"));
}

void afterFrame(rt::Driver&)
{
    rt::Network::instance().holdNews();
    hearAnswers();
    tellTime(); // only now, or it might overtake a command
    hearAnswers();
}

} // namespace

void keepPace() { rt::Driver::setPace(rt::handler(&afterFrame)); }

// What has not come after half of the time may hang on the server's own clock, which is the real one until the dice are
// thrown.
bool waitFor(rt::Driver& driver, const std::function<bool()>& condition, int frames)
{
    for (int waited = 0; waited < frames && !condition() && driver.step(); ++waited)
        if (!toldUntil && waited > patience / 2) rt::Network::instance().hear(5 * pauseMs);
    return condition();
}

std::optional<rt::HttpReply> control(std::string_view verbs)
{
    hearAnswers();
    const auto reply = knock(verbs);
    hearAnswers();
    return reply;
}

void throwDice(int seed)
{
    const auto reply = control(rt::textOf(R"({"dice": )", seed, "}"));
    if (!reply || !reply->ok) throw rt::Error("the server throws no dice");
    rt::seedRandom(std::uint64_t(seed));
    toldUntil = rt::App::instance().now();
}

bool areDiceThrown() { return toldUntil.has_value(); }

} // namespace game::play
