// The roster: its tabs, its search, the mini card, and what it does with many generals at once.
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "sections/dianjiangtai/DJTGenMiniDetail.h"
#include "sections/dianjiangtai/DJTMainWindow.h"
#include "sections/general/detail/GenStatusBlock.h"
#include "tests/play/roster/Mustered.h"
#include "tests/play/windows/Hall.h"
#include "utils/Cookie.h"
#include "utils/events/KeptPlace.h"
#include "utils/user/UserData.h"

using namespace game;

namespace {

struct Roster : Mustered
{
    Roster()
    {
        enter();
        act("tap KivBottomBar::back1\nuntil screen DianJiangTai\nframes 3");
    }

    static DJTMainWindow& hall() { return DJTMainWindow::instance(); }
    static DJTGenMiniDetail& mini() { return DJTGenMiniDetail::instance(); }
    static double place() { return hall().getCurScrollItemList()->itemY(); }
    void choose(const std::string& option)
    {
        act("frames 6\ntap TopBariconBtnSet\ntap " + option + "\nback\nframes 2");
    }
    void search(const std::string& text)
    {
        act("tap TopBariconBtnSearch\ntap TopSearchBar::textBox\ntype " + text + "\nkey 13\nframes 2");
    }

    // Brings a general's card into view, and taps it.
    void tapOn(const rt::Ref<General>& general, int times = 1)
    {
        const auto list = hall().getCurScrollItemList();
        for (int index = 0; index < list->itemDtLen(); ++index) {
            if (!mini().showing()) list->moveToDtIndex(index);
            const auto cell = list->getDtIndexItem(index);
            if (!cell || GenCardCell::generalOf(*cell) != general) continue;
            const rt::Point at = cell->localToStage(cell->width() / 2, cell->height() / 2);
            while (times--)
                driver.tap(at.x, at.y);
            driver.step(2);
            return;
        }
        FAIL() << "he has no card";
    }

    static int soulsHeld() { return UPropList::instance().getPropNum("prop1000"); }
    static bool isIdle(const General& general) { return general.canFightMove() && general.tl() > 0; }
};

TEST_F(Roster, KeepsItsTabAndPlaceAndRegroups)
{
    EXPECT_EQ(hall().showingList().size(), 44u);
    act("drag 360 900 360 400 10\nrest");
    const double scrolled = place();
    ASSERT_LT(scrolled, -300);
    act("tap 遣散\ntap 取消");
    EXPECT_EQ(place(), scrolled);
    act("tap 常用\ntap 全部");
    EXPECT_EQ(place(), std::trunc(scrolled));
    act(R"(control {"muster": {"uid": "@", "num": 2}})"
        "\nframes 10");
    EXPECT_EQ(hall().showingList().size(), 46u);
    EXPECT_EQ(place(), std::trunc(scrolled));

    choose("品质");
    act("tap 名将");
    const auto golden = own([](const General& general) { return general.quality() == 3; });
    EXPECT_EQ(hall().showingList().size(), golden.size());
    choose("当前战力");
    EXPECT_EQ(keysOf(hall().showingList()), keysOf(golden));
    act("home\ntap KivBottomBar::back1\nuntil screen DianJiangTai");
    EXPECT_EQ(keysOf(hall().showingList()), keysOf(golden)) << "the tab is remembered";

    act("tap 全部");
    choose("OptionButton::OptionsMaskSheetDJTSettingoptionsSheet_2_0_option");
    EXPECT_EQ(hall().showingList().size(), own(std::not_fn(&General::isAgricSec)).size());
    EXPECT_LT(hall().showingList().size(), 46u);

    act("tap 常用\nhome\nguide m1106\nfollow\nuntil screen DianJiangTai");
    EXPECT_FALSE(hall().showingList().empty()) << "the lesson is about his king";
}

TEST_F(Roster, OpensOnTheQualityOfAGeneralAndMendsStoredChoices)
{
    act("home");
    Cookie::basic().set("City_DJT_OptSort", 0);
    Cookie::basic().set("City_DJT_OptType", 3);
    DJTMainWindow::forceShowGeneral({}, UserData::pveKey(), "cC4_5", "test");
    EXPECT_EQ(DJTSetting::instance().options(), (DJTSetting::Options{1, 0, true, false}));
    EXPECT_EQ(keysOf(hall().showingList()),
              keysOf(own([](const General& general) { return general.cityKey().text() == "cC4_5"; })));

    act("home");
    DJTMainWindow::forceShowGeneral("g1055", {}, {}, "test");
    ASSERT_FALSE(hall().showingList().empty());
    for (const auto& general : hall().showingList())
        EXPECT_EQ(general->quality(), 4);

    act("home");
    DJTMainWindow::forceShowGeneral({}, UserData::pveKey(), "nowhere", "test");
    act("frames 3\ncheck");
    EXPECT_FALSE(TouchObjects::whereToTap("ButtonBase", "DianJiangTai_btn_Destroy_buttonBk"));
}

TEST_F(Roster, ASearchFindsAGeneralThroughHisWife)
{
    const auto husbands = own([](const General& general) { return bool(general.genAsstList().wife()); });
    search(husbands.at(0)->genAsstList().wife()->name());
    expectText("DJTSearchAsstGensExist");
    for (const auto& husband : husbands)
        EXPECT_TRUE(std::ranges::count(hall().showingList(), husband));
    EXPECT_LE(hall().showingList().size(), husbands.size() + 1); // she has a namesake who leads
    act("tap 取消");
    EXPECT_EQ(hall().showingList().size(), 44u);
}

TEST_F(Roster, FavouritesLeaveTheTabsOfTheGroupingButNotThatOfAll)
{
    choose("品质");
    choose("当前战力");
    const auto best = own().at(0);
    ASSERT_EQ(best->quality(), 4);
    act("tap 常用\ntap KivMltUiItem::icon_plus");
    tapCard(best);
    act("tap 确定");
    EXPECT_EQ(keysOf(hall().showingList()), keysOf({best}));
    act("tap KivMltUiItem::icon_plus");
    EXPECT_EQ(keysOf(picker().selectVec()), keysOf({best}));
    act("back\ntap 神将");
    EXPECT_FALSE(std::ranges::count(hall().showingList(), best));
    act("tap 全部");
    EXPECT_TRUE(std::ranges::count(hall().showingList(), best));
}

TEST_F(Roster, TheMiniCardMovesOnAndSurvivesItsQuestion)
{
    choose("当前战力");
    act("tap TFTab::DianJiangTai_tab2");
    const auto shown = hall().showingList();
    Generals idle;
    std::ranges::copy_if(shown, std::back_inserter(idle), [](auto& general) { return isIdle(*general); });
    tapOn(idle.at(0), 2); // as who double-clicks everything
    EXPECT_EQ(mini().general(), idle[0]);
    EXPECT_GT(place(), 0) << "the first row makes room for its city";
    tapOn(idle.at(1));
    EXPECT_EQ(mini().general(), idle[1]);

    act("tap DJTGenMiniDetail::location\ntap 取消\nframes 10");
    EXPECT_TRUE(mini().showing() && !mini().isAsking());
    act("back");
    EXPECT_FALSE(mini().showing());
    EXPECT_EQ(screen(), "DianJiangTai");
    tapOn(idle[0]);
    act("drag 600 1000 600 800 5");
    EXPECT_FALSE(mini().showing());
}

TEST_F(Roster, AGuideThatWaitsElsewhereChangesNothingHere)
{
    act("tap TFTab::DianJiangTai_tab2");
    const auto wait = R"(guide [{"actMode": "worldMap", "key": "elsewhere"}])";
    const auto general = *std::ranges::find_if(
        hall().showingList(), [](const auto& one) { return isIdle(*one) && !one->genGrade().canGradeUp(); });
    tapOn(general);
    EXPECT_TRUE(mini().showing());
    act(rt::textOf(wait, "\ndrag 600 1000 600 800 5"));
    EXPECT_FALSE(mini().showing());

    tapOn(general);
    act(rt::textOf(wait, "\ntap 培养\nuntil screen GenMainDetailWindow2"));
    const auto block = Hall::find<GenStatusBlock>(*Sections::getSection("GenMainDetailWindow2")->topSprite());
    const auto buttons = rt::refCast<rt::Sprite>(block->childAt(1));
    EXPECT_EQ(rt::refCast<QmImage>(buttons->childAt(1))->color(), Sheet::DIMMED);
}

TEST_F(Roster, DismissingAllLeavesOneInEachCityAndPaysTheEstimate)
{
    act("home\n"
        R"(control {"conquer": {"uid": "@", "num": 4}})"); // a city that holds nobody who has to stay
    const rt::Value city = ConBasicPubBase::instance().getBasicPubCfg()["city"]["attackList"][3];
    act(rt::textOf(R"(control {"muster": {"uid": "@", "num": 2, "city": ")", city, "\"}}"));
    act("frames 10\nhome\ntap KivBottomBar::back1\ntap 遣散\ntap 全选");
    const Generals leaving = picker().selectVec();
    ASSERT_GT(leaving.size(), 8u);
    std::map<std::string, int> staying;
    int souls = 0;
    for (const auto& general : own()) {
        const bool goes = std::ranges::count(leaving, general);
        staying[general->cityKey().text()] += !goes;
        if (goes) souls += 5 * (general->quality() + 1) + (general->lv() + 1) / 5;
    }
    for (const auto& [city, count] : staying)
        EXPECT_GE(count, 1) << city;
    EXPECT_EQ(staying[rt::toText(city)], 1);
    expectText("Gen_DesGetSoulTip", rt::record({{"num", souls}}));

    const int before = soulsHeld();
    act("tap 确定\nuntil screen MsgBoxV1\nback");
    EXPECT_EQ(picker().selectVec(), leaving) << "he may think again";
    act("frames 6\ntap 确定\nuntil screen MsgBoxV1\nframes 10\ntap 确定");
    EXPECT_TRUE(driver.stepUntil([&] { return hall().showingList().size() == 46 - leaving.size(); }, 200));
    EXPECT_EQ(soulsHeld(), before + souls);
}

TEST_F(Roster, TheKingIsAskedAboutAgainAndLeavesNoSouls)
{
    const auto king = [] { return UGenList::instance().getMyGeneral("test", "k1"); };
    act("home\n"
        R"(control {"veteran": {"uid": "@", "id": "g9999", "with": {"mainWpn": 0, "extWpn": 0, "cloth": 0, "horse": 0, "percious": 0}}})");
    ASSERT_TRUE(driver.stepUntil([&] { return king()->canDes(); }, 200));
    const int before = soulsHeld();

    act("tap KivBottomBar::back1\ntap 遣散\nrest\ntap 确定");
    expectText("genSelect_none");
    tapCard(king());
    act("frames 8\ntap 确定");
    expectText("confirmDesGen_Tip1000");
    act("back\nrest");
    EXPECT_TRUE(king());

    act("tap 全选\nrest");
    const Generals leaving = picker().selectVec();
    ASSERT_TRUE(std::ranges::count(leaving, king()) && leaving.size() > 1);
    int souls = 0;
    for (const auto& general : leaving)
        if (general != king()) souls += 5 * (general->quality() + 1) + (general->lv() + 1) / 5;
    act("tap 确定");
    expectText("confirmDesGen_Tip");
    act("rest\ntap 确定");
    expectText("confirmDesGen_Tip1000");
    const auto confirm = play::whereIs("确定");
    EXPECT_TRUE(confirm && KeptPlace::holds(*confirm)) << "a double click would answer both questions";
    act("rest\ntap 确定");
    ASSERT_TRUE(driver.stepUntil([] { return !UIdentity::instance().getCustMasterGenKey(); }, 200));
    EXPECT_FALSE(king());
    EXPECT_EQ(soulsHeld(), before + souls);
    act("home\ncheck");
}

TEST_F(Roster, OneTapCollectsAllFinishedTasks)
{
    const auto done = own([](const General& general) { return general.genTask().isFinished(); });
    ASSERT_EQ(done.size(), 3u);
    const int service = done[0]->srvPt();
    tapOn(done[1]);
    const auto isIdleAgain = [](const auto& general) { return !general->genTask().isExecuting(); };
    EXPECT_TRUE(driver.stepUntil([&] { return std::ranges::all_of(done, isIdleAgain); }, 200));
    EXPECT_GT(done[0]->srvPt(), service);
    EXPECT_FALSE(mini().showing());
    expectText("reward_get_genHuodejiangli"); // and what they have brought home
}

TEST_F(Roster, ABatchTaskTakesTheIdleOfOneKind)
{
    Generals scholars = hall().showingList();
    std::erase_if(scholars, [](auto& general) { return general->isGeneral() || general->genTask().isExecuting(); });
    act("tap 差事\nframes 10\ntap OptionButton::MultyTaskWintask1_option\ntap "
        "OptionButton::MultyTaskWinroleType1_option\n"
        "tap 确定\nuntil screen GenSltWindow\nframes 10\ntap 确定");
    expectText("genSelect_none");
    act("tap 全选");
    const int seconds = rt::toInt(ConBasicPubBase::instance().getBasicPubKeyVal("micai"));
    int food = 0;
    for (const auto& general : scholars)
        food += (general->lv() + 1) * 25 * seconds / 3600;
    expectText("Gen_TaskCostTip", rt::record({{"num0", food}, {"num1", 5 * food}}));
    act("frames 6\ntap 确定\nframes 20");
    ASSERT_NE(screen(), "DianJiangTai") << "he cannot pay for so many";
    act("back\nuntil screen GenSltWindow\n"
        R"(control {"give": {"uid": "@", "rewards": [{"type": 9, "id": "gameMoney", "num": 40000}]}})"
        "\nframes 10");
    const int held = GRwdCost::getStockNum(GRwdCost::TYPE_WEALTH, "food");
    act(rt::textOf("frames 6\ntap 确定\nexpect personal@.9.food ", held - food));
    for (const auto& general : scholars)
        EXPECT_EQ(general->genTask().taskType(), 20);
    EXPECT_EQ(screen(), "DianJiangTai");
}

TEST_F(Roster, AMoveOffersTheWearyARestAndHandsTheOthersToTheMap)
{
    const auto weary = own([](const General& general) { return general.canFightMove() && general.tl() == 0; }).at(0);
    const auto mover = own([](const General& he) { return isIdle(he) && he.cityKey().text() != "cC4_5"; }).at(0);
    act("tap 调动");
    picker().setGenSelected(mover); // to the seat, since the other cities are full
    picker().setGenSelected(weary);
    act("until screen GeneralXiuZhengBox\nframes 10\ntap 确定\nuntil closed GeneralXiuZhengBox");
    EXPECT_TRUE(driver.stepUntil([&] { return weary->tl() > 0; }, 200));
    EXPECT_EQ(keysOf(picker().selectVec()), keysOf({mover}));
    act("frames 6\ntap 确定\nuntil screen ChoseCity");
}

TEST_F(Roster, ACityCallsGeneralsInFromAnother)
{
    const auto comer = own([](const General& he) { return isIdle(he) && he.cityKey().text() != "cC4_5"; }).at(0);
    act("home");
    DJTMainWindow::forceShowGeneral({}, UserData::pveKey(), "cC4_5", "test");
    act("frames 6\ntap 调入");
    picker().setGenSelected(comer);
    act(rt::textOf("tap 确定\nexpect qmPve@.roles.uR@.", comer->genKey(), ".cityId cC4_5"));
}

} // namespace
