// What recharging brings besides gold: the first reward, the tiers, the copper, and the prizes of the ranking.
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/UAnyPrd.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/rules/PayRanking.h"
#include "basic/usrdtsystem/rules/RechargeRewards.h"
#include "sections/leijichongzhi/LeiChongUI.h"
#include "sections/mainWindow/otherclass/BtnListU.h"
#include "sections/payatv/PayAtv.h"
#include "sections/shouchong/ShouChong.h"
#include "tests/play/recharge/Patron.h"
#include "utils/events/TouchObjects.h"

using namespace game;
using rt::Value;
using rt::json::parse;

namespace {

struct RechargeRewards : Patron
{
    // A letter for each row: taken, claimable, reached, and not reached.
    static std::string rows(int tab)
    {
        std::string letters;
        for (const Value row : LeiChongUI::rowsOf(tab).items())
            letters += row["isLingqu"].truthy()        ? 't'
                       : row["canLingqu"].truthy()     ? 'c'
                       : row["realCanLingqu"].truthy() ? 'r'
                                                       : '-';
        return letters;
    }
    bool refusesTier(int kind, int tier, const char* why)
    {
        return refuses(84, rt::textOf(R"({"type": 3, "lingquType": )", kind, R"(, "zhouType": )", tier, "}"), why);
    }
    static bool isMarked(LeiChongUI::Tab tab)
    {
        const auto areas = TouchObjects::areas();
        const auto key = rt::textOf(LeiChongUI::NAME, "_tab", int(tab));
        const auto area = std::ranges::find_if(areas, [&](const auto& one) { return one->key.text() == key; });
        return hasRedPoint(*area->get()->instance->parent());
    }
    static auto lettersOfHisGuild()
    {
        return std::ranges::count_if(UMail::instance().normalMailVec(),
                                     [](const auto& mail) { return mail->title() == "金榜帮会赏"; });
    }
    void joinAGuild()
    {
        act(R"(control {"guild": {"uid": "@", "id": "gang1_1"}})");
        sync();
        DoGangAction::donate(); // only who does is given a share
        sync();
    }
    void openTiers() { act("tap GBtnList_tehui\ntap GBtnList_leichong\nuntil screen LeiJiChongZhi"); }
};

} // namespace

TEST_F(RechargeRewards, OneRechargeBringsAGeneralAndTiersThatAreClaimedInOrder)
{
    arrive();
    nextWeek();
    EXPECT_EQ(rows(LeiChongUI::LIFETIME), "---");
    EXPECT_TRUE(refuses(60, R"({"type": 0, "missId": "shouchong"})", "cannot be finished"));
    const auto generals = Mustered::own().size();
    tapUntil("tap GBtnList_shouchong\ntap 前往充值\nuntil screen PayList\ntap 首次另赠300\ntap 模拟充值",
             &ShouChong::canClaim);
    tapUntil("home\ntap GBtnList_shouchong\ntap 领取", &ShouChong::isTaken);
    EXPECT_EQ(Mustered::own().size(), generals + 1);
    EXPECT_FALSE(BtnListU::instance().button("shouchong"));

    EXPECT_EQ(rows(LeiChongUI::LIFETIME), "cr---");
    EXPECT_TRUE(refusesTier(2, 1, "not the next"));
    const int tokens = held("prop1023");
    act("home");
    openTiers();
    until([] { return isMarked(LeiChongUI::LIFETIME); });
    act("frames 60");
    EXPECT_FALSE(isMarked(LeiChongUI::WEEKLY)) << "these wait for the next week";
    act("until text 先领上档\ntap tier0\nuntil text 已领取\ncheck");
    EXPECT_EQ(rows(LeiChongUI::LIFETIME), "tc---");
    EXPECT_EQ(held("prop1023"), tokens + 1);
    EXPECT_TRUE(refusesTier(2, 0, "not the next"));
    tapUntil("tap tier1", [] { return counted("ljch_lingquTimes") == 2; });
    EXPECT_TRUE(refusesTier(2, 2, "so much"));

    recharge("gold128");
    act("tap 周充奖励\nuntil text 下周可领");
    EXPECT_TRUE(refusesTier(3, 0, "so much"));
    act("home");
    nextWeek();
    recharge("gold6"); // which moves the server's count on to the new week
    EXPECT_EQ(rows(LeiChongUI::WEEKLY), "cr-");
    EXPECT_TRUE(refusesTier(3, 1, "not the next"));
    openTiers();
    act("tap 周充奖励\ntap tier0\nuntil text 已领取");
    EXPECT_TRUE(refusesTier(3, 0, "not the next"));
    tapUntil("tap tier1", [] { return counted("ljch_weeklingquTimes") == 2; });
    act("until text 60/300\nhome");
    recharge("gold128");
    nextWeek();
    nextWeek();
    recharge("gold6");
    EXPECT_TRUE(refusesTier(3, 0, "so much")) << "what he recharged two weeks ago counts no more";
}

TEST_F(RechargeRewards, TheFirstRechargesOfADayBringTheCopperOfHisStage)
{
    for (const auto& [days, stage] : {std::pair{0, 0}, {1, 0}, {7, 0}, {8, 1}, {30, 1}, {31, 2}})
        EXPECT_EQ(rules::recharge::treasureStage(parse(R"({"baocangGaps": [0, 7, 30]})"), days), stage) << days;
    arrive();
    const int copper = held("gameMoney");
    act("tap GBtnList_tehui\ntap GBtnList_baocang\nuntil text 0/5\nuntil text 今日之后再留6日");
    for (int i = 0; i < 6; ++i)
        recharge("gold6");
    act("until text 5/5");
    EXPECT_EQ(held("gameMoney"), copper + 5 * 10000);
}

TEST_F(RechargeRewards, AMasterRisesInBothListsAndClaimsEachPrizeOnce)
{
    const auto record = [] { return own("atvList")["payGuilds"]; };
    const auto fetches = [&] { return logged("command", R"("doType":0)"); };
    arrive();
    nextWeek();
    act(R"(control {"guild": {"uid": "@"}})");
    act("pick payGuilds\nuntil text 3日后封榜\ntap 个人榜\nuntil text 个人已充0，尚未上榜\nhome\npick payGuilds\nuntil "
        "text 榜文");
    EXPECT_EQ(fetches(), 1);
    recharge("gold648");
    recharge("gold648");
    act("tap 个人榜");
    waitUntil(now() + 61);
    act("until text 个人已充12960，名列第1\ntap PayAtv_close\ntap 帮会榜\nuntil text 本帮名列第1\ntap "
        "PayAtvGangRank::0\ntap PayAtvPrize_view\nuntil text 的帮众");
    waitUntil(now() + 61);
    act("until text 的帮众\nhome");
    EXPECT_TRUE(refusesEvent("PayAtv", "payGuilds", R"({"doType": 1})", "no prize"));

    daysLater(3);
    until([] { return PayAtv::instance().getHuodongState({}, "payGuilds_prize") == 1; });
    recharge("gold648"); // too late for this one
    act("pick payGuilds_prize\ntap 个人榜");
    send(86, R"({"name": "PayAtv", "missId": "payPlayers", "data": {"doType": 0}})"); // as if he came from there
    sync();
    act("tap PayAtvRank::0\ntap PayAtvPrize_main\nuntil text 第1名");
    EXPECT_EQ(PayAtv::cacheOf("payGuilds_prize")["rank"][0]["pay"], 12960);
    const int gold = held("userMoney");
    const auto first = [&] { return record()["showPrizeArr"][0][0]["id"].text(); };
    const std::string drawn = first();
    tapUntil("tap PrizeRefresh_refresh", [&] { return first() != drawn; });
    const auto sent = rt::textOf(R"("data":{"type":0,"doType":4,"prizeIndex":0,"prize":")", drawn, "\"}");
    EXPECT_EQ(logged("command", sent), 1);
    send(86, rt::textOf(R"({"name":"PayAtv","missId":"payGuilds_prize",)", sent, "}")); // as on a slow line
    sync();
    EXPECT_EQ(held("userMoney"), gold - 50);
    const int had = held(first());
    for (int page = 1; page < 5; ++page)
        act("tap PrizeRefresh::right\nframes 3");
    tapUntil("until text 第7至10名\ncheck\ntap PrizeRefresh_ok", [&] { return record().has("prizeTime"); });
    EXPECT_EQ(held(first()), had + 1);
    EXPECT_EQ(held("userMoney"), gold - 50 + 500);
    EXPECT_TRUE(refusesEvent("PayAtv", "payGuilds_prize", R"({"doType": 1})", "no prize"));
    EXPECT_TRUE(refusesEvent("PayAtv", "payGuilds_prize", R"({"doType": 4, "prizeIndex": 0})", "no prize"));

    EXPECT_EQ(PayAtv::instance().getHuodongState({}, "payGuilds_prize"), 1) << "his guild's";
    act("tap PayAtv_close\ntap 帮会榜\ntap PayAtvGangRank::0\ntap PayAtvPrize_main\ntap 确定\nuntil text 已领取");
    EXPECT_EQ(held("userMoney"), gold - 50 + 500 + 300);
    EXPECT_EQ(PayAtv::instance().getHuodongState({}, "payGuilds_prize"), 0);
    EXPECT_TRUE(refusesEvent("PayAtv", "payGuilds_prize", R"({"doType": 2})", "no guild's prize"));
    act("home\ntap GBtnList_mail\nuntil text 金榜帮会赏");
}

TEST_F(RechargeRewards, AMasterWhomNobodyPlaysClaimsForHisMembers)
{
    arrive();
    nextWeek();
    joinAGuild();
    daysLater(3);
    until([] { return lettersOfHisGuild() == 1; });
    daysLater(1);
    EXPECT_EQ(lettersOfHisGuild(), 1);
}

TEST_F(RechargeRewards, HisShareReachesAMemberWhoIsBackWeeksLater)
{
    arrive();
    nextWeek();
    joinAGuild();
    daysLater(15);
    until([] { return lettersOfHisGuild() == 1; });
    act("frames 60");
    EXPECT_EQ(lettersOfHisGuild(), 1);
}

TEST_F(RechargeRewards, APrizeThatHasLapsedLeavesNoRedPoint)
{
    const auto isLit = [] { return PayAtv::instance().getHuodongState({}, "payGuilds_prize") == 1; };
    arrive();
    nextWeek();
    recharge("gold648");
    daysLater(3);
    until(isLit);
    nextWeek();
    until(std::not_fn(isLit));
}

TEST(PayRanking, EqualTimesLeaveAPlayersPrizeWaitingButNotAGuilds)
{
    namespace ranking = rules::payRanking;
    const Value record = parse(R"({"prizeId": ["a", "b", "c", "d"], "prizeTime": 5, "hasPrizeTime": 5, "pay": 25700})");
    const Value config =
        parse(R"({"prizeIndex": [1, 2, 3, 10, 50, 99], "prizeId": [1, 2, 3, 4, 5, 6], "exPercent": [0.1]})");
    EXPECT_TRUE(ranking::isPrizeWaiting(record));
    EXPECT_FALSE(ranking::isGuildPrizeWaiting(record));
    EXPECT_EQ(ranking::tierOfEntry(config, record, 1), 3);
    EXPECT_EQ(ranking::extraGold(config, 0, record), 3);
    for (const auto& [place, tier] : {std::pair{0, 0}, {3, 3}, {9, 3}, {10, 4}, {99, -1}})
        EXPECT_EQ(ranking::tierOf(config, place), tier) << place;
}
