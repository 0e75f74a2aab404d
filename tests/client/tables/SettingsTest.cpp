// The general settings, the facts of the server, and how the tables start, refresh and free what they have taken in.
#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/GConDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConServerBase.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Cookie.h"
#include "utils/Notice.h"
#include "utils/configure/Configures.h"
#include "utils/server/Servers.h"

using namespace game;
using rt::Value;
using rt::json::parse;

// Drives the settings, the server facts and the start of the tables through stores written by
// hand. Configures::forceWriteConfig replaces a store under its name, and the answers are then
// read through references taken before the write. For the singletons that are started, the path is
// longer: init, then notices that tell them to take their data in or to renew it. The tests share
// static state such as the cookie and the current server, so the order of steps inside a test
// matters.
TEST(GeneralSettings, AnswerInWordsPicturesAndNumbers)
{
    const Folders folders;
    const auto& settings = ConBasicPubBase::instance();
    // No store has been written at this point, so these are the fallbacks: empty texts, a length
    // of 1 and a fixed picture name.
    EXPECT_EQ(settings.getChineseHour(5) + settings.getZhangJieStr(3) + settings.getPveCityNumTip(1), "");
    EXPECT_EQ(settings.getMaxLifeSc(5), 1);
    EXPECT_EQ(settings.getPveCityNumTexture(1, 0), "piananyiyu_s");

    Configures::forceWriteConfig("basicPub", parse(R"({
        "zero":0, "chineseTime":["子","丑","寅","卯","辰","巳","午","未","申","酉","戌","亥"],
        "zhangjie":{"xuzhang":"序章","di":"第","zhang":"章","shiwei":["","十","二十"],"gewei":["","一","二","三"]},
        "lifeBar":{"lifeArr":[100,200],"lifeShowScArr":[0.5,0.8],"maxSc":1.5},
        "pveCityGetDo":[{"cityNum":2,"big":"b2","small":"s2"},{"cityNum":5,"big":"b5","small":"s5"}],
        "pveCityGetTip":{"tips":[{"cityNum":2,"tip":"two"},{"cityNum":5,"tip":"five"}]},
        "fightResultTip":{"winPve_c1":{"wenji":"won"}}})"));
    EXPECT_EQ(settings.getBasicPubKeyVal("zero", 7), 0);
    EXPECT_EQ(settings.getBasicPubKeyVal("none", 7), 7);
    // A name covers two hours and the first one straddles midnight: (hour + 1) / 2, modulo 12,
    // gives 0 for both 23 and 0, 1 for hours 1 and 2, and 11 for 22.
    for (const auto& [hour, name] : {std::pair(0, "子"), {23, "子"}, {1, "丑"}, {2, "丑"}, {12, "午"}, {22, "亥"}})
        EXPECT_EQ(settings.getChineseHour(hour), name) << hour;
    // Chapter 0 has a title of its own. Others join tens and units: 23 takes "二十" and "三", while
    // 10 takes "十" and the empty unit at place 0.
    for (const auto& [chapter, title] : {std::pair(0, "序章"), {3, "第三章"}, {10, "第十章"}, {23, "第二十三章"}})
        EXPECT_EQ(settings.getZhangJieStr(chapter), title);
    // A bound belongs to the step above it: 99 is below 100 and gives 0.5, exactly 100 gives 0.8,
    // and 200 is past the last bound and gives maxSc.
    for (const auto& [life, length] : {std::pair(99, 0.5), {100, 0.8}, {200, 1.5}})
        EXPECT_EQ(settings.getMaxLifeSc(life), length) << life;
    // A count between two entries takes the next larger one, so 3 uses the entry for 5. The second
    // argument chooses big (1) or small (0).
    EXPECT_EQ(settings.getPveCityNumTexture(2, 1) + settings.getPveCityNumTexture(3, 0), "b2s5");
    EXPECT_EQ(settings.getPveCityNumTexture(6, 1), "piananyiyu_s");
    EXPECT_EQ(settings.getPveCityNumTip(1) + settings.getPveCityNumTip(2) + settings.getPveCityNumTip(5), "twofive");
    // This question takes the bare city id, whereas getWinPveCityWenJi below takes the whole key
    // with its "winPve_" prefix.
    EXPECT_TRUE(settings.hasWinPveCityTip("c1") && !settings.hasWinPveCityTip("c2"));
    EXPECT_EQ(settings.getWinPveCityWenJi("winPve_c1"), "won");
}

TEST(GeneralSettings, KnowTheServer)
{
    const Folders folders;
    const auto& facts = ConServerBase::instance();
    EXPECT_EQ(facts.getSrvRealCreateTime(), 0);
    const auto server = rt::make<ServerItem>();
    server->ids = {1};
    server->createTime = 1'500'000'000;
    server->createTimeOffset = 2;
    Servers::setCurServer(server);
    // The offset counts in days and is subtracted: 2 * 86,400 = 172,800 seconds.
    EXPECT_EQ(facts.getSrvRealCreateTime(), 1'500'000'000 - 172'800);

    Configures::forceWriteConfig("allServer", parse(R"({"servers":[{"id":[1]},{"id":[3,11]}]})"));
    // The server number of a uid stands between "AA" and "f". Servers 3 and 11 share an entry, but
    // this works one way: a uid of 11 counts for 3, a uid of 3 does not count for 11. Without the
    // "f" part even the same number fails.
    for (const auto& [uid, id, isFrom] : {std::tuple("AA11f10000001", "11", true),
                                          {"AA11f10000001", "3", true},
                                          {"AA3f10000001", "11", false},
                                          {"AA3f10000001", "1", false},
                                          {"AA3", "3", false}})
        EXPECT_EQ(facts.isUidFromServer(uid, id), isFrom) << uid << " " << id;
}

TEST(ConfigurationTables, StartOnceWithAnAllowanceForTheirStores)
{
    const Folders folders;
    // The cases build on one another: the first erases the cookie and init writes it again, so the
    // later ones find it and are no first run.
    for (const auto& [platform, isFirst, allowance] :
         {std::tuple("windows", true, 0), {"windows", false, 1}, {"other", false, 1}, {"android", false, 0}})
    {
        ApplicationConfigure::PLANT_FORM = platform;
        if (isFirst) Cookie::basic().erase("firstRunVer");
        GConDtSystem::instance().init();
        EXPECT_EQ(kivObj::maxCreatByte, allowance) << platform;
        EXPECT_EQ(Cookie::basic()["firstRunVer"], "1.3.4");
        EXPECT_TRUE(ConLanguageBase::instance().running());
        GConDtSystem::instance().dispose();
        EXPECT_FALSE(ConLanguageBase::instance().running());
    }
    EXPECT_THROW(ConBasicPubBase().running(), rt::Error) << "there is one of each";
}

TEST(ConfigurationTables, KeepWhatTheyNeedAndHearWhatChanges)
{
    const Folders folders;
    Configures::forceWriteConfig("language", parse(R"({"ver":1,"a":"one"})"));
    Configures::forceWriteConfig("storyListMerge", parse(R"({"ver":1})"));
    GConDtSystem::instance().init();
    // The notice comes twice to show that a repetition does no harm to what was already taken in.
    for (int time = 0; time < 2; ++time)
        Notice::dispatchEvent("EVT_MAIN_WINDOW_SHOWING");
    // The raw language store is given up after the table has taken it in, yet getLanguage still
    // answers. storyListMerge has to remain readable as a store.
    EXPECT_TRUE(GConDtSystem::instance().getConfigData("language").isNull());
    EXPECT_FALSE(GConDtSystem::instance().getConfigData("storyListMerge").isNull());
    EXPECT_EQ(ConLanguageBase::getLanguage("a"), "one");

    Configures::forceWriteConfig("language", parse(R"({"ver":2,"a":"two"})"));
    // The new store is already written, but the record names another table, so the language table
    // keeps its old text until its own name is sent.
    Notice::dispatchEvent(Configures::CONFIG_REFRESH, rt::record({{"propCon", 1}}));
    EXPECT_EQ(ConLanguageBase::getLanguage("a"), "one");
    Notice::dispatchEvent(Configures::CONFIG_REFRESH, rt::record({{"language", 1}}));
    EXPECT_EQ(ConLanguageBase::getLanguage("a"), "two");
    EXPECT_EQ(ConLanguageBase::ver(), 2);
}
