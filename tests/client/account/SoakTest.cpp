// Players with a bad line, evening after evening: they log in, lose the connection and come back, while the server
// fails in any way it can. What they do is done once, and their client does not grow.
#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "tests/client/account/Client.h"
#include "tests/client/user/GameFolders.h"
#include "tests/localserver/TestClient.h"
#include "tests/localserver/TestWorld.h"
#include "utils/ApplicationState.h"

#include <malloc.h>
#include <random>

using namespace game;
using rt::Value;

namespace {

constexpr int DEED = 9001, COUNT = 9002;
const rt::Key deeds{"deeds"};

// Signals nothing itself, so Player::deed has to ask with COUNT to learn whether a deed has
// arrived.
void doDeed(server::Player& player, const Value&) { player.block(9).set(deeds, rt::toInt(player.block(9)[deeds]) + 1); }
// Sends the question's own number back with the count, which lets the client tell a fresh answer
// from a late one.
void countDeeds(server::Player& player, const Value& ask)
{
    player.signal(COUNT, rt::record({{"number", ask["number"]}, {"deeds", rt::toInt(player.block(9)[deeds])}}));
}
const server::Feature lab{.name = "lab", .commands = {{DEED, &doDeed}, {COUNT, &countDeeds}}};

struct Trouble
{
    const char *where, *kind;
};
// One entry is drawn evenly each evening, so the repeated socket drop has a chance of three in
// eleven. "9001" is DEED written as text.
constexpr Trouble troubles[] = {
    {"socket", "drop"}, {"socket", "drop"},  {"socket", "drop"}, {"socket", "silence"},
    {"9001", "drop"},   {"9001", "silence"}, {"9001", "lose"},   {"9001", "twice"},
    {"/s1/", "refuse"}, {"/s1/", "status"},  {"/s1/", "garble"},
};

struct Count final : LogicEditorBase
{
    bool exeCom(const rt::Key&, const rt::Key&, const Value& value) override
    {
        // Stores the new number and checks it against the old one in a single step. After answer
        // 4, answer 5 passes, while a second 5 fails because 5 is not less than 5.
        EXPECT_LT(std::exchange(number, rt::toInt(value["number"])), rt::toInt(value["number"])) << "told twice";
        done = rt::toInt(value[deeds]);
        return true;
    }
    int number = 0, done = 0; // of the last answer
};

// A player who does not give up.
struct Player : Client
{
    Player() { NetworkBasic::addEditor(COUNT, count); }

    // Each look at his deeds brings what is certain, whatever happens on the way.
    int look()
    {
        // The capture holds the number of the last question asked before this look. If that was 7,
        // only an answer numbered 8 or higher ends the wait, so a late answer cannot pass for the
        // present state.
        insistOn([this, last = asked] { return count->number > last; });
        return known = count->done;
    }
    void deed()
    {
        const int before = known;
        // The deed is sent again only while the count stays the same. One that arrived ends the
        // loop at before + 1; one carried out twice would give before + 2 and fail the check
        // below.
        do
            NetworkBasic::putCommand(UserData::pveKey(), DEED);
        while (look() == before);
        EXPECT_EQ(known, before + 1);
    }

    // Each try acts, waits for at most the player's patience and then recovers according to what
    // it finds: a lost connection gets time to return, and plain silence leads to putAway. A
    // refusal or a return to the main window goes straight to the next try.
    void insistOn(const std::function<bool()>& isSo)
    {
        const auto isConnected = [] { return StreamManager::instance().connected(); };
        const auto isLost = [&] { return isInGame() && !isConnected(); };
        const auto isBack = [&] { return seen.find("main window") != seen.npos; };
        for (int tries = 0; tries < 100; ++tries) {
            act();
            take();
            driver.stepUntil([&] { return isSo() || isRefused || isLost() || isBack(); }, patience);
            if (isSo()) return;
            if (isLost()) {
                pass(3000);
                driver.stepUntil(isConnected, patience);
            } else if (!isRefused && !isBack()) {
                putAway(); // for so long that the connection is closed: the server has said nothing
            }
        }
        throw rt::Error("he has given up");
    }

    void act()
    {
        if (!isInGame()) return logIn();
        // In any other status nothing is asked, and the try is spent waiting.
        if (StreamManager::instance().status() == StreamManager::STATUS_LOGIN_PLAYER)
            NetworkBasic::putCommand(UserData::pveKey(), COUNT, rt::record({{"number", ++asked}}));
    }

    void logIn()
    {
        isRefused = false;
        // Copied into the handler, so that each answer knows its own attempt. A second answer to
        // attempt 3, or one to attempt 2 that comes after it, fails the comparison with answered.
        const int attempt = ++attempts;
        const auto handler = rt::handler(this, [this, attempt](bool result, const std::string& text,
                                                               const std::string& name, const std::string& password) {
            EXPECT_GT(attempt, answered) << "answered twice";
            answered = attempt;
            isRefused = !result;
            onLogin(result, text, name, password);
        });
        Account::loginWithAccount(handler, account, "secret");
    }

    void putAway()
    {
        ApplicationState::setState(ApplicationState::DEACTIVATE);
        pass(61'000);
        ApplicationState::setState(ApplicationState::ACTIVATE);
    }

    const rt::Ref<Count> count = rt::make<Count>();
    std::string account;
    int patience = 0, attempts = 0, answered = 0, asked = 0, known = 0;
    bool isRefused = false;
};

struct Soak
{
    void play(int evenings)
    {
        for (; evenings > 0; --evenings)
            evening(int(chance() % std::size(done)));
    }

    void sitDown(int who)
    {
        player->account = nameOf(who);
        player->known = done[who];
        player->insistOn(&Client::isInGame);
        EXPECT_EQ(player->look(), done[who]);
    }

    void evening(int who)
    {
        const auto& [where, kind] = troubles[chance() % std::size(troubles)];
        const Value fault = rt::record({{"where", where}, {"kind", kind}, {"times", 1 + chance() % 2}});
        world.control(rt::record({{"fault", fault}}));
        // Under silence a longer wait brings nothing, so a short patience reaches putAway sooner.
        player->patience = kind == std::string_view("silence") ? 20 : 400;
        sitDown(who);
        player->deed();
        world.control(rt::record({{"kick", rt::record({{"uid", UserData::uid()}})}}));
        player->look(); // brings him back, and what he has missed comes by itself
        EXPECT_EQ(rt::toInt(mainBlock()[deeds]), player->known);
        player->deed();
        // This is the test's own account of the two deeds above, and sitDown holds the server's
        // count against it on the next visit.
        done[who] += 2;
        UserData::cleanUser();
    }

    static std::string nameOf(int who) { return rt::textOf("soak", who, "@example.org"); }

    // Members are destroyed in reverse order, so the player goes first, while the world he talks
    // to still exists.
    test::TestWorld world{[] {
        auto features = server::allFeatures();
        features.push_back(&lab);
        return features;
    }()};
    const GameFolders folders;
    // The fixed seed gives the same series of players and troubles in every run.
    std::mt19937 chance{1};
    int done[8] = {};
    rt::Ref<Player> player;
};

// Adds blocks that malloc has mapped separately (hblkhd) to those in its arenas (uordblks), since
// large allocations do not appear in the latter.
std::size_t memoryInUse()
{
    const auto all = mallinfo2();
    return all.uordblks + all.hblkhd;
}

} // namespace

TEST(SoakLong, LoginsDropsAndReconnects)
{
    Soak soak;
    int errors = 0;
    // The sink refers to the local errors, so it must be taken out again before the test returns.
    rt::setReportSink([&](const rt::Report& report) { errors += report.error != nullptr; });
    for (int who = 0; who < int(std::size(soak.done)); ++who)
        test::TestClient(soak.world.portOf(1)).join(Soak::nameOf(who));
    soak.player = rt::make<Player>();
    ApplicationConfigure::readServices(soak.world.state() + "/services.json");
    soak.player->findServers();

    soak.play(200);
    // Measured after 200 evenings, so that what is filled once does not count as growth. The other
    // 1800 may add less than 65536 bytes, about 36 for each evening.
    const auto before = memoryInUse();
    soak.play(1800);
    const auto after = memoryInUse();
    std::cout << "memory: " << before << " bytes after 200 rounds, " << after << " after 2000\n";
    EXPECT_LT(after, before + 64 * 1024);
    // A last visit to every player compares all eight counts with done, through the check in
    // sitDown.
    for (int who = 0; who < int(std::size(soak.done)); ++who) {
        soak.sitDown(who);
        UserData::cleanUser();
    }
    EXPECT_EQ(errors, 0);
    rt::setReportSink({});
}
