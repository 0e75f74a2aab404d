// The board game, from the button to the box in the bag.
#include "basic/usrdtsystem/UChoujiang.h"
#include "sections/choujiang/BoxReward.h"
#include "sections/choujiang/Choujiang.h"
#include "sections/choujiang/Choujiang3D.h"
#include "tests/play/production/Producer.h"
#include "utils/math/MathEx.h"
#include "utils/sound/SoundManager.h"

namespace {

using namespace game;

TEST(BoardRules, CrossingsAreFree)
{
    const auto counted = [](std::vector<int> path) {
        std::string all;
        for (std::size_t entry = 0; entry < path.size(); ++entry)
            all += rt::textOf(rules::countedSteps(path, entry));
        return all;
    };
    EXPECT_EQ(counted({4, 5, 20, 21}), "0001");
    EXPECT_EQ(counted({4, 5, 6}), "012");
    EXPECT_EQ(counted({16, 13, 12}), "001");
    EXPECT_EQ(rules::cellAhead(21, 5), 18);
    EXPECT_EQ(rules::cellAhead(0, -1), 15);
}

struct BoardGame : Producer
{
    void enterBoard(std::string_view arranged)
    {
        arrive();
        act("event boardGame\n"
            R"(control {"luck": {"uid": "@", "prize": -1}})");
        arrange(arranged);
        open();
    }
    void arrange(std::string_view arranged)
    {
        act(rt::textOf(R"(control {"boardGame": {"uid": "@", )", arranged, "}}"));
        sync();
    }
    void open() { act("pick boardGame\nuntil screen Choujiang\nframes 5"); }
    static Choujiang3D& board() { return *Choujiang::instance().board(); }
    static const UChoujiang& record() { return UChoujiang::instance(); }
    void waitUntilIdleOn(int cell)
    {
        act(rt::textOf("expect personal@.9.choujiang.nowPos ", cell, "\nframes 50"));
        EXPECT_EQ(record().step(), -1);
    }
    static double frameRate() { return rt::App::instance().frameRate(); }
};

TEST_F(BoardGame, AllThreeMovesClearTheBoard)
{
    enterBoard(R"("roll": 2, "nowPos": 15, "left": [1, 6, 8])");
    const int arrows = held("prop1302"), coins = held("gameMoney");

    act("tap 行军\ntap 顺行\nuntil text 停止 5s");
    EXPECT_EQ(frameRate(), 30);
    EXPECT_EQ(record().nowPos(), 15);
    act("tap Choujiang_tingzhiBtn");
    until([] { return !board().isShow() || board().pointerAngle() == rules::pointerAngle(2); });
    EXPECT_TRUE(board().isShow());
    waitUntilIdleOn(1);
    EXPECT_GT(held("gameMoney"), coins);
    EXPECT_FALSE(board().boxAt(1)->visible());
    EXPECT_EQ(frameRate(), 15);

    act("tap 行军\ntap 定步\ntap MsgBox_1");
    until([] { return board().pointerAngle() == rules::pointerAngle(5); });
    act("tap Choujiang_tingzhiBtn\nexpect personal@.9.choujiang.step 5\nframes 38");
    shootAs("walk");
    EXPECT_EQ(rt::json::write(record().stepList()), "[1,2,3,4,5,6]"); // past the junction
    waitUntilIdleOn(6);
    act("until text 23/24");

    arrange(R"("nowPos": 10)");
    act("tap 行军\ntap 回马\ntap MsgBox_1"); // nobody stops this one
    act("until text 停止 0s\nexpect personal@.9.choujiang.nowPos 8\nexpect personal@.9.choujiang.getBox 0\nuntil text "
        "0/24");
    EXPECT_EQ(logged("command", R"("doType":3)"), 1);
    EXPECT_TRUE(board().boxAt(8)->visible());
    EXPECT_EQ(board().boxAt(8)->scaleX(), 1);
    EXPECT_GE(held("prop1302"), arrows - 6); // a box may hold one
    EXPECT_LE(held("prop1302"), arrows - 3);
}

TEST_F(BoardGame, ABoardIsLaidAnewUnderWhoIsOnHisWay)
{
    enterBoard(R"("nowPos": 1, "left": [8])");
    act("tap 行军\ntap 定步\ntap MsgBox_1");
    until([] { return board().pointerAngle() == rules::pointerAngle(5); });
    act("tap Choujiang_tingzhiBtn\nexpect personal@.9.choujiang.step 5\ntap 免费刷新\ntap MsgBox_1\nuntil text 0/24");
    EXPECT_EQ(record().nowPos(), 1);
    waitUntilIdleOn(6);
    act("until text 1/24");
}

TEST_F(BoardGame, AWalkThatWasLeftIsPaidAtTheNextOpening)
{
    enterBoard(R"("roll": 3)");
    EXPECT_EQ(SoundManager::instance().bgmResource(), "sec_rxql");
    act("tap 行军\ntap 顺行\ntap Choujiang_tingzhiBtn");
    until([] { return !board().isShow(); }); // he has arrived, and rejoices
    EXPECT_TRUE(refuses(200, R"({"doType": 1, "costType": 0})", "pending"));
    act("home");
    EXPECT_EQ(record().getBox(), 0);
    EXPECT_FALSE(SoundManager::instance().bgmResource() == "sec_rxql");

    open();
    act("until text 1/24\ntap 行军\ntap 定步\ntap MsgBox_1\nframes 200"); // the old walk's end would have come by now
    EXPECT_EQ(record().nowPos(), 3);
    EXPECT_TRUE(board().isShow());
    EXPECT_EQ(frameRate(), 30);
    EXPECT_EQ(logged("command", R"("doType":2)"), 1);

    act(rt::textOf(R"(control {"take": {"uid": "@", "costs": [{"type": 3, "id": "prop1302", "num": )", held("prop1302"),
                   "}]}}"));
    act("until text ≱ 0\ntap Choujiang_tingzhiBtn\nuntil text 令箭不足，共需3\ntap 返回\ntap 行军\ntap 返回");
}

TEST_F(BoardGame, BoxesTellWhatTheyHoldAndARefreshIsFreeOnce)
{
    enterBoard(R"("nowPos": 21)");
    for (const auto& [cell, turns] : {std::pair{22, true}, {18, true}, {19, false}, {0, false}})
        EXPECT_EQ(board().boxAt(cell)->rotationY() != 0, turns) << cell;

    const auto& camera = *Choujiang::instance().topView3D()->camera();
    const auto place = MathEx::CameraProject(board().boxAt(14)->position(), camera, 720, 1280);
    act(rt::textOf("tap ", int(place.x), " ", int(place.y) + 10, "\nuntil text 箱中所藏\ntap 行军"));
    shootAs("box");
    EXPECT_EQ(board().boxAt(14)->scaleX(), 2);
    EXPECT_FALSE(board().isShow());
    act("tap Choujiang3D::boxReward\nframes 2");
    EXPECT_EQ(board().boxAt(14)->scaleX(), 1);

    const int gold = held("userMoney");
    act("tap 免费刷新\ntap MsgBox_1\nframes 10\ntap 刷新\nuntil text 刚刚刷新过\nhome");
    open();
    act("tap 刷新\nuntil text 20，将池上\ntap MsgBox_1");
    sync();
    EXPECT_EQ(held("userMoney"), gold - 20);
}

TEST_F(BoardGame, ArrowsAndTheDayLimitTheMoves)
{
    enterBoard(R"("roll": 5, "left": [])");
    act("until text 0/24\nhome"); // a full board is replaced for nothing
    EXPECT_EQ(held("userMoney"), 500);
    EXPECT_TRUE(refuses(200, R"({"doType": 1, "costType": 1, "directStep": 6})", "no such move"));

    for (int move = 0; move < 10; ++move) {
        arrange(R"("nowPos": 3, "left": [0, 1])");
        if (move == 5) { // five moves backwards have used his arrows up
            open();
            act("tap 行军\ntap 顺行\nuntil text 令箭不足\nhome");
            give("prop1302", 20);
        }
        send(200, rt::textOf(R"({"doType": 1, "costType": )", move < 5 ? 2 : 0, "}"));
        sync();
        std::vector<int> path;
        for (const rt::Value cell : record().stepList().items())
            path.push_back(rt::toInt(cell));
        EXPECT_EQ(rules::countedSteps(path, path.size()), 5);
        send(200, R"({"doType": 2})");
    }
    EXPECT_TRUE(refuses(200, R"({"doType": 1, "costType": 0})", "no more moves"));
    open();
    act("tap 行军\ntap 回马\ntap MsgBox_0\nuntil text 今日已行军10次\nrest\ntap MsgBox_0");

    act("event ennoblement_signUp\ntap 顺行"); // on a day without the board game
    expectText("refusal_over");
    act("tap 返回\nuntil text 行军");
    const int gold = held("userMoney");
    for (int boards = 0; boards < 2; ++boards) // the first is free
        send(200, R"({"doType": 3})");
    sync();
    EXPECT_EQ(held("userMoney"), gold) << "he pays for a board on which he may not play";
}

} // namespace
