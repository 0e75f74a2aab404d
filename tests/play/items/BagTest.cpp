// The bag, the pieces of generals and the shop, played by taps.
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UGenPieceList.h"
#include "basic/usrdtsystem/good/Good.h"
#include "sections/prop/GenPieceSltWindow.h"
#include "sections/prop/OwnedGenerals.h"
#include "sections/prop/Shop.h"
#include "sections/prop/UPropStore.h"
#include "tests/play/items/Keeper.h"
#include "utils/Session.h"

using namespace game;

namespace {

struct Bag : Keeper
{
    void openBag() { act("tap KivBottomBar::back4\ntap PropEntry::animationKeyClick1\nuntil screen UPropStore"); }
    void openPieces()
    {
        act("tap KivBottomBar::back4\ntap PropEntry::animationKeyClick0\nuntil screen UGenPieceStore");
    }
    static std::string ticked()
    {
        std::string ids;
        for (const auto& piece : GenPieceSltWindow::instance().selectVec())
            ids += piece->genId().text() + " ";
        return ids;
    }
};

struct Shopping : Keeper
{
    void openShop(int tab) { act(rt::textOf("tap GBtnList_shop\ntap TFTab::Shop_tab", tab)); }
};

} // namespace

TEST_F(Bag, SellsAndUsesAndStaysOnItsTabAtItsPlace)
{
    give("prop20011*40 prop1401*2 prop1403");
    openBag();
    act("tap TFTab::UPropStore_tab1");
    const auto grid = UPropStore::instance().cards();
    grid->setItemY(-300);
    tapCard("prop20011");
    act("tap 出售\ntap 取消\nuntil screen PropDetail\ntap 出售\ntap 确定\nuntil closed PropDetail");
    await([] { return held("prop20011") == 39; });
    EXPECT_EQ(money(), 20036); // six tenths of 60
    EXPECT_EQ(grid->childLen(), 42);
    EXPECT_EQ(grid->itemY(), -300);

    act("tap TFTab::UPropStore_tab0");
    tapCard("prop1401");
    act("tap 使用\nexpect personal@.9.gameMoney 21036");
    tapCard("prop1403");
    act("tap 使用\nuntil text 匣上的封条\ntap 确定\nuntil closed PropDetail");
    await([] { return held("prop1403") == 0; });
    act("tap TFTab::UPropStore_tab1");
    EXPECT_EQ(grid->childLen(), 43); // the weapon out of the case
    EXPECT_EQ(grid->itemY(), -300);

    act("tap TFTab::UPropStore_tab2\ntap 此处空空如也，点此去商店看看\nuntil screen Shop");
}

TEST_F(Bag, AsksBeforeASaleOverflowsTheCoffer)
{
    const int cap = UCofferBarn::instance().getUsrCofferGameMoneyLmt();
    give(rt::textOf("gameMoney*", cap - money() - 10));
    openBag();
    act("tap TFTab::UPropStore_tab1");
    tapCard("prop21011");
    act("tap 出售\ntap 确定\nuntil text 钱库将满\ntap 取消\nuntil screen PropDetail");
    EXPECT_EQ(asked(41), "");
    act("tap 出售\ntap 确定\nuntil text 钱库将满\ntap 确定");
    await([&] { return money() == cap; });
    EXPECT_EQ(held("prop21011"), 0);
}

TEST_F(Bag, SharesSuperPiecesAmongABatchAndComposesIt)
{
    give("g1006*7 g1004*6 g1001*10 g1005*1 prop1080*5"); // each takes ten; he has g1001 already
    EXPECT_FALSE(isUserHasGen("g1006"));
    openPieces();
    act("tap 批量合成\nuntil screen GenPieceSltWindow");
    tapCard("g1004");
    tapCard("g1006");
    expectText("genPieceCmd_superPieceNotEnough");
    tapCard("g1001");
    expectText("cmpOwnGenPveCityNumLmt", rt::record({{"pveCityNum", 20}}));
    EXPECT_EQ(ticked(), "g1004 ");

    act("tap 全选");
    EXPECT_FALSE(Sections::silent);
    EXPECT_TRUE(ticked().ends_with("g1006 ") && ticked().find("g1001") == std::string::npos) << ticked();
    act("tap 全选\ntap 确定\nframes 10\nuntil screen GenPieceSltWindow");
    tapCard("g1006");
    act("tap 确定\nuntil screen RewardListBox");
    EXPECT_EQ(asked(203), "{pieces:{g1006:1},price:[{type:300,id:g1006,num:10},{type:3,id:prop1080,num:3}]}");
    EXPECT_EQ(held("prop1080"), 2);
    EXPECT_TRUE(isUserHasGen("g1006"));
}

TEST_F(Bag, FindsPiecesByNameAndComposesOne)
{
    give("g1115*60 g1006*2");
    openPieces();
    const auto store = rt::refCast<CardShelf>(Sections::nearActSection());
    store->searchBarEvtCallBack("search", "顾");
    EXPECT_EQ(store->cards()->childLen(), 1);
    act("tap TFTab::UGenPieceStore_tab0"); // the one that he has left
    tapCard("g1006");
    expectText("genPieceDetail_superPieceWorkIfNotEnough");
    act("tap 取消");
    tapCard("g1115");
    act("tap 合成\nuntil screen RewardListBox");
    EXPECT_EQ(UGenPieceList::instance().getGenPieceNum("g1115"), 0);
    EXPECT_TRUE(MissCondition::instance().genComposeTodayFun("g1115", 1));
    EXPECT_EQ(UAny::instance().getNormalAny("composeGeneralTotalNum"), 1);
}

TEST_F(Shopping, BuysTenAndFollowsTheStockWhereItStands)
{
    openShop(0);
    const auto grid = Shop::instance().cards();
    grid->setItemY(-40);
    tapCard("s3001");
    act("until text 今日尚可购买：10\ntap 10\nuntil text 3000\ntap 购买\nuntil closed GoodDetail");
    act("expect personal@.9.gameMoney 17000\nframes 3");
    EXPECT_EQ(held("prop1008"), 15);
    EXPECT_EQ(grid->itemY(), -40);
    asked(40);

    tapCard("s3001");
    act("until text 今日尚可购买：0\ntap 购买");
    expectText("good_isSellOut");
    act("tap 确定\nuntil screen GoodDetail\ntap 取消\ntap TFTab::Shop_tab2");
    EXPECT_EQ(grid->getIndexChild(0)->itemDt().as<Good>()->id().text(), "s4006"); // tomorrow's comes first
    tapCard("s4006");
    act("until text 明日开售\ntap 购买");
    expectText("good_isTooEarlyForShopping");
    EXPECT_EQ(asked(40), "");
}

TEST_F(Shopping, AsksAtTheCoffersLimit)
{
    const int cap = UCofferBarn::instance().getUsrCofferGameMoneyLmt();
    give(rt::textOf("gameMoney*", cap - money() - 4999));
    openShop(1);
    tapCard("s2001");
    act("tap OptionButton::singleSalesShare1_option\nframes 6\ntap 购买\nuntil text 钱库装不下这么多\ntap 确定\nuntil "
        "screen Shop");
    await([&] { return money() == cap; });
    EXPECT_NE(asked(40).find("times:10"), std::string::npos);

    tapCard("s2001");
    act("tap 购买\nuntil text 钱库已满\ntap 确定\nuntil screen CofferBarn");
    EXPECT_EQ(asked(40), "");
    EXPECT_FALSE(Sections::getSectionFromSecList("GoodDetail"));
}

TEST_F(Shopping, ShowsOneTabInEveryModeOnAReviewServer)
{
    const auto firstOf = [this](const rt::Value& param) {
        Sections::show(Shop::NAME, "test", param);
        const int currency = Shop::instance().cards()->getIndexChild(0)->itemDt().as<Good>()->prizeType();
        act("frames 3");
        const std::string seen = rt::textOf(currency, reads("元宝") ? " in tabs" : "");
        Sections::clearSection(Shop::NAME);
        return seen;
    };
    EXPECT_EQ(firstOf(Shop::createParam()) + "; " + firstOf(Shop::createLiuBoShop()), "0 in tabs; 4");
    Session::serverId = "5";
    for (const rt::Value& param : {Shop::createParam(), Shop::createLiuBoShop(), Shop::createCZShop()})
        EXPECT_EQ(firstOf(param), "0");
}

TEST_F(Shopping, FillsAnEmptyCellAndCloses)
{
    const auto buyFor = [this](const char* cell, const char* good) {
        act(rt::textOf("tap GenEquipListView::", cell, "\ntap KivMltUiItem::addSign\nuntil screen Shop"));
        tapCard(good);
        act("tap 购买\nuntil screen GenMainDetailWindow2");
    };
    act("tap KivBottomBar::back1\ntap KivMltUiItem::icon_g1001\ntap 培养\ntap TFTab::GenMainDetailWindow2_tab0");
    buyFor("percious", "s24011");
    act("expect qmPve@.roles.uR@.r1.percious.id prop24011");
    buyFor("sword", "s25011");
    act("expect qmPve@.roles.uR@.r1.sword.id prop25011");
    EXPECT_EQ(held("prop24011"), 0);

    asked(40);
    Sections::show(Shop::NAME, "test",
                   Shop::createSltEquBuyAndInstallParam(4, nullptr, UserData::pveKey(), "r1", "percious"));
    tapCard("s24111");
    act("tap 购买");
    expectText("good_buyEquInstall_genCellEquExist");
    act("tap 确定\nuntil screen GoodDetail");
    EXPECT_EQ(asked(40), "");
}
