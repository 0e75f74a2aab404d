// The player's cached data: a push into a large tree that fifty stores watch, and the login of a player with a large
// realm.
#include "utils/user/UserData.h"

#include "basic/net/NetworkBasic.h"
#include "basic/usrdtsystem/base/UDtBase.h"
#include "bench/Measure.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "stream/StreamManager.h"
#include "tests/runtime/io/Folders.h"
#include "utils/configure/Configures.h"
#include <variant>

using namespace game;
using rt::Value;

namespace {

constexpr int records = 100'000, stores = 50, changes = 50, pushes = 100;

struct Store final : UDtBase
{
    void initEvtFun() override { initUDtChangedEvt(); }
    bool doUsrChangeIfRelated(const DataChange& change) override
    {
        static const rt::Key root("9"), mission("mission");
        return change.rootKey == root && change.area == UserData::personalKey() && change.value.has(mission);
    }
};

struct Screen final : rt::Counted
{
    void hear() { ++heard; }
    int heard = 0;
};

std::string nameOf(int i) { return "m" + std::to_string(i); }

// Which records the push of that number changes: others than its neighbours do.
int changedBy(int push, int change) { return change * (records / changes) + push; }

Value mission(int number) { return rt::record({{"running", number}, {"cityKey", "cC4_5"}}); }

Value allMissions()
{
    const Value all = rt::record();
    for (int i = 0; i < records; ++i)
        all.set(nameOf(i), mission(0));
    return rt::record({{"9", rt::record({{"mission", all}})}});
}

const Folders& folders()
{
    static const Folders made;
    return made;
}

void logIn(const char* uid)
{
    const std::string application = rt::File::application().path(), data = rt::File::beside("lock").parent().path();
    rt::File::setRoots(folders().path / "app", folders().path / "data");
    UserData::setUser("1", uid, "", "");
    rt::File::setRoots(application, data); // as the other measures want them
    if (UserData::getPersonalData("9")["mission"].size() != records) throw rt::Error("the player's file was not read");
}

// Two players have their files here.
void begin()
{
    rt::setReportSink([](const rt::Report&) {});
    if (!Configures::getConfigure("allcfginfo", "Bench").isRecord())
        Configures::forceWriteConfig("allcfginfo", rt::record());
    for (const char* table : {"cityData", "genData", "language"})
        Configures::forceWriteConfig(table, rt::record());
    for (const char* uid : {"one", "two"})
        folders().put(std::string("data/storage/userData/personal") + uid, rt::textIn(rt::amf3::encode(allMissions())));
    NetworkBasic::init();
    logIn("one");
    static std::vector<rt::Ref<Store>> all;
    static const auto screen = rt::make<Screen>();
    for (int i = 0; i < stores; ++i) {
        all.push_back(rt::make<Store>());
        all.back()->init();
    }
    all.front()->rgstUDtChangeEvt(rt::handler(screen.get(), &Screen::hear));
}

void prepare() { [[maybe_unused]] static const bool once = (begin(), true); }

void takePushes()
{
    prepare();
    static int round = 0, stamp = 0;
    static const auto messages = [] {
        std::vector<Value> all;
        for (int i = 0; i < pushes * 2; ++i) { // every second round changes everything back
            const Value missions = rt::record();
            for (int k = 0; k < changes; ++k)
                missions.set(nameOf(changedBy(i / 2, k)), mission(i % 2 + 1));
            all.push_back(rt::record({{"dataType", 10009},
                                      {"area", "personalone"},
                                      {"key", rt::array({"9"})},
                                      {"value", rt::array({rt::record({{"mission", missions}})})}}));
        }
        return all;
    }();
    ++round;
    for (int i = 0; i < pushes; ++i) {
        const Value& message = messages[std::size_t(i * 2 + round % 2)];
        message["value"][0].set("timeStamp", ++stamp);
        StreamManager::instance().dispatchEvent("gcArea", message);
    }
}

struct Node
{
    std::map<std::string, Node> members;
    std::variant<double, std::string> value;

    void merge(const Node& change)
    {
        value = change.value;
        for (const auto& [name, member] : change.members)
            members[name].merge(member);
    }
    void setMission(int i, int number)
    {
        Node& one = members["mission"].members[nameOf(i)];
        one.members["running"].value = double(number);
        one.members["cityKey"].value = "cC4_5";
    }
};

void mergeIntoMaps()
{
    static int round = 0;
    static Node tree;
    static const auto messages = [] {
        for (int i = 0; i < records; ++i)
            tree.setMission(i, 0);
        std::vector<Node> all(pushes * 2);
        for (int i = 0; i < pushes * 2; ++i)
            for (int k = 0; k < changes; ++k)
                all[std::size_t(i)].setMission(changedBy(i / 2, k), i % 2 + 1);
        return all;
    }();
    static const std::vector<std::function<bool(const Node&)>> watchers(
        stores, [](const Node& change) { return change.members.contains("mission"); });
    ++round;
    for (int i = 0; i < pushes; ++i) {
        const Node& change = messages[std::size_t(i * 2 + round % 2)];
        tree.merge(change);
        for (const auto& watcher : watchers)
            benchmark::DoNotOptimize(watcher(change));
    }
}

const Measure againstMaps("100 pushes of 50 changes", "nested std::map", 1, takePushes, mergeIntoMaps);
const Measure againstLimit("100 such pushes", "50 us for each", 1, takePushes,
                           [] { spend(pushes * std::chrono::microseconds(50)); });

const Measure login(
    "login from files", "the 100 ms it may cost", 1,
    [] {
        prepare();
        static int turn = 0;
        logIn(++turn % 2 ? "two" : "one");
    },
    [] { spend(std::chrono::milliseconds(100)); });

} // namespace
