// Bars, countdowns, counters and bubbles: what they show, and for how long.
#include "basic/component/bar/AnimationBarBase.h"
#include "basic/component/bar/GuideBar.h"
#include "basic/component/bar/MoneyFoodEtcBar.h"
#include "basic/component/bar/TipBar.h"
#include "basic/component/processbar/CompPrcBar.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "component/text/KivCDText.h"
#include "tests/play/widgets/Trial.h"
#include "utils/SystemTime.h"

using namespace game;

TEST(Bars, FillBetweenEmptyAndFullAndWriteTheTrueNumbers)
{
    const auto trial = rt::make<Trial>();
    const auto bar = QmBloodBar::getQmBloodBar();
    bar->setWidth(208); // 200 between its rims
    for (const auto& [cur, max, fill] :
         {std::tuple{30, 100, 60}, {0, 100, 0}, {-5, 100, 0}, {5, 0, 0}, {150, 100, 200}})
    {
        bar->setMax(max);
        bar->setCur(cur);
        EXPECT_EQ(bar->fillWidth(), fill);
        EXPECT_EQ(Trial::wordsOn(*bar), rt::textOf(cur, "/", max));
    }
    bar->resetStyle(ProcessBarStyle::Pay);
    EXPECT_EQ(bar->fillWidth(), 200);
    EXPECT_EQ(Trial::wordsOn(*bar), "");
    EXPECT_THROW(bar->resetStyle("unknown"), rt::Error);
    QmBloodBar::disQmBloodBar(bar);
    EXPECT_THROW(QmBloodBar::disQmBloodBar(bar), rt::Error);
}

TEST(Bars, OfCollectionsKeepWithinTheirLimits)
{
    const auto trial = rt::make<Trial>();
    const auto bar = CompPrcBar::borrow();
    bar->resetYellowPrcBar(0.999, "列传");
    EXPECT_EQ(Trial::wordsOn(*bar), "列传99%");
    bar->setLmt(0.2, 0.8);
    EXPECT_EQ(Trial::wordsOn(*bar), "列传80%");
    bar->setProcessVal(0);
    EXPECT_EQ(Trial::wordsOn(*bar), "列传20%");
    bar->setLmt(0, -1);
    bar->resetYellowPrcBarNumProportion(4, 4);
    EXPECT_EQ(std::pair(Trial::wordsOn(*bar), bar->shownValue()), std::pair(std::string("4/4"), 0.8));
    bar->resetYellowPrcBarNumProportion(3, 0);
    EXPECT_EQ(bar->shownValue(), 0);
}

TEST(Countdowns, AreWrittenInTheirFormat)
{
    for (const auto& [format, seconds, text] : {std::tuple{"hh:mm:ss", 3723, "01:02:03"},
                                                {"fullhh:mm:ss", 360'001, "100:00:01"},
                                                {"mm:ss", 3723, "62:03"},
                                                {"d天h小时m分s秒", 86'403, "1天0小时0分3秒"},
                                                {"d天h小时m分s秒", 123, "2分3秒"},
                                                {"d天h小时m分s秒", 0, "0秒"}})
        EXPECT_EQ(KivCDText::format(format, seconds), text);
}

TEST(Countdowns, KeepToTheGamesClockAndEndOnce)
{
    const auto trial = rt::make<Trial>();
    constexpr double now = 1'700'000'000;
    SystemTime::setTimestamp(now * 1000);
    auto left = CDTimeTF::borrow();
    left->resetEndTimeStamp(CDTimeTF::TYPE_BLACK_TF0, "mm:ss", now + 100, trial->listener("end"), "余 ");
    DelayCall::globalPause(true);
    trial->driver.step(31);
    DelayCall::globalPause(false);
    trial->driver.step();
    EXPECT_EQ(left->text(), "余 01:38");
    SystemTime::setTimestamp((now + 500) * 1000);
    trial->driver.step(3);
    SystemTime::setTimestamp(now * 1000);
    trial->driver.step(3);
    EXPECT_EQ(left->time(), 0);
    EXPECT_EQ(trial->heard(), "end ");

    left->setTime(5);
    left->setTime(0);
    trial->driver.step(100);
    left->setTime(1);
    left.reset();
    trial->driver.step(30);
    EXPECT_EQ(trial->heard(), "");
}

TEST(Counters, OfItemsShowTheirNameForAMoment)
{
    const auto trial = rt::make<Trial>();
    const auto bar = trial->put(MoneyFoodEtcBar::borrow(), 100, 100);
    bar->setTouchBarCallBackEvent(rt::handler(trial.get(), [&](MoneyFoodEtcBar& own) { trial->hear(own.id()); }));
    const auto tap = [&](int frames) {
        trial->driver.tap(150, 92); // a little above the card
        trial->driver.step(frames);
        return Trial::wordsOn(*bar);
    };
    bar->resetMoneyFoodEtcBar(9, "gameMoney", 1'280'000);
    EXPECT_EQ(tap(1), "▽128万");
    bar->resetMoneyFoodEtcBar(3, "prop1000", 1'280'000, false, false);
    EXPECT_EQ(tap(49), "◥1280000" + GRwdCost::getTypeIdName(3, "prop1000"));
    trial->driver.step();
    EXPECT_EQ(Trial::wordsOn(*bar), "◥1280000");
    EXPECT_EQ(trial->heard(), "gameMoney prop1000 ");
    EXPECT_EQ(trial->reports, "");
}

TEST(Bubbles, OfTheGuidePointAtTheirPlaceAndComeAndGoInSevenFrames)
{
    const auto trial = rt::make<Trial>();
    auto& bubble = GuideBar::instance();
    const auto show = [&](double x, double y) { bubble.show("主公请看", {}, trial->stage().get(), x, y); };
    show(100, 600);
    const double target = 600 - bubble.height() - 10;
    EXPECT_EQ(bubble.y(), target + 80);
    trial->driver.step(7);
    EXPECT_EQ(std::pair(bubble.y(), bubble.alpha()), std::pair(target, 1.0));
    EXPECT_NEAR(bubble.x() + 0.11 * bubble.width(), 100, 0.01);
    show(620, 20);
    EXPECT_NEAR(bubble.x() + 0.89 * bubble.width(), 620, 0.01);
    EXPECT_EQ(bubble.y(), 0);

    bubble.hide();
    trial->driver.step(3);
    show(100, 600);
    trial->driver.step(10);
    bubble.hide();
    trial->driver.step(6);
    EXPECT_TRUE(bubble.parent());
    trial->driver.step();
    EXPECT_FALSE(bubble.parent());
    EXPECT_EQ(trial->reports, "");
}

TEST(Bubbles, ThatNudgeAndTipsGoOnWithoutEnd)
{
    const auto trial = rt::make<Trial>();
    const auto hint = rt::make<AnimationBarBase>();
    hint->dispose();
    hint->show("可以突破", trial->stage().get(), 0, 0);
    const auto tips = trial->put(TipBar::borrow());
    tips->reset(TipBar::ON_RIBBON, {"a"}, {"b", std::string(200, 'c')});
    std::string seen;
    for (int i = 0; i < 1500 && seen.size() < 5; ++i) {
        if (!seen.ends_with(tips->text().front())) seen += tips->text().front();
        trial->driver.step();
    }
    EXPECT_EQ(seen, "abcab");
    EXPECT_EQ(Trial::wordsOn(*hint), "可以突破");
}
