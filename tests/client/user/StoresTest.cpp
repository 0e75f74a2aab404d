// The life of a store, who hears what it has to say, and the player's own blocks of data.
#include "basic/usrdtsystem/AreaDt.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/app/Driver.h"
#include "tests/client/user/GameFolders.h"

using namespace game;
using rt::Value;
using rt::json::write;

namespace {

// Writes down the steps of its life in order. A question mark would show that running() was wrong
// in a hook: it has to be true already in initFun and false already in disposeFun.
struct Store : UDtBase
{
    void initFun() override
    {
        steps += running() ? "init " : "?";
        // The base class calls initEvtFun from here, which is why "listen" stands between "init"
        // and "inited". In the same way disposeFun leads to disposeEvtFun and "deaf".
        UDtBase::initFun();
        steps += "inited ";
    }
    void disposeFun() override
    {
        steps += running() ? "?" : "end ";
        UDtBase::disposeFun();
        steps += "ended ";
    }
    void initEvtFun() override
    {
        UDtBase::initEvtFun();
        steps += "listen ";
        initUDtChangedEvt();
    }
    void disposeEvtFun() override
    {
        steps += "deaf ";
        UDtBase::disposeEvtFun();
    }
    bool doUsrChangeIfRelated(const DataChange& change) override { return change.rootKey == rt::Key("9"); }
    // Dispatches directly, without asking doUsrChangeIfRelated, so "news" is heard although its
    // root is not 9.
    void announce() { dispatchDtChangedEvt({.area = "own", .rootKey = "news"}); }

    std::string steps;
};

struct Listener : rt::Counted
{
    void hear(const DataChange& change) { heard += change.rootKey.text() + " "; }
    // A subscriber that throws must not keep those after it from hearing the change.
    void fail(const DataChange&) { throw rt::Error("broken"); }
    std::string heard;
};

void change(const char* root) { UserData::update({.area = UserData::personalKey(), .rootKey = root, .value = 1}); }

} // namespace

TEST(Stores, SubscriptionsEndWithTheStore)
{
    const GameFolders folders;
    rt::Driver driver;
    UserData::setUser("1", "AA1f10000001", "", "");
    const auto store = rt::make<Store>(), other = rt::make<Store>();
    const auto listener = rt::make<Listener>();
    const auto hear = rt::handler(listener.get(), &Listener::hear);
    // A store that is not running takes no subscriber. The number it returns instead may still be
    // handed to dltUDtChangeEvt.
    EXPECT_EQ(store->rgstUDtChangeEvt(hear), UDtBase::NOT_REGISTERED);
    store->dltUDtChangeEvt(UDtBase::NOT_REGISTERED);

    // The second init of a store adds a use but does not run the hooks again, as the steps below
    // show.
    for (int i = 0; i < 2; ++i) {
        store->init();
        other->init();
    }
    EXPECT_EQ(store->steps, "init listen inited ");
    rt::setReportSink([](const rt::Report&) {});
    // Numbers run on across the stores: 101 here, 102 for second, 103, and 104 from the other
    // store.
    EXPECT_EQ(store->rgstUDtChangeEvt(rt::handler(listener.get(), &Listener::fail)), 101u);
    const auto second = store->rgstUDtChangeEvt(hear);
    EXPECT_EQ(store->rgstUDtChangeEvt(hear), 103u); // twice is twice
    EXPECT_EQ(other->rgstUDtChangeEvt(hear), 104u);
    other->dltUDtChangeEvt(104);
    change("7");
    change("9");
    store->dltUDtChangeEvt(second);
    store->announce();
    // The change of 7 is not related. That of 9 is heard through 102 and 103, past the failing
    // 101. With 102 deleted, the announcement is heard once, through 103.
    EXPECT_EQ(listener->heard, "9 9 news ");

    store->useCoundAdd();
    store->useCoundReduce();
    // Two calls of init made two uses, and one more and one less leave it at 2.
    EXPECT_EQ(store->useCount(), 2);
    store->release();
    store->dispose();
    EXPECT_EQ(store->steps, "init listen inited end deaf ended ");
    EXPECT_EQ(store->useCount(), 0);
    store->init();
    change("9");
    EXPECT_EQ(listener->heard, "9 9 news ");
}

TEST(Stores, OtherPlayersSeeAMaskedUid)
{
    // Eleven characters are too few and give nothing. In the second case the first four and last
    // four stay, AA1f and 0001, with the stars between them. Without an f only the last four are
    // shown.
    const std::pair<const char*, const char*> cases[] = {{"AA1f1000000", ""},
                                                         {"AA1f10000001", "AA1f****0001"},
                                                         {"AA12345f0001", "****AA12345f0001"},
                                                         {"AA1234567890", "****7890"},
                                                         {"", ""}};
    for (const auto& [uid, masked] : cases)
        EXPECT_EQ(UDtBase::getEncodeUid(uid), masked) << uid;
}

TEST(Stores, TheRootReadsAndWritesBlocks)
{
    const GameFolders folders;
    rt::Driver driver;
    UsrDtSystem& root = UsrDtSystem::instance();
    EXPECT_TRUE(root.getIndexDt(9).isNull());
    UserData::setUser("1", "AA1f1", "", "");
    const auto listener = rt::make<Listener>();
    // The handler runs when both the root and AreaDt are running, and just once although init
    // follows. What it throws must not reach the caller.
    root.initGameDtSystem(rt::handler(listener.get(), [heard = &listener->heard] {
        *heard += UsrDtSystem::instance().running() && AreaDt::instance().running() ? "started " : "too early ";
        throw rt::Error("of no consequence");
    }));
    root.init();
    EXPECT_EQ(listener->heard, "started ");

    const Value mine = rt::record({{"num", 1}});
    root.setUsrPathData(mine, 9, "any", "day");
    // The block took a copy, so it still has 1 below while mine has 2.
    mine.set("num", 2);
    root.setUsrPathData(5, 9, "food");
    // Null removes the key, so food is missing from the block as written below.
    root.setUsrPathData(nullptr, 9, "food");
    EXPECT_EQ(write(root.getIndexDt(9)), R"({"any":{"day":{"num":1}}})");
    EXPECT_EQ(root.getUsrPathData(9, "any", "day", "num"), 1);
    EXPECT_EQ(AreaDt::instance().getKeysVal(UserData::personalKey(), "9", "any", "day", "num"), 1);
    // Reading an area that does not exist gives null and must not create it.
    EXPECT_TRUE(AreaDt::instance().getKeysVal("elsewhere", "9", "any").isNull());
    EXPECT_FALSE(UserData::allData().has("elsewhere"));
    EXPECT_THROW(root.getIndexDt(15), rt::Error);

    root.setDtChanged(9, 3, "food"); // nobody records it, but the stamp is new
    const double stamp = root.getUsrPathData(9, "timeStamp").number();
    EXPECT_GT(stamp, -1.5e12);
    EXPECT_TRUE(root.getDtIndexChanged(9).isNull());
    // A change is recorded only in a block that has a "changed" record. Without one the call
    // before just set the stamp; now it leaves food with 3.
    root.setUsrPathData(rt::record(), 9, "changed");
    root.setDtChanged(9, 3, "food");
    EXPECT_EQ(write(root.getDtIndexChanged(9)), R"({"food":3})");

    // Static, because the sink stays set after the test and may still write to it.
    static std::string reports;
    rt::setReportSink([](const rt::Report& report) { reports += report.text; });
    // Logic 0 reports nothing, so the text begins with 1004.
    root.reportErrorLog(0, "quiet");
    root.reportErrorLog(1004, "no such item", UsrDtSystem::getDtEncode(mine));
    EXPECT_EQ(reports, R"(logic = 1004 no such item {"num":2})");
    root.dispose();
    EXPECT_FALSE(AreaDt::instance().running());
}
