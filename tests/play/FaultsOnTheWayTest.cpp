// The connection drops, pushes are lost or doubled, the GPU is lost, client and server are killed. Afterwards the
// client's tree equals the server's, and nothing was paid or taken twice.
#include "localserver/Ledger.h"
#include "runtime/value/Json.h"
#include "runtime/value/Merge.h"
#include "tests/play/Play.h"
#include "tests/play/Wanderings.h"

#include <csignal>
#include <set>
#include <sys/socket.h>
#include <sys/wait.h>

using namespace wandering;
using rt::Value;

namespace {

// The program, which plays each line when it is told.
class Client
{
public:
    explicit Client(const std::string& command)
    {
        int ends[2];
        ::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
        process_ = ::fork();
        if (!process_) {
            for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
                ::dup2(ends[1], stream);
            ::execlp("sh", "sh", "-c", ("exec " + command).c_str(), nullptr);
            ::_exit(1);
        }
        ::close(ends[1]);
        answers_ = ::fdopen(ends[0], "r");
    }
    ~Client()
    {
        ::kill(process_, SIGKILL);
        ::waitpid(process_, nullptr, 0);
        std::fclose(answers_);
    }
    Client(const Client&) = delete;

    // Gives what the last one printed, and throws when one does not hold.
    std::string play(std::string_view lines)
    {
        std::string said;
        for (const std::string& line : rt::split(rt::trim(lines), "\n")) {
            const std::string sent = line + '\n';
            ::send(::fileno(answers_), sent.data(), sent.size(), MSG_NOSIGNAL);
            said.clear();
            for (auto answer = nextLine(); answer != "ok"; answer = nextLine()) {
                if (!answer || answer == "failed") throw rt::Error(line + (answer ? "\n" : " ends the game\n") + said);
                said += *answer + '\n';
            }
        }
        return said;
    }

private:
    std::optional<std::string> nextLine()
    {
        std::string line;
        for (int sign; (sign = std::fgetc(answers_)) != '\n'; line += char(sign))
            if (sign == EOF) return {};
        return line;
    }

    pid_t process_;
    std::FILE* answers_;
};

enum Victim
{
    nobody,
    connection,
    gpu,
    theClient,
    theServer,
    both
};

struct Mishap
{
    const char* fault; // of a payment
    Victim victim;     // right after it
};
constexpr Mishap mishaps[]{
    {"twice", nobody},      {"lose", connection}, {"unheard", nobody}, {"unheard", theServer},
    {"unheard", theClient}, {"twice", gpu},       {"unheard", both},   {"twice", connection},
};

std::string nameOf(const Mishap& mishap)
{
    constexpr const char* victims[]{"nobody", "the connection", "the GPU", "the client", "the server", "both"};
    return rt::textOf(mishap.fault, ", and then ", victims[mishap.victim]);
}

// Stores make the records into which they look, so an empty one is as good as none.
bool isBlank(const Value& value)
{
    for (const Value member : value.items())
        if (!isBlank(member)) return false;
    return value.isRecord() || value.isNothing();
}

// A line for each place.
std::string differencesAt(const std::string& path, const Value& held, const Value& saved)
{
    const bool isInFight = path.find(".fightDataAll.") != path.npos; // the show adds to the record of its fight
    if (isInFight && held["timeStamp"] == saved["timeStamp"]) return "";
    if (rt::deepEquals(held, saved) || (isBlank(held) && isBlank(saved))) return "";
    const auto inShort = [](const Value& value) { return rt::json::write(value.orElse(nullptr)).substr(0, 200); };
    if (!held.isRecord() || !saved.isRecord())
        return rt::textOf(path, " is ", inShort(held), ", saved ", inShort(saved), "\n");

    std::string found;
    for (const auto& [key, value] : saved.entries())
        found += differencesAt(path + "." + key.text(), held[key], value);
    for (const auto& [key, value] : held.entries())
        if (!saved.has(key)) found += differencesAt(path + "." + key.text(), value, {});
    return found;
}

struct Troubled : testing::Test
{
    void begin(const std::string& lines, const std::string& shape)
    {
        options = shape;
        rt::File::setRoots(Play::content(), game.path / "realm");
        player.emplace(game.command("-", options));
        play(lines);
    }
    std::string play(std::string_view lines) { return player->play(lines); }

    void TearDown() override
    {
        if (!HasFailure() || !player) return;
        constexpr int lastEntries = 12;
        std::cout << play("print stack") << play("print texts");
        for (const Value entry : game.log().slice(-lastEntries).items())
            std::cout << rt::json::write(entry) << '\n';
    }

    // --- Trouble

    void spoilNextPayment(const char* fault)
    {
        play(rt::textOf(R"(control {"fault": {"where": "payment", "kind": ")", fault, "\"}}"));
        readLog();
        spoiled.reset();
        repeated.clear();
    }

    void strike(Victim victim)
    {
        play(R"(control {"calm": 1})");
        readLog();
        if (victim == connection) play(control("kick"));
        if (victim == gpu) play("lose gpu\nframes 5\nshot " + (game.path / "restored.png").string());
        if (victim == theClient || victim == both) player.reset();
        if (victim == theServer || victim == both) game.server.kill();
    }

    // Without any tap but on the way back into the game.
    void recover(Victim victim)
    {
        if (victim == theServer || victim == both) {
            game.server.start();
            entriesRead = 0;
        }
        if (!player) {
            player.emplace(game.command("-", options));
            play("enter\n" + happenings);
        }
        play("frames 2\nuntil online\nframes 90");
        readLog();
    }

    // --- What has to hold

    // Each payment has a cause: the command with all that it asks for, or what the server did by itself.
    void readLog()
    {
        const Value entries = game.log();
        for (; entriesRead < entries.size(); ++entriesRead) {
            const Value entry = entries[entriesRead];
            EXPECT_FALSE(entry["what"] == "error") << rt::json::write(entry);
            if (entry["what"] == "command") lastAsk = rt::json::write(entry["ask"]);
            if (entry["what"] != "payment") continue;
            ++payments;
            const std::string of = rt::toText(entry["of"]), cause = of + (of.starts_with("command") ? lastAsk : "");
            if (cause == spoiled || cause == "login") repeated += cause;
            if (entry["isSpoiled"].truthy()) spoiled = cause;
        }
    }

    static Value savedAreas() { return server::Ledger(rt::File::beside("server1.json")).tree()["areas"]; }

    std::string savedPurse() const
    {
        const Value blocks = savedAreas()["personal" + uid];
        return rt::json::write(rt::array({blocks["9"]["gameMoney"], blocks["9"]["food"], blocks["9"]["userMoney"],
                                          blocks["3"]["props"], blocks["3"]["genPieces"]}));
    }

    // Between what the client holds and the server has saved. The server also acts by itself, so news may be on their
    // way.
    std::string differences()
    {
        std::string found;
        for (int tries = 0; tries < 3 && (tries == 0 || !found.empty()); ++tries) {
            found.clear();
            play(R"(control {"calm": 1})");
            const Value areas = savedAreas();
            for (const std::string& area : {"personal" + uid, "qmPve" + uid})
                for (const auto& [root, saved] : areas[area].entries()) {
                    const std::string path = area + "." + root.text();
                    const Value held = rt::json::parse(play("print data " + path).substr(path.size()));
                    found += differencesAt(path, held, saved);
                }
        }
        return found;
    }

    // He stands still from the spoiled payment on, so whatever is paid for the same cause is paid twice.
    void survive(Victim victim)
    {
        strike(victim);
        const std::string purse = savedPurse();
        const int paymentsBefore = payments;
        recover(victim);
        EXPECT_EQ(repeated, "");
        if (payments == paymentsBefore) {
            EXPECT_EQ(savedPurse(), purse);
        }
        EXPECT_EQ(differences(), "");
    }

    // --- Walks

    void wander(int frames) { play(rt::textOf("wander ", frames, " ", ++seed)); }

    void walkIntoTrouble(const Mishap& mishap, int mostSteps)
    {
        SCOPED_TRACE("stands still after " + nameOf(mishap));
        spoilNextPayment(mishap.fault);
        for (int steps = 0; steps < mostSteps && !spoiled; ++steps, readLog())
            wander(1);
        survive(mishap.victim);
    }

    // Also while the server is away, and while the client comes back.
    void walkThroughTrouble(const Mishap& mishap, int frames)
    {
        SCOPED_TRACE("walks on after " + nameOf(mishap));
        for (const char* fault : {mishap.fault, "drop"})
            play(rt::textOf(R"(control {"fault": {"where": "socket", "kind": ")", fault, "\"}}"));
        wander(frames);
        strike(mishap.victim);
        if (player) wander(frames / 2);
        recover(mishap.victim);
        EXPECT_EQ(differences(), "");
    }

    Play game{Play::OnFixedPorts()};
    std::optional<Client> player;
    const std::string uid = "AA1f10000001";
    std::string options, happenings;
    int seed = 0;

    int entriesRead = 0, payments = 0;
    std::string lastAsk, repeated;
    std::optional<std::string> spoiled; // the cause of that payment
};

constexpr auto purchase = "home\ntap GBtnList_shop\ntap KivMltUiItem::icon_s3001\ntap 购买\nframes 5";

using FaultsOnTheWay = Troubled;

struct FaultsOnTheWayLong : Troubled, testing::WithParamInterface<int>
{};

} // namespace

TEST_F(FaultsOnTheWay, APurchaseCountsOnceWhateverFollows)
{
    begin("enter", Play::wide);
    const auto copper = [&] { return savedAreas()["personal" + uid]["9"]["gameMoney"].number(); };
    std::set<double> prices;
    for (const Mishap& mishap : mishaps) {
        SCOPED_TRACE(nameOf(mishap));
        const double before = copper();
        spoilNextPayment(mishap.fault);
        play(purchase);
        survive(mishap.victim);
        EXPECT_TRUE(spoiled);
        prices.insert(before - copper());
    }
    EXPECT_TRUE(prices.size() == 1 && *prices.begin() > 0) << testing::PrintToString(prices);
}

TEST_F(FaultsOnTheWay, TheChecksSeeALostPushAndASecondPayment)
{
    begin("enter", Play::wide);
    const std::string purse = savedPurse();
    spoilNextPayment("lose");
    play(purchase);
    EXPECT_NE(savedPurse(), purse);
    EXPECT_NE(differences(), "");

    play(purchase);
    readLog();
    EXPECT_NE(repeated, "");
}

TEST_F(FaultsOnTheWay, AGapIsFoundBeneathALaterChange)
{
    begin("enter", Play::wide);
    spoilNextPayment("lose");
    play(control("give", R"("rewards": {"type": 9, "id": "food", "num": 1})"));
    play(control("take", R"("costs": {"type": 9, "id": "gameMoney", "num": 1})"));
    EXPECT_NE(differences(), "");
    survive(connection);
}

TEST_F(FaultsOnTheWay, AFightOutlastsItsServer)
{
    begin("enter", Play::wide);
    play(control("fight", R"("turn": 0, "city": "cC4_6")") + "\nuntil screen FightShowA\nuntil text 回合\nframes 60");
    survive(theServer);
    play("until screen FightShowA\ntap FightUI_auto\nuntil screen FightResult 9000");
}

TEST_F(FaultsOnTheWay, HeWalksThroughThem)
{
    begin(midGame(), Play::tall);
    for (const Mishap& mishap : {mishaps[1], mishaps[3], mishaps[5]})
        walkThroughTrouble(mishap, 200);
}

TEST_P(FaultsOnTheWayLong, HeWalksIntoThemAndThroughThem)
{
    constexpr int rounds = 2;
    seed = 10'000 * (GetParam() + 10 * GTEST_FLAG_GET(random_seed));
    happenings = meanwhile(company());
    begin((GetParam() < 2 ? midGame() : endGame()) + happenings, GetParam() % 2 ? Play::tall : Play::wide);
    for (int round = 0; round < rounds; ++round)
        for (const Mishap& mishap : mishaps) {
            walkIntoTrouble(mishap, 80);
            walkThroughTrouble(mishap, 500);
        }
}

INSTANTIATE_TEST_SUITE_P(, FaultsOnTheWayLong, testing::Range(0, 4));
