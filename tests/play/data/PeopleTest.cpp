// The other players and their guilds, as a new player comes to know them, and his own lists and small stores.
#include "basic/GameShell.h"
#include "basic/component/icon/Base64TextureLoad.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/shells/ReminderShell.h"
#include "basic/usrdtsystem/GFightPowReCmd.h"
#include "basic/usrdtsystem/GFightStatus.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/PushNotificationUtils.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/USocial.h"
#include "basic/usrdtsystem/UTeach.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "runtime/media/Picture.h"
#include "tests/play/data/InGame.h"
#include "utils/data/Base64.h"

using namespace game;
using rt::Value;
using rt::json::parse;

namespace {

struct People : InGame
{
    static std::string resident(int index) { return rt::textOf("AA1f", 90'000'001 + index); }
    static Value main() { return mainBlock(); } // tests write here what only later features send

    std::vector<std::string> sent(int number)
    {
        sync();
        std::vector<std::string> asks;
        for (const Value command : log("command").items())
            if (command["number"] == number) asks.push_back(rt::json::write(command["ask"]));
        return asks;
    }
    template <class Call>
    auto handler(Call call)
    {
        return rt::handler(client.get(), std::move(call));
    }

    UsrInfoList& players = UsrInfoList::instance();
    GGangList& guilds = GGangList::instance();
};

struct Reminders : People
{
    Reminders()
    {
        ReminderShell::AddPushMessage = handler([this](int delay, const std::string& text) {
            EXPECT_EQ(text.find_first_of("[:"), text.npos) << text;
            all.emplace_back(delay, text);
        });
        const auto& timer = GTimer::instance();
        moveClock(rt::textOf("+", timer.getCustTimeStamp("dayE") + 13 * 3600 - now(), "s"));
    }

    // In minutes, with only these switched on. The one of the season's war comes and goes with the day.
    std::vector<int> delays(std::string_view on = "")
    {
        for (const char* name : {"CityTax", "DrugWine", "LiveTask", "Jpsx", "MonthCard", "DianMao", "GenTask"})
            Cookie::user().set(rt::textOf("PushMsg_", name), on == name ? Value("0") : Value(0));
        all.clear();
        PushNotificationUtils::instance().pushNotification();
        std::erase_if(all, [](const auto& one) { return one.second.starts_with("宣战"); });
        std::vector<int> minutes;
        for (const auto& [delay, text] : all)
            minutes.push_back(int(std::lround(delay / 60.0)));
        return minutes;
    }

    std::vector<std::pair<int, std::string>> all;
};
using Minutes = std::vector<int>;

} // namespace

TEST_F(People, AnswerAtOnceAndFillAfterOneRequest)
{
    int heard = 0;
    std::vector<rt::Ref<UsrInfo>> views;
    for (int i = 0; i < 20; ++i) {
        views.push_back(players.getUsrInfo("Test", resident(i)));
        EXPECT_EQ(views.back(), players.getUsrInfo("Other", resident(i)));
        EXPECT_EQ(std::pair(views.back()->nickName(), views.back()->getOnLineState()), std::pair(std::string(), 0));
        players.registUsrInfoChanged(resident(i), handler([&](const std::string&) { ++heard; }));
    }
    for (const char* nobody : {"Sys", "Anonymous", "srv", "AA", "uG9999"})
        EXPECT_EQ(players.getUsrInfo("Test", nobody)->iconUrl(), "");
    const auto lord = players.getUsrInfo("Test", "uG1001"), own = players.getUsrInfo("Test", UserData::uid());
    EXPECT_EQ(lord->nickName() + lord->iconUrl(), "韩彻textures/genIcon/gh1010.atf");
    EXPECT_EQ(own->nickName() + own->iconUrl(), "主公0001textures/userIcon/u1000.atf");
    EXPECT_EQ(own->cityNum(), 1);

    ASSERT_TRUE(client->until([&] { return heard == 20; }));
    ASSERT_EQ(sent(85).size(), 1U);
    EXPECT_EQ(parse(sent(85)[0])["uidArr"].size(), 21);
    const auto& best = *views[0];
    EXPECT_EQ(best.nickName() + best.gangName(), "长风万里凌烟阁");
    EXPECT_EQ(std::tuple(best.vipLv(), best.genNum(), best.gangLv(), best.getOnLineState()), std::tuple(12, 20, 3, 1));
    EXPECT_GT(best.cityNum(), views[19]->cityNum());
    EXPECT_EQ(views[1]->getOnLineState(), -1);
    EXPECT_EQ(rt::pictureSize(Base64::decodeToByteArray(views[4]->iconData())).width, 200);
    EXPECT_EQ(own->genNum(), 3);

    EXPECT_FALSE(views[0]->isUpdateNeeded());
    control(R"({"give":{"uid":"@","rewards":{"type":9,"id":"vipIntegral","num":10}}})");
    EXPECT_TRUE(client->until([&] { return players.getUsrInfoObj(UserData::uid())["vipLv"] == 1; }));
    moveClock("+31m");
    EXPECT_TRUE(views[0]->isUpdateNeeded());
    EXPECT_EQ(UsrInfo::getAnonymousUid("AA1f10000001") + UsrInfo::getAnonymousUid("12345678"), "AA1f****000112345678");
}

TEST_F(People, AreStillSeenAfter2038)
{
    moveClock("+4500d");
    const auto best = players.getUsrInfo("Test", resident(0));
    ASSERT_TRUE(client->until([&] { return best->loginTs() != 0; }));
    EXPECT_NEAR(double(best->loginTs()), double(now()), 86400);
}

TEST_F(People, HeadPicturesOfStrangersAreBounded)
{
    const auto jpeg = [](int side) { return Base64::encodeByteArray(rt::encodeJpeg(rt::Bitmap(side, side))); };
    const auto sideOf = [&](const std::string& text) {
        int side = -1;
        Base64TextureLoad::rgstCustBtImgTexture(
            text, handler([&](const rt::Ref<rt::Texture>& head) { side = head ? int(head->width()) : 0; }));
        Base64TextureLoad::dltCustBtImgTexture(text);
        return side;
    };
    EXPECT_EQ(sideOf(jpeg(64)), 64);
    EXPECT_EQ(sideOf(jpeg(Base64TextureLoad::largestSide + 1)), 0);
    EXPECT_EQ(sideOf(jpeg(32) + std::string(Base64TextureLoad::longestText, 'A')), 0);
    EXPECT_EQ(sideOf("no picture"), 0);
}

TEST_F(People, GuildsArriveChangeAndGo)
{
    const auto all = Gang::refGangDataVec();
    ASSERT_EQ(all.size(), 5U);
    EXPECT_EQ(std::pair(all[0]->gangName(), all[0]->masterID()), std::pair(std::string("凌烟阁"), resident(0)));
    EXPECT_EQ(std::tuple(all[0]->maxNum(), all[0]->nextLvScore(), all[0]->kickMemLmt()), std::tuple(19, 20000U, 2));
    EXPECT_EQ(all[1]->pendingList().size(), 1);
    EXPECT_EQ(all[2]->curNum(), all[2]->maxNum());

    // One that is held out of date, one that is up to date, and one that the server no longer has.
    const Value list = guilds.gangListObj();
    guilds.refreshList(parse(R"({"data":{"gang1_1":{"timeStamp":5,"notice":"旧","bossOpen":{"endTime":9}},
                                         "gone":{"timeStamp":7,"icon":"0"},"unknown":8}})"));
    guilds.refreshLog(parse(R"({"data":{"gang1_1":[1],"gang1_2":[2],"unknown":[3]}})"));
    const auto gone = guilds.getGangDt("gone");
    EXPECT_EQ(std::tuple(gone->icon(), gone->level(), gone->maxNum()), std::tuple("2_2", -1, 10));
    DoGangAction::getGangList(true);
    sync();
    EXPECT_EQ(list.size(), 5);
    EXPECT_FALSE(gone->running());
    EXPECT_NE(all[0]->notice(), "旧");
    EXPECT_TRUE(all[0]->bossOpen().isNull());
    EXPECT_NE(all[0]->logTimeStamp(), all[0]->timeStamp());
    EXPECT_EQ(all[1]->logData().size(), 1);

    int checked = 0;
    guilds.checkList(handler([&] { ++checked; })); // so soon after the last, without a request
    guilds.refreshList(
        rt::record({{"data", rt::record({{"gang1_2", rt::record({{"timeStamp", all[1]->timeStamp()}})}})}}));
    EXPECT_TRUE(guilds.getGangDt("gang1_2")->logData().isNull()); // the same stamp: replaced whole
    EXPECT_EQ(sent(80).size(), 2U);
    EXPECT_EQ(checked, 1);
}

TEST_F(People, RightsFollowThePlaceInTheGuild)
{
    auto& own = UGang::instance();
    const auto rights = [&] {
        return std::array{guilds.judgePow(GGangList::CREATEPOW),
                          guilds.judgePow(GGangList::DONATEPOW, "gang1_2"),
                          guilds.judgePow(GGangList::DISPOW, "gang1_2"),
                          guilds.judgePow(GGangList::DONATEPOW, "gang1_1"),
                          guilds.judgePow("unknownPowArr"),
                          guilds.hasNewApply()};
    };
    EXPECT_EQ(rights(), (std::array{true, false, false, false, true, false}));
    EXPECT_EQ(std::tuple(own.gangLv(), own.myType(), own.gangMemNum(), own.isCanGangJoin()),
              std::tuple(-1, -1, 0, false));

    int heard = 0;
    own.rgstUDtChangeEvt(handler([&](const DataChange&) { ++heard; }));
    for (const char* change : {R"({"food":1})", R"({"gang":{"id":"gang1_2"}})"})
        UserData::update({.area = UserData::personalKey(), .rootKey = "9", .value = parse(change)},
                         {.timeStamp = false});
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(rights(), (std::array{false, false, false, false, true, false})); // not yet among its members

    const Value guild = guilds.gangListObj()["gang1_2"], member = guild.ensure("memList", UserData::uid());
    member.set("type", int(Gang::DEPUTY));
    EXPECT_EQ(rights(), (std::array{false, true, false, false, true, true}));

    guild.set("joinGang", rt::record({{"sendTime", now() - 86400}}));
    EXPECT_EQ(std::pair(own.isCanGangJoin(), own.isCanCancleGangJoin()), std::pair(true, false));
    guild["joinGang"].set("sendTime", now());
    EXPECT_EQ(std::pair(own.isCanGangJoin(), own.isCanCancleGangJoin()), std::pair(false, true));
    guild.set("bossOpen", rt::record({{"endTime", now()}}));
    EXPECT_FALSE(own.hasGangBoss());
}

TEST_F(People, EachQuestionActsOnItsOwnPlayer)
{
    auto& social = USocial::instance();
    std::vector<GameShell::Choice> boxes;
    GameShell::showConfirmMsg =
        handler([&](const std::string&, const rt::Key&, const GameShell::Choice& yes) { boxes.push_back(yes); });
    std::string closed;
    Notice::addEventListener("Test", "addToBlack",
                             handler([&](const rt::Key&, const Value& uid) { closed += uid.text(); }));
    EXPECT_FALSE(social.tryAddToBlack("one") || social.tryAddToBlack("other") || social.tryBatchAddToFriend({}));
    ASSERT_EQ(boxes.size(), 2U);
    boxes[0].chosen();
    ASSERT_EQ(sent(82).size(), 1U);
    EXPECT_NE(sent(82)[0].find("\"one\""), std::string::npos);
    EXPECT_EQ(closed, "one");

    const Value asks = main().ensure("social", "ask");
    asks.set("uidArr", rt::array({"one"}));
    for (const auto& [age, isThere] : {std::pair{7 * 86400 - 5, true}, {7 * 86400 + 1, false}}) {
        asks.set("timeStamp", now() - age);
        EXPECT_EQ(social.isInAsk("one"), isThere);
    }
    main().set("vipIntegral", 100);
    EXPECT_EQ(social.getScKeyNumLmt(USocial::FRIEND), 30 + 3 * 5);
    EXPECT_FALSE(social.isScKeyUidArrFull(USocial::RECENT));
}

TEST_F(People, SmallStoresReadTheMainBlock)
{
    auto& houses = UCofferBarn::instance();
    const int cap = houses.getUsrCofferGameMoneyLmt();
    main().ensure("privilege").set("cofferExtLmt", 2);
    EXPECT_GT(houses.getUsrCofferGameMoneyLmt(), cap);
    for (const auto& [level, test, vip] : {std::tuple{2, 0, 0}, {3, -2, 2}, {99, -2, -1}}) {
        main().set("barnLv", level);
        EXPECT_EQ(std::pair(houses.canUsrBarnUpLv(), houses.getNextBarnVip()), std::pair(test, vip));
    }

    auto& activities = UAtvList::instance();
    for (const auto& [number, text] : {std::pair{Value(), "0"}, {10000, "10000"}, {25000, "2万"}, {150'000'000, "1亿"}})
    {
        activities.getUsrAtvObj("fair").set("score", number);
        EXPECT_EQ(activities.getUsrAtvValueByKeyNum("fair", "score"), text);
    }

    auto& advice = GFightPowReCmd::instance();
    for (const bool force : {false, false, true})
        advice.tryReqBioFightPowReCmd(force);
    EXPECT_EQ(sent(209).size(), 2U);
    push(209, R"({"biographyFight":{"b1":{"fightPow":{"average":1234}}}})");
    EXPECT_EQ(advice.getBioFightPowReCmd("b1"), 1234);

    EXPECT_FALSE(UIdentity::instance().kingMasterGen());
    main().ensure("masterGen").set("genKey", "r2");
    EXPECT_EQ(UIdentity::instance().kingMasterGen()->name(), "李禾");

    const auto member = UGenList::instance().getMyGeneral("Test", "r1"), star = UIdentity::instance().kingMasterGen();
    const Value bonus = GFightStatus::instance().getGenStatusChg(*member, *star, GFightStatus::ADD_JIANG_XING_V1);
    EXPECT_EQ(bonus["iq"], star->genStatus().getIq() / 20);
}

TEST_F(People, MissionsOpenModulesAndLessons)
{
    const auto finish = [](const char* id) {
        main().ensure("mission").set(id, parse(R"({"finishTimes":1,"startLastTime":1,"finishLastTime":2})"));
    };
    Configures::forceWriteConfig("moduleOpening",
                                 parse(R"({"shop":{"storyId":["a","b"],"tips":"未开"},"free":{"storyId":[]}})"));
    Configures::getConfigure("basicPub", "Test")
        .set("teachCfg", parse(R"({"teach0":{"missList":["a"]},"teach1":{"missList":["b"]}})"));
    std::string told;
    GameShell::showMsg = handler([&](const std::string& text, const rt::Key&, const rt::Key&) { told += text; });
    const auto& modules = GModuleOpen::instance();
    EXPECT_TRUE(modules.isModuleOpened("free") && modules.isModuleOpened("unnamed"));
    EXPECT_TRUE(UTeach::instance().getNowTeach().isNull());

    finish("a");
    EXPECT_FALSE(modules.isModuleOpened("shop") || modules.isModuleOpened("shop", true));
    EXPECT_EQ(told, "未开");
    EXPECT_EQ(UTeach::instance().getNowTeach()["missList"][0], "b");
    finish("b");
    EXPECT_TRUE(modules.isModuleOpened("shop"));
    EXPECT_TRUE(UTeach::instance().getNowTeach().isNull());
}

TEST_F(Reminders, AtOneOClock)
{
    EXPECT_EQ(delays(), Minutes());
    const auto daily = delays("LiveTask");
    ASSERT_EQ(daily.size(), 13U);
    EXPECT_NEAR(daily[0], 8 * 60 - 1, 1);
    EXPECT_NEAR(daily[1], 23 * 60 - 1, 1);

    main().ensure("danlu").set("cdEndTime", now() + 960);
    main().ensure("jiufang").set("cdEndTime", now() + 1200);
    EXPECT_EQ(delays("DrugWine"), Minutes{20});
    main()["jiufang"].set("cdEndTime", now() + 1440);
    EXPECT_EQ(delays("DrugWine"), (Minutes{16, 24}));

    main().ensure("atvList", "shengxia").set("normalRewardTime", now() + 600);
    EXPECT_EQ(delays("Jpsx"), Minutes{10});

    const Value rollCall = rt::record({{"curTrain", 1}, {"startTime", now() - 86400}, {"trainArr", rt::array({1, 0})}});
    main()["atvList"].set("dianmao", rollCall);
    EXPECT_EQ(delays("DianMao"), Minutes{9 * 60});
    rollCall["trainArr"].set(1, 1);
    EXPECT_EQ(delays("DianMao"), Minutes());

    UserData::getAreaData(UserData::pveKey(), "citys", "cC4_5").set("taxLastTime", 1);
    EXPECT_EQ(delays("CityTax"), Minutes{0});

    const auto army = UGenList::instance().getGenVecMatchTerm("Test", GenSltTerm::getPveUsrKingdom());
    for (std::size_t i = 0; const int left : {1200, 3000, 5400}) {
        const Value record = army.at(i++)->genObj();
        record.set("status", 1);
        record.set("taskStartTime", now());
        record.set("taskEndTime", now() + left);
    }
    EXPECT_EQ(delays("GenTask"), (Minutes{90, 20}));

    control(
        R"({"give":{"uid":"@","rewards":[{"type":3,"id":"prop1034","num":1},{"type":3,"id":"prop1036","num":1}]}})");
    EXPECT_EQ(delays("MonthCard"), Minutes{8 * 60 + 30});
    EXPECT_EQ(all.at(0).second, "年卡今日的俸禄还未领取。\n月卡今日的俸禄还未领取。");

    main().ensure("gang").set("id", "gang1_1");
    guilds.gangListObj().ensure("gang1_1", "memList", UserData::uid()).set("type", int(Gang::MASTER));
    EXPECT_EQ(delays(), (Minutes{14400, 15840, 17280, 18720, 20160}));
}
