// The furnace and the brewery, their quiz and its rewards.
#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UMission.h"
#include "sections/drugwine/DrugWineBox2.h"
#include "sections/drugwine/DrugWineEntry.h"
#include "sections/drugwine/DrugWineGame.h"
#include "sections/message/FlyBox.h"
#include "tests/play/production/Producer.h"
#include "utils/events/KeptPlace.h"

namespace {

using namespace game;

TEST(WorkshopRules, WalkLevelsAndAllowBatches)
{
    const rules::Workshop& shop = rules::workshops[rules::FURNACE];
    const rt::Value config = rt::json::parse(R"({"levelNum": [100, 200], "danOutConfig": [
        {"percent": 1, "level0": [0, 1, 2], "level1": [0, 1, 3], "level2": [2, 3]}, {"percent": 0.9}, {"percent": 0.5}]})");
    for (const auto& [exp, stays, expected] : {std::tuple{0, false, "0 0/100 1"},
                                               {100, false, "1 0/200 0.9"},
                                               {100, true, "0 100/100 1"},
                                               {350, false, "2 50/200 0.5"}})
    {
        const auto at = rules::workshopLevel(config, shop, exp, stays);
        EXPECT_EQ(rt::textOf(at.level, " ", at.curExp, "/", at.maxExp, " ", at.percent), expected);
    }
    for (const auto& [grade, hasLarge, isAllowed] :
         {std::tuple{0, true, true}, {0, false, false}, {1, true, false}, {2, false, true}, {3, true, false}})
        EXPECT_EQ(rules::allowsBatch(config, shop, 0, grade, 3, hasLarge), isAllowed) << grade;
    EXPECT_FALSE(rules::allowsGrade({}, shop, 0, 0));

    const rt::Value cost = GRwdCost::addGMoneyToParam(25);
    EXPECT_EQ(rules::strengtheningCost(cost, true)[0]["num"], 12);
    EXPECT_EQ(rules::batchCost(cost, 5, 0.9)[0]["num"], 112);
}

struct Workshops : Producer
{
    void enterBrewery(std::string_view prepared = R"("exp": 0)")
    {
        arrive();
        act(rt::textOf(R"(control {"workshops": {"uid": "@", )", prepared, "}}"));
        turnTo(1); // no favour of that day changes a batch
        act("tap KivBottomBar::back3\ntap DrugWineEntry::hjAniClick\nuntil screen DrugWineBox2");
    }
    void turnTo(int weekDay) // at eight in the morning
    {
        const GTimer& clock = GTimer::instance();
        const auto then = clock.getCustTimeStamp(GTimer::TSTYPE_WEEK_END) + (weekDay - 1) * 86400 + 8 * 3600;
        act(rt::textOf(R"(control {"clock": ")", then - clock.getTimeStamp(), "\"}"));
        sync();
        send(60, R"({"type": 10})");
        sync();
    }
    void answer(int right)
    {
        act("tap beginGame");
        for (int i = 0; const QuizQuestion& question : DrugWineGame::instance().useZiArr) {
            const auto his = std::ranges::find(question.ziArr, question.zi) - question.ziArr.begin();
            act(rt::textOf("tap DrugWineGameItem_", i, "::option", i < right ? his : (his + 1) % 3));
            ++i;
        }
        act("until screen DrugWineReward");
    }
    static std::int64_t secondsLeft() { return DrugWineBox2::getJiuFangEndNewTime() - now(); }
};

TEST_F(Workshops, BrewsAnswersOpensTheBoxStrengthensAndPours)
{
    enterBrewery(R"("quizKind": 9)");
    const int coins = held("gameMoney"), jars = held("prop1008"), gold = held("userMoney");
    act(R"(control {"push": {"uid": "@", "number": 36, "values": {"": {"gid": "r1"}}}}
until screen RewardListBox)");
    send(224, R"({"act": 1, "propLevel": 0, "propNum": 1})"); // answered while a box covers the brewery
    sync();
    act("back\nuntil screen DrugWineGame\nframes 5");
    EXPECT_FALSE(FlyBox::instance().isFlying()) << "no line crosses the questions";
    EXPECT_EQ(held("prop1008"), jars + 10); // the largest batch of the first level
    EXPECT_EQ(held("gameMoney"), coins - 1600);

    answer(4);
    act("tap 20 600\nframes 5");
    EXPECT_EQ(screen(), "DrugWineReward"); // a box wants an answer
    act("tap 开启\nuntil screen DrugWineBox2");
    EXPECT_EQ(logged("command", R"("act":5,"rightNum":4)"), 1);
    EXPECT_EQ(held("prop1008"), jars + 30);
    EXPECT_EQ(held("userMoney"), gold - 60);
    EXPECT_TRUE(refuses(224, R"({"act": 6, "rightType": 0, "rewardType": 4})", "no such box"));
    EXPECT_TRUE(refuses(224, R"({"act": 5, "rightNum": 4})", "no quiz"));

    act("tap 强化酒坊\ntap 强化\nexpect personal@.9.jiufang.exp 1\nuntil text 可酿二品酒\ntap 取消\nuntil text LV：2");
    act("back\ntap DrugWineEntry::dyqcAniClick\ntap 确定\ntap KivMltUiItem::icon_g1001\ntap 确定\nuntil text 尽兴而归");
    EXPECT_LT(held("prop1008") + held("prop1050"), jars + 42);
}

TEST_F(Workshops, AGuestWithoutAnythingToDrinkSaysWhatHeNeeds)
{
    enterBrewery();
    act(R"(control {"veteran": {"uid": "@", "id": "g1014", "with": {"cmd": 200, "frc": 200, "iq": 200, "agi": 200}}})");
    act("home\ntap KivBottomBar::back3\ntap DrugWineEntry::dyqcAniClick\ntap 确定\ntap KivMltUiItem::icon_g1014");
    act("tap 确定\nuntil text 库中没有二品酒");
}

TEST_F(Workshops, AcceleratesTwiceFinishesAndMakesAgain)
{
    enterBrewery();
    const int gold = held("userMoney");
    act("tap 开缸酿酒\nuntil screen DrugWineGame\nframes 5");
    EXPECT_FALSE(FlyBox::instance().isFlying());
    act("tap beginGame\nback\nuntil text 本次已加速0/2次");
    EXPECT_TRUE(refuses(224, R"({"act": 1, "propLevel": 0, "propNum": 0})", "cooling"));
    NetworkBasic::respond(false);
    act("tap 加速冷却\ntap 加速冷却"); // impatiently
    NetworkBasic::respond(true);
    act("until text 本次已加速1/2次"); // the day's free one, and none for gold that he has not been asked for
    EXPECT_NEAR(double(secondsLeft()), 450, 30);
    act("frames 8\ntap 加速冷却\ntap MsgBox_0\nframes 8\ntap 加速冷却\ntap MsgBox_1\nuntil text 本次已加速2/2次");
    act("frames 8\ntap 直接完成\ntap DrugWineBox2::numLevel0\ntap 开缸酿酒\nexpect personal@.9.jiufang.useTimes 2");
    const auto accelerate = play::whereIs("加速冷却");
    EXPECT_TRUE(accelerate && KeptPlace::holds(*accelerate)) << "one tap too many would be paid for";
    EXPECT_EQ(held("userMoney"), gold - 99);
    EXPECT_EQ(own("jiufang")["minusTimes"], 0);
    EXPECT_NEAR(double(secondsLeft()), 600, 30);
    EXPECT_EQ(logged("command", R"("act":5)"), 0); // the quiz was closed early
}

TEST_F(Workshops, ACoolDownThatReachesIntoTomorrowIsAcceleratedFurther)
{
    enterBrewery(R"("exp": 45)");
    give("userMoney", 400);
    act(R"(home
control {"clock": "950m"})");                                 // ten minutes to midnight
    send(224, R"({"act": 1, "propLevel": 3, "propNum": 0})"); // an hour
    for (int i = 0; i < 3; ++i)
        send(224, R"({"act": 3})");
    sync();
    EXPECT_NEAR(double(secondsLeft()), 450, 60);
    EXPECT_EQ(DrugWineUtils::accelerations(rules::BREWERY), 1) << "the last of them has brought it back into today";
}

TEST_F(Workshops, TimeAloneEndsTheQuizAndTheCoolDown)
{
    enterBrewery();
    act("tap 开缸酿酒\ntap beginGame\nuntil screen DrugWineReward\ntap DrugWineReward::backImage\nuntil text 加速冷却");
    EXPECT_EQ(logged("command", R"("rightNum":0)"), 1);
    act(R"(control {"clock": "11m"})");
    sync();
    act("until text 直接完成");
    act(R"(control {"clock": "5m"})");
    sync();
    act("until text 开缸酿酒");
}

TEST_F(Workshops, OffersOnlyWhatLevelAndPurseAllow)
{
    enterBrewery();
    act("tap DrugWineBox2::level1\nuntil text 酒坊等级不足");
    for (const char* ask :
         {R"({"act": 1, "propLevel": 1, "propNum": 0})", R"({"act": 1, "propLevel": 0, "propNum": 2})",
          R"({"act": 1, "propLevel": 0, "propNum": -1})"})
        EXPECT_TRUE(refuses(224, ask, "does not allow")) << ask;

    act(R"(control {"workshops": {"uid": "@", "exp": 45}})");
    act("until text LV：12\ntap 强化酒坊\ntap 强化\nuntil text 酒坊已至最高等级\ntap 确定\ntap 取消");
    EXPECT_TRUE(refuses(224, R"({"act": 2, "levelTimes": 1})", "top level"));

    // The furnace takes over the grade in hand. His coins are enough for five of it, not for ten.
    act("tap DrugWineBox2::level3\ntap DrugWineBox2::switch\ntap 开炉炼丹\nuntil screen DrugWineGame");
    EXPECT_EQ(held("prop1015"), 5);
    EXPECT_EQ(DrugWineGame::instance().sectionSwitch()["type"], 2);
}

TEST_F(Workshops, FavoursAndPrivilegesCount)
{
    enterBrewery(R"("quizKind": 1)");
    turnTo(2);
    EXPECT_TRUE(UMission::instance().isMissStart("mf_JiuPlus1"));
    const int jars = held("prop1008");
    act("tap 开缸酿酒");
    answer(3); // half the batch again
    EXPECT_EQ(held("prop1008"), jars + 30);
    act("tap DrugWineReward::backImage");

    turnTo(4);
    EXPECT_FALSE(UMission::instance().isMissStart("mf_JiuPlus1"));
    const int coins = held("gameMoney");
    act("tap 强化酒坊\nuntil text 只收半价\ntap 强化\nexpect personal@.9.jiufang.exp 1\ntap 取消");
    EXPECT_EQ(held("gameMoney"), coins - 500);
    act("tap 开缸酿酒");
    answer(4); // no cool-down, and one more batch today
    EXPECT_LE(secondsLeft(), 0);
    EXPECT_EQ(DrugWineUtils::dayMakes(rules::BREWERY).limit, 6);

    act("tap DrugWineReward::backImage\nhome");
    for (int made = 1; made < 6; ++made) {
        send(224, R"({"act": 1, "propLevel": 0, "propNum": 0})");
        sync();
        act(R"(control {"clock": "11m"})");
    }
    EXPECT_TRUE(refuses(224, R"({"act": 1, "propLevel": 0, "propNum": 0})", "no more batches"));
    EXPECT_EQ(screen(), "worldMap"); // no quiz comes without its window
}

TEST_F(Workshops, QuestionsAreFairAndRedPointsWaitForSixCities)
{
    arrive();
    EXPECT_FALSE(DrugWineBox2::canDrugOrWine());
    for (int round = 0; round < 90; ++round) {
        const int type = round % 3;
        std::set<std::string> asked;
        for (const auto& [gid, zi, options] : DrugWineGenManager::instance().getRandomList(type)) {
            const rt::Value row = BINgenCon::getObject(gid);
            EXPECT_GE(rt::toInt(row["quality"]), asked.empty() || type == 0 ? 3 : type == 1 ? 2 : 0);
            EXPECT_TRUE(row["sex"] == 0 && row["zi"] == zi && std::ranges::count(options, zi) == 1);
            EXPECT_EQ(std::set(options.begin(), options.end()).size(), 3);
            asked.insert(gid.text());
        }
        EXPECT_EQ(asked.size(), 4);
    }

    int owned = 0;
    for (const auto& [key, city] : UserData::getAreaData(UserData::pveKey(), "citys").entries())
        if (owned++ < 10) city.set("masterId", UserData::uid());
    EXPECT_TRUE(DrugWineEntry::cfAniShowRedFun() && DrugWineEntry::cfAniShowRed3Fun());
    EXPECT_FALSE(DrugWineEntry::cfAniShowRed2Fun()); // he has never used the furnace
    mainBlock().ensure("jiufang").set("cdEndNewTime", now() + 60);
    EXPECT_FALSE(DrugWineEntry::hjAniShowRedFun());
}

} // namespace
