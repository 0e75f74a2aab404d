// The windows that play acts of the server, and the lucky draw.
#include "basic/play/Sight.h"
#include "sections/stateYanShi/StateYanShi.h"
#include "sections/yuanbaoChouJiang/YBCJ3DContainSp.h"
#include "sections/yuanbaoChouJiang/YBCJZhuanPanView.h"
#include "sections/yuanbaoChouJiang/YuanBaoChouJiangMainView.h"
#include "sections/yuanbaoChouJiang/ani/YbcjSteps.h"
#include "tests/play/production/Producer.h"

namespace {

using namespace game;

TEST(IngotRules, EveryDrawHasOneCellAndEveryRunStaysOnItsSide)
{
    std::set<rules::Cards> hands;
    for (int index = 0; index < rules::ingotCells; ++index) {
        rules::IngotCell cell = rules::ingotCell(index);
        const rules::IngotCell end = rules::ingotCell((index + cell.run) % rules::ingotCells);
        const std::size_t colors = std::set(cell.cards.begin(), cell.cards.end()).size();
        const int across = cell.arrow == rules::ARROW_RIGHT ? 1 : cell.arrow == rules::ARROW_LEFT ? -1 : 0;
        const int down = cell.arrow == rules::ARROW_DOWN ? 1 : cell.arrow == rules::ARROW_UP ? -1 : 0;
        EXPECT_EQ(std::abs(cell.run), colors == 1 ? 5 : colors == 2 ? 2 : 0) << index;
        EXPECT_EQ(end.col - cell.col, across * std::abs(cell.run)) << index;
        EXPECT_EQ(end.row - cell.row, down * std::abs(cell.run)) << index;
        std::ranges::sort(cell.cards);
        hands.insert(cell.cards);
    }
    EXPECT_EQ(hands.size(), 20);

    for (const std::vector<int>& run :
         {std::vector{0, 19, 18, 17}, {17, 18, 19, 0}, {0, 1, 2, 3}, {3, 2, 1, 0}, {5, 6, 7}, {0}})
        EXPECT_EQ(runOrder(run[0], rt::array({run.begin() + 1, run.end()})), run);
}

struct Draws : Producer
{
    static YuanBaoChouJiangMainView& table() { return YuanBaoChouJiangMainView::instance(); }
    void enterTable(std::string_view cards)
    {
        arrive();
        act("dice 1"); // or midnight might give him new draws
        act(rt::textOf(R"(control {"cards": {"uid": "@", "cards": )", cards, "}}"));
        act(R"(control {"luck": {"uid": "@", "prize": -1}})");
        act("tap GBtnList_tehui\ntap GBtnList_liubozhengxiong\nuntil text 三牌各异");
        waitForControls();
    }
    void waitForControls()
    {
        until([] { return table().isUsrActionEnable() && table().ybcjZhuanPanView->clickEnable(); });
    }
    void draw()
    {
        act("tap 开局\nuntil screen RewardListBox\nrest\nback");
        waitForControls();
    }
};

TEST_F(Draws, TheHorseTakesASideAndThePointsAreSpent)
{
    enterTable("[4, 4, 4]");
    const auto shownBags = [] {
        const rt::Value ids = rt::array();
        for (const auto& cell : table().ybcj3DContainSp->ybcj3DViewVec)
            ids.push(cell->bagId());
        return rt::json::write(ids);
    };
    const std::string before = shownBags();
    act("tap 开局");
    until([] { return table().ybcj3DContainSp->isHorseShown(); });
    act("frames 22");
    shootAs("horse");
    act("until screen RewardListBox\nframes 200");
    EXPECT_EQ(shownBags(), before); // the act waits under the box
    act("back");
    waitForControls();
    for (int i = 0; i < rules::ingotCells; ++i)
        EXPECT_EQ(own("ybcjData")["cells"][i]["rwdId"], table().ybcj3DContainSp->getYbcj3DView(i)->bagId()) << i;
    EXPECT_EQ(held("prop1320"), 2 * 30 + 4 * 10); // two corners
    EXPECT_EQ(held("prop1319"), 2);
    act("until text 今日开局：1/3");

    act("tap 兑换\nuntil screen Shop\ntap KivMltUiItem::icon_s6911\ntap 购买\nuntil closed GoodDetail");
    sync();
    EXPECT_EQ(held("prop1320"), 80);
    EXPECT_EQ(held("prop1302"), 11);
}

TEST_F(Draws, CardsAreHeldAndTheDayEnds)
{
    enterTable("[3, 2, 4]");
    draw();
    EXPECT_EQ(table().getColorSelected(), 432);
    EXPECT_EQ(held("prop1320"), 10);

    const int gold = held("userMoney");
    for (const int card : {2, 0}) { // he may change his mind
        act(rt::textOf("tap YBCJZhuanPanView::card", card, "\nexpect personal@.9.ybcjData.lockIndex ", card));
        waitForControls();
    }
    draw(); // the held 2 takes the place of the 3
    EXPECT_EQ(table().getColorSelected(), 422);
    EXPECT_EQ(held("prop1320"), 40);
    EXPECT_EQ(own("ybcjData")["lockIndex"], -1);

    draw();
    act("tap 开局\nuntil text 局数已尽，明日再来\ntap 刷新\nuntil text 仍要刷新\ntap MsgBox_1\nuntil text "
        "全部换过\ntap MsgBox_1");
    EXPECT_FALSE(table().ybcjZhuanPanView->clickEnable());
    waitForControls();
    EXPECT_EQ(held("userMoney"), gold - 5 - 10);
    EXPECT_TRUE(refuses(127, R"({"type": 1})", "no more draws"));
    EXPECT_EQ(rt::json::write(own("ybcjData")["acts"]["act0"]["stepNum"]), "1");
}

TEST_F(Draws, ALostOrLateAnswerGivesTheControlsBack)
{
    enterTable("[1, 2, 3]");
    const auto drawInVain = [this] {
        act("tap 开局");
        until([] { return !table().ybcjZhuanPanView->clickEnable(); });
        until([] { return table().extState == "ext_mainMap_waitServer"; });
    };
    act(R"(control {"fault": {"where": 127, "kind": "silence", "times": 1}})");
    drawInVain();
    waitForControls();

    NetworkBasic::respond(false);
    drawInVain();
    const auto requests = [this] {
        int count = 0;
        for (const rt::Value entry : log().items())
            count += entry["number"] == 127;
        return count;
    };
    const int asked = requests();
    until([&] { return requests() > asked; }); // it asks again
    NetworkBasic::respond(true);
    act("until screen RewardListBox\nrest\nback");
    waitForControls();
    act(R"(control {"cards": {"uid": "@", "cards": [4, 4, 4]}})");
    draw();
    EXPECT_EQ(table().getColorSelected(), 444);
}

TEST_F(Draws, TheExamplePlaysEveryKindOfStep)
{
    arrive();
    const auto waitForHim = [this] { until([] { return StateYanShi::instance().isUsrActionEnable(); }); };
    act("open StateYanShi {}\nuntil text 当前状态：0\ntap 前往状态1\nuntil text 已到第一步\nframes 60");
    EXPECT_FALSE(StateYanShi::instance().isUsrActionEnable());
    act("tap 确定\nframes 12");
    shootAs("move");
    act("until text 当前状态：1\ntap 前往状态2\nuntil screen RewardListBox\nrest\nback\nuntil text 当前状态：2");
    act("tap 试验超时\nframes 100\ntap 回到状态0");
    waitForHim();
    EXPECT_EQ(own("stateModZL")["stage"], 2); // that tap came while it waited
    act("home\nopen StateYanShi {}");
    waitForHim();
    EXPECT_EQ(logged("command", R"({"type":0})"), 1);
}

TEST_F(Draws, LuckyPrizesRunOutAndRivalsWinToo)
{
    arrive();
    act("event limitDec_1\npick limitDec_1\nuntil text 余1/1\nuntil text 距灯市散场\nhome");
    act(R"(control {"luck": {"uid": "@", "prize": 0}})");
    for (const char* ask : {R"({"doType": 1, "costType": 0})", R"({"doType": 2})", R"({"doType": 1, "costType": 0})"})
        send(200, ask);
    act("until text 抽得头彩\npick limitDec_1\nuntil text 已抽完\nhome");
    EXPECT_EQ(held("prop1084"), 5);
    EXPECT_TRUE(refuses(116, R"({"missId": "boardGame", "id": "1"})", "no such lucky draw"));

    act("dice 1\nframes 60"); // the rivals count from the server's first second, which a quick machine has not reached
    act(R"(control {"clock": "22m"})");
    until(
        [] {
            return std::ranges::any_of(play::look(), [](const play::Seen& seen) {
                return seen.text.ends_with("四彩！") || seen.text.ends_with("末彩！");
            });
        },
        6000);
}

} // namespace
