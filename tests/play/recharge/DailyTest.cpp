// What waits for a player every day: his gift, his roll call, his divination, and the privileges that they earn.
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "sections/btlDengLuLiBao/BtlDengLuLiBao.h"
#include "sections/dianmao/DianMao.h"
#include "sections/mainWindow/otherclass/BtnListR.h"
#include "sections/mainWindow/otherclass/BtnListTip.h"
#include "sections/shengxia/ShengXia.h"
#include "tests/play/recharge/Patron.h"

using namespace game;
using rt::Value;
using rules::Divination;

namespace {

struct DailyRewards : Patron
{
    void open(const char* key) { act(rt::textOf("home\ntap GBtnList_atvlist\ntap GBtnList_", key, "\nframes 6")); }
    void tomorrowAt(int hour) { waitUntil(GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_END) + hour * 3600); }
    void deed(const char* key, int num)
    {
        act(rt::textOf(R"(control {"deed": {"uid": "@", "key": ")", key, R"(", "num": )", num, "}}"));
        sync();
    }
    static std::string giftLook()
    {
        const auto button = BtnListR::instance().button("btlRwd");
        return button ? button->btnClsName().text() + (hasRedPoint(*button) ? " red" : "") : "";
    }
};

} // namespace

TEST_F(DailyRewards, AGiftWaitsOnEachOfNineDays)
{
    const auto claim = [&](const char* then) {
        SCOPED_TRACE(ULogin::instance().getPlayDays());
        until([] { return giftLook() == "icon_img_jinrilibao red"; });
        tapUntil("tap GBtnList_btlRwd\ntap 领取", [&] { return giftLook() == then; });
    };
    arrive();
    const int gold = held("userMoney");
    claim("icon_img_mingrilibao");
    EXPECT_EQ(held("userMoney"), gold + 20);
    act("tap GBtnList_btlRwd\nuntil text 明日奖励\ntap 领取\nuntil text 明日再来领取\nhome");

    tomorrowAt(7);
    until([] { return giftLook() == "icon_img_daojishi"; });
    EXPECT_NEAR(BtlDengLuLiBao::getMissTimeLeft(), 3590, 10);
    act("until text 00:59:");
    act("tap GBtnList_btlRwd\ntap 领取\nuntil text 59分钟后可领\nhome");
    EXPECT_TRUE(refuses(60, R"({"type": 0, "missId": "denglu2"})", "cannot be finished"));
    EXPECT_TRUE(refuses(60, R"({"type": 0, "missId": "denglu3"})", "not running"));
    waitUntil(now() + 3600);
    claim("icon_img_mingrilibao");

    for (int day = 3; day <= 9; ++day) {
        tomorrowAt(0);
        until([&] { return ULogin::instance().getPlayDays() == day; });
        if (day != 5) claim(day < 9 ? "icon_img_mingrilibao" : "");
    }
    EXPECT_EQ(held("prop20214"), 1);
    EXPECT_TRUE(refuses(60, R"({"type": 0, "missId": "denglu5"})", "not running")) << "what he left is gone";
}

TEST_F(DailyRewards, ATrainingIsSignedBoughtBackAndCompleted)
{
    const auto days = [] { return rt::json::write(own("atvList")["dianmao"]["trainArr"]); };
    const auto refusesDay = [&](int day, const char* why) {
        return refusesEvent(
            "dianmao", "dianmao",
            rt::textOf(R"({"actType": 1, "data": {"trainId": "foot", "planIndex": 0, "dayIndex": )", day, "}}"), why);
    };
    arrive();
    tomorrowAt(10);
    open("dianmao");
    tapUntil("tap 今日点卯\nuntil text 步卒操典（5天）\ntap 确定", [&] { return days() == "[0,0,0,0,0]"; });
    EXPECT_TRUE(refusesEvent("dianmao", "dianmao", R"({"actType": 0, "data": {"trainId": "bow"}})", "is running"));
    const auto dateIn = [](int days) {
        return GDate::getTsDateName(GTimer::instance().getTimeStamp() + days * rules::Calendar::day,
                                    GDate::STYLE_MMLdd);
    };
    const std::string fiveDays = rt::textOf("步卒操典(", dateIn(0), "-", dateIn(4), ")");
    const int food = held("food"), gold = held("userMoney");
    tapUntil(rt::textOf("tap 今日点卯\nuntil text ", fiveDays) +
                 "\nuntil text 今日尚未点卯\ntap day1_QmBoxButton\nuntil text 还没到那一日\n"
                 "tap day0_QmBoxButton\ntap 下田助耕（粮草）\ntap 确定",
             [&] { return days() == "[1,0,0,0,0]"; });
    EXPECT_EQ(held("food"), food + 4000) << "the plan that he chose, wherever it stood";
    EXPECT_FALSE(DianMao::canDianMao());
    act("tap BoxList::right\ntap day5_QmBoxButton\ntap BoxList::left\ntap day1_QmBoxButton");
    EXPECT_TRUE(refusesDay(0, "is signed"));
    EXPECT_TRUE(refusesDay(1, "has not come"));
    EXPECT_TRUE(refusesDay(5, "has not come"));

    tomorrowAt(23);
    EXPECT_TRUE(DianMao::canDianMao());
    act("tap day1_QmBoxButton\nuntil text 派下差事");
    tomorrowAt(1);
    act("tap 确定\nuntil text 这一日误了卯");
    EXPECT_EQ(held("userMoney"), gold) << "midnight has passed, but he has not agreed yet";
    tapUntil("tap 确定\nuntil text 派下差事\ntap 确定", [&] { return days() == "[1,1,0,0,0]"; });
    EXPECT_EQ(held("userMoney"), gold - 10);

    daysLater(4);
    open("dianmao");
    act("tap 今日点卯\nuntil text 操练期满\ntap day5_QmBoxButton\nuntil text 点卯规矩");
    EXPECT_EQ(held("userMoney"), gold - 10 + 2 * 10);
    act("tap 今日点卯\nuntil text 水军习流");
    EXPECT_TRUE(refusesDay(5, "not running"));
}

TEST_F(DailyRewards, ACardPaysOnceADayUntilItRunsOut)
{
    constexpr auto ask = R"({"actType": 2, "data": {"missId": "dmyk"}})";
    arrive();
    tomorrowAt(10);
    EXPECT_TRUE(refusesEvent("dianmao", "dianmao", ask, "cannot be finished"));
    EXPECT_TRUE(refusesEvent("dianmao", "dianmao", R"({"actType": 2, "data": {"missId": "denglu2"}})", "no such card"));
    open("dianmao");
    act("tap 俸禄卡\ntap MonthCard_reward\nuntil text 每日可领60元宝\ntap 开通月卡\nuntil screen PayList\n"
        "tap 三十日每日俸禄\ntap 模拟充值\nuntil text 轻点此处继续\nback\nuntil text 尚余3");
    const int gold = held("userMoney");
    act("tap MonthCard_reward\nuntil text 已领取\ntap MonthCard_reward\nuntil text 已经领过了");
    EXPECT_TRUE(refusesEvent("dianmao", "dianmao", ask, "not running"));
    recharge("monthCard");
    daysLater(59);
    EXPECT_TRUE(DianMao::isCardWaiting());
    open("dianmao");
    tapUntil("tap 俸禄卡\ntap MonthCard_reward", [] { return !DianMao::isCardWaiting(); });
    EXPECT_EQ(held("userMoney"), gold + 60 + 300 + 60);
    daysLater(2);
    EXPECT_TRUE(refusesEvent("dianmao", "dianmao", ask, "cannot be finished"));
}

TEST_F(DailyRewards, ADivinationRipensLapsesAndIsAddedOnceToTheNext)
{
    const auto divine = [&] {
        open("shengxia");
        tapUntil("tap 生财有道\ntap shengxia_act", [] { return ShengXia::getZhanbuState() == Divination::WAITING; });
    };
    arrive();
    tomorrowAt(10);
    divine();
    const std::int64_t ripe = rt::toInt64(own("atvList")["shengxia"]["normalRewardTime"]), day = 24 * 3600;
    EXPECT_EQ(GDate(ripe).hours(), 12);
    act("until text 12时卦成");
    EXPECT_GT(BtnListTip::getFuLiCdSeconds(), 3600) << "the button on the map counts down to it";
    for (const auto& [moment, state] : {std::pair{ripe - 1, 1}, {ripe, 2}, {ripe + day, 2}, {ripe + day + 1, 0}}) {
        rules::Standing player = MissCondition::standing();
        player.now = moment;
        EXPECT_EQ(Divination(player).goldState(), state) << moment - ripe;
    }
    EXPECT_TRUE(refusesEvent("shengxia", "shengxia", R"({"doType": 1})", "no gold"));
    EXPECT_TRUE(refusesEvent("shengxia", "shengxia", R"({"doType": 0})", "under way"));
    for (int lapses = 0; lapses < 2; ++lapses) {
        daysLater(2);
        divine();
        act("until text 其中 ¤20");
    }
    daysLater(1); // he plays at the same hour each day
    const int gold = held("userMoney");
    open("shengxia");
    tapUntil("tap 生财有道\nuntil text 之内领取\nframes 70\ntap shengxia_act", &ShengXia::canBuhuo);
    EXPECT_EQ(held("userMoney"), gold + 40);

    const int copper = held("gameMoney");
    for (int relief = 0; relief < 3; ++relief) {
        tapUntil("tap shengxia_close\ntap 救济铜钱\ntap shengxia_act",
                 [] { return ShengXia::getQifuState() == Divination::WAITING; });
        waitUntil(now() + 600);
        tapUntil("tap shengxia_close\ntap 救济铜钱\nframes 70\ntap shengxia_act", &ShengXia::canQiFu);
    }
    EXPECT_EQ(held("gameMoney"), copper + 3 * 2000);
    EXPECT_EQ(ShengXia::getQifuState(), Divination::NOT_ALLOWED);
    EXPECT_TRUE(refusesEvent("shengxia", "shengxia", R"({"doType": 3})", "may not beg"));
}

TEST_F(DailyRewards, TheBoxesOfAVipComeInOrderAndThenWithoutAList)
{
    const auto taken = [](const char* key) { return rt::toInt(own("atvList")["shengxia"][key]); };
    arrive();
    deed("pvpGetCity", 10);
    open("shengxia");
    act("tap 大富大贵\ntap shengxia::right\nuntil text 攻下3城\ntap shengxia_QmBoxButton\nuntil text 依次领取\ntap "
        "确定\nuntil text 攻下3城");
    EXPECT_TRUE(refusesEvent("shengxia", "shengxia", R"({"doType": 2, "index": 0})", "cannot be finished"));
    recharge("gold30");
    EXPECT_TRUE(refusesEvent("shengxia", "shengxia", R"({"doType": 2, "index": 1})", "cannot be finished"));
    EXPECT_TRUE(refusesEvent("shengxia", "shengxia", R"({"doType": 5})", "come first"));
    act("tap shengxia::left");
    for (int box = 1; box <= 4; ++box)
        tapUntil("tap shengxia_QmBoxButton", [&] { return taken("vipLingquTimes") == box; });
    act("until text 攻下10城，再得一箱");
    EXPECT_FALSE(ShengXia::canGetVipRewardAll()) << "with exactly enough";
    tapUntil("tap shengxia_QmBoxButton", [&] { return taken("yuwaiVipLingquTimes") == 1; });
    act("home\nframes 70"); // before the box has closed again
    EXPECT_TRUE(refusesEvent("shengxia", "shengxia", R"({"doType": 5})", "not taken enough"));
    deed("pvpGetCity", 11);
    EXPECT_TRUE(ShengXia::canGetVipRewardAll());

    deed("pvpGetCity", 600);
    for (int box = 2; box <= 52; ++box) // there is no last one
        send(86, R"({"name": "shengxia", "missId": "shengxia", "data": {"doType": 5}})");
    until([&] { return taken("yuwaiVipLingquTimes") == 52; });
}

TEST_F(DailyRewards, APrivilegeOpensLevelByLevelAndHasItsEffect)
{
    const auto cap = [] { return rules::gameMoneyCap(MissCondition::standing().tables, mainBlock()); };
    arrive();
    const int before = cap();
    EXPECT_TRUE(refusesEvent("HuoyueTequan", "HuoyueTequan", R"({"actType": 0, "key": "jpsx200YB", "level": 1})",
                             "not enough"));
    give("prop1317", 600);
    const int tallies = held("prop1317");
    open("huoyuetequan");
    act("tap TequanItem::cofferExtLmt2\ntap 确定\nuntil text 已生效");
    EXPECT_EQ(cap(), before + 50000);
    EXPECT_EQ(held("prop1317"), tallies - 40);
    act(rt::textOf("until text ", tallies - 40));
    act("tap TequanItem::cofferExtLmt0\nframes 6");
    EXPECT_EQ(screen(), "HuoyueTequan");
    for (const char* level : {"1", "4"})
        EXPECT_TRUE(refusesEvent("HuoyueTequan", "HuoyueTequan",
                                 rt::textOf(R"({"actType": 0, "key": "cofferExtLmt", "level": )", level, "}"),
                                 "not to be opened"));

    act("tap 日课");
    open("huoyuetequan");
    act("tap TequanItem::jpsx200YB0\ntap 确定\nuntil text 已生效");
    open("shengxia");
    act("tap 生财有道\nuntil text 20×2\ntap shengxia_act\nuntil text 此卦可得 ¤40");
}
